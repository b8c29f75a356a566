#pragma once

#include <string>
#include <vector>

namespace kelpo {

// Collects log lines from its construction on, such as "Warning Player: Nobody answers." Every test binary
// writes to this log; a test that checks the lines creates a TestLog.
class TestLog {
 public:
  TestLog();
  ~TestLog();
  TestLog(const TestLog&) = delete;
  TestLog& operator=(const TestLog&) = default;  // `log = TestLog()` forgets the earlier lines
  std::vector<std::string> Lines() const;
  std::vector<std::string> Complaints() const;  // warnings and worse

 private:
  std::size_t _start;
};

}  // namespace kelpo
