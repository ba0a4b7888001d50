/*
 * Shows the chosen option as a caption and, while open, a list with one row for each option. Open
 * copies the rows from the seed item, and Close destroys them again, so new options need only
 * close the list. A click on a row closes it and passes the number to SetValue, which reports real
 * changes.
 */
#include "engine/widgets/dropdown.h"

#include "engine/draw/groups.h"
#include "engine/input/input.h"

namespace engine {

REGISTER(Dropdown, "Dropdown")

constexpr int kAbovePanel = 50;

void Dropdown::Created() {
  Selectable::Created();
  if (item) item->Owner().SetActive(false);
  if (list) list->SetActive(false);
  ShowCaption();
}

void Dropdown::Disabled() {
  Selectable::Disabled();
  Close();
}

void Dropdown::ShowCaption() {
  // A number outside the options shows an empty caption.
  if (caption) caption->SetText(value >= 0 && value < options.Count() ? options[value] : String(""));
}

void Dropdown::SetOptions(const List<String>& texts) {
  options = texts;
  Close();
  // Falls back to the first option without raising "change".
  if (value >= options.Count()) value = 0;
  ShowCaption();
}

void Dropdown::SetValue(int wanted) {
  if (wanted == value || wanted < 0 || wanted >= options.Count()) return;
  value = wanted;
  ShowCaption();
  Ptr<Dropdown> alive(this);
  Owner().RaiseBound("change", wanted);
  if (alive) onChange(wanted);
}

bool Dropdown::IsOpen() const {
  return list && list->IsActiveSelf();
}

void Dropdown::Open() {
  if (!list || !item || IsOpen()) return;
  Canvas* canvas = list->GetOrAdd<Canvas>();
  canvas->order = Canvas::OrderOf(&Owner()) + kAbovePanel;
  for (int i = 0; i < options.Count(); ++i) {
    // The copy becomes a sibling of the seed, which itself stays switched off.
    Node* row = item->Owner().Copy(item->Owner().Parent());
    auto* toggle = row->Get<Toggle>();
    toggle->isOn = i == value;
    if (auto* text = row->GetBelow<Text>(Node::Which::All)) text->SetText(options[i]);
    // Closes first, because the handlers that SetValue calls may destroy this dropdown.
    toggle->onClick.Add({this, [this, i] {
                           Close();
                           SetValue(i);
                         }});
    row->SetActive(true);
    rows_.push_back(row);
  }
  list->SetActive(true);
}

void Dropdown::Close() {
  if (!IsOpen()) return;
  list->SetActive(false);
  for (auto& row : rows_) {
    if (row) row->Destroy();
  }
  rows_.clear();
}

void Dropdown::OnPointerClick(PointerEvent* event) {
  event->raised = true;
  if (!IsInteractable()) return;
  IsOpen() ? Close() : Open();
}

void Dropdown::LateFrame() {
  Selectable::LateFrame();
  if (!IsOpen() || !Input::PointerWentDown()) return;
  // Only what is below this node counts as inside, so the list has to be below it too, or pressing
  // a row would close it.
  Node* pressed = Input::Selected();
  if (!pressed || !pressed->IsBelow(&Owner())) Close();
}

}  // namespace engine
