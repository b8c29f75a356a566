#include "engine/skeleton/Skin.h"

namespace kelpo {

const std::shared_ptr<const Attachment>& Skin::Find(int slot, std::string_view name) const {
  static const std::shared_ptr<const Attachment> none;
  const auto found = _attachments.find({slot, std::string(name)});
  return found == _attachments.end() ? none : found->second;
}

void Skin::Add(const Skin& other) {
  for (const auto& [key, attachment] : other._attachments) _attachments[key] = attachment;
}

}  // namespace kelpo
