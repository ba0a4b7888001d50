#include "kit/fits.h"

#include <algorithm>

#include "engine/draw/text.h"
#include "engine/draw/walk.h"
#include "engine/widgets/selectable.h"
#include "kit/kit.h"

namespace kit {

using namespace engine;

struct Hands : ScreenTest {
  using ScreenTest::OnScreen;
};

static std::string Told(Vec2 size) {
  return Concat(int(size.x), " x ", int(size.y));
}

// As it is broken into lines, and made smaller.
static Vec2 SizeOf(Text& text) {
  Rect painted = text.PaintedRect();
  float around = painted.h - text.PreferredHeight();  // as much as beside it
  return painted.Size() - Vec2{around, around};
}

// Who answers to a finger there.
static Selectable* TakerAt(Vec2 world) {
  Graphic* hit = GraphicAt(world);
  for (Node* node = hit ? &hit->Owner() : nullptr; node; node = node->Parent()) {
    auto* button = node->Get<Selectable>();
    if (button && button->IsActive()) return button;
  }
  return nullptr;
}

// How wide it answers around its centre, up to what a finger needs.
static float Reach(const Selectable* button, Vec2 way) {
  Vec2 centre = button->Owner().WorldRect().Centre();
  auto answers = [&](float far) { return TakerAt(centre + way * far) == button; };
  constexpr float kHalf = Fits::kFinger / 2 - 0.5f;
  if (answers(kHalf) && answers(-kHalf)) return Fits::kFinger;
  float width = 1;
  for (float far = 1; width < Fits::kFinger && answers(far); ++far) ++width;
  for (float far = -1; width < Fits::kFinger && answers(far); --far) ++width;
  return width;
}

static std::string PathOf(const Node& panel, const Node& node) {
  std::string path = node.Name().str();
  for (const Node* above = &node; above != &panel;) {
    above = above->Parent();
    path = above->Name().str() + "/" + path;
  }
  return path;
}

void Fits::Look(const Node& panels) {
  for (Node* panel : panels.Children()) {
    if (panel->IsActiveSelf()) LookAt(*panel);
  }
}

void Fits::LookAt(const Node& panel) {
  constexpr float kWider = 4, kHigher = 6;
  for (auto* text : panel.GetAllBelow<Text>()) {
    Vec2 size = SizeOf(*text), room = text->Owner().Size();
    if (!text->GetText().IsEmpty() && (size.x > room.x + kWider || size.y > room.y + kHigher))
      Fail(panel, text->Owner(), Concat("has room for ", Told(room), ", and its text takes ", Told(size)));
  }
  // In the player's card one only tells its numbers; the couple's pet walks behind whatever stands there.
  constexpr std::string_view kMayBeSmall[] = {"经验条", "couplePetSeed"};
  for (auto* button : panel.GetAllBelow<Selectable>()) {
    Node& node = button->Owner();
    if (std::ranges::count(kMayBeSmall, node.Name().view()) > 0) continue;
    Rect place = node.WorldRect();
    std::string known = Concat(PathOf(panel, node), " ", int(place.x), ",", int(place.y));
    if (seen_.contains(known) || TakerAt(place.Centre()) != button || IsCutOff(panel, node)) continue;
    seen_.insert(known);
    Vec2 size{Reach(button, {1, 0}), Reach(button, {0, 1})};
    if (size.x < kFinger || size.y < kFinger) Fail(panel, node, "answers only on " + Told(size));
  }
}

// By a list, by the screen's edge, or by another panel.
bool Fits::IsCutOff(const Node& panel, Node& node) {
  Rect whole = node.WorldRect(), seen = Hands::OnScreen(&node);
  if (seen.w < whole.w - 1 || seen.h < whole.h - 1) return true;
  return std::ranges::any_of(std::initializer_list<Vec2>{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}, [&](Vec2 way) {
    Graphic* hit = GraphicAt(whole.Centre() + way * (kFinger / 2));
    return hit && !hit->Owner().IsBelow(&panel);
  });
}

void Fits::Fail(const Node& panel, const Node& node, const std::string& what) {
  std::string fault = PathOf(panel, node) + " " + what;
  if (told_.insert(fault).second) ADD_FAILURE() << fault;
}

}  // namespace kit
