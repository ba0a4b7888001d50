// Name cards: boards, flowers, black lists.
#include <algorithm>

#include "core/text/split.h"
#include "data/rules/flowers.h"
#include "net/requests/village_n_to_y.h"
#include "server/competition/competition.h"
#include "server/day.h"
#include "server/guild/guild.h"
#include "server/marriage/marriage.h"

namespace server {
namespace {

using namespace game;  // its requests

// The newest first, down to the end of this page. Earlier pages are sent again, since messages written or
// deleted meanwhile have moved the page's beginning.
BonArray Pages(const BonDocument& card, int page) {
  constexpr int kPage = 10;
  BonArray all = card["msgs"].AsBonArray(), shown;
  // Page 0 shows up to 10 messages, page 2 up to 30. The clamp turns negative pages into the first
  // and keeps a huge number from overflowing the product.
  int count = (std::clamp(page, 0, all.Count()) + 1) * kPage;
  // Messages are read from the end of the array, where the newest are.
  for (int i = all.Count() - 1; i >= 0 && shown.Count() < count; --i) shown.Add(all.At(i));
  return shown;
}

// Combines two counters of one card: the flowers it has received, and those its owner has sent
// since the daily reset.
BonDocument Flowers(const BonDocument& owner, const BonDocument& card) {
  return {{"uId", owner["uId"]}, {"flower", card["flower"]}, {"times", card.GetInt("sent")}};
}

ROUTE([](Call& call, const UL_villagecp_nameCard_getInfo& asked) {
  BonDocument owner = PlayerBy(call.world, asked.uId2), card = Card(call.world, owner),
              guild = GuildOf(call.world, asked.uId2);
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
                    {"blacklist", BlackList(call.world, owner)},
                    {"mentorMorality", owner.GetInt("mentorMorality")},
                    {"msgs", Pages(card, 0)},
                    {"myflower", Flowers(owner, card)},
                    {"fightInfo", FightInfo(call.world, owner)},
                    {"title1", TitleOf(call, asked.uId2)}};
  // Whoever has no guild, master or partner gets no such fields at all, rather than empty ones.
  if (!guild.IsNone()) {
    shown.Set("gId", guild["gId"]);
    shown.Set("gName", guild["gName"]);
  }
  // MasterOf gives 0 when there is no current master, and a master whose disciple has graduated no
  // longer counts.
  if (int master = MasterOf(owner)) shown.Set("master", Base(PlayerBy(call.world, master)));
  BonDocument couple = CoupleSeenBy(call.world, owner);
  if (couple.GetInt("uId") > 0) shown.Set("myCouple", couple);
  call.reply.Set("myNameCard", shown);
})

ROUTE([](Call& call, const UL_villagecp_nameCard_getFightInfo& asked) {
  call.reply.Set("fightInfo", FightInfo(call.world, PlayerBy(call.world, asked.uId2)));
})

ROUTE([](Call& call, const UL_villagecp_user_changeAvatar& asked) { call.me.Set("uAvatar", asked.avatar); })

// --- the board ---

void TellBoard(Call& call, const BonDocument& owner, int page) {
  BonArray shown = Pages(Card(call.world, owner), page);
  call.reply.Set("myNameCard", BonDocument{{"uId", owner["uId"]}, {"msgs", shown}});
}

ROUTE([](Call& call, const UL_villagecp_nameCard_getMsgs& asked) {
  TellBoard(call, PlayerBy(call.world, asked.uId2), asked.page);
})

ROUTE([](Call& call, const UL_villagecp_nameCard_addMsg& asked) {
  BonDocument owner = PlayerBy(call.world, asked.uId2);
  // Asked before anything is written, so a muted player leaves no trace on the board.
  Need(!HasMuted(call.world, owner, call.uId()), "你不能在这里留言");
  WriteOnBoard(call.world, owner, call.me, asked.msg);
  if (IsNeighbour(owner)) Expect(call.me, "message", asked.uId2);
  // The first page begins with the newest message, so the writer sees his own at once.
  TellBoard(call, owner, 0);
})

// The owner may delete every message, others their own.
ROUTE([](Call& call, const UL_villagecp_nameCard_delMsg& asked) {
  // The request names only the message, not the board it is on, so all boards are searched and the
  // first match is taken. That relies on message ids being unique in the world, not just on one
  // card.
  for (int uId : call.world.Players()) {
    BonArray all = Card(call.world, call.world.Player(uId))["msgs"].AsBonArray();
    for (int i = 0; i < all.Count(); ++i) {
      if (all.At(i)["Id"].AsInt() != asked.Id) continue;
      Need(uId == call.uId() || all.At(i)["uId"].AsInt() == call.uId(), "这不是你的留言");
      // Shifts the messages behind it, which does no harm since the search ends right here.
      all.RemoveAt(i);
      return call.reply.Set("delMsg", asked.Id);
    }
  }
  // Reached only when no board holds the message, for example when it was deleted from another
  // device before.
  Need(false, "这条留言已经不在了");
})

// --- the black list ---

void ChangeBlacklist(Call& call, int without, const String& more) {
  // Rebuilds the list, a text of entries "server,player,name" joined by semicolons: first without
  // the given player, then with the new entry at the end. "1,7,x;1,9,y" without 7 becomes "1,9,y".
  // Adding somebody who is already listed therefore moves him instead of doubling him.
  BonDocument card = Card(call.world, call.me);
  std::string list;
  for (std::string_view entry : SplitFilled(card.GetString("blacklist", "").view(), ';')) {
    auto parts = Split(entry, ',');
    // Entries with fewer than two parts are dropped on the way. One whose second part is no number
    // equals no id and is kept.
    if (parts.size() > 1 && ParseInt(parts[1]) != without) list += Concat(list.empty() ? "" : ";", entry);
  }
  if (!more.IsEmpty()) list += Concat(list.empty() ? "" : ";", more);
  card.Set("blacklist", list);
  call.reply.Set("myNameCard",
                 BonDocument{{"uId", call.me["uId"]}, {"blacklist", BlackList(call.world, call.me)}});
}

ROUTE([](Call& call, const UL_villagecp_nameCard_addBlacklist& asked) {
  BonDocument other = PlayerBy(call.world, asked.uId2);
  // The id has to stay in second place, where ChangeBlacklist looks for it.
  String entry = Concat(other.GetInt("serverId"), ",", asked.uId2, ",", other.GetString("uName"));
  ChangeBlacklist(call, asked.uId2, entry);
})

ROUTE([](Call& call, const UL_villagecp_nameCard_delBlacklist& asked) {
  // Without a new entry the list is only thinned out; a player who isn't on it changes nothing.
  ChangeBlacklist(call, asked.uId2, "");
})

// --- flowers ---

EVERY_DAY([](Call& call) { Card(call.world, call.me).Set("sent", 0); })

ROUTE([](Call& call, const UL_villagecp_nameCard_sendFlower& asked) {
  // The card is the giver's here, as it counts what he has sent; the owner's own card is fetched
  // for the reply.
  BonDocument owner = PlayerBy(call.world, asked.uId2), card = Card(call.world, call.me);
  const BonValue rule = call.world.Tables()["flower"];
  int sent = card.GetInt("sent"), price = 0;
  // Limits the count before the loop below adds up a price for each flower, and rules out flowers
  // for oneself.
  Need(0 < asked.count && asked.count <= FlowerRules::kAtOnce && asked.uId2 != call.uId(), "不能这样送花");
  BonDocument privileges = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  Need(privileges.GetInt("sendFlower") > 0, "VIP等级还不够");
  // Each flower of the day costs more than the one before, up to a maximum. With a base of 2, a
  // step of 1 and a maximum of 5, three flowers after two already sent cost 4 + 5 + 5 = 14.
  for (int i = sent; i < sent + asked.count; ++i)
    price += std::min(rule["FBmax"].AsInt(), rule["FBmoney"].AsInt() + i * rule["FBstep"].AsInt());
  // Stands before all gains and gifts, so a payment that is refused leaves both players as they
  // were.
  Pay(call, {.diamonds = price});
  Gain(call.me, "mana", asked.count * rule["myReward"]["mana"].AsInt());
  // Makes the next flowers dearer until the daily reset sets the count back to 0.
  card.Set("sent", sent + asked.count);
  GiveFlowers(call.world, owner, call.me, asked.count);
  if (IsNeighbour(owner)) Expect(call.me, "flower", asked.uId2);
  // Read again after GiveFlowers, so that the reply can show the owner's new total instead of the
  // giver's.
  call.reply.Set("otherNameCard", BonDocument{{"myflower", Flowers(owner, Card(call.world, owner))}});
})

ROUTE([](Call& call, const UL_villagecp_nameCard_getFlowerReward& asked) {
  for (const BonValue& log : Card(call.world, call.me)["logs"].AsBonArray()) {
    // Passes over logs that were already taken, so a reward can't be had twice; if none is left,
    // the refusal after the loop answers.
    if (log["Id"].AsInt() != asked.Id || log["got"].AsInt() == 1) continue;
    return TakeFlowers(call, call.me, log.AsBonDocument());
  }
  Need(false, "已经领过了");
})

ROUTE([](Call& call, const UL_villagecp_nameCard_getFlowerLogs& asked) {
  BonDocument owner = PlayerBy(call.world, asked.uId2), card = Card(call.world, owner),
              flowers = Flowers(owner, card);
  BonArray newestFirst, all = card["logs"].AsBonArray();
  // New logs stand at the end, so reading backwards puts the latest on top.
  for (int i = all.Count() - 1; i >= 0; --i) {
    if (all.At(i)["count"].AsInt() > 0) newestFirst.Add(all.At(i));  // older worlds hold some without flowers
  }
  flowers.Set("logs", newestFirst);
  call.reply.Set("myNameCard", BonDocument{{"uId", owner["uId"]}, {"myflower", flowers}});
})

ROUTE([](Call& call, const UL_villagecp_nameCard_getFlowerRank&) {
  constexpr size_t kMost = 20;
  std::vector<std::pair<int, int>> all;
  for (int uId : call.world.Players())
    all.emplace_back(-Card(call.world, call.world.Player(uId)).GetInt("flower"), uId);
  std::ranges::sort(all);
  // In a small world the list is just shorter; resizing to 20 outright would add empty pairs with
  // player 0.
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
  call.reply.Set("ranks", ranks);
})

}  // namespace
}  // namespace server
