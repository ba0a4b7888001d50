// Name cards: boards, flowers, black lists.
#include <algorithm>

#include "core/text/split.h"
#include "server/guild.h"
#include "server/marriage.h"

namespace server {
namespace {

using game::Concat;

constexpr int kPage = 10;

BonDocument Owner(Request& ask) {
  return PlayerBy(ask.world, ask.p.GetInt("uId2"));
}

// One page of messages, the newest first.
BonArray Page(const BonDocument& card, int page) {
  BonArray all = card["msgs"].AsBonArray(), shown;
  int last = all.Count() - 1 - page * kPage;
  for (int i = last; i >= 0 && i > last - kPage; --i) shown.Add(all.At(i));
  return shown;
}

BonDocument Flowers(const BonDocument& owner, const BonDocument& card) {
  return {{"uId", owner["uId"]}, {"flower", card["flower"]}, {"times", SentToday(card)}};
}

BonDocument Info(Request& ask) {
  BonDocument owner = Owner(ask), card = Card(ask.world, owner),
              guild = GuildOf(ask.world, owner.GetInt("uId"));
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
                    {"fightInfo", FightInfo(ask.world, owner)}};
  if (!guild.IsNone()) {
    shown.Set("gId", guild["gId"]);
    shown.Set("gName", guild["gName"]);
  }
  BonDocument couple = CoupleSeenBy(ask.world, owner);
  if (couple.GetInt("uId") > 0) shown.Set("myCouple", couple);
  return {{"myNameCard", shown}};
}

BonDocument Write(Request& ask) {
  BonDocument owner = Owner(ask), card = Card(ask.world, owner);
  for (std::string_view entry : game::SplitFilled(card.GetString("blacklist", "").view(), ';')) {
    auto parts = game::SplitInts(entry, ',');
    if (parts.size() > 1 && parts[1] == ask.uId()) throw Refusal(1, "你不能在这里留言");
  }
  WriteOnBoard(ask.world, owner, ask.player, ask.p.GetString("msg", ""));
  if (IsNeighbour(owner)) Expect(ask.player, "message", owner.GetInt("uId"));
  return {{"myNameCard", BonDocument{{"uId", owner["uId"]}, {"msgs", Page(card, 0)}}}};
}

// The owner may delete every message, others their own.
BonDocument Erase(Request& ask) {
  int id = ask.p.GetInt("Id");
  for (int uId : ask.world.Players()) {
    BonDocument owner = ask.world.Player(uId);
    BonArray all = Card(ask.world, owner)["msgs"].AsBonArray();
    for (int i = 0; i < all.Count(); ++i) {
      bool isMine = uId == ask.uId() || all.At(i)["uId"].AsInt() == ask.uId();
      if (all.At(i)["Id"].AsInt() != id || !isMine) continue;
      all.RemoveAt(i);
      return {{"delMsg", id}};
    }
  }
  throw Refusal(1, "这条留言已经不在了");
}

// --- the black list, "1,502,阿橘;1,505,山间清风" ---

BonDocument WithoutOne(Request& ask, int uId, const String& more) {
  BonDocument card = Card(ask.world, ask.player);
  std::string list;
  for (std::string_view entry : game::SplitFilled(card.GetString("blacklist", "").view(), ';')) {
    auto parts = game::Split(entry, ',');
    if (parts.size() > 1 && game::ParseInt(parts[1]) != uId) list += Concat(list.empty() ? "" : ";", entry);
  }
  if (!more.IsEmpty()) list += Concat(list.empty() ? "" : ";", more);
  card.Set("blacklist", list);
  return {{"myNameCard", BonDocument{{"uId", ask.player["uId"]}, {"blacklist", list}}}};
}

BonDocument Mute(Request& ask) {
  BonDocument other = Owner(ask);
  return WithoutOne(
      ask, other.GetInt("uId"),
      Concat(other["serverId"].AsInt(), ",", other["uId"].AsInt(), ",", other.GetString("uName")));
}

// --- flowers ---

BonDocument SendFlowers(Request& ask) {
  BonDocument owner = Owner(ask), card = Card(ask.world, ask.player);
  BonValue rule = ask.world.Tables()["flower"];
  int count = ask.p.GetInt("count"), sent = SentToday(card), price = 0;
  if (count < 1 || owner.GetInt("uId") == ask.uId()) throw Refusal(1, "不能这样送花");
  if (ask.world.Row("VipPrivilege", "vipLevel", ask.player.GetInt("vipLevel")).GetInt("sendFlower") == 0)
    throw Refusal(1, "贵宾等级还不够");
  for (int i = 0; i < count; ++i)
    price += std::min(rule["FBmax"].AsInt(), rule["FBmoney"].AsInt() + (sent + i) * rule["FBstep"].AsInt());
  Pay(ask, {.diamonds = price});
  Gain(ask.player, "mana", count * rule["myReward"]["mana"].AsInt());
  card.Set("sentDay", Now() / 86400);
  card.Set("sent", sent + count);
  GiveFlowers(ask.world, owner, ask.player, count);
  if (IsNeighbour(owner)) Expect(ask.player, "flower", owner.GetInt("uId"));
  return {{"otherNameCard", BonDocument{{"myflower", Flowers(owner, Card(ask.world, owner))}}},
          {"user", Purse(ask.player)}};
}

BonDocument CollectFlowers(Request& ask) {
  for (const BonValue& log : Card(ask.world, ask.player)["logs"].AsBonArray()) {
    if (log["Id"].AsInt() != ask.p.GetInt("Id") || log["got"].AsInt() == 1) continue;
    log.AsBonDocument().Set("got", 1);
    int each = ask.world.Tables()["flower"]["otherReward"]["reputation"].AsInt();
    Gain(ask.player, "reputation", each * log["count"].AsInt());
    return {{"user", Purse(ask.player)}};
  }
  throw Refusal(1, "已经领过了");
}

BonDocument Ranks(Request& ask) {
  constexpr size_t kMost = 20;
  std::vector<std::pair<int, int>> all;
  for (int uId : ask.world.Players()) {
    all.emplace_back(-Card(ask.world, ask.world.Player(uId)).GetInt("flower"), uId);
  }
  std::sort(all.begin(), all.end());
  all.resize(std::min(all.size(), kMost));
  BonArray ranks;
  for (auto [flower, uId] : all) {
    BonDocument player = ask.world.Player(uId);
    ranks.Add(BonDocument{{"uId", uId},
                          {"flower", -flower},
                          {"uName", player["uName"]},
                          {"uAvatar", player["uAvatar"]},
                          {"sId", player["serverId"]}});
  }
  return {{"ranks", ranks}};
}

ROUTE(cardInfo, "gs", "villagecp/nameCard/getInfo", Info)
ROUTE(addMsg, "gs", "villagecp/nameCard/addMsg", Write)
ROUTE(delMsg, "gs", "villagecp/nameCard/delMsg", Erase)
ROUTE(addBlacklist, "gs", "villagecp/nameCard/addBlacklist", Mute)
ROUTE(sendFlower, "gs", "villagecp/nameCard/sendFlower", SendFlowers)
ROUTE(getFlowerReward, "gs", "villagecp/nameCard/getFlowerReward", CollectFlowers)
ROUTE(getFlowerRank, "gs", "villagecp/nameCard/getFlowerRank", Ranks)

ROUTE(getMsgs, "gs", "villagecp/nameCard/getMsgs", [](Request& ask) {
  BonDocument owner = Owner(ask);
  return BonDocument{
      {"myNameCard",
       BonDocument{{"uId", owner["uId"]}, {"msgs", Page(Card(ask.world, owner), ask.p.GetInt("page"))}}}};
})

ROUTE(delBlacklist, "gs", "villagecp/nameCard/delBlacklist",
      [](Request& ask) { return WithoutOne(ask, ask.p.GetInt("uId2"), ""); })

ROUTE(getFlowerLogs, "gs", "villagecp/nameCard/getFlowerLogs", [](Request& ask) {
  BonDocument owner = Owner(ask), card = Card(ask.world, owner), flowers = Flowers(owner, card);
  BonArray newestFirst, all = card["logs"].AsBonArray();
  for (int i = all.Count() - 1; i >= 0; --i) newestFirst.Add(all.At(i));
  flowers.Set("logs", newestFirst);
  return BonDocument{{"myNameCard", BonDocument{{"uId", owner["uId"]}, {"myflower", flowers}}}};
})

ROUTE(getFightInfo, "gs", "villagecp/nameCard/getFightInfo", [](Request& ask) {
  return BonDocument{{"fightInfo", FightInfo(ask.world, Owner(ask))}};
})

ROUTE(changeAvatar, "gs", "villagecp/user/changeAvatar", [](Request& ask) {
  ask.player.Set("uAvatar", ask.p["avatar"]);
  return BonDocument();
})

}  // namespace
}  // namespace server
