#include <cstdlib>
#include <vector>

#include "protocol/ClientProtoFormatter.h"
#include "protocol/Form.h"
#include "protocol/ProtoReader.h"

using namespace kelpo;

// The value reader must accept any payload. A message that could be read must be the same after being written
// and read again.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  ReceivedMessage received{};
  try {
    received = ReadEnvelope({data, size});
  } catch (const InvalidData&) {
  }
  if (received.message == nullptr) return 0;

  std::vector<std::uint8_t> written;
  WriteEnvelope(written, *received.message);
  const ReceivedMessage again = ReadEnvelope(written);
  const Form& form = *PlayerMessage::Find(received.type)->form;
  if (!Equal(form, dynamic_cast<void*>(received.message.get()), dynamic_cast<void*>(again.message.get()))) {
    std::abort();
  }
  return 0;
}
