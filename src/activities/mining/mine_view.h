// The mine: a map of tiles that can be dragged about. A tap digs.
//
// A tile is a diamond of 160 by 80; its node stands at the top corner of its cell.
#pragma once

#include <functional>

#include "activities/mining/mine_map.h"
#include "engine/draw/text.h"
#include "ui/boxes/tooltip.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class DragLayers;
class MineMenuView;

class MineMapTile : public Component {
  TYPE(MineMapTile, Component)
  // Children of trsFrames, of which one is shown.
  static constexpr int Ani_矿格_背景 = 0, Ani_矿格_空 = 1, Ani_矿格_未知地 = 2, Ani_矿格_已挖空坑 = 3,
                       Ani_矿格_已挖宝坑无牌 = 4, Ani_矿格_铲子 = 5, Ani_矿格_宝箱 = 6, Ani_矿格_现宝 = 7;
  FIELD(trsFrames, Ptr<Node>);
  FIELD(textDistance, Ptr<Text>);
  Ref<MineMapGrid> data;
  int lastType = -1;
  void Setting(const Ref<MineMapGrid>& grid);
  void SetAnimation(int index);
  Rect GetGridRect() const;
  void Frame() override;
};

class MineWorldView : public FullScreenUI {
  TYPE(MineWorldView, FullScreenUI)
  static constexpr int MAP_MAX_GH = 8, MAP_MAX_GV = 8;
  static constexpr int FARM_GRILD_WIDTH = 160, FARM_GRILD_HEIGHT = 80;
  static constexpr int WORLD_WIDTH = 1280, WORLD_HEIGHT = 640;
  FIELD(menuView, Ptr<MineMenuView>);
  FIELD(trsTilesRoot, Ptr<Node>);
  FIELD(trsTileUp, Ptr<Node>);
  FIELD(trsEffectRoot, Ptr<Node>);  // nothing is dug while something is in it
  FIELD(titleSeed, Ptr<Node>);
  FIELD(rectIslandArea, Ptr<Node>);
  FIELD(dragLayers, Ptr<DragLayers>);
  static inline Ptr<MineWorldView> instance;
  Ref<MineMapData> mapData;
  Ptr<Tooltip> last;

  static void ShowAsync();
  static Vec2 GridToWorld(int gx, int gy);
  static Vec2 WorldToGrid(Vec2 pos);  // x, and the distance below the area's upper edge
  static int PointToGrid(float pos, int gridSize);
  Vec2 WorldCenterToGrid(Vec2 worldPos) const;
  MineMapTile* getBuildingItembyGpos(int gx, int gy) const;
  void InitSence();  // also after a reset

  void 挖动画();
  void Callback_铲子动画播放完毕();
  void ShowMsg矿藏枯竭();
  int Get自动挖矿需要空白背包格数() const { return mapData->Get剩余矿格数(); }
  void Try自动挖矿(std::function<void()> onComplete);

  void Created() override;
  void Started() override;
  void Frame() override;
  void Destroyed() override;

 private:
  void FitCave();
  void FollowPointer();
  void TapAt(Vec2 world);
  void Dig();
  void ShowTip(const String& text, const MineMapGrid& cell, float up);
  void DigAll();
  void RaiseOre(const Ref<MineInfo>& ore, const String& summary);

  bool isInit = false, isPressed = false, isDraging = false;
  Vec2 posOnMouseDown;
};

}  // namespace game
