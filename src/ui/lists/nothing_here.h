// Stands in the place of a list while that has nothing to show. Its children say so:
//
//   空: NothingHere list=../好友列表 anchor=fill
//     字: Label text=还没有好友
#pragma once

#include "ui/lists/data_view.h"

namespace game {

class NothingHere : public Component {
  TYPE(NothingHere, Component)
  FIELD(list, Ptr<DataView>);
  void Created() override { Show(false); }
  void LateFrame() override;

 private:
  void Show(bool isOn);
};

}  // namespace game
