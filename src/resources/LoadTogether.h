#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "resources/Notifier.h"

namespace kelpo {

// How one of several things is loaded and given back.
struct LoadOne {
  std::function<void(const std::string& id, const std::shared_ptr<Notifier>&)> Load;
  std::function<void(const std::string& id)> Unload;
  std::function<float(const std::string& id)> SizeOf;  // its part of the progress
  std::weak_ptr<const void> Owner;                     // once this has ended there is nothing to give back
};

// Loads several things as one, each once: the notifier succeeds when all of them have come. When one of them
// fails, or the notifier is disposed, those that came are given back and the others given up.
void LoadTogether(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier,
                  NotifierPool& notifiers, const LoadOne& one);

std::vector<std::string> Distinct(const std::vector<std::string>& ids);  // as they came first

}  // namespace kelpo
