// A wedding: the pair, their vows, and a present from a guest.
#pragma once

#include <functional>

#include "data/player/couple.h"
#include "marriage/wedding/wedding_save.h"
#include "ui/panels/full_screen_ui.h"
#include "ui/players/role_head.h"

namespace game {

class WeddingUI : public FullScreenUI {
  TYPE(WeddingUI, FullScreenUI)
  FIELD(wName, Ptr<Text>);
  FIELD(time, Ptr<Text>);
  FIELD(head1, Ptr<RoleHeadUI>);
  FIELD(head2, Ptr<RoleHeadUI>);
  FIELD(name1, Ptr<Text>);
  FIELD(name2, Ptr<Text>);
  FIELD(desc1, Ptr<Text>);
  FIELD(desc2, Ptr<Text>);
  FIELD(wpCount, Ptr<Text>);
  FIELD(btn随礼, Ptr<Node>);
  int cId = 0;
  Ref<TD_Wedding> wedding;
  Ref<WeddingListItemData> data;  // what the device knows of it

  static WeddingUI* Show(int cId);
  void Refresh();
  ACTION(OnItem随礼);
  void Started() override;
};

// Gives the pair a present, if the player can pay for it; `done` runs while the widget is there.
void GiveToPair(Component* widget, const Ref<WeddingListItemData>& wedding, std::function<void()> done = {});

}  // namespace game
