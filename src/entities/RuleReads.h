#pragma once

#include <cstddef>
#include <vector>

namespace kelpo {

class PropertyBase;
class RuleValue;

// Which properties a rule read when it was last evaluated, in order. Reading the same ones again, which
// is what nearly every evaluation does, costs one comparison each; only a difference moves the rule from
// the readers of one property to those of another.
class RuleReads {
 public:
  static inline constinit thread_local RuleReads* Current = nullptr;

  explicit RuleReads(RuleValue& rule) : _rule(rule) {}
  RuleReads(const RuleReads&) = delete;
  RuleReads& operator=(const RuleReads&) = delete;

  void Note(const PropertyBase& property) {
    if (_next < _properties.size() && _properties[_next] == &property) {
      ++_next;
    } else {
      Diverge(property);
    }
  }

  // From here to the end of its life every read on this thread is noted in `reads`.
  class Scope {
   public:
    explicit Scope(RuleReads& reads) : _reads(reads), _outer(Current) {
      reads._next = 0;
      Current = &reads;
    }
    ~Scope() {
      Current = _outer;
      if (_reads._next != _reads._properties.size() || !_reads._dropped.empty()) _reads.Settle();
    }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

   private:
    RuleReads& _reads;
    RuleReads* _outer;
  };

  // The rule is over: it reads nothing any more.
  void Release();

 private:
  void Diverge(const PropertyBase& property);
  void Settle();

  RuleValue& _rule;
  std::vector<const PropertyBase*> _properties;
  std::vector<const PropertyBase*> _dropped;  // read last time, behind the first difference of this time
  std::size_t _next = 0;
};

}  // namespace kelpo
