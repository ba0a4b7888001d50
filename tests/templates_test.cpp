// Opens every template and scene: unknown classes, fields, operations and missing files fail here.
#include <filesystem>

#include "engine/log.h"
#include "engine/template/template.h"
#include "tests/kit/kit.h"

class TemplatesTest : public kit::ScreenTest {};

TEST_F(TemplatesTest, AllAreSound) {
  std::string missing;
  engine::LogListener before;
  before = engine::SetLogListener([&](engine::LogLevel level, std::string_view text) {
    if (before) before(level, text);
    if (text.starts_with("no ")) missing += engine::Concat(text, "\n");
  });
  int count = 0;
  const std::filesystem::path folder = BUILD_DIR "/content";
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    auto extension = entry.path().extension();
    if (extension != ".prefab" && extension != ".scene") continue;
    std::string path = entry.path().lexically_relative(folder).string();
    auto seed = engine::Load<engine::Template>(path);
    EXPECT_TRUE(seed && seed->Root()) << path;
    ++count;
  }
  engine::SetLogListener(before);
  EXPECT_EQ(missing, "");
  EXPECT_GT(count, 10);
}
