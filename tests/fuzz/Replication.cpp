#include <memory>

#include "replication/fixtures/ReplicaHouse.h"

using namespace kelpo;

// A match world must accept any change and any state; the first byte says which of the two follows.
// Afterwards it must still be possible to write the world's state.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  house::ReplicaHouse house(5);
  auto& room = house.Add<house::Room>();
  room.Light = &house.Add<house::Lamp>();
  room.Spares->Add(room.Light);

  const std::span<const std::uint8_t> bytes(data + 1, size - 1);
  try {
    if (data[0] % 2 == 0) {
      house.ApplyChange(bytes);
    } else {
      house.Reader.ReadStates(bytes);
    }
  } catch (const std::exception&) {
  }
  house.Snapshot();
  return 0;
}
