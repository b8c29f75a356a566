#pragma once

namespace kelpo {

// The numbers are part of the protocol.
enum class MachineKind { Linux = 1, Windows = 2, MacOs = 3, WebGl = 4, IPhone = 8, Android = 11 };

// Has a touch screen instead of keyboard and mouse.
constexpr bool IsPhone(MachineKind kind) {
  return kind == MachineKind::IPhone || kind == MachineKind::Android;
}

}  // namespace kelpo
