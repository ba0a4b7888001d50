/*
 * Holds the rules of the digging board and lays it out as a diamond of cells that two fingers can
 * zoom. The board arrives as a flat list of cell kinds, whose size gives the side of the square;
 * CrateMap turns it into cell objects and sets the zoom at which the whole width fits.
 */
#include "activities/digging/board.h"

#include <algorithm>
#include <cmath>

#include "activities/digging/screen.h"
#include "core/random.h"
#include "engine/input/input.h"
#include "net/request.h"

namespace game {

REGISTER(MiniGame002_Map, "MiniGame002_Map")

// --- rules ---

static int SideOf(const std::vector<int>& cells) {
  // Rounded down: 64 cells give 8, and cells beyond the last full square are left out.
  return int(std::sqrt(float(cells.size())));
}

int Get最近宝藏距离(const std::vector<int>& cells, int num) {
  constexpr int kNone = 99;
  int side = SideOf(cells), row = (num - 1) / side, column = (num - 1) % side, nearest = kNone;
  for (int i = 0; i < side * side; ++i) {
    if (cells[size_t(i)] != kTreasure || i == num - 1) continue;
    // From row 1, column 2 to a treasure in row 4, column 3 the distance is max(3, 1) = 3.
    nearest = std::min(nearest, std::max(std::abs(i / side - row), std::abs(i % side - column)));
  }
  return nearest;
}

std::vector<int> HideTreasures(int treasures, int count) {
  std::vector<int> cells(size_t(std::max(1, count)), kCovered), free;
  for (int i = 1; i < count; ++i) free.push_back(i);
  for (; treasures > 0 && !free.empty(); --treasures) cells[size_t(Random::Take(free))] = kTreasure;
  return cells;
}

// --- the board ---

void MiniGame002_Map::CrateMap(const std::vector<int>& cells) {
  地图长度 = SideOf(cells);
  int count = 地图长度 * 地图长度;
  for (int i = 0; i < count; ++i) {
    if (i >= int(objs.size())) objs.push_back(seed->Copy(trs.Get())->Get<MiniGame002_MapItem>());
    int row = i / 地图长度, column = i % 地图长度;
    Node& cell = objs[size_t(i)]->Owner();
    cell.SetActive(true);
    cell.SetName(Concat(i + 1));
    // With side 8 and the default sizes, cell 1 lies at (0, 280), cell 8 at (560, 0) and cell 64
    // at (0, -280).
    cell.SetPosition({float(column - row) * width / 2, float(地图长度 - 1 - row - column) * height / 2});
    objs[size_t(i)]->SetData(cells[size_t(i)], i + 1);
  }
  for (; int(objs.size()) > count; objs.pop_back()) objs.back()->Owner().Destroy();
  trs->SetSize(Vec2{width, height} * float(地图长度 + 1));
  trs->SetPosition({});
  最远视野距离 = Owner().Size().x / (width * (float(地图长度) + 0.5f));
  SetZoom(最远视野距离);
}

void MiniGame002_Map::SetZoom(float zoom) {
  scaleRate = zoom;
  trs->SetScale(zoom);
}

void MiniGame002_Map::Frame() {
  constexpr float kNearest = 1.5f;
  const std::vector<Touch>& touches = Input::Touches();
  bool wasZooming = std::exchange(isZooming, touches.size() > 1);
  if (touches.empty()) {
    // Lifting one of two fingers is not enough to end the pinch.
    isNiehe = false;
    scrollRect->SetEnabled(true);
  }
  if (!isZooming) return;
  float distance = std::max(1.f, (touches[0].position - touches[1].position).Length());
  if (!wasZooming) {
    isNiehe = true;
    oldDictanse = distance;
    oldScaleRate = scaleRate;
    scrollRect->SetEnabled(false);
  }
  // The inner min keeps the lower limit from exceeding the upper one, which std::clamp requires.
  // Spreading from 200 to 300 turns 0.6 into 0.9.
  SetZoom(std::clamp(oldScaleRate * distance / oldDictanse, std::min(最远视野距离, kNearest), kNearest));
}

}  // namespace game
