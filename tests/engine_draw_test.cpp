/*
 * Paints small scenes into a window of 1280 by 720 and compares single pixels, touch lookups and
 * text measures with worked-out values. The fixture opens the window before each test, then clears
 * the stage and closes the window. Box makes a node, Paint gives one a touchable image, and At
 * turns a world point into a pixel, with the origin in the middle and y upward. Changes to fields
 * are seen by taking another picture; particles, animations and partly painted screens need
 * Stage::RunFrame to let time pass.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/draw/figure.h"
#include "engine/draw/frames.h"
#include "engine/draw/groups.h"
#include "engine/draw/image.h"
#include "engine/draw/particles.h"
#include "engine/draw/rich_text.h"
#include "engine/draw/text.h"
#include "engine/draw/texture.h"
#include "engine/draw/walk.h"
#include "engine/draw/window.h"
#include "engine/log.h"
#include "engine/resource/resource.h"
#include "engine/tree/stage.h"
#include "places.h"

using namespace engine;

namespace {

// Packed as RGBA with alpha in the lowest byte, the way Pixels gives them. A Bitmap holds ARGB, so
// opaque red is 0xffff0000 there.
constexpr uint32_t kRed = 0xff0000ff, kGreen = 0x00ff00ff, kBlue = 0x0000ffff, kBlack = 0x000000ff;

class DrawTest : public testing::Test {
 protected:
  DrawTest() { Window::Open({"test", {1280, 720}, false}); }
  ~DrawTest() override {
    Stage::Clear();
    Window::Close();
  }

  // Without a parent the node is placed on the stage itself; with one it hangs below that parent
  // and is reached through it.
  Node* Box(const char* name, Vec2 at, Vec2 size, Node* parent = nullptr) {
    Node* node = Node::Make(name, parent);
    if (!parent) Stage::Place(node);
    node->SetPosition(at);
    node->SetSizeDelta(size);
    return node;
  }
  Image* Paint(Vec2 at, Vec2 size, uint32_t rgba, Node* parent = nullptr) {
    auto* image = Box("box", at, size, parent)->Add<Image>();
    image->colour = Colour::FromRgba(rgba);
    image->touchable = true;
    return image;
  }
  // The colour at a point of the world.
  static uint32_t At(Vec2 world, const Pixels& picture = Window::Picture()) {
    // World {90, 0} is column 730 of row 360. The offsets are half of 1280 and 720, so a test with
    // another window size must index the picture itself. The default argument takes a new picture
    // at each call; pass a saved one to read several points of one state.
    return picture.At(int(world.x + 640), int(360 - world.y));
  }
  // A picture whose pixels name their quarter: red and green above, blue and white below.
  static Ref<Sprite> Quarters(int size) {
    Bitmap bitmap(size, size);
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) {
        // For a size of 10, columns and rows 0 to 4 are left and above, 5 to 9 right and below.
        bool right = x >= size / 2, low = y >= size / 2;
        bitmap.Row(y)[x] = low ? (right ? 0xffffffff : 0xff0000ff) : (right ? 0xff00ff00 : 0xffff0000);
      }
    }
    return Sprite::Make(std::move(bitmap));
  }
};

// The squares reach 100, 50 and 10 from the middle, so x = 90 meets only red, 40 meets green over
// red, and 0 meets all three.
TEST_F(DrawTest, LaterSiblingsAndChildrenCover) {
  Paint({0, 0}, {200, 200}, kRed);
  Image* below = Paint({0, 0}, {100, 100}, kGreen);
  Image* child = Paint({0, 0}, {20, 20}, kBlue, &below->Owner());
  Pixels picture = Window::Picture();
  EXPECT_EQ(At({90, 0}, picture), kRed);
  EXPECT_EQ(At({40, 0}, picture), kGreen);
  EXPECT_EQ(At({0, 0}, picture), kBlue);
  EXPECT_EQ(At({200, 0}, picture), kBlack);
  EXPECT_EQ(GraphicAt({0, 0}), child);
  EXPECT_EQ(GraphicsAt({5, 5}).size(), 3u);
  EXPECT_EQ(GraphicAt({300, 0}), nullptr);

  // The blue child goes to the back along with its parent, so red covers both. Switching the
  // parent off then takes the child out of the touch lookup too, and the count falls from 3 to 1.
  below->Owner().MoveToBack();
  EXPECT_EQ(At({0, 0}), kRed);
  below->Owner().SetActive(false);
  EXPECT_EQ(GraphicsAt({5, 5}).size(), 1u);
}

TEST_F(DrawTest, MaskClipsWhatIsDrawnAndTouched) {
  Node* view = Box("view", {0, 0}, {100, 100});
  view->Add<Mask>();
  // The child spans x from -10 to 90 but the view ends at 50: 45 lies in both, 55 only in the
  // child, where it is neither painted nor touched.
  Paint({40, 0}, {100, 50}, kRed, view);
  EXPECT_EQ(At({45, 0}), kRed);
  EXPECT_EQ(At({55, 0}), kBlack);
  EXPECT_NE(GraphicAt({45, 0}), nullptr);
  EXPECT_EQ(GraphicAt({55, 0}), nullptr);
}

TEST_F(DrawTest, CanvasGroupFadesAndLetsTouchesPass) {
  Image* behind = Paint({0, 0}, {100, 100}, kBlue);
  Node* outer = Box("outer", {0, 0}, {100, 100});
  Node* inner = Box("inner", {0, 0}, {100, 100}, outer);
  auto* group = outer->Add<CanvasGroup>();
  inner->Add<CanvasGroup>()->alpha = 0.5f;
  Image* front = Paint({0, 0}, {100, 100}, kRed, inner);
  group->alpha = 0.5f;
  // The alphas of nested groups multiply, 0.5 * 0.5 = 0.25, and a quarter of 255 is about 64 in
  // the red byte. The tolerance of 2 leaves room for rounding in the blend.
  EXPECT_NEAR(int(At({0, 0}) >> 24), 64, 2);
  EXPECT_EQ(CanvasGroup::AlphaOf(inner), 0.25f);
  EXPECT_EQ(GraphicAt({0, 0}), front);
  // Set on the outer group only, yet it holds for the image two levels below, so the touch falls
  // through to the blue one behind. The same goes for interactable.
  group->blocksTouches = false;
  EXPECT_EQ(GraphicAt({0, 0}), behind);
  group->interactable = false;
  EXPECT_FALSE(CanvasGroup::IsInteractable(&front->Owner()));
}

TEST_F(DrawTest, CanvasWithAnOrderLiesAboveLaterPanels) {
  Node* dragged = Box("dragged", {0, 0}, {50, 50});
  dragged->Add<Canvas>()->order = 1000;
  Image* top = Paint({0, 0}, {50, 50}, kRed, dragged);
  Paint({0, 0}, {100, 100}, kBlue);
  EXPECT_EQ(At({0, 0}), kRed);
  EXPECT_EQ(GraphicAt({0, 0}), top);
  Node* fade = Box("fade", {0, 0}, {50, 50});
  // As the first sibling it would lie under everything; the order of 2000 alone lifts it above the
  // canvas with 1000.
  fade->MoveToBack();
  fade->Add<Canvas>()->order = 2000;
  Paint({0, 0}, {50, 50}, kGreen, fade);
  EXPECT_EQ(At({0, 0}), kGreen);
}

// In a field a smaller z is nearer and covers a larger one, whatever the sibling order, and a
// higher order beats depth.
TEST_F(DrawTest, FieldSortsByOrderThenDepth) {
  Node* field = Box("field", {0, 0}, {0, 0});
  field->SetField(true);
  Image* near = Paint({0, 0}, {50, 50}, kRed, field);
  Image* far = Paint({0, 0}, {50, 50}, kBlue, field);
  near->Owner().SetZ(-5);
  EXPECT_EQ(At({0, 0}), kRed);
  Image* plate = Paint({0, 0}, {20, 20}, kGreen, &far->Owner());
  EXPECT_EQ(GraphicAt({0, 0}), near);  // the plate shares its figure's depth
  // With a z of its own the plate is sorted by itself: -6 is nearer than the -5 of the red figure.
  plate->Owner().SetZ(-6);
  EXPECT_EQ(GraphicAt({0, 0}), plate);
  far->Owner().SetOrder(1);
  // The plate reaches only 10 from the middle, so at 20 the lookup meets the two figures, and
  // order 1 wins over z = -5.
  EXPECT_EQ(GraphicAt({20, 20}), far);
  // Outside a field the order and depths set above no longer count, and the last sibling is on top
  // again.
  field->SetField(false);
  near->Owner().MoveToFront();
  EXPECT_EQ(GraphicAt({0, 0}), near);
}

TEST_F(DrawTest, PicturesStretchMirrorTurnAndFill) {
  auto* image = Box("picture", {0, 0}, {100, 100})->Add<Image>();
  image->picture = Quarters(10);
  Node& node = image->Owner();
  EXPECT_EQ(At({-25, 25}), kRed);
  EXPECT_EQ(At({25, 25}), kGreen);
  // A negative scale mirrors about the middle of the node, so the red upper left quarter shows at
  // the upper right.
  node.SetScale({-1, 1});
  EXPECT_EQ(At({25, 25}), kRed);
  node.SetScale({1, 1});
  node.SetAngle(90);  // counter-clockwise: the upper right quarter comes to the upper left
  EXPECT_EQ(At({-25, 25}), kGreen);
  EXPECT_EQ(At({25, 25}), 0xffffffffu);
  node.SetAngle(0);
  // A quarter of the width of 100 is filled from the left, x from -50 to -25: -30 is painted, -20
  // is not. Reversed, the filled part is x from 25 to 50.
  image->fillAmount = 0.25f;
  EXPECT_EQ(At({-30, 25}), kRed);
  EXPECT_EQ(At({-20, 25}), kBlack);
  image->fillReversed = true;
  EXPECT_EQ(At({30, 25}), kGreen);
  EXPECT_EQ(At({-30, 25}), kBlack);
  image->fillReversed = false;
  // With the amount still at 0.25, a quarter turn covers the upper right quarter and leaves the
  // lower right one empty.
  image->fill = Fill::Radial;
  EXPECT_EQ(At({25, 25}), kGreen);
  EXPECT_EQ(At({25, -25}), kBlack);
  image->fillAmount = 1;
  image->shade = Shade::Grey;
  uint32_t grey = At({-25, 25});
  // Compares the red byte with the green one; pure red would give 255 and 0.
  EXPECT_EQ(grey >> 24, (grey >> 16) & 255);
}

TEST_F(DrawTest, MarginsKeepTheirSizeAndShadowsLieOutside) {
  auto* image = Box("panel", {0, 0}, {100, 60})->Add<Image>();
  image->picture = Quarters(20);
  // Margins of 9 on a picture of 20 leave only two columns and two rows to stretch across the
  // middle of the panel. The corners are not stretched.
  image->picture->margins = {9, 9, 9, 9};
  EXPECT_EQ(At({-45, 25}), kRed);
  EXPECT_EQ(At({-39, 19}), kRed);  // within the border
  image->picture->margins = {0, 0, 0, 0};
  // The node spans -5 to 5 and the overhang adds 5 on each side, so paint reaches 10: -8 is
  // covered, -12 is not. The overhang does not count towards the size of the node.
  image->picture->overhang = {5, 5, 5, 5};
  image->picture->size = {10, 10};
  image->Owner().SetSizeDelta({10, 10});
  EXPECT_EQ(At({-8, 8}), kRed);
  EXPECT_EQ(At({-12, 8}), kBlack);
}

// Only the middle 10 pixels of the 40 fit, so all four quarters meet at the centre of the box. A
// picture laid from its upper left corner would show red throughout.
TEST_F(DrawTest, ATiledPictureLargerThanItsBoxShowsItsMiddle) {
  auto* image = Box("place", {0, 0}, {10, 10})->Add<Image>();
  image->picture = Quarters(40);
  image->tiled = true;
  EXPECT_EQ(At({-3, 3}), kRed);
  EXPECT_NE(At({3, 3}), kRed);
  EXPECT_NE(At({3, 3}), At({3, -3}));
  EXPECT_EQ(At({-8, 8}), kBlack);
}

TEST_F(DrawTest, APlaceCoversAnyScreenToItsLastPixel) {
  // The screen has another shape here, so the pixels are read by column and row instead of through
  // At.
  Window::Close();
  Window::Open({"test", {1024, 768}, false});
  auto* place = Box("place", {0, 0}, {0, 0})->Add<Image>();
  // Anchors at opposite corners with a size delta of zero stretch the node over the whole screen.
  // The picture of 900 is narrower than 1024 and taller than 768, so both edges of each axis are
  // checked.
  place->Owner().SetAnchors({0, 0}, {1, 1});
  place->picture = Quarters(900);
  place->tiled = true;
  Pixels picture = Window::Picture();
  for (int y : {0, 767}) EXPECT_NE(picture.At(300, y), kBlack) << y;
  for (int x : {0, 1023}) EXPECT_NE(picture.At(x, 300), kBlack) << x;
}

TEST_F(DrawTest, PicturesSurviveALostRenderer) {
  auto* image = Box("picture", {0, 0}, {37, 37})->Add<Image>();
  image->picture = Quarters(10);
  auto* text = Box("text", {0, 100}, {200, 50})->Add<Text>();
  text->text = "好";
  Pixels before = Window::Picture();
  // Opened again without closing first. The scaled picture and the glyph must both come back pixel
  // for pixel, though nothing sets them anew.
  Window::Open({"test", {1280, 720}, false});
  EXPECT_EQ(Window::Picture().rgba, before.rgba);
}

TEST_F(DrawTest, DamagedPicturesAreNone) {
  std::string png;
  ASSERT_TRUE(FolderSource(BUILD_DIR "/content")("ui/common/close.png", png));
  EXPECT_TRUE(Sprite::Decode(png));
  // The step grows with the length, so short cuts through the header are tried one by one and
  // longer ones about an eighth apart. The whole file is never reached.
  for (size_t length = 0; length < png.size(); length += 1 + length / 8) {
    EXPECT_FALSE(Sprite::Decode(std::string_view(png).substr(0, length))) << length;
  }
  std::string huge = png;
  // In a PNG the width is the big-endian number in bytes 16 to 19, so 0x7f in byte 17 makes it at
  // least 8323072 pixels.
  huge[17] = 0x7f;  // of the width
  EXPECT_FALSE(Sprite::Decode(huge));
  EXPECT_FALSE(Sprite::Decode("P6 1 1 255 abc")) << "no other kinds";
  // A fixed seed makes a failing run repeatable.
  std::mt19937 random(7);
  for (int i = 0; i < 3000; ++i) {  // must end, whatever comes out
    std::string spoiled = png;
    for (int k = 0; k < 3; ++k) spoiled[random() % spoiled.size()] = char(random());
    // Cuts 0 to 39 bytes off the end; the file must be longer than that or the size would wrap
    // round. Either result of Decode is accepted, since a random byte may equal the old one.
    spoiled.resize(spoiled.size() - random() % 40);
    Sprite::Decode(spoiled);
  }
}

// Only what has changed is painted; the screen must look as if all had been.
TEST_F(DrawTest, AScreenPaintedInPartsIsTheSameAsAWholeOne) {
  // One sequence decides the nodes and all later changes, so an added or removed call of any
  // shifts everything after it.
  std::mt19937 random(11);
  // Gives 0 to below - 1, so below must be greater than zero.
  auto any = [&](int below) { return int(random() % uint32_t(below)); };
  Ref<Sprite> pictures[] = {Quarters(64), Quarters(30), Sprite::Make(Bitmap(20, 20)), Quarters(200)};
  for (size_t i = 0; i < pictures[2]->texture->Pixels().argb.size(); ++i) {  // half of it shines through
    // The alpha byte stays 0x80: 400 pixels add at most 399, which reaches only the two lowest
    // bytes.
    const_cast<Bitmap&>(pictures[2]->texture->Pixels()).argb[i] = 0x80ff8000 + uint32_t(i);
  }
  std::vector<Node*> nodes;
  for (int i = 0; i < 60; ++i) {
    // The first 20 nodes are the only possible parents and the only ones with masks. They are
    // roots themselves, so nesting is one level deep.
    Node* parent = i > 20 && any(3) == 0 ? nodes[size_t(any(20))] : nullptr;
    Node* node =
        Box("n", {float(any(1200) - 600), float(any(640) - 320)}, {float(20 + any(120)), 40}, parent);
    if (i < 20 && any(4) == 0) node->Add<Mask>();
    if (any(5) == 0) {
      node->Add<Text>()->text = Concat("text ", i);
    } else {
      auto* image = node->Add<Image>();
      if (any(4)) image->picture = pictures[any(4)];
      if (any(6) == 0) image->fill = Fill::Radial, image->fillAmount = 0.6f;
      if (any(6) == 0) image->shade = any(2) ? Shade::Glow : Shade::Grey;
    }
    nodes.push_back(node);
  }
  // Each entry alters one node in one way. The step of 1 and 0.5 puts edges between pixels, and
  // the last two entries pass over nodes without a fitting component. No entry destroys a node, so
  // the pointers in nodes stay valid.
  std::function<void(Node*)> changes[] = {
      [&](Node* node) { node->SetPosition({float(any(1200) - 600), float(any(640) - 320)}); },
      [&](Node* node) { node->SetPosition(node->Position() + Vec2{1, 0.5f}); },
      [&](Node* node) { node->SetScale({0.5f + float(any(20)) / 10, any(2) ? 1.f : -1.f}); },
      [&](Node* node) { node->SetAngle(float(any(4) * 30)); },
      [&](Node* node) { node->SetActive(!node->IsActiveSelf()); },
      [&](Node* node) { node->SetSiblingIndex(any(60)); },
      [&](Node* node) {
        // The 0x40 falls into the alpha byte and keeps it at 64 or more, so a recoloured graphic
        // does not vanish.
        if (auto* graphic = node->Get<Graphic>())
          graphic->colour = Colour::FromRgba(uint32_t(random()) | 0x40);
      },
      [&](Node* node) {
        if (auto* text = node->Get<Text>()) text->text = Concat("new ", any(1000));
      }};
  for (int frame = 0; frame < 400; ++frame) {
    // Makes 0 to 3 changes; counting down draws the number once, not at every pass. Frames without
    // a change count too, as nothing may be lost then. The 8 must match the length of changes.
    for (int k = any(4); k > 0; --k) changes[any(8)](nodes[size_t(any(60))]);
    Stage::RunFrame(0.03f);
    // The screen painted in parts is read first, then the same scene painted whole for comparison.
    Pixels shown = Window::Shown(), whole = Window::Shown(true);
    // With an empty picture the loop below would compare nothing and the test would pass.
    ASSERT_FALSE(shown.rgba.empty());
    int differ = 0, x = 0, y = 0;
    for (size_t i = 0; i < shown.rgba.size(); ++i) {
      // Keeps the last differing pixel for the message; the index runs row by row.
      if (shown.rgba[i] != whole.rgba[i]) ++differ, x = int(i) % shown.width, y = int(i) / shown.width;
    }
    ASSERT_EQ(differ, 0) << "in frame " << frame << ", at " << x << "," << y;
  }
}

// No two parts of it look alike.
static Bitmap Noise(int width, int height, uint32_t seed) {
  std::mt19937 random(seed);
  Bitmap bitmap(width, height);
  // Alpha is forced to 255 because CountWrong expects an opaque screen pixel.
  for (uint32_t& pixel : bitmap.argb) pixel = uint32_t(random()) | 0xff000000;
  return bitmap;
}

// How many pixels of a screen differ from a picture whose upper left corner lies there.
static int CountWrong(const Pixels& screen, const Bitmap& picture, int left, int top) {
  int wrong = 0;
  // Only the overlap is compared: with left = -280 it starts at screen column 0 and picture column
  // 280. A picture wholly off the screen gives 0, so callers must see that it overlaps.
  for (int y = std::max(0, top); y < std::min(screen.height, top + picture.height); ++y) {
    // Turns ARGB into RGBA by shifting alpha out and setting full alpha below: 0xff123456 becomes
    // 0x123456ff.
    for (int x = std::max(0, left); x < std::min(screen.width, left + picture.width); ++x)
      wrong += screen.At(x, y) != (picture.Row(y - top)[x - left] << 8 | 255);
  }
  return wrong;
}

// Only the visible tiles of a picture larger than the screen are made.
TEST_F(DrawTest, PartsOfALargePictureFitTogether) {
  Bitmap noise = Noise(700, 500, 3);
  Bitmap large = Resize(noise, 2100, 1500);
  auto* image = Box("ground", {130, -70}, {2100, 1500})->Add<Image>();
  image->picture = Sprite::Make(noise);
  // The corner is the centre less half the size, with y turned over: 640 + 130 - 1050 = -280 and
  // 360 + 70 - 750 = -320. Mirroring about the centre leaves it there, so the second check uses
  // the same numbers.
  EXPECT_EQ(CountWrong(Window::Picture(), large, 640 + 130 - 1050, 360 + 70 - 750), 0);
  image->Owner().SetScale({-1, 1});
  Mirror(large, true, false);
  EXPECT_EQ(CountWrong(Window::Picture(), large, 640 + 130 - 1050, 360 + 70 - 750), 0);
}

// Copies in the new size are made over several frames.
TEST_F(DrawTest, PicturesAreSharpAgainAfterAPinch) {
  Node* island = Box("island", {0, 0}, {1280, 720});
  std::vector<Image*> houses;
  for (uint32_t i = 0; i < 24; ++i) {
    // Six columns 200 apart and four rows 170 apart. At the final scale of 1.2 the gaps are 240
    // and 204 against a size of 180, so no house covers another.
    Vec2 at{float(i % 6) * 200 - 500, float(i / 6) * 170 - 250};
    houses.push_back(Box("house", at, {150, 150}, island)->Add<Image>());
    houses.back()->picture = Sprite::Make(Noise(400, 400, i));
  }
  for (float scale : {1.f, 1.05f, 1.1f, 1.15f, 1.2f}) {
    island->SetScale(scale);
    Stage::RunFrame(0.03f);
  }
  // The scale stays at 1.2 while the sharp copies are made; comparing at once could meet houses
  // not yet done.
  for (int i = 0; i < 30; ++i) Stage::RunFrame(0.03f);
  Pixels screen = Window::Shown();
  for (Image* house : houses) {
    Vec2 at = house->Owner().WorldPosition();
    // 150 * 1.2 = 180, and half of that leads from the centre to the corner. The expected picture
    // is resized straight from the 400 pixel original, so a copy of a copy would fail.
    Bitmap sharp = Resize(house->picture->texture->Pixels(), 180, 180);
    EXPECT_EQ(CountWrong(screen, sharp, int(640 + at.x - 90), int(360 - at.y - 90)), 0)
        << at.x << "," << at.y;
  }
}

TEST_F(DrawTest, DrawsANodeIntoAPicture) {
  Image* image = Paint({0, 0}, {100, 100}, kRed);
  Paint({0, 0}, {100, 100}, kBlue);
  // Only the given node is drawn, so the blue image on top of it is missing. The sprite has the
  // size of the screen, and pixels outside the node stay transparent.
  Ref<Sprite> sprite = Window::DrawToSprite(&image->Owner());
  EXPECT_EQ(sprite->size, Stage::ScreenSize());
  EXPECT_EQ(sprite->texture->Pixels().Row(360)[640], 0xffff0000u);
  EXPECT_EQ(sprite->texture->Pixels().Row(10)[10] >> 24, 0u);
}

TEST_F(DrawTest, TextIsMeasuredInTheCallThatSetsIt) {
  auto* text = Box("text", {0, 0}, {100, 0})->Add<Text>();
  text->fontSize = 20;
  text->SetText("一二三四");
  // Each character is as wide as the font size, 4 * 20 = 80, and a line is 24 high. The width of
  // 100 holds five, so seven characters take two lines and 48, and a width of 60 needs three.
  EXPECT_EQ(text->PreferredWidth(), 80);
  EXPECT_EQ(text->PreferredHeight(), 24);
  text->SetText("一二三四五六七");
  EXPECT_EQ(text->PreferredWidth(), 140);  // unwrapped
  EXPECT_EQ(text->LineCount(), 2);
  EXPECT_EQ(text->PreferredHeight(), 48);
  text->Owner().SetSizeDelta({60, 0});
  EXPECT_EQ(text->LineCount(), 3);
  text->SetText("一二三，四");  // no line begins with a comma
  EXPECT_EQ(text->LineCount(), 2);
  text->SetText("ab\r\ncd\n");
  // The \r\n counts as one break, and the final \n opens a third, empty line.
  EXPECT_EQ(text->LineCount(), 3);
  text->SetText(nullptr);
  EXPECT_EQ(text->PreferredHeight(), 0);
}

TEST_F(DrawTest, BestFitShrinksToTheNode) {
  // Five characters at 40 would need a width of 200. Without wrapping they must shrink to about 20
  // to fit into 100, which gives a height between 20 and 30.
  auto* text = Box("text", {0, 0}, {100, 30})->Add<Text>();
  text->fontSize = 40;
  text->bestFit = true;
  text->wrap = false;
  text->text = "一二三四五";
  text->LineCount();
  EXPECT_LE(text->PreferredHeight(), 30);
  EXPECT_GE(text->PreferredHeight(), 20);
}

// What other players write goes in as it comes: marks are taken out, all else is shown.
TEST_F(DrawTest, MarksInTexts) {
  auto* text = Box("text", {0, 0}, {0, 0})->Add<Text>();
  text->fontSize = 20;
  // plain is what remains once the marks are out; nullptr means that the text holds no valid mark
  // and is shown as written. The last case is broken UTF-8.
  struct Case {
    const char* marked;
    const char* plain;
  } cases[] = {
      {"<color=#ff0000>红</color>字", "红字"},
      {"<color=#ff000080>红", "红"},
      {"红</color>字</b></size>", "红字"},
      {"<color=#ff0000>一<color=#00ff00>二</color>三</color>四", "一二三四"},
      {"`cff0000红`C字", "红字"},
      {"<color=#zz0000>红", nullptr},
      {"<color=", nullptr},
      {"<colour>", nullptr},
      {"a<b", nullptr},
      {"`c12`", nullptr},
      {"1 < 2 > 0", nullptr},
      {"\xff\xe4\xbd", nullptr},
  };
  for (const Case& c : cases) {
    // Compares widths, not strings: the marked text read as rich must be as wide as the plain text
    // read literally by the same component.
    text->rich = true;
    text->text = c.marked;
    float width = text->PreferredWidth();
    text->rich = false;
    text->text = c.plain ? c.plain : c.marked;
    EXPECT_EQ(width, text->PreferredWidth()) << c.marked;
  }
}

TEST_F(DrawTest, MarksColourTheirTextOnly) {
  auto* text = Box("text", {0, 0}, {0, 0})->Add<Text>();
  text->fontSize = 40;
  // Two blocks of 40 are centred on the node, so -20 and 20 are their middles. The mark wins over
  // the colour of the text, which holds only for the second block.
  text->text = "<color=#b0532a>█</color>█";
  text->colour = Colour::FromRgba(kBlue);
  EXPECT_EQ(At({-20, 0}), 0xb0532affu);
  EXPECT_EQ(At({20, 0}), kBlue);
  text->tint.a = 0;
  EXPECT_EQ(At({20, 0}), kBlack);
}

TEST_F(DrawTest, MarkedColoursCanBeReadOnTheirGround) {
  auto brightness = [](Colour c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
  Colour onPaper = Colour::FromRgba(0x5b3a1aff), onWood = Colour::FromRgba(0xfff8e7ff);
  for (uint32_t marked : {0xff0000ffu, 0x00ff00ffu, 0x0000ffffu, 0xffff00ffu, 0x0b7d0bffu, 0xeaeaeaffu}) {
    Colour colour = Colour::FromRgba(marked);
    // Yellow has a brightness of 0.89 and must be darkened beside the dark paper colour, while
    // blue with 0.11 must be lightened beside the pale one.
    EXPECT_LT(brightness(ToneOf(colour, onPaper)), 0.5f) << marked;
    EXPECT_GT(brightness(ToneOf(colour, onWood)), 0.5f) << marked;
  }
  EXPECT_EQ(ToneOf(onPaper, Colour{}), onPaper);
  Colour faint = Colour::FromRgba(0xff000080);
  EXPECT_EQ(ToneOf(faint, onPaper).a, faint.a);
}

TEST_F(DrawTest, CaretFollowsTheText) {
  auto* text = Box("text", {0, 0}, {60, 100})->Add<Text>();
  text->fontSize = 20;
  text->align = Align::TopLeft;
  text->text = "一二三四";  // three bytes each; three fit into a line
  // The top of the node is at 50 and a line is 24 high, so the caret's lower edge is at 26. Byte 6
  // lies after two characters, -30 + 2 * 20 = 10.
  EXPECT_EQ(text->CaretAt(0), (Rect{-30, 26, 0, 24}));
  EXPECT_EQ(text->CaretAt(6).x, 10);
  // Byte 9 is where the line breaks, and the caret goes to the start of the next line: 50 - 2 * 24
  // = 2.
  EXPECT_EQ(text->CaretAt(9).y, 2);  // the second line
  EXPECT_EQ(text->CaretAt(12).x, -10);
  // -8 is nearest to the gap at -10, after the first character. The next point is past the end of
  // line two and gives the end of the text.
  EXPECT_EQ(text->ByteAt({-8, 40}), 3);
  EXPECT_EQ(text->ByteAt({25, 10}), 12);
}

TEST_F(DrawTest, ParticlesLiveTheirTime) {
  auto* stars = Box("stars", {0, 0}, {10, 10})->Add<Particles>();
  // Stopped first, so that all settings are in place when Play begins. Without speed the particles
  // stay where they were born, at the pixel that is read.
  stars->Stop();
  stars->loop = false;
  stars->duration = 0.2f;
  stars->burst = 5;
  stars->lifetime = {0.3f, 0.5f};
  stars->speed = {0, 0};
  stars->Play();
  EXPECT_NE(At({0, 0}), kBlack);
  for (int i = 0; i < 5; ++i) Stage::RunFrame(0.1f);
  // 0.5 seconds is past the duration of 0.2, but particles may live up to 0.5 after their birth.
  // By 1.0 all are gone and playing ends.
  EXPECT_TRUE(stars->IsPlaying());
  for (int i = 0; i < 5; ++i) Stage::RunFrame(0.1f);
  EXPECT_FALSE(stars->IsPlaying());
  EXPECT_EQ(At({0, 0}), kBlack);
}

TEST_F(DrawTest, FrameAnimationShowsItsPicturesInTurn) {
  Node* node = Box("flag", {0, 0}, {10, 10});
  auto* image = node->Add<Image>();
  auto* frames = node->Add<FrameAnimation>();
  frames->pictures = {Quarters(2), Quarters(4), Quarters(6)};
  frames->loop = false;
  int ends = 0;
  frames->finished.Add({frames, [&] { ++ends; }});
  frames->Play();
  EXPECT_EQ(image->picture, frames->pictures[0]);
  Stage::RunFrame(0.11f);
  EXPECT_EQ(image->picture, frames->pictures[1]);
  for (int i = 0; i < 5; ++i) Stage::RunFrame(0.1f);
  // Without a loop the last picture stays, and further frames do not raise finished a second time.
  EXPECT_EQ(image->picture, frames->pictures[2]);
  EXPECT_EQ(ends, 1);
}

TEST_F(DrawTest, FigureTellsItsMomentsAndLoops) {
  auto* figure = Box("pet", {0, 0}, {100, 100})->Add<Figure>();
  figure->picture = Quarters(10);
  std::string diary;
  figure->named.Add({figure, [&](const String& name) { diary += name.str() + " "; }});
  figure->finished.Add({figure, [&] {
                          diary += "end ";
                          // Starts the next movement from inside the handler of the last. Attack
                          // is played once because of the false; stand is played without it,
                          // loops, and so adds no further end to the diary.
                          if (figure->Playing() == "attack") figure->Play("stand");
                        }});
  figure->Play("attack", false);
  for (int i = 0; i < 30; ++i) Stage::RunFrame(0.033f);
  EXPECT_EQ(diary, "attack end ");
  EXPECT_EQ(figure->Playing(), "stand");
  for (int i = 0; i < 150; ++i) Stage::RunFrame(0.033f);
  EXPECT_EQ(figure->LoopCount(), 2);
  EXPECT_TRUE(figure->IsPlaying());
}

}  // namespace
