#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "resources/Notifier.h"

namespace kelpo {

// How LoadTogether loads and releases one item.
struct ItemLoader {
  std::function<void(const std::string& id, const std::shared_ptr<Notifier>&)> Load;
  std::function<void(const std::string& id)> Unload;
  std::function<float(const std::string& id)> SizeOf;  // its weight in the progress
  std::weak_ptr<const void> Owner;                     // once this has expired, nothing is unloaded any more
};

// Loads several items as one; an id that is listed twice is loaded once. The notifier succeeds when all are
// loaded. If one fails or the notifier is disposed, the loaded ones are unloaded and the others cancelled.
void LoadTogether(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier,
                  NotifierPool& notifiers, const ItemLoader& loader);

std::vector<std::string> Distinct(const std::vector<std::string>& ids);  // without duplicates, in their order

}  // namespace kelpo
