// Finds what the guide points at. A control is named by a path, "PetInfo/右边/天赋": first a panel that is
// shown, then names anywhere below it.
#pragma once

#include <string_view>
#include <vector>

#include "core/game.h"
#include "core/root/static_root.h"
#include "engine/tree/node.h"

namespace game::TaskUtil {

Node* GetUIRectTransform(std::string_view path);  // none when it is missing; it may be switched off
bool GetUIActive(std::string_view path);          // it is there, with all on the way to it switched on

template <class T>
T* GetUIByNameInChild(std::string_view path) {
  Node* node = GetUIRectTransform(path);
  return node ? node->GetBelow<T>(Node::Which::All) : nullptr;
}

// Finds windows below others, too: what a lesson has changed there is put back when it ends.
template <class T>
std::vector<T*> GetAll() {
  return StaticRoot::Instance()->gameUIRoot()->GetAllBelow<T>(Node::Which::All);
}

Node* GetBuildingRectByMybId(int mybId);  // where a finger meets the building; none when it is not shown
bool IsVillageShown();                    // the player's own
// Closes every panel that could stand between the player and the village; not yet while a question waits.
bool RemoveDistrustUI();

}  // namespace game::TaskUtil
