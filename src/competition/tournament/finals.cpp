/*
 * Draws the bracket of the last sixteen players, keeps it up to date and opens reports and player
 * menus from it. Frame moves between a normal state, which redraws the bracket on entry, and a
 * fetching state, which asks for results and then returns to normal. The drawing rests on the
 * record in Kind::Mine: the pairings of round 16 fix each player's number, and later rounds derive
 * their lines from it. kRounds ties rounds to lines and report buttons. NewFightResultUI is
 * separate and names the winner and loser after a match.
 */
#include "competition/tournament/finals.h"

#include "battle/fight_ui.h"
#include "competition/rival_menu.h"
#include "core/root/sounds.h"
#include "core/text/split.h"
#include "core/time_util.h"
#include "net/ask.h"
#include "ui/players/shown_name.h"
#include "ui/widgets/part.h"

namespace game {

REGISTER(MasterFight_Finals, "MasterFight_Finals")
REGISTER(NewFight_Finals, "NewFight_Finals")
REGISTER(NewFightResultUI, "NewFightResultUI")

template <class Kind>
struct TournamentFinals<Kind>::Knockout {
  // The key of the round in Finals, not always its number of players: the final is 1.
  int key;
  const char* title;
  // The report buttons of all rounds share one row of children, and each round owns the range from
  // firstButton to firstButton + matches - 1.
  int firstButton, matches;
  int perLine;  // players of the first round for each line
  Ptr<Node> TournamentFinals::* lines;
};

// The latest round comes first, because ShowTitle takes the first entry that has matches.
template <class Kind>
const typename TournamentFinals<Kind>::Knockout TournamentFinals<Kind>::kRounds[4] = {
    {1, "决赛", 14, 1, 8, &TournamentFinals::UIF_新人王大赛_FRAME_2棍},
    {4, "半决赛", 12, 2, 4, &TournamentFinals::UIF_新人王大赛_FRAME_4棍},
    {8, "8进4", 8, 4, 2, &TournamentFinals::UIF_新人王大赛_FRAME_8棍},
    {16, "16进8", 0, 8, 1, &TournamentFinals::UIF_新人王大赛_FRAME_16棍}};

// --- the record ---

template <class Kind>
List<typename TournamentFinals<Kind>::Match> TournamentFinals<Kind>::Matches(int round) {
  // A round that is not in the record gives a null list, which is how ShowTitle tells that it has
  // not begun.
  auto found = Kind::Mine() ? Kind::Mine()->Finals.Get(round) : nullptr;
  return found ? found->reports : nullptr;
}

// Pairings can be in the record before the round is done, so this is asked before a result is
// shown.
template <class Kind>
bool TournamentFinals<Kind>::IsPublished(int round) {
  auto found = Kind::Mine()->Finals.Get(round);
  return found && found->done;
}

// Match i of round 16 holds the numbers 2i and 2i + 1, so B of match 3 is 7. The id should be one
// from that round, since 0 is also the answer for an unknown one.
template <class Kind>
int TournamentFinals<Kind>::Get选手编号(int uId) const {
  List<Match> first = Matches(16);
  for (int i = 0; i < first.Count(); ++i) {
    if (first[i]->A->uId == uId) return i * 2;
    if (first[i]->B->uId == uId) return i * 2 + 1;
  }
  return 0;
}

// --- from frame to frame ---

template <class Kind>
void TournamentFinals<Kind>::Started() {
  UIFCID_新人王大赛_对战表_副标->Owner().SetActive(false);
  ClearPath();
}

template <class Kind>
void TournamentFinals<Kind>::Frame() {
  constexpr int kPause = 30;
  if (!MainData::role || !Kind::Mine()) return;
  Render();
  // A change of state is taken up at the start of a later frame, so a reply may set nextState at
  // any time.
  if (nextState != 无) {
    curState = std::exchange(nextState, 无);
    timer = 0;
    if (curState == 正常) {
      // RefreshList touches only published rounds, so what was drawn before has to be cleared
      // first.
      ClearPath();
      RefreshList();
    }
  }
  if (curState == 正常 && Kind::Mine()->IsNeed决赛刷新()) nextState = 指令获取数据;
  // The timer counts frames, so the request goes out 30 frames after the state was entered. The
  // equality sends it once per entry, though the timer runs on.
  if (curState == 指令获取数据 && timer == kPause) AskForResults<Kind>(this, [this] { nextState = 正常; });
  ++timer;
}

// The next time is a moment, or while a round is fought the seconds that are left of it.
template <class Kind>
void TournamentFinals<Kind>::Render() {
  constexpr int kLongestRound = 3600;
  int next = Kind::Mine()->Get决赛下一轮时间();
  if (next == 0) return label开赛倒计时->SetText(hasResults ? TextOf<Kind>("比赛结束") : String(""));
  bool isFighting = next < kLongestRound;
  // A value under 3600 is already a duration: 754 shows 12 minutes and 34 seconds. A larger one is
  // a time from which the server's clock is subtracted.
  int left = isFighting ? next : next - MainData::ServerTimeInt();
  label开赛倒计时->SetText(Replace(TextOf<Kind>(isFighting ? "比赛进行中" : "决赛下一轮倒计时"), "$0",
                                   TimeUtil::GetTimeText_HHMMSS(left)));
}

// --- the bracket ---

template <class Kind>
void TournamentFinals<Kind>::ClearPath() {
  auto showAll = [](const Ptr<Node>& parts, bool shown) {
    for (Node* part : parts->Children()) part->SetActive(shown);
  };
  for (const Knockout& round : kRounds) showAll(this->*round.lines, false);
  showAll(UIF_新人王大赛_FRAME_战报, false);
  showAll(UIF_新人王大赛_FRAME_选手, true);
  image冠军头像->Owner().SetActive(false);
  label冠军名字->Owner().SetActive(false);
}

template <class Kind>
void TournamentFinals<Kind>::RefreshList() {
  for (const Knockout& round : kRounds) {
    if (IsPublished(round.key)) ShowRound(round);
  }
  ShowPlayers();
  ShowTitle();
}

template <class Kind>
void TournamentFinals<Kind>::ShowRound(const Knockout& round) {
  List<Match> matches = Matches(round.key);
  for (const Match& match : matches) {
    int a = Get选手编号(match->A->uId) / round.perLine, b = Get选手编号(match->B->uId) / round.perLine;
    (this->*round.lines)->Child(a)->SetActive(match->win == 1);
    (this->*round.lines)->Child(b)->SetActive(match->win != 1);
  }
  // All buttons of the round appear, even if fewer matches are recorded; 查看战报 ignores those
  // without one.
  for (int i = 0; i < round.matches; ++i)
    UIF_新人王大赛_FRAME_战报->Child(round.firstButton + i)->SetActive(true);
  // Only the final has a champion to show; without a recorded match his picture and name are
  // blank.
  if (round.key != 1) return;
  bool isDecided = matches.Count() > 0;
  image冠军头像->SetUrl(isDecided ? Winner(matches[0]).uAvatar : "");
  label冠军名字->SetText(isDecided ? ShownName(Winner(matches[0]).uName) : "");
  image冠军头像->Owner().SetActive(true);
  label冠军名字->Owner().SetActive(true);
}

template <class Kind>
void TournamentFinals<Kind>::ShowPlayers() {
  constexpr Colour kWinner{1, 0.9098039f, 0.6117647f}, kLoser{0.79607844f, 0.7254902f, 0.50980395f};
  List<Match> first = Matches(16);
  for (Node* slot : UIF_新人王大赛_FRAME_选手->Children()) Part(*slot, "字").SetActive(true);
  for (int i = 0; i < first.Count(); ++i) {
    const GD_Role* players[] = {first[i]->A.Get(), first[i]->B.Get()};
    for (int side : {0, 1}) {
      // The same numbering as in Get选手编号, so names and lines fit together.
      Node* slot = UIF_新人王大赛_FRAME_选手->Child(i * 2 + side);
      Part<Text>(*slot).SetText(ShownName(players[side]->uName));
      // win is 1 when A has won; any other value makes B, on side 1, the winner.
      bool won = (side == 0) == (first[i]->win == 1);
      // Names appear as soon as the pairings are known, but the colours would give away the result
      // and wait until the round is published.
      if (IsPublished(16)) slot->Get<Image>()->colour = won ? kWinner : kLoser;
    }
  }
}

template <class Kind>
void TournamentFinals<Kind>::ShowTitle() {
  auto latest = std::ranges::find_if(kRounds, [](const Knockout& round) { return bool(Matches(round.key)); });
  bool hasBegun = latest != std::end(kRounds);
  UIFCID_新人王大赛_对战表_副标->Owner().SetActive(hasBegun);
  if (!hasBegun) return;
  UIFCID_新人王大赛_对战表_副标->SetText(PhaseTitle<Kind>(latest->title));
  if (latest->key != 16) return;
  for (Node* slot : UIF_新人王大赛_FRAME_选手->Children()) slot->SetSize({192, 48});
}

// --- what the player touches ---

template <class Kind>
void TournamentFinals<Kind>::Btn_战报(int index) {
  for (const Knockout& round : kRounds) {
    // The ranges do not overlap, so at most one round answers. Button 13 is 13 - 12 = 1, the
    // second semi-final.
    int match = index - round.firstButton;
    if (match >= 0 && match < round.matches) 查看战报(round.key, match);
  }
}

template <class Kind>
void TournamentFinals<Kind>::查看战报(int round, int index) {
  List<Match> matches = Matches(round);
  if (index >= matches.Count()) return;
  // The reply comes later, so the background is captured by value and not through this.
  Ask(this, Kind::AskReport(matches[index]->frId), [background = sprite_背景](GameCmdContext& ctx) {
    FightUI::Show(Kind::Replay(ctx.response["report"].AsBonDocument(), background, true, {}));
  });
}

template <class Kind>
void TournamentFinals<Kind>::ShowMenu(const GD_Role& player, Node* beside) {
  // The level is not passed on and stays 0.
  ShowRivalMenu({player.uId, player.serverId, player.uName, player.uAvatar}, beside);
}

template <class Kind>
void TournamentFinals<Kind>::Btn_玩家0_15(Node* slot) {
  // The slot's name is the player's number: "5" means match 2 and, being odd, its B. A name that
  // is no number counts as 0.
  int number = ParseInt(slot->Name().view()).value_or(0);
  List<Match> first = Matches(16);
  if (number / 2 >= first.Count()) return;
  const Match& match = first[number / 2];
  ShowMenu(number % 2 == 0 ? *match->A : *match->B, slot);
}

template <class Kind>
void TournamentFinals<Kind>::Btn_冠军(Node* beside) {
  List<Match> last = Matches(1);
  // The champion's menu stays closed until the final is published, even if its match is recorded.
  if (last.Count() > 0 && IsPublished(1)) ShowMenu(Winner(last[0]), beside);
}

// As the templates are defined in this source file, both kinds have to be instantiated here for
// other files to link.
template class TournamentFinals<MasterFight>;
template class TournamentFinals<NewFight>;

// --- after a match ---

void NewFightResultUI::SetData(const Ref<FightConfig>& config, Step replay, Step close) {
  data = config;
  onReplay = std::move(replay);
  onClose = std::move(close);
  winOrLoseSFX->Play(0);
  const FightReport& report = *data->report;
  String a = ShownName(report.a->uName), b = ShownName(report.b->uName);
  // $0 takes the winner's name and $1 the loser's; IsWin decides whether a or b comes first.
  String text = Replace(Lng::GetText("NewFight.M战胜了N"), "$0", data->IsWin() ? a : b);
  winDrops->SetText(Replace(text, "$1", data->IsWin() ? b : a));
}

}  // namespace game
