/*
 * Lets the player edit a text and shows it in a label, with a caret and as much of the line as
 * fits. Positions are bytes in UTF-8 and have to stay at the start of a character. Typing, pasting
 * and removing go through Replace, which filters, and then Edited, which shows and reports the
 * change. Focus begins the editing and losing the selection ends it in OnDeselect; meanwhile
 * LateFrame keeps the caret and the window's text input in place.
 */
#include "engine/widgets/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/image.h"
#include "engine/draw/window.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "engine/widgets/button.h"

namespace engine {

REGISTER(InputField, "InputField")

namespace {

constexpr std::string_view kHidden = "•";

bool IsInside(char byte) {  // a character, not at its start
  // Bytes of the form 10xxxxxx continue a UTF-8 character.
  return (byte & 0xc0) == 0x80;
}
int Next(std::string_view text, int byte) {
  // Steps over one byte and then the rest of its character: from 0 in "é", which has two bytes, to
  // 2. Stays at the end when already there.
  if (byte < int(text.size())) ++byte;
  while (byte < int(text.size()) && IsInside(text[size_t(byte)])) ++byte;
  return byte;
}
int Before(std::string_view text, int byte) {
  if (byte > 0) --byte;
  while (byte > 0 && IsInside(text[size_t(byte)])) --byte;
  return byte;
}
std::string Hidden(std::string_view text) {
  std::string hidden;
  // One dot for each character, not for each byte. A dot has three bytes itself, so places in the
  // hidden text differ from those in the real one.
  for (int at = 0; at < int(text.size()); at = Next(text, at)) hidden += kHidden;
  return hidden;
}
bool IsBlank(std::string_view text) {
  return text.find_first_not_of(" \t\r\n") == text.npos;
}

}  // namespace

void InputField::Created() {
  Selectable::Created();
  if (text.IsNone()) text = "";
  if (label) {
    label->rich = false;
    label->wrap = multiLine;
  }
  ShowText();
}

void InputField::Disabled() {
  Selectable::Disabled();
  if (focused_) StopEditing();
  isLeftByEnter_ = false;
}

// --- the text ---

void InputField::SetText(const String& wanted) {
  if (text == wanted.view()) return;
  // Emptied first and filled through Replace, so that the limit and the filters hold for text set
  // by code as well.
  text = "";
  caret_ = 0;
  allSelected_ = false;
  composition_.clear();
  Replace(0, 0, wanted.view());
  Edited();
}

// As much of `with` as the field takes.
void InputField::Replace(int from, int to, std::string_view with) {
  std::string before(text.view().substr(0, size_t(from))), after(text.view().substr(size_t(to)));
  // A limit of 0 or less means none.
  int room = limit > 0 ? limit - String(before).Length() - String(after).Length() : INT32_MAX;
  for (int at = 0; at < int(with.size());) {
    int end = Next(with, at);
    std::string_view character = with.substr(size_t(at), size_t(end - at));
    at = end;
    unsigned char first = static_cast<unsigned char>(character[0]);
    if (digits && (first < '0' || first > '9')) continue;
    // Drops control characters; a line break passes only in a field of several lines.
    if (first == 127 || (first < ' ' && !(multiLine && first == '\n'))) continue;
    // A character of four bytes takes two units, as in UTF-16: with 2 left, one emoji fits or two
    // letters.
    room -= character.size() > 3 ? 2 : 1;
    // Cuts off here for good, even if a shorter character further on would still fit.
    if (room < 0) break;
    before += character;
  }
  caret_ = int(before.size());
  text = before + after;
}

void InputField::Edited() {
  // Restarts the blinking, so the caret is visible right after a change.
  moved_ = Clock::RealTime();
  ShowText();
  // A copy, as the handlers may change the text or destroy the field.
  String now = text;
  Ptr<InputField> alive(this);
  Owner().RaiseBound("change", now);
  if (alive) onChange(now);
}

void InputField::Insert(std::string_view typed) {
  String before = text;
  if (std::exchange(allSelected_, false))
    Replace(0, int(text.size()), typed);
  else
    Replace(caret_, caret_, typed);
  // Nothing is reported when the filters or the limit refused everything.
  if (!(text == before)) Edited();
}

void InputField::RemoveSelected(int orTo) {
  bool all = std::exchange(allSelected_, false);
  // `orTo` may lie on either side of the caret, which serves both Backspace and Delete: in "abc"
  // with the caret at 2, Backspace passes 1 and removes the "b". At the edge of the text both are
  // equal and nothing happens.
  int from = all ? 0 : std::min(caret_, orTo), to = all ? int(text.size()) : std::max(caret_, orTo);
  if (from == to) return;
  Replace(from, to, "");
  Edited();
}

void InputField::MoveCaret(int to) {
  caret_ = to;
  allSelected_ = false;
  moved_ = Clock::RealTime();
  ShowText();
}

// --- the player ---

void InputField::Focus() {
  isLeftByEnter_ = false;
  // A field that is read-only or already being edited is selected all the same, but goes no
  // further.
  Input::Select(&Owner());
  if (focused_ || readOnly || !IsInteractable()) return;
  focused_ = true;
  MoveCaret(int(text.size()));
  Window::BeginTextInput(Owner().WorldRect(), password || digits);
}

void InputField::StopEditing() {
  focused_ = allSelected_ = false;
  composition_.clear();
  // Out of use, the field shows its text from the beginning again.
  firstShown_ = 0;
  Window::EndTextInput();
  ShowText();
  ShowCaret();
}

void InputField::EndEdit() {
  if (Input::Selected() == &Owner()) Input::Select(nullptr);
}

void InputField::OnDeselect() {
  if (!focused_) return;
  if (!composition_.empty()) Insert(std::exchange(composition_, {}));  // tapping elsewhere accepts it
  StopEditing();
  String now = text;
  Ptr<InputField> alive(this);
  Owner().RaiseBound("endEdit", now);
  if (alive) onEndEdit(now);
}

void InputField::OnPointerClick(PointerEvent* event) {
  event->raised = true;
  // The first tap only gives focus, with the caret at the end; a further one places the caret. Not
  // for passwords, where bytes in the label are those of the dots.
  bool before = focused_;
  Focus();
  if (!before || !focused_ || !label || password) return;
  MoveCaret(std::min(int(text.size()), firstShown_ + label->ByteAt(label->Owner().ToLocal(event->World()))));
}

bool InputField::Control(int key) {
  if (key == 'a')
    allSelected_ = true;
  else if (key == 'v')
    Insert(Window::Clipboard());
  else if ((key == 'c' || key == 'x') && allSelected_ && !password) {
    Window::SetClipboard(text.str());
    if (key == 'x') RemoveSelected(caret_);
  }
  return true;
}

bool InputField::OnKey(const RawEvent& event) {
  if (!focused_) return false;
  if (event.kind == RawEvent::Composition) {
    // Unfinished input is kept out of `text` and only shown at the caret, until it arrives as
    // typed text.
    composition_ = event.text.str();
    ShowText();
    return true;
  }
  if (event.kind == RawEvent::TextInput) {
    // Cleared first, or it would be shown next to its final form.
    composition_.clear();
    Insert(event.text);
    return true;
  }
  if (event.control) return Control(event.key);
  switch (event.key) {
    case kKeyBackspace:
      RemoveSelected(Before(text, caret_));
      break;
    case kKeyDelete:
      RemoveSelected(Next(text, caret_));
      break;
    case kKeyLeft:
      MoveCaret(Before(text, caret_));
      break;
    case kKeyRight:
      MoveCaret(Next(text, caret_));
      break;
    case kKeyHome:
      MoveCaret(0);
      break;
    case kKeyEnd:
      MoveCaret(int(text.size()));
      break;
    case kKeyBack:
      EndEdit();
      break;
    case kKeyTab:
      // Goes on only to another field; a button named there is left to Enter.
      if (auto* next = dynamic_cast<InputField*>(enterGoesTo.Get())) next->Focus();
      break;
    case kKeyEnter:
      multiLine ? Insert("\n") : Enter();
      break;
  }
  return true;  // letters come as text, and mean nothing else meanwhile
}

void InputField::Enter() {
  Ptr<InputField> alive(this);
  // Kept from before the handlers of "endEdit", so that "submit" gets what the player saw when
  // pressing the key.
  String now = text;
  EndEdit();
  if (alive) Owner().RaiseBound("submit", now);
  if (alive) onSubmit(now);
  if (!alive) return;
  if (auto* next = dynamic_cast<InputField*>(enterGoesTo.Get())) return next->Focus();
  auto* button = dynamic_cast<Button*>(enterGoesTo.Get());
  if (!button || !button->PressByKey() || !alive) return;
  // Remembered across frames, since the button may have opened something above the field.
  // PressByKey is false when the button itself was covered, and then the focus isn't asked back.
  isLeftByEnter_ = staysFocused;
  TakeFocusBack();
}

// What opened above the field may be a question; the player writes on once it has gone.
void InputField::TakeFocusBack() {
  // A tap anywhere shows that the player has moved on. Without one, LateFrame keeps asking until
  // the field is on top again.
  if (Input::PointerWentDown()) isLeftByEnter_ = false;
  if (isLeftByEnter_ && IsOnTop()) Focus();
}

// --- the looks ---

std::string InputField::Shown(int from, int to) const {
  std::string_view part = text.view().substr(size_t(from), size_t(to - from));
  return password ? Hidden(part) : std::string(part);
}

void InputField::ShowText() {
  if (placeholder) placeholder->SetActive(text.IsEmpty() && composition_.empty());
  if (staysFocused && enterGoesTo) enterGoesTo->interactable = !IsBlank(text.view());  // nothing to send
  if (!label) return;
  std::string all = Shown(0, caret_) + (password ? Hidden(composition_) : composition_);
  // The place in the shown text, which differs from caret_ when there are dots or unfinished
  // input.
  int caret = int(all.size());
  all += Shown(caret_, int(text.size()));
  // The whole text goes in first, because the widths below are measured on what the label holds.
  label->SetText(all);
  shownWidth_ = label->Owner().Size().x;
  firstShown_ = std::min(firstShown_, caret);
  if (!multiLine && shownWidth_ > 0) {
    // Only what fits is shown, and the caret with it.
    auto at = [&](int byte) { return label->CaretAt(byte).x; };
    while (firstShown_ > 0 && IsInside(all[size_t(firstShown_)])) --firstShown_;
    // Cuts characters off at the front until the caret fits. With letters 10 wide, a width of 30
    // and the caret after the fifth, two are cut.
    while (firstShown_ < caret && at(caret) - at(firstShown_) > shownWidth_)
      firstShown_ = Next(all, firstShown_);
    int end = int(all.size());
    // Brings them back when there is room, as after removing: with four letters left in that
    // example, only one stays cut.
    while (firstShown_ > 0 && at(end) - at(Before(all, firstShown_)) <= shownWidth_)
      firstShown_ = Before(all, firstShown_);
    while (end > caret && at(end) - at(firstShown_) > shownWidth_) end = Before(all, end);
    if (firstShown_ > 0 || end < int(all.size())) {
      label->SetText(all.substr(size_t(firstShown_), size_t(end - firstShown_)));
    }
  } else {
    firstShown_ = 0;
  }
  // From here on the label holds only the cut text, so the caret is counted from its start.
  caretShown_ = caret - firstShown_;
}

void InputField::ShowCaret() {
  if (!label) return;
  if (!focused_) {
    if (caretNode_) caretNode_->SetActive(false);
    return;
  }
  if (!caretNode_) {
    caretNode_ = Node::Make("caret", &label->Owner());
    // Anchored at the label's pivot, so that the place from CaretAt can be used as the position
    // unchanged.
    Vec2 corner = label->Owner().Pivot();
    caretNode_->SetAnchors(corner, corner);
    caretNode_->SetPivot({0, 0});
    caretNode_->Add<Image>()->colour = caretColour;
  }
  auto* image = caretNode_->Get<Image>();
  Rect caret = label->CaretAt(caretShown_);
  image->colour = caretColour;
  if (allSelected_) {
    // The selection is the caret itself, stretched from the start to the end of the shown text and
    // made fainter.
    float left = label->CaretAt(0).x;
    caret.x = left;
    caret.w = label->CaretAt(int(label->GetText().size())).x - left;
    image->colour.a *= 0.3f;
  } else {
    caret.w = 2;
  }
  caretNode_->SetPosition({caret.x, caret.y});
  caretNode_->SetSizeDelta(caret.Size());
  // Visible in the first half of each second since the last move: at 1.3 seconds it shows, at 1.7
  // it doesn't. A selection doesn't blink.
  caretNode_->SetActive(allSelected_ || std::fmod(Clock::RealTime() - moved_, 1.0) < 0.5);
}

void InputField::LateFrame() {
  Selectable::LateFrame();
  // A new width changes how much fits, so the text is cut anew.
  if (label && label->Owner().Size().x != shownWidth_) ShowText();
  if (!focused_) TakeFocusBack();
  // Asked again, as TakeFocusBack may just have given the focus back.
  if (!focused_) return;
  ShowCaret();
  Window::PlaceTextInput(Owner().WorldRect());
}

}  // namespace engine
