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

// Gives the looks of all that moves, in the arena and in the menus, by what they are made of:
//
//     skeletons.Load(PlayerRigSkeletonDescriptor::FromDescription(player, RigSkeletonType::Front, true),
//                    [this](const auto& hero) { Hero = hero; }).AddTo(Alive);
//
// Whoever asks for the same gets the same. At most three are in the making, and one more begins in a frame.
// For the main thread.
class RigSkeletonManager {
 public:
  using Descriptor = std::shared_ptr<const IRigSkeletonDescriptor>;
  using Skeleton = std::shared_ptr<const RigSkeleton>;

  // Both must outlive it.
  RigSkeletonManager(ResourceManager& resources, ICoroutineManager& routines);
  ~RigSkeletonManager() { Reset(); }
  RigSkeletonManager(const RigSkeletonManager&) = delete;
  RigSkeletonManager& operator=(const RigSkeletonManager&) = delete;

  // Holds the skeleton until the result ends; nobody is called after that. What is there already is given
  // before this returns.
  [[nodiscard]] Disposable Load(const Descriptor& descriptor, std::function<void(const Skeleton&)> taken,
                                std::function<void()> failed = nullptr);

  // The same for who gives back by himself: each success is one more holding, which Release ends.
  void Create(const Descriptor& descriptor, const std::shared_ptr<Notifier>& notifier);
  void Release(const IRigSkeletonDescriptor& descriptor);

  // Also one more holding; null when something isn't loaded yet.
  Skeleton TryCreateNow(const Descriptor& descriptor);

  // Keeps resources that are loaded, so that skeletons made of them can be had at once.
  void LockResources(const std::vector<std::string>& ids);
  void UnlockResources(const std::vector<std::string>& ids);

  std::shared_ptr<Notifier> GetNotifier(CompositeDisposable& owner) { return _notifiers.GetNotifier(owner); }

  bool IsLoading() const { return !_tasks.empty(); }  // somebody waits for a skeleton

  // Lets go of everything. Who waits gets no answer.
  void Reset();

 private:
  using Pack = RigSkeletonPacker::Result;

  struct Request {
    Descriptor What;
    std::shared_ptr<Notifier> Answer;
  };
  // One in the making, for all who ask for it meanwhile.
  struct RigPackTask {
    std::vector<Request> Waiting;
    std::shared_ptr<Notifier> Packing = nullptr;  // once it has begun

    bool IsGivenUp() const {  // by all of them
      return std::ranges::all_of(Waiting, [](const Request& it) { return it.Answer->IsDisposed(); });
    }
  };
  static constexpr int MaxParallelTasks = 3;

  Coroutine Work();
  void BeginNext();
  void Finish(const std::shared_ptr<RigPackTask>& task, const Pack& pack);
  Skeleton Take(const Descriptor& descriptor, const Pack& pack);

  ResourceManager& _resources;
  ICoroutineManager& _routines;
  const std::uint64_t _tag;
  RigSkeletonPacker _packer{_resources};
  NotifierPool _notifiers;
  std::vector<std::shared_ptr<RigPackTask>> _tasks;
  bool _isWorking = false;
  std::multimap<std::string, Pack> _holdings;           // by the descriptor's key
  std::multimap<std::string, Disposable> _locks;        // by resource
  std::shared_ptr<int> _era = std::make_shared<int>();  // ends when all holdings do
};

}  // namespace kelpo
