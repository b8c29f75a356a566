#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <string>
#include <vector>

#include "definitions/DefinitionsDto.h"
#include "engine/stage/Component.h"
#include "entities/WireTypes.h"
#include "presentation/BaseResources.h"
#include "presentation/GameView.h"
#include "protocol/Adler32.h"
#include "protocol/GameVersion.h"
#include "protocol/Json.h"
#include "protocol/PlayerMessage.h"
#include "replication/WireTable.h"
#include "screens/Screens.h"

namespace kelpo {
namespace {

// The name of a form with its enumerators and members, recursively.
std::string Signature(const Form& form) {
  std::string text = form.name;
  for (const Enumerator& it : form.enumerators) text += fmt::format(" {} {}", it.name, it.number);
  if (form.item != nullptr) text += Signature(*form.item);
  for (const Form::Member& member : form.members)
    text += fmt::format(" {} {}", member.name, Signature(*member.form));
  return text + ".";
}

std::string Messages() {
  std::string all = Signature(FormOf<DefinitionsDto>());
  for (const PlayerMessage::Class& message : PlayerMessage::Children())
    all += fmt::format("{} {}", int(message.type), Signature(*message.form));
  return all;
}

std::string Entities() {
  RegisterWireTable();
  std::string all;
  for (int id = 0; id < 1000; ++id) {  // classes of tests have higher ids
    const WireType* type = FindWireType(id);
    if (type == nullptr) continue;
    all += fmt::format("{} {} {}", id, type->Type, type->IsEntity);
    for (const WireMember& member : type->Members) all += fmt::format(" {} {}", member.Key, member.Name);
  }
  return all;
}

// What the server's templates can use: the classes of components with their members, and the templates that
// come with the game.
std::string AllTemplates() {
  RegisterScreenComponents();
  RegisterViews();
  std::string all;
  for (const ComponentType* type : ComponentType::Registered()) {
    all += type->Name();
    const std::unique_ptr<Component> component = type->Make();
    for (std::size_t i = 0; i < type->MemberCount(); ++i) {
      const auto* field = dynamic_cast<const AnyField*>(&type->Member(*component, i));
      all += fmt::format(" {} {}", type->MemberName(i), field == nullptr ? "" : field->Type().name());
    }
  }
  std::set<std::string> files;
  for (const auto& file : std::filesystem::directory_iterator("content/program")) {
    const std::string name = file.path().filename();
    if (name.ends_with(".template.json")) files.insert(name);
  }
  return all + fmt::format("{}", fmt::join(files, " "));
}

// Games whose server has another hash ask the player to update. With the same hash, they would fail while
// they load something, and only ask to check the connection.
TEST(Version, HasANewHashWhenGameAndServerMustMatch) {
  const std::string all = Messages() + Entities() + AllTemplates() +
                          fmt::format("{}", fmt::join(ResourceSystemBaseResources, " ")) +
                          fmt::format("{}", fmt::join(SoundResources, " "));
  std::ifstream file("content/program/version.json");
  const auto version = FromJson<GameVersion>(std::string(std::istreambuf_iterator<char>(file), {}));
  const std::string hash =
      fmt::format("{:08x}", ComputeAdler32(std::vector<std::uint8_t>(all.begin(), all.end())));
  EXPECT_EQ(std::string(version.SerializerHash), hash) << "Write " << hash << " into version.json.";
}

}  // namespace
}  // namespace kelpo
