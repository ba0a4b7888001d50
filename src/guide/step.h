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
// No player is ever locked in, whatever he taps and whatever he lacks:
//   - A control that does not come within three seconds sets the player free until it does.
//   - So does one that was tapped three times without an answer, until the step gets ahead: into another
//     state, or by its `progress`. A player who goes on tapping it keeps the hand. Whoever does something
//     else has a minute until the lesson is put off, too.
//   - When the screen that a state points into is gone, or the mask itself, the lesson is put off: it starts
//     again later (see `TaskManager::PutOff`), and everything else goes on.
// A step that lacks something from the start waits. For what comes to everybody who plays on (gold, stamina,
// levels, time) it waits by its `isReady`. For what a player need not bring about, such as a second monster
// or room in his bag, it waits by its `canFollow`, and only two minutes: other lessons, features and stages
// depend on it. A step whose work is done, or can't be done, ends at once.
#pragma once

#include <functional>
#include <optional>
#include <set>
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
  ActionType Type() const override { return type; }
  bool IsReady(int waited) const override;
  void GiveWay() override;
  const GuideStates states;
  const int start;
  ActionType type = ActionType::Guide;
  std::function<bool()> isReady, canFollow;
  std::function<int()> progress;  // grows with each round of the same states: a level, a caught monster
  std::function<void()> removed;  // when the mask has gone, for whatever reason
  bool endsWithMask = false;      // the step leads away from the village, and the mask may go with it
  Ptr<Node> mask;                 // while it runs

 protected:
  void Action(const Callback& callBack_done) override;
};

// Lies on the mask while its step runs.
class GuideTaskAction_Form : public Component {
  TYPE(GuideTaskAction_Form, Component)
  static void Show(GuideTaskAction& action, TaskAction::Callback callBack_done);

  int timer = 0;       // fixed steps in the present state
  int64_t noted = 0;   // what a state remembers for its exits
  void Go(int state);  // with the next fixed step; kEnd ends the step at once
  void Point(Node* control);
  void Point(Node* control, Node* from, Node* to);              // with an arrow
  void SetFree();                                               // the player may touch everything
  void LookAt(Vec2 cell);                                       // as soon as the village is there
  void BanClicks(Node* row);                                    // it is for a drag; none allows them again
  void Miss() { isMissing = true; }                             // the screen to point into is not there
  bool IsFree() const { return !GetMask().cg->blocksTouches; }  // the player was let go

  void Frame() override;
  void FixedStep() override;
  void Destroyed() override;

 private:
  const GuideState& Find(int number) const;
  void Enter(int number);
  void FollowProgress();
  void GetAhead();
  void CoverAgain();
  void Wait();  // for a control, an answer, a screen
  void KeepInReach();
  void Try();
  bool HasQuestion() const;
  GuideMask& GetMask() const { return *Get<GuideMask>(); }
  Ref<GuideTaskAction> action;
  TaskAction::Callback callBack_done;
  int curState = -1, nextState = -1;
  std::set<int> been;  // the states so far, since the last progress
  int progress = 0;
  int covered = 0;                // fixed steps in which there was nothing to touch
  int missed = 0;                 // and those without the screen
  int lost = 0;                   // those in which the building to touch lay beyond the screen's edge
  std::optional<Vec2> pressedAt;  // the control, by a finger that may still tap it
  int tries = 0;                  // in vain, since the step got ahead
  int sinceTry = 0;               // fixed steps
  bool isAhead = false;           // the control to touch now isn't covered for yet
  bool isMissing = false;
  std::optional<Vec2> toSee;  // a cell
  bool isOver = false;
  Ptr<Node> dragRow;
};

// --- what states are made of ---

// Entries.
// The camera goes to the building, and another one's menu gives way; without a building the step is over.
GuideWork Focus(int bId);
// Pointing. The screen is what the control belongs to.
GuideWork In(GuideTest screen, std::function<Node*()> control);
GuideWork At(std::string path);
GuideWork At(std::string path, GuideTest screen);
GuideWork AtBuilding(int bId);
GuideWork AtMenu(const char* button);  // of the building's open menu
GuideWork Everywhere();
GuideWork Everywhere(std::string screen);  // while it is shown
// Exits.
GuideTest Shown(std::string path);
GuideTest Gone(std::string path);
GuideTest Always();
GuideTest Opening(bool closesPanels = true);  // a moment for old panels to leave
GuideTest MenuOf(int bId);                    // the menu of that building is open
GuideTest OtherMenu(int bId);                 // that of another one
GuideTest MenuOpen();
GuideTest VillageShown();
// The state that asks for a tap on the building; another building's menu leads back, unless the player is
// free.
GuideState ChooseBuilding(int number, int bId, int next, int back = 0);

// Dragging a row of a list to a place: first the row is open to the finger, then, while it is dragged, the
// area that takes it. The two states have the numbers `number` and `number` + 1.
struct GuideDrag {
  const char* screen;
  std::function<Node*()> row, place, area;
  GuideTest isDone;
};
void AddDrag(GuideStates& states, int number, const GuideDrag& drag, int next);
std::function<Node*()> FirstRow(std::string list);
std::function<Node*()> Control(std::string path);

}  // namespace game
