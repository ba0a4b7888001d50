/*
 * Shows a guild's buildings and, for its members, leads into them. Started compares gid with the
 * player's guild and asks for the own or the foreign record; either answer sets data and isMine
 * and ends in Refresh, which draws from the table kPlaces. Taps find their building in the same
 * table and open a menu or the upgrade panel. Frame turns a visitor's view into a member's one
 * when the player joins this guild.
 */
#include "guild/world/guild_world.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "guild/activities/dinner.h"
#include "guild/activities/foster_house.h"
#include "guild/activities/guild_shop.h"
#include "guild/activities/void_rift.h"
#include "guild/guilds.h"
#include "guild/hall/guild_hall.h"
#include "guild/list/guild_list.h"
#include "guild/list/other_guild.h"
#include "guild/world/buildings.h"
#include "ui/boxes/info_box.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(GuildWorldUI, "GuildWorldUI")

using Way = UIManager::PopHideViewType;

// Ties one building's node name and record type to the widgets and the method that belong to it,
// so that Refresh and the taps need no case for each building.
struct GuildWorldUI::Place {
  const char *name, *type;
  Ptr<Text> GuildWorldUI::* title;
  Ptr<Text> GuildWorldUI::* level;
  Ptr<Node> GuildWorldUI::* button;  // none without an entrance of its own
  void (GuildWorldUI::*enter)();     // none without a menu
};

using W = GuildWorldUI;
using B = TD_GuildBuilding;
// The first name must equal the name of the tapped node, and the type is the key into
// data->builds. The row without a method skips the menu and goes straight to the upgrade panel.
const GuildWorldUI::Place GuildWorldUI::kPlaces[] = {
    {"议事堂", B::TYPE_议事堂, &W::t议事堂, &W::t议事堂LV, nullptr, &W::On议事堂},
    {"虚空裂痕", B::TYPE_虚空裂痕, &W::t虚空裂痕, &W::t虚空裂痕LV, &W::go按钮_虚空裂痕, &W::On虚空裂痕},
    {"寄养所", B::TYPE_寄养所, &W::t寄养所, &W::t寄养所LV, &W::go按钮_寄养所, &W::On寄养所},
    {"宴会厅", B::TYPE_宴会厅, &W::t宴会厅, &W::t宴会厅LV, &W::go按钮_宴会厅, &W::On宴会厅},
    {"神秘商店", B::TYPE_神秘商店, &W::t神秘商店, &W::t神秘商店LV, &W::go按钮_神秘商店, &W::On神秘商店},
    {"聚贤阁", B::TYPE_聚贤阁, &W::t聚贤阁, &W::t聚贤阁LV, nullptr, nullptr},
};

// --- opening ---

static int OwnGuild() {
  // 0 stands for having no guild, so callers can compare plain numbers.
  return MainData::role->HavaGuild() ? MainData::role->myGuild->gId : 0;
}

GuildWorldUI* GuildWorldUI::Show(int gid) {
  int mine = OwnGuild();
  FullWindowManager::Instence()->RemoveAll([mine](Node* window) {
    auto* shown = window->Get<GuildWorldUI>();
    // For a member of guild 7 this picks the grounds of guild 9 and spares those of 7; a player
    // without a guild has them all picked.
    return shown && (mine == 0 || shown->gid != mine);
  });
  auto* made = FullWindowManager::Instence()->Create(UI_PATH, false, {}, false)->Get<GuildWorldUI>();
  // Started chooses its request by gid, so it has to be set here first.
  made->gid = gid;
  return made;
}

void GuildWorldUI::Btn_关闭() {
  FullWindowManager::Instence()->Back();
}

void GuildWorldUI::Started() {
  if (!MainData::role) return;
  // Both halves stay hidden until Refresh has a record to draw.
  world->SetActive(false);
  ui->SetActive(false);
  ownGuild = OwnGuild();
  ownGuild == gid ? GetMyGuild() : GetOtherGuild();
}

// A visitor may become a member meanwhile, here or elsewhere.
void GuildWorldUI::Frame() {
  if (!MainData::role || isMine) return;
  int now = OwnGuild();
  // Acts only when the membership differs from the last look. Going from 0 to 7 hides the apply
  // button, and if these are the grounds of guild 7 it also loads them as the player's own.
  if (std::exchange(ownGuild, now) == now) return;
  go按钮_申请加入->SetActive(now == 0);
  if (now == gid) GetMyGuild();
}

void GuildWorldUI::GetMyGuild(Action then) {
  Ask(this, New<UL_villagecp_guild_getGuild>(), [this, then](GameCmdContext& ctx) {
    // A player who was expelled meanwhile loses the stale guild, gets a notice and leaves; then is
    // not called.
    if (!MainData::role->HavaGuild()) {
      MainData::role->myGuild = nullptr;
      InfoBox::Notice(Lng::GetText("Guild.不再是会员"));
      return Btn_关闭();
    }
    // The request may have replaced the role's guild, so data is taken from the role again before
    // anything is drawn or opened.
    data = MainData::role->myGuild;
    isMine = true;
    Refresh();
    if (then) then(ctx);
  });
}

