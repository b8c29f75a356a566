#include "engine/widgets/TextField.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/input/UserInput.h"
#include "engine/picture/Sprite.h"
#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "foundation/Utf8.h"

namespace kelpo {

UserInput& TextField::TheInput() const { return Owner().Stage().The<UserInput>(); }

void TextField::Activate() {
  if (HasKeyboard() || !IsInteractable || !IsOn()) return;
  TheInput().FocusedTextField = this;
  SelectAnew();
}

void TextField::Deactivate() {
  if (HasKeyboard()) TheInput().FocusedTextField = nullptr;
}

bool TextField::HasKeyboard() const { return TheInput().FocusedTextField == this; }
bool TextField::HasScreenKeyboard() const { return HasKeyboard() && TheInput().HasScreenKeyboard; }

int TextField::Length() const { return static_cast<int>(ToCharacters(Text()).size()); }

void TextField::SelectAnew() { Select(SelectsAll ? 0 : Length(), Length()); }

void TextField::Select(int anchor, int caret) {
  _anchor = std::clamp(anchor, 0, Length());
  _caret = std::clamp(caret, 0, Length());
}

int TextField::PlaceAt(Vector2 point) const {
  return Shown ? Shown->Typeset().PlaceAt(Shown->Owner().Transform().ToWorld().FlatPointAt(point)) : 0;
}

void TextField::OnPress(const Pointer& pointer) {
  if (!HasKeyboard()) return Activate();
  const int place = PlaceAt(pointer.Position);
  Select(place, place);
}

void TextField::OnDrag(const Pointer& pointer) {
  if (HasKeyboard()) Select(_anchor, PlaceAt(pointer.Position));
}

void TextField::OnUpdate() {
  const UserInput& input = TheInput();
  if (HasKeyboard() && !input.Text().empty()) Insert(ToCharacters(input.Text()));
  const bool isSelecting = input.IsHeld("Left Shift") || input.IsHeld("Right Shift");
  const bool isCommand = input.IsHeld("Left Ctrl") || input.IsHeld("Right Ctrl");
  for (const UserInput::KeyChange& change : input.KeyChanges()) {
    if (!change.IsHeld || !HasKeyboard()) continue;
    if (isCommand && change.Key == "A") {
      Select(0, Length());
    } else {
      UseKey(change.Key, isSelecting);
    }
  }
  if (!input.HasNewTouch()) return;
  const SceneObject* pressed = Owner().Stage().The<Pointers>().LastPressed();
  if (pressed == nullptr || !pressed->IsWithin(Owner())) Deactivate();
}

void TextField::UseKey(const std::string& key, bool isSelecting) {
  const bool hasSelection = _anchor != _caret;
  const auto go = [&](int caret) { Select(isSelecting ? _anchor : caret, caret); };
  if (key == "Backspace" || key == "Delete") {
    if (!hasSelection) Select(_caret, _caret + (key == "Delete" ? 1 : -1));
    Insert({});
  } else if (key == "Left") {
    go(hasSelection && !isSelecting ? SelectionStart() : _caret - 1);
  } else if (key == "Right") {
    go(hasSelection && !isSelecting ? SelectionEnd() : _caret + 1);
  } else if (key == "Home" || key == "Up") {
    go(0);
  } else if (key == "End" || key == "Down") {
    go(Length());
  } else if (key == "Return") {
    Deactivate();
    Submitted(Text);
  } else if (key == "Escape") {
    Deactivate();
    Cancelled();
  }
}

void TextField::Insert(std::u32string_view text) {
  std::u32string all = ToCharacters(Text());
  const int start = SelectionStart();
  const std::size_t others = all.size() - static_cast<std::size_t>(SelectionEnd() - start);
  if (Limit > 0)
    text = text.substr(0, static_cast<std::size_t>(Limit) - std::min<std::size_t>(Limit, others));
  all.replace(start, SelectionEnd() - start, text);
  const int end = start + static_cast<int>(text.size());
  Text = ToUtf8(all);
  Select(end, end);
}

void TextField::Change() {
  SelectAnew();
  Show();
  TextChanged(Text);
}

void TextField::Show() {
  if (Shown) Shown->Text = Text;
  if (Hint) Hint->SetActive(Text->empty());
}

void TextField::Draw(DrawList& list, const Affine& place, const class Color& color) {
  if (!HasKeyboard() || !Shown) return;
  const class Text& text = Shown->Typeset();
  const auto caretAt = [&](int at) {
    const Vector3 point = Shown->Owner().Transform().ToWorld().Point(text.CaretAt(at));
    return Owner().Transform().ToWorld().FlatPointAt(static_cast<Vector2>(point));
  };
  const Vector2 start = caretAt(SelectionStart()), end = caretAt(SelectionEnd()), caret = caretAt(_caret);
  DrawSprite(list, Plain(), place, {start.x, start.y, end.x - start.x, text.LineHeight()},
             SelectionColor->WithAlpha(color.a));
  const bool isLit = std::fmod(Time().UnscaledTime, 1.0) < 0.6;
  if (isLit)
    DrawSprite(list, Plain(), place, {caret.x - 1, caret.y, 3, text.LineHeight()},
               Shown->Color->WithAlpha(color.a));
}

}  // namespace kelpo
