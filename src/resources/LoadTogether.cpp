#include "resources/LoadTogether.h"

#include <algorithm>
#include <stdexcept>

#include "resources/MergedProgress.h"

namespace kelpo {

namespace {

// The state of one call, kept alive by the items that are still loading.
struct Together {
  std::shared_ptr<Notifier> Main;
  ItemLoader Loader;
  MergedProgress Progress;
  std::size_t Total;
  std::vector<std::string> Loaded = {};
  std::vector<std::weak_ptr<Notifier>> Parts = {};

  void GiveUp() const {
    if (Loader.Owner.expired()) return;
    for (const std::string& id : Loaded) Loader.Unload(id);
    for (const auto& part : Parts) {
      if (const auto waiting = part.lock()) waiting->Dispose();
    }
  }
};

void AddPart(const std::shared_ptr<Together>& together, const std::string& id,
             const std::shared_ptr<Notifier>& notifier) {
  const std::size_t part = together->Progress.AddPart(together->Loader.SizeOf(id));
  notifier->OnProgressChange([together, part](float value) { together->Progress.SetProgress(part, value); });
  notifier->OnFail([together] { together->Main->Fail(); });
  notifier->OnSuccess([together, id] {
    together->Loaded.push_back(id);
    if (together->Loaded.size() == together->Total) together->Main->EmptySuccess();
  });
  together->Parts.push_back(notifier);
}

}  // namespace

void LoadTogether(const std::vector<std::string>& ids, const std::shared_ptr<Notifier>& notifier,
                  NotifierPool& notifiers, const ItemLoader& loader) {
  const std::vector<std::string> distinct = Distinct(ids);
  if (distinct.empty()) return notifier->EmptySuccess();
  MergedProgress progress([main = notifier.get()](float value) { main->ProgressChanged(value); });
  const auto together =
      std::make_shared<Together>(Together{notifier, loader, std::move(progress), distinct.size()});
  std::vector<std::shared_ptr<Notifier>> parts;
  for (const std::string& id : distinct) AddPart(together, id, parts.emplace_back(notifiers.GetNotifier()));
  notifier->OnDisposed([weak = std::weak_ptr(together)] {
    const auto ended = weak.lock();
    if (ended != nullptr && ended->Loaded.size() < ended->Total) ended->GiveUp();
  });
  for (std::size_t i = 0; i < distinct.size() && !notifier->IsDisposed(); ++i)
    loader.Load(distinct[i], parts[i]);
}

std::vector<std::string> Distinct(const std::vector<std::string>& ids) {
  std::vector<std::string> distinct;
  for (const std::string& id : ids) {
    if (std::ranges::find(distinct, id) == distinct.end()) distinct.push_back(id);
  }
  return distinct;
}

}  // namespace kelpo
