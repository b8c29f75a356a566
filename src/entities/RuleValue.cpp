#include "entities/RuleValue.h"

#include "entities/Dispatcher.h"
#include "entities/Node.h"
#include "entities/Rule.h"
#include "entities/Subscription.h"

namespace kelpo {

RuleValue::RuleValue(WorldRule& rule, class Node& node)
    : Rule(rule), Node(node), _saved(rule.Rule.Default), _serial(node.Dispatcher->NextRuleSerial()) {}

RuleValue::~RuleValue() = default;

void RuleValue::Learn() {
  if (!IsHeard()) return;
  try {
    Evaluate();
  } catch (...) {  // what is wrong with the rule shows when it is asked in earnest
  }
}

void RuleValue::Save() {
  if (IsHeard()) _saved = Evaluate();
}

bool RuleValue::Check(Value& oldValue, Value& newValue) {
  if (!IsHeard() || !Node.IsValid()) return false;
  newValue = Evaluate();
  if (newValue == _saved) return false;
  oldValue = std::exchange(_saved, newValue);
  return true;
}

Value RuleValue::Evaluate() {
  RuleReads::Scope scope(_reads);
  return Rule.Rule.ValueFor(*Node.Entity);
}

bool operator<(const RuleValue& a, const RuleValue& b) {
  const auto byName = a.Rule.Rule <=> b.Rule.Rule;
  return byName != 0 ? byName < 0 : a._serial < b._serial;
}

}  // namespace kelpo
