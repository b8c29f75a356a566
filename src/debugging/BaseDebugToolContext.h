#pragma once

#include <vector>

#include "debugging/DebugTools.h"

namespace kelpo {

class Clock;
class PingHandler;

// The developers' tools for one kind of room.
class BaseDebugToolContext {
 public:
  explicit BaseDebugToolContext(const PingHandler& pingHandler);
  BaseDebugToolContext(const BaseDebugToolContext&) = delete;
  BaseDebugToolContext& operator=(const BaseDebugToolContext&) = delete;
  virtual ~BaseDebugToolContext() = default;

  std::vector<DebugToolsCategory> Categories;  // their functions use this context

  virtual void Update(const Clock& clock);

  // A small window above all others, shown while it has any content.
  virtual bool HasInfo() const { return _showsFps || _showsPing; }
  void OnGUI() const;

 protected:
  virtual void DrawWindowContent() const {}

 private:
  static constexpr float ResetFPSDelay = 3;

  const PingHandler& _pingHandler;
  bool _showsFps = false;
  bool _showsPing = false;

  // The frame rate, and its lowest and highest value of the last seconds.
  float _currentFps = 0;
  float _minFps = 60;
  float _maxFps = 60;
  double _fpsTime = 0;
};

}  // namespace kelpo
