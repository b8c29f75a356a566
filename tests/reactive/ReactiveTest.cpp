#include <gtest/gtest.h>

#include <limits>
#include <string>

#include "reactive/CompositeDisposable.h"
#include "reactive/Reactive.h"

namespace kelpo {
namespace {

class ProfileModel : public ReactiveObject {
 public:
  Reactive<std::string> Name{this, "Name"};
  Reactive<int> Experience{this, "Experience", 150};
  Reactive<int> TargetExperience{this, "TargetExperience", 400};
  Reactive<float> Rating{this, "Rating"};
};

class ProfileViewModel : public ReactiveObject {
 public:
  explicit ProfileViewModel(const ProfileModel& model) : _model(model) {
    FollowAny(model.Experience, model.TargetExperience)
        .Subscribe([this](int current, int target) { ExperienceFillAmount = float(current) / float(target); })
        .AddTo(_subscriptions);
  }

  Computed<std::string> Title{this, "Title", [this] { return "* " + _model.Name() + " *"; }};
  Reactive<float> ExperienceFillAmount{this, "ExperienceFillAmount"};

 private:
  const ProfileModel& _model;
  CompositeDisposable _subscriptions;
};

class ReactiveTest : public testing::Test {
 protected:
  void Say(const std::string& text) { log += text + " "; }

  ProfileModel profile;
  std::string log;
  CompositeDisposable subscriptions;
};

TEST_F(ReactiveTest, NotifiesOnlyOfRealChanges) {
  const float nan = std::numeric_limits<float>::quiet_NaN();
  When(profile.Rating).Subscribe([this](float rating) { Say(std::to_string(rating)); }).AddTo(subscriptions);

  EXPECT_FALSE(profile.Rating.Set(0));
  EXPECT_TRUE(profile.Rating.Set(nan));
  EXPECT_FALSE(profile.Rating.Set(nan));
  EXPECT_TRUE(profile.Rating.Set(1));
  EXPECT_TRUE(profile.Rating.Set(1.0000001f));
  EXPECT_EQ(log, "nan 1.000000 1.000000 ");
}

TEST_F(ReactiveTest, AViewModelShowsItsModel) {
  ProfileViewModel view(profile);
  When(view.Title).Subscribe([this](const std::string& title) { Say(title); }).AddTo(subscriptions);
  EXPECT_EQ(view.ExperienceFillAmount, 0.375f);

  profile.Name = "Kim";
  profile.Experience = 200;
  EXPECT_EQ(log, "* Kim * ");
  EXPECT_EQ(view.ExperienceFillAmount, 0.5f);
}

TEST_F(ReactiveTest, BindingsFindPropertiesByName) {
  ProfileViewModel view(profile);
  profile.PropertyChanged()
      .Subscribe([this](const ReactiveProperty* property) { Say(std::string(property->Name())); })
      .AddTo(subscriptions);
  When(profile.Name).Subscribe([this](const std::string&) { Say("watched"); }).AddTo(subscriptions);

  profile.FindProperty("Name")->SetValue(std::string("Kim"));
  EXPECT_EQ(view.FindProperty("Title")->GetValue(), Value(std::string("* Kim *")));
  EXPECT_EQ(log, "Name watched ");
  EXPECT_EQ(view.FindProperty("Name"), nullptr);
}

TEST_F(ReactiveTest, WhenAnySendsTheLatestValuesAndWhenAllSendsPairs) {
  const auto say = [this](int current, int target) {
    Say(std::to_string(current) + "/" + std::to_string(target));
  };
  auto any = WhenAny(profile.Experience, profile.TargetExperience).Subscribe(say);
  profile.TargetExperience = 500;
  profile.Experience = 160;
  EXPECT_EQ(log, "150/500 160/500 ");

  any.Dispose();
  log.clear();
  WhenAll(profile.Experience, profile.TargetExperience).Subscribe(say).AddTo(subscriptions);
  profile.Experience = 1;
  profile.Experience = 2;
  EXPECT_EQ(log, "");
  profile.TargetExperience = 10;
  profile.TargetExperience = 20;
  EXPECT_EQ(log, "1/10 2/20 ");
}

// Later observers get the newest value, not the one that was overwritten.
TEST_F(ReactiveTest, AHandlerMayChangeThePropertyAgain) {
  When(profile.Experience).Subscribe([this](int) { profile.Experience = 7; }).AddTo(subscriptions);
  When(profile.Experience).Subscribe([this](int now) { Say(std::to_string(now)); }).AddTo(subscriptions);

  profile.Experience = 1;
  EXPECT_EQ(log, "7 7 ");
}

// While nobody observes a computed value, it may come to depend on other properties.
TEST_F(ReactiveTest, AComputedValueCanBeObservedAgain) {
  struct : ReactiveObject {
    Reactive<bool> IsHero{this, "IsHero"};
    Reactive<int> Level{this, "Level"}, HeroLevel{this, "HeroLevel"};
    Computed<int> Shown{this, "Shown", [this] { return IsHero ? HeroLevel() : Level(); }};
  } model;
  const auto observe = [&] {
    return When(model.Shown).Subscribe([this](int it) { Say(std::to_string(it)); });
  };

  observe().Dispose();
  model.IsHero = true;
  const Disposable again = observe();
  model.HeroLevel = 5;
  EXPECT_EQ(log, "5 ");
}

TEST_F(ReactiveTest, AHandlerMayDestroyTheObject) {
  for (bool isEarly : {true, false}) {
    auto model = std::make_unique<ProfileModel>();
    if (isEarly) {
      model->PropertyChanged()
          .Subscribe([&](const ReactiveProperty*) { model.reset(); })
          .AddTo(subscriptions);
    }
    When(model->Name).Subscribe([&](const std::string&) { model.reset(); }).AddTo(subscriptions);
    When(model->Name).Subscribe([this](const std::string&) { Say("too late"); }).AddTo(subscriptions);
    model->Name = "Kim";
    EXPECT_EQ(model, nullptr);
  }
  EXPECT_EQ(log, "");
}

}  // namespace
}  // namespace kelpo
