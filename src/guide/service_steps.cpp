// The buildings that open a feature, and its first use.
#include "activities/digging/board.h"
#include "core/main_data.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "guide/step.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "social/trade/trade_data.h"
#include "workshops/forge/forge.h"

namespace game {

// The building's menu, up to the screen that its button opens.
static GuideStates ToScreen(int bId, const char* button, const char* screen, int next) {
  // Takes the numbers 0 to 2, so a caller's own states start at 3. The last exit leads to next,
  // which is the caller's first state, or kEnd if opening the screen is all there is to do.
  return {
      {0, "等待Shower消失", Focus(bId), {}, {{Opening(), 1}}},
      ChooseBuilding(1, bId, 2),
      {2, "选中设置", {}, AtMenu(button), {{Shown(screen), next}}},
  };
}
// Appending is enough to join the two parts, because states are found by number. A number must not
// occur twice: the first match would win.
static Ref<GuideTaskAction> With(GuideStates states, const GuideStates& more) {
  states.insert(states.end(), more.begin(), more.end());
  return New<GuideTaskAction>(std::move(states));
}

GuideStep GuideTaskAction_Tech() {
  // Remembers the amount on entering state 3, so that isPaid can tell a purchase by the drop: with
  // 500 noted, 480 ends the step and 500 doesn't.
  auto note = [](GuideTaskAction_Form& form) { form.noted = MainData::role->YueLi; };
  auto isPaid = [](GuideTaskAction_Form& form) { return MainData::role->YueLi < form.noted; };
  return With(ToScreen(Building_全知馆, "qzg全职馆", "Tech", 3),
              {{3, "选中升级", note, At("Tech/升级"), {{isPaid, kEnd}, {Shown("InfoBox"), kEnd}}}});
}

GuideStep GuideTaskAction_Trade() {
  auto isAway = [] { return DataManager_Trade::GetTradeState() != DataManager_Trade::准备跑商; };
  // Exits are given a form and isReady isn't, so this wraps the one test for use as an exit. It
  // stands before the check for a closed screen; if both hold, state 4 ends the step.
  auto isSent = [=](GuideTaskAction_Form&) { return isAway(); };
  auto step = With(ToScreen(Building_贸易站, "ps跑商", "TradeUI", 3),
                   {{3, "选中派出商队", {}, At("TradeUI/派出商队"), {{isSent, 4}, {Gone("TradeUI"), kEnd}}},
                    {4, "关闭界面", {}, At("TradeUI/UI_按钮_关闭2"), {{Gone("TradeUI"), kEnd}}}});
  step->isReady = [=] { return !isAway(); };  // a task may have asked for one before
  return step;
}

GuideStep GuideTaskAction_Escort() {
  const char* button = "Escort/护送/UI_按钮_绿l";
  // Exits are tried in order and the first that holds wins, so a box that has opened is dealt with
  // before the missing button can end the step. States 6 and 7 return to 3 once their box is
  // closed, for another try.
  return With(ToScreen(Building_镖局, "bj镖局", "Escort", 3),
              {{3,
                "点击护送",
                {},
                At(button),
                {{Shown("MessageBox"), 6},
                 {Shown("EscortRewardBox"), 7},
                 {Shown("EscortSelectBox"), 4},
                 {Gone(button), kEnd}}},
               {4, "确认护送", {}, At("EscortSelectBox/开始护送"), {{Gone("EscortSelectBox"), kEnd}}},
               {6, "MessageBox", {}, Everywhere(), {{Gone("MessageBox"), 3}}},
               // An earlier convoy may have arrived.
               {7, "商船到港", {}, Everywhere(), {{Gone("EscortRewardBox"), 3}}}});
}

GuideStep GuideTaskAction_Artifact() {
  const char *first = "Forge/switcher/开始锻造1", *second = "Forge/switcher/开始锻造2/开始锻造";
  // The two buttons replace each other: when the first goes, state 4 points at the second, and
  // when the first is back, state 3 takes over again. An InfoBox ends the step from either.
  auto step = With(ToScreen(Building_铁匠铺, "tjp铁匠铺", "Forge", 3),
                   {{3, "点击锻造1", {}, At(first), {{Shown("InfoBox"), kEnd}, {Gone(first), 4}}},
                    {4, "点击锻造2", {}, At(second), {{Shown("InfoBox"), kEnd}, {Shown(first), 3}}}});
  // The step waits until the player can pay for the first artifact in the list.
  step->isReady = [] {
    const List<Ref<SD_ArtifactForge>>& artifacts = MainData::sd_allseeds()->Artifacts()->Forge;
    return MainData::role->money >= Forge::GoldFor(*artifacts[0]);
  };
  return step;
}

GuideStep GuideTaskAction_Mine() {
  const char* cell = "MiniGame002/MiniGame002_Map/挖矿地图/25";
  // The cell may not exist yet, so a missing node counts as no treasure.
  auto hasTreasure = [=](GuideTaskAction_Form&) {
    Node* node = TaskUtil::GetUIRectTransform(cell);
    return node && node->Get<MiniGame002_MapItem>()->state == kFoundTreasure;
  };
  GuideStates states = ToScreen(Building_矿井, "wk挖矿", "MineUI", 3);
  // The usual entry is copied before it is replaced, because the new one falls back on it. With
  // MineUI already open, Go(3) skips the building and its menu.
  GuideWork focus = states[0].enter;
  states[0].enter = [=](GuideTaskAction_Form& form) { Shown("MineUI")(form) ? form.Go(3) : focus(form); };
  return With(states,
              {{3, "点击教学按钮", {}, At("MineUI/MineMenuUI/But_Help"), {{Shown("MiniGame002"), 4}}},
               {4, "点击挖矿地图25号位置", {}, At(cell), {{Shown("Tooltip"), kEnd}, {hasTreasure, kEnd}}}});
}

GuideStep GuideTaskAction_Hunt() {
  // State 3 points at nothing and decides in the step in which it is entered: to 4 if GachaPet is
  // up, otherwise straight to the end, since Always catches the rest.
  return With(ToScreen(Building_猎人屋, "lrw猎人屋", "Gacha", 3),
              {{3, "选中狩猎", {}, {}, {{Shown("GachaPet"), 4}, {Always(), kEnd}}},
               {4, "选中成功确定", {}, Everywhere(), {{Gone("GachaPet"), kEnd}}}});
}

GuideStep GuideTaskAction_Baishi(int buildingType) {
  GuideStates states = ToScreen(buildingType, "xssxt驯兽师学堂", "SelectMasterForm", kEnd);
  // The last state is the one that points at the menu button, and here that button may open either
  // of two screens.
  states.back().exits.push_back({Shown("StudyForm"), kEnd});
  return New<GuideTaskAction>(std::move(states));
}

// Ends at once for a player who is already looking at the skills.
static GuideStep UnlessAtSkills(GuideStates states) {
  // Put first so that it is tried before Opening, which may close panels. The entry work of state
  // 0 has already run by then.
  states[0].exits.insert(states[0].exits.begin(), {Shown("SubScreen_RoleSkill"), kEnd});
  return New<GuideTaskAction>(std::move(states));
}
GuideStep GuideTaskAction_BeastlordSkill() {
  return UnlessAtSkills(ToScreen(Building_魔法学院, "mfxy魔法学院", "SubScreen_RoleSkill", kEnd));
}
GuideStep GuideTaskAction_PetStrengthen() {
  return UnlessAtSkills(ToScreen(Building_进阶塔, "hczx合成中心", "PetUpStarUI", kEnd));
}

}  // namespace game
