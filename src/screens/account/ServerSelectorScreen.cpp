#include "screens/account/ServerSelectorScreen.h"

#include <algorithm>

namespace kelpo {

void ServerHostModel::Select() { _list.SelectHost(_index); }

void ServerSelectorModel::Set(const std::vector<ConfigHost>& hosts, std::function<void(int)> onSelect) {
  _onSelect = std::move(onSelect);
  Hosts.Dispose();
  for (const ConfigHost& host : hosts) {  // equal hosts get the index of the first one
    const auto index = static_cast<int>(std::ranges::find(hosts, host) - hosts.begin());
    Hosts.AddNew([&](ServerHostModel& it) { it.Name = host.Name; }, *this, index);
  }
}

void ServerSelectorModel::SelectHost(int index) {
  const auto self = shared_from_this();
  if (_onSelect) _onSelect(index);
  Dispose();
}

}  // namespace kelpo
