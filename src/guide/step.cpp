/*
 * Walks the player through a guide step as a table of numbered states, each with optional work on
 * entry, something to point at and exits to other states. Show puts a form on the mask; its
 * FixedStep enters the pending state, tries the exits, points, and then counts how long the player
 * has been stuck. Frame counts the tries, and after three without progress the mask lets the
 * player go. A walk ends through Go(kEnd), which calls back, or through the mask's removal, where
 * Destroyed calls back or puts the task off. The free functions build the closures that fill the
 * tables.
 */
#include "guide/step.h"

#include <algorithm>
#include <cmath>

#include "core/calendar.h"
#include "core/main_data.h"
#include "data/player/building.h"
#include "data/player/building_manager.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "dungeons/formation/cells.h"
#include "engine/input/drag_start.h"
#include "engine/input/input.h"
#include "engine/tree/stage.h"
#include "guide/task_util.h"
#include "pets/breeding/parents.h"
#include "pets/gear/gem_rows.h"
#include "ui/lists/list_view_item.h"
#include "ui/widgets/dragable.h"
#include "village/buildings/building_logic.h"
#include "village/forms/habitat_options.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(GuideTaskAction_Form, "GuideTaskAction_Form")

void GuideTaskAction::Action(const Callback& callBack_done) {
  GuideTaskAction_Form::Show(*this, callBack_done);
}

bool GuideTaskAction::IsReady(int waited) const {
  // A missing test counts as passed. isReady must hold however long the step has waited, while
  // canFollow is overruled after two minutes.
  constexpr int kPatience = 2 * kMinute;
  return (!isReady || isReady()) && (waited > kPatience || !canFollow || canFollow());
}

void GuideTaskAction::GiveWay() {
  // A mask that is covering stays. Removing one that isn't ends the walk through Destroyed, not
  // through Go.
  if (mask && !mask->Get<GuideMask>()->IsCovering()) mask->DestroyNow();
}

// --- the walk from state to state ---

void GuideTaskAction_Form::Show(GuideTaskAction& action, TaskAction::Callback callBack_done) {
  // Form and mask share one node, so destroying the form's owner removes both. The first state is
  // only made pending here; FixedStep enters it.
  auto* form = GuideMask::Show()->Owner().Add<GuideTaskAction_Form>();
  action.mask = &form->Owner();
  form->action = &action;
  form->callBack_done = std::move(callBack_done);
  form->nextState = action.start;
  FarmWorldView::RemovedAllHeadIcon();  // nothing may hide the buildings
}

// The number must be in the table, because the search result is used unchecked. kEnd never gets
// this far: Go ends the walk instead.
const GuideState& GuideTaskAction_Form::Find(int number) const {
  return *std::find_if(action->states.begin(), action->states.end(),
                       [=](auto& state) { return state.number == number; });
}

void GuideTaskAction_Form::Go(int state) {
  if (isOver) return;
  // An ordinary state is only noted and is entered at the next FixedStep, so entries and exits can
  // call this freely.
  nextState = state;
  if (state != kEnd) return;
  // Set first, so that a second call returns at once and Destroyed doesn't report the end again.
  isOver = true;
  if (FarmWorldView::instance) FarmWorldView::CreateAllHeadIcon();
  // Moved out of the form before the form is destroyed. It is called last, since it may start
  // whatever comes next.
  auto done = std::move(callBack_done);
  Owner().Destroy();
  if (done) done();
}

// Going back to an earlier state is no progress; repeating the present one is: another meal, another try.
void GuideTaskAction_Form::Enter(int number) {
  // Compares with curState before that changes. In the walk 3, 4, 3, 3 the third entry keeps the
  // count of tries and the fourth clears it.
  if (been.insert(number).second || number == curState) GetAhead();
  curState = number;
  // Opening relies on timer counting from the entry into the present state.
  timer = missed = 0;
  if (const GuideState& state = Find(number); state.enter) state.enter(*this);
}

