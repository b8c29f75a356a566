#include "entities/RuleValue.h"

#include "entities/Dispatcher.h"
#include "entities/Node.h"
#include "entities/Rule.h"
#include "entities/Subscription.h"

namespace kelpo {

RuleValue::RuleValue(WorldRule& rule, class Node& node)
    : Rule(rule), Node(node), _saved(rule.Rule.Default), _serial(node.Dispatcher->NextRuleSerial()) {}

RuleValue::~RuleValue() = default;

void RuleValue::UpdateReads() {
  if (!HasListeners()) return;
  try {
    Evaluate();
  } catch (...) {  // an error is reported when a change evaluates the rule
  }
}

void RuleValue::Save(const PropertyChange& change) {
  if (_savedFor != nullptr || !HasListeners()) return;
  _saved = Evaluate();
  _savedFor = &change;
}

bool RuleValue::Check(Value& oldValue, Value& newValue) {
  if (_savedFor == nullptr || !HasListeners() || !Node.IsValid()) return false;
  newValue = Evaluate();
  if (newValue == _saved) return false;
  oldValue = std::exchange(_saved, newValue);
  return true;
}

void RuleValue::Forget(const PropertyChange& change) {
  if (_savedFor == &change) _savedFor = nullptr;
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
