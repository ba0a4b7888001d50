// Masters and disciples of the player whose card is shown.
#pragma once

#include <functional>

#include "engine/draw/text.h"
#include "social/mentors/mentorship.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"

namespace game {

// Filled once, when it starts, from the relations of the card's player.
class OldDiscipleForm : public Component {
  TYPE(OldDiscipleForm, Component)
  FIELD(listview, Ptr<ListView>);
  static void Show(std::function<void()> closed = {});
  void Started() override;
  ACTION(Close);

 private:
  // Emptied by Close as it is called.
  std::function<void()> Callback_Closed;
};

// One relation, seen from the side of the card's player.
class OldDiscipleFormListItem : public ListRow<TD_MentorShip> {
  TYPE(OldDiscipleFormListItem, ListViewItem)
  FIELD(icon, Ptr<RoleHeadUI>);
  FIELD(textName, Ptr<Text>);
  FIELD(textShip, Ptr<Text>);
  void Refresh() override;
  ACTION(Btn_Clicked, Node* beside);

 private:
  // The other side of the relation, set by Refresh and used by a tap. None if that player isn't
  // known.
  Ref<GD_Role> partner;
};

}  // namespace game
