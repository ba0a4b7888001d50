/*
 * Draws a gem into whichever parts a template holds. SetGem handles a gem that the player owns and
 * leaves the picture, name and quality to SetData, which works from the seed alone and so can also
 * show a kind nobody owns yet. A null gem or kind clears the display, so the same widget can serve
 * as an empty slot.
 */
#include "pets/gear/gem_info.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text_util.h"
#include "data/player/building_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/gems.h"
#include "res/icons.h"
#include "ui/widgets/optional.h"

namespace game {

REGISTER(GemInfoUI, "GemInfoUI")
REGISTER(GemFunctionInfoUI, "GemFunctionInfoUI")
REGISTER(GemFunctionListItem, "GemFunctionListItem")

void GemInfoUI::SetData(const Ref<SD_GemItem>& kind) {
  constexpr int kBestWithoutGlow = 3;
  ShowImage(底板, kind ? kind->Quality : 0);
  // Quality 4 and above glows; 3 does not.
  ShowPart(特效, kind && kind->Quality > kBestWithoutGlow);
  ShowPart(图标, bool(kind));
  ShowPart(名称, bool(kind));
  if (!kind) return;
  Write(名称, MainData::GetIdentifyName(kind->GemId));
  if (!图标) return;
  图标->SetPicture(ResLoad::LoadGemIcon(kind->GemId));
  图标->SetNativeSize();
  Vec2 size = 图标->Owner().Size();
  constexpr float kHuge = 1000;
  // Some pictures have a native size far too large for the layout: 12800 by 12800 is brought down
  // to 128 by 128. Only the width is tested.
  if (size.x > kHuge) 图标->Owner().SetSize(size / 100);
}

void GemInfoUI::SetGem(const Ref<TD_Gem>& gem) {
  SetData(gem ? gem->GetSeed() : nullptr);
  ShowPart(等级, bool(gem));
  ShowPart(效果列表, bool(gem));
  WriteNeededLevel(gem);
  if (!gem) {
    // An empty slot has a full bar and no numbers.
    if (经验条) 经验条->SetValue(1);
    return Write(经验值, String(""));
  }
  String level = Concat(gem->gLevel);
  Write(等级, 等级前缀.IsEmpty() ? level : GameUtil::多语言替换X级(level));
  // With 40 crystals to be had from dissolving and 60 still needed, the text reads 40/100 and the
  // bar stands at 0.4. At the top level nothing more is needed, so the gem's exp is the total. A
  // total of 0 shows a full bar and avoids the division.
  int held = gem->溶解经验值(), total = gem->已满级() ? gem->exp : gem->升级经验值() + held;
  if (经验条) 经验条->SetValue(total > 0 ? float(held) / float(total) : 1);
  Write(经验值, Concat(held, "/", total));
  if (效果列表) 效果列表->SetDataSource(gem->效果());
}

void GemInfoUI::WriteNeededLevel(const Ref<TD_Gem>& gem) {
  if (!需求等级) return;
  Ref<SD_GemComposeFormula> formula =
      gem ? MainData::sd_allseeds()->gemComposeFormula_map().Get(gem->GemId) : nullptr;
  if (!formula) return 需求等级->SetText("");
  String text = Concat(Lng::GetText("UI.建筑等级_"), formula->reqLv);
  Ref<TD_Building> shop = BuildingManager::GetOwnFirstByBid(Building_首饰殿);
  // Having no such building counts as too low a level. With level 5 required, a building of level
  // 4 gives coloured text and one of level 5 plain text.
  bool isMissing = !shop || shop->bLevel < formula->reqLv;
  需求等级->SetText(isMissing ? GameUtil::AdjustOldTextWithColor(Concat("`cff0000", text)) : text);
}

void GemFunctionInfoUI::SetData(const GemFunctionItem& line) {
  Write(名称, line.name);
  Write(当前值, line.curValue);
  Write(下级值, line.nextValue);
}

}  // namespace game
