// What a frame costs, compared with a plain loop that draws the same pictures with the same library.
//
//   Frame        at most 1.3 times PlainLoop, and 0 allocations
//   OpenPanel    under 0.5 ms
//   FirstPicture under 1 s from the start of the process
#include <benchmark/benchmark.h>

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>

#include "engine/draw/figure.h"
#include "engine/draw/image.h"
#include "engine/draw/text.h"
#include "engine/draw/window.h"
#include "engine/tree/stage.h"
#include "engine/tween/tween.h"

using namespace engine;

// Counts what the whole process asks for, the libraries included.
static std::atomic<long> allocations;
extern "C" {
// The C library's own entry points. The replacements below forward to them, since a call to malloc
// from inside malloc would never end.
void* __libc_malloc(size_t size);
void* __libc_calloc(size_t count, size_t size);
void* __libc_realloc(void* memory, size_t size);
// Defined in the program with C linkage, it takes the place of the library's function for shared
// libraries as well. free needs no counterpart, because the memory still comes from the same
// allocator. The counter is atomic since other threads allocate too.
void* malloc(size_t size) {
  ++allocations;
  return __libc_malloc(size);
}
void* calloc(size_t count, size_t size) {
  ++allocations;
  return __libc_calloc(count, size);
}
void* realloc(void* memory, size_t size) {
  ++allocations;
  return __libc_realloc(memory, size);
}
}

namespace {

constexpr int kPictures = 600, kTexts = 100, kTweens = 50, kNodes = 3000, kSize = 64;

// A disc with a soft edge: the alpha falls with the squared distance from the centre. At (32, 32)
// in is 4096, and 4096 / 8 = 512 is cut to 255; at (0, 32) dx is -64, in is 0 and the pixel is
// transparent. The top byte of rgb has to be 0, because the alpha is merged in with an or.
Bitmap Ball(uint32_t rgb) {
  Bitmap bitmap(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      int dx = 2 * x - kSize, dy = 2 * y - kSize;
      int in = kSize * kSize - dx * dx - dy * dy;
      bitmap.Row(y)[x] = uint32_t(std::clamp(in / 8, 0, 255)) << 24 | rgb;
    }
  }
  return bitmap;
}
// A grid of 30 columns with the origin in the middle of the window: picture 0 is at (-600, -320),
// picture 599 at (589, 288).
Vec2 PlaceOf(int i) {
  return {float(i % 30) * 41 - 600, float(i / 30) * 32 - 320};
}

// Rows of a label and a few empty nodes each, as screens have them.
void FillStage() {
  Window::Open({"bench", {1280, 720}, false});
  Node* top = Node::Make("top");
  Stage::Place(top);
  Ref<Sprite> pictures[4];
  for (uint32_t i = 0; i < 4; ++i) pictures[i] = Sprite::Make(Ball(0xf59f1a + i * 0x2030));
  // Starts at 1 for the top node. With 600 pictures and 100 labels it reaches 701, and the last
  // loop adds the 2299 empty nodes missing from 3000.
  int nodes = 1;
  Node* node = nullptr;
  for (int i = 0; i < kPictures; ++i, ++nodes) {
    node = Node::Make("picture", top);
    node->SetPosition(PlaceOf(i));
    node->SetSizeDelta({kSize, kSize});
    node->Add<Image>()->picture = pictures[i % 4];
    if (i < kTexts) {
      Node* label = Node::Make("label", node);
      label->SetSizeDelta({100, 30});
      label->Add<Text>()->text = String(Concat("等级", i));
      ++nodes;
    }
    if (i < kTweens) Tween(node, 1).Position({0, 1}, Tween::By).PingPong().Start();
  }
  while (nodes++ < kNodes) Node::Make("empty", top->Child(nodes % kPictures));
  // Frames run ahead of the measurement, so that what is allocated only at the start doesn't count
  // for Frame.
  for (int i = 0; i < 100; ++i) Stage::RunFrame(0.033f);
}

void Frame(benchmark::State& state) {
  FillStage();
  // Read after FillStage, so that building the stage is left out.
  long before = allocations;
  for (auto _ : state) Stage::RunFrame(0.033f);
  state.counters["allocations"] = double(allocations - before) / double(state.iterations());
  Stage::Clear();
  Window::Close();
}
BENCHMARK(Frame)->Unit(benchmark::kMillisecond)->MinTime(2);

