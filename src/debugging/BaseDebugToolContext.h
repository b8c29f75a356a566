#pragma once

#include <vector>

#include "debugging/DebugTools.h"

namespace kelpo {

class Clock;
class PingHandler;

// What the developers' tools offer in one kind of room, and do there in every frame.
class BaseDebugToolContext {
 public:
  explicit BaseDebugToolContext(const PingHandler& pingHandler);
  BaseDebugToolContext(const BaseDebugToolContext&) = delete;
  BaseDebugToolContext& operator=(const BaseDebugToolContext&) = delete;
  virtual ~BaseDebugToolContext() = default;

  std::vector<DebugToolsCategory> Categories;  // refer to it

  virtual void Update(const Clock& clock);

  // A small window over everything, while there is something to tell.
  virtual bool HasInfo() const { return _showsFps || _showsPing; }
  void OnGUI() const;

 protected:
  virtual void DrawWindowContent() const {}

 private:
  static constexpr float ResetFPSDelay = 3;

  const PingHandler& _pingHandler;
  bool _showsFps = false;
  bool _showsPing = false;

  // Frames in a second, and between which bounds they were lately.
  float _currentFps = 0;
  float _minFps = 60;
  float _maxFps = 60;
  double _fpsTime = 0;
};

}  // namespace kelpo
