// The board of the treasure digging: a square of covered cells, seen from a corner. A dug cell that is empty
// says how far the next treasure is. Two fingers zoom.
//
// Cells are addressed by their number, from 1, row after row.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/scroll_view.h"
#include "shop/bag/stuff_info.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class GameCmdContext;
class MiniGame002;
class TreasureMapRewardMember;

enum TreasureCell { kCovered, kTreasure, kFoundTreasure = 3, kDugEmpty };

class MiniGame002_MapItem : public Component {
  TYPE(MiniGame002_MapItem, Component)
  using Callback = std::function<void()>;
  FIELD(mainView, Ptr<MiniGame002>);
  FIELD(switcher, Ptr<ContentSwitcherUI>);  // a page for each kind of cell
  FIELD(text_最近距离, Ptr<Text>);
  FIELD(effect_铲子, Ptr<Node>);
  FIELD(trs_宝箱, Ptr<Node>);
  FIELD(trs_eff, Ptr<Node>);
  FIELD(eff_光, Ptr<Node>);
  FIELD(selectable, Ptr<Button>);
  FIELD(cover, Ptr<Image>);
  FIELD(教学问号, Ptr<Node>);  // there may be a treasure
  FIELD(tipsPos, Ptr<Node>);
  FIELD(imageGroupUI, Ptr<ImageGroupUI>);  // what can be won
  FIELD(stuffInfoUI, Ptr<StuffInfoUI>);

  int state = kCovered;  // as the board was built; a found treasure changes it
  int num = 0;

  void SetData(int state, int num);
  void Refaresh();
  void ShowNum(int distance, bool withTips, float tipsTime);
  void Show教学();   // no treasure can be here
  void Show教学2();  // one may be

  // The shovel works; then nothing comes to light, or a chest with what the reply brings (none: practice).
  void Effect_开始挖矿();
  void Effect_结束挖矿_未中(Callback onComplete);
  void Effect_结束挖矿_挖中(GameCmdContext* ctx, Callback onComplete);

 private:
  void OpenChest();
  void RewardView(const TreasureMapRewardMember* won, Callback onComplete);
  void Fly(Node* picture, Node* target, float speed, Callback onComplete);
};

class MiniGame002_Map : public Component {
  TYPE(MiniGame002_Map, Component)
  FIELD(seed, Ptr<Node>);
  FIELD(trs, Ptr<Node>);
  FIELD(mainView, Ptr<MiniGame002>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD_SET(width, 160, float);
  FIELD_SET(height, 80, float);
  int 地图长度 = 8;  // cells on a side
  std::vector<Ptr<MiniGame002_MapItem>> objs;

  void CrateMap(const std::vector<int>& cells);
  MiniGame002_MapItem& At(int num) const { return *objs[size_t(num) - 1]; }
  float Zoom() const { return scaleRate; }
  bool IsPinched() const { return isNiehe; }  // until all fingers are up: none of them digs
  void Frame() override;

 private:
  void SetZoom(float zoom);
  float scaleRate = 1, 最远视野距离 = 0.5f;
  float oldDictanse = 0, oldScaleRate = 1;  // when two fingers went down
  bool isZooming = false;                   // two fingers are down
  bool isNiehe = false;                     // one of them still is
};

// From the cell to the nearest treasure that is still covered; diagonal steps count one. 99 without one.
int Get最近宝藏距离(const std::vector<int>& cells, int num);
// A new board. The first cell never holds a treasure.
std::vector<int> HideTreasures(int treasures, int cells);

}  // namespace game
