// Name cards: boards, flowers, black lists.
#include <algorithm>

#include "core/text/split.h"
#include "server/guild.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

constexpr int kPage = 10;

// The player whose card is meant, named by "uId2". The caller is call.me; the two must not be
// mixed up in the functions below.
BonDocument Owner(Call& call) {
  return PlayerBy(call.world, call.p.GetInt("uId2"));
}

// One page of messages, the newest first.
BonArray Page(const BonDocument& card, int page) {
  BonArray all = card["msgs"].AsBonArray(), shown;
  // New messages stand at the end, so pages are counted from there. Of 23 messages page 0 shows
  // indexes 22 to 13, page 1 shows 12 to 3 and page 2 the remaining three. For a page after the
  // last one `last` is negative and the result is empty.
  int last = all.Count() - 1 - page * kPage;
  for (int i = last; i >= 0 && i > last - kPage; --i) shown.Add(all.At(i));
  return shown;
}

// "flower" is the total on the card, while "times" is what its owner has sent today, the same
// count that raises the price in SendFlowers.
BonDocument Flowers(const BonDocument& owner, const BonDocument& card) {
  return {{"uId", owner["uId"]}, {"flower", card["flower"]}, {"times", SentToday(card)}};
}

BonDocument Info(Call& call) {
  BonDocument owner = Owner(call), card = Card(call.world, owner),
              guild = GuildOf(call.world, owner.GetInt("uId"));
  BonDocument shown{{"sId", owner["serverId"]},
                    {"uId", owner["uId"]},
                    {"uName", owner["uName"]},
                    {"uLv", owner["level"]},
                    {"uAvatar", owner["uAvatar"]},
                    {"sex", owner.GetInt("sex")},
                    {"nation", owner.GetString("nation", "")},
                    {"level", owner["level"]},
                    {"rep", owner.GetInt("reputation")},
                    {"vipLv", owner.GetInt("vipLevel")},
                    {"money", owner.GetInt("money")},
                    {"blacklist", card["blacklist"]},
                    {"mentorMorality", owner.GetInt("mentorMorality")},
                    {"msgs", Page(card, 0)},
                    {"myflower", Flowers(owner, card)},
                    {"fightInfo", FightInfo(call.world, owner)}};
  // Guild and couple are optional: without them the keys are left out of the reply altogether, not
  // sent empty.
  if (!guild.IsNone()) {
    shown.Set("gId", guild["gId"]);
    shown.Set("gName", guild["gName"]);
  }
  BonDocument couple = CoupleSeenBy(call.world, owner);
  if (couple.GetInt("uId") > 0) shown.Set("myCouple", couple);
  return {{"myNameCard", shown}};
}

BonDocument Write(Call& call) {
  BonDocument owner = Owner(call), card = Card(call.world, owner);
  // The second piece of an entry is the barred player's number: "1,502,阿橘" keeps player 502 from
  // writing. The check must come before WriteOnBoard, since nothing takes the message back
  // afterwards.
  for (std::string_view entry : game::SplitFilled(card.GetString("blacklist", "").view(), ';')) {
    auto parts = game::SplitInts(entry, ',');
    if (parts.size() > 1 && parts[1] == call.uId()) throw Refusal(1, "你不能在这里留言");
  }
  WriteOnBoard(call.world, owner, call.me, call.p.GetString("msg", ""));
  if (IsNeighbour(owner)) Expect(call.me, "message", owner.GetInt("uId"));
  // `card` was fetched before the message was written. The page shows the new message because the
  // card shares its data with the stored one.
  return {{"myNameCard", BonDocument{{"uId", owner["uId"]}, {"msgs", Page(card, 0)}}}};
}

