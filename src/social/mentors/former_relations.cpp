/*
 * Lists the masters and disciples of the player whose card is open, and supplies the bars on the
 * card that deal with mentorship. Both read that player from the shared card data, so a card has
 * to be loaded first. The form asks the server for the relations, then picks the matching ones
 * from the shared list. Two of the bars send a request to become disciple or master and hide
 * themselves once it is answered.
 */
#include "social/mentors/former_relations.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/seeds/building_type.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "social/card/user_card.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(OldDiscipleForm, "OldDiscipleForm")
REGISTER(OldDiscipleFormListItem, "OldDiscipleFormListItem")

static DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

// The callback is stored in the new form and runs when that form is closed.
void OldDiscipleForm::Show(std::function<void()> closed) {
  Node* panel =
      UIManager::AddUI("UI/UserCard/OldDisciple/OldDiscipleForm", UIManager::PopHideViewType::Alpha变换);
  panel->Get<OldDiscipleForm>()->Callback_Closed = std::move(closed);
}

void OldDiscipleForm::Started() {
  Ask(this, New<UL_villagecp_mentor_getUserMentorShip>(Card().uId()), [this] {
    auto shown = List<Ref<TD_MentorShip>>::NewEmpty();
    // Two passes over the same relations decide the order: first those in which the card's player
    // is the disciple, then those in which they are the master. So masters head the list and
    // disciples follow.
    for (int TD_MentorShip::* side : {&TD_MentorShip::uIdA, &TD_MentorShip::uIdM}) {
      for (auto [id, ship] : DataManager_Mentorship::myMentorshipList()) {
        if ((*ship).*side == Card().uId()) shown.Add(ship);
      }
    }
    listview->SetDataSource(shown);
  });
}

void OldDiscipleForm::Close() {
  // The callback is taken out before it is called, so it can't run a second time even if it leads
  // back to Close.
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  UIManager::RemoveUI(&Owner());
}

void OldDiscipleFormListItem::Refresh() {
  // The row shows the other side: the master if the card's player is the disciple, and the
  // reverse. That player may be unknown, in which case picture and name stay blank and a tap does
  // nothing.
  bool isDisciple = data->uIdA == Card().uId();
  partner = isDisciple ? data->master() : data->disciple();
  icon->SetUrl(partner ? partner->uAvatar : nullptr);
  textName->SetText(partner ? ShownName(partner->uName) : String(""));
  // Status 1 means still in training; other values are shown as finished. The text appears only in
  // the rows of disciples, so a master's row leaves it blank.
  const char* state = data->status == 1 ? "Mentorship.修行中" : "Mentorship.已出师";
  textShip->SetText(isDisciple ? String("") : Lng::GetText(state));
}

void OldDiscipleFormListItem::Btn_Clicked(Node* beside) {
  if (partner) GD_Role::Pop玩家菜单(partner, beside);
}

// --- what a card says about it ---

namespace {

class Bar_Master : public CardBar {
  TYPE(Bar_Master, CardBar)
  FIELD(text师父, Ptr<Text>);
  void Refresh() override {
    // A player without a master has no such bar.
    Owner().SetActive(!Card().masterName().IsEmpty());
    Write(text师父, Replace(Lng::GetText("UserCard.师父"), "$0", Card().masterName()));
  }
};

class Bar_Shide : public CardBar {
  TYPE(Bar_Shide, CardBar)
  FIELD(text师德, Ptr<Text>);
  void Refresh() override {
    Write(text师德, Replace(Lng::GetText("Mentorship.师德M"), "$0", Card().mentorMorality()));
  }
};

class Bar_OldDisciple : public CardBar {
  TYPE(Bar_OldDisciple, CardBar)
  ACTION(Callback_Btn_师徒) { OldDiscipleForm::Show(); }
};

// Without it there are no lessons.
bool HasSchool() {
  // Tells the player about the lacking building itself, so callers just return.
  if (BuildingManager::GetOwnFirstByBid(Building_驯兽师学堂)) return true;
  InfoBox::Notice(Lng::GetText("UI.系统消息驯兽师学堂修建提示"));
  return false;
}

class Bar_GetMaster : public CardBar {
  TYPE(Bar_GetMaster, CardBar)
  void Refresh() override {
    // The card is tested first because the player behind it is dereferenced right after; before a
    // card has arrived the bar stays hidden.
    Owner().SetActive(Card().nameCard && DataManager_Mentorship::Is可拜其为师(*Card().gameUser()));
  }
  ACTION(Callback_Btn_拜师) {
    if (!HasSchool()) return;
    // Kept for the reply, which may come when the card already shows somebody else.
    Ref<GD_Role> user = Card().gameUser();
    Ask(this, New<UL_villagecp_mentor_baishi>(user->uId, user->serverId), [this, user] {
      DataManager_Mentorship::SettleRequests();
      // The request may have made the two master and disciple at once, for instance if the other
      // side had asked already. If the relation exists now, the notice says so; if not, it only
      // says that the request was sent.
      bool isAccepted = DataManager_Mentorship::Is我的师傅(user->uId, true);
      InfoBox::Notice(isAccepted
                          ? Replace(Lng::GetText("Mentorship.那个谁收你为徒"), "$0", ShownName(user->uName))
                          : Lng::GetText("Mentorship.拜师请求已发送"));
      // Hidden in both cases, so the same request isn't sent again from this bar.
      Owner().SetActive(false);
    });
  }
};

class Bar_GetDisciple : public CardBar {
  TYPE(Bar_GetDisciple, CardBar)
  void Refresh() override {
    // Mirrors the bar for finding a master, with the roles exchanged.
    Owner().SetActive(Card().nameCard && DataManager_Mentorship::Is可收其为徒(*Card().gameUser()));
  }
  ACTION(Callback_Btn_收徒) {
    if (!HasSchool()) return;
    Ref<GD_Role> user = Card().gameUser();
    Ask(this, New<UL_villagecp_mentor_applyAsM>(user->uId, user->serverId), [this, user] {
      DataManager_Mentorship::SettleRequests();
      // Looked up after the reply, as for a master: either the disciple is there now or the
      // request waits for an answer.
      bool isAccepted = DataManager_Mentorship::Is我的徒弟(user->uId, true);
      String text = isAccepted ? Lng::GetText("Mentorship.收徒成功")
                               : Replace(Lng::GetText("UserCard.收徒TEXT"), "$0", ShownName(user->uName));
      MessageBox::Show(Lng::GetText("UserCard.收徒TITLE"), text, [] {});
      Owner().SetActive(false);
    });
  }
};

REGISTER(Bar_Master, "Bar_Master")
REGISTER(Bar_Shide, "Bar_Shide")
REGISTER(Bar_OldDisciple, "Bar_OldDisciple")
REGISTER(Bar_GetMaster, "Bar_GetMaster")
REGISTER(Bar_GetDisciple, "Bar_GetDisciple")

}  // namespace
}  // namespace game
