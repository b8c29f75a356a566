#pragma once

#include <functional>
#include <string>
#include <vector>

#include "definitions/Configuration.h"
#include "ui/Collections.h"
#include "ui/Command.h"

namespace kelpo {

class ServerSelectorModel;

// A game server to choose.
class ServerHostModel final : public ModelBase {
 public:
  ServerHostModel(ServerSelectorModel& list, int index) : _list(list), _index(index) {}

  Reactive<std::string> Name{this, "Name"};
  Command HostButtonClickHandler{this, "HostButtonClickHandler", [this] { Select(); }};

 private:
  void Select();

  ServerSelectorModel& _list;
  const int _index;
};

// Lets the player choose a game server.
class ServerSelectorModel final : public ModelBase {
 public:
  ModelCollection<ServerHostModel> Hosts;

  // Shows the hosts. `onSelect` is called with the index of the chosen one.
  void Set(const std::vector<ConfigHost>& hosts, std::function<void(int)> onSelect);
  void SelectHost(int index);

 private:
  std::function<void(int)> _onSelect;
};

class ServerSelectorViewModel final : public ViewModelBase<ServerSelectorModel> {
 public:
  using ViewModelBase::ViewModelBase;
  ViewModelCollection<ViewModelBase<ServerHostModel>> Hosts{this, "Hosts"};

 private:
  void OnInitialize() override { Hosts.Bind(Model->Hosts).AddTo(Alive); }
};

}  // namespace kelpo
