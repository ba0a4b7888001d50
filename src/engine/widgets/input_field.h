#pragma once

#include "engine/draw/text.h"
#include "engine/input/raw.h"
#include "engine/widgets/selectable.h"

namespace engine {

// A line of text that the player writes. Raises the template's "change" and "endEdit" with the text, and
// "submit" when Enter ended it.
class InputField : public Selectable, public HandlesClick {
  TYPE(InputField, Selectable)
  FIELD(text, String);            // written by templates only
  FIELD(label, Ptr<Text>);        // shows it
  FIELD(placeholder, Ptr<Node>);  // shown while the field is empty
  FIELD(password, bool);
  FIELD(digits, bool);     // takes nothing else
  FIELD(multiLine, bool);  // Enter breaks the line
  FIELD(limit, int);       // in 16-bit units, 0 is none
  FIELD(readOnly, bool);
  FIELD(enterGoesTo, Ptr<Selectable>);  // once the editing has ended: a button to press, or the next field
  FIELD(staysFocused, bool);            // even after that button, once nothing lies above the field
  FIELD_SET(caretColour, Colour::FromRgba(0x5b3a1aff), Colour);

  const String& GetText() const { return text; }  // never none
  void SetText(const String& text);
  Event<const String&> onChange, onEndEdit, onSubmit;

  void Focus();
  void EndEdit();

  void Created() override;
  void LateFrame() override;
  void Disabled() override;
  void OnPointerClick(PointerEvent* event) override;
  void OnDeselect() override;
  bool OnKey(const RawEvent& event) override;

 private:
  void Insert(std::string_view typed);
  void Replace(int from, int to, std::string_view with);
  void Edited();
  void MoveCaret(int to);
  void RemoveSelected(int orTo);
  bool Control(int key);
  std::string Shown(int from, int to) const;
  void ShowText();
  void ShowCaret();
  void StopEditing();
  void Enter();
  void TakeFocusBack();

  bool focused_ = false, allSelected_ = false, isLeftByEnter_ = false;
  int caret_ = 0;       // before this byte
  int firstShown_ = 0;  // a line longer than the field is shown from this byte of its picture
  int caretShown_ = 0;  // the caret's byte in what the label shows
  float shownWidth_ = -1;
  std::string composition_;  // what an input method has not finished yet
  double moved_ = 0;         // when the caret moved last; it blinks from then on
  Ptr<Node> caretNode_;
};

}  // namespace engine
