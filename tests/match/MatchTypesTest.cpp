#include <cxxabi.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <set>
#include <string>
#include <vector>

#include "definitions/DefinitionsDto.h"
#include "entities/WireTypes.h"
#include "match/fixtures/Garden.h"
#include "protocol/Adler32.h"
#include "protocol/GameVersion.h"
#include "protocol/Json.h"
#include "protocol/PlayerMessage.h"
#include "replication/StateForm.h"
#include "replication/WireTable.h"

namespace kelpo::garden {
namespace {

// The base classes of a class, from the compiler's type information.
std::vector<const std::type_info*> BasesOf(const std::type_info& type) {
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
    return {single->__base_type};
  std::vector<const std::type_info*> bases;
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    for (unsigned i = 0; i < several->__base_count; ++i) bases.push_back(several->__base_info[i].__base_type);
  }
  return bases;
}

// Client and server each compute these themselves.
const std::set<std::string> ComputedProperties{"Player.Position (Vector2)", "Walker.Position (Vector2)",
                                               "PDWeapon.IsPerformingLongAttack (Boolean)"};

// Finds what is easily forgotten for a new class or property: its base, and its row or key in WireTable.cpp.
TEST(MatchTypes, AreRegisteredCompletely) {
  RegisterGardenTypes();
  for (const TypeDescriptor* type : Types().AllTypes()) {
    const std::unique_ptr<Object> made = type->Create();
    const Object& object = *made;
    if (dynamic_cast<const Entity*>(&object) == nullptr) continue;

    for (const std::type_info* base : BasesOf(typeid(object))) {
      const TypeDescriptor* known = Types().Find(*base);
      if (known == nullptr || known == &TypeOf<Entity>()) continue;
      EXPECT_TRUE(type->IsDerivedFrom(*known))
          << type->FullName() << " isn't registered with its base " << known->Name();
    }
    const Metatype& metatype = Metatype::Get(*type);
    EXPECT_NO_THROW(StateForm::Of(metatype)) << type->FullName();

    // A value without a key in WireTable.cpp is sent in changes, but not in states.
    for (const PropertyJoint& joint : metatype.Joints()) {
      if (!Has(joint.Flags, Replicated) || joint.Type->Kind == PropertyKind::Link) continue;
      if (metatype.Wire != nullptr && metatype.Wire->Find(joint.Name) != nullptr) continue;
      EXPECT_TRUE(ComputedProperties.contains(joint.ToString()))
          << joint.ToString() << " has no key in WireTable.cpp";
    }
  }
}

// The name of a form with those of its members, recursively.
std::string Signature(const Form& form) {
  std::string text = form.name;
  if (form.item != nullptr) text += Signature(*form.item);
  for (const Form::Member& member : form.members)
    text += fmt::format(" {} {}", member.name, Signature(*member.form));
  return text + ".";
}

// A server refuses games with another hash, which then ask the player to update. With the same hash, they
// would only lose their connection.
TEST(MatchTypes, HaveANewHashWhenOlderGamesCantReadThem) {
  RegisterWireTable();
  std::string all = Signature(FormOf<DefinitionsDto>());
  for (const PlayerMessage::Class& message : PlayerMessage::Children())
    all += fmt::format("{} {}", int(message.type), Signature(*message.form));
  for (int id = 0; id < 1000; ++id) {  // the garden's classes have higher ids
    const WireType* type = FindWireType(id);
    if (type == nullptr) continue;
    all += fmt::format("{} {} {}", id, type->Type, type->IsEntity);
    for (const WireMember& member : type->Members) all += fmt::format(" {} {}", member.Key, member.Name);
  }

  std::ifstream file("content/program/version.json");
  const auto version = FromJson<GameVersion>(std::string(std::istreambuf_iterator<char>(file), {}));
  const std::string hash =
      fmt::format("{:08x}", ComputeAdler32(std::vector<std::uint8_t>(all.begin(), all.end())));
  EXPECT_EQ(std::string(version.SerializerHash), hash) << "Write " << hash << " into version.json.";
}

}  // namespace
}  // namespace kelpo::garden
