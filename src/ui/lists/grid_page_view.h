// Data objects as cells on pages, as many columns and rows as fit. Pages turn by drag, flick and buttons.
#pragma once

#include "ui/lists/list_view.h"

namespace engine {
class Text;
}

namespace game {

class GridPageView : public Component, public HandlesDrag {
  TYPE(GridPageView, Component)
  FIELD(itemSeed, Ptr<Node>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(pageSeed, Ptr<Node>);  // carries a GridGroup with the padding and the least spacing
  FIELD(pageInfo, Ptr<Text>);

  DataSource dataSource;
  int gridCountInPageH = 1, gridCountInPageV = 1, gridCountPerPage = 1;
  int pageCount = 0, curPageIndex = 0;

  void SetDataSource(const DataSource& source) { dataSource = source; }
  const DataSource& GetDataSource() const { return dataSource; }
  void Refresh();
  ListViewItem* GetItem(int index);
  ListViewItem* GetItemByData(Object* data);
  int GetItemIndex(const ListViewItem* item) const;
  ACTION(NextPage);
  ACTION(PrePage);
  void SetPage(int page, bool 缓动);
  void SetLastPage();
  void GoToCurPage();
  void ClearGoTween();

  void Started() override;
  void LateFrame() override;
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override {}
  void OnEndDrag(PointerEvent* event) override;

 private:
  void FitCount(int count);
  void FitPages(int pages);
  void BindPage(int page);
  void HideCell(int index);

  Ptr<GridGroup> gridLayoutGroup;
  Ptr<Node> content, viewport;
  std::vector<Ptr<ListViewItem>> items;
  TweenHandle goTween;
};

class Button_NextPage : public Component {
  TYPE(Button_NextPage, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  ACTION(Clicked);
};
class Button_PrePage : public Component {
  TYPE(Button_PrePage, Component)
  FIELD(gridPageView, Ptr<GridPageView>);
  ACTION(Clicked);
};

}  // namespace game
