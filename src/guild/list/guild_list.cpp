/*
 * Shows the server's guilds page by page, where a player can search, apply or found one, and
 * decides when guilds have news. Each listing goes through ShowPage, which reads the search field
 * again, so turning a page keeps the search. Its reply then sets the page numbers and both arrows.
 * Pages count from 0 but are shown from 1. Frame watches whether the player has a guild, since
 * that decides what is offered.
 */
#include "guild/list/guild_list.h"

#include "chat/messages/message_manager.h"
#include "core/game_util.h"
#include "core/lng.h"
#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/root/static_root.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/rules/guild.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/social.h"
#include "guild/guilds.h"
#include "guild/hall/guild_hall.h"
#include "guild/list/other_guild.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"

namespace game {

REGISTER(GuildListUI, "GuildListUI")
REGISTER(GuildListItemUI, "GuildListItemUI")
SCREEN(GuildList, [](const Argument&) { GuildListUI::Show(); })

// For players who may join a guild, and for leaders with applicants.
NEWS(Guild, [] {
  GD_Role& player = *MainData::role;
  const Ref<SD_Guild>& rules = MainData::sd_allseeds()->guild();
  // Reaching reqLv exactly is enough; without rules there is no news.
  if (!player.HavaGuild()) return rules && player.level >= rules->reqLv;
  // The guild's uId is its leader's, so other members hear nothing of applicants.
  if (player.myGuild->uId != player.uId) return false;
  for (const Ref<SystemMessage>& message : player.MessageManager()->systemMessageManager->items) {
    if (message->type == SystemMessageType::加入公会申请通知) return true;
  }
  return false;
})

using Way = UIManager::PopHideViewType;

// --- opening ---

GuildListUI* GuildListUI::Show() {
  Node* panel = UIManager::AddUI(UI_PATH, Way::上下浮动);
  // Null if no panel could be added, so callers must allow for it.
  return panel ? panel->Get<GuildListUI>() : nullptr;
}

void GuildListUI::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), Way::上下浮动);
}

void GuildListUI::Started() {
  if (!MainData::role) return;
  // Stored before the first Frame, which would otherwise take an existing membership for a change.
  hasGuild = MainData::role->HavaGuild();
  go创建公会->SetActive(!hasGuild);
  ShowPage(0);
}

// The player may be admitted or expelled meanwhile.
void GuildListUI::Frame() {
  bool now = MainData::role && MainData::role->HavaGuild();
  // Stores the new state and compares the old one, so each change is handled once.
  if (std::exchange(hasGuild, now) == now) return;
  go创建公会->SetActive(!hasGuild);
  // A player admitted elsewhere can no longer found a guild.
  if (hasGuild && createUI->IsActiveSelf()) Btn_关闭创建界面();
  // The rows' apply buttons depend on membership as well.
  grid->Refresh();
}

// --- pages ---

void GuildListUI::ShowPage(int page) {
  Ask(this, New<UL_villagecp_guild_getGuilds>(page, 搜索名称()), [this](GameCmdContext& ctx) {
    guilds.Clear();
    for (const auto& guild : BonUtil::ToObj<List<Ref<TD_Guild>>>(ctx.response["guilds"])) guilds.Add(guild);
    guilds.Sort([](const auto& a, const auto& b) { return a->rank < b->rank; });
    grid->SetDataSource(guilds);
    // Taken from the reply, so the arrows fit the page that was sent even if another was asked
    // for.
    curPage = ctx.response.GetInt("guildPage");
    // At least 1, so that an empty result on page 0 reads 1/1 and both arrows are off.
    maxPage = std::max(1, ctx.response.GetInt("guildPageCount"));
    tx页数->SetText(Concat(curPage + 1, "/", maxPage));
    前->interactable = curPage > 0;
    // Of 3 pages the last has curPage 2, where this turns false.
    后->interactable = curPage < maxPage - 1;
  });
}

void GuildListUI::On上一页() {
  if (curPage > 0) ShowPage(curPage - 1);
}
void GuildListUI::On下一页() {
  if (curPage < maxPage - 1) ShowPage(curPage + 1);
}

void GuildListItemUI::Refresh() {
  txName->SetText(data->gName);
  txLv->SetText(Concat(data->gLv));
  tx排名->SetText(Concat(data->rank));
  tx会长->SetText(ShownName(data->uName));
  tx人数->SetText(Concat(data->memCount));
  go申请->SetActive(!MainData::role->HavaGuild());
}

// --- searching ---

String GuildListUI::搜索名称() {
  // The trimmed text goes back into the field, so the player sees what is really searched for.
  inputField->SetText(Trim(inputField->GetText().view()));
  return inputField->GetText().IsEmpty() ? String() : inputField->GetText();
}

bool GuildListUI::IsValidity(const String& text) {
  String problem;
  // 0 accepts the text, and the four negative codes each have their notice. Any other code refuses
  // it silently.
  switch (GameUtil::UserTextValidityCheck(text, GuildRules::kShortestName, GuildRules::kLongestName)) {
    case 0:
      return true;
    case -1:
      problem = Lng::GetText("Guild.中文字母和数字");
      break;
    case -2:
      problem = Replace(Lng::GetText("Guild.公会名字数上限"), "$0", GuildRules::kLongestName);
      break;
    case -3:
      problem = Replace(Lng::GetText("Guild.公会名字数下限"), "$0", GuildRules::kShortestName);
      break;
    case -4:
      problem = Lng::GetText("Guild.公会名字不能为空");
      break;
    default:
      return false;
  }
  InfoBox::Notice(problem);
  return false;
}

void GuildListUI::Btn_查找() {
  // A refused name is wiped, or the next turn of a page would send it after all.
  if (IsValidity(搜索名称()))
    ShowPage(0);
  else
    Set搜索名称("");
}

// --- a guild of the list ---

void GuildListUI::On查看(GuildListItemUI* row) {
  OtherGuildUI::Show(*otherGuildUI, row->Guild());
}
void GuildListUI::On申请(GuildListItemUI* row) {
  ApplyToGuild(this, row->Guild()->gId);
}

// --- founding ---

void GuildListUI::On创建公会() {
  UIManager::PopView(createUI.Get(), Way::缩放变换小变大);
  const SD_Guild& rules = *MainData::sd_allseeds()->guild();
  // $0 is the price and $1 the level required, both from the same rules that the news uses.
  String text = Replace(Lng::GetText("Guild.创建公会说明"), "$0", rules.createMoney);
  创建公会说明->SetText(Replace(text, "$1", rules.reqLv));
}

void GuildListUI::Btn_关闭创建界面() {
  UIManager::HideView(createUI.Get(), Way::缩放变换小变大);
}

void GuildListUI::Btn_创建公会OK() {
  int price = MainData::sd_allseeds()->guild()->createMoney;
  const String& name = 创建公会名称->GetText();
  // Money is checked before the name, and no request goes out unless both pass.
  if (!MessageBox::Show满足金币(price) || !IsValidity(name)) return;
  Ask(this, New<UL_villagecp_guild_create>(name), [this, price](GameCmdContext&) {
    // Deducted only once the guild exists, and by the price that was checked, not one read again.
    MainData::role->money -= price;
    auto* panels = StaticRoot::Instance()->gameUIRoot();
    // This list is among those closed, so the lines after it rely on MainData and not on members.
    for (auto* list : panels->GetAllBelow<GuildListUI>(Node::Which::All)) list->Btn_关闭();  // at home, too
    GuildMainUI::Show(MainData::role->myGuild);
    GameUtil::EnterGuildIM();
  });
}

}  // namespace game
