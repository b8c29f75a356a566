#include "skeletons/RigSkeletonManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/LogManager.h"

namespace kelpo {

namespace {

ILogger& Log() { return LogOf<RigSkeletonManager>(); }

std::optional<RigSide> Equip(std::optional<RigSide> side,
                             const PlayerRigSkeletonDescriptor::Side& equipment) {
  if (!side) return side;
  for (const std::string& name : equipment.EnableAttachmentNames) {
    const auto& all = equipment.ChangeableAttachments;
    const auto found = std::ranges::find(all, name, &SlotAttachmentPair::AttachmentName);
    if (found == all.end()) throw std::runtime_error("The equipment has no attachment " + name);
    side->Shown.push_back(*found);
  }
  return side;
}

}  // namespace

RigSkeletonManager::RigSkeletonManager(ResourceManager& resources, ICoroutineManager& routines)
    : _resources(resources), _routines(routines), _tag(routines.NewCoroutineTag()) {}

Disposable RigSkeletonManager::Load(const Descriptor& descriptor, std::function<void(const Skeleton&)> taken,
                                    std::function<void()> failed) {
  const auto notifier = _notifiers.GetNotifier();
  notifier->OnSuccess<const RigSkeleton>(std::move(taken)).OnFail(std::move(failed));
  const Disposable holding = notifier->Hold([this, generation = std::weak_ptr(_generation), descriptor] {
    if (!generation.expired()) Release(*descriptor);
  });
  Create(descriptor, notifier);
  return holding;
}

void RigSkeletonManager::Create(const Descriptor& descriptor, const std::shared_ptr<Notifier>& notifier) {
  if (const auto known = _holdings.find(descriptor->Key); known != _holdings.end()) {
    const Skeleton skeleton = MakeSkeleton(descriptor, known->second);
    return skeleton != nullptr ? notifier->Success(Value(skeleton)) : notifier->Fail();
  }
  const auto isSame = [&](const auto& task) { return task->Waiting.front().What->Key == descriptor->Key; };
  const auto task = std::ranges::find_if(_tasks, isSame);
  if (task != _tasks.end()) return (*task)->Waiting.push_back({descriptor, notifier});
  _tasks.push_back(std::make_shared<RigPackTask>(RigPackTask{{{descriptor, notifier}}}));
  if (!std::exchange(_isWorking, true)) _routines.RunCoroutine(Work(), _tag);
}

Coroutine RigSkeletonManager::Work() {
  while (std::ranges::any_of(_tasks, [](const auto& task) { return task->Packing == nullptr; })) {
    BeginNext();
    co_yield 0.0f;
  }
  _isWorking = false;
}

void RigSkeletonManager::BeginNext() {
  const auto hasBegun = [](const auto& task) { return task->Packing != nullptr; };
  if (std::ranges::count_if(_tasks, hasBegun) >= MaxParallelTasks) return;
  std::erase_if(_tasks, [&](const auto& task) { return !hasBegun(task) && task->IsCancelled(); });
  const auto next = std::ranges::find_if_not(_tasks, hasBegun);
  if (next == _tasks.end()) return;
  const std::shared_ptr<RigPackTask> task = *next;
  task->Packing = _notifiers.GetNotifier();
  task->Packing->OnFail([this, task] { Finish(task, nullptr); });
  task->Packing->OnSuccess([this, task](const Value& pack) { Finish(task, pack.As<Pack>()); });
  _packer.Pack(task->Waiting.front().What, task->Packing);
}

void RigSkeletonManager::Finish(const std::shared_ptr<RigPackTask>& task, const Pack& pack) {
  std::erase(_tasks, task);
  const std::weak_ptr generation = _generation;
  for (const auto& [descriptor, notifier] : task->Waiting) {
    if (notifier->IsDisposed()) continue;
    const Skeleton skeleton = pack != nullptr ? MakeSkeleton(descriptor, pack) : nullptr;
    skeleton != nullptr ? notifier->Success(Value(skeleton)) : notifier->Fail();
    if (generation.expired()) return;  // the callback has called Reset
  }
}

// Null when the equipment doesn't fit; the log tells why.
RigSkeletonManager::Skeleton RigSkeletonManager::MakeSkeleton(const Descriptor& descriptor,
                                                              const Pack& pack) {
  const auto skeleton = std::make_shared<RigSkeleton>(RigSkeleton{descriptor, pack->Front, pack->Back});
  try {
    if (const auto* hero = dynamic_cast<const PlayerRigSkeletonDescriptor*>(descriptor.get())) {
      skeleton->Front = Equip(pack->Front, hero->Front);
      skeleton->Back = Equip(pack->Back, hero->Back);
    }
  } catch (const std::exception& error) {
    Error(Log(), "Unable to pack player!", error);
    return nullptr;
  }
  _holdings.emplace(descriptor->Key, pack);
  return skeleton;
}

RigSkeletonManager::Skeleton RigSkeletonManager::TryCreateNow(const Descriptor& descriptor) {
  const auto known = _holdings.find(descriptor->Key);
  const Pack pack = known != _holdings.end() ? known->second : _packer.TryPackNow(*descriptor);
  return pack != nullptr ? MakeSkeleton(descriptor, pack) : nullptr;
}

void RigSkeletonManager::Release(const IRigSkeletonDescriptor& descriptor) {
  const auto holding = _holdings.find(descriptor.Key);
  if (holding != _holdings.end()) _holdings.erase(holding);
}

void RigSkeletonManager::LockResources(const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    if (!_resources.IsCached(id))
      return Error(Log(), "Unable to lock rig resource: \"" + id + "\" because it's not cached!");
    _locks.emplace(id, _resources.Load(std::vector{id}, nullptr));
  }
}

void RigSkeletonManager::UnlockResources(const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    if (const auto lock = _locks.find(id); lock != _locks.end()) _locks.erase(lock);
  }
}

void RigSkeletonManager::Reset() {
  _routines.KillCoroutines(_tag);
  _isWorking = false;
  _generation = std::make_shared<int>();
  for (const auto& task : std::exchange(_tasks, {})) {
    if (task->Packing != nullptr) task->Packing->Dispose();
  }
  _holdings.clear();
  _locks.clear();
}

}  // namespace kelpo
