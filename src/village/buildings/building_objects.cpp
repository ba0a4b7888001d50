// Making buildings, and what is measured on them.
#include <algorithm>

#include "core/main_data.h"
#include "data/seeds/building_type.h"
#include "data/seeds/buildings.h"
#include "engine/draw/image.h"
#include "engine/template/template.h"
#include "res/res2.h"
#include "village/buildings/building_logic.h"
#include "village/buildings/farm.h"
#include "village/buildings/function_building.h"
#include "village/buildings/habitat.h"
#include "village/buildings/obstacle.h"
#include "village/buildings/ornament.h"
#include "village/effects/feedback.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

// Picks the component type for a kind of building. A kind without a case of its own gets plain
// BuildingLogic, whose skin and detail hooks do nothing.
const Type& LogicOf(int kind) {
  switch (kind) {
    case Building_Type_障碍物:
      return TypeOf<BuildingLogic_Obstacle>();
    case Building_Type_巢穴:
      return TypeOf<BuildingLogic_Habitat>();
    case Building_Type_功能建筑:
      return TypeOf<BuildingLogic_Admin>();
    case Building_Type_农田:
      return TypeOf<BuildingLogic_Farm>();
    case Building_Type_装饰物:
      return TypeOf<BuildingLogic_Ornament>();
    default:
      return TypeOf<BuildingLogic>();
  }
}

// Pictures stand on the lowest corner of the ground.
void PlaceContent(Node* building, Vec2 size) {
  // Only the parts below "content" are moved, not "content" itself. Ground of 3 by 2 cells puts
  // them at (20, -100), ground of 2 by 2 at (0, -80).
  Node* content = building->Find("content");
  if (!content) return;
  for (Node* part : content->Children()) part->SetPosition({(size.x - size.y) * 20, -(size.x + size.y) * 20});
}

}  // namespace

// A prefab named after the skin alone serves all levels and wins over the others. Without it the
// skin level is appended, so level 3 loads the path ending in "_3.prefab". If nothing loads, an
// empty node under the parent takes its place.
Node* BuildingLogic::CreateModel(const TD_Building& build, Node* parent) {
  Ref<SD_Building> seed = build.GetSeed();
  std::string path = Concat("Village/Building/", seed ? seed->bSkinId : String("unknown"));
  bool hasOne = HasResource(path + ".prefab");
  Ref<Template> skin =
      Res2::Load<Template>(hasOne ? path + ".prefab" : Concat(path, "_", build.GetSkinLevel(), ".prefab"));
  return skin ? skin->Copy(parent) : Node::Make("", parent);  // a building without a picture still counts
}

Node* BuildingLogic::CreateSkin3D(const Ref<TD_Building>& buildingInfo, bool allowCollider) {
  Node* node = CreateModel(*buildingInfo, FarmWorldView::instance->trsBuildingRoot.Get());
  node->SetName(Concat(buildingInfo->mybId));
  Vec2 place = buildingInfo->GetGPos();
  node->SetPosition(FarmWorldView::GridToWorld(int(place.x), int(place.y)));
  PlaceContent(node, buildingInfo->GetSize());
  // CreateSkin has to come last: an override such as the field's reads the record that
  // AddBuildingLogic has just stored.
  AddBuildingLogic(node, buildingInfo)->CreateSkin(allowCollider);
  return node;
}

BuildingLogic* BuildingLogic::AddBuildingLogic(Node* node, const Ref<TD_Building>& buildingInfo) {
  Ref<SD_Building> seed = buildingInfo->GetSeed();
  // The cast holds only as long as LogicOf returns BuildingLogic or types derived from it. A
  // record without a seed is looked up as kind 0.
  auto* logic = static_cast<BuildingLogic*>(node->AddComponent(LogicOf(seed ? seed->bType : 0)));
  logic->buildingInfo = buildingInfo;
  return logic;
}

void BuildingLogic::BuildingGoDie(Node* trs) {
  Node* copy = trs->Copy(FarmWorldView::instance->trsEffect.Get());
  copy->SetWorldPosition(trs->WorldPosition());
  // The copy would otherwise carry a second live logic for the same building while it fades. The
  // original node is left as it is, for the caller to remove.
  if (auto* logic = copy->Get<BuildingLogic>()) logic->DestroyNow();
  copy->Add<Effect_BuildingGoDie>();
}

// On its own ground: a tap above it may belong to whatever stands behind.
Node* BuildingLogic::Get教学点击块() {
  // The node is made on the first call and found by this name afterwards, but its size and place
  // are set again each time.
  constexpr const char* kName = "guideClickRect";
  Node* area = Owner().Find(kName);
  if (!area) area = Node::Make(kName, &Owner());
  Vec2 size = buildingInfo->GetSize();
  // A single cell is widened to the area of 2 by 2, 80 by 40, but sits at -20 instead of -40.
  // Ground of 3 by 2 gives 120 by 40 at -40.
  bool isSmall = size == Vec2{1, 1};
  if (isSmall) size = {2, 2};
  area->SetSize({size.x * 40, size.y * 20});
  area->SetPosition({0, isSmall ? -20 : -size.y * 20});
  return area;
}

// Starts from the ground and stretches to take in each picture of the skin, so the result is at
// least the ground itself. Calling it also creates the guide's node if there is none yet.
Rect BuildingLogic::GetSeenRect() {
  Rect ground = Get教学点击块()->WorldRect();
  Vec2 low{ground.x, ground.y}, high{ground.Right(), ground.Top()};
  if (Node* skin = trsSkin()) {
    for (Image* image : skin->GetAllBelow<Image>()) {
      Rect seen = image->Owner().WorldRect();
      low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
      high = {std::max(high.x, seen.Right()), std::max(high.y, seen.Top())};
    }
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect BuildingLogic::GetGridRect(bool 以实际位置为准) const {
  // True measures where the node stands now, false takes the cell stored in the record. The size
  // comes from the record either way.
  Vec2 cell = 以实际位置为准 ? FarmWorldView::instance->WorldCenterToGridEx(Owner().WorldPosition())
                             : buildingInfo->GetGPos();
  Vec2 size = buildingInfo->GetSize();
  return {cell.x, cell.y, size.x, size.y};
}

// A little inside its edges: most pictures are empty there.
bool BuildingLogic::IsPictureAt(Vec2 world) const {
  Node* skin = trsSkin();
  if (!skin) return false;
  for (Image* image : skin->GetAllBelow<Image>()) {
    Rect area = image->Owner().WorldRect();
    // Cuts a fifth off the left and right and 15 percent off the top, but nothing off the bottom.
    // A picture of 100 by 200 at the origin answers from 20 to 80 across and from 0 to 170 up.
    Rect inside{area.x + area.w * 0.2f, area.y, area.w * 0.6f, area.h * 0.85f};
    if (inside.Contains(world)) return true;
  }
  return false;
}

}  // namespace game
