#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/TypeName.h"
#include "foundation/TypeRegistry.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

class OnlyDeclared;

struct INamed {
  virtual ~INamed() = default;
  virtual int Number() const { return 1; }
};
struct ILit : INamed {
  int Number() const override { return 2; }
};
struct IMarker {};

struct Thing : Object, INamed {
  virtual void Do() = 0;
};
struct Lamp : Object, ILit, IMarker {
  int Watts = 60;
};
struct Lantern final : Lamp {
  int Number() const override { return 3; }
};
struct Nobody : Object {};
struct Location {
  int Code;
};

class TypeRegistryTest : public testing::Test {
 protected:
  TypeRegistryTest() {
    Types().Add<Lantern>("Test.Lantern").Base<Lamp>();  // before what it derives from
    Types().AddInterface<INamed>("Test.INamed");
    Types().AddInterface<ILit>("Test.ILit").Implements<INamed>();
    Types().AddInterface<IMarker>("Test.IMarker");
    Types().Add<Thing>("Test.Thing").Implements<INamed>();
    Types().Add<Lamp>("Test.Lamp").Implements<ILit, IMarker>().With(Location{7});
  }
};

TEST_F(TypeRegistryTest, KnowsBasesAndInterfaces) {
  const TypeDescriptor& lantern = TypeOf<Lantern>();

  EXPECT_TRUE(lantern.IsDerivedFrom(lantern));
  EXPECT_TRUE(lantern.IsDerivedFrom(TypeOf<INamed>()));
  EXPECT_FALSE(TypeOf<Lamp>().IsDerivedFrom(lantern));
  EXPECT_FALSE(lantern.IsDerivedFrom(TypeOf<Thing>()));
  EXPECT_THAT(TypeOf<Lamp>().Interfaces(), ElementsAre(&TypeOf<ILit>(), &TypeOf<IMarker>()));
  EXPECT_THAT(Types().GetAllDerivedFrom(TypeOf<INamed>()), ElementsAre(&lantern, &TypeOf<Lamp>()));
  EXPECT_THAT(Types().GetTypesDerivingFrom(TypeOf<INamed>(), false, true),
              ElementsAre(&lantern, &TypeOf<ILit>(), &TypeOf<Thing>(), &TypeOf<Lamp>()));
}

TEST_F(TypeRegistryTest, CastsObjectsToTheirInterfaces) {
  Lantern lantern;
  Object* object = &lantern;

  EXPECT_EQ(TypeOf<Lantern>().As<INamed>(object), static_cast<INamed*>(&lantern));
  EXPECT_EQ(TypeOf<Lantern>().As<INamed>(object)->Number(), 3);
  EXPECT_EQ(TypeOf<Lantern>().As<IMarker>(object), static_cast<IMarker*>(&lantern));
  EXPECT_EQ(TypeOf<Lantern>().As<Thing>(object), nullptr);
  EXPECT_EQ(TypeOf<Lantern>().As<INamed>(nullptr), nullptr);
}

TEST_F(TypeRegistryTest, FindsAndCreatesByName) {
  const TypeDescriptor* type = Types().Find("Test.Lantern");
  ASSERT_EQ(type, Types().Find(typeid(Lantern)));

  const std::unique_ptr<Object> made = type->Create();
  EXPECT_NE(dynamic_cast<Lantern*>(made.get()), nullptr);
  EXPECT_EQ(TypeOf<Thing>().Create(), nullptr);
  EXPECT_EQ(Types().Find("Test.Nobody"), nullptr);
  EXPECT_EQ(type->GetAttribute<Location>()->Code, 7);  // inherited
  EXPECT_EQ(type->GetAttribute<int>(), nullptr);
}

TEST_F(TypeRegistryTest, RejectsConflictingRegistrations) {
  EXPECT_THROW(Types().Add<Nobody>("Test.Lamp"), std::logic_error);
  EXPECT_THROW(Types().Add<Lamp>("Test.Lamp2"), std::logic_error);
}

TEST_F(TypeRegistryTest, NamesUnregisteredTypes) {
  EXPECT_EQ(TypeOf<OnlyDeclared>().Name(), "OnlyDeclared");
  EXPECT_THAT(GetTypeName(Nobody()), testing::HasSubstr("Nobody"));
}

TEST(TypeName, HasAFullAndAReadableForm) {
  struct Case {
    const char* fullName;
    const char* typeName;
    const char* readableName;
  };
  const Case cases[] = {
      {"A.B.Foo", "A.B.Foo", "Foo"},
      {"A.Outer+Inner", "A.Outer+Inner", "Inner"},
      {"System.Int64", "System.Int64", "Int64"},
      {"System.Int32[]", "int[]", "Int32[]"},
      {"System.Int32?", "Int32?", "Nullable<Int32>"},
      {"A.Box<System.String>", "Box<string>", "Box<String>"},
      {"A.Pair<System.String, A.Box<System.Int32>>", "Pair<string, Box<int>>", "Pair<String,Box<Int32>>"},
      {"A.Pair<A.Box<A.Foo,A.Foo>[],A.Foo>", "Pair<Box<A.Foo, A.Foo>[], A.Foo>", "Pair<Box<Foo,Foo>[],Foo>"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(TypeName(c.fullName), c.typeName);
    EXPECT_EQ(GetReadableName(c.fullName), c.readableName);
  }
}

}  // namespace
}  // namespace kelpo
