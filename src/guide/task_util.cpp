/*
 * Resolves slash paths to nodes of the live screen, so that guide steps can ask for a control or
 * test whether it is shown. The first name picks the panel or, failing that, a tagged village
 * node, and each further name is searched below the node found before. Nothing is cached: a lookup
 * walks the tree anew and gives null as soon as a name is missing. The last function clears the
 * way to the village by closing panels.
 */
#include "guide/task_util.h"

#include <algorithm>

#include "core/text/split.h"
#include "engine/draw/groups.h"
#include "engine/tree/stage.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game::TaskUtil {

// Panels lie below the UI's root; what belongs to the village carries a tag.
static Node* FindTagged(const std::vector<Node*>& nodes, std::string_view name) {
  for (Node* node : nodes) {
    // A node that is switched off hides all below it from this search, so a tagged child of it is
    // not found.
    if (!node->IsActiveSelf()) continue;
    if (node->Name() == name && node->Tag() == "GuideTask") return node;
    if (Node* found = FindTagged(node->Children(), name)) return found;
  }
  return nullptr;
}

// Of several panels the uppermost: the last one, unless an earlier one lies above it.
static Node* FindRoot(std::string_view name) {
  Node* top = nullptr;
  for (Node* panel : StaticRoot::Instance()->gameUIRoot()->Children()) {
    if (!panel->IsActive() || panel->IsDoomed() || !(panel->Name() == name)) continue;
    if (!top || Canvas::OrderOf(panel) >= Canvas::OrderOf(top)) top = panel;
  }
  return top ? top : FindTagged(Stage::TopNodes(), name);
}

Node* GetUIRectTransform(std::string_view path) {
  auto names = Split(path, '/');
  Node* node = FindRoot(names[0]);
  for (size_t i = 1; node && i < names.size(); ++i) node = node->FindDeep(names[i]);
  return node;
}

bool GetUIActive(std::string_view path) {
  Node* node = GetUIRectTransform(path);
  return node && node->IsActive();
}

Node* GetBuildingRectByMybId(int mybId) {
  FarmWorldView* village = FarmWorldView::instance.Get();
  BuildingLogic* building = village ? village->getBuildingItembyMybid(mybId) : nullptr;
  return building ? building->Get教学点击块() : nullptr;
}

bool IsVillageShown() {
  return FarmWorldView::IsHomeShown();
}

static bool IsTrusted(const String& panel) {
  constexpr std::string_view kTrustList[] = {"VillageUILoader", "GuideMask", "Dialogue", "CameraFadeUI"};
  return std::find(std::begin(kTrustList), std::end(kTrustList), panel.view()) != std::end(kTrustList);
}

bool RemoveDistrustUI() {
  // False means that nothing was closed and the caller has to ask again later.
  if (GetUIActive("MessageBox") || GetUIActive("WaittingUI")) return false;
  PopMenu::Hide(false);
  // The list is copied, since closing a panel may change the root's own children during the walk.
  std::vector<Node*> panels = StaticRoot::Instance()->gameUIRoot()->Children();
  for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel) {
    if ((*panel)->IsDoomed() || IsTrusted((*panel)->Name())) continue;
    if (FullWindowManager::Instence()->Contains(*panel))
      FullWindowManager::Instence()->CloseImmediately();
    else
      UIManager::RemoveUI(*panel);
  }
  return true;
}

}  // namespace game::TaskUtil