// After progress another round begins, in which every state counts as new.
void GuideTaskAction_Form::FollowProgress() {
  // The new value is kept even when it is lower, so a fall from 2 to 1 and a rise back to 2 counts
  // as progress.
  int before = std::exchange(progress, action->progress ? action->progress() : 0);
  if (progress <= before) return;
  been.clear();
  GetAhead();
}

void GuideTaskAction_Form::GetAhead() {
  tries = 0;
  pressedAt.reset();
  isAhead = true;
}

// A player who was let go stays free until there is something to touch.
void GuideTaskAction_Form::CoverAgain() {
  // The flag is used up only when there is a hole; without one it waits for a later step.
  if (GetMask().hole && std::exchange(isAhead, false)) GetMask().SetBlocksRaycasts(true);
}

// Brings what stands there to the middle between the main screen's buttons, however tall it is, with the ring
// on its ground above them.
static void ShowCell(Vec2 cell) {
  // The height above kMiddle is turned into rows of 40, and both coordinates move by that many. A
  // middle at 65 is 80 above -15, which gives 2 rows, so cell (10, 12) centres on (8, 10). Without
  // a building the cell itself is centred.
  constexpr float kRow = 40, kMiddle = -15;  // before the camera comes near
  FarmWorldView& village = *FarmWorldView::instance;
  BuildingLogic* building = village.getBuildingItembyGpos(int(cell.x), int(cell.y), false);
  float height = 0;
  if (building) {
    Vec2 ring = building->Get教学点击块()->WorldRect().Centre();
    Vec2 middle = Lerp(building->GetSeenRect().Centre(), ring, 0.5f);
    height = building->Owner().ToLocal(middle).y - kMiddle;
  }
  int rows = int(std::round(height / kRow));
  village.CameraSetCenter(int(cell.x) - rows, int(cell.y) - rows);
}

void GuideTaskAction_Form::FixedStep() {
  if (isOver) return;
  // While a screen is coming or going, it isn't clear yet where the step begins.
  if (curState == -1 && TaskUtil::GetUIActive("CameraFadeUI")) return Wait();
  FollowProgress();
  // nextState is emptied before the entry work runs, so a Go from within that work isn't lost.
  if (nextState >= 0) Enter(std::exchange(nextState, -1));
  // A request waits until the village is shown and is then used up, so the camera isn't forced
  // back at every step.
  if (toSee && TaskUtil::IsVillageShown()) ShowCell(*std::exchange(toSee, {}));
  const GuideState& state = Find(curState);
  for (const GuideExit& exit : state.exits) {
    // Stops at the first exit taken, and skips them all if the entry work has already chosen a
    // state or ended the walk.
    if (nextState != -1 || isOver) break;
    if (exit.when(*this)) Go(exit.next);
  }
  // Cleared before pointing, so a miss counts for this step alone. A step that changes state does
  // no pointing and so isn't missing.
  isMissing = false;
  if (nextState == -1 && state.point) state.point(*this);
  if (isOver) return;
  CoverAgain();
  ++timer;
  KeepInReach();
  Wait();
}

// Another building's icon would take the taps, and the player may have moved the island while he was free.
void GuideTaskAction_Form::KeepInReach() {
  constexpr int kMoment = 30;  // the camera may be on its way
  Node* hole = GetMask().hole.Get();
  // For a free player this is null, so the camera is left alone and the count starts over.
  auto* building = hole && !IsFree() ? hole->GetAbove<BuildingLogic>() : nullptr;
  if (building) FarmWorldView::RemovedAllHeadIcon();
  // While the pointer is held the player may be moving the island, so that doesn't count as lost.
  // The camera returns after more than 30 lost steps in a row.
  bool isLost = building && !Input::IsPointerHeld() && !GetMask().IsHoleOnScreen();
  lost = isLost ? lost + 1 : 0;
  if (lost <= kMoment) return;
  lost = 0;
  LookAt(building->buildingInfo->GetGPos());
}