// The owner may delete every message, others their own.
BonDocument Erase(Call& call) {
  int id = call.p.GetInt("Id");
  // The request names only the message, not the board, so the boards of all players are searched.
  for (int uId : call.world.Players()) {
    BonDocument owner = call.world.Player(uId);
    BonArray all = Card(call.world, owner)["msgs"].AsBonArray();
    for (int i = 0; i < all.Count(); ++i) {
      bool isMine = uId == call.uId() || all.At(i)["uId"].AsInt() == call.uId();
      // A message with the right Id that the caller may not delete is passed over, and so ends in
      // the same refusal as one that doesn't exist.
      if (all.At(i)["Id"].AsInt() != id || !isMine) continue;
      all.RemoveAt(i);
      // Leaving at once matters: after the removal the later messages have moved up by one, and
      // going on with `i` would skip one.
      return {{"delMsg", id}};
    }
  }
  throw Refusal(1, "这条留言已经不在了");
}

// --- the black list, "1,502,阿橘;1,505,山间清风" ---

BonDocument WithoutOne(Call& call, int uId, const String& more) {
  BonDocument card = Card(call.world, call.me);
  std::string list;
  for (std::string_view entry : game::SplitFilled(card.GetString("blacklist", "").view(), ';')) {
    auto parts = game::Split(entry, ',');
    // An entry with fewer than two pieces is dropped. One whose number can't be read is kept,
    // since an empty result is unequal to every uId.
    if (parts.size() > 1 && game::ParseInt(parts[1]) != uId) list += Concat(list.empty() ? "" : ";", entry);
  }
  // Mute hands over a new entry, delBlacklist an empty text. As the old entry was left out above,
  // muting someone twice leaves one entry, now at the end and with the present name.
  if (!more.IsEmpty()) list += Concat(list.empty() ? "" : ";", more);
  card.Set("blacklist", list);
  return {{"myNameCard", BonDocument{{"uId", call.me["uId"]}, {"blacklist", list}}}};
}

BonDocument Mute(Call& call) {
  BonDocument other = Owner(call);
  // The name is copied into the list, so a later change of name shows only after the player has
  // been muted again.
  return WithoutOne(
      call, other.GetInt("uId"),
      Concat(other["serverId"].AsInt(), ",", other["uId"].AsInt(), ",", other.GetString("uName")));
}

// --- flowers ---

