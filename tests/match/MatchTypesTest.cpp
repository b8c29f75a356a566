#include <cxxabi.h>
#include <gtest/gtest.h>

#include <set>
#include <string>

#include "entities/WireTypes.h"
#include "match/fixtures/Garden.h"
#include "replication/StateForm.h"

namespace kelpo::garden {
namespace {

// What a class derives from, as the compiler knows it.
std::vector<const std::type_info*> BasesOf(const std::type_info& type) {
  if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
    return {single->__base_type};
  std::vector<const std::type_info*> bases;
  if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
    for (unsigned i = 0; i < several->__base_count; ++i) bases.push_back(several->__base_info[i].__base_type);
  }
  return bases;
}

// Each side works these out by itself.
const std::set<std::string> WorkedOut{"Player.Position (Vector2)", "Walker.Position (Vector2)",
                                      "PDWeapon.IsPerformingLongAttack (Boolean)"};

// What is easily forgotten when a class or a property is added: its base, and its place on the wire.
TEST(MatchTypes, AreRegisteredAsTheyAre) {
  RegisterGardenTypes();
  for (const TypeDescriptor* type : Types().AllTypes()) {
    const std::unique_ptr<Object> made = type->Create();
    if (dynamic_cast<Entity*>(made.get()) == nullptr) continue;

    for (const std::type_info* base : BasesOf(typeid(*made))) {
      const TypeDescriptor* known = Types().Find(*base);
      if (known == nullptr || known == &TypeOf<Entity>()) continue;
      EXPECT_TRUE(type->IsDerivedFrom(*known))
          << type->FullName() << " doesn't tell its base " << known->Name();
    }
    const Metatype& metatype = Metatype::Get(*type);
    EXPECT_NO_THROW(StateForm::Of(metatype)) << type->FullName();

    // A value without a key in the table of the wire travels in changes, but no state has it.
    for (const PropertyJoint& joint : metatype.Joints()) {
      if (!Has(joint.Flags, Replicated) || joint.Type->Kind == PropertyKind::Link) continue;
      if (metatype.Wire != nullptr && metatype.Wire->Find(joint.Name) != nullptr) continue;
      EXPECT_TRUE(WorkedOut.contains(joint.ToString())) << joint.ToString() << " has no key in WireTable.cpp";
    }
  }
}

}  // namespace
}  // namespace kelpo::garden
