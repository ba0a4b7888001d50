// What became of the player's own proposals; and a window with these and the received ones.
#pragma once

#include "data/player/couple.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

class ProposeHistoryUI : public Component {
  TYPE(ProposeHistoryUI, Component)
  FIELD(list, Ptr<ListView>);
  FIELD(空, Ptr<Node>);  // there are none
  static void Show();
  ACTION(OnClose);
  void Started() override;
};

class ProposeHistoryItemUI : public ListRow<TD_Propose> {
  TYPE(ProposeHistoryItemUI, ListViewItem)
  FIELD(head, Ptr<RoleHeadUI>);
  FIELD(time, Ptr<Text>);
  FIELD(info, Ptr<Text>);
  FIELD(state, Ptr<Text>);
  void Refresh() override;
};

// Both lists, a page for each.
class ProposeAllHistoryUI : public Component {
  TYPE(ProposeAllHistoryUI, Component)
  FIELD(pages, Ptr<ContentSwitcherUI>);
  static void Show();
  ACTION(ShowPage, int page) { pages->SetIdx(page); }
  ACTION(Btn_关闭);
};

// A list of proposals in a reply, the newest first.
List<Ref<TD_Propose>> ReadProposals(const BonValue& array);
// In the list; `none` shows when there are none.
void ShowProposals(ListView& list, Node& none, const BonValue& array);

// Closes the list's panel, or the window around it.
void CloseProposals(Component& list);

}  // namespace game