void GuildWorldUI::GetOtherGuild() {
  Ask(this, New<UL_villagecp_guild_getGuildOther>(gid), [this](GameCmdContext& ctx) {
    BonDocument shown = ctx.response["otherGuild"].AsBonDocument();
    if (shown.IsNone()) return Btn_关闭();
    // A visitor's record lives in an object of its own, apart from the role's guild.
    data = New<TD_Guild>();
    MergeGuild(*data, shown);
    isMine = false;
    Refresh();
  });
}

void GuildWorldUI::Refresh() {
  constexpr int kOwn = 0, kOthers = 1;
  world->SetActive(true);
  ui->SetActive(true);
  t公会名->SetText(data->gName);
  cs是否我的公会->SetIdx(isMine ? kOwn : kOthers);
  for (const Place& place : kPlaces) {
    Ref<TD_GuildBuilding> building = data->builds.Get(place.type);
    (this->*place.title)->Owner().SetActive(bool(building));
    if (building) (this->*place.level)->SetText(GameUtil::多语言替换X级(Concat(building->lv)));
    // Entrance buttons are set only in the own guild, and shown only when the building exists and
    // the hall is high enough.
    if (isMine && place.button) (this->*place.button)->SetActive(building && IsOpen(*data, *building));
  }
  // Visitors can see the buildings but press nothing among them.
  for (Button* button : world->GetAllBelow<Button>(Node::Which::All)) button->SetEnabled(isMine);
  if (!isMine) go按钮_申请加入->SetActive(!MainData::role->HavaGuild());
}

// --- a building ---

void GuildWorldUI::On建筑点击(Node* building) {
  for (const Place& place : kPlaces) {
    if (!isMine || !(building->Name() == place.name)) continue;
    Ref<TD_GuildBuilding> record = data->builds.Get(place.type);
    if (!record) return;
    // A shut building skips the menu: the upgrade panel explains the level it needs and hides its
    // own pay button.
    if (!IsOpen(*data, *record)) return OpenUpgrade(place.type, {});
    place.enter ? OpenMenu(place, building) : RefreshAndUpgrade(place.type);
  }
}

void GuildWorldUI::OpenMenu(const Place& place, Node* building) {
  Node* menu = UIManager::AddUI(*popMenuUI);
  menu->SetParent(popMenuRoot.Get());
  menu->SetWorldPosition(building->WorldPosition());
  // Holding the place by reference works because kPlaces is static and outlives the menu.
  menu->Get<GuildBuildingPopMenuUI>()->onBtnClick = [this, &place](const String& button) {
    if (button == "up") RefreshAndUpgrade(place.type);
    if (button == "enter") (this->*place.enter)();
  };
}

void GuildWorldUI::RefreshAndUpgrade(const char* type) {
  GetMyGuild([this, type](GameCmdContext&) {
    // The panel calls back after each payment, by which time this window may be closed, hence the
    // checked pointer.
    OpenUpgrade(type, [self = Ptr<GuildWorldUI>(this)] {
      if (self) self->Refresh();
    });
  });
}

void GuildWorldUI::OpenUpgrade(const char* type, std::function<void()> refreshCallback) {
  auto* panel = UIManager::AddUI(*guildBuildingUpUI, Way::Alpha变换)->Get<GuildBuildingUpUI>();
  panel->guild = data;
  // Guild and building come from the same record, so the panel's level check and its progress
  // agree.
  panel->build = data->builds.Get(type);
  panel->refreshCallback = std::move(refreshCallback);
}

// --- the ways in ---

void GuildWorldUI::On议事堂() {
  // The guild is fetched again first, so the hall opens on current data and not at all for someone
  // who is no longer a member.
  GetMyGuild([this](GameCmdContext&) { GuildMainUI::Show(data); });
}
void GuildWorldUI::On虚空裂痕() {
  GetMyGuild([this](GameCmdContext&) { GuildAct7UI::ShowAsync(data); });
}
void GuildWorldUI::On神秘商店() {
  GuildShopUI::Show();
}
void GuildWorldUI::On宴会厅() {
  GetMyGuild([this](GameCmdContext&) { GuildActDinnerUI::ShowAsync(data); });
}
void GuildWorldUI::On寄养所() {
  GuildActPetUI::Show(data->builds.Get(TD_GuildBuilding::TYPE_寄养所));
}

void GuildWorldUI::On公会信息() {
  // The player already stands in this guild's grounds, so the panel offers no visit.
  OtherGuildUI::Show(*otherGuildUI, data)->show参观 = false;
}
void GuildWorldUI::On公会列表() {
  GuildListUI::Show();
}
void GuildWorldUI::On申请() {
  ApplyToGuild(this, data->gId);
}

}  // namespace game
