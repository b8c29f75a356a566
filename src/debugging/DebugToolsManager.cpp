#include "debugging/DebugToolsManager.h"

#include <algorithm>

#include "client/login/GameController.h"
#include "client/rooms/MenuRooms.h"
#include "client/rooms/PVPRoom.h"
#include "debugging/DebugToolsScreen.h"
#include "debugging/MetaDebugToolContext.h"
#include "debugging/PVPDebugToolContext.h"
#include "debugging/Visualizer.h"
#include "engine/input/UserInput.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/ToolWindows.h"
#include "ui/UIManager.h"

namespace kelpo {
namespace {

// Shows the small window of the current context.
class DebugInfo final : public Component {
 public:
  std::function<void()> Show;

 private:
  void OnWake() override {
    Owner().Stage().The<ToolWindows>().Add(*this, [this] { Show(); });
  }
};

}  // namespace

void DebugToolsManager::Initialize(GameController& client, UIManager& screens) {
  _client = &client;
  _screens = &screens;
  _debugApiTool = std::make_unique<DebugApiTool>(client.Api);
  client.Rooms.OnRoomReady.Subscribe([this](RoomTypeCode) { _isInNewRoom = true; }).AddTo(_subscriptions);
  screens.Add<DebugToolsViewModel>({"prefabs_screens_debugtoolsscreen", UILayers::AboveAll}, [this] {
    return std::make_shared<DebugToolsViewModel>(std::make_shared<DebugToolsModel>(*this));
  });
}

void DebugToolsManager::OnDestroy() {
  _subscriptions.Dispose();
  _context = nullptr;
}

void DebugToolsManager::OnUpdate() {
  if (!IsAvailable()) return;
  if (IsToggleRequested()) OpenOrClose();
  if (_context == nullptr) return;
  _context->Update(Time());
  ShowInfo();
}

// Once the tools are available, they stay so until the game ends.
bool DebugToolsManager::IsAvailable() {
  const UserRoleCode role = _client->User.UserRole;
  return _isAvailable |= role == UserRoleCode::Moderator || role == UserRoleCode::Admin;
}

bool DebugToolsManager::IsToggleRequested() const {
  const auto& input = Owner().Stage().The<UserInput>();
  const auto& touches = input.Touches();
  const auto isNew = [](const Touch& touch) { return touch.Phase == TouchPhase::Began; };
  return input.WasPressed("F1") ||
         (touches.size() > MinTouchCountForDebugTools && std::ranges::all_of(touches, isNew));
}

void DebugToolsManager::OpenOrClose() {
  const auto window = std::exchange(_window, nullptr);
  const bool isOpen = window != nullptr && window->IsInitialized;
  if (window != nullptr) window->Dispose();  // also if it's covered, or it would reappear
  if (!isOpen) _window = _screens->ShowView<DebugToolsViewModel>();
}

bool DebugToolsManager::RefreshCategories() {
  if (!std::exchange(_isInNewRoom, false)) return false;
  BaseRoom* room = _client->Rooms.Room();
  if (const auto* match = dynamic_cast<PVPRoom*>(room)) {
    auto& drawer = Owner().GetOrAdd<Visualizer>();
    _context = std::make_unique<PVPDebugToolContext>(_client->Ping, drawer, match->SharedCore);
  } else if (dynamic_cast<MetaRoom*>(room) != nullptr) {
    _context = std::make_unique<MetaDebugToolContext>(_client->Ping, *_debugApiTool);
  } else {
    return false;  // other rooms keep the previous tools
  }
  return true;
}

void DebugToolsManager::ShowInfo() {
  const bool hasInfo = _context->HasInfo();
  auto* info = Owner().Get<DebugInfo>();
  if (info == nullptr) {
    if (!hasInfo) return;
    info = &Owner().Add<DebugInfo>();
    info->Show = [this] { _context->OnGUI(); };
  }
  info->SetEnabled(hasInfo);
}

}  // namespace kelpo
