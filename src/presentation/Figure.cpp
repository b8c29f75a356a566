#include "presentation/Figure.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/picture/Renderer.h"
#include "engine/stage/SceneObject.h"
#include "foundation/LogManager.h"
#include "skeletons/RigSkeleton.h"

namespace kelpo {

std::string PickSkinName(const SkeletonData& data) {
  for (const auto& skin : data.Skins) {
    if (skin->Name() != "default") return skin->Name();
  }
  return "default";
}

TimeSpan DurationOf(const Figure::Entry& entry) {
  if (entry == nullptr || entry->TimeScale <= 0) return {};
  return std::chrono::duration_cast<TimeSpan>(
      std::chrono::duration<float>(entry->Duration() / entry->TimeScale));
}

SkeletonAnimation& Figure::Animation() const { return Owner().GetOrAdd<SkeletonAnimation>(); }

void Figure::Dress(const RigSide& looks) {
  looks.ApplyTo(Animation());
  _stepSpeeds.clear();
  _missing.clear();
}

// An animation that isn't complete goes on: it may bring the figure into the picture.
void Figure::OnUpdate() {
  if (!PausesWhileInvisible) return;
  if (const auto* renderer = Owner().Get<Renderer>())
    Animation().SetEnabled(renderer->IsVisible() || IsBusy(0));
}

bool Figure::Has(std::string_view animation) const {
  return IsDressed() && Animation().Data->FindClip(animation) != nullptr;
}

// Logs each missing animation only once, as some are requested in every frame.
bool Figure::CheckIfAnimationExists(std::string_view animation) {
  if (Has(animation)) return true;
  if (IsDressed() && !animation.empty() && _missing.emplace(animation).second) {
    Debug(LogOf<Figure>(),
          fmt::format("Animation {} does not exist. Bad animation naming: {}", animation, Owner().Path()));
  }
  return false;
}

Figure::Entry Figure::PlayOnce(std::string_view animation, int track, float atMost, bool returns) {
  if (!CheckIfAnimationExists(animation)) return nullptr;
  const Entry entry = Animation().State().Set(track, animation, false);
  if (atMost > 0) entry->TimeScale = std::max(1.0f, entry->Duration() / atMost);
  if (returns) Animation().State().AddEmpty(track, 0.25f);
  return entry;
}

Figure::Entry Figure::PlayOnceIfNotPlaying(std::string_view animation, int track) {
  return Plays(animation, track) ? GetCurrent(track) : PlayOnce(animation, track);
}

Figure::Entry Figure::Queue(std::string_view animation, int track, bool isLooping) {
  return CheckIfAnimationExists(animation) ? Animation().State().Add(track, animation, isLooping) : nullptr;
}

void Figure::SwitchTo(std::string_view animation, int track, float pace) {
  if (!CheckIfAnimationExists(animation)) return;
  AnimationState& state = Animation().State();
  const Entry entry = Plays(animation, track) ? state.Current(track) : state.Set(track, animation, true);
  entry->TimeScale = pace;
}

Figure::Entry Figure::GetCurrent(int track) const {
  return IsDressed() ? Animation().State().Current(track) : nullptr;
}

bool Figure::Plays(std::string_view animation, int track) const {
  const Entry current = GetCurrent(track);
  return current != nullptr && current->Shows(animation);
}

bool Figure::IsBusy(int track) const {
  const Entry current = GetCurrent(track);
  return current != nullptr && current->Clip != nullptr && !current->IsComplete();
}

void Figure::SetCurrentToEnd(int track) {
  if (const Entry current = GetCurrent(track)) current->Time = current->Duration() - 0.01f;
}

void Figure::PoseModelAtTime(float seconds) {
  if (IsDressed()) Animation().Advance(seconds);
}

void Figure::SetAlpha(float alpha) {
  if (IsDressed()) Body().Light.a = alpha;
}

void Figure::Stop(int track, float mix) {
  if (IsDressed()) Animation().State().SetEmpty(track, mix);
}

void Figure::StopAnimation(std::string_view animation, int track, float mix) {
  if (Plays(animation, track)) Stop(track, mix);
}

void Figure::StopAllAnimations() {
  if (IsDressed()) Animation().State().ClearAll();
}

void Figure::Pause(bool isPaused) {
  if (IsDressed()) Animation().State().TimeScale = isPaused ? 0.0f : 1.0f;
}

void Figure::Reset() {
  StopAllAnimations();
  if (IsDressed()) Body().SetUp();
}

void Figure::Appear() {
  if (Has("appear")) PlayOnce("appear", 0);
  if (Has("idle")) Queue("idle", 0, true);
}

void Figure::Disappear(std::function<void()> done) {
  for (const char* animation : {"death", "bang", "out", "disappear"}) {
    if (!Has(animation)) continue;
    PlayOnce(animation, 0, 0, false)->Completed = std::move(done);
    return;
  }
  done();
}

float Figure::StepSpeed(std::string_view walk, float otherwise) {
  const std::string reference = std::string(walk.substr(0, walk.find_last_not_of("0123456789") + 1)) + "_ref";
  if (!Has(reference)) return otherwise;
  const auto [found, isNew] = _stepSpeeds.try_emplace(reference, 0.0f);
  if (isNew) {
    const std::shared_ptr<const SkeletonData> data = Animation().Data;
    Skeleton probe(data);
    AnimationState state(data);
    const float duration = state.Set(0, reference, false)->Duration();
    state.Apply(probe);
    const Vector2 start = probe.Bone("main").Origin;
    state.Update(duration);
    state.Apply(probe);
    found->second = (probe.Bone("main").Origin - start).Magnitude() / duration;
  }
  return found->second > 0 ? found->second : otherwise;
}

}  // namespace kelpo
