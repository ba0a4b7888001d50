// Data objects as cells on pages, as many columns and rows as fit. Pages turn by drag, flick and buttons.
#pragma once

#include "engine/widgets/layout.h"
#include "ui/lists/data_view.h"

namespace engine {
class Text;
}

namespace game {

class GridPageView : public ScrolledDataView, public HandlesScroll {
  TYPE(GridPageView, ScrolledDataView)
  FIELD(pageSeed, Ptr<Node>);  // carries a GridGroup with the padding and the least spacing
  FIELD(pageInfo, Ptr<Text>);

  int gridCountInPageH = 1, gridCountInPageV = 1, gridCountPerPage = 1;
  int pageCount = 0, curPageIndex = 0;

  ListViewItem* GetItem(int index);
  ListViewItem* GetItemByData(Object* data);
  int GetItemIndex(const ListViewItem* item) const;
  ACTION(NextPage);
  ACTION(PrePage);
  void SetPage(int page, bool 缓动);
  Node* TurnTo(Object* data);  // its cell, on the page that is shown now; none when it is not in the list
  void SetLastPage();
  void GoToCurPage();
  void ClearGoTween();

  void Started() override;
  void LateFrame() override;
  void OnScroll(PointerEvent* event) override;  // a notch of the wheel turns a page

 protected:
  void DragBegins() override;
  void DragEnds() override;

 private:
  void FitGrid();
  void FitNewShape();
  void FitCount(int count);
  void FitPages(int pages);
  void BindPage(int page);
  void HideCell(int index);

  Ptr<GridGroup> gridLayoutGroup;
  Insets leastPadding;  // as the panel has them
  Vec2 leastSpacing;
  Vec2 fitted;        // the view's size for which columns and rows were counted
  float notches = 0;  // of the wheel, since the last page
  std::vector<Ptr<ListViewItem>> items;
  TweenHandle goTween;
};

// The arrows beside the pages are faint while there is no page that way.
class Button_NextPage : public Component {
  TYPE(Button_NextPage, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  ACTION(Clicked);
  void Frame() override;
};
class Button_PrePage : public Component {
  TYPE(Button_PrePage, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  ACTION(Clicked);
  void Frame() override;
};

}  // namespace game
