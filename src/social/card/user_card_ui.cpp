/*
 * Opens the card panel of a player and fills its list of bars and its head. Show stores whose card
 * is wanted, Started asks for it, and the reply goes into the shared DataManager_UserCard, from
 * which the views read. Frame then compares the player's live state with the one last drawn and
 * redraws when they differ. The bars are chosen by name, and each name leads to a template that is
 * copied into a list row.
 */
#include "social/card/user_card_ui.h"

#include "chat/messages/message_manager.h"
#include "core/main_data.h"
#include "data/player/couple.h"
#include "data/player/guild.h"
#include "data/player/name_card.h"
#include "data/player/role.h"
#include "data/seeds/social.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "hud/rename.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/res2.h"
#include "social/card/change_icon.h"
#include "social/card/user_card.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(CardBar, "CardBar")
REGISTER(RoleIconInCard, "RoleIconInCard")
REGISTER(Page_UserCard_LeftView, "Page_UserCard_LeftView")
REGISTER(Page_UserCard_LeftViewItem, "Page_UserCard_LeftViewItem")
REGISTER(UserCardUI, "UserCardUI")

SCREEN(UserCardUI, [](const Argument& player) {
  // An argument that isn't a role opens the player's own card.
  auto* user = As<GD_Role>(player.AsObject());
  if (!user) user = MainData::role.Get();
  UserCardUI::Show(user->serverId, user->uId);
})

static DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

// --- opening ---

void UserCardUI::Show(int serverId, int userId) {
  // Closing the old panel first keeps instance free for the new one, which claims it in Created.
  if (instance) instance->Btn_关闭();
  Node* panel = UIManager::AddUI("UI/UserCard/UserCardUI", UIManager::PopHideViewType::Alpha变换);
  panel->Get<UserCardUI>()->Setting(serverId, userId);
}

void UserCardUI::Setting(int serverId, int userId) {
  sid = serverId;
  uid = userId;
}

void UserCardUI::Created() {
  instance = this;
  Owner().SetName(_Name);
}

void UserCardUI::Started() {
  // The ids must be set before this runs, as Show does; an id of 0 falls back to the player
  // himself.
  if (uid == 0) Setting(MainData::role->serverId, MainData::role->uId);
  Ask(this, New<UL_villagecp_nameCard_getInfo>(sid, uid),
      [this](GameCmdContext& ctx) {
        // An empty reply leaves the previous card in the manager. RefreshViews then hides both
        // views, unless that card has the same user id.
        Card().LoadData(ctx.response["myNameCard"].AsBonDocument());
        Ref<TD_Couple> partner = Card().myCouple();
        // The card may name this player as partner before his own role data does; only in that
        // case is HeartBeat called.
        bool isMine = partner && partner->uId == MainData::role->uId;
        if (isMine && !MainData::role->HasCouple()) InstructionManager_Message::HeartBeat();
        RefreshViews();
      },
      {.uId = uid});
}

// Until the card that was asked for is here, there is nothing to see or do: the manager still holds the
// previous one.
void UserCardUI::RefreshViews() {
  bool isHere = Card().uId() == uid;
  leftView->Owner().SetActive(isHere);
  rightView->Owner().SetActive(isHere);
  if (!isHere) return;
  // Remembered before drawing, so that Frame redraws only for what changes after this.
  drawn = Current();
  leftView->refreshTableView();
  rightView->refreshTableView();
}

static String OwnGuild() {
  const GD_Role& me = *MainData::role;
  return me.HavaGuild() ? me.myGuild->gName : nullptr;
}

UserCardUI::State UserCardUI::Current() const {
  const GD_Role& me = *MainData::role;
  // The order must match State. Anything else that should redraw the open card has to be added to
  // both, and for the player's own card also copied in Frame.
  return {me.reputation,
          me.level,
          me.HasCouple() ? me.myCouple->uId : 0,
          me.myNameCard ? me.myNameCard->blacklist : nullptr,
          OwnGuild(),
          me.IsFriend(uid)};
}

// Screens above the card, and other players, bring reputation, a partner, a friend and so on.
void UserCardUI::Frame() {
  if (!MainData::role || Card().uId() != uid || Current() == drawn) return;
  if (!Card().ItsMe()) {
    drawn = Current();
    return leftView->refreshTableView();  // the board hasn't changed
  }
  // The loaded card is a snapshot and the bars read from it, so the live values are copied in
  // before the redraw. RefreshViews also updates drawn, without which this would run every frame.
  const GD_Role& me = *MainData::role;
  TD_NameCard& card = *Card().nameCard;
  card.rep = me.reputation;
  card.level = me.level;
  card.myCouple = me.myCouple;
  card.gName = OwnGuild();
  if (me.myNameCard) card.blacklist = me.myNameCard->blacklist;
  RefreshViews();
}

void UserCardUI::Btn_关闭() {
  // Cleared only while it still points here, so closing an older panel can't drop a newer one.
  if (instance == this) instance = nullptr;
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::Alpha变换);
}

// --- the bars ---

Page_UserCard_LeftView* Page_UserCard_LeftView::GetInstance() {
  return UserCardUI::instance ? UserCardUI::instance->leftView.Get() : nullptr;
}

bool Page_UserCard_LeftView::Is有对像() {
  return Card().myCouple() && Card().myCouple()->uId > 0;
}
bool Page_UserCard_LeftView::Is可以求婚() {
  // The test for a card comes first because gameUser() below may be null without one.
  if (!Card().nameCard || Card().ItsMe() || Is有对像() || MainData::role->HasCouple()) return false;
  return Card().gameUser()->sex != MainData::role->sex;
}

