// The steps of the guide's lessons. Each leads the player through one thing on the real screens: all is
// covered but for the control to touch next, until the game has come to the expected state.
//
// A step is a list of states. A state does something when it begins, then points at a control in every fixed
// step (so that the hole follows what moves, and waits for what is not there yet), until one of its exits is
// open; the first one counts.
//
//   return New<GuideTaskAction>(GuideStates{
//       {0, "打开商城", {}, At("MenuView/建筑"), {{Shown("ShopUI"), 1}}},
//       {1, "关闭", {}, At("ShopUI/关"), {{Gone("ShopUI"), kEnd}}},
//   });
//
// A control that does not come within three seconds sets the player free until it does.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "guide/guide_mask.h"
#include "tasks/actions/action.h"

namespace game {

class GuideTaskAction_Form;
using GuideWork = std::function<void(GuideTaskAction_Form& form)>;
using GuideTest = std::function<bool(GuideTaskAction_Form& form)>;

constexpr int kEnd = -2;  // the step is over

struct GuideExit {
  GuideTest when;
  int next;
};
struct GuideState {
  int number;
  const char* name;
  GuideWork enter, point;
  std::vector<GuideExit> exits;
};
using GuideStates = std::vector<GuideState>;

class GuideTaskAction : public TaskAction {
 public:
  explicit GuideTaskAction(GuideStates all, int first = 0) : states(std::move(all)), start(first) {}
  ActionType Type() const override { return ActionType::Guide; }

 protected:
  void Action(const Callback& callBack_done) override;

 private:
  const GuideStates states;
  const int start;
};

// Lies on the mask while its step runs.
class GuideTaskAction_Form : public Component {
  TYPE(GuideTaskAction_Form, Component)
  static void Show(const GuideStates& states, int start, TaskAction::Callback callBack_done);

  int timer = 0;       // fixed steps in the present state
  int64_t noted = 0;   // what a state remembers for its exits
  void Go(int state);  // with the next fixed step; kEnd ends the step at once
  void Point(Node* control);
  void Point(Node* control, Node* from, Node* to);  // with an arrow
  void SetFree();                                   // the player may touch everything
  void FixedStep() override;

 private:
  const GuideState* Find(int number) const;
  bool HasQuestion();
  GuideMask& Mask() { return *Get<GuideMask>(); }
  GuideStates states;
  TaskAction::Callback callBack_done;
  int curState = 0, nextState = -1;
  int covered = 0;  // fixed steps in which there was nothing to touch
  bool isOver = false;
};

// --- what states are made of ---

// Entries.
GuideWork Focus(int bId);                 // the camera goes to the building; without one the step is over
GuideWork FocusThen(int bId, int state);  // and that state begins when it is there
// Pointing.
GuideWork At(std::string path);
GuideWork AtBuilding(int bId);
GuideWork AtMenu(const char* button);  // of the building's open menu
GuideWork Everywhere();
// Exits.
GuideTest Shown(std::string path);
GuideTest Gone(std::string path);
GuideTest Always();
GuideTest Opening(bool closesPanels = true);  // a moment for old panels to leave
GuideTest MenuOf(int bId);                    // the menu of that building is open
GuideTest OtherMenu(int bId);                 // that of another one
GuideTest MenuOpen();
GuideTest VillageShown();
// The state that asks for a tap on the building; another building's menu leads back.
GuideState ChooseBuilding(int number, int bId, int next, int back = 0);

// Dragging a row of a list to a place: first the row is open to the finger, then, while it is dragged, the
// area that takes it. The two states have the numbers `number` and `number` + 1.
struct GuideDrag {
  std::function<Node*()> row, place, area;
  GuideTest isDone;
};
void AddDrag(GuideStates& states, int number, const GuideDrag& drag, int next);
std::function<Node*()> FirstRow(std::string list);
std::function<Node*()> Control(std::string path);

}  // namespace game
