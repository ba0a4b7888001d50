/*
 * Flies caravans across the island as balloons, the player's own and those of visitors, and lets
 * the player collect a visitor's coins. CaravanVisits checks each frame whether a new visitor may
 * come, and Show copies the balloon's template and sets it up with Construct. A balloon ends when
 * its flight is over, when the reply to Try收钱 arrives, or through RemoveMine. While a visitor is
 * off the screen, LateFrame puts a pointer at the edge, and KeepClear moves it away from the main
 * screen's buttons.
 */
#include "social/trade/balloon.h"

#include <algorithm>
#include <cmath>

#include "core/main_data.h"
#include "core/random.h"
#include "core/root/logic_screen.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/rules/caravans.h"
#include "engine/template/template.h"
#include "engine/tween/tween.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "res/res2.h"
#include "ui/players/shown_name.h"
#include "ui/screens.h"
#include "village/effects/feedback.h"
#include "village/hud.h"
#include "village/island/farm_world_view.h"

namespace game {

REGISTER(VisiteBalloon, "VisiteBalloon")
REGISTER(CaravanVisits, "CaravanVisits")

// --- all of them ---

std::vector<VisiteBalloon*> VisiteBalloon::All() {
  // Without an island view there are no balloons, so callers need no check of their own.
  FarmWorldView* view = FarmWorldView::instance.Get();
  if (!view) return {};
  return view->trsTradeShip->GetAllBelow<VisiteBalloon>();
}

void VisiteBalloon::RemoveMine() {
  // All returns a separate vector, so destroying balloons doesn't disturb the loop.
  for (VisiteBalloon* balloon : All()) {
    if (balloon->IsMine()) balloon->KillMe();
  }
}

static std::vector<VisiteBalloon*> Visitors() {
  auto all = VisiteBalloon::All();
  std::erase_if(all, [](VisiteBalloon* balloon) { return balloon->IsMine(); });
  return all;
}

// For the harvest of everything: takes the next one's coins, and says whether there was one.
NEWS(CollectBalloon, [] {
  for (VisiteBalloon* balloon : Visitors()) {
    // A busy balloon already waits for its reply; skipping it lets the next call reach another
    // one, and ends the harvest when all are busy.
    if (balloon->IsBusy()) continue;
    balloon->Try收钱();
    return true;
  }
  return false;
})

bool FarmWorldView::是否有商队来访() {
  return !Visitors().empty();
}

void CaravanVisits::Frame() {
  if (!FarmWorldView::IsHomeShown() || !MainData::role->Enable()->跑商()->Enabled()) return;
  DataManager_Trade& trade = *DataManager_Trade::instance();
  std::vector<int> ids;
  // The player's own balloon isn't among the visitors, so it doesn't keep a new one away.
  for (VisiteBalloon* balloon : Visitors()) ids.push_back(balloon->Role()->uId);
  // The server knows one invitation at a time: the next one would end that of the caravan that is still here.
  if (!ids.empty() || !trade.Logic()) return;
  if (Ref<TradeInvite> invite = trade.GetMyTradeInvite(ids)) VisiteBalloon::Show(invite);
}

// --- one of them ---

void VisiteBalloon::Show(const Ref<TradeInvite>& invite, std::optional<Vec2> from) {
  Ref<TradeInvite> shown = invite;
  // No invitation means the player's own caravan: the player's id in fuId is what makes IsMine
  // true later.
  if (!shown) {
    shown = New<TradeInvite>();
    shown->fuId = MainData::role->uId;
    shown->NPCId = MainData::role->myTrade->NPCId;
  }
  Ref<Template> seed = Res2::Load<Template>("Village/TradShipUI.prefab");
  seed->Copy(FarmWorldView::instance->trsTradeShip.Get())->Get<VisiteBalloon>()->Construct(shown, from);
}

void VisiteBalloon::Construct(const Ref<TradeInvite>& invite, std::optional<Vec2> from) {
  constexpr int kHeight = 520;
  constexpr float kSeconds = 80, kEdge = 100, kScale = 0.45f;
  tradeInvite = invite;
  role = MainData::role;
  // A visitor gets a small role with id, name and avatar only; don't read other fields of it, such
  // as the level.
  if (invite->fuId != role->uId) {
    role = New<GD_Role>();
    role->uId = invite->fuId;
    role->uName = invite->fName;
    role->uAvatar = invite->fAvatar;
  }
  // A kind below the first one, such as an unset 0, is raised to it, so the path names a ship from
  // kFirstKind on.
  std::string ship = Concat("UI/Trade/", std::max(CaravanRules::kFirstKind, invite->NPCId), "a.prefab");
  if (Ref<Template> seed = Res2::Load<Template>(ship)) seed->Copy(船位.Get())->SetScale(kScale);
  nameLable->SetText(ShownName(role->uName));
  icon->SetUrl(role->uAvatar);
  float half = FarmWorldView::instance->rectIslandArea->Size().x / 2;
  // On an island 2000 wide, half is 1000: the flight starts at x = -900, at a random height up to
  // 520 from the middle, and ends at 1100. It takes 80 seconds from any start, so a balloon given
  // a later start flies slower.
  Vec2 start = from.value_or(Vec2{kEdge - half, float(Random::Below(2 * kHeight + 1) - kHeight)});
  Owner().SetPosition(start);
  Tween(&Owner(), kSeconds)
      .Position({half + kEdge, start.y})
      .Then([self = Ptr<VisiteBalloon>(this)] { self->KillMe(); })
      .Start();
}

bool VisiteBalloon::IsMine() const {
  // False until Construct has set the role.
  return role && role->uId == MainData::role->uId;
}

void VisiteBalloon::KillMe() {
  Owner().Destroy();
}

void VisiteBalloon::Try收钱() {
  if (IsMine() || isBusy) return;
  // After a change of day the data is refreshed instead, and the coins aren't asked for.
  if (MainData::IsKuaTian()) return MainData::NextDayRefreshData();
  // Set before the request, so that a second tap can't send another.
  isBusy = true;
  DataManager_Trade::instance()->curTradeInvite = nullptr;
  Ask(New<UL_villagecp_trade_accepttrade>(tradeInvite->fuId, MainData::ServerTimeInt(), 0),
      [self = Ptr<VisiteBalloon>(this)](GameCmdContext& ctx) {
        DataManager_Trade::instance()->curTradeInvite = nullptr;
        if (ctx.code == 0) {
          // Counted before the check of self: the trade is done on the server even if the balloon
          // has flown off meanwhile.
          MainData::role->UpdateDailyTaget("acceptTrade", 1);
          MainData::role->TaskManager()->Progress_AccepTrade();
          MainData::role->TaskManager()->Progress_NewAccepTrade();
        }
        if (!self) return;
        if (ctx.code == 0)
          Effect_Bengbeng::MakeBengbeng(Effect_Bengbeng::Beng_ID_钱, &self->Owner(),
                                        ctx.response.GetInt("changeAmt"));
        // The balloon goes whatever the code was, but last, because the coin effect needs its
        // node.
        self->KillMe();
      },
      {.on = On::AnyReply, .modal = false});
}

// --- the pointer ---

void VisiteBalloon::Destroyed() {
  // LateFrame moves the pointer under the menu, so it wouldn't go with the balloon's own node.
  if (Tip) Tip->Destroy();
}

// Finds where segment ab crosses segment cd, from the signed areas of the triangles. For a (0,0),
// b (4,0), c (2,-1), d (2,1): abc is -4, abd 4, cda 4 and cdb -4, so the crossing lies 4 / 8 of
// the way along ab, at (2,0).
std::optional<Vec2> VisiteBalloon::CheckPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  auto side = [](Vec2 from, Vec2 to, Vec2 at) {
    return (from.x - at.x) * (to.y - at.y) - (from.y - at.y) * (to.x - at.x);
  };
  float abc = side(a, b, c), abd = side(a, b, d);
  // Equal signs mean c and d lie on one side of ab. Zero, for a touching end or parallel lines,
  // counts as no crossing, which also keeps the divisor below from being 0.
  if (abc * abd >= 0) return {};
  float cda = side(c, d, a), cdb = cda + abc - abd;
  if (cda * cdb >= 0) return {};
  return a + (b - a) * (cda / (abd - abc));
}

