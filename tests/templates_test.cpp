// Opens every template and scene: unknown classes, fields, operations and missing files fail here.
#include <algorithm>
#include <filesystem>
#include <sstream>

#include "core/random.h"
#include "engine/draw/groups.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "kit/island.h"
#include "places.h"

// Looks in the built content, not in the sources, and gives paths relative to that folder, the
// form in which Load takes them.
static std::vector<std::string> Paths() {
  std::vector<std::string> paths;
  const std::filesystem::path folder = BUILD_DIR "/content";
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    auto extension = entry.path().extension();
    if (extension == ".prefab" || extension == ".scene")
      paths.push_back(entry.path().lexically_relative(folder).string());
  }
  return paths;
}

class TemplatesTest : public kit::ScreenTest {};

TEST_F(TemplatesTest, AllAreSound) {
  std::string missing;
  engine::LogListener before;
  // The lambda holds `before` by reference and is installed before the old listener is assigned to
  // it, hence the separate declaration. Messages are passed on, and those that begin with "no "
  // are gathered as failures.
  before = engine::SetLogListener([&](engine::LogLevel level, std::string_view text) {
    if (before) before(level, text);
    if (text.starts_with("no ")) missing += engine::Concat(text, "\n");
  });
  int count = 0;
  for (const std::string& path : Paths()) {
    auto seed = engine::Load<engine::Template>(path);
    EXPECT_TRUE(seed && seed->Root()) << path;
    ++count;
  }
  // The listener refers to locals of this test and must be gone before they are.
  engine::SetLogListener(before);
  EXPECT_EQ(missing, "");
  // Guards against a folder that is empty, where the loop would find no fault.
  EXPECT_GT(count, 10);
}

// Whether something else decides where its children stand.
static bool Arranges(const engine::Node& node) {
  return node.Get<engine::LayoutGroup>() || node.Get<engine::Mask>() || node.Get<engine::ScrollView>();
}

// The middle of the screen is the origin, so on 1080 x 720 a button must lie within -540..540 and
// -360..360. A button that arranges its children is still checked itself, but nothing below it is,
// as those may be moved or scrolled into view.
static void CheckButtons(const engine::Node& node, const std::string& path, engine::Vec2 half) {
  if (node.Get<engine::Button>()) {
    engine::Rect at = node.WorldRect();
    EXPECT_TRUE(at.x >= -half.x && at.Right() <= half.x && at.y >= -half.y && at.Top() <= half.y)
        << path << ": " << node.Name().str() << " from " << at.x << "," << at.y << " to " << at.Right() << ","
        << at.Top();
  }
  if (Arranges(node)) return;
  for (const engine::Node* child : node.Children()) CheckButtons(*child, path, half);
}

TEST_F(TemplatesTest, ButtonsAreOnTheNarrowestAndTheLowestScreen) {
  const engine::Vec2 sizes[] = {{1080, 720}, {1560, 720}};
  for (engine::Vec2 size : sizes) {
    engine::Node* screen = engine::Node::Make("screen");
    screen->SetSizeDelta(size);
    for (const std::string& path : Paths()) {
      auto seed = engine::Load<engine::Template>(path);
      bool fillsScreen = seed->Root()->Place().anchorMin == engine::Vec2{0, 0} &&
                         seed->Root()->Place().anchorMax == engine::Vec2{1, 1};
      // A template that isn't stretched over its parent has no fixed place on the screen, so its
      // buttons can't be judged here.
      if (!fillsScreen) continue;
      engine::Node* panel = seed->Root()->Copy(screen);
      CheckButtons(*panel, path, size * 0.5f);
      // Removed at once, so panels don't pile up under the screen.
      panel->DestroyNow();
    }
    screen->DestroyNow();
  }
}

// --- templates that came damaged ---

// Without one of its lines, by luck, and what lies below that.
static std::string Damage(const std::string& text) {
  std::vector<std::string> lines;
  std::istringstream in(text);
  for (std::string line; std::getline(in, line);) lines.push_back(line + "\n");
  // The first line is never the one lost, so there must be a second to choose from.
  if (lines.size() < 2) return text;
  auto depth = [](const std::string& line) { return line.find_first_not_of(' '); };
  auto lost = lines.begin() + 1 + game::Random::Below(int(lines.size()) - 1);
  // Depth is the number of leading blanks. If the lost line has 2 and the lines after it have 4, 4
  // and 2, the two with 4 go with it and the last one stays.
  auto next = std::find_if(lost + 1, lines.end(), [&](auto& line) { return depth(line) <= depth(*lost); });
  lines.erase(lost, next);
  std::string rest;
  for (const std::string& line : lines) rest += line;
  return rest;
}

class DamagedTemplatesTest : public kit::IslandTest {};

// Screens may miss anything, and say so in the log; the program goes on.
TEST_F(DamagedTemplatesTest, EndNothing) {
  EnterIsland();
  // Errors in the log are the expected outcome here and must not fail the test.
  kit::ExpectErrors();
  for (const std::string& path : Paths()) {
    if (!path.ends_with(".prefab")) continue;
    auto damaged = engine::New<engine::Template>();
    damaged->text = Damage(engine::Load<engine::Template>(path)->text);
    // Stays empty if the copy fails inside the guard, and also becomes empty if the panel destroys
    // itself during the frames.
    engine::Ptr<engine::Node> panel;
    game::Guard("damaged", [&] { panel = damaged->Copy(ui); });
    // Some faults show only when the panel runs, not when it is copied.
    Frames(3);
    if (panel) panel->DestroyNow();
  }
  EXPECT_TRUE(engine::Stage::Find("ui"));
}
