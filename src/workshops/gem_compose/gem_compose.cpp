/*
 * Runs the gem workshop's panel, where gems are turned into another one by a chosen formula.
 * Item_Clicked stores the formula, and Refresh redraws from it the list, the result, both
 * materials and the state of the button. Button_合成_Clicked asks for confirmation, Compose checks
 * the materials again and sends the request, and OnComposed removes the used gems, tells what was
 * gained and refreshes. curGemComposeFormula is the state that ties these steps together.
 */
#include "workshops/gem_compose/gem_compose.h"

#include <algorithm>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/screens.h"

namespace game {

REGISTER(GemCompose, "GemCompose")
REGISTER(GemComposeFormulaListItem, "GemComposeFormulaListItem")
SCREEN(GemCompose, [](const Argument& opener) { GemCompose::Show(ReportTo(opener)); })

static int WorkshopLevel() {
  Ref<TD_Building> shop = BuildingManager::GetOwnFirstByBid(Building_首饰殿);
  // No workshop counts as level 0, which leaves the button off for formulas with a reqLv of 1 or
  // more.
  return shop ? shop->bLevel : 0;
}

static String Red(const String& text) {
  return GameUtil::AdjustOldTextWithColor(Concat("`cff0000", text));
}

// Gems that pets wear don't count.
static int Held(const TD_Gem& material) {
  List<Ref<TD_Gem>> free = MainData::role->空闲宝石();
  // A gem is an object of its own, not a stack, so the number held is the number of free ones with
  // this GemId.
  return int(std::ranges::count_if(free.Data(), [&](auto& gem) { return gem->GemId == material.GemId; }));
}

// Past the last material there is enough.
static bool HasEnough(const SD_GemComposeFormula& formula, int index) {
  auto [material, needed] = formula.Get素材(index);
  return !material || Held(*material) >= needed;
}

void GemCompose::Show(std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/Gem/GemCompose", UIManager::PopHideViewType::上下浮动);
  if (panel) panel->Get<GemCompose>()->onComplete = std::move(onComplete);
}

void GemCompose::Btn_关闭() {
  // Runs whether or not a gem was composed, and before the panel goes.
  if (onComplete) onComplete();
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

List<Ref<SD_GemComposeFormula>> GemCompose::GetDataSource配方() {
  List<Ref<SD_GemComposeFormula>> formulas = MainData::sd_allseeds()->gemCompose()->formulas;
  formulas.Sort([](const auto& a, const auto& b) {
    // Pairs compare reqLv first and GemId on a tie: {3, 20} comes before {5, 10}, and {3, 10}
    // before both.
    return std::pair(a->reqLv, a->GemId) < std::pair(b->reqLv, b->GemId);
  });
  return formulas;
}

void GemComposeFormulaListItem::Refresh() {
  obj->SetActive(data == gemCompose->curGemComposeFormula);
  gemInfoUI->SetGem(data->Gem());
}

void GemCompose::Item_Clicked(const Ref<SD_GemComposeFormula>& formula) {
  curGemComposeFormula = formula;
  Refresh();
}

// --- what is shown ---

void GemCompose::Refresh() {
  int level = WorkshopLevel();
  text_Title->SetText(Concat(Lng::GetText("UI.金石坊"), " ", GameUtil::多语言替换X级(Concat(level))));
  List<Ref<SD_GemComposeFormula>> formulas = GetDataSource配方();
  // The default is chosen before the list is refreshed, because a row compares its data with
  // curGemComposeFormula to show its mark.
  if (!curGemComposeFormula && formulas.Count() > 0) curGemComposeFormula = formulas[0];
  配方列表->SetDataSource(formulas);
  配方列表->Refresh();
  const Ref<SD_GemComposeFormula>& formula = curGemComposeFormula;
  成果->SetActive(bool(formula));
  // Both calls are made ahead of the && below, which would otherwise skip drawing the second
  // material when the first falls short.
  bool hasA = ShowMaterial(0, 素材A, gemInfoUI素材A, 需求数量A);
  bool hasB = ShowMaterial(1, 素材B, gemInfoUI素材B, 需求数量B);
  Btn_合成->interactable = formula && hasA && hasB && level >= formula->reqLv;
  // Without a formula the result and both materials are hidden by now and the button is off; the
  // rest would dereference it.
  if (!formula) return;
  gemInfoUI->SetGem(formula->Gem());
  String needed = Concat(Lng::GetText("UI.建筑等级_"), formula->reqLv);
  需求等级->SetText(level < formula->reqLv ? Red(needed) : needed);
}

// Whether the player has enough of it.
bool GemCompose::ShowMaterial(int index, const Ptr<Node>& group, const Ptr<GemInfoUI>& view,
                              const Ptr<Text>& count) {
  auto [material, needed] =
      curGemComposeFormula ? curGemComposeFormula->Get素材(index) : std::pair<Ref<TD_Gem>, int>();
  group->SetActive(bool(material));
  // Nothing is asked for here, so a formula with a single material isn't held back by the empty
  // second place.
  if (!material) return true;
  view->SetGem(material);
  int held = Held(*material);
  String text = Concat(held, "/", needed);
  count->SetText(held < needed ? Red(text) : text);
  // With 2 held and 3 needed the text is a red 2/3 and this gives false, which turns the button
  // off.
  return held >= needed;
}

void GemCompose::Button_宝石奇域_Clicked() {
  if (MainData::role->Enable()->寻宝()->Enabled())
    OpenScreen("FindGem", true);
  else
    InfoBox::Notice(Lng::GetText("Main.功能尚未开启"));
}

// --- making it ---

void GemCompose::Button_合成_Clicked() {
  if (!curGemComposeFormula) return;
  MessageBox::Show(Lng::GetText("GemCompose.合成宝石"), Lng::GetText("GemCompose.确定要合成宝石"),
                   Handler<>(this, &GemCompose::Compose), {});
}

void GemCompose::Compose() {
  // Kept for the reply as well, so that the news names the gem asked for even if another formula
  // is chosen meanwhile.
  Ref<SD_GemComposeFormula> formula = curGemComposeFormula;
  if (MainData::role->level < formula->reqLv) {
    InfoBox::Notice(Lng::GetText("Main.主角等级不够"));
  } else if (!HasEnough(*formula, 0) || !HasEnough(*formula, 1)) {
    InfoBox::Notice(Lng::GetText("Main.材料不够"));
  } else {
    Ask(this, New<UL_villagecp_gemCompose_compose>(formula->GemId),
        [this, formula](GameCmdContext& ctx) { OnComposed(ctx, *formula); });
  }
}

void GemCompose::OnComposed(GameCmdContext& ctx, const SD_GemComposeFormula& formula) {
  // The reply names the used gems by their keys in MyGems_EX. They have to go before Refresh below
  // counts what is left.
  for (const BonValue& used : ctx.response["delGems"].AsBonArray())
    MainData::role->MyGems_EX().Remove(used.AsInt());
  String name = GameUtil::AdjustOldTextWithColor(GameUtil::GetColorName(formula.GemId, "ffff00"));
  List<String> news = {Replace(Lng::GetText("GemCompose.获得M"), "$0", name)};
  int crystals = ctx.response["myGemFind"]["expDelta"].AsInt();
  if (crystals > 0) news.Add(Replace(Lng::GetText("GemCompose.获得M宝石结晶"), "$0", crystals));
  Action_ShowInfos::Run(news, {}, false);
  Refresh();
}

}  // namespace game