void VisiteBalloon::LateFrame() {
  constexpr int kInset = 120;
  if (!Tip) return;
  // Above the island, below the buttons of the main screen.
  const auto& menu = FarmWorldView::instance->menuView;
  if (menu && Tip->Parent() != &menu->Owner()) {
    Tip->SetParent(&menu->Owner());
    Tip->MoveToBack();
  }
  // Hidden first, so each early return below leaves it hidden.
  Tip->SetActive(false);
  if (IsMine()) return;
  Vec2 at = Owner().WorldPosition();
  // Half the size of a frame inset by 60 on each side: a screen of 1920 by 1080 gives x = 900 and
  // y = 480.
  float x = float((LogicScreen::width() - kInset) / 2), y = float((LogicScreen::height() - kInset) / 2);
  const Vec2 edges[][2] = {{{-x, y}, {x, y}}, {{x, -y}, {x, y}}, {{-x, -y}, {x, -y}}, {{-x, -y}, {-x, y}}};
  for (auto& [from, to] : edges) {
    // The line runs from the middle of the screen to the balloon; a balloon inside the frame
    // crosses no edge and gets no pointer.
    std::optional<Vec2> crossing = CheckPoint({}, at, from, to);
    if (!crossing) continue;
    // Just outside the frame the pointer would sit on the balloon: with the crossing at (900,0), a
    // balloon at (1000,0) has none, one at (1100,0) has.
    if ((at - *crossing).Length() < kInset) return;
    Tip->SetActive(true);
    Tip->SetWorldPosition(*crossing);
    // Cancels the parent's scale: under a parent scaled by 0.5 the pointer gets 2.
    Tip->SetScale(1 / Tip->Parent()->WorldScale().x);
    float angle = std::atan2(at.y, at.x) * 180 / 3.14159265f;
    tipRotation->SetAngle(angle);
    // The icon gets the opposite turn: for a balloon straight above, 90 and -90.
    tipIcon->SetAngle(-angle);
    if (menu) KeepClear(menu->Owner());
    return;
  }
}

// Where the main screen would hide the pointer, it moves further inwards.
void VisiteBalloon::KeepClear(const Node& menu) {
  constexpr float kStep = 10;
  std::vector<Rect> covers;
  for (Node* part : menu.Children()) {
    // The pointer is itself a child of the menu by now and would always count as covered by its
    // own graphics.
    if (part == Tip) continue;
    for (Graphic* graphic : part->GetAllBelow<Graphic>()) covers.push_back(graphic->Owner().WorldRect());
  }
  // Reads the pointer's rectangles anew at each call, as it moves between calls; the covers are
  // gathered once.
  auto isHidden = [&] {
    return std::ranges::any_of(tipRotation->Children(), [&](const Node* part) {
      Rect shown = part->WorldRect();
      return std::ranges::any_of(covers, [&](const Rect& cover) { return cover.Overlaps(shown); });
    });
  };
  Vec2 edge = Tip->WorldPosition();
  // Steps towards the middle by 10 until nothing covers it. From 900 it tries 890, 880 and so on;
  // if all are covered it stops at 20, short of the middle.
  for (float left = edge.Length(); left > kStep && isHidden(); left -= kStep)
    Tip->SetWorldPosition(edge * (left / edge.Length()));
}

}  // namespace game
