/*
 * Runs the window of a guild's dinner. Frame asks the server at intervals whether one is on; these
 * replies, and those to opening or joining one, go through TakeDinner, which replaces `act` and
 * lets Refresh redraw host, guests and button. Between replies ShowTime counts down and drops the
 * dinner when its time is over. Joining also queues notices for the reward.
 */
#include "guild/activities/dinner.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "core/updater.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "guild/guilds.h"
#include "net/ask.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/in_turn.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/players/shown_name.h"

namespace game {

REGISTER(GuildActDinnerUI, "GuildActDinnerUI")
REGISTER(GuildActDinnerMemListItemUI, "GuildActDinnerMemListItemUI")

enum State { kNoDinner, kDinner };

static const SD_GuildDinner& Rules() {
  return *MainData::sd_allseeds()->guild()->dinner;
}

// --- opening ---

void GuildActDinnerUI::ShowAsync(const Ref<TD_Guild>& guild) {
  FullWindowManager::Instence()->CreateAsync(
      UI_PATH, [guild](Node* window) { window->Get<GuildActDinnerUI>()->guild = guild; });
}

void GuildActDinnerUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void GuildActDinnerUI::Started() {
  if (!MainData::role) return;
  me = PlayerIn(guild);
  if (!me) return Btn_关闭();
  // Hidden until the first answer, so that no state is shown before one is known; Refresh switches
  // it on.
  cs状态->Owner().SetActive(false);
}

void GuildActDinnerUI::ShowHelp() {
  Ref<TD_GuildBuilding> hall = guild->builds.Get(TD_GuildBuilding::TYPE_宴会厅);
  if (!hall) return;
  const SD_GuildDinner& rules = Rules();
  // Each amount grows with the hall's level: manaA 10 and manaB 5 would give 25 at level 3.
  String text = Replace(Lng::GetText("Guild.宴会帮助"), "$0", rules.manaA + hall->lv * rules.manaB);
  MessageBox::Show(Lng::GetText("Guild.规则说明"), Replace(text, "$1", rules.repA + hall->lv * rules.repB),
                   [] {});
}

// --- what the server says ---

void GuildActDinnerUI::TakeDinner(GameCmdContext& ctx) {
  BonValue dinner = ctx.response.IsNone() ? BonValue() : ctx.response["guildDinner"];
  // An answer without a dinner document sets `act` to null, which Refresh shows as no dinner.
  act = dinner.IsBonDocument() ? BonUtil::ToObj<Ref<TD_GuildActDinner>>(dinner, act) : nullptr;
  Refresh();
}

void GuildActDinnerUI::Frame() {
  if (!me) return;
  if (polling.IsDue()) {
    // Paused until the reply, so that slow answers do not pile up requests.
    polling.Pause();
    Ask(this, New<UL_villagecp_guild_actDinnerGetInfo>(),
        [this](GameCmdContext& ctx) {
          // Set before the code is checked: a failed poll leaves the dinner on screen, and the
          // next one still comes.
          polling.Later();
          if (ctx.code == 0) TakeDinner(ctx);
        },
        {.on = On::AnyReply, .modal = false, .isPoll = true});
  }
  if (act) ShowTime();
}

void GuildActDinnerUI::ShowTime() {
  int left = act->eTime - MainData::ServerTimeInt();
  // With eTime 5000 and server time 4940, 60 seconds remain; at 5000 it is over. Clearing `act`
  // keeps Frame from coming here again until a reply brings a dinner.
  if (left <= 0) {
    act = nullptr;
    mems = nullptr;
    return cs状态->SetIdx(kNoDinner);
  }
  String text = Replace(Lng::GetText("Guild.宴会info"), "$0", TimeUtil::GetTimeText_HHMMSS(left));
  txInfo->SetText(Replace(text, "$1", mems.Count()));
}

void GuildActDinnerUI::Refresh() {
  if (!inited || !act) {
    inited = true;
    cs状态->Owner().SetActive(true);
    cs状态->SetIdx(kNoDinner);
  }
  if (!act) return;
  cs状态->SetIdx(kDinner);
  if (Ref<TD_GuildMem> host = guild->mems.Get(act->uId)) {
    head->SetUrl(host->uAvatar);
    txName->SetText(ShownName(host->uName));
  }
  mems = List<Ref<TD_GuildMem>>::NewEmpty();
  // Guests who are no longer in the guild drop out of the list and of the count in ShowTime:
  // "3,5,9" without member 5 gives 2.
  for (int uId : SplitInts(act->uIds.view(), ',')) {
    if (Ref<TD_GuildMem> guest = guild->mems.Get(uId)) mems.Add(guest);
  }
  list->SetDataSource(mems);
  go加入->SetActive(!mems.Contains(me));
}

// --- inviting ---

void GuildActDinnerUI::On创建() {
  const SD_GuildDinner& rules = Rules();
  String title = Lng::GetText("Guild.开设宴席");
  if (MainData::role->vipLevel < rules.reqVip) {
    MessageBox::Show(title, Replace(Lng::GetText("Guild.开宴需VIP等级M"), "$0", rules.reqVip), [] {});
    return;
  }
  auto create = Handler<>(this, &GuildActDinnerUI::Create);
  MessageBox::Show(title, Replace(Lng::GetText("Guild.花钻开宴"), "$0", rules.FB), create, [] {});
}

void GuildActDinnerUI::Create() {
  if (!MessageBox::Show满足钻石(Rules().FB)) return;
  Ask(this, New<UL_villagecp_guild_actDinnerCreate>(), [this](GameCmdContext& ctx) { TakeDinner(ctx); },
      {.on = On::AnyReply});
}

// --- coming ---

void GuildActDinnerUI::On参加() {
  if (!act) return;
  Ask(this, New<UL_villagecp_guild_actDinnerEat>(act->uId), [this](GameCmdContext& ctx) {
    TakeDinner(ctx);
    auto reward = BonUtil::ToObj<Ref<TD_GuildActDinnerReward>>(ctx.response["guildDinnerReward"]);
    if (!reward) return;
    std::vector<std::function<void()>> notices;
    auto tell = [&notices](const char* text, int count, InfoBox::Icon icon) {
      if (count <= 0) return;
      String notice = Replace(Lng::GetText(text), "$0", count);
      // Text and icon are copied, not referenced: the notice runs later, when this handler has
      // returned.
      notices.push_back([notice, icon] { InfoBox::Show(notice, 1, InfoBox::BgColor::黑, icon); });
    };
    tell("Main.获得M声望", reward->repDelta, InfoBox::Icon::声望);
    tell("Main.获得M体力", reward->manaDelta, InfoBox::Icon::信息);
    // Started on the updater's proxy rather than on this window, so the notices do not depend on
    // the window staying open.
    Updater::Instance()->proxy->StartRoutine(ShowReward(std::move(notices)));
  });
}

Routine GuildActDinnerUI::ShowReward(std::vector<std::function<void()>> actions) {
  return ShowInTurn(std::move(actions));
}

void GuildActDinnerUI::On点人(GuildActDinnerMemListItemUI* row) {
  UserCardUI::Show(MainData::role->serverId, row->Member()->uId);
}

}  // namespace game
