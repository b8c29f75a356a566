#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace kelpo {

// The kinds of numbers in a pose. A pose is a flat array, sorted by kind: all angles, then all x, and so on.
// So two poses are blended in one pass over memory.
enum class PoseNumber : std::uint8_t { Angle, X, Y, ScaleX, ScaleY, Red, Green, Blue, Alpha };
constexpr int BoneNumbers = 5;  // the first ones belong to bones, the others to slots
constexpr int SlotNumbers = 4;

// An animation of a skeleton: curves for the numbers of its pose, and keys for the slots' attachments and the
// drawing order.
struct SkeletonClip {
  // Interpolation from a key to the next one.
  enum class Interpolation : std::uint8_t { Linear, Smooth, Step };

  struct Key {
    float Time;
    float Value;
    Interpolation ToNext;
  };
  struct Curve {
    PoseNumber Number;
    int Target;  // the bone or slot
    int First;   // in Keys
    int End;
  };
  struct AttachmentKey {
    float Time;
    std::string Attachment;  // empty: nothing is shown
  };
  struct AttachmentCurve {
    int Slot;
    std::vector<AttachmentKey> Keys;
  };
  // A slot is drawn right above another one, until the next key.
  struct OrderChange {
    int Slot;
    int Above;
  };
  struct OrderKey {
    float Time;
    std::vector<OrderChange> Changes;
  };

  std::string Name;
  float Duration = 0;  // seconds
  std::vector<Key> Keys;
  std::vector<Curve> Curves;
  std::vector<AttachmentCurve> Attachments;
  std::vector<OrderKey> Orders;

  float Sample(const Curve& curve, float time) const;
};

}  // namespace kelpo
