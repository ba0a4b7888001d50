#include "guide/step.h"

#include <algorithm>

#include "data/player/building_manager.h"
#include "engine/widgets/button.h"
#include "guide/task_util.h"
#include "ui/lists/list_view_item.h"
#include "ui/widgets/dragable.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {

REGISTER(GuideTaskAction_Form, "GuideTaskAction_Form")

void GuideTaskAction::Action(const Callback& callBack_done) {
  GuideTaskAction_Form::Show(states, start, callBack_done);
}

// --- the walk from state to state ---

void GuideTaskAction_Form::Show(const GuideStates& states, int start, TaskAction::Callback callBack_done) {
  auto* form = GuideMask::Show()->Owner().Add<GuideTaskAction_Form>();
  form->states = states;
  form->callBack_done = std::move(callBack_done);
  form->nextState = start;
  FarmWorldView::RemovedAllHeadIcon();  // nothing may hide the buildings
}

const GuideState* GuideTaskAction_Form::Find(int number) const {
  auto found =
      std::find_if(states.begin(), states.end(), [=](auto& state) { return state.number == number; });
  return found == states.end() ? nullptr : &*found;
}

void GuideTaskAction_Form::Go(int state) {
  if (isOver) return;
  nextState = state;
  if (state != kEnd) return;
  isOver = true;
  if (FarmWorldView::instance) FarmWorldView::CreateAllHeadIcon();
  auto done = std::move(callBack_done);
  Owner().Destroy();
  if (done) done();
}

void GuideTaskAction_Form::FixedStep() {
  constexpr int kPatience = 150;
  if (isOver) return;
  if (nextState >= 0) {
    curState = std::exchange(nextState, -1);
    timer = 0;
    if (const GuideState& state = *Find(curState); state.enter) state.enter(*this);
  }
  const GuideState& state = *Find(curState);
  for (const GuideExit& exit : state.exits) {
    if (nextState != -1 || isOver) break;
    if (exit.when(*this)) Go(exit.next);
  }
  if (nextState == -1 && state.point) state.point(*this);
  if (isOver) return;
  ++timer;
  if (Mask().hole) covered = 0;
  if (++covered > kPatience || HasQuestion()) Mask().Clear();
}

// Whatever the game asks can be answered.
bool GuideTaskAction_Form::HasQuestion() {
  Node* question = TaskUtil::GetUIRectTransform("MessageBox");
  return question && !(Mask().hole && Mask().hole->IsBelow(question));
}

void GuideTaskAction_Form::Point(Node* control) {
  Mask().SetHole(control);
}
void GuideTaskAction_Form::Point(Node* control, Node* from, Node* to) {
  Mask().SetHole(control, from, to);
}
void GuideTaskAction_Form::SetFree() {
  Mask().Clear();
}

// --- entries ---

GuideWork FocusThen(int bId, int state) {
  return [=](GuideTaskAction_Form& form) {
    Ref<TD_Building> building = BuildingManager::GetGDBuildingFirstByBid(bId);
    if (!building || !TaskUtil::IsVillageShown()) return form.Go(building ? state : kEnd);
    Vec2 place = building->GetGPos();
    FarmWorldView::instance->CameraSetCenter(int(place.x), int(place.y), [form = Ptr(&form), state] {
      if (form && state >= 0) form->Go(state);
    });
  };
}
GuideWork Focus(int bId) {
  return FocusThen(bId, -1);
}

// --- pointing ---

GuideWork At(std::string path) {
  return [=](GuideTaskAction_Form& form) {
    Node* control = TaskUtil::GetUIRectTransform(path);
    form.Point(control && control->IsActive() ? control : nullptr);
  };
}
GuideWork AtBuilding(int bId) {
  return [=](GuideTaskAction_Form& form) {
    int mybId = BuildingManager::GetmybIdBuildingFirstByBid(bId);
    form.Point(TaskUtil::IsVillageShown() ? TaskUtil::GetBuildingRectByMybId(mybId) : nullptr);
  };
}
GuideWork AtMenu(const char* button) {
  return [=](GuideTaskAction_Form& form) {
    form.Point(PopMenu::instance ? PopMenu::instance->trsButtonGroup->Find(button) : nullptr);
  };
}
GuideWork Everywhere() {
  return [](GuideTaskAction_Form& form) { form.SetFree(); };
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
    if (form.timer < kMoment) return false;
    if (closesPanels) TaskUtil::RemoveDistrustUI();
    return true;
  };
}

// A menu stays open while the guide points at it.
GuideTest MenuOpen() {
  return [](GuideTaskAction_Form&) {
    if (PopMenu::instance) PopMenu::instance->closeWhenSpaceClicked = false;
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
  return [=](GuideTaskAction_Form& form) { return MenuOpen()(form) && !MenuOf(bId)(form); };
}

GuideState ChooseBuilding(int number, int bId, int next, int back) {
  return {number, "选中建筑", {}, AtBuilding(bId), {{MenuOf(bId), next}, {OtherMenu(bId), back}}};
}

// --- drags ---

std::function<Node*()> Control(std::string path) {
  return [=] { return TaskUtil::GetUIRectTransform(path); };
}
std::function<Node*()> FirstRow(std::string list) {
  return [=]() -> Node* {
    Node* node = TaskUtil::GetUIRectTransform(list);
    auto* row = node ? node->GetBelow<ListViewItem>() : nullptr;
    return row ? &row->Owner() : nullptr;
  };
}

void AddDrag(GuideStates& states, int number, const GuideDrag& drag, int next) {
  auto isDragged = [=] {
    Node* row = drag.row();
    auto* dragable = row ? row->Get<DragableUI>() : nullptr;
    return dragable && dragable->IsDraging();
  };
  auto atRow = [=](GuideTaskAction_Form& form) {
    Node* row = drag.row();
    if (auto* button = row ? row->Get<Button>() : nullptr) button->SetEnabled(false);  // it is not for a tap
    form.Point(row, row, drag.place());
  };
  states.push_back({number,
                    "拖动",
                    {},
                    atRow,
                    {{drag.isDone, next}, {[=](GuideTaskAction_Form&) { return isDragged(); }, number + 1}}});
  states.push_back({number + 1,
                    "放入框中",
                    {},
                    [=](GuideTaskAction_Form& form) { form.Point(drag.area()); },
                    {{drag.isDone, next}, {[=](GuideTaskAction_Form&) { return !isDragged(); }, number}}});
}

}  // namespace game
