#include "screens/account/ServerSelectorScreen.h"

namespace kelpo {

void ServerHostModel::Select() { _list.SelectHost(_index); }

void ServerSelectorModel::Set(const std::vector<ConfigHost>& hosts, std::function<void(int)> onSelect) {
  _onSelect = std::move(onSelect);
  Hosts.Dispose();
  for (int i = 0; i < static_cast<int>(hosts.size()); ++i)
    Hosts.AddNew([&](ServerHostModel& it) { it.Name = hosts[static_cast<std::size_t>(i)].Name; }, *this, i);
}

void ServerSelectorModel::SelectHost(int index) {
  const auto self = shared_from_this();
  if (_onSelect) _onSelect(index);
  Dispose();
}

}  // namespace kelpo
