// What the star box of the ladder held.
#pragma once

#include <functional>

#include "core/bon/bon.h"
#include "engine/draw/text.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// One reward as the server writes it, "Diamond:5": its icon's page and its text. Gold and food grow with the
// player's level. An unknown kind has no text.
struct StarReward {
  int page = -1;
  String text = "";
  static StarReward Read(const String& reward);
  static List<String> All(const BonDocument& reply);
  void ShowIn(ContentSwitcherUI& icons, Text& label) const;
};

// Something flies out of a box to its own place.
void FlyOutOf(const Node& box, Node* what, std::function<void()> done);

// All boxes at once: each opens with a tap; a tap on an open one closes the panel when no other is left.
class LadderStarRewardNewListItem;
class LadderStarRewardNew : public Component {
  TYPE(LadderStarRewardNew, Component)
  FIELD(blackBoard, Ptr<Node>);
  FIELD(itemSeed, Ptr<Node>);
  FIELD(trs_Parent, Ptr<Node>);
  std::function<void()> onComplete;
  List<String> datas;
  std::vector<Ptr<LadderStarRewardNewListItem>> lists;

  static void Show(const BonDocument& reply, std::function<void()> onComplete);
  void Init(const BonDocument& reply, std::function<void()> onComplete);
  void CheckReward();
  void Destroyed() override;

 private:
  static Routine PopIn(Ptr<LadderStarRewardNew> self);
};

class LadderStarRewardNewListItem : public Component {
  TYPE(LadderStarRewardNewListItem, Component)
  FIELD(anime, Ptr<ContentSwitcherUI>);  // the box, closed and open
  FIELD(switcher, Ptr<ContentSwitcherUI>);
  FIELD(content, Ptr<Node>);
  FIELD(rewardText, Ptr<Text>);
  FIELD(obj_奖励, Ptr<Node>);
  FIELD(parent, Ptr<LadderStarRewardNew>);
  bool isPoping = true, isComplete = false, first = true;

  void SetData(const String& reward);
  void RefreshRewardView(const String& reward);
  void ShowBoxAnim();
  ACTION(Btn_Clicked);
};

}  // namespace game
