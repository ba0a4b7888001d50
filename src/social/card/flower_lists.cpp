// Who sent flowers, and who has the most.
#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "core/time_util.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "social/card/flowers.h"
#include "social/card/user_card.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(FlowerLogForm, "FlowerLogForm")
REGISTER(FlowerLogListItem, "FlowerLogListItem")
REGISTER(FlowerRankForm, "FlowerRankForm")
REGISTER(FlowerRankFormListItem, "FlowerRankFormListItem")
SCREEN(FlowerLogForm, [](const Argument&) { FlowerLogForm::Show(true); })
NEWS(FlowerLogForm, [] { return DataManager_UserCard::Is需要显示收花小助手图标(); })

static constexpr auto kFloat = UIManager::PopHideViewType::上下浮动;

// The log, its rows and the ranking all read from this one manager, so what one request loads is
// seen by the others.
static DataManager_UserCard& Card() {
  return *DataManager_UserCard::instance();
}

// --- the log ---

void FlowerLogForm::Show(bool isMe) {
  UIManager::AddUI("UI/UserCard/FlowerLog/FlowerLogForm", kFloat)->Get<FlowerLogForm>()->Setting(isMe);
}

void FlowerLogForm::Setting(bool isMe) {
  // Hidden until the entries have arrived, so the player is not told that there are no flowers
  // while the request is still running.
  trs无花提示->SetActive(false);
  Ref<GD_Role> user = isMe ? MainData::role : Card().gameUser();
  // For another player the card is already in the manager, so the log can be fetched at once.
  if (!isMe) return Init(user->serverId, user->uId);
  // The player's own log can be opened with no card on the screen, as the SCREEN entry does. The
  // own card is therefore loaded first, because the rows ask the manager whose card it is and who
  // received the flowers.
  Ask(this, New<UL_villagecp_nameCard_getInfo>(user->serverId, user->uId),
      [this, user](GameCmdContext& ctx) {
        Card().LoadData(ctx.response["myNameCard"].AsBonDocument());
        Init(user->serverId, user->uId);
      },
      {.uId = user->uId});
}

void FlowerLogForm::Init(int serverId, int userId) {
  Ask(this, New<UL_villagecp_nameCard_getFlowerLogs>(serverId, userId, 0),
      [this](GameCmdContext& ctx) {
        Card().LoadFlowers(ctx.response["myNameCard"].AsBonDocument());
        listview->SetDataSource(Card().flowerLogs());
        trs无花提示->SetActive(Card().flowerLogs().Count() == 0);
      },
      {.uId = userId});
}

void FlowerLogForm::Callback_Btn_排行榜() {
  FlowerRankForm::Show({});
}

void FlowerLogForm::Close() {
  // The news mark goes out only when this is the player's own log, it has been loaded and no
  // flowers are left to collect. One uncollected entry keeps it lit.
  if (Card().ItsMe() && Card().flowerLogs() && !Card().Has还有没有接收的花())
    MainData::role->MessageManager()->hasNewFlowerLogs = false;
  UIManager::RemoveUI(&Owner(), kFloat);
}

void FlowerLogListItem::Refresh() {
  // Remembers the state that was drawn, which Frame compares with the data.
  oldGod = data->got;
  bool isMine = Card().ItsMe();
  // Only the receiver can collect, and only while got is 0.
  trsBtn->SetActive(isMine && data->got == 0);
  String text =
      Replace(Replace(Lng::GetText("User.收到谁的N朵花"), "$0", ShownName(data->uName)), "$1", data->count);
  textContext->SetText(
      Replace(text, "$2", isMine ? Lng::GetText("Main.你") : ShownName(Card().nameCard->uName)));
  textTime->SetText(TimeUtil::GetDateText_YYMMDD_HHMM(data->time));
}

void FlowerLogListItem::Frame() {
  // Collecting changes the entry and not the row, so the row notices it here and redraws itself
  // without the button.
  if (data && data->got != oldGod) Refresh();
}

void FlowerLogListItem::Callback_Btn_收取() {
  Ask(New<UL_villagecp_nameCard_getFlowerReward>(data->Id),
      [gift = data] {
        gift->got = 1;
        for (const auto& log : Card().flowerLogs()) {
          if (log->Id == gift->Id) log->got = 1;
        }
      },
      {.uId = Card().uId()});
}

// --- the ranking ---

void FlowerRankForm::Show(std::function<void()> closed) {
  Node* panel = UIManager::AddUI("UI/UserCard/FlowerRank/FlowerRankForm", kFloat);
  panel->Get<FlowerRankForm>()->Callback_Closed = std::move(closed);
}

void FlowerRankForm::Started() {
  Ask(this, New<UL_villagecp_nameCard_getFlowerRank>(),
      [this](GameCmdContext& ctx) {
        Card().LoadFlowersRank(ctx.response["ranks"]);
        listView->SetDataSource(Card().flowerRanks);
      },
      {.uId = Card().uId()});
}

void FlowerRankForm::Close() {
  if (auto closed = std::exchange(Callback_Closed, {})) closed();
  UIManager::RemoveUI(&Owner(), kFloat);
}

void FlowerRankFormListItem::Refresh() {
  icon->SetUrl(data->uAvatar);
  textName->SetText(ShownName(data->uName));
  textNum->SetText(Concat(data->flower));
}

}  // namespace game
