// The search for a master.
#pragma once

#include "engine/widgets/button.h"
#include "social/mentors/mentorship.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

// The form and its row refer to each other, so the row has to be named before the form.
class SelectMasterFormListItem;

// Marks at most one row at a time and sends the requests; the rows hold no rules of their own.
class SelectMasterForm : public Component {
  TYPE(SelectMasterForm, Component)
  FIELD(listView, Ptr<ListView>);
  FIELD(text拜师提示, Ptr<Text>);
  static void Show();
  // Starts a new search each time it is called.
  void Setting();
  void Callback_ItemClicked(const SelectMasterFormListItem* row);
  void Callback_拜师Clicked(const GD_Role& master);
  ACTION(Callback_Btn_帮助);
  ACTION(Callback_Btn_关闭) { Close(); }
  void Close();
  void Started() override;
};

// Shows one proposed master and hands both kinds of tap, on the row and on its button, to
// slectMasterForm, which must be set.
class SelectMasterFormListItem : public ListRow<GD_Role> {
  TYPE(SelectMasterFormListItem, ListViewItem)
  FIELD(slectMasterForm, Ptr<SelectMasterForm>);
  FIELD(trsBg, Ptr<Node>);  // marks the row that was tapped
  FIELD(roleHeadUI, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(textLevel, Ptr<Text>);
  FIELD(sexUI, Ptr<SexUI>);
  FIELD(btn, Ptr<Button>);
  void Refresh() override;
  ACTION(ClickedItem) { slectMasterForm->Callback_ItemClicked(this); }
  ACTION(Clicked拜师);
};

}  // namespace game
