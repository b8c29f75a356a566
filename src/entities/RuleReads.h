#pragma once

#include <cstddef>
#include <vector>

namespace kelpo {

class PropertyBase;
class RuleValue;

// The properties that a rule read when it was last evaluated, in order. Nearly every evaluation reads the
// same ones again, which costs one comparison each. Only a difference changes the lists of readers.
class RuleReads {
 public:
  static inline constinit thread_local RuleReads* Current = nullptr;

  explicit RuleReads(RuleValue& rule) : _rule(rule) {}
  RuleReads(const RuleReads&) = delete;
  RuleReads& operator=(const RuleReads&) = delete;

  void Record(const PropertyBase& property) {
    if (_next < _properties.size() && _properties[_next] == &property) {
      ++_next;
    } else {
      ReplaceFromHere(property);
    }
  }

  // While it exists, every read on this thread is recorded in `reads`.
  class Scope {
   public:
    explicit Scope(RuleReads& reads) : _reads(reads), _outer(Current) {
      reads._next = 0;
      Current = &reads;
    }
    ~Scope() {
      Current = _outer;
      if (_reads._next != _reads._properties.size() || !_reads._dropped.empty()) _reads.RemoveOldReaders();
    }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

   private:
    RuleReads& _reads;
    RuleReads* _outer;
  };

  // Forgets all reads, when the rule isn't needed any more.
  void Release();

 private:
  void ReplaceFromHere(const PropertyBase& property);
  void RemoveOldReaders();

  RuleValue& _rule;
  std::vector<const PropertyBase*> _properties;
  std::vector<const PropertyBase*> _dropped;  // read last time, but after the first difference
  std::size_t _next = 0;
};

}  // namespace kelpo
