/*
 * Keeps a row of places in step with what guild members do, by asking the server again and again.
 * Frame() polls, Send() carries polls and the player's own requests alike, and Refresh() compares
 * the reply with the places shown. A closing is inferred when fewer are taken or the player's own
 * place is gone; CloseRift(), OnClosed() and Reopen() then run in turn and end with a new poll.
 * Polling stands still during a request, the closing and a question, so the way out of them must
 * start it again.
 */
#include "guild/activities/void_rift.h"

#include <algorithm>

#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "engine/input/input.h"
#include "guild/guilds.h"
#include "net/ask.h"
#include "shop/rewards/reward_box.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"

namespace game {

REGISTER(GuildAct7MemListItemData, "GuildAct7MemListItemData")
REGISTER(GuildAct7UI, "GuildAct7UI")
REGISTER(GuildAct7MemListItemUI, "GuildAct7MemListItemUI")

using State = GuildAct7MemListItemData::State;

constexpr int kClosing = 8;  // the figure's animation; those before show how many places are taken

// --- a place ---

void GuildAct7MemListItemData::Set(State newState, const Ref<TD_GuildMem>& member) {
  // Equal data leaves the row unmarked, so a poll that brings nothing new redraws nothing.
  if (state == newState && mem == member) return;
  state = newState;
  mem = member;
  SetDirty(true);
}

void GuildAct7MemListItemData::SetFirstTime(bool first) {
  if (std::exchange(firstTime, first) != first) SetDirty(true);
}

void GuildAct7MemListItemUI::Refresh() {
  cs状态->SetIdx(int(data->state));
  if (data->state == State::人) head->SetUrl(data->mem->uAvatar);
  if (data->state == State::空) cs参加或协助->SetIdx(data->firstTime ? 0 : 1);
}

// --- opening ---

void GuildAct7UI::ShowAsync(const Ref<TD_Guild>& guild) {
  FullWindowManager::Instence()->CreateAsync(
      UI_PATH, [guild](Node* window) { window->Get<GuildAct7UI>()->guild = guild; });
}

void GuildAct7UI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void GuildAct7UI::Started() {
  if (!MainData::role) return;
  me = PlayerIn(guild);
  if (!me) return Btn_关闭();
  for (int i = 0; i < kPlaces; ++i) mems.Add(New<GuildAct7MemListItemData>());
  list->SetDataSource(mems);
  list->Owner().SetActive(false);
}

void GuildAct7UI::ShowHelp() {
  if (!inited) return;
  String text = Replace(Lng::GetText("Guild.破碎虚空帮助"), "$0", act->repRward);
  MessageBox::Show(Lng::GetText("Guild.规则说明"), text, [] {});
}

// --- following the others ---

bool GuildAct7UI::HasHelpedToday() const {
  return HasPiece(me->dayTag.view(), ',', TD_GuildBuilding::TYPE_虚空裂痕);
}

void GuildAct7UI::Frame() {
  if (!me || !polling.IsDue()) return;
  // Remembered before asking, so that Reopen() can tell whether today's tag was added since.
  firstTime = !HasHelpedToday();
  for (const auto& place : mems) place->SetFirstTime(firstTime);
  Send(New<UL_villagecp_guild_act7getInfo>(), true);
}

void GuildAct7UI::Send(const Ref<Base_Upload>& request, bool isPoll) {
  // Keeps Frame() from sending again while this request is under way.
  polling.Pause();
  auto answered = [this](GameCmdContext& ctx) {
    // Comes before the error check, or one failure would end the polling, and before Refresh(),
    // whose CloseRift() pauses it again.
    polling.Later();
    if (ctx.code != 0 || !ctx.response["myGuildAct7"].IsBonDocument()) return;
    act = BonUtil::ToObj<Ref<TD_GuildAct7>>(ctx.response["myGuildAct7"], act);
    Refresh();
  };
  Ask(this, request, answered, {.on = On::AnyReply, .modal = !isPoll, .isPoll = isPoll});
}

int GuildAct7UI::Taken() const {
  int taken = 0;
  for (const auto& place : mems) taken += place->state != State::空;
  return taken;
}

bool GuildAct7UI::IsIn() const {
  return std::ranges::any_of(mems.Data(), [&](const auto& place) { return place->mem == me; });
}

void GuildAct7UI::Refresh() {
  constexpr int kBought = 1;
  if (!std::exchange(inited, true)) list->Owner().SetActive(true);
  std::vector<int> entries = SplitInts(act->uIds.view(), ',');
  int count = int(entries.size());
  sprt->SetCurAnimate(std::min(count, kPlaces), true);
  bool isOut = IsIn() && std::ranges::find(entries, me->uId) == entries.end();  // others came since it closed
  // Both tests use the places of the last answer, so they come before the loop: 5 shown and 2
  // reported means the rift closed in between.
  if (count < Taken() || isOut) return CloseRift();
  for (int i = 0; i < std::min(count, kPlaces); ++i) {
    int uId = entries[size_t(i)];
    // With "1205,1,0" the first place shows member 1205, the second a bought helper, the third
    // stays empty. An id not found in the guild looks like a bought one.
    Ref<TD_GuildMem> member = uId > kBought ? guild->mems.Get(uId) : nullptr;
    mems[i]->Set(uId < kBought ? State::空 : member ? State::人 : State::钻, member);
  }
}

// --- the end ---

void GuildAct7UI::CloseRift() {
  // Emptied, so that Taken() is 0 and the next answer isn't mistaken for another closing.
  for (const auto& place : mems) place->Set(State::空, nullptr);
  polling.Pause();
  list->Owner().SetActive(false);
  sprt->SetCurAnimate(kClosing, false);
  sprt->AnimeDone.Add({this, &GuildAct7UI::OnClosed});
}

void GuildAct7UI::OnClosed() {
  // CloseRift() adds it anew each time; left in place it would run twice at the next closing.
  sprt->AnimeDone.Remove({this, &GuildAct7UI::OnClosed});
  sprt->SetCurAnimate(kPlaces, true);
  GameUtil::RunDelay(1, Handler<>(this, &GuildAct7UI::Reopen));
}

void GuildAct7UI::Reopen() {
  sprt->SetCurAnimate(0, true);
  polling.Now();
  list->Owner().SetActive(true);
  // Holds when the last poll began without the tag and it is there now; the next poll clears
  // firstTime, so the box comes once.
  if (firstTime && HasHelpedToday()) RewardBox::Show();
}

// --- taking a place ---

void GuildAct7UI::On参加(GuildAct7MemListItemUI* row) {
  if (Input::IsDoubleTap()) return;  // the first one took this place
  const GuildAct7MemListItemData& place = *row->Place();
  if (place.state == State::人) UserCardUI::Show(place.mem->sId, place.mem->uId);
  if (place.state != State::空) return;
  // The player's first place is joined directly, further ones are bought.
  IsIn() ? AskToBuy() : Send(New<UL_villagecp_guild_act7Partake>(), false);
}

void GuildAct7UI::AskToBuy() {
  int price = MainData::sd_allseeds()->guild()->seven->buyFB;
  Ptr<GuildAct7UI> self = this;
  auto buy = [self, price] {
    if (!self) return;
    if (MessageBox::Show满足钻石(price))
      self->Send(New<UL_villagecp_guild_act7Buy>(), false);
    else
      self->polling.Later();
  };
  auto decline = [self] {
    if (self) self->polling.Later();
  };
  // Paused while the question is open. Agreeing resumes through Send(), whose answer calls
  // Later(); too few diamonds and declining call it themselves.
  polling.Pause();
  String text = Replace(Lng::GetText("Guild.花钻填补人手"), "$0", price);
  MessageBox::Show(Lng::GetText("UI.信息"), text, buy, decline);
}

}  // namespace game
