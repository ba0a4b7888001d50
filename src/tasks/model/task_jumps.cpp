// From a task to the screen where its next condition can be met.
#include "battle/choose_formation.h"
#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "hud/menu_view.h"
#include "pets/screen/pet_screen.h"
#include "res/res2.h"
#include "tasks/conditions/dungeons.h"
#include "tasks/model/task.h"
#include "ui/panels/full_window.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using Kind = TaskCondition::ConditionType;

// One row says how to reach the place for one kind of condition, and which feature has to be open
// for it.
struct Jump {
  Kind kind;
  const char* screen;             // none: the condition itself knows the way
  const char* feature = nullptr;  // that must be open
};
// A kind without a row has no way at all. A row without a screen needs a branch of its own in Go,
// or the jump does nothing.
const Jump kJumps[] = {
    {Kind::Build, nullptr},
    {Kind::Dungeon, nullptr, Enable::ID_黑暗传送门},
    {Kind::Monster, nullptr, Enable::ID_黑暗传送门},
    {Kind::GiftStuff, nullptr, Enable::ID_黑暗传送门},
    {Kind::Formation, nullptr, Enable::ID_布阵},
    {Kind::Friend, "AddFriendBox"},
    {Kind::Gem, "FindGem", Enable::ID_寻宝},
    {Kind::GemQuality, "FindGem", Enable::ID_寻宝},
    {Kind::Pet, "PetInfo"},
    {Kind::PetFamily, "SubScreen_Map"},
    {Kind::Radar, "SubScreen_Map"},
    {Kind::PetGift, "PetInfo", Enable::ID_天赋},
    {Kind::PetGiftColor, "PetInfo", Enable::ID_天赋},
    {Kind::Rename, "ChangeNameSex"},
    {Kind::UserLevel, "DunWorldMapUI"},
    {Kind::Resex, "InputSex"},
    {Kind::SecurityCode, "SetSecurityCodeForm"},
    {Kind::NewGuild, "GuildList"},
};

// None when there is no way, or it is still closed.
const Jump* JumpOf(const TaskCondition& condition) {
  for (const Jump& jump : kJumps) {
    if (jump.kind != condition.Type()) continue;
    bool isOpen = !jump.feature || MainData::role->Enable()->GetEnableInfoByName(jump.feature)->Enabled();
    // The first row of a kind decides, even when its feature is closed; a second row for the same
    // kind would never be reached. The pointer leads into the constant table, so it stays valid.
    return isOpen ? &jump : nullptr;
  }
  return nullptr;
}

// The order of the branches matters: special cases come before the plain screen name. The dungeon
// map is given the condition itself as its argument, and so must be opened ahead of the general
// case.
void Go(TaskCondition& condition, const Jump& jump) {
  if (auto* build = dynamic_cast<TaskCondition_Build*>(&condition)) {
    build->AutoGoto();
  } else if (dynamic_cast<ITaskCondition_Dungeon*>(&condition)) {
    OpenScreen("DunWorldMapUI", Argument(&condition));
  } else if (jump.kind == Kind::Formation) {
    // The formation screen needs a scene type, which a screen name alone can't carry.
    ChooseFormation(GD_Role::SceneType::副本场景, {});
  } else if (jump.kind == Kind::PetGift || jump.kind == Kind::PetGiftColor) {
    // Both kinds have "PetInfo" in the table, but must get here first to open on the page 天赋; the
    // last branch would open the window without naming a page.
    PetInfo::ShowAsync(nullptr, nullptr, PetInfo::PageType::天赋);
  } else if (jump.screen) {
    OpenScreen(jump.screen);
  }
}

}  // namespace

bool Task::CanAutoGoto() const {
  // Uses the same test as AutoGoto, so true means that at least one open condition has an open
  // way. With no conditions it is false.
  return std::any_of(finishConditions.begin(), finishConditions.end(),
                     [](const auto& each) { return !each->IsDone() && JumpOf(*each); });
}

void Task::AutoGoto() const {
  for (const Ref<TaskCondition>& each : finishConditions) {
    const Jump* jump = each->IsDone() ? nullptr : JumpOf(*each);
    if (jump) Go(*each, *jump);
  }
}

// Takes one step for each call: back to the village, then to its menu, and only then to the
// building. Each early return ends the call, so the player may have to ask again.
void TaskCondition_Build::AutoGoto() const {
  FarmWorldView* village = FarmWorldView::instance.Get();
  if (!village || !village->IsActive()) return FullWindowManager::Instence()->Back();
  auto* menu = As<MenuView>(village->menuView.Get());
  if (!menu || !menu->IsActive()) return void(Res2::LoadLevel("Scenes/Village.scene"));
  int count = 0;
  const TD_Building* small = nullptr;
  for (auto [id, building] : MainData::role->MyBuildings_EX()) {
    if (amount.kind != kAnyKind && building->bId != amount.kind) continue;
    // Every building of the wanted kind counts, whatever its level. For two of level 3, owning
    // levels 5 and 2 gives a count of 2 and moves the camera to the second; owning only the 5
    // opens the building list instead.
    ++count;
    if (!small && building->bLevel < amount.level) small = building.Get();
  }
  if (count < tagetCount) return menu->ShowBuildingListForm(amount.kind);
  if (small) village->CameraSetCenter(int(small->GetGPos().x), int(small->GetGPos().y));
}

}  // namespace game