List<String> Page_UserCard_LeftView::BarNames() {
  DataManager_UserCard& card = Card();
  auto names = List<String>::NewEmpty();
  auto add = [&](const char* name, bool wanted = true) {
    if (wanted) names.Add(name);
  };
  // The order of the calls is the order of the rows. For a muted friend with a guild and a ZL of 0
  // the list is Bar_Level, Bar_Guild, Bar_OutBlack, Bar_Partingline, Bar_PetShow, Bar_Chat,
  // Bar_Exercise, Bar_Visit.
  bool isMine = card.ItsMe(), isMuted = DataManager_UserCard::IsMuted(card.uId());
  add("Bar_Level");
  add("Bar_Guild", !card.gName().IsNone());
  add("Bar_Zhanli", card.ZL() != 0);
  add("Bar_AddFriend", !isMine && !MainData::role->IsFriend(card.uId()));
  add(isMine ? "Bar_Achievement" : isMuted ? "Bar_OutBlack" : "Bar_AddBlack");
  add("Bar_Partingline");
  for (const char* own : {"Bar_EditNickName", "Bar_BlackList"}) add(own, isMine);
  for (const char* others : {"Bar_PetShow", "Bar_Chat", "Bar_Exercise", "Bar_Visit"}) add(others, !isMine);
  return names;
}

void Page_UserCard_LeftView::refreshTableView() {
  if (!Card().nameCard) return;
  roleIconInCard->Refresh();
  // Reaches the bars that are already in the tree, including those fixed in the panel, which the
  // list below doesn't manage. Bars created later refresh themselves in Started.
  for (CardBar* bar : Owner().GetAllBelow<CardBar>(Node::Which::All)) bar->Refresh();
  listLeftBar->SetDataSource(BarNames());
}

Node* PlaceBar(ListViewItem& row, std::string_view path) {
  // A row without a content node holds the bar itself. The old children have to go at once,
  // because the loop that removes them waits for ChildCount to reach 0.
  Node* content = row.content ? row.content.Get() : &row.Owner();
  while (content->ChildCount() > 0) content->Child(0)->DestroyNow();
  // Without a template the row stays empty and the result is null, which callers must test.
  Ref<Template> seed = Res2::Load<Template>(path);
  if (!seed) return nullptr;
  Node* bar = seed->Copy(content);
  bar->SetActive(true);
  // The width comes from the row and the height from the bar: a row of 300 x 40 and a bar of 280 x
  // 64 both end up as 300 x 64.
  Vec2 size = row.Owner().Size();
  row.Owner().SetSize({size.x, bar->Size().y});
  bar->SetPosition({});
  bar->SetSize({size.x, bar->Size().y});
  return bar;
}

void Page_UserCard_LeftViewItem::SetData(Object* value) {
  // A value of another type leaves data null, and the bar that was in the row stays.
  data = dynamic_cast<Boxed<String>*>(value);
  if (!data) return;
  if (Node* bar = PlaceBar(*this, Concat("UI/UserCard/LeftBar/", data->value, ".prefab")))
    bar->SetName(data->value);
}

// --- the head ---

void RoleIconInCard::Created() {
  instance = this;
}

void RoleIconInCard::Refresh() {
  bool hasPartner = Page_UserCard_LeftView::Is有对像();
  // The player's own head is drawn from the live role, another's from the record built out of the
  // card.
  Ref<GD_Role> owner = Card().ItsMe() ? MainData::role : Card().gameUser();
  trsSingleIcon->SetActive(!hasPartner);
  trsDoubleIcon->SetActive(hasPartner);
  (hasPartner ? double_Mine_RoleHeadUI : single_RoleHeadUI)->SetRole(owner);
  (hasPartner ? double_Mine_SexUI : single_SexUI)->Setting(int(owner->sex));
  if (hasPartner) {
    double_Her_RoleHeadUI->SetUrl(Card().myCouple()->uAvatar);
    double_Her_SexUI->Setting(Card().myCouple()->sex);
  }
  textRoleName->SetText(ShownName(owner->uName));
}

void RoleIconInCard::LateFrame() {
  if (!Card().ItsMe()) return;
  // Only name and sex are followed each frame; a new head comes through the Refresh handler given
  // to ChangeIconForm. The choice of the sex icon must agree with the one in Refresh, or the
  // hidden icon would be updated.
  textRoleName->SetText(ShownName(MainData::role->uName));
  (Page_UserCard_LeftView::Is有对像() ? double_Mine_SexUI : single_SexUI)->Setting(int(MainData::role->sex));
}

void RoleIconInCard::Callback_Btn_换头像() {
  if (!Card().ItsMe()) return;
  Ptr<RoleIconInCard> self = this;
  if (MainData::role->sex == SD_SexEnum::未设置) {  // each sex has its own heads
    // The callback may come after the panel has gone, hence the test of self. It starts over only
    // if a sex was really set, so leaving the input without a choice doesn't open it again.
    return InputSex::Show([self] {
      if (self && MainData::role->sex != SD_SexEnum::未设置) self->Callback_Btn_换头像();
    });
  }
  ChangeIconForm::Show(Handler<>(this, &RoleIconInCard::Refresh));
}

void RoleIconInCard::Callback_Btn_伴侣头像() {
  // Needs a partner on the card. The record carries just the ids and the name for the menu.
  Ref<TD_Couple> partner = Card().myCouple();
  auto user = New<GD_Role>();
  user->serverId = partner->sId;
  user->uId = partner->uId;
  user->uName = partner->uName;
  GD_Role::Pop玩家菜单(user, &double_Her_RoleHeadUI->Owner());
}

}  // namespace game
