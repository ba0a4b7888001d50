// What the main screen's buttons do.
#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/player_level.h"
#include "data/seeds/vip.h"
#include "data/seeds/worship.h"
#include "hud/menu_view.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/screens.h"
#include "village/effects/shake_and_reap.h"

namespace game {

using Side = Tooltip::PosStyle;

void MenuView::Tip(Node* rect, const String& text, Side side, float width) {
  constexpr float kSeconds = 3;
  // Only one tip stands at a time; without this, quick taps would pile them up for three seconds
  // each.
  if (lastToolTips) lastToolTips->Hide();
  lastToolTips = Tooltip::Show(text, rect->WorldPosition(), side, width, kSeconds);
}

void MenuView::Button_一键收获_Clicked() {
  Ref<SD_VipPrivilege> rights = MainData::role->GetVipPrivilege();
  // Privileges can withhold the harvest and bring their own explanation. A player without such a
  // record is let through.
  if (rights && !rights->允许摇一摇()) return void(InfoBox::Notice(rights->允许摇一摇_未开启提示()));
  Effect_ShakeAndReap::Show({});
}

void MenuView::Button_提示_Clicked(Node* rect) {
  const GD_Role& player = *MainData::role;
  // Shows the experience next to what the current level asks for, for example 30 and 100, from the
  // same curve that fills the bar in WriteTexts.
  int needed = MainData::sd_allseeds()->UserUpLevel()->getNewUpLevelExp(player.level);
  Tip(rect, Replace(Replace(Lng::GetText("Menu.经验"), "$0", player.levelExp), "$1", needed), Side::Right,
      600);
}
void MenuView::Button_金币_Clicked(Node* rect) {
  Tip(rect, Concat(Lng::GetText("UI.金币_"), MainData::role->money), Side::Bottom, 400);
}
void MenuView::Button_食物_Clicked(Node* rect) {
  Tip(rect, Concat(Lng::GetText("Menu.食物"), MainData::role->goodsNum), Side::Bottom, 400);
}
void MenuView::Button_钻石_Clicked(Node* rect) {
  Tip(rect, Concat(Lng::GetText("UI.钻石_"), MainData::role->FBMoney), Side::Bottom, 400);
}
void MenuView::Button_体力_Clicked(Node* rect) {
  Tip(rect, Concat(Lng::GetText("UI.体力_"), MainData::role->mana), Side::Bottom, 400);
}
void MenuView::Button_祝福_Clicked(Node* rect) {
  const Ref<TD_Worship>& statue = MainData::role->myWorship;
  // Without a statue there is no blessing to explain, so the tap does nothing.
  if (!statue) return;
  String text = Replace(Lng::GetText("Menu.兽神tip"), "$0", statue->dunExpTimes);
  // The second replacement works on the result of the first, and the colours are adjusted only
  // once both numbers are in place.
  text = Replace(text, "$1", statue->LvSeed()->dungeonExpRatio);
  Tip(rect, GameUtil::AdjustOldTextWithColor(text), Side::Top, 1000);
}
void MenuView::Button_糖果_Clicked(Node* rect) {
  Tip(rect, GameUtil::替换回车(MainData::sd_allseeds()->Dungeon()->dunStuffCandyDesc), Side::Top, 1000);
}
void MenuView::Button_副本经验翻倍_Clicked(Node* rect) {
  Tip(rect, GameUtil::替换回车(MainData::sd_allseeds()->Dungeon()->dunExpDoubDesc), Side::Top, 1000);
}

void MenuView::Button_名片_Clicked() {
  // The card gets the player's own role object as its argument.
  OpenScreen("UserCardUI", Argument(MainData::role.Get()));
}

void MenuView::打开(const String& screen) {
  OpenScreen(screen.view());
}
void MenuView::打开商店(int shopType) {
  OpenScreen("ShopUI", shopType);
}
void MenuView::ShowBuildingListForm(int buildingType) {
  // The newer of the two names is tried first, and the plain list takes over where no such screen
  // is registered; both get the same building type.
  OpenScreen(HasScreen("ShopBuildingView") ? "ShopBuildingView" : "BuildingListView", buildingType);
}

void MenuView::打开建筑清单() {
  OpenScreen("BuildingListView", -1);
}

void MenuView::自定义按钮_副本() {
  // The dungeon map opens only when its feature is enabled for this player; otherwise a notice
  // says so.
  if (MainData::role->Enable()->黑暗传送门()->Enabled())
    OpenScreen("DunWorldMapUI");
  else
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
}

// Defines the screen "Guild" as a request followed by "GuildMain". The panel opens from the
// answer's callback, so it does not start on the guild data from before the request.
SCREEN(Guild,
       [](const Argument&) { Ask(New<UL_villagecp_guild_getGuild>(), [] { OpenScreen("GuildMain"); }); })

void MenuView::自定义按钮_公会() {
  // Goes through the screen defined above and so fetches the guild first; opening "GuildMain"
  // directly would skip that.
  OpenScreen("Guild");
}

}  // namespace game