BonDocument SendFlowers(Call& call) {
  // This is the sender's card, which holds the count for today. The flowers themselves go to the
  // owner's card in GiveFlowers.
  BonDocument owner = Owner(call), card = Card(call.world, call.me);
  BonValue rule = call.world.Tables()["flower"];
  int count = call.p.GetInt("count"), sent = SentToday(card), price = 0;
  if (count < 1 || owner.GetInt("uId") == call.uId()) throw Refusal(1, "不能这样送花");
  if (call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel")).GetInt("sendFlower") == 0)
    throw Refusal(1, "贵宾等级还不够");
  // Each flower sent today makes the next dearer, up to FBmax. With a base of 10, a step of 2, a
  // limit of 15 and one flower already sent, three more cost 12 + 14 + 15 = 41.
  for (int i = 0; i < count; ++i)
    price += std::min(rule["FBmax"].AsInt(), rule["FBmoney"].AsInt() + (sent + i) * rule["FBstep"].AsInt());
  Pay(call, {.diamonds = price});
  Gain(call.me, "mana", count * rule["myReward"]["mana"].AsInt());
  // Day and count are written together, as the count has a meaning only for its day. `sent` came
  // from SentToday, so the sum doesn't carry over an older day's flowers.
  card.Set("sentDay", Now() / kDay);
  card.Set("sent", sent + count);
  GiveFlowers(call.world, owner, call.me, count);
  if (IsNeighbour(owner)) Expect(call.me, "flower", owner.GetInt("uId"));
  // The owner's card is read again after the gift, so that the reply has the new total.
  return {{"otherNameCard", BonDocument{{"myflower", Flowers(owner, Card(call.world, owner))}}},
          {"user", Purse(call.me)}};
}

BonDocument CollectFlowers(Call& call) {
  for (const BonValue& log : Card(call.world, call.me)["logs"].AsBonArray()) {
    // An entry that was already collected is passed over like a wrong Id; both end in the refusal
    // below.
    if (log["Id"].AsInt() != call.p.GetInt("Id") || log["got"].AsInt() == 1) continue;
    // Marked before the reputation is gained. The mark lasts because the log's document shares its
    // data with the stored card.
    log.AsBonDocument().Set("got", 1);
    int each = call.world.Tables()["flower"]["otherReward"]["reputation"].AsInt();
    Gain(call.me, "reputation", each * log["count"].AsInt());
    return {{"user", Purse(call.me)}};
  }
  throw Refusal(1, "已经领过了");
}

BonDocument Ranks(Call& call) {
  constexpr size_t kMost = 20;
  std::vector<std::pair<int, int>> all;
  for (int uId : call.world.Players()) {
    // The count is negated so that a plain ascending sort puts the most flowers first; on a tie
    // the lower uId comes first. Players with 12, 5 and 12 flowers and the numbers 3, 4 and 7 come
    // out as 3, 7, 4.
    all.emplace_back(-Card(call.world, call.world.Player(uId)).GetInt("flower"), uId);
  }
  std::sort(all.begin(), all.end());
  // Without the minimum, resize would fill a short list up to 20 with pairs of zeros.
  all.resize(std::min(all.size(), kMost));
  BonArray ranks;
  for (auto [flower, uId] : all) {
    BonDocument player = call.world.Player(uId);
    ranks.Add(BonDocument{{"uId", uId},
                          {"flower", -flower},
                          {"uName", player["uName"]},
                          {"uAvatar", player["uAvatar"]},
                          {"sId", player["serverId"]}});
  }
  return {{"ranks", ranks}};
}

ROUTE_BY_NAME(cardInfo, "gs", "villagecp/nameCard/getInfo", Info)
ROUTE_BY_NAME(addMsg, "gs", "villagecp/nameCard/addMsg", Write)
ROUTE_BY_NAME(delMsg, "gs", "villagecp/nameCard/delMsg", Erase)
ROUTE_BY_NAME(addBlacklist, "gs", "villagecp/nameCard/addBlacklist", Mute)
ROUTE_BY_NAME(sendFlower, "gs", "villagecp/nameCard/sendFlower", SendFlowers)
ROUTE_BY_NAME(getFlowerReward, "gs", "villagecp/nameCard/getFlowerReward", CollectFlowers)
ROUTE_BY_NAME(getFlowerRank, "gs", "villagecp/nameCard/getFlowerRank", Ranks)

ROUTE_BY_NAME(getMsgs, "gs", "villagecp/nameCard/getMsgs", [](Call& call) {
  BonDocument owner = Owner(call);
  // Pages count from 0, and page 0 is the one that getInfo already brings along.
  return BonDocument{
      {"myNameCard",
       BonDocument{{"uId", owner["uId"]}, {"msgs", Page(Card(call.world, owner), call.p.GetInt("page"))}}}};
})

ROUTE_BY_NAME(delBlacklist, "gs", "villagecp/nameCard/delBlacklist",
              [](Call& call) { return WithoutOne(call, call.p.GetInt("uId2"), ""); })

ROUTE_BY_NAME(getFlowerLogs, "gs", "villagecp/nameCard/getFlowerLogs", [](Call& call) {
  BonDocument owner = Owner(call), card = Card(call.world, owner), flowers = Flowers(owner, card);
  BonArray newestFirst, all = card["logs"].AsBonArray();
  // The whole log goes out, turned round to the newest first; unlike the messages it has no pages.
  for (int i = all.Count() - 1; i >= 0; --i) newestFirst.Add(all.At(i));
  flowers.Set("logs", newestFirst);
  return BonDocument{{"myNameCard", BonDocument{{"uId", owner["uId"]}, {"myflower", flowers}}}};
})

ROUTE_BY_NAME(getFightInfo, "gs", "villagecp/nameCard/getFightInfo", [](Call& call) {
  return BonDocument{{"fightInfo", FightInfo(call.world, Owner(call))}};
})

ROUTE_BY_NAME(changeAvatar, "gs", "villagecp/user/changeAvatar", [](Call& call) {
  call.me.Set("uAvatar", call.p["avatar"]);
  return BonDocument();
})

}  // namespace
}  // namespace server
