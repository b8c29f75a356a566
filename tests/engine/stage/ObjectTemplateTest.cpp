#include <gmock/gmock.h>

#include <map>

#include "engine/stage/ObjectTemplate.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

struct SkinAsset {
  std::string Name;
  Color Tint;
};

struct FillBarLook {
  std::string Name;
  Handle<SceneObject> Shown;
  void Members(auto&& member) { member("Name", Name), member("Shown", Shown); }
};

ENUMERATION(Side, "Test", Left, Right)

// A bar that shows how full something is.
class FillBar final : public Component {
 public:
  Field<float> Amount{this, "Amount", 1, &FillBar::Show};
  Field<Handle<Transform>> Filler{this, "Filler"};
  Field<Side> From{this, "From"};
  Field<std::vector<FillBarLook>> Looks{this, "Looks"};
  Field<std::shared_ptr<const SkinAsset>> Skin{this, "Skin"};
  ComputedField<bool> IsFull{this, "IsFull", &FillBar::GetIsFull, &FillBar::SetIsFull};
  ComponentEvent<> Filled{this, "Filled"};
  Operation Empty{this, "Empty", &FillBar::SetEmpty};

 private:
  void OnWake() override { Show(); }
  void Show() {
    if (Filler) Filler->LocalScale = {Amount, 1, 1};
    if (Amount >= 1) Filled();
  }
  bool GetIsFull() const { return Amount >= 1; }
  void SetIsFull(bool isFull) { Amount = isFull ? 1 : 0; }
  void SetEmpty() { Amount = 0; }
};

class Skins final : public IAssetSource {
 public:
  Value FindAsset(const std::type_info& type, std::string_view name) override {
    if (type != typeid(SkinAsset) || name != "blue") return {};
    return std::make_shared<SkinAsset>("blue", Color{0, 0, 1, 1});
  }
};

constexpr const char* barText = R"({
  "Name": "Bar",
  "Components": [
    {"Type": "Transform", "LocalPosition": [1, 2]},
    {"Type": "FillBar", "Amount": 0.5, "Filler": "Fill", "From": "Right", "Skin": "blue",
     "Looks": [{"Name": "full", "Shown": "Fill/Glow"}]}
  ],
  "Children": [{"Name": "Fill", "Children": [{"Name": "Glow", "Active": false, "Layer": 3}]}]
})";

class ObjectTemplateTest : public testing::Test {
 protected:
  ObjectTemplateTest() { ComponentType::Register<FillBar, Transform>(); }

  SceneObject& Top() { return _stage.ActiveScene().Root(); }

  Skins _skins;
  Stage _stage;
};

TEST_F(ObjectTemplateTest, ClonesReferToTheirOwnObjects) {
  const ObjectTemplate bar("bar", barText, &_skins);
  SceneObject& first = bar.Clone(Top());
  SceneObject& second = first.Clone(Top());

  auto* fill = second.Get<FillBar>();
  EXPECT_EQ(second.Transform().Position(), (Vector3{1, 2, 0}));
  EXPECT_EQ(fill->Filler(), &second.Find("Fill")->Transform());
  EXPECT_EQ(fill->Filler->LocalScale->x, 0.5f);
  EXPECT_EQ(fill->From, Side::Right);
  EXPECT_EQ(fill->Skin->Name, "blue");
  EXPECT_EQ(fill->Looks->at(0).Shown.Get(), second.Find("Fill/Glow"));
  EXPECT_EQ(fill->Looks->at(0).Shown->Layer(), 3);
  EXPECT_FALSE(fill->Looks->at(0).Shown->IsActive());
  EXPECT_EQ(second.FindBelow("Glow"), second.Find("Fill/Glow"));
  EXPECT_EQ(first.Get<FillBar>()->Filler(), &first.Find("Fill")->Transform());
}

TEST_F(ObjectTemplateTest, MembersAreFoundByName) {
  const ObjectTemplate bar("bar", barText, &_skins);
  FillBar& fill = *bar.Clone(Top()).Get<FillBar>();
  int heard = 0;
  fill.FindEvent("Filled")->ListenAny(&fill, [&](const Value&) { ++heard; });

  fill.FindField("Amount")->SetValue(1.0f);
  EXPECT_EQ(heard, 1);
  EXPECT_EQ(fill.FindField("IsFull")->GetValue(), Value(true));
  EXPECT_THROW(fill.FindField("Amount")->SetValue(1), InvalidCast);

  (*fill.FindOperation("Empty"))();
  EXPECT_EQ(fill.Amount, 0);
  fill.FindField("IsFull")->SetValue(true);
  EXPECT_EQ(heard, 2);
  EXPECT_EQ(fill.FindField("Empty"), nullptr);
}

TEST_F(ObjectTemplateTest, ReportsErrorsWithTheirPlace) {
  const std::map<std::string, std::string> errors = {
      {R"({"Name": "A")", "the top"},
      {R"({"Name": "A", "Colour": 1})", "\"Colour\""},
      {R"({"Name": "A", "Layer": 40})", "layers"},
      {R"({"Name": "A", "Children": [{"Name": "B", "Active": "IsNew"}]})", "A/B: \"Active\""},
      {R"({"Name": "A", "Components": [{"Type": "Wheel"}]})", "A: There is no component \"Wheel\""},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Size": 1}]})",
       "A, FillBar.Size: There is no such"},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Filled": "Celebrate"}]})",
       "FillBar.Filled: Events"},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "IsFull": true}]})", "FillBar.IsFull"},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Filler": "B"}]})", "no object \"B\""},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Skin": "red"}]})", "no asset \"red\""},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "From": "Top"}]})", "\"Top\""},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Amount": "x"}]})", "FillBar.Amount"},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Looks": [{"Nam": "x"}]}]})", "\"Nam\""},
      {R"({"Name": "A", "Components": [{"Type": "FillBar", "Looks": ["x"]}]})", "FillBar.Looks"},
  };
  for (const auto& [text, message] : errors) {
    try {
      const ObjectTemplate bad("bad", text, &_skins);
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), testing::AllOf(testing::HasSubstr("\"bad\""), testing::HasSubstr(message)));
    }
  }
}

}  // namespace
}  // namespace kelpo
