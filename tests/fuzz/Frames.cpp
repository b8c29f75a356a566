#include <algorithm>
#include <cstdlib>
#include <span>
#include <vector>

#include "protocol/PrefixedProtocol.h"
#include "protocol/ProtoReader.h"

using namespace kelpo;

// The frame reader must accept any bytes, and must find the same frames whatever chunks they arrive in. The
// first byte is the size of the chunks.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  const std::span<const std::uint8_t> bytes(data + 1, size - 1);
  const std::size_t chunkSize = std::max<std::size_t>(data[0], 1);

  try {
    PrefixedProtocol(GameServerPrefix()).Read(bytes, [](auto) {});
  } catch (const InvalidData&) {
  }

  PrefixedProtocol protocol(GameServerPrefix());
  std::vector<std::uint8_t> stream(protocol.PrefixLength());
  stream.insert(stream.end(), bytes.begin(), bytes.end());
  protocol.Write(stream);
  const std::vector<std::uint8_t> frame = stream;
  stream.insert(stream.end(), frame.begin(), frame.end());

  int frames = 0;
  for (std::span<const std::uint8_t> rest = stream; !rest.empty();) {
    const auto chunk = rest.first(std::min(chunkSize, rest.size()));
    protocol.Read(chunk, [&](auto payload) {
      if (!std::equal(payload.begin(), payload.end(), bytes.begin(), bytes.end())) std::abort();
      ++frames;
    });
    rest = rest.subspan(chunk.size());
  }
  if (frames != 2) std::abort();
  return 0;
}
