#include "ui/lists/nothing_here.h"

namespace game {

REGISTER(NothingHere, "NothingHere")

void NothingHere::Show(bool isOn) {
  for (Node* child : Owner().Children()) child->SetActive(isOn);
}

// A list without a source still waits for it.
void NothingHere::LateFrame() {
  const DataSource& source = list->GetDataSource();
  Show(list->Owner().IsActive() && !source.IsNone() && source.Count() == 0);
}

}  // namespace game
