#pragma once

#include <map>
#include <string>

#include "foundation/IClock.h"
#include "machine/TcpServer.h"

namespace kelpo {

// Limits how often the players of one address may do something that costs the server much: a thousand times
// at once, then once per `interval`. There is no limit for clients on this machine.
class LimitPerAddress {
 public:
  LimitPerAddress(const IClock& clock, TimeSpan interval) : _clock(clock), _interval(interval) {}

  // Returns false if the address has reached the limit. Otherwise counts this use.
  bool TryUse(const std::string& address) {
    if (address == ITcpServer::ThisMachine) return true;
    const DateTime now = _clock.Now(), earliest = now - 1000 * _interval;
    std::erase_if(_usedUntil, [earliest](const auto& one) { return one.second <= earliest; });
    DateTime& used = _usedUntil.try_emplace(address, earliest).first->second;
    if (used + _interval > now) return false;
    used += _interval;
    return true;
  }

 private:
  const IClock& _clock;
  const TimeSpan _interval;
  std::map<std::string, DateTime> _usedUntil;  // by address
};

}  // namespace kelpo
