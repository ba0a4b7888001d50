// The seekers of the gem hunt, and what they bring.
#pragma once

#include <functional>

#include "engine/widgets/selectable.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// Only one who is lit can be sent.
class FindGemItem : public Object {
  TYPE(FindGemItem, Object)
  using Callback = std::function<void(FindGemItem*)>;
  FindGemItem() = default;
  FindGemItem(int place, bool isLit, Callback callback);
  void Clicked() { clicked(this); }
  int index = 0;
  bool enabled = false;
  int money = 0;  // what a hunt costs
  Callback clicked;
};

class FindGemListItem : public ListRow<FindGemItem> {
  TYPE(FindGemListItem, ListViewItem)
  FIELD(图标, Ptr<ImageGroupUI>);
  FIELD(图标2, Ptr<ImageGroupUI>);  // the gems that this one knows best
  FIELD(数量, Ptr<Text>);
  FIELD(面板A, Ptr<Selectable>);
  FIELD(面板B, Ptr<Selectable>);
  FIELD(按钮条, Ptr<Node>);
  void Refresh() override;
  ACTION(Clicked);
};

// One result: gold, crystals, or a gem.
struct FindGemRecord {
  // "11000,1,1112,0": who is lit afterwards, the kind of result, its number, who was sent. `allExp`: the
  // crystals that the player had before.
  FindGemRecord(const String& data, int allExp);
  static int GetNpcCost(int index);
  String Content() const;

  String npcState;
  int index = 0;
  int money = 0, gemType = 0, exp = 0;
  int64_t showMoney = 0;  // the player's gold after it
  int allExp = 0;         // and the crystals
  int changeMoney = 0;
};

}  // namespace game