void GuideTaskAction_Form::Wait() {
  constexpr int kPatience = 150, kTries = 3, kMinuteOfSteps = int(kMinute / Clock::kFixedStep);
  if (GetMask().hole) covered = 0;
  // With no hole for more than 150 steps the mask is cleared, so the player isn't shut out by a
  // control that doesn't appear. A question clears it at once.
  if (++covered > kPatience || HasQuestion()) GetMask().Clear();
  // Leaves tries, sinceTry and missed as they are, so a slow answer doesn't use up the player's
  // time.
  if (TaskUtil::GetUIActive("WaittingUI")) return;  // the answer is on its way
  bool isLetGo = tries >= kTries;
  // Waits for the release, so that a press under way doesn't change its meaning halfway.
  if (isLetGo && !Input::IsPointerHeld()) {
    GetMask().SetBlocksRaycasts(false);
    BanClicks(nullptr);
  }
  // Runs only once the player is let go, and Try sets it back. After a minute without a try, the
  // form is destroyed.
  sinceTry = isLetGo ? sinceTry + 1 : 0;
  missed = isMissing ? missed + 1 : 0;
  if (missed > kPatience || sinceTry > kMinuteOfSteps) Owner().Destroy();
}

// A tap on a building that is ready within seconds isn't in vain. After a clock was set back it may take
// hours; then it is.
static bool IsSoonReady(const Node& hole) {
  constexpr int kSoon = 15;
  auto* building = hole.GetAbove<BuildingLogic>();
  if (!building || building->buildingInfo->IsConfirm()) return false;
  int left = building->buildingInfo->finishDate - MainData::ServerTimeInt();
  // Busy counts whatever the time left. Otherwise 10 seconds left is soon, while 20 isn't, and
  // neither is a date already past.
  return building->buildingInfo->IsBusy() || (left > 0 && left <= kSoon);
}

// Only a tap is a try, and where the control is to be dragged, each press.
void GuideTaskAction_Form::Frame() {
  // Moves the origin to the middle of the screen: at a width of 1000, x = 600 becomes 100.
  Vec2 at = Input::MousePosition() - Stage::ScreenSize() * 0.5f;
  if (Input::PointerWentDown()) {
    bool isMet = GetMask().hole && GetMask().HoleArea().Contains(at) && GetMask().IsHoleMet(at, false);
    pressedAt = isMet ? std::optional(at) : std::nullopt;
    // Try also clears pressedAt, so the release of this press isn't counted a second time.
    if (isMet && GetMask().arrowStart) Try();
  } else if (Input::PointerWentUp()) {
    std::optional<Vec2> from = std::exchange(pressedAt, {});
    // A release further than kShaking from the press was a drag, not a tap.
    if (from && (at - *from).Length() <= kShaking) Try();
  }
}

void GuideTaskAction_Form::Try() {
  pressedAt.reset();
  // Even a tap that isn't counted shows that the player is still there, so the minute starts
  // again.
  sinceTry = 0;
  Node* hole = GetMask().hole.Get();
  if (!hole || !IsSoonReady(*hole)) ++tries;
}

// Cleans up after every kind of end: rows take clicks again, the menu may close, and removed is
// called. Only a walk that Go didn't finish continues past the isOver check, and then the callback
// or the task manager hears of it.
void GuideTaskAction_Form::Destroyed() {
  BanClicks(nullptr);
  if (PopMenu::instance) PopMenu::instance->isHeldOpen = false;
  if (action->removed) action->removed();
  if (isOver || !MainData::role) return;
  isOver = true;
  if (FarmWorldView::instance) FarmWorldView::CreateAllHeadIcon();
  action->endsWithMask ? callBack_done() : MainData::role->TaskManager()->PutOff(IsFree());
}

// The player must be able to answer whatever the game asks.
bool GuideTaskAction_Form::HasQuestion() const {
  Node* question = TaskUtil::GetUIRectTransform("MessageBox");
  // If the guide points at something within the box itself, the mask can stay, since the player
  // can answer through the hole.
  return question && !(GetMask().hole && GetMask().hole->IsBelow(question));
}

