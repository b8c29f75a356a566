#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/ICoroutineManager.h"
#include "skeletons/RigSkeletonPacker.h"

namespace kelpo {

// Loads the figures of the arena and the menus by their descriptors:
//
//     skeletons.Load(PlayerRigSkeletonDescriptor::FromDescription(player, RigSkeletonType::Front, true),
//                    [this](const auto& hero) { Hero = hero; }).AddTo(Alive);
//
// Figures with equal keys share their data. At most three are built at the same time, and at most one is
// started per frame. For the main thread.
class RigSkeletonManager {
 public:
  using Descriptor = std::shared_ptr<const IRigSkeletonDescriptor>;
  using Skeleton = std::shared_ptr<const RigSkeleton>;

  // Both must outlive the manager.
  RigSkeletonManager(ResourceManager& resources, ICoroutineManager& routines);
  ~RigSkeletonManager() { Reset(); }
  RigSkeletonManager(const RigSkeletonManager&) = delete;
  RigSkeletonManager& operator=(const RigSkeletonManager&) = delete;

  // Keeps the skeleton loaded until the result is disposed; no callback is called after that. If the skeleton
  // is already loaded, `taken` is called before this returns.
  [[nodiscard]] Disposable Load(const Descriptor& descriptor, std::function<void(const Skeleton&)> taken,
                                std::function<void()> failed = nullptr);

  // The same with manual release: each success must be matched by one call of Release.
  void Create(const Descriptor& descriptor, const std::shared_ptr<Notifier>& notifier);
  void Release(const IRigSkeletonDescriptor& descriptor);

  // Returns null if a resource isn't loaded yet. Otherwise the result must be released by one call of
  // Release.
  Skeleton TryCreateNow(const Descriptor& descriptor);

  // Keeps loaded resources in memory, so that TryCreateNow works for skeletons that are made of them.
  void LockResources(const std::vector<std::string>& ids);
  void UnlockResources(const std::vector<std::string>& ids);

  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner) { return _notifiers.GetNotifier(owner); }

  bool IsLoading() const { return !_tasks.empty(); }  // there are skeletons that aren't built yet

  // Releases everything. Requests that are still waiting get no callback.
  void Reset();

 private:
  using Pack = RigSkeletonPacker::Result;

  struct Request {
    Descriptor What;
    std::shared_ptr<Notifier> Answer;
  };
  // A skeleton to be built, with all requests for it.
  struct RigPackTask {
    std::vector<Request> Waiting;
    std::shared_ptr<Notifier> Packing = nullptr;  // null: not started yet

    bool IsCancelled() const {  // all requests were disposed
      return std::ranges::all_of(Waiting, [](const Request& it) { return it.Answer->IsDisposed(); });
    }
  };
  static constexpr int MaxParallelTasks = 3;

  Coroutine Work();
  void BeginNext();
  void Finish(const std::shared_ptr<RigPackTask>& task, const Pack& pack);
  Skeleton MakeSkeleton(const Descriptor& descriptor, const Pack& pack);

  ResourceManager& _resources;
  ICoroutineManager& _routines;
  const std::uint64_t _tag;
  RigSkeletonPacker _packer{_resources};
  NotifierPool _notifiers;
  std::vector<std::shared_ptr<RigPackTask>> _tasks;
  bool _isWorking = false;
  std::multimap<std::string, Pack> _holdings;     // one per unreleased result, by key
  std::multimap<std::string, Disposable> _locks;  // by resource
  // Reset replaces it. Results from before a Reset then have nothing to release.
  std::shared_ptr<int> _generation = std::make_shared<int>();
};

}  // namespace kelpo
