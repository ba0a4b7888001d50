// A caravan that crosses the island as a balloon. A tap on a friend's one pays; the player's own only sets
// out.
#pragma once

#include <optional>

#include "engine/draw/text.h"
#include "social/trade/trade_data.h"
#include "ui/players/role_head.h"

namespace game {

class VisiteBalloon : public Component {
  TYPE(VisiteBalloon, Component)
  FIELD(船位, Ptr<Node>);
  FIELD(icon, Ptr<RoleHeadUI>);
  FIELD(nameLable, Ptr<Text>);
  FIELD(Tip, Ptr<Node>);          // shows where the balloon is while that is off the screen
  FIELD(tipRotation, Ptr<Node>);  // its arrow points there
  FIELD(tipIcon, Ptr<Node>);      // stays upright

  // Without an invitation it is the player's caravan; without a place it comes from the left edge.
  static void Show(const Ref<TradeInvite>& invite, std::optional<Vec2> from = {});
  static std::vector<VisiteBalloon*> All();
  static void RemoveMine();
  bool IsMine() const;
  const Ref<GD_Role>& Role() const { return role; }
  void KillMe();
  void Try收钱();
  bool IsBusy() const { return isBusy; }
  ACTION(Callback_Btn) { Try收钱(); }
  void LateFrame() override;
  void Destroyed() override;

  // Where two stretches cross; touching ones do not.
  static std::optional<Vec2> CheckPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d);

 private:
  void Construct(const Ref<TradeInvite>& invite, std::optional<Vec2> from);
  void KeepClear(const Node& menu);
  Ref<TradeInvite> tradeInvite;
  Ref<GD_Role> role;
  bool isBusy = false;
};

// On the caravans' layer of the island: lets friends' caravans in, one at a time.
class CaravanVisits : public Component {
  TYPE(CaravanVisits, Component)
  void Frame() override;
};

}  // namespace game
