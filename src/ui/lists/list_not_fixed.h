// A list of rows of different sizes: each row sets its own from its content. All rows exist and are bound in
// every late frame, so it serves short lists such as chats and rewards.
#pragma once

#include "ui/lists/list_view.h"

namespace game {

class ListViewNotFixed : public Component, public HandlesDrag {
  TYPE(ListViewNotFixed, Component)
  FIELD(itemSeed, Ptr<Node>);
  FIELD(scrollRect, Ptr<ScrollView>);
  FIELD(scrollbar, Ptr<Graphic>);
  FIELD(isHorizontal, bool);
  FIELD(padding, Insets);
  FIELD(spacing, float);

  DataSource dataSource;

  void SetDataSource(const DataSource& source) { dataSource = source; }
  void Refresh();
  ListViewItem* GetItemByData(const Object* data) const;  // that shows it now
  void ShowData(Object* data, bool freeMode = false);
  bool 已经同步() const { return content && content->ChildCount() == dataSource.Count(); }
  void MakeShowItemGoTween();
  void DestroyScrollBarGoTween();
  void DestroyShowItemGoTween();

  void Started() override;
  void LateFrame() override;
  void OnBeginDrag(PointerEvent* event) override;
  void OnDrag(PointerEvent* event) override {}
  void OnEndDrag(PointerEvent* event) override;

 private:
  void SetLength(float length);
  void LayOut();
  Ptr<Node> content, viewport;
  TweenHandle scrollBarGoTween, showItemGoTween;
  Ref<Object> showData;
  bool showDataFreeMode = false;
};

// --- shared by the lists whose rows are simply the children of their content ---

void DestroyRows(Node* content, int keep);  // the last ones first
ListViewItem* FindRow(const Node* list, const Object* data);
void UnbindRows(const Node* list);
// Moves the content there. The view gives way beyond its ends only meanwhile, unless `stayFree`: rows that
// are removed later must not leave an empty view behind.
TweenHandle GlideTo(ScrollView* view, Vec2 place, bool stayFree);
TweenHandle FadeTint(Graphic* graphic, float alpha, float seconds);

}  // namespace game
