// The player's diamonds, won and spent, a day at a time. The piece DiamondLog is such a view, for any panel.
#pragma once

#include "engine/widgets/button.h"
#include "ui/lists/list_view.h"

namespace engine {
class Text;
}

namespace game {

class BonDocument;

class ChargeInfo : public Object {
  TYPE(ChargeInfo, Object)
  ChargeInfo() = default;
  ChargeInfo(const String& text, int date, int FBbalance) : text(text), date(date), FBbalance(FBbalance) {}
  explicit ChargeInfo(const BonDocument& entry);
  String text;
  int date = 0;
  int FBbalance = 0;        // afterwards
  bool is购买钻石 = false;  // diamonds came in
};

class ChargeView : public Component {
  TYPE(ChargeView, Component)
  FIELD(列表, Ptr<ListView>);
  FIELD(日期, Ptr<Text>);
  FIELD(空提示, Ptr<Node>);
  FIELD(前, Ptr<Button>);
  FIELD(后, Ptr<Button>);
  int toDayDate = 0, curDayDate = 0;  // where days begin
  List<Ref<ChargeInfo>> chargeInfos;  // none until the first answer

  static int StartOfToday();  // by the servers' clock
  void Started() override;
  void Refresh();
  void 更新记录(int days = 0);  // of the day shown, or of the one `days` later, which is then shown
  ACTION(NextPage);
  ACTION(PrePage);
};

class ChargeListItem : public ListRow<ChargeInfo> {
  TYPE(ChargeListItem, ListViewItem)
  FIELD(信息, Ptr<Text>);
  void Refresh() override;
};

// The newest first; of the same second, as they must have followed each other.
bool IsNewer(const ChargeInfo& a, const ChargeInfo& b);

}  // namespace game
