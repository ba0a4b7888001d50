/*
 * Runs the window of the player's own guild around one record, data, which Show hands over and
 * which the members, buttons and notice are drawn from. Grave actions ask for confirmation first;
 * then a request goes out through Ask, and the reply's callback updates the screen. Started draws
 * from data, so it has to run after Show has set it. Callbacks behind a message box hold a Ptr and
 * test it, because Frame may close the window while the box is open.
 */
#include "guild/hall/guild_hall.h"

#include <tuple>

#include "chat/messages/message_manager.h"
#include "core/game_util.h"
#include "core/main_data.h"
#include "core/new_day.h"
#include "core/reflect/bon_util.h"
#include "core/root/static_root.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "guild/guilds.h"
#include "guild/hall/rows.h"
#include "guild/world/guild_world.h"
#include "net/ask.h"
#include "social/card/user_card_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(GuildMainUI, "GuildMainUI")
SCREEN(GuildMain, [](const Argument&) {
  // Players without a guild get the list instead, so the lines below run for members only.
  if (!MainData::role->HavaGuild()) return OpenScreen("GuildList");
  GameUtil::EnterGuildIM();
  GuildMainUI::Show(MainData::role->myGuild);
})

using Way = UIManager::PopHideViewType;
using Rank = GuildMemPosEnum;

// --- opening ---

GuildMainUI* GuildMainUI::Show(const Ref<TD_Guild>& guild) {
  auto* hall = UIManager::AddUI(UI_PATH, Way::上下浮动)->Get<GuildMainUI>();
  hall->data = guild;
  return hall;
}

