/*
 * Drives the frame and holds the screen's size and a hidden root node, whose children are the top
 * nodes. RunFrame first moves the clock on, then steps components and routines in a fixed order,
 * with the functions given to SetPhase in between. Nodes doomed by then are removed before layout
 * and drawing.
 */
#include "engine/tree/stage.h"

#include <algorithm>
#include <cmath>

#include "engine/log.h"
#include "engine/tree/steps.h"

namespace engine {
namespace {

Vec2 screenSize{1280, 720};
float pixelsPerUnit = 1;
std::vector<Ptr<Node>> kept;
void (*phases[4])() = {};

void RunPhase(Stage::Phase phase) {
  if (phases[int(phase)]) Guard("frame", phases[int(phase)]);
}

}  // namespace

// The node above all top nodes; it has the screen's size and is never seen by others.
Node* Stage::Root() {
  static Node* root = [] {
    Node* made = new Node;
    made->name_ = "stage";
    made->live_ = made->active_ = true;
    made->placement_.size = screenSize;
    return made;
  }();
  return root;
}

Vec2 Stage::ScreenSize() {
  return screenSize;
}
float Stage::PixelsPerUnit() {
  return pixelsPerUnit;
}

// A window of 1920 by 1080 gives 1280 by 720 at 1.5 pixels per unit. Rounding up makes the logical
// screen cover the whole window. An empty size changes nothing.
void Stage::SetScreenSize(Vec2 pixels) {
  if (pixels.x <= 0 || pixels.y <= 0) return;
  if (2 * pixels.x < 3 * pixels.y) {
    screenSize = {1080, std::ceil(1080 * pixels.y / pixels.x)};
    pixelsPerUnit = pixels.x / 1080;
  } else {
    screenSize = {std::ceil(720 * pixels.x / pixels.y), 720};
    pixelsPerUnit = pixels.y / 720;
  }
  Root()->SetSizeDelta(screenSize);
}

const std::vector<Node*>& Stage::TopNodes() {
  return Root()->Children();
}
void Stage::Place(Node* node) {
  node->SetParent(nullptr);
  // Moved in list order, so the kept nodes stay in front without changing places among themselves.
  for (const auto& top : kept) {
    if (top) top->MoveToFront();
  }
}
void Stage::Keep(Node* top) {
  kept.push_back(top);
}

Node* Stage::Find(std::string_view path) {
  return Root()->FindDeep(path);
}

static Node* FindTagged(Node* node, std::string_view tag) {
  if (!node->IsActive()) return nullptr;
  if (node->Tag() == tag) return node;
  for (Node* child : node->Children()) {
    if (Node* found = FindTagged(child, tag)) return found;
  }
  return nullptr;
}
Node* Stage::FindByTag(std::string_view tag) {
  return FindTagged(Root(), tag);
}

void Stage::ClearScene() {
  // A copy, as DestroyNow takes nodes out of the list being walked.
  auto tops = TopNodes();
  for (Node* top : tops) {
    if (std::find(kept.begin(), kept.end(), top) == kept.end()) top->DestroyNow();
  }
}

void Stage::SetPhase(Phase phase, void (*run)()) {
  phases[int(phase)] = run;
}
void Stage::LayoutNow() {
  RunPhase(Phase::Layout);
}

void Stage::RunFrame(float realSeconds) {
  ++Clock::frame;
  Clock::realDelta = realSeconds;
  Clock::realTime += realSeconds;
  // Capped before scaling: a frame of one second at scale 2 counts as 2/3 of a second.
  Clock::delta = std::min(realSeconds, 1 / 3.f) * Clock::scale;
  Clock::time += Clock::delta;

  RunPhase(Phase::Input);
  // The rest is carried over: a delta of 0.05 runs two steps and leaves about 0.01 for the next
  // frame.
  for (Clock::fixedDebt += Clock::delta; Clock::fixedDebt >= Clock::kFixedStep;
       Clock::fixedDebt -= Clock::kFixedStep) {
    Steps::Run(Component::kHasFixedStep, &Component::FixedStep);
  }
  Steps::Run(Component::kHasFrame, &Component::Frame);
  Routines::RunFrame();
  RunPhase(Phase::Tweens);
  Steps::Run(Component::kHasLateFrame, &Component::LateFrame);
  Graveyard::RemoveDoomed();
  RunPhase(Phase::Layout);
  RunPhase(Phase::Draw);
  Routines::RunFrameEnd();
  Graveyard::Clear();
}

void Stage::Clear() {
  auto tops = TopNodes();
  for (Node* top : tops) top->DestroyNow();
  kept.clear();
  // Only after the nodes are gone, so routines started while they were being destroyed are cleared
  // too.
  Routines::Clear();
  Graveyard::RemoveDoomed();
  Graveyard::Clear();
}

}  // namespace engine
