// Which skills go into battle: five slots, filled by dragging.
#pragma once

#include "data/player/role_skill.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "ui/lists/grid_page_view.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class DragableUI;

// Show refreshes both lists, so changes made while the form was hidden appear when it opens.
class BeastlordSkillFitForm : public Component {
  TYPE(BeastlordSkillFitForm, Component)
  FIELD(listViewAll, Ptr<GridPageView>);
  // Row n is slot n, with empty and locked slots included.
  FIELD(listViewFit, Ptr<ListView>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);  // the trainer
  void Show();
  void Hide() { Owner().SetActive(false); }
  void RefreshUI();
  ACTION(Btn_修炼);
};

class BeastlordSkillFitFormSkillListItem : public ListRow<TD_RoleSkill>, public HandlesDrop {
  TYPE(BeastlordSkillFitFormSkillListItem, ListViewItem)
  FIELD(trs锁, Ptr<Node>);
  // Of trs锁, trs开启 and trs空, the one that fits the row's state is active.
  FIELD(trs开启, Ptr<Node>);
  FIELD(trs空, Ptr<Node>);
  FIELD(icon, Ptr<Image>);
  FIELD(textExp, Ptr<Text>);
  FIELD(textLv, Ptr<Text>);
  FIELD(text多少级开启, Ptr<Text>);
  void Refresh() override { RefreshUI(); }
  void RefreshUI();
  ACTION(Callback_Btn_SkillInfo);
  // A row without an opened skill cancels the drag; otherwise the skill travels in uiDrag->data.
  ACTION(OnBeginDrag, DragableUI* uiDrag);
  void OnDrop(PointerEvent* event) override;
};

}  // namespace game
