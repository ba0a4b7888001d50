// Opens every template and scene: unknown classes, fields, operations and missing files fail here.
#include <filesystem>

#include "engine/draw/groups.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/widgets/button.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "tests/kit/kit.h"

class TemplatesTest : public kit::ScreenTest {
 protected:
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
};

TEST_F(TemplatesTest, AllAreSound) {
  std::string missing;
  engine::LogListener before;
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
  engine::SetLogListener(before);
  EXPECT_EQ(missing, "");
  EXPECT_GT(count, 10);
}

// Whether something else decides where its children stand.
static bool Arranges(const engine::Node& node) {
  return node.Get<engine::LayoutGroup>() || node.Get<engine::Mask>() || node.Get<engine::ScrollView>();
}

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
      if (!fillsScreen) continue;
      engine::Node* panel = seed->Root()->Copy(screen);
      CheckButtons(*panel, path, size * 0.5f);
      panel->DestroyNow();
    }
    screen->DestroyNow();
  }
}
