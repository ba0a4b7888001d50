/*
 * Fills a panel that describes a building level by level and tells what its next level takes. Show
 * makes the panel and hands over to SetData, which must run before the other methods because they
 * read build and sdBuild. The description is split by GetDescs, with LevelDetail filling in what a
 * level opens. NextLevel is the one source of the needs, both for the tips and for the checks
 * behind the upgrade button. The caller's onComplete waits in the panel until those checks pass.
 */
#include "village/forms/building_info.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/role.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "data/seeds/gems.h"
#include "data/seeds/skills.h"
#include "engine/template/template.h"
#include "res/res2.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/ui_manager.h"

namespace game {

REGISTER(BuildingInfoUI, "BuildingInfoUI")

constexpr float kLowHeight = 300;  // of the window of a building without levels

Node* BuildingInfoUI::Show(const Ref<TD_Building>& build, bool onlyShowMsg,
                           std::function<void()> onComplete) {
  Node* panel = UIManager::AddUI("UI/BuildingInfoUI/BuildingInfoUI", UIManager::PopHideViewType::上下浮动);
  if (panel) panel->Get<BuildingInfoUI>()->SetData(build, onlyShowMsg, std::move(onComplete));
  return panel;
}

// All decorations share one description.
static String DescriptionOf(const SD_Building& seed) {
  if (seed.bType != Building_Type_装饰物) return seed.bDesc;
  for (const Ref<SD_Building>& row : MainData::sd_allseeds()->ornamental()) {
    if (!row->bDesc.IsEmpty()) return row->bDesc;
  }
  // Reached only when no decoration in the table has a description.
  return seed.bDesc;
}

void BuildingInfoUI::SetData(const Ref<TD_Building>& shown, bool onlyShowMsg, std::function<void()> done) {
  build = shown;
  sdBuild = shown->GetSeed();
  onComplete = std::move(done);
  // A decoration's level is fixed in its seed, and its next level is another seed; other buildings
  // count theirs in bLevel.
  int level = sdBuild->bType == Building_Type_装饰物 ? sdBuild->initLevel : build->bLevel;
  String title = MainData::GetIdentifyName(sdBuild->bId);
  if (sdBuild->maxLevel >= 2) title = Concat(title, " ", GameUtil::多语言替换X级(Concat(level)));
  text_Title->SetText(title);
  std::vector<String> lines = GetDescs(DescriptionOf(*sdBuild));
  text_Info->SetText(lines.empty() ? "" : lines[0]);
  text_NeedTips->SetText(GetTips());
  for (size_t i = 1; i < lines.size(); ++i) {
    Node* line = obj_ItemSeed->Copy(trs_ItemParent.Get());
    line->SetActive(true);
    auto* text = line->GetBelow<Text>(Node::Which::All);
    text->SetText(lines[i]);
    if (int(i) > level) text->colour.a = 0.65f;
  }
  // The low window is used only when there is neither a level line nor an upgrade to offer.
  bool hasMore = lines.size() > 1 || !onlyShowMsg;
  if (!hasMore) 窗口->SetSize({窗口->Size().x, kLowHeight});
  switcher->SetIdx(onlyShowMsg ? 0 : 1);
  ShowIcon();
}

void BuildingInfoUI::ShowIcon() {
  std::string path = Concat("Village/Building/Icon/", sdBuild->bSkinId);
  // A skin without a prefab of its own name falls back to the one ending in _1. If that can't be
  // loaded either, the panel stays without an icon.
  bool hasOne = HasResource(path + ".prefab");
  Ref<Template> icon = Res2::Load<Template>(path + (hasOne ? ".prefab" : "_1.prefab"));
  Node* made = icon ? icon->Copy(trs_IconParent.Get()) : nullptr;
  if (made) made->SetPosition({0, 0});
}

// --- what it says ---

std::vector<String> BuildingInfoUI::GetDescs(const String& desc) const {
  std::vector<String> lines;
  std::string text = desc.IsNone() ? std::string() : desc.str();
  for (size_t at = 0; at < text.size();) {
    // Without a further "||", find gives npos and min turns it into the end of the text, so the
    // last part is kept too. For "A||B", A ends at 1, the search goes on at 3, and B ends at 4.
    size_t end = std::min(text.find("||", at), text.size());
    if (end > at) lines.push_back(text.substr(at, end - at));
    at = end + 2;
  }
  // Starts at 1, because the general line belongs to no level; LevelDetail relies on that when it
  // uses level - 1 as an index.
  for (size_t i = 1; i < lines.size() && sdBuild->bType == Building_Type_功能建筑; ++i) {
    lines[i] = Replace(lines[i], "$1", LevelDetail(int(i)));
  }
  return lines;
}

// What a level of a function building opens.
String BuildingInfoUI::LevelDetail(int level) const {
  SD_AllSeeds& seeds = *MainData::sd_allseeds();
  std::string names;
  // The separator goes only before the second and later names. If nothing is added, names stays
  // empty and "$1" vanishes from the line.
  auto add = [&](int id, const char* between) {
    names += Concat(names.empty() ? "" : between, MainData::GetIdentifyName(id));
  };
  switch (sdBuild->bId) {
    case Building_铁匠铺:
      if (seeds.Artifacts() && level <= seeds.Artifacts()->Forge.Count())
        add(seeds.Artifacts()->Forge[level - 1]->id, "");
      break;
    case Building_全知馆:
      for (const Ref<SD_Tech>& row : seeds.Tech()) {
        if (row->level == level) add(row->techId, ", ");
      }
      break;
    case Building_贸易站:
      // The ids follow the level directly: level 3 gives 163.
      add(160 + level, "");
      break;
    case Building_宝石奇遇:
      if (!seeds.Gem()) break;
      for (const Ref<SD_GemItem>& row : seeds.Gem()->Item) {
        if (row->RequiredLevel == level) add(row->GemId, "、");
      }
      break;
    case Building_矿井:
      if (!seeds.Mine()) break;
      for (const Ref<SD_MineItem>& row : seeds.Mine()->Item) {
        if (row->level == level) add(row->mineId, ", ");
      }
      break;
    case Building_首饰殿:
      if (!seeds.gemCompose()) break;
      for (const Ref<SD_GemComposeFormula>& row : seeds.gemCompose()->formulas) {
        if (row->reqLv == level) add(row->GemId, ", ");
      }
      break;
    case Building_镖局: {
      constexpr const char* kShips[] = {"UI.小木船", "UI.商船", "UI.高级商船", "UI.豪华商船", "UI.传奇商船"};
      // Level 1 takes the first of the five names; a level above 5 gets an empty text.
      if (level <= 5) names = Lng::GetText(kShips[level - 1]).str();
      break;
    }
    default:
      // Puts the placeholder back in its own place, so the lines of other buildings stay as they
      // were.
      return "$1";
  }
  return names;
}

std::optional<BuildingInfoUI::Need> BuildingInfoUI::NextLevel() const {
  if (sdBuild->bType == Building_Type_装饰物) {
    // upLevel2 holds the id of the next seed as text. If it is no number, or no seed has that id,
    // there is no next level.
    auto next = ParseInt(sdBuild->upLevel2);
    Ref<SD_Building> row = next ? TD_Building::GetBuildingSeed(*next) : nullptr;
    if (!row) return std::nullopt;
    return Need{row->level, row->price, sdBuild->initLevel + 1};
  }
  auto need = build->GetLeveupParm();
  if (!need) return std::nullopt;
  return Need{need->needPlayerLevel, need->needMoney, build->bLevel + 1};
}

int BuildingInfoUI::NeedPlayerLevel() const {
  // Without a next level the default Need counts, so 0 is asked for.
  return NextLevel().value_or(Need()).level;
}
int BuildingInfoUI::NeedGold() const {
  return NextLevel().value_or(Need()).gold;
}

String BuildingInfoUI::GetTips() const {
  auto need = NextLevel();
  if (!need) return "";
  // Level and gold are coloured separately. A player of level 8 with 500 gold who needs level 10
  // and 300 gold sees 10 in red and 300 in green.
  auto coloured = [](bool enough, int number) {
    return Concat(enough ? "<color=#1D9014FF>" : "<color=#FF0000FF>", number, "</color>");
  };
  const GD_Role& player = *MainData::role;
  String next = Replace(Lng::GetText("UI.建筑信息升级提示1"), "$0", MainData::GetIdentifyName(sdBuild->bId));
  String needs =
      Replace(Lng::GetText("UI.建筑信息升级提示2"), "$2", coloured(player.level >= need->level, need->level));
  return Replace(next, "$1", need->nextLevel) +
         Replace(needs, "$3", coloured(player.money >= need->gold, need->gold));
}

// Back from the shop, with more gold.
void BuildingInfoUI::Enabled() {
  // The panel can be enabled before SetData has given it a building.
  if (build) text_NeedTips->SetText(GetTips());
}

// --- buttons ---

void BuildingInfoUI::Btn_升级() {
  if (!MessageBox::Show满足金币(NeedGold())) return;
  // Gold is asked of each building, the player's level not of decorations.
  if (sdBuild->bType != Building_Type_装饰物 && MainData::role->level < NeedPlayerLevel()) {
    InfoBox::Notice(Replace(Lng::GetText("UI.建筑升级等级需求"), "$0", NeedPlayerLevel()));
    return;
  }
  Btn_关闭();
  // Taking the callback out of the member means that a second press finds nothing left to run.
  if (auto done = std::exchange(onComplete, {})) done();
}

void BuildingInfoUI::Btn_关闭() {
  UIManager::RemoveUI(&Owner(), UIManager::PopHideViewType::上下浮动);
}

}  // namespace game
