#pragma once

#include "match/AntiCore.h"
#include "protocol/Nullable.h"
#include "replication/ReplicaReader.h"
#include "replication/ReplicaWriter.h"

namespace kelpo {

// What happens in a match world and who lives there, as the bytes that messages carry.
class NetPacketsSerializer {
 public:
  explicit NetPacketsSerializer(AntiCore& core) : _reader(core) {}

  Bytes SerializeEvent(const AnyNetEvent& event) { return Copy(_writer.WriteChange(event)); }
  AnyNetEvent DeserializeEvent(const Bytes& bytes) { return _reader.ReadChange(bytes); }

  Bytes SerializeEntities(std::span<Entity* const> entities) { return Copy(_writer.WriteStates(entities)); }
  std::vector<Entity*> DeserializeEntities(const Bytes& bytes) { return _reader.ReadStates(bytes); }
  // Those that the last call made because the world hadn't got them, also when it failed.
  std::span<Entity* const> Created() const { return _reader.Created; }

 private:
  static Bytes Copy(std::span<const std::uint8_t> bytes) { return Bytes(bytes.begin(), bytes.end()); }

  ReplicaWriter _writer;
  ReplicaReader _reader;
};

}  // namespace kelpo
