/*
 * Brings woods to life with swaying trees, peeking monsters and a bird that flies off along an
 * arc. Effect_ShakeTree keeps the time: its Frame lets the monsters in once and sets trees swaying
 * every few seconds. Each monster then runs its own round of states in LateFrame and gets its
 * trees from PickTree. Both depend on the setting read by IsOn and on the number of trees: more
 * than 30 for monsters, more than 50 for swaying.
 */
#include "village/effects/woods.h"

#include <cmath>
#include <numbers>
#include <set>

#include "core/main_data.h"
#include "core/random.h"
#include "core/save/game_save.h"
#include "data/seeds/building_type.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"
#include "net/request.h"
#include "res/icons.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(Effect_ShakeTree, "Effect_ShakeTree")
REGISTER(Effect_RuningMonster, "Effect_RuningMonster")

static constexpr size_t kWood = 30, kForest = 50;

static bool IsOn() {
  return MainData::gameSave()->小岛特效();
}

// Firs, stumps and stones stand still, and nobody hides there.
std::vector<Node*> Effect_ShakeTree::Trees() {
  static const std::set<int> kNoTrees = {1001, 1004, 1005, 1006, 1007};
  std::vector<Node*> trees;
  for (BuildingLogic* building : FarmWorldView::instance->Buildings()) {
    // The sign of an id is ignored, so -1004 is left out just like 1004.
    if (building->Kind() == Building_Type_障碍物 && !kNoTrees.contains(std::abs(building->buildingInfo->bId)))
      trees.push_back(&building->Owner());
  }
  return trees;
}

Node* Effect_ShakeTree::PickTree() {
  auto trees = Trees();
  return trees.empty() ? nullptr : Random::Pick(trees);
}

void Effect_ShakeTree::Started() {
  nextMakeTime = Clock::Time() + 4;
}

// Once the trees stand.
void Effect_ShakeTree::LetMonstersIn() {
  constexpr int kMonsters = 4;
  // The order of the tests matters: the flag is set only once there are buildings. The other way
  // round, the first frame would use up the one entry before a tree stands.
  if (FarmWorldView::instance->trsBuildingRoot->ChildCount() == 0 || std::exchange(areMonstersIn, true))
    return;
  if (!IsOn() || Trees().size() <= kWood) return;
  for (int i = 0; i < kMonsters; ++i) Effect_RuningMonster::Show();
}

void Effect_ShakeTree::Frame() {
  LetMonstersIn();
  if (Clock::Time() < nextMakeTime || !IsOn()) return;
  // The time moves on even when there are too few trees, so they are counted here once in 5
  // seconds and not in each frame.
  nextMakeTime = Clock::Time() + 5;
  if (Trees().size() > kForest) Make障碍树晃动效果();
}

void Effect_ShakeTree::Make障碍树晃动效果() {
  constexpr const char* kTag = "treeShake";
  constexpr int kTries = 40;
  Tween::StopTag(kTag);
  Vec2 half = Stage::ScreenSize() * 0.5f;
  auto trees = Trees();
  // Up to 40 draws, with repeats possible and trees off the screen passed over, so the size of the
  // swaying group varies.
  for (int i = 0; i < kTries && !trees.empty(); ++i) {
    Node* tree = Random::Pick(trees);
    Vec2 place = tree->WorldPosition();
    Node* skin = tree->Find("content/skin");
    if (!skin || std::abs(place.x) >= half.x || std::abs(place.y) >= half.y) continue;
    Tween(skin, 2)
        .Delay(Random::Real(0.f, 1.f))
        .Tag(kTag)
        .Step([skin = Ptr<Node>(skin)](float part) {
          // Three full swings that die down to 0, which leaves the tree upright. At part 1/12 the
          // angle is 3 * 11/12 = 2.75.
          if (skin) skin->SetAngle(3 * (1 - part) * std::sin(part * 6 * std::numbers::pi_v<float>));
        })
        .Start();
  }
}

// --- who lives there ---

void Effect_RuningMonster::Show() {
  constexpr int kWho = 10102;
  Ref<Template> look = ResLoad::Load怪兽(kWho);
  if (!look) return;
  Node* monster = look->Copy(FarmWorldView::instance->trsBuildingRoot.Get());
  monster->SetName("peeking");
  monster->SetScale(0.8f);
  monster->Add<Effect_RuningMonster>();
}

void Effect_RuningMonster::Enter(State next) {
  curState = next;
  stateStartTime = Clock::Time();
  auto* figure = Get<Figure>();
  figure->Play(next == State::卖个萌 ? "stand" : "move");
  figure->flip = next == State::再走回去;
  if (next == State::从树后走出来) trsCurTree = Effect_ShakeTree::PickTree();
}

void Effect_RuningMonster::LateFrame() {
  constexpr float kWay = 20;
  if (!IsOn() || Effect_ShakeTree::Trees().size() <= kWood) return Owner().Destroy();
  // Also starts anew, at another tree, when the one it hid behind is gone.
  if (curState == State::None || !trsCurTree) Enter(State::从树后走出来);
  if (!trsCurTree) return;
  float time = float(Clock::Time() - stateStartTime), way = kWay;
  // Out to 20 in one second, two seconds there, then back in one. After 0.25 seconds way is 5 when
  // coming out and 15 when going back.
  if (curState == State::从树后走出来) way *= std::min(time, 1.f);
  if (curState == State::再走回去) way *= 1 - std::min(time, 1.f);
  Owner().SetPosition(trsCurTree->Position() + Vec2{-way, -32});
  Owner().SetZ(trsCurTree->Z() + 0.1f);  // behind the tree
  if (curState == State::从树后走出来 && time > 1)
    Enter(State::卖个萌);
  else if (curState == State::卖个萌 && time > 2)
    Enter(State::再走回去);
  else if (curState == State::再走回去 && time > 1)
    Enter(State::从树后走出来);
}

void Effect_BirdFlyAway::Show(Vec2 start, Vec2 end) {
  constexpr int kWho = 10102;
  constexpr float kSecondsAUnit = 0.005f, kHop = 60;
  Ref<Template> look = ResLoad::Load怪兽(kWho);
  if (!look) return;
  Ptr<Node> bird = look->Copy(FarmWorldView::instance->trsEffect.Get());
  bird->SetScale(0.5f);
  auto* figure = bird->Get<Figure>();
  figure->shadow = false;
  figure->flip = end.x > start.x;
  figure->Play("move");
  bird->SetPosition(start);
  // The time grows with the distance: 400 units take 2 seconds.
  Tween(bird.Get(), (end - start).Length() * kSecondsAUnit)
      .Easing(Ease::QuadInOut)
      .Step([=](float part) {
        // The hop is 0 at both ends and 60 * 4 * 0.5 * 0.5 = 60 halfway.
        if (bird) bird->SetPosition(Lerp(start, end, part) + Vec2{0, kHop * 4 * part * (1 - part)});
      })
      .Then([bird] {
        if (bird) bird->Destroy();
      })
      .Start();
}

}  // namespace game
