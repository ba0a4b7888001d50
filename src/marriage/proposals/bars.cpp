// The buttons of a player's card that lead to proposals.
#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "marriage/proposals/propose.h"
#include "marriage/proposals/received.h"
#include "marriage/proposals/sent.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/info_box.h"

namespace game {
namespace {

DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

// A press either names one obstacle or opens ProposeUI for the player on the card.
class Bar_Qiuhun : public CardBar {
  TYPE(Bar_Qiuhun, CardBar)
  void Refresh() override { Owner().SetActive(Page_UserCard_LeftView::Is可以求婚()); }
  ACTION(Callback_Btn_求婚) {
    const char* obstacle = Obstacle();
    obstacle ? void(InfoBox::Notice(Lng::GetText(obstacle))) : ProposeUI::Show(Card().gameUser());
  }

 private:
  // Gives the text key of the first obstacle found, or null when there is none. The order decides
  // which notice appears: the player's own access, the other's sex, the player's sex, and last the
  // other's level.
  static const char* Obstacle() {
    Ref<GD_Role> other = Card().gameUser();
    if (!MainData::role->Enable()->结婚()->Enabled()) return "Main.功能尚未开启";
    if (other->sex == SD_SexEnum::未设置) return "UserCard.空主未定性";
    if (MainData::role->sex == SD_SexEnum::未设置) return "UserCard.玩家未定性";
    // The required level itself is enough: if reqLv were 20, a player at 19 would be turned down
    // and one at 20 could be asked.
    return other->level < MainData::sd_allseeds()->couple()->reqLv ? "UserCard.对方不到婚年龄" : nullptr;
  }
};

// Both are on the player's own card, until there is a partner.
class HistoryBar : public CardBar {
  // Holds the condition that the two bars below share; they add only their buttons. nameCard is
  // tested first, so ItsMe is not called while there is no card.
  TYPE(HistoryBar, CardBar)
  void Refresh() override {
    Owner().SetActive(Card().nameCard && Card().ItsMe() && !Page_UserCard_LeftView::Is有对像());
  }
};

class Bar_QiuHunHistory : public HistoryBar {
  TYPE(Bar_QiuHunHistory, HistoryBar)
  ACTION(Callback_Btn_求婚记录) { ProposeAllHistoryUI::Show(); }
};

class Bar_BeiQiuHunHistory : public HistoryBar {
  TYPE(Bar_BeiQiuHunHistory, HistoryBar)
  ACTION(Callback_Btn_被求婚记录) { BeProposeHistoryUI::Show(); }
};

REGISTER(Bar_Qiuhun, "Bar_Qiuhun")
REGISTER(HistoryBar, "HistoryBar")
REGISTER(Bar_QiuHunHistory, "Bar_QiuHunHistory")
REGISTER(Bar_BeiQiuHunHistory, "Bar_BeiQiuHunHistory")

}  // namespace
}  // namespace game
