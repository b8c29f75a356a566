#pragma once

#include <string>
#include <string_view>

#include "engine/widgets/Graphic.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// A single-line text field. It gets the keyboard when it's pressed, and loses it on a press elsewhere, Return
// or Escape. It draws the selection and the caret itself, below the label with the text.
class TextField : public Graphic, public IPressable, public IDraggable {
 public:
  Field<std::string> Text{this, "Text", {}, &TextField::Change};
  Field<int> Limit{this, "Limit"};  // in characters; 0: no limit
  Field<bool> IsInteractable{this, "IsInteractable", true};
  Field<bool> SelectsAll{this, "SelectsAll"};  // selects the whole text when it gets the keyboard
  Field<Handle<Label>> Shown{this, "Shown"};
  Field<Handle<SceneObject>> Hint{this, "Hint"};  // only shown while the text is empty
  Field<class Color> SelectionColor{this, "SelectionColor", {0.35f, 0.62f, 1, 0.6f}};
  ComponentEvent<std::string> TextChanged{this, "TextChanged"};
  ComponentEvent<std::string> Submitted{this, "Submitted"};  // with Return
  ComponentEvent<> Cancelled{this, "Cancelled"};             // with Escape

  void Activate();
  void Deactivate();
  bool HasKeyboard() const;
  bool HasScreenKeyboard() const;  // on devices that have one

  // Positions between characters; equal when nothing is selected.
  int SelectionStart() const { return _anchor < _caret ? _anchor : _caret; }
  int SelectionEnd() const { return _anchor < _caret ? _caret : _anchor; }
  void Select(int anchor, int caret);

  void Draw(DrawList& list, const Affine& place, const class Color& color) override;

 protected:
  void OnWake() override { Show(); }
  void OnUpdate() override;
  void OnDisable() override { Deactivate(); }

 private:
  void OnPress(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;

  void UseKey(const std::string& key, bool isSelecting);
  void Insert(std::u32string_view text);  // replaces the selection
  void Change();
  void SelectAnew();  // resets the selection, for a new text or when it gets the keyboard
  void Show();
  int PlaceAt(Vector2 point) const;
  int Length() const;
  class UserInput& TheInput() const;

  int _anchor = 0;
  int _caret = 0;
};

}  // namespace kelpo