void GuideTaskAction_Form::Point(Node* control) {
  GetMask().SetHole(control);
}
void GuideTaskAction_Form::Point(Node* control, Node* from, Node* to) {
  GetMask().SetHole(control, from, to);
}
void GuideTaskAction_Form::LookAt(Vec2 cell) {
  // Only a request; FixedStep moves the camera once the village is shown.
  toSee = cell;
}
void GuideTaskAction_Form::SetFree() {
  GetMask().Clear();
}

// --- entries ---

GuideWork Focus(int bId) {
  return [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> building = BuildingManager::GetOwnFirstByBid(bId);
    // Without such a building there is nothing to teach, so the walk ends.
    if (!building) return form.Go(kEnd);
    if (OtherMenu(bId)(form)) PopMenu::Hide(false);
    form.LookAt(building->GetGPos());
  };
}

// --- pointing ---

GuideWork In(GuideTest screen, std::function<Node*()> control) {
  return [=](GuideTaskAction_Form& form) {
    bool isShown = screen(form);
    if (!isShown) form.Miss();
    // Pointing at null when the screen is missing keeps the hole from staying on an old control.
    form.Point(isShown ? control() : nullptr);
  };
}
GuideWork At(std::string path) {
  // The screen is the part before the first slash, so "Tech/升级" needs "Tech" to be shown. A path
  // without a slash is its own screen.
  return At(path, Shown(path.substr(0, path.find('/'))));
}
GuideWork At(std::string path, GuideTest screen) {
  return In(std::move(screen), [=]() -> Node* {
    Node* control = TaskUtil::GetUIRectTransform(path);
    // A hidden control gives no hole but isn't a miss, because its screen is up.
    return control && control->IsActive() ? control : nullptr;
  });
}
GuideWork AtBuilding(int bId) {
  return In(VillageShown(), [=] {
    return TaskUtil::GetBuildingRectByMybId(BuildingManager::GetmybIdBuildingFirstByBid(bId));
  });
}
GuideWork AtMenu(const char* button) {
  return In(Shown("PopMenu"),
            [=] { return PopMenu::instance ? PopMenu::instance->trsButtonGroup->Find(button) : nullptr; });
}
GuideWork Everywhere() {
  // Reports no miss, so a state with this can last as long as the player needs.
  return [](GuideTaskAction_Form& form) { form.SetFree(); };
}
GuideWork Everywhere(std::string screen) {
  return [=](GuideTaskAction_Form& form) {
    // Unlike the version without a screen, this lets the walk give up when the screen stays away.
    if (!TaskUtil::GetUIActive(screen)) form.Miss();
    form.SetFree();
  };
}

// --- exits ---

GuideTest Shown(std::string path) {
  return [=](GuideTaskAction_Form&) { return TaskUtil::GetUIActive(path); };
}
GuideTest Gone(std::string path) {
  return [=](GuideTaskAction_Form&) { return !TaskUtil::GetUIActive(path); };
}
GuideTest Always() {
  return [](GuideTaskAction_Form&) { return true; };
}
GuideTest VillageShown() {
  return [](GuideTaskAction_Form&) { return TaskUtil::IsVillageShown(); };
}

GuideTest Opening(bool closesPanels) {
  constexpr int kMoment = 3;
  return [=](GuideTaskAction_Form& form) {
    // The timer goes up at the end of a step, so exits see 0, 1, 2 and then 3: the fourth step is
    // the first that can pass.
    if (form.timer < kMoment) return false;
    return !closesPanels || TaskUtil::RemoveDistrustUI();
  };
}

