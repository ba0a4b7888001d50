#include "kit/fits.h"

#include <algorithm>
#include <regex>

#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/draw/walk.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/selectable.h"
#include "kit/kit.h"
#include "ui/lists/data_view.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace kit {

using namespace engine;
using game::FarmWorldView;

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

// What answers to a finger there.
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

static bool IsWhole(Node* node) {
  Rect whole = node->WorldRect(), seen = Hands::OnScreen(node);
  return seen.w >= whole.w - 1 && seen.h >= whole.h - 1;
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
  LookBehind(panels);
  LookAtOtherSizes(panels);
}

// Whatever lies above the island takes all fingers, but for words that pass.
void Fits::LookBehind(const Node& panels) {
  constexpr std::string_view kPassing[] = {"VillageUILoader", "InfoBox", "PopMenu"};
  const Node* last = nullptr;
  for (const Node* panel : panels.Children()) {
    if (panel->IsActiveSelf() && std::ranges::count(kPassing, panel->Name().view()) == 0) last = panel;
  }
  FarmWorldView* island = FarmWorldView::instance.Get();
  if (!last || !island || !island->IsActive()) return;
  Vec2 screen = Stage::ScreenSize();
  for (float x : {-0.48f, -0.25f, 0.f, 0.25f, 0.48f}) {
    for (float y : {-0.47f, 0.f, 0.47f}) {
      Graphic* hit = GraphicAt({screen.x * x, screen.y * y});
      const Node* panel = hit ? &hit->Owner() : nullptr;
      while (panel && panel->Parent() != &panels) panel = panel->Parent();
      if (!panel || panel->Name() == "VillageUILoader")
        return Fail(*last, *last, Concat("lets fingers through at ", x, ",", y));
    }
  }
}

// "3/12", and the bar below it or beside it. Others may lie there that show what is about to come.
void Fits::LookAtBars(const Node& panel) {
  constexpr double kNearly = 0.06;  // an empty one is never quite empty
  static const std::regex part("(\\d+)/(\\d+)");
  for (auto* text : panel.GetAllBelow<Text>()) {
    std::string says = text->GetText().str();
    std::smatch found;
    if (!std::regex_match(says, found, part)) continue;
    double told = std::min(1.0, std::stod(found[1]) / std::max(1.0, std::stod(found[2])));
    const Node& track = *text->Owner().Parent();
    std::string bars;
    bool isTold = false;
    for (Node* beside : track.Children()) {
      auto* bar = beside->Get<Image>();
      std::string_view picture = bar && bar->IsActive() && bar->picture ? bar->picture->path.view() : "";
      if (picture.find("/bar_") == picture.npos || picture.ends_with("track.png")) continue;
      double filled = bar->fillAmount * beside->WorldRect().w / std::max(1.f, track.WorldRect().w);
      isTold = isTold || std::abs(filled - told) < kNearly;
      bars += Concat(" ", beside->Name(), " ", filled);
    }
    if (!bars.empty() && !isTold) Fail(panel, text->Owner(), Concat("says ", says, " beside", bars));
  }
}

// Rows of lists, and what stands on the island, may lie outside.
static bool IsPlaced(Node* button) {
  return !button->GetAbove<ScrollView>() && !button->GetAbove<game::DataView>() &&
         !button->GetAbove<FarmWorldView>() && !button->GetAbove<game::PopMenu>();
}

// Buttons that are all on the screen stay there on the narrowest one, and on the widest.
void Fits::LookAtOtherSizes(const Node& panels) {
  Vec2 size = Stage::ScreenSize();
  std::vector<std::pair<const Node*, Node*>> buttons;
  for (Node* panel : panels.Children()) {
    for (auto* button : panel->IsActiveSelf() ? panel->GetAllBelow<Selectable>() : std::vector<Selectable*>())
      if (IsPlaced(&button->Owner()) && IsWhole(&button->Owner()))
        buttons.emplace_back(panel, &button->Owner());
  }
  for (Vec2 other : {Vec2{960, 720}, {1600, 720}}) {
    Stage::SetScreenSize(other);
    Stage::LayoutNow();
    for (auto [panel, button] : buttons) {
      if (!IsWhole(button)) Fail(*panel, *button, "is cut off on a screen of " + Told(other));
    }
  }
  Stage::SetScreenSize(size);
  Stage::LayoutNow();
}

void Fits::LookAt(const Node& panel) {
  constexpr float kWider = 4, kHigher = 6;
  LookAtBars(panel);
  for (auto* text : panel.GetAllBelow<Text>()) {
    Vec2 size = SizeOf(*text), room = text->Owner().Size();
    if (!text->GetText().IsEmpty() && (size.x > room.x + kWider || size.y > room.y + kHigher))
      Fail(panel, text->Owner(), Concat("has room for ", Told(room), ", and its text takes ", Told(size)));
  }
  // The bar in the player's card only shows its numbers; the couple's pet walks behind whatever stands there.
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
  if (!IsWhole(&node)) return true;
  return std::ranges::any_of(std::initializer_list<Vec2>{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}, [&](Vec2 way) {
    Graphic* hit = GraphicAt(node.WorldRect().Centre() + way * (kFinger / 2));
    return hit && !hit->Owner().IsBelow(&panel);
  });
}

void Fits::Fail(const Node& panel, const Node& node, const std::string& what) {
  std::string fault = PathOf(panel, node) + " " + what;
  if (told_.insert(fault).second) ADD_FAILURE() << fault;
}

}  // namespace kit
