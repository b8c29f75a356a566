#pragma once

#include <memory>
#include <vector>

#include "debugging/BaseDebugToolContext.h"
#include "debugging/DebugApiTool.h"
#include "engine/stage/Component.h"
#include "reactive/CompositeDisposable.h"

namespace kelpo {

class DebugToolsModel;
class GameController;
class UIManager;

// The developers' tools, for moderators and administrators only: F1, or five fingers at once, open and close
// their window.
class DebugToolsManager final : public Component {
 public:
  static constexpr std::size_t MinTouchCountForDebugTools = 4;  // must be exceeded

  // Both must outlive all frames of this component.
  void Initialize(GameController& client, UIManager& screens);

  std::vector<DebugToolsCategory>& Categories() { return _context == nullptr ? _none : _context->Categories; }
  // Makes the categories of the current room. Returns true if they have replaced the previous ones.
  bool RefreshCategories();

 private:
  void OnUpdate() override;
  void OnDestroy() override;
  bool IsAvailable();
  bool IsToggleRequested() const;
  void OpenOrClose();
  void ShowInfo();

  GameController* _client = nullptr;
  UIManager* _screens = nullptr;
  std::unique_ptr<DebugApiTool> _debugApiTool;
  bool _isAvailable = false;
  bool _isInNewRoom = true;
  std::unique_ptr<BaseDebugToolContext> _context;
  std::vector<DebugToolsCategory> _none;
  std::shared_ptr<DebugToolsModel> _window;
  CompositeDisposable _subscriptions;
};

}  // namespace kelpo
