/*
 * Draws the treasure board and keeps it in step with the stage model. Build makes the tiles once
 * and centres the board on the player; after that, tiles and marker read the model in their frame
 * methods, so a change in the model needs no call here. Dragging moves the whole world node, and
 * the marker follows because it adds that node's position to its own.
 */
#include "treasure/board/board_view.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "data/seeds/treasure.h"
#include "treasure/board/screen.h"

namespace game {

REGISTER(TreasureMapWorld, "TreasureMapWorld")
REGISTER(TreasuereMapTile, "TreasuereMapTile")
REGISTER(TreasuereMapPlayer, "TreasuereMapPlayer")

static DataManager_TreasureMap& Manager() {
  return *DataManager_TreasureMap::instance();
}

void TreasureMapWorld::Build() {
  for (auto& row : CurStage().gridLines) {
    for (const Ref<TreasureMapGrid>& grid : row) {
      // Empty cells get no tile, so the children of trsTiles do not line up with cell indices; the
      // tile's name carries the index.
      if (grid->type == TREASUREMAP_GRID_TYPE_空) continue;
      Node* tile = tileSeed->Owner().Copy(trsTiles.Get());
      tile->SetName(Concat(grid->index));
      tile->Get<TreasuereMapTile>()->Setting(grid, Manager().GridToWorld(grid->gridX, grid->gridY));
      tile->SetActive(true);
    }
  }
  const TreasureMapGrid& start = *CurStage().player.onGrid;
  // Shifts the board by the negative of the start: a cell at (120, 60) puts the world at (-120,
  // -60), which brings that cell to the origin.
  Owner().SetPosition(Manager().GridToWorld(start.gridX, start.gridY) * -1);
}

void TreasureMapWorld::Frame() {
  if (MainData::role && Manager().curMapData && CurStage().player.direct == DIRECT_NONE)
    Manager().SetPlayerOnCurGrid();
}

void TreasureMapWorld::OnDrag(PointerEvent* event) {
  const auto& screen = SubScreen_TreasureMap::instance;
  if (screen && !screen->HasEffect()) Owner().SetPosition(Owner().Position() + event->delta);
}

// Back to where there is something to see.
void TreasureMapWorld::OnEndDrag(PointerEvent*) {
  if (!Manager().curMapData) return;
  // Half a side: 10 cells of width 100 give 500, so x is held within -500 to 500 and y within 0 to
  // 500.
  float length = float(CurStage().GetSideGridCount() * CurStage().seed->gridWidth()) / 2;
  Vec2 now = Owner().Position();
  Vec2 place{std::clamp(now.x, -length, length), std::clamp(now.y, 0.f, length)};
  if (place != now) Tween(&Owner(), 0.4f).Position(place).Easing(Ease::QuintOut).Start();
}

// --- tiles ---

void TreasuereMapTile::Setting(const Ref<TreasureMapGrid>& grid, Vec2 place) {
  data = grid;
  tandartPos = place;
  // The remainder picks one of four road pictures; map 6 uses road_2.
  road->SetPicture(Load<Sprite>(Concat("UI/TreasureMap/road_", CurStage().seed->MapId % 4, ".png")));
  objItme->SetPicture(Load<Sprite>(Concat("UI/TreasureMap/Grid/", grid->type, ".png")));
  // Sets visibility and position at once instead of waiting for the next update.
  Frame();
}

void TreasuereMapTile::Frame() {
  constexpr float kPressed = 10;
  if (!data || !MainData::role || !Manager().curMapData) return;
  objItme->Owner().SetActive(data->IsActive());
  bool isOn = CurStage().player.onGrid == data;
  Owner().SetPosition(tandartPos - Vec2{0, isOn ? kPressed : 0});
}

// --- the marker ---

void TreasuereMapPlayer::Started() {
  head->SetUrl(MainData::role->uAvatar);
}

void TreasuereMapPlayer::LateFrame() {
  const auto& screen = SubScreen_TreasureMap::instance;
  if (!screen || screen->isExited || !MainData::role || !Manager().curMapData) return;
  const TreasureMapPlayerInfo& player = CurStage().player;
  Owner().SetPosition(trsWorld->Position() + Vec2{float(player.x), float(player.y)});
  bool isSafe = bool(CurStage().GetBuff加无敌());
  // Acts on a change only; calling it each frame would restart the glow over and over.
  if (isSafe != trsSuperDefense->Owner().IsActiveSelf()) ShowDefense(isSafe);
}

void TreasuereMapPlayer::ShowDefense(bool shown) {
  trsSuperDefense->Owner().SetActive(shown);
  // The old tween is stopped and its handle emptied first, so two glows never work on the same
  // alpha.
  Tween::Stop(std::exchange(glow, {}));
  if (!shown) return;
  Ptr<Image> image = trsSuperDefense;
  glow = Tween(image.Get(), 1)
             .Value([image] { return image->colour.a; }, [image](float a) { image->colour.a = a; }, 0.5f)
             .Easing(Ease::SineInOut)
             .PingPong()
             .Start();
}

}  // namespace game
