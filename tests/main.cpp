#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>

#include "core/random.h"
#include "engine/sound/mixer.h"

namespace {

// The tests never see the settings and saves of whoever runs them.
struct Home {
  std::string path = (std::filesystem::temp_directory_path() / "island-tests-XXXXXX").string();
  Home() {
    if (!mkdtemp(path.data())) abort();
    setenv("ISLAND_HOME", path.c_str(), 1);
    setenv("LC_ALL", "zh_CN.UTF-8", 1);
  }
  ~Home() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
  }
};

// The same luck in every run, for each test by itself. ISLAND_SEED tries another.
struct Luck : testing::EmptyTestEventListener {
  uint32_t seed = 1;
  Luck() {
    if (const char* chosen = getenv("ISLAND_SEED")) seed = uint32_t(strtoul(chosen, nullptr, 10));
  }
  void OnTestStart(const testing::TestInfo&) override { game::Random::Seed(seed); }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed()) printf("Its luck came from ISLAND_SEED=%u\n", seed);
  }
};

}  // namespace

int main(int argc, char** argv) {
  static Home home;
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new Luck);
  int result = RUN_ALL_TESTS();
  engine::Mixer::Close();  // its thread would go on while the program's data goes
  return result;
}
