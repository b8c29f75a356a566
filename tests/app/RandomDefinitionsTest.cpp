#include <gtest/gtest.h>

#include <limits>
#include <random>

#include "app/fixtures/TestGame.h"
#include "definitions/DefValidators.h"
#include "definitions/DefinitionsDto.h"
#include "definitions/fixtures/PlayableSet.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Puts absurd values into the definitions, but only values that can be parsed.
class DefinitionsMutator {
 public:
  // Changes a random member, in all given records of this form.
  void Mutate(const Form& form, std::vector<void*> places) {
    if (places.empty()) return;  // a list on the way has no items
    if (form.holder != nullptr) {
      std::vector<void*> items;
      for (void* it : places) {
        for (std::size_t i = 0; i < form.holder->count(it); ++i)
          items.push_back(const_cast<void*>(form.holder->at(it, i)));
      }
      if (Draw(5) != 0) return Mutate(*form.item, std::move(items));
      for (void* it : places) form.holder->clear(it, Draw(2) == 0);
      for (int more = Draw(3) == 0 ? 100'000 : 0; more > 0; --more) form.holder->append(places.front());
    } else if (!form.members.empty()) {
      const Form::Member& member = form.members[Draw(form.members.size())];
      for (void*& it : places) it = member.In(it);
      Mutate(*member.form, std::move(places));
    } else {
      const double number = Odd[Draw(std::size(Odd))];
      for (void* it : places) Set(form, it, number);
    }
  }

 private:
  static constexpr double Odd[] = {0, 0.001, 1, 1000, 1e6, 1e9, 2147483647, -1, -1e9};

  std::size_t Draw(std::size_t count) { return _random() % count; }

  static void Set(const Form& form, void* value, double number) {
    if (form.kind == Form::Kind::Int) *static_cast<std::int32_t*>(value) = std::int32_t(number);
    if (form.kind == Form::Kind::Float)
      *static_cast<float*>(value) = number == 1 ? std::numeric_limits<float>::quiet_NaN() : float(number);
    if (form.kind == Form::Kind::Enumeration) SetNumber(form, value, int(number) & 0x7F);
    if (form.kind == Form::Kind::String) *static_cast<String*>(value) = "x";
  }

  std::mt19937 _random{unsigned(FromEnvironment("SEED", 1))};
};

// A client may get any definitions from a server. This plays a match and the tutorial with random ones.
TEST(RandomDefinitions, AreRejectedOrPlayable) {
  DefinitionsMutator mutator;
  for (int round = 0; round < Times(3); ++round) {
    try {
      TestGame game(1 + round % 3, [&](DefinitionsDto& set) {
        for (int i = 0; i < 3; ++i) mutator.Mutate(FormOf<DefinitionsDto>(), {&set});
        if (const auto error = ValidateNumbers(set)) throw std::invalid_argument(*error);
      });
      game.Run(15s);
      game.Look();  // draws the picture
      game.Player.PlaysAgain = false;
      game.Player.Client.Rooms.RoomJoin(RoomTypeCode::Tutorial);
      game.Run(15s);
      game.Look();
    } catch (const std::exception&) {  // refused, or too incomplete for a server or the view
    }
  }
  UsePlayableSet();
}

}  // namespace
}  // namespace kelpo