void PlainLoop(benchmark::State& state) {
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
  auto make = [&](int width, int height) {
    SDL_Texture* made =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
    return made;
  };
  SDL_Texture* ball = make(kSize, kSize);
  SDL_UpdateTexture(ball, nullptr, Ball(0xf59f1a).argb.data(), kSize * 4);
  SDL_Texture* label = make(80, 40);
  // The label's pixels are borrowed from a ball, as only their number matters. Rows of 320 bytes
  // start 160 bytes apart, so the last one ends at 39 * 160 + 320 = 6560 of the ball's 16,384
  // bytes.
  SDL_UpdateTexture(label, nullptr, Ball(0).argb.data(), 80 * 4 / 2);
  for (auto _ : state) {
    SDL_RenderClear(renderer);
    for (int i = 0; i < kPictures; ++i) {
      Vec2 at = PlaceOf(i);
      // From the centre of a picture with y up to the corner of a rectangle with y down: 1280 / 2
      // - 32 = 608 and 720 / 2 - 32 = 328.
      SDL_Rect place{int(at.x) + 608, 328 - int(at.y), kSize, kSize};
      SDL_RenderCopy(renderer, ball, nullptr, &place);
      if (i >= kTexts) continue;
      // Centres the label on its picture: (64 - 80) / 2 = -8 and (64 - 40) / 2 = 12.
      place = {place.x - 8, place.y + 12, 80, 40};
      SDL_RenderCopy(renderer, label, nullptr, &place);
    }
    SDL_RenderPresent(renderer);
  }
  // This frees the textures too. The surface goes last, because the renderer draws into it.
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(surface);
}
BENCHMARK(PlainLoop)->Unit(benchmark::kMillisecond)->MinTime(2);

// 200 nodes with 40 components, copied and placed.
void OpenPanel(benchmark::State& state) {
  Node* seed = Node::Make("panel");
  for (int i = 1; i < 200; ++i) {
    // The first 19 parts hang directly below the panel, the others below one of those: part 20
    // goes to child 1.
    Node* node = Node::Make("part", i < 20 ? seed : seed->Child(i % 19));
    if (i % 10 == 0) node->Add<Image>();
    if (i % 10 == 1) node->Add<Text>()->text = "确定";
  }
  long before = allocations;
  for (auto _ : state) {
    Node* panel = seed->Copy();
    Stage::Place(panel);
    state.PauseTiming();
    panel->DestroyNow();
    Stage::RunFrame(0);
    state.ResumeTiming();
  }
  // Pausing stops the clock but not the counter, so the allocations of the removal and of the
  // empty frame are included.
  state.counters["allocations"] = double(allocations - before) / double(state.iterations());
  seed->DestroyNow();
  Stage::Clear();
}
BENCHMARK(OpenPanel)->Unit(benchmark::kMicrosecond);

// Sixty figures of different kinds, from nothing to their first frame.
void SixtyFigures(benchmark::State& state) {
  for (auto _ : state) {
    // The window is opened and closed within the timed pass, so its cost is part of the result.
    Window::Open({"bench", {1280, 720}, false});
    for (int i = 0; i < 60; ++i) {
      Node* node = Node::Make("figure");
      Stage::Place(node);
      node->SetPosition(PlaceOf(i * 10));
      node->SetSizeDelta({90, 90});
      // A colour of its own for each figure; the last, 59 * 0x40404 = 0xececec, still leaves the
      // alpha byte free.
      node->Add<Figure>()->picture = Sprite::Make(Ball(uint32_t(i) * 0x40404));
    }
    Stage::RunFrame(0.033f);
    Stage::Clear();
    Window::Close();
  }
}
BENCHMARK(SixtyFigures)->Unit(benchmark::kMillisecond);

void FirstPicture(benchmark::State& state) {
  for (auto _ : state) {
    if (std::system("\"" BUILD_DIR "/src/client\" --demo 0.03 >/dev/null 2>&1") != 0)
      state.SkipWithError("no client");
  }
}
// The work happens in a child process, whose CPU time doesn't count for this one; only real time
// shows it.
BENCHMARK(FirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
