#pragma once

#include "match/AntiCore.h"
#include "protocol/Nullable.h"
#include "replication/ReplicaReader.h"
#include "replication/ReplicaWriter.h"

namespace kelpo {

// Converts the events and entities of a match world to the bytes in messages, and back.
class NetPacketsSerializer {
 public:
  explicit NetPacketsSerializer(AntiCore& core) : _reader(core) {}

  Bytes SerializeEvent(const AnyNetEvent& event) { return Copy(_writer.WriteChange(event)); }
  AnyNetEvent DeserializeEvent(const Bytes& bytes) { return _reader.ReadChange(bytes); }

  Bytes SerializeEntities(std::span<Entity* const> entities) { return Copy(_writer.WriteStates(entities)); }
  std::vector<Entity*> DeserializeEntities(const Bytes& bytes) { return _reader.ReadStates(bytes); }
  // The entities that the last call of DeserializeEntities has created, even if it threw.
  std::span<Entity* const> Created() const { return _reader.Created; }

 private:
  static Bytes Copy(std::span<const std::uint8_t> bytes) { return Bytes(bytes.begin(), bytes.end()); }

  ReplicaWriter _writer;
  ReplicaReader _reader;
};

}  // namespace kelpo
