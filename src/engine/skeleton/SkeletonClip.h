#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace kelpo {

// The numbers that make a pose. They lie in one flat list, number by number: all angles, then all x.
// So a pose is mixed with another in one run over memory.
enum class PoseNumber : std::uint8_t { Angle, X, Y, ScaleX, ScaleY, Red, Green, Blue, Alpha };
constexpr int BoneNumbers = 5;  // the first ones belong to bones, the others to slots
constexpr int SlotNumbers = 4;

// An animation of a skeleton: curves for the numbers of its pose, and what is shown in its slots from
// which moment on.
struct SkeletonClip {
  // How a key leads to the next one.
  enum class Lead : std::uint8_t { Linear, Smooth, Step };

  struct Key {
    float Time;
    float Value;
    Lead Leading;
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
  struct Lift {
    int Slot;
    int Above;
  };
  struct OrderKey {
    float Time;
    std::vector<Lift> Lifts;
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
