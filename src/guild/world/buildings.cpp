/*
 * Decides whether a guild's building is open, runs the small menu over a tapped building, and runs
 * the panel where a member pays to raise it. The panel needs its guild and build set before
 * Started. A payment goes from On建设 through an optional question to Build, whose answer redraws
 * the panel and then calls refreshCallback. Membership is looked up again at each of these steps,
 * because it can end while the panel is open.
 */
#include "guild/world/buildings.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/social.h"
#include "guild/guilds.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/effects/tweens.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(GuildBuildingPopMenuUI, "GuildBuildingPopMenuUI")
REGISTER(GuildBuildingUpUI, "GuildBuildingUpUI")

using Way = UIManager::PopHideViewType;

int HallLevel(const TD_Guild& guild) {
  Ref<TD_GuildBuilding> hall = guild.builds.Get(TD_GuildBuilding::TYPE_议事堂);
  // A guild without a hall counts as level 0, so a building that asks for level 1 or more stays
  // shut.
  return hall ? hall->lv : 0;
}

bool IsOpen(const TD_Guild& guild, const TD_GuildBuilding& building) {
  Ref<SD_GuildBase> rules = building.Seed();
  // A building without a rule is open. With reqGLv 3, a hall of level 2 keeps it shut and level 3
  // opens it.
  return !rules || HallLevel(guild) >= rules->reqGLv;
}

// --- the menu ---

void GuildBuildingPopMenuUI::Started() {
  constexpr float kSeconds = 0.1f;
  ui->alpha = btns->alpha = 0;
  ui->Owner().SetScale(0.5f);
  Tween rise(&ui->Owner(), kSeconds);
  // The buttons fade in only after the frame has reached full size, and the check covers a menu
  // that was closed in between.
  FadeGroup(rise, ui, 1).Scale(1).Then([buttons = btns] {
    if (buttons) alphaTo(buttons.Get(), kSeconds, 1);
  });
  rise.Start();
}

void GuildBuildingPopMenuUI::OnBtnClick(Node* button) {
  // The listener gets the node's name, which GuildWorldUI compares with "up" and "enter", and it
  // runs before the menu is removed.
  if (onBtnClick) onBtnClick(button->Name());
  OnClose();
}
void GuildBuildingPopMenuUI::OnClose() {
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

// --- growing ---

void GuildBuildingUpUI::Started() {
  if (!PlayerIn(guild)) return OnClose();
  Ref<SD_GuildBase> rules = build->Seed();
  // A shut building can still be read about here, but not paid for.
  if (!IsOpen(*guild, *build)) go建设->SetActive(false);
  cs建筑->SetName(build->bType);
  String text = GameUtil::AdjustOldTextWithColor(build->Desc());
  t描述->SetText(rules ? Replace(text, "$0", rules->reqGLv) : text);
  RefreshExp();
}

void GuildBuildingUpUI::OnClose() {
  UIManager::RemoveUI(&Owner(), Way::Alpha变换);
}

void GuildBuildingUpUI::WriteName() {
  t名称->SetText(Concat(build->NameL(), " ", GameUtil::多语言替换X级(Concat(build->lv))));
}

void GuildBuildingUpUI::RefreshExp() {
  constexpr int kMany = 10000;
  Ref<TD_GuildMem> me = PlayerIn(guild);
  if (!me) return OnClose();
  // Gold pays while the member has times left; after that the price is in diamonds.
  bool useFB = me->leftExpTimes < 1;
  // 20000 becomes 2 with the unit behind it, while exactly 10000 is still written in full.
  String gold = build->buildMoney > kMany ? Concat(build->buildMoney / kMany, Lng::GetText("Main.万"))
                                          : Concat(build->buildMoney);
  String cost = Replace(Lng::GetText("Guild.建设消耗"), "$0", useFB ? String(Concat(me->buildFB)) : gold);
  t消耗->SetText(Replace(cost, "$1", useFB ? Lng::GetText("Main.钻石") : Lng::GetText("Main.金币")));
  WriteName();
  t建设度->SetText(Replace(Replace(Lng::GetText("Guild.建设度"), "$0", build->exp), "$1", build->expMax));
  // An expMax of 0 draws a full bar and avoids the division. Otherwise 30 of 120 fills a quarter,
  // so a parent 400 wide gives a mask of 100.
  float part = build->expMax > 0 ? std::clamp(float(build->exp) / float(build->expMax), 0.f, 1.f) : 1;
  rt建设Mask->SetSize({rt建设Mask->Parent()->Size().x * part, rt建设Mask->Size().y});
}

void GuildBuildingUpUI::On建设() {
  Ref<TD_GuildMem> me = PlayerIn(guild);
  if (!me) return OnClose();
  if (me->leftExpTimes >= 1) {
    if (MessageBox::Show满足金币(build->buildMoney)) Build(false);
  } else if (MessageBox::Show满足钻石(me->buildFB)) {
    // The panel may be gone by the time the question is answered, so the callback checks its
    // pointer first.
    auto pay = [self = Ptr<GuildBuildingUpUI>(this)] {
      if (self) self->Build(true);
    };
    String text = Replace(Lng::GetText("Guild.花钻建设"), "$0", me->buildFB);
    MessageBox::Show(Lng::GetText("UI.建设"), text, pay, [] {});
  }
}

void GuildBuildingUpUI::Build(bool useFB) {
  Ref<TD_GuildMem> member = PlayerIn(guild);
  if (!member) return OnClose();  // expelled while the question was open
  Ask(this, New<UL_villagecp_guild_build>(useFB, build->bType),
      [this, before = member->exp](GameCmdContext&) {
        Ref<TD_GuildMem> me = PlayerIn(guild);
        if (me && me->exp > before)
          InfoBox::Notice(Replace(Lng::GetText("Guild.获得帮贡"), "$0", me->exp - before));
        RefreshExp();
        if (refreshCallback) refreshCallback();
      });
}

}  // namespace game
