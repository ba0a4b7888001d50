// A full island, all of it in view: 400 buildings and 60 pets.
//
//   IslandFrame    at most 1.5 times its painting alone, which is IslandFrame less IslandThinks; under 33 ms
//   IslandPan      the same while a finger pans it
//   EnterIsland    under 1 s
//
// What it costs a player who only looks on, at 30 frames a second. The numbers are the zoom in percent (at
// home it begins with 120) and the window's height:
//
//   StandingVillage  a newcomer's, with pets in view: under 5 ms, 15% of a core; 8 ms in 1920 x 1080
//   StandingWindow   with nothing moving: under 1.6 ms, 5% of a core
//
// The longest frame, while a finger drags the island or two pinch it:
//
//   DraggedVillage   under 33 ms
//   PinchedVillage   under 50 ms in 1280 x 720
#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <ctime>

#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "core/updater.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "engine/draw/window.h"
#include "engine/resource/resource.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "server/tables.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"

using namespace game;

namespace {

constexpr float kFrame = 1 / 30.f;

void MakePlayer(int buildingCount, int petCount) {
  MainData::Clear();
  auto seeds = New<SD_AllSeeds>();
  seeds->__lazy = server::ReadTables(SOURCE_DIR "/server/tables");
  MainData::SetSd_allseeds(seeds);
  MainData::sd_allseeds2 = New<SD_AllSeeds2>();
  MainData::LoginDay = MainData::ServerTimeInt();
  BonDocument buildings, pets;
  const int kinds[] = {1001, 1002, 5003, 5064, 5004, 1004, 5005, 1006};
  for (int i = 0; i < buildingCount; ++i) {
    bool isHabitat = i < 20, isField = i >= 20 && i < 40;
    int x = i < 40 ? i % 8 * 5 : i % 40, y = i < 40 ? i / 8 * 5 : 25 + i / 40;
    buildings.Set(Concat(i + 1), BonDocument{{"mybId", i + 1},
                                             {"bId", isHabitat ? 2001
                                                     : isField ? 4001
                                                               : kinds[i % 8]},
                                             {"bLevel", 1},
                                             {"isConfirm", 1},
                                             {"inputcId", isField ? 8002 : 0},
                                             {"coordinate", Concat(x, ",", y)}});
  }
  for (int i = 0; i < petCount; ++i) {
    pets.Set(Concat(i + 1),
             BonDocument{{"mypId", i + 1}, {"pId", 10101 + i % 3}, {"pLevel", 1}, {"mybId", i / 3 + 1}});
  }
  MainData::role = New<GD_Role>();
  MainData::role->FromBon(
      BonDocument{{"uId", 1}, {"level", 50}, {"mybuildings", buildings}, {"mypets", pets}});
}

Node* OpenStage(bool paints, float height = 720) {
  Stage::Clear();
  static const bool content = [] {
    AddResourceSource(FolderSource(BUILD_DIR "/content"));
    return true;
  }();
  (void)content;
  Window::Open({"bench", {std::round(height * 16 / 9), height}, false, paints});
  Node* top = Node::Make("ui");
  top->SetAnchors({0, 0}, {1, 1});
  Stage::Place(top);
  return top;
}

void Enter(bool paints, int buildings = 400, int pets = 60, float height = 720) {
  Node* top = OpenStage(paints, height);
  MakePlayer(buildings, pets);
  Load<Template>("Village/VillageUI.prefab")->Copy(top);
  for (int i = 0; i < 5; ++i) Stage::RunFrame(kFrame);
  FarmWorldView::instance->SetZoom(0.4f, {0, 0});
  for (int i = 0; i < 30; ++i) Stage::RunFrame(kFrame);
}

void IslandFrame(benchmark::State& state) {
  Enter(true);
  for (auto _ : state) Stage::RunFrame(kFrame);
}
BENCHMARK(IslandFrame)->Unit(benchmark::kMillisecond);

void IslandThinks(benchmark::State& state) {
  Enter(false);
  for (auto _ : state) Stage::RunFrame(kFrame);
}
BENCHMARK(IslandThinks)->Unit(benchmark::kMillisecond);

void IslandPan(benchmark::State& state) {
  Enter(true);
  DragLayers& layers = *FarmWorldView::instance->dragLayers;
  FarmWorldView::instance->SetZoom(0.7f, {0, 0});
  float way = 0;
  for (auto _ : state) {
    layers.SetMainLayerPos({100 * std::sin(way += 0.05f), 60 * std::cos(way)});
    Stage::RunFrame(kFrame);
  }
}
BENCHMARK(IslandPan)->Unit(benchmark::kMillisecond);

// A newcomer's island, with the nests and their pets in the middle.
FarmWorldView& EnterNewcomer(const benchmark::State& state) {
  Enter(true, 40, 12, float(state.range(1)));
  FarmWorldView& view = *FarmWorldView::instance;
  view.SetZoom(float(state.range(0)) / 100, {0, 0});
  view.Do镜头跟随(10, 2);
  for (int i = 0; i < 150; ++i) Stage::RunFrame(kFrame);  // until each size of a breathing pet has come twice
  return view;
}

void StandingVillage(benchmark::State& state) {
  EnterNewcomer(state);
  for (auto _ : state) Stage::RunFrame(kFrame);
}
BENCHMARK(StandingVillage)
    ->Unit(benchmark::kMillisecond)
    ->ArgsProduct({{30, 50, 90, 107, 120, 150, 240}, {720, 1080}});

// CPU time, since other processes may be running.
template <class Move>
void LongestFrame(benchmark::State& state, Move move) {
  FarmWorldView& view = EnterNewcomer(state);
  clock_t longest = 0;
  int frame = 0;
  for (auto _ : state) {
    move(view, frame++);
    clock_t start = std::clock();
    Stage::RunFrame(kFrame);
    longest = std::max(longest, std::clock() - start);
  }
  state.counters["longest"] = double(longest) * 1000 / CLOCKS_PER_SEC;
}

void DraggedVillage(benchmark::State& state) {
  Vec2 start;
  LongestFrame(state, [&](FarmWorldView& view, int frame) {
    DragLayers& layers = *view.dragLayers;
    if (frame == 0) start = layers.mainLayer().obj->WorldPosition();
    layers.SetMainLayerPos(start + Vec2{600 * std::sin(frame * 0.1f), 300 * std::sin(frame * 0.13f)});
  });
}
BENCHMARK(DraggedVillage)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(300)
    ->ArgsProduct({{30, 50, 90, 120, 240}, {720, 1080}});

// Two seconds of moving fingers, one of rest.
void PinchedVillage(benchmark::State& state) {
  LongestFrame(state, [&](FarmWorldView& view, int frame) {
    float zoom = float(state.range(0)) / 100;
    if (frame % 90 < 60) view.SetZoom(zoom * (1 + 0.5f * std::sin(float(frame) * 0.1f)), {200, 100});
  });
}
BENCHMARK(PinchedVillage)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(360)
    ->ArgsProduct({{50, 90, 120, 200}, {720, 1080}});

void StandingWindow(benchmark::State& state) {
  Node* top = OpenStage(true);
  MakePlayer(0, 0);
  Load<Template>("UI/Setting/Setting.prefab")->Copy(top);
  for (int i = 0; i < 60; ++i) Stage::RunFrame(kFrame);
  for (auto _ : state) Stage::RunFrame(kFrame);
}
BENCHMARK(StandingWindow)->Unit(benchmark::kMillisecond);

void EnterIsland(benchmark::State& state) {
  for (auto _ : state) Enter(true);
}
BENCHMARK(EnterIsland)->Unit(benchmark::kMillisecond);

}  // namespace
