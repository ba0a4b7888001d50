/*
 * Lets the player choose a head and sends the choice to the server. Started shows the heads that
 * fit the player's sex, Toggle notes the name of the tapped one, and the confirm button sends that
 * name.
 */
#include "social/card/change_icon.h"

#include "chat/im/im.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/heads.h"
#include "data/seeds/social.h"
#include "engine/widgets/toggle.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(ChangeIconForm, "ChangeIconForm")

void ChangeIconForm::Show(std::function<void()> changed) {
  Node* panel = UIManager::AddUI("UI/ChangeIconForm/ChangeIconForm", UIManager::PopHideViewType::上下浮动);
  panel->Get<ChangeIconForm>()->callBack_closed = std::move(changed);
}

void ChangeIconForm::Started() {
  constexpr int kHeads = 10;
  const GD_Role& me = *MainData::role;
  // Any other sex starts from -11, so the loop looks for heads -10 to -1. The heads are numbered
  // from 1, so none is shown.
  int first = me.sex == SD_SexEnum::女   ? HeadRules::kGirls
              : me.sex == SD_SexEnum::男 ? HeadRules::kBoys
                                         : -kHeads - 1;
  for (int i = 1; i <= kHeads; ++i) {
    if (Node* head = headGroup->FindDeep(Concat(first + i))) head->SetActive(true);
  }
  // A missing avatar, or one that is not a number, counts as 0: no head is marked and the confirm
  // button waits for a tap.
  int current = me.uAvatar.IsNone() ? 0 : ParseInt(me.uAvatar).value_or(0);
  Node* chosen = current > 0 ? headGroup->FindDeep(Concat(current)) : nullptr;
  button_确定->interactable = current > 0;
  if (chosen) chosen->GetBelow<engine::Toggle>(Node::Which::All)->SetOn(true);
}

void ChangeIconForm::Toggle(Node* head) {
  button_确定->interactable = true;
  iconId = head->Name();
}

void ChangeIconForm::Btn_确定() {
  // "0" means that no head was noted. Like the choice of the present head, it closes the form
  // without a request.
  if (iconId == MainData::role->uAvatar || iconId == "0") return Close();
  Ask(New<UL_villagecp_user_changeAvatar>(iconId), [self = Ptr<ChangeIconForm>(this), avatar = iconId] {
    MainData::role->uAvatar = avatar;
    MainData::role->FireOnHeadChange();
    IM::Instance()->UpdateInfo(MainData::role->uName, avatar);
    MainData::role->TaskManager()->Progress_Avatar();
    // The player's record is updated even if the form has gone; only the steps below need it. The
    // callback runs after a change, not on a plain close.
    if (!self) return;
    if (self->callBack_closed) self->callBack_closed();
    self->Close();
  });
}

void ChangeIconForm::Close() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

}  // namespace game
