#include "simulation/PlayersDevice.h"

#include <algorithm>

namespace kelpo {

PlayersDevice::PlayersDevice(Person& person, MemoryNetwork& network, const IClock& clock, Rnd& chance)
    : _chance(chance),
      _network(network),
      _realClock(clock),
      Game(person, _clock, network.ClientOn(_line), chance.NextRaw()) {
  ChangeNetwork();
  ChangeSpeed();
  _line->Delay = [this] { return DelayOfNextMessage(); };
}

// The server may go on sending for some time.
PlayersDevice::~PlayersDevice() {
  _line->Delay = [delay = _delay] { return delay; };
}

void PlayersDevice::ChangeNetwork() {
  struct Quality {
    TimeSpan Delay, Jitter;  // at most
  };
  static const std::vector<Quality> AtHome{{{}, {}}, {40ms, 4ms}, {300ms, {}}, {150ms, 200ms}};
  const Quality& quality = _chance.GetAny(AtHome);
  _delay = Between(_chance, {}, quality.Delay);
  _jitter = Between(_chance, {}, quality.Jitter);
}

void PlayersDevice::ChangeSpeed() {
  static const std::vector<int> FramesPerSecond{5, 10, 15, 20, 30, 60, 60, 60, 90, 144};
  _frame = TimeSpan(1s) / _chance.GetAny(FramesPerSecond);
}

TimeSpan PlayersDevice::DelayOfNextMessage() {
  const TimeSpan jitter = Now() < _burstsUntil ? 1500ms : _jitter;
  return std::max(_delay + Between(_chance, {}, jitter), _heldUntil - Now());
}

void PlayersDevice::RunFrame() {
  if (Now() < _nextFrame) return;
  const TimeSpan passed = Now() - std::exchange(_lastFrame, Now());
  _nextFrame = std::max(_nextFrame + _frame, Now());
  Game.RunFrame(passed);
}

}  // namespace kelpo
