// The weddings to which the player may go now.
#pragma once

#include "marriage/wedding/wedding_save.h"
#include "ui/lists/grid_page_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class WeddingListItemUI;

class WeddingListUI : public Component {
  TYPE(WeddingListUI, Component)
  FIELD(list, Ptr<GridPageView>);
  static void Show();
  // The cell passes itself, which tells the list both the wedding and what to redraw.
  ACTION(OnItem随礼, WeddingListItemUI* cell);
  ACTION(OnItem参加, WeddingListItemUI* cell);
  ACTION(OnClose);
  void Enabled() override;
};

class WeddingListItemUI : public ListRow<WeddingListItemData> {
  TYPE(WeddingListItemUI, ListViewItem)
  FIELD(bg, Ptr<ImageGroupUI>);
  FIELD(cs, Ptr<ContentSwitcherUI>);  // by size
  FIELD(desc, Ptr<Text>);
  FIELD(gift, Ptr<Node>);
  // Null until the row has been given its data, so callers test it first.
  const Ref<WeddingListItemData>& Wedding() const { return data; }
  void Refresh() override;
  void Enabled() override;

 private:
  // Kept apart from Refresh so that Enabled can update the button alone.
  void ShowGift();
};

}  // namespace game
