#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "entities/NetEvents.h"

namespace kelpo {

class LoopProvider;

// The changes of the last frames in the order in which they happened, numbered without gaps from 1.
class NetEventLog {
 public:
  static constexpr int MaxFramesSaved = 20;

  explicit NetEventLog(const LoopProvider& loop);

  template <typename TEvent>
  void Add(TEvent&& event, Entity* sender) {
    event.Number = ++LastEventNumber;
    event.Frame = Frame();
    event.Sender = sender;
    _events.emplace_back(std::forward<TEvent>(event));
  }

  int LastEventNumber = 0;
  // The number of the last event in the log; -1 if the log is empty.
  int LastEventIdx() const;
  std::vector<AnyNetEvent> Since(int lastRead) const;
  void ClearOld();
  void ClearAll();

 private:
  int Frame() const;

  const LoopProvider& _loop;
  std::vector<AnyNetEvent> _events;
  std::size_t _first = 0;  // index of the first valid event; those before it are erased later
};

}  // namespace kelpo