void GuildMainUI::Btn_关闭() {
  // Falls before the removal: should the node live on for a few frames, Frame would otherwise
  // report a lost membership and close the window again, for instance after Leave has cleared
  // myGuild.
  isOpen = false;
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

// The player may be expelled meanwhile.
void GuildMainUI::Frame() {
  // Looks at the role's myGuild and not at data, which may still hold the old record after an
  // expulsion.
  if (!isOpen || !MainData::role || PlayerIn(MainData::role->myGuild)) return;
  InfoBox::Notice(Lng::GetText("Guild.不再是会员"));
  Btn_关闭();
}

void GuildMainUI::Started() {
  if (!MainData::role) return;
  if (MainData::role->HavaGuild()) MainData::role->TaskManager()->Progress_NewGuild();
  Refresh();
  // Rows work out today's contribution only when drawn, so without this they would keep
  // yesterday's number past midnight.
  newDay.Add({this, &GuildMainUI::RefreshMembers});  // what each has given today
}

void GuildMainUI::Refresh() {
  Ref<TD_GuildMem> me = PlayerIn(data);
  // For a player who is not in data nothing is redrawn.
  if (!me) return;
  txName->SetText(data->gName);
  tx属性->SetText(GuildLine(*data));
  tx公告->SetText(data->notice);
  tx排名->SetText(Replace(Lng::GetText("Guild.议事堂_排名"), "$0", data->rank));
  bool isLeader = me->pos == Rank::会长;
  go退出->SetActive(!isLeader);
  go解散->SetActive(isLeader);
  go修改公告->SetActive(me->pos != Rank::成员);
  go审核->SetActive(me->pos != Rank::成员);
  // Stays null if no member has the leader's rank, and then impeachment is not offered.
  Ref<TD_GuildMem> leader;
  for (auto [uId, member] : data->mems) {
    if (!leader && member->pos == Rank::会长) leader = member;
  }
  int patience = MainData::sd_allseeds()->guild()->CDRExpireTime;
  // The leader must have been away for longer than patience: with a patience of 100 and a last
  // activity at 1000, the button is hidden at 1100 and shown at 1101. This is worked out on
  // Refresh, not on every frame.
  go弹劾->SetActive(!isLeader && leader && MainData::ServerTimeInt() - leader->lastActivity > patience);
  RefreshMembers();
}

void GuildMainUI::RefreshMembers() {
  // MembersByRank builds a new list each time, so members who were added, removed or given another
  // rank move only when this runs.
  ls成员->SetDataSource(MembersByRank(*data));
  ls成员->Refresh();
}

void GuildMainUI::RedrawMembers() {
  // Marks the records and leaves the list alone, so the order stays until RefreshMembers.
  for (auto [uId, member] : data->mems) member->SetDirty(true);
}

void GuildMainUI::On公会小岛() {
  Btn_关闭();
  auto* island = StaticRoot::Instance()->gameUIRoot()->GetBelow<GuildWorldUI>();
  bool isThere = island && island->gid == data->gId;  // it may be another guild's, where this one was founded
  // If this guild's island is already there, closing the hall is enough.
  if (!isThere) GuildWorldUI::Show(data->gId);
}

// --- ranks ---

struct GuildMainUI::Decision {
  // Both are keys for Lng, and the text has $0 for the member's name. Copies of a Decision outlive
  // the call, so the pointers must be to string literals.
  const char *title, *text;
  // A plain function pointer takes no lambda with captures; whatever the function needs has to
  // come in as an argument.
  Ref<Base_Upload> (*request)(int uId);
  void (*decided)(GuildMainUI& hall, TD_GuildMem& member);
};

void GuildMainUI::Decide(const Decision& decision) {
  // Held from here on, since the menu may be opened for somebody else before the player answers,
  // and the request must still go to this member.
  Ref<TD_GuildMem> member = obj按钮弹窗->member;
  if (!member) return;
  obj按钮弹窗->Hide();
  Ptr<GuildMainUI> self = this;
  // decision is captured by value because the reference leads to a temporary of the calling
  // method.
  auto decide = [self, member, decision] {
    if (!self) return;
    Ask(self.Get(), decision.request(member->uId),
        [self, member, decision](GameCmdContext&) { decision.decided(*self, *member); });
  };
  MessageBox::Show(Lng::GetText(decision.title),
                   Replace(Lng::GetText(decision.text), "$0", ShownName(member->uName)), decide, [] {});
}

template <class Request>
static Ref<Base_Upload> About(int uId) {
  return New<Request>(uId);
}

void GuildMainUI::On提升职位() {
  // pos is not written here; the member is only marked for redrawing and keeps its place in the
  // list.
  Decide({"UI.提升职位", "Guild.提升M的职位", About<UL_villagecp_guild_upMem>,
          [](GuildMainUI&, TD_GuildMem& member) { member.SetDirty(true); }});
}
void GuildMainUI::On解除职位() {
  Decide({"UI.解除职位", "Guild.解除M的职位", About<UL_villagecp_guild_downMem>,
          [](GuildMainUI&, TD_GuildMem& member) { member.SetDirty(true); }});
}
void GuildMainUI::On公会转让() {
  // Two members change rank, so all are marked. Closing the hall means that its buttons are next
  // drawn for the player's new rank.
  Decide({"UI.公会转让", "Guild.转让公会给M", About<UL_villagecp_guild_transCDR>,
          [](GuildMainUI& hall, TD_GuildMem&) {
            hall.RedrawMembers();
            hall.Btn_关闭();
          }});
}
void GuildMainUI::On踢出公会() {
  Decide({"UI.踢出公会", "Guild.把M踢出公会", About<UL_villagecp_guild_rmMem>,
          [](GuildMainUI& hall, TD_GuildMem& member) {
            // Must precede Refresh, which builds the list from mems.
            hall.data->mems.Remove(member.uId);
            hall.Refresh();
          }});
}

void GuildMainUI::On访问空间() {
  if (obj按钮弹窗->member) UserCardUI::Show(MainData::role->serverId, obj按钮弹窗->member->uId);
  obj按钮弹窗->Hide();
}
void GuildMainUI::On拜访() {
  if (obj按钮弹窗->member) FarmWorldView::ShowOthersFarm(MainData::role->serverId, obj按钮弹窗->member->uId);
  obj按钮弹窗->Hide();
}

// --- leaving ---

void GuildMainUI::Leave(const char* title, const char* text, Ref<Base_Upload> (*request)()) {
  Ptr<GuildMainUI> self = this;
  auto leave = [self, request] {
    if (!self) return;
    // The guild is dropped only in the reply's callback, so a player who cancels the box keeps
    // everything.
    Ask(self.Get(), request(), [self](GameCmdContext&) {
      GameUtil::ExitGuildIM();
      MainData::role->myGuild = nullptr;
      FullWindowManager::Instence()->Close();
      self->Btn_关闭();
    });
  };
  MessageBox::Show(Lng::GetText(title), Lng::GetText(text), leave, [] {});
}

void GuildMainUI::On退会() {
  Leave("UI.退出公会", "Guild.是否退出公会",
        []() -> Ref<Base_Upload> { return New<UL_villagecp_guild_quit>(); });
}
void GuildMainUI::On解散() {
  Leave("UI.解散公会", "Guild.是否解散公会",
        []() -> Ref<Base_Upload> { return New<UL_villagecp_guild_dismiss>(); });
}

void GuildMainUI::On弹劾() {
  // Read once, so that the text and the later check name the same price.
  int price = MainData::sd_allseeds()->guild()->usurpFB;
  Ptr<GuildMainUI> self = this;
  auto usurp = [self, price] {
    // Checked on confirmation and not on opening, as the diamonds may have been spent in between.
    if (!self || !MessageBox::Show满足钻石(price)) return;
    Ask(self.Get(), New<UL_villagecp_guild_usurp>(), [self](GameCmdContext&) {
      // Nested so that the guild is fetched only after the usurpation has gone through. data is
      // then set anew, because myGuild may be another record by now, or null, which closes the
      // hall.
      Ask(self.Get(), New<UL_villagecp_guild_getGuild>(), [self](GameCmdContext&) {
        self->data = MainData::role->myGuild;
        if (!self->data) return self->Btn_关闭();
        self->RedrawMembers();
        self->Refresh();
      });
    });
  };
  String text = Replace(Lng::GetText("Guild.弹劾内容"), "$0", price);
  MessageBox::Show(Lng::GetText("Guild.进行弹劾"), text, usurp, [] {});
}

// --- applications ---

void GuildMainUI::Btn_审核() {
  Ask(this, New<UL_villagecp_guild_getJoinApplys>(), [this](GameCmdContext& ctx) {
    applys.Clear();
    auto received = BonUtil::ToObj<List<Ref<TD_GuildJoinApply>>>(ctx.response["myGuildJoinApplys"]);
    for (const auto& application : received) applys.Add(application);
    applys.Sort([](const auto& a, const auto& b) {
      // Newest first: a cTime of 200 comes before 100, and equal times go by the smaller uId.
      return std::tuple(b->cTime, a->uId) < std::tuple(a->cTime, b->uId);
    });
    ls申请->SetDataSource(applys);
    没有申请->SetActive(applys.Count() == 0);
    UIManager::PopView(审核界面.Get(), Way::上下浮动);
    RefreshMembers();
  });
}

void GuildMainUI::Btn_关闭审核界面() {
  UIManager::HideView(审核界面.Get(), Way::上下浮动);
}

void GuildMainUI::DropApplication(int uId) {
  // Runs backwards because RemoveAt moves later entries down, and goes on after a hit to catch
  // duplicates: dropping 7 from 5, 7, 7 removes index 2, then 1.
  for (int i = applys.Count() - 1; i >= 0; --i) {
    if (applys[i]->uId == uId) applys.RemoveAt(i);
  }
  没有申请->SetActive(applys.Count() == 0);
  // The guild's news for a leader looks for messages of this type, so the message has to be
  // settled together with the application.
  MainData::role->MessageManager()->systemMessageManager->Settle(SystemMessageType::加入公会申请通知, uId);
  InstructionManager_Message::HeartBeat();  // an unread message about it may have counted as news
}

void GuildMainUI::On通过(GuildApplyListItemUI* row) {
  // Copied now, as the row may show another applicant when the reply comes.
  int uId = row->Application()->uId;
  // A full guild sends no request: 30 of 30 stops here, 29 of 30 goes on.
  if (data->memCount >= data->memMax) {
    MessageBox::Show(Lng::GetText("Guild.成员已满"), Lng::GetText("Guild.成员已满内容"), [] {});
    return;
  }
  Ask(this, New<UL_villagecp_guild_agreeJoin>(uId), [this, uId](GameCmdContext&) {
    DropApplication(uId);
    Refresh();
  });
}

void GuildMainUI::On拒绝(GuildApplyListItemUI* row) {
  int uId = row->Application()->uId;
  Ask(this, New<UL_villagecp_guild_refuseJoin>(uId), [this, uId](GameCmdContext&) { DropApplication(uId); });
}

void GuildMainUI::On访问申请空间(GuildApplyListItemUI* row) {
  UserCardUI::Show(MainData::role->serverId, row->Application()->uId);
}

// --- the notice ---

void GuildMainUI::On修改公告Click() {
  if公告->SetText(tx公告->GetText());
  UIManager::PopView(公告界面.Get(), Way::上下浮动);
  if公告->Focus();
}

void GuildMainUI::On修改公告关闭() {
  UIManager::HideView(公告界面.Get(), Way::上下浮动);
}

void GuildMainUI::On修改公告完成() {
  const String& notice = if公告->GetText();
  // Unchanged text needs no request.
  if (notice == tx公告->GetText()) return;
  // Shown before the server has agreed; data->notice keeps the old text for the way back.
  tx公告->SetText(notice);
  Ask(this, New<UL_villagecp_guild_updateInfo>(notice),
      [this](GameCmdContext& ctx) {
        // AnyReply brings refusals here too; without it a refused notice would stay on screen.
        if (ctx.code != 0) tx公告->SetText(data->notice);  // it is still the old one
        On修改公告关闭();
      },
      {.on = On::AnyReply});
}

}  // namespace game
