#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/contexts/ContextBase.h"
#include "client/contexts/PlayerDescriptor.h"
#include "protocol/Form.h"
#include "protocol/MatchMessages.h"

namespace kelpo {

// A player's results in the match, with name and looks.
struct PlayerMatchResult : MatchResultDto {
  std::int64_t UserId = 0;
  std::string Name;
  std::shared_ptr<const kelpo::PlayerDescriptor> PlayerDescriptor;
  bool IsCurrent = false;  // this client's own player

  bool operator==(const PlayerMatchResult&) const = default;
};

// The results of a match, once it is over.
class MatchContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<std::vector<PlayerMatchResult>> Results{this, "Results"};

 private:
  Coroutine Initialize() override { co_return; }
};

}  // namespace kelpo
