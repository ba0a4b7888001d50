// The lines and buttons of a card. Each has a template of its own name in UI/UserCard/LeftBar, or its place
// in the card's panel.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "hud/rename.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/black_list.h"
#include "social/card/pet_show.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "ui/widgets/optional.h"

namespace game {
namespace {

// The bars keep no player of their own. Those about the shown card ask this shared manager each
// time they need something.
DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

// The left view may be gone when a form closes or an answer arrives; then there is nothing to
// redraw.
void RefreshCard() {
  if (auto* left = Page_UserCard_LeftView::GetInstance()) left->refreshTableView();
}

// --- what there is to know ---

class InfoBar : public CardBar {
  // Base of the lines that write into one field called text. Bar_Guild names its field differently
  // and so derives from CardBar directly.
  TYPE(InfoBar, CardBar)
  FIELD(text, Ptr<Text>);
};

class Bar_Level : public InfoBar {
  TYPE(Bar_Level, InfoBar)
  void Refresh() override {
    // The level comes from gameUser, but the line waits for nameCard. Until that is there, the
    // text stays as it was.
    if (Card().nameCard) Write(text, Replace(Lng::GetText("UserCard.等级M"), "$0", Card().gameUser()->level));
  }
};

class Bar_Guild : public CardBar {
  TYPE(Bar_Guild, CardBar)
  FIELD(text公会, Ptr<Text>);
  void Refresh() override { Write(text公会, Concat(Lng::GetText("UI.公会_"), Card().gName())); }
};

class Bar_Zhanli : public InfoBar {
  TYPE(Bar_Zhanli, InfoBar)
  void Refresh() override { Write(text, Replace(Lng::GetText("UserCard.战力"), "$0", Card().ZL())); }
};

class Bar_Reputation : public InfoBar {
  TYPE(Bar_Reputation, InfoBar)
  void Refresh() override { Write(text, Card().rep()); }
};

class Bar_NewFight : public InfoBar {
  TYPE(Bar_NewFight, InfoBar)
  void Refresh() override {
    String title = Card().newFight第几届();
    // An empty title hides the whole bar, and a later refresh with a title brings it back.
    Owner().SetActive(!title.IsEmpty());
    Write(text, title);
  }
};

class Bar_Partingline : public CardBar {
  TYPE(Bar_Partingline, CardBar)
};

// --- the player's own card ---

class Bar_Achievement : public CardBar {
  TYPE(Bar_Achievement, CardBar)
  ACTION(Callback_Btn_成就) { OpenScreen("AchievementBoxNew"); }
};

class Bar_EditNickName : public CardBar {
  TYPE(Bar_EditNickName, CardBar)
  ACTION(Callback_Btn_修改昵称) {
    // Only checks that at least one card is there; this method takes none away. With a count of 0
    // the player gets a notice and the dialog stays shut.
    if (MainData::role->GetStuffCount(SD_AllSeeds2::改名卡Id) < 1) {
      InfoBox::Notice(Lng::GetText("UI.驯兽师登记卡不足"));
      return;
    }
    ChangeNameSex::Show([] {
      // The card may have been closed while the dialog was open, so its icon is looked up only
      // now.
      if (RoleIconInCard::instance) RoleIconInCard::instance->Refresh();
    });
  }
};

class Bar_BlackList : public CardBar {
  // Players can be unmuted in the form, so the card is redrawn when it closes.
  TYPE(Bar_BlackList, CardBar)
  ACTION(Callback_Btn_黑名单) { BlackListForm::Show(RefreshCard); }
};

// --- other players' ---

class Bar_AddFriend : public CardBar {
  TYPE(Bar_AddFriend, CardBar)
  ACTION(Callback_Btn_加好友) {
    GD_Role::加为好友(Card().gameUser(), [] {});
  }
};

class Bar_OutBlack : public CardBar {
  TYPE(Bar_OutBlack, CardBar)
  ACTION(Callback_Btn_解除禁言) {
    // After the answer the whole left view is redrawn, not just this bar.
    Ask(this, New<UL_villagecp_nameCard_delBlacklist>(Card().uId()), [] { RefreshCard(); });
  }
};

class Bar_AddBlack : public CardBar {
  TYPE(Bar_AddBlack, CardBar)
  ACTION(Callback_Btn_加入黑名单) {
    // The player is held from here on. The answer to the question then concerns the one it named,
    // even if the manager has moved on to another card.
    Ref<GD_Role> user = Card().gameUser();
    String question = Replace(Lng::GetText("UserCard.禁言text"), "$0", ShownName(user->uName));
    MessageBox::Show(
        Lng::GetText("UserCard.禁言title"), question, [user] { GD_Role::禁言(user, RefreshCard); }, [] {});
  }
};

class Bar_PetShow : public CardBar {
  TYPE(Bar_PetShow, CardBar)
  ACTION(Callback_Btn_宠物展示) {
    // The form opens only if there is a pet to show; with a count of 0 a notice takes its place.
    if (Card().myPets().Count() > 0)
      UserPetShowForm::Show({});
    else
      InfoBox::Notice(Lng::GetText("UserCard.对方没有战兽"));
  }
};

class Bar_Chat : public CardBar {
  TYPE(Bar_Chat, CardBar)
  ACTION(Callback_Btn_私信) { GD_Role::私信(Card().gameUser()); }
};

class Bar_Exercise : public CardBar {
  TYPE(Bar_Exercise, CardBar)
  ACTION(Callback_Btn_切磋) {
    // Held for the same reason as in Bar_AddBlack: the challenge must go to the player named in
    // the question.
    Ref<GD_Role> user = Card().gameUser();
    String question = Replace(Lng::GetText("Main.切磋内容"), "$0", ShownName(user->uName));
    MessageBox::Show(Lng::GetText("Main.切磋"), question, [user] { GD_Role::切磋(user, [] {}); }, [] {});
  }
};

class Bar_Visit : public CardBar {
  TYPE(Bar_Visit, CardBar)
  ACTION(Callback_Btn_拜访) {
    Ref<GD_Role> user = Card().gameUser();
    const Ref<GD_Role>& shown = MainData::othersRole;
    // Server and uId must both match: uId 7 on server 1 and uId 7 on server 2 are different
    // players. If the player is already on that island, closing the card is enough and no new
    // visit starts.
    bool isThere = shown && shown->serverId == user->serverId && shown->uId == user->uId;
    isThere ? UserCardUI::instance->Btn_关闭() : GD_Role::拜访(user);  // the island lies below the card
  }
};

REGISTER(InfoBar, "InfoBar")
REGISTER(Bar_Level, "Bar_Level")
REGISTER(Bar_Guild, "Bar_Guild")
REGISTER(Bar_Zhanli, "Bar_Zhanli")
REGISTER(Bar_Reputation, "Bar_Reputation")
REGISTER(Bar_NewFight, "Bar_NewFight")
REGISTER(Bar_Partingline, "Bar_Partingline")
REGISTER(Bar_Achievement, "Bar_Achievement")
REGISTER(Bar_EditNickName, "Bar_EditNickName")
REGISTER(Bar_BlackList, "Bar_BlackList")
REGISTER(Bar_AddFriend, "Bar_AddFriend")
REGISTER(Bar_OutBlack, "Bar_OutBlack")
REGISTER(Bar_AddBlack, "Bar_AddBlack")
REGISTER(Bar_PetShow, "Bar_PetShow")
REGISTER(Bar_Chat, "Bar_Chat")
REGISTER(Bar_Exercise, "Bar_Exercise")
REGISTER(Bar_Visit, "Bar_Visit")

}  // namespace
}  // namespace game
