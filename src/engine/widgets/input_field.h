#pragma once

#include "engine/draw/text.h"
#include "engine/input/raw.h"
#include "engine/widgets/selectable.h"

namespace engine {

// A line of text that the player writes. Raises the template's "change" and "endEdit" with the text, and
// "submit" when Enter ended it.
class InputField : public Selectable, public HandlesClick, public HandlesDrag {
  TYPE(InputField, Selectable)
  FIELD(text, String);            // written by templates only
  FIELD(label, Ptr<Text>);        // shows it
  FIELD(placeholder, Ptr<Node>);  // shown while the field is empty
  FIELD(password, bool);
  FIELD(digits, bool);     // takes nothing else
  FIELD(multiLine, bool);  // Enter breaks the line
  FIELD(limit, int);       // in 16-bit units, 0 is none
  FIELD(readOnly, bool);
  FIELD_SET(caretColour, Colour::FromRgba(0x5b3a1aff), Colour);

  const String& GetText() const { return text; }  // never none
  void SetText(const String& text);
  Event<const String&> onChange, onEndEdit, onSubmit;

  void Focus();
  void EndEdit();
  bool IsFocused() const { return focused_; }

  void Created() override;
  void LateFrame() override;
  void Disabled() override;
  void OnPointerClick(PointerEvent* event) override;
  void OnPointerDown(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override;  // selects
  void OnSelect() override;
  void OnDeselect() override;
  bool OnKey(const RawEvent& event) override;

 private:
  void Insert(std::string_view typed);
  void Change(std::string text, int caret);
  void Edited();
  void MoveCaret(int to, bool select);
  int ByteAt(PointerEvent* event) const;
  int Next(int byte) const;  // the character's end or begin
  int Before(int byte) const;
  std::string Shown(int from, int to) const;
  void ShowText();

  bool focused_ = false;
  int caret_ = 0, anchor_ = 0;  // bytes; what lies between them is selected
  int first_ = 0;               // the first byte that is shown
  std::string composition_;
  double moved_ = 0;  // when the caret moved last; it blinks from then
  Ptr<Node> caretNode_, selectionNode_;
};

}  // namespace engine
