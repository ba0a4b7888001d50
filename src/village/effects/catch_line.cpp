/*
 * Copies a marker prefab into each building of a list and colours the copies together. The marks
 * are children of the buildings, not of this component, so it has to destroy them itself and may
 * find some already gone.
 */
#include "village/effects/catch_line.h"

#include "engine/template/template.h"
#include "res/res2.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(Effect_CatchLine, "Effect_CatchLine")

Effect_CatchLine* Effect_CatchLine::Show(const std::vector<Ptr<Node>>& buildings) {
  auto* line = FarmWorldView::instance->trsEffect->Add<Effect_CatchLine>();
  Ref<Template> seed = Res2::Load<Template>("Village/Building/CursorCatchLine.prefab");
  for (const Ptr<Node>& building : buildings) {
    auto* logic = building ? building->Get<BuildingLogic>() : nullptr;
    Node* mark = logic && seed ? seed->Copy(building.Get()) : nullptr;
    if (!mark) continue;
    Vec2 size = logic->buildingInfo->GetSize();
    // A building of size 2 by 2 gets a scale of 0.52 and a height of 1.6.
    mark->SetScale(0.26f * size.x);
    mark->SetPosition({0, 0.8f * size.y});
    for (Node* arrow : mark->Child(0)->Children()) arrow->SetActive(false);
    line->marks_.push_back(mark);
  }
  return line;
}

void Effect_CatchLine::Set显示底板(bool shown) {
  _显示底板 = shown;
  for (const Ptr<Node>& mark : marks_) {
    if (mark) mark->Child(0)->Get<Image>()->SetEnabled(shown);
  }
}

void Effect_CatchLine::SetColor(Colour newColor) {
  // With the plate the colour's own alpha is replaced, so the plate should be set before the
  // colour.
  if (_显示底板) newColor.a = 0.5f;
  for (const Ptr<Node>& mark : marks_) {
    if (!mark) continue;
    for (Graphic* graphic : mark->GetAllBelow<Graphic>()) graphic->colour = newColor;
  }
}

void Effect_CatchLine::Destroyed() {
  for (const Ptr<Node>& mark : marks_) {
    if (mark) mark->Destroy();
  }
}

}  // namespace game
