/*
 * Works the record that ties players to each other: sets of uIds, system letters, the card with
 * its board and flowers, and questions waiting for a neighbour. Callers write through the handles
 * that Social and Card return, and both make what they return at first use. A request to a
 * neighbour goes through Expect into "waiting"; the handler at the end takes out what is due and
 * answers by letter, board, flowers or guild. Board lines are appended, so LastFrom can take the
 * last match as the newest.
 */
#include "server/social/social.h"

#include <algorithm>

#include "core/random.h"
#include "core/text/split.h"
#include "server/day.h"
#include "server/guild/guild.h"
#include "server/talk/talk.h"

namespace server {

using game::Concat;

BonDocument Social(BonDocument player) {
  return Private(player).EnsureBonDocument("social");
}

// --- sets of players ---

std::vector<int> Others(BonDocument player, const char* set) {
  std::vector<int> uIds;
  for (const BonElement& other : Social(player)[set].AsBonDocument()) {
    // A set is a document whose field names are uIds as text, so they are read back as numbers; a
    // name that isn't one gives 0.
    uIds.push_back(game::ParseInt(other.name.view()).value_or(0));
  }
  return uIds;
}

bool Has(BonDocument player, const char* set, int uId) {
  return !Social(player)[set][Concat(uId)].IsNone();
}

void Put(BonDocument player, const char* set, int uId) {
  // Putting a uId in again doesn't double it but renews its time.
  Social(player).EnsureBonDocument(set).Set(Concat(uId), Now());
}

void Drop(BonDocument player, const char* set, int uId) {
  // An absent set is made here and left empty. For "invites" that counts, as Welcome goes by
  // whether the set is there, not by what it holds.
  Social(player).EnsureBonDocument(set).Remove(Concat(uId));
}

void Befriend(BonDocument a, BonDocument b) {
  // Each round does one side, so both records change alike. Clearing kParted keeps a renewed
  // friend from standing in both sets.
  for (auto [one, other] : {std::pair(a, b), std::pair(b, a)}) {
    Put(one, "friends", other.GetInt("uId"));
    for (const char* set : {"invites", kParted}) Drop(one, set, other.GetInt("uId"));
  }
}

void AcceptInvitation(BonDocument player, BonDocument inviter, int time) {
  Befriend(player, inviter);
  SendSystemMessage(inviter, Concat(player.GetString("uName"), "接受了你的好友邀请。"), 1, nullptr, time);
}

void EndFriendship(BonDocument a, BonDocument b) {
  for (auto [one, other] : {std::pair(a, b), std::pair(b, a)}) {
    Drop(one, "friends", other.GetInt("uId"));
    // Parting from neighbour 502 leaves 502 in the player's kParted, while the neighbour's record
    // only loses the friend.
    if (!IsNeighbour(one)) Put(one, kParted, other.GetInt("uId"));
  }
}

void SendSystemMessage(BonDocument player, const String& message, int kind, const BonDocument& param,
                       int time) {
  constexpr int kOldest = 5 * kDay;
  if (IsNeighbour(player)) return;
  // The clamp also pulls a time in the future back to now, so no letter is dated ahead.
  BonDocument social = Social(player), letter{{"dateline", std::clamp(time, Now() - kOldest, Now())},
                                              {"showType", kind},
                                              {"message", message}};
  if (!param.IsNone()) letter.Set("param", param);
  if (!social.Contains("letters")) social.Set("letters", BonArray());
  social["letters"].AsBonArray().Add(letter);
}

void TakeBack(BonDocument player, int kind, const char* subject, int id) {
  BonDocument social = Social(player);
  if (!social.Contains("letters")) return;
  BonArray left;
  // The letters that stay are gathered in their old order, and each match is left out, not just
  // the first. The kind is compared first, so "param" is looked into only for letters of that
  // kind.
  for (const BonValue& letter : social["letters"].AsBonArray()) {
    bool isMeant = letter["showType"].AsInt() == kind && letter["param"][subject].AsInt() == id;
    if (!isMeant) left.Add(letter);
  }
  social.Set("letters", left);
}

// --- the card ---

// When somebody came by, the latest first. Visits due at night happened the evening before.
static std::vector<int> Visits(const World& world, int count) {
  constexpr int kLongest = 10 * kHour, kNight = 7 * kHour;
  std::vector<int> times;
  for (int time = Now(); int(times.size()) < count; times.push_back(time)) {
    time -= game::Random::Between(kMinute, kLongest);
    // A visit at 03:00 moves to 20:00 the day before. The next step starts from the moved time, so
    // the list keeps running backwards.
    if (time - world.Clock().StartOf(time) < kNight) time -= kNight;
  }
  return times;
}

// Others have visited a neighbour before, and left a few words and flowers.
static void Greet(World& world, BonDocument owner) {
  // Both come from the uId, so they differ among neighbours but not between runs: 502 gets 2 + 10
  // = 12 visits and, at level 20, 20 * 5 = 100 flowers.
  int uId = owner.GetInt("uId"), count = 2 + uId % 12, flowers = owner.GetInt("level") * (3 + uId % 5);
  std::vector<int> others = world.Players(), visits = Visits(world, count);
  std::erase_if(others, [&](int other) { return other == uId || !IsNeighbour(world.Player(other)); });
  // Visits has the latest first, so counting down writes the oldest first, and the board and the
  // log grow in order of time.
  for (int i = count; i > 0; --i) {
    BonDocument guest = world.Player(game::Random::Take(others));
    // Dividing what is left by the guests left loses nothing to rounding: 10 flowers for 3 guests
    // go as 3, 3 and 4.
    int time = visits[size_t(i - 1)], share = flowers / i;
    WriteOnBoard(world, owner, guest, Greeting(guest), time);
    if (share > 0) GiveFlowers(world, owner, guest, share, time);
    flowers -= share;
  }
}

BonDocument Card(World& world, BonDocument player) {
  BonDocument social = Social(player);
  if (social.Contains("card")) return social["card"].AsBonDocument();
  BonDocument card{
      {"blacklist", ""}, {"flower", 0}, {"msgs", BonArray()}, {"logs", BonArray()}, {"lastId", 0}};
  // Stored before Greet runs, because WriteOnBoard and GiveFlowers call Card again; without the
  // stored card they would start Greet anew without end.
  social.Set("card", card);
  if (IsNeighbour(player)) Greet(world, player);
  return card;
}

// With "lastId" at 0 in a new card, its first gift gets Id 1.
static int Next(BonDocument counter, const char* name) {
  counter.Set(name, counter.GetInt(name) + 1);
  return counter.GetInt(name);
}

// Writes without asking HasMuted; a caller that must respect the black list asks first, as the
// handler at the end does.
void WriteOnBoard(World& world, BonDocument owner, const BonDocument& author, const String& text, int time) {
  int id = Next(world.Chats(), kBoardMessages);
  Card(world, owner)["msgs"].AsBonArray().Add(BonDocument{{"Id", id},
                                                          {"myuId", owner["uId"]},
                                                          {"sId", author["serverId"]},
                                                          {"uId", author["uId"]},
                                                          {"uName", author["uName"]},
                                                          {"uAvatar", author["uAvatar"]},
                                                          {"time", time},
                                                          {"msg", text}});
}

static std::vector<int> MutedBy(World& world, BonDocument owner) {
  std::vector<int> muted;
  String list = Card(world, owner).GetString("blacklist", "");
  for (std::string_view entry : game::SplitFilled(list.view(), ';')) {
    // Entries begin with the server and the uId, so "1,502" yields 502; one with fewer than two
    // numbers is passed over.
    if (auto parts = game::SplitInts(entry, ','); parts.size() > 1) muted.push_back(parts[1]);
  }
  return muted;
}

bool HasMuted(World& world, BonDocument owner, int uId) {
  return std::ranges::count(MutedBy(world, owner), uId) > 0;
}

// By the names of today: a newcomer had none when he was muted.
String BlackList(World& world, BonDocument owner) {
  std::string list;
  for (int uId : MutedBy(world, owner)) {
    BonDocument other = world.Player(uId);
    String name = other.GetString("uName", "");
    if (name.IsEmpty()) name = " ";  // an entry without one would count as none
    list += game::Concat(list.empty() ? "" : ";", other.GetInt("serverId"), ",", uId, ",", name);
  }
  return list;
}

void GiveFlowers(World& world, BonDocument owner, const BonDocument& sender, int count, int time) {
  BonDocument card = Card(world, owner);
  card.Set("flower", card.GetInt("flower") + count);
  // The sender's uId is kept as text, and ThankForFlowers compares it as text. "got" stays 0 until
  // TakeFlowers has paid for the gift.
  card["logs"].AsBonArray().Add(BonDocument{{"Id", Next(card, "lastId")},
                                            {"time", time},
                                            {"myuId", owner["uId"]},
                                            {"sId", sender["serverId"]},
                                            {"uId", sender["uId"].AsString()},
                                            {"uName", sender["uName"]},
                                            {"count", count},
                                            {"got", 0}});
}

// Pays without looking at "got", so the caller has to pass a gift where it is still 0. The card's
// "flower" total stays as it is.
void TakeFlowers(Call& call, BonDocument owner, BonDocument gift) {
  int each = call.world.Tables()["flower"]["otherReward"]["reputation"].AsInt();
  gift.Set("got", 1);
  Gain(owner, "reputation", each * gift.GetInt("count"));
}

// --- neighbours ---

// Thanks for the player's flowers, with a few in return.
static void ThankForFlowers(Call& call, BonDocument neighbour, int time) {
  for (const BonValue& gift : Card(call.world, neighbour)["logs"].AsBonArray()) {
    bool isNew = gift["uId"].AsString() == String(Concat(call.uId())) && gift["got"].AsInt() == 0;
    if (isNew) TakeFlowers(call, neighbour, gift.AsBonDocument());
  }
  // At level 45 that is 1 + 2 = 3 flowers, a single gift however many were taken above.
  GiveFlowers(call.world, call.me, neighbour, 1 + neighbour.GetInt("level") / 20, time);
}

// What somebody wrote on a board last.
static String LastFrom(World& world, const BonDocument& owner, int uId) {
  // Stays empty when that player has nothing on the board; AnswerTo has a kind of answer for an
  // empty text.
  String last;
  for (const BonValue& message : Card(world, owner)["msgs"].AsBonArray()) {
    if (message["uId"].AsInt() == uId) last = message["msg"].AsString();
  }
  return last;
}

// Asking again doesn't restart the wait. A time in the future came from a wrong clock.
void Expect(BonDocument player, const char* what, int uId) {
  BonDocument waiting = Social(player).EnsureBonDocument("waiting");
  // The key joins both, as in "friend502", so one neighbour can owe several kinds of answer at
  // once but only one of each.
  String answer = Concat(what, uId);
  if (!waiting.Contains(answer.view()) || waiting[answer]["time"].AsInt() > Now())
    waiting.Set(answer, BonDocument{{"what", what}, {"uId", uId}, {"time", Now()}});
}

void Welcome(Call& call) {
  // The set itself is the mark that this has been done, and it lasts because Drop empties a set
  // without removing it.
  if (Social(call.me).Contains("invites")) return;
  for (int uId : {502, 505, 508}) Put(call.me, "invites", uId);
  for (int uId : {501, 503}) {
    BonDocument guest = PlayerBy(call.world, uId);
    WriteOnBoard(call.world, call.me, guest, Greeting(guest));
  }
}

MEANWHILE([](Call& call, int) {
  constexpr int kPause = 15;
  BonDocument waiting = Social(call.me).EnsureBonDocument("waiting");
  // Gathered first, since removing from the document while walking it could upset the loop.
  std::vector<BonElement> due;
  for (const BonElement& element : waiting) {
    // A question asked at 1000 is due from 1015, and its answer is dated 1015 even if this runs
    // much later.
    if (element.value["time"].AsInt() + kPause <= Now()) due.push_back(element);
  }
  for (const BonElement& element : due) {
    // Removed before answering, so a question is answered once at most; the `continue` for a muted
    // neighbour drops the answer for good.
    waiting.Remove(element.name.view());
    BonDocument neighbour = PlayerBy(call.world, element.value["uId"].AsInt());
    String what = element.value["what"].AsString();
    int answered = element.value["time"].AsInt() + kPause;  // before the player looked
    if (what == "friend") {
      // The neighbour is the one who accepts here, so the letter reaches the player.
      AcceptInvitation(neighbour, call.me, answered);
    } else if (what == "message") {
      if (HasMuted(call.world, call.me, neighbour.GetInt("uId"))) continue;
      String said = LastFrom(call.world, neighbour, call.uId());
      WriteOnBoard(call.world, call.me, neighbour, AnswerTo(call.world, said.view()), answered);
    } else if (what == "flower") {
      ThankForFlowers(call, neighbour, answered);
    } else if (what == "guild") {
      AcceptInto(call.world, call.me, neighbour.GetInt("uId"), answered);
    }
  }
})

}  // namespace server
