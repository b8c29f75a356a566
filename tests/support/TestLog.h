#pragma once

#include <string>
#include <vector>

namespace kelpo {

// The log lines since it was made, as "Warning Player: Nobody answers." Every test binary has a log;
// a test that cares for the lines makes one of these.
class TestLog {
 public:
  TestLog();
  ~TestLog();
  TestLog(const TestLog&) = delete;
  TestLog& operator=(const TestLog&) = default;  // a new one forgets the earlier lines
  std::vector<std::string> Lines() const;
  std::vector<std::string> Complaints() const;  // warnings and worse

 private:
  std::size_t _start;
};

}  // namespace kelpo
