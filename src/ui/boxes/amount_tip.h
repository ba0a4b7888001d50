// Says below a short number how much it is exactly. One at a time.
#pragma once

#include "core/lng.h"
#include "engine/tree/node.h"
#include "ui/boxes/tooltip.h"

namespace game {

class AmountTip {
 public:
  void Show(const Node* place, const char* label, int64_t amount) {
    Hide();
    Rect shown = place->WorldRect();
    last_ = Tooltip::Show(Concat(Lng::GetText(label), amount), {shown.Centre().x, shown.y},
                          Tooltip::PosStyle::Bottom, 400, 3);
  }
  void Hide() {
    if (last_) last_->Hide();
  }

 private:
  Ptr<Tooltip> last_;
};

}  // namespace game
