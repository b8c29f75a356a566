#include "skeletons/RigSkeletonPacker.h"

#include <algorithm>
#include <stdexcept>

#include "engine/assets/TextAsset.h"
#include "engine/skeleton/SkeletonReader.h"
#include "foundation/LogManager.h"

namespace kelpo {

namespace {

const PlayerRigSkeletonDescriptor* HeroIn(const IRigSkeletonDescriptor& descriptor) {
  return dynamic_cast<const PlayerRigSkeletonDescriptor*>(&descriptor);
}

// Each part of a hero has an atlas, and a skeleton file for each side.
std::vector<std::string> ResourcesOf(const IRigSkeletonDescriptor& descriptor) {
  std::vector<std::string> ids = descriptor.Resources;
  for (const std::string& id : descriptor.Resources) {
    if (HeroIn(descriptor) != nullptr) ids.insert(ids.end(), {id + "_front", id + "_back"});
  }
  return ids;
}

void Copy(const Skin& from, const std::vector<int>& exceptSlots, Skin& to) {
  for (const auto& [place, attachment] : from.All()) {
    if (std::ranges::find(exceptSlots, place.first) == exceptSlots.end())
      to.Set(place.first, place.second, attachment);
  }
}

// Makes a skin with everything that the hero can show on this side: the body without the excluded slots, the
// hero's own skin, and the equipment.
std::shared_ptr<const Skin> PackSkin(const SkeletonData& data, const Skin& own,
                                     const std::vector<std::string>& excluded,
                                     const std::vector<SlotAttachmentPair>& equipment) {
  const auto packed = std::make_shared<Skin>(own.Name(), true);
  std::vector<int> slots;
  for (const std::string& name : excluded) slots.push_back(data.FindSlot(name));
  Copy(*data.DefaultSkin(), slots, *packed);
  Copy(own, {}, *packed);
  for (const auto& [slotName, name] : equipment) {
    if (name.empty()) continue;
    const int slot = data.FindSlot(slotName);
    const auto attachment = data.DefaultSkin()->Find(slot, name);
    if (attachment == nullptr) throw std::runtime_error("Cannot find attachment " + name);
    packed->Set(slot, name, attachment);
  }
  return packed;
}

}  // namespace

// Disposing the notifier also releases the resources.
void RigSkeletonPacker::Pack(const std::shared_ptr<const IRigSkeletonDescriptor>& descriptor,
                             const std::shared_ptr<Notifier>& notifier) {
  const auto resources = std::make_shared<Disposable>();
  notifier->OnDisposed([resources] {});
  const auto tell = [weak = std::weak_ptr(notifier)](const Result& result) {
    const auto waiting = weak.lock();
    if (waiting != nullptr) result != nullptr ? waiting->Success(Value(result)) : waiting->Fail();
  };
  *resources = _resources.Load(
      ResourcesOf(*descriptor),
      [this, descriptor, tell, held = std::weak_ptr(resources)] { tell(Make(*descriptor, held.lock())); },
      [tell] { tell(nullptr); });
}

RigSkeletonPacker::Result RigSkeletonPacker::TryPackNow(const IRigSkeletonDescriptor& descriptor) {
  const std::vector<std::string> ids = ResourcesOf(descriptor);
  if (!std::ranges::all_of(ids, [this](const std::string& id) { return _resources.IsCached(id); }))
    return nullptr;
  return Make(descriptor, std::make_shared<Disposable>(_resources.Load(ids, nullptr)));
}

// Null when it can't be made; the log tells why.
RigSkeletonPacker::Result RigSkeletonPacker::Make(const IRigSkeletonDescriptor& descriptor,
                                                  std::shared_ptr<Disposable> resources) {
  const auto result = std::make_shared<RigSkeletonPackResult>();
  result->Resources = std::move(resources);
  const PlayerRigSkeletonDescriptor* hero = HeroIn(descriptor);
  try {
    if (hero == nullptr) {
      result->Front = {_resources.GetFromCacheOrFail<SkeletonData>(descriptor.Resources.at(0))};
    } else {
      const int type = static_cast<int>(hero->Type);
      if ((type & static_cast<int>(RigSkeletonType::Front)) != 0) result->Front = MakeSide(*hero, true);
      if ((type & static_cast<int>(RigSkeletonType::Back)) != 0) result->Back = MakeSide(*hero, false);
    }
    return result;
  } catch (const std::exception& error) {
    Error(LogOf<RigSkeletonPacker>(),
          hero != nullptr ? "Unable to pack player!" : "Unable to create static rig", error);
    return nullptr;
  }
}

RigSide RigSkeletonPacker::MakeSide(const PlayerRigSkeletonDescriptor& hero, bool isFront) {
  const char* side = isFront ? "_front" : "_back";
  std::shared_ptr<const SkeletonData>& body = _bodies[hero.Resources.front() + side];
  if (body == nullptr) {
    const auto read = std::make_shared<SkeletonData>();
    Read(hero.Resources.front(), side, *read);
    body = read;
  }
  const auto data = std::make_shared<SkeletonData>(*body);
  for (std::size_t i = 1; i < hero.Resources.size(); ++i) Read(hero.Resources[i], side, *data);

  const auto skin = data->FindSkin(hero.SkinName);
  if (skin == nullptr)
    throw std::runtime_error("Cannon find skin " + hero.SkinName + " in player " + (side + 1) + " asset");
  const auto& equipment = (isFront ? hero.Front : hero.Back).ChangeableAttachments;
  return {data, PackSkin(*data, *skin, hero.ExcludedSlotNames, equipment)};
}

void RigSkeletonPacker::Read(const std::string& resource, const char* side, SkeletonData& data) {
  const auto atlas = _resources.GetFromCacheOrFail<SpriteAtlas>(resource);
  const auto text = _resources.GetFromCacheOrFail<TextAsset>(resource + side);
  ReadSkeleton(text->Text, text->Name, {atlas}, 1 / atlas->Sprites().front()->PixelsPerUnit, data);
}

}  // namespace kelpo
