// Arranges the children of its own node into pages, and the row of dots that shows the page.
#pragma once

#include "core/game.h"
#include "engine/draw/text.h"
#include "engine/tween/tween.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"

namespace game {

// One toggle for each page; the first child is the seed of the others.
class TogglePoints : public Component {
  TYPE(TogglePoints, Component)
  void SetCount(int count);
  void SetCurrentIdx(int idx);
  int countMax = 1;

 private:
  std::vector<Ptr<Toggle>> tList;
};

class GridPageViewIII : public Component {
  TYPE(GridPageViewIII, Component)
  FIELD_SET(CellWidth, 60, float);
  FIELD_SET(CellHeight, 60, float);
  FIELD_SET(PageSpacingX, 40, float);
  FIELD_SET(PageSpacingY, 40, float);
  FIELD_SET(ColumnCount, 3, int);
  FIELD_SET(RowCount, 3, int);
  FIELD(BtnLeft, Ptr<Button>);
  FIELD(BtnRight, Ptr<Button>);
  FIELD(ShowPageText, Ptr<Text>);
  FIELD(togglePoints, Ptr<TogglePoints>);
  int page = 0;
  int pageViewCount = 0;

  void Reposition();  // after children were added or removed
  ACTION(addPage) { SetPage(true); }
  ACTION(subPage) { SetPage(false); }
  void SetPage(bool add);
  void UpdateView();
  void UpdateRect();
  void UpdateCellPos();
  static bool IsItemInCurPage(const Node* item);

  void Started() override { Reposition(); }
  void Frame() override;

 private:
  void Init();
  bool init = false;
  int oldColumnCount = 0, oldRowCount = 0;
  float CellSpacingX = 0, CellSpacingY = 0;
  float MounseDownX = 0;
  bool isSwipe = false;
  TweenHandle goTween;
};

}  // namespace game
