/*
 * Shows at the habitats how the edited buildings would change their bonus. ShowAllZengyiUI makes
 * hidden labels on the trsZengyi layer and returns a closure, which the edit runs whenever its
 * cell changes. The closure has each label still alive work out its preview and appear if that
 * differs from the present ratio. Meanwhile LateFrame keeps a label at its habitat and removes it
 * once the habitat is gone.
 */
#include "village/editing/bonus_labels.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/seeds/buildings.h"
#include "engine/template/template.h"
#include "res/res2.h"
#include "village/buildings/habitat.h"
#include "village/buildings/influence.h"
#include "village/editing/building_edit.h"

namespace game {

REGISTER(ZengyiChangedUI, "ZengyiChangedUI")

std::function<void()> ZengyiChangedUI::ShowAllZengyiUI() {
  std::vector<Ptr<ZengyiChangedUI>> labels;
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    auto* habitat = As<BuildingLogic_Habitat>(building);
    if (!habitat || !habitat->isOnTheGround) continue;
    if (auto* label = Show(habitat)) labels.push_back(label);
  }
  if (labels.empty()) return {};
  return [labels] {
    for (const auto& label : labels) {
      if (label) label->Callback_当被编辑建筑位置变化时执行();
    }
  };
}

// Children must go at once here, since the falling count is what ends the loop.
void ZengyiChangedUI::ClearAll() {
  Node* layer = FarmWorldView::instance->trsZengyi.Get();
  while (layer->ChildCount() > 0) layer->Child(layer->ChildCount() - 1)->DestroyNow();
}

ZengyiChangedUI* ZengyiChangedUI::Show(BuildingLogic_Habitat* habitat) {
  Node* layer = FarmWorldView::instance->trsZengyi.Get();
  const String& name = habitat->Owner().Name();
  // The habitat's node name is the key, so showing the labels again reuses one that is already
  // there.
  if (Node* made = layer->Find(name)) return made->Get<ZengyiChangedUI>();
  Ref<Template> seed = Res2::Load<Template>("Village/ZengyiChangedUI.prefab");
  if (!seed) return nullptr;
  Node* node = seed->Copy(layer);
  node->SetName(name);
  auto* label = node->Get<ZengyiChangedUI>();
  label->building = habitat;
  label->Refresh();
  // It stays hidden until the callback finds a difference.
  node->SetActive(false);
  return label;
}

void ZengyiChangedUI::Refresh() {
  if (!building) return Owner().Destroy();
  float depth = building->buildingInfo->GetSize().y;
  Owner().SetPosition(building->Owner().Position() - Vec2{0, depth * 20});
}

// A neighbour that leaves takes its bonus along, a new one brings it; one that is upgraded in place brings
// the difference.
int ZengyiChangedUI::Preview() const {
  Rect zone = building->buildingInfo->GetGridRect();
  // One cell wider on all sides, so that direct neighbours touch it: 4 by 4 cells at 10,10 become
  // 6 by 6 at 9,9.
  zone = {zone.x - 1, zone.y - 1, zone.w + 2, zone.h + 2};
  int preview = building->buildingInfo->influenceRatio;
  for (const Ptr<Node>& node : EditedBuildings()) {
    auto* edited = node->Get<BuildingLogic>();
    const TD_Building& record = *edited->buildingInfo;
    bool touches = Influmybuilding::IsRectTouchRect(edited->GetGridRect(true), zone);
    bool touched = record.mybId >= 0 && Influmybuilding::IsRectTouchRect(record.GetGridRect(), zone);
    Ref<SD_Building> now = record.GetSeed(), before = record.OldBid >= 0 ? record.GetOldSeed() : now;
    // The new place adds and the old one subtracts. With a ratio of 5, a neighbour that stays
    // gives +5 - 5 = 0 and one that leaves gives -5; an upgrade in place from 5 to 8 gives +8 - 5
    // = 3. A negative mybId has no old place, so nothing is subtracted.
    if (touches && now) preview += now->influenceRatio;
    if (touched && before) preview -= before->influenceRatio;
  }
  return preview;
}

void ZengyiChangedUI::Callback_当被编辑建筑位置变化时执行() {
  if (!text || !building) return;
  int now = building->buildingInfo->influenceRatio, preview = Preview();
  Owner().SetActive(preview != now);
  String change = Lng::GetText("Building.增益") + " $0% > $1%";
  text->SetText(Replace(Replace(change, "$0", now), "$1", preview));
  text->colour = preview > now ? Colour{0, 0, 0, 1} : Colour{1, 0, 0, 1};
}

}  // namespace game
