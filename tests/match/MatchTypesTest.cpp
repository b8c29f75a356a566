#include <cxxabi.h>
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "entities/WireTypes.h"
#include "match/fixtures/Garden.h"
#include "replication/StateForm.h"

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

}  // namespace
}  // namespace kelpo::garden
