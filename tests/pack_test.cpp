/*
 * Runs the packer over a small content folder in the temporary directory and checks the files it
 * puts out, the counts in its report and the wording of its errors. Before each test the tree is
 * emptied and given a palette; the test then writes its sources, packs them and reads the results
 * back. Both folders last as long as the test, so a second run meets what the first one left.
 */
#include "tools/pack/packer.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

namespace {
namespace fs = std::filesystem;

class PackTest : public testing::Test {
 protected:
  void SetUp() override {
    fs::remove_all(folder);
    fs::create_directories(content);
    Write("look/palette.txt", "leaf #00ff00\n");
  }
  void TearDown() override { fs::remove_all(folder); }

  void Write(const std::string& path, const std::string& text) {
    fs::create_directories((content / path).parent_path());
    std::ofstream(content / path) << text;
  }
  std::string Read(const std::string& key) {
    std::ostringstream text;
    text << std::ifstream(output / key, std::ios::binary).rdbuf();
    return text.str();
  }
  pack::Report Pack() { return pack::Pack(content, output); }
  std::string FirstError() {
    auto errors = Pack().errors;
    // Any count but one becomes text such as "0 errors", so a failed comparison shows what
    // happened and nothing is indexed in an empty list.
    return errors.size() == 1 ? errors[0] : std::to_string(errors.size()) + " errors";
  }

  // The process number keeps runs at the same time apart. This member must stay above the next
  // two, which are built from it in order of declaration.
  const fs::path folder = fs::temp_directory_path() / ("pack_test_" + std::to_string(getpid()));
  const fs::path content = folder / "content", output = folder / "output";
};

std::string Svg(const std::string& attributes, const std::string& body) {
  return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"40\" height=\"20\" " + attributes + ">\n" + body +
         "\n</svg>\n";
}

TEST_F(PackTest, IndexNamesEachPictureWithItsMargins) {
  // The four slice margins appear in the index as they are, while the single overhang of 2 is
  // repeated for all four sides.
  Write("UI/Common/Button.svg",
        Svg("data-slice=\"9,8,7,6\" data-overhang=\"2\" data-variants=\"green fill=$leaf; red fill=#f00\"",
            "<rect width=\"40\" height=\"20\" fill=\"$fill\"/>"));
  Write("glyphs/a.txt", "# fruit\n\nUI/Icon/101 🍎 tint=#3070ff badge=⭐ size=64\n");
  EXPECT_EQ(Pack().errors, std::vector<std::string>());
  EXPECT_EQ(Read("pictures.txt"),
            "ui/common/button_green.png 40 20 9 8 7 6 2 2 2 2\n"
            "ui/common/button_red.png 40 20 9 8 7 6 2 2 2 2\n"
            "ui/icon/101.png 64 64 0 0 0 0 0 0 0 0\n");
}

TEST_F(PackTest, EachMistakeIsNamedWithFileAndLine) {
  const struct {
    std::string path, text, error;
  } kCases[] = {
      {"glyphs/a.txt", "UI/1 🍎\nUI/2 ab\n", "glyphs/a.txt:2: the emoji font has no glyph \"ab\""},
      {"glyphs/a.txt", "UI/1 🍎 sise=3\n", "glyphs/a.txt:1: unknown option \"sise\""},
      {"glyphs/a.txt", "UI/1 🍎\nui/1 🍐\n", "glyphs/a.txt:2: ui/1.png is already made by glyphs/a.txt:1"},
      {"sounds/a.txt", "Sounds/a\n  bell C5:1 H5:1\n", "sounds/a.txt:2: \"H5\" is not a note like C5 or F#4"},
      {"a.svg", Svg("", "<rect fill=\"$petal\"/>"), "a.svg:2: unknown value $petal"},
      {"a.svg", Svg("", "<image href=\"glyph:ab\"/>"), "a.svg:2: the emoji font has no glyph \"ab\""},
      {"a.svg", Svg("", "\n<image href=\"art:UI/b\"/>"), "a.svg:3: no picture UI/b"},
      {"a.svg", Svg("data-slice=\"30\"", ""), "a.svg:1: the margins are larger than the picture"},
  };
  // Each wrong file is removed before the next is written, or FirstError would find two mistakes.
  for (const auto& wrong : kCases) {
    Write(wrong.path, wrong.text);
    EXPECT_EQ(FirstError(), wrong.error);
    fs::remove(content / wrong.path);
  }
  Write("a.svg", Svg("", "<g>\n</rect>"));
  EXPECT_TRUE(FirstError().starts_with("a.svg:3: ")) << FirstError();
}

TEST_F(PackTest, APictureChangesWithThoseWithinIt) {
  Write("UI/leaf.svg", Svg("", "<rect width=\"40\" height=\"20\" fill=\"$leaf\"/>"));
  Write("tree.svg", Svg("", "<image href=\"art:UI/leaf\" width=\"40\" height=\"20\"/>"));
  EXPECT_EQ(Pack().made, 2);
  EXPECT_EQ(Read("tree.png"), Read("ui/leaf.png"));
  Write("UI/leaf.svg", Svg("", "<rect width=\"40\" height=\"20\" fill=\"#ff8800\"/>"));
  // tree.svg itself is untouched, yet it counts as made again because the leaf inside it has
  // changed.
  EXPECT_EQ(Pack().made, 2);
  EXPECT_EQ(Read("tree.png"), Read("ui/leaf.png"));
}

TEST_F(PackTest, ALoopLastsItsBeatsToTheFinalRest) {
  Write("sounds/a.txt", "Sounds/a tempo=120 loop=1\n  pad C4:3 -:1\n  drop C5:1\n");
  EXPECT_EQ(Pack().errors, std::vector<std::string>());
  std::string wav = Read("sounds/a.wav");
  // Three beats and a rest of one at 120 a minute last 2 seconds: 22050 samples of 2 bytes for
  // each, after a header of 44 bytes.
  EXPECT_EQ(wav.size(), 44u + 2 * 22050 * 2);
  EXPECT_EQ(wav.substr(0, 4) + wav.substr(8, 8), "RIFFWAVEfmt ");
}

TEST_F(PackTest, OnlyWhatChangedIsMadeAgain) {
  Write("UI/Menu.prefab", "one");
  Write("glyphs/a.txt", "UI/1 🍎\nUI/2 🍐\n");
  EXPECT_EQ(Pack().made, 3);
  EXPECT_EQ(Pack().made, 0);

  Write("UI/Menu.prefab", "two");
  Write("glyphs/a.txt", "UI/2 🍐\nUI/3 🍇\n");
  pack::Report report = Pack();
  // The changed prefab and ui/3.png. The line of UI/2 has moved from second to first, which is no
  // reason to make it again.
  EXPECT_EQ(report.made, 2);
  EXPECT_EQ(report.removed, 1);
  EXPECT_EQ(Read("ui/menu.prefab"), "two");
  EXPECT_FALSE(fs::exists(output / "ui/1.png"));
  EXPECT_EQ(Read("pictures.txt").find("ui/1.png"), std::string::npos);

  fs::remove(output / "ui/2.png");
  EXPECT_EQ(Pack().made, 1);

  // A mistake fails every run until it is mended.
  Write("a.svg", Svg("", "<g>"));
  EXPECT_EQ(Pack().errors.size(), 1u);
  EXPECT_EQ(Pack().errors.size(), 1u);
  Write("a.svg", Svg("", "<g/>"));
  EXPECT_EQ(Pack().errors.size(), 0u);
}

}  // namespace