// A menu stays open while the guide points at it.
GuideTest MenuOpen() {
  return [](GuideTaskAction_Form& form) {
    // A test with a side effect: it holds the menu open while the player is guided and releases it
    // once he is free. Destroyed releases it at the end.
    if (PopMenu::instance) PopMenu::instance->isHeldOpen = !form.IsFree();
    return bool(PopMenu::instance);
  };
}
GuideTest MenuOf(int bId) {
  return [=](GuideTaskAction_Form& form) {
    Node* building = MenuOpen()(form) ? PopMenu::instance->activatedBuilding.Get() : nullptr;
    auto* logic = building ? building->Get<BuildingLogic>() : nullptr;
    return logic && logic->buildingInfo->bId == bId;
  };
}

GuideTest OtherMenu(int bId) {
  // Also true for an open menu that has no building.
  return [=](GuideTaskAction_Form& form) { return MenuOpen()(form) && !MenuOf(bId)(form); };
}

GuideState ChooseBuilding(int number, int bId, int next, int back) {
  // A player who was let go may look at other menus without being sent back.
  GuideTest isWrong = [=](GuideTaskAction_Form& form) { return !form.IsFree() && OtherMenu(bId)(form); };
  return {number, "选中建筑", {}, AtBuilding(bId), {{MenuOf(bId), next}, {isWrong, back}}};
}

// --- drags ---

std::function<Node*()> Control(std::string path) {
  // Unlike At, this returns hidden controls too.
  return [=] { return TaskUtil::GetUIRectTransform(path); };
}
std::function<Node*()> FirstRow(std::string list) {
  return [=]() -> Node* {
    Node* node = TaskUtil::GetUIRectTransform(list);
    auto* row = node ? node->GetBelow<ListViewItem>() : nullptr;
    // Null while the list is missing or empty, so callers must check.
    return row ? &row->Owner() : nullptr;
  };
}

// Each kind of row has its own switch for taps.
static void SetBanClicked(Node& row, bool isBanned) {
  if (auto* idle = row.Get<HabitatNewWaitWorkerListItem>()) idle->BanClicked = isBanned;
  if (auto* parent = row.Get<BreedParentListItem>()) parent->BanClicked = isBanned;
  if (auto* gem = row.Get<GemListItem>()) gem->BanClicked = isBanned;
  if (auto* fighter = row.Get<BuzhenBagListItem>()) fighter->banClicked = isBanned;
}

void GuideTaskAction_Form::BanClicks(Node* row) {
  // Called at every step of a drag, so the same row returns at once. At most one row is banned: a
  // new one frees the one before, and null just frees it.
  if (dragRow == row) return;
  if (dragRow) SetBanClicked(*dragRow, false);
  dragRow = row;
  if (row) SetBanClicked(*row, true);
}

// Uses up two numbers: with 4, state 4 points at the row and state 5 at the area, so the caller's
// next free number is 6.
void AddDrag(GuideStates& states, int number, const GuideDrag& drag, int next) {
  GuideTest isDragged = [=](GuideTaskAction_Form&) {
    Node* row = drag.row();
    auto* dragable = row ? row->Get<DragableUI>() : nullptr;
    return dragable && dragable->IsDraging();
  };
  // Also true when the row is gone, which leads back to the first state for another try.
  GuideTest isAtRest = [=](GuideTaskAction_Form& form) { return !isDragged(form); };
  auto show = [=](GuideTaskAction_Form& form, Node* open) {
    if (!Shown(drag.screen)(form)) form.Miss();
    // Once the player is let go, Wait lifts the ban, and it must not be set again here.
    if (!form.IsFree()) form.BanClicks(drag.row());
    form.Point(open, drag.row(), drag.place());
  };
  auto atRow = [=](GuideTaskAction_Form& form) { show(form, drag.row()); };
  auto atArea = [=](GuideTaskAction_Form& form) { show(form, drag.area()); };
  states.push_back({number, "拖动", {}, atRow, {{drag.isDone, next}, {isDragged, number + 1}}});
  // isDone comes first, because after a successful drop the row is at rest too and the walk would
  // go back.
  states.push_back({number + 1, "放入框中", {}, atArea, {{drag.isDone, next}, {isAtRest, number}}});
}

}  // namespace game
