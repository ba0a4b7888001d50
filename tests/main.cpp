#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "engine/resource/resource.h"
#include "engine/sound/mixer.h"
#include "kit/kit.h"
#include "kit/watch.h"
#include "places.h"

namespace {

// The tests never see the settings and saves of whoever runs them.
struct Home {
  std::string path = (std::filesystem::temp_directory_path() / "island-tests-XXXXXX").string();
  Home() {
    if (!mkdtemp(path.data())) abort();
    setenv("ISLAND_HOME", path.c_str(), 1);
    setenv("TMPDIR", path.c_str(), 1);
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
  }
  ~Home() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
  }
};

// Tables and texts are asked for by tests without a screen, too.
void NameContent() {
  engine::AddResourceSource(engine::FolderSource(BUILD_DIR "/content"));
  engine::AddResourceSource([](std::string_view key, std::string& bytes) {
    return !kit::clientFolder.empty() && engine::FolderSource(kit::clientFolder)(key, bytes);
  });
}

}  // namespace

int main(int argc, char** argv) {
  static Home home;
  testing::InitGoogleTest(&argc, argv);
  NameContent();
  kit::Watch();
  int result = RUN_ALL_TESTS();
  engine::Mixer::Close();  // its thread would outlive the program's static data
  return result;
}
