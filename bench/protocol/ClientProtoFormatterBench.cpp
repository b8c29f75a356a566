#include <benchmark/benchmark.h>

#include "protocol/ClientProtoFormatter.h"
#include "protocol/MatchMessages.h"

namespace kelpo {
namespace {

// The usual message in a match: the player's input in one frame, about 100 bytes.
ReadyMsg UsualMessage() {
  ReadyMsg message;
  message.PacketId = 1234;
  message.NetControllersEvents = {Bytes(40), Bytes(40)};
  return message;
}

void FormatMessage(benchmark::State& state) {
  const ReadyMsg message = UsualMessage();
  ClientProtoFormatter formatter;
  for (auto _ : state) benchmark::DoNotOptimize(formatter.Format(message));
}
BENCHMARK(FormatMessage);

void ReadMessage(benchmark::State& state) {
  ClientProtoFormatter formatter;
  const auto frame = formatter.Format(UsualMessage());
  for (auto _ : state) benchmark::DoNotOptimize(formatter.ReadPlayerMessages(frame));
}
BENCHMARK(ReadMessage);

}  // namespace
}  // namespace kelpo
