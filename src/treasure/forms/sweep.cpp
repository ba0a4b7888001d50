/*
 * Takes a whole map in one request. SweepTreasureMap builds a stage, saves it and sends the save;
 * from the reply, the rewards go to the role and into a text, the changes go into the role's
 * record, and a box shows the text. The stage serves just as the content of the request and is
 * dropped with the reply.
 */
#include "treasure/forms/sweep.h"

#include "core/lng.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/treasure.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "treasure/manager.h"
#include "ui/boxes/message_box.h"

namespace game {

// "金币+150  食物+10", three in a line; what is the same is added up.
static String TakeRewards(const BonArray& entries) {
  constexpr size_t kInLine = 3;
  std::vector<std::pair<String, int>> found;
  for (int i = 0; !entries.IsNone() && i < entries.Count(); ++i) {
    TreasureMapRewardMember reward;
    // An entry that cannot be read is passed over.
    if (!reward.Construct(entries[i].AsString())) continue;
    // Items are handed to the role entry by entry; other kinds are just counted for the text.
    if (reward.isProp()) MainData::role->GainStuff(reward.getItemID(), reward.num);
    String name = reward.GetName();
    // Two entries of 金币 with 100 and 50 become 金币+150, at the place of the first.
    auto known = std::find_if(found.begin(), found.end(), [&](auto& each) { return each.first == name; });
    if (known == found.end())
      found.push_back({name, reward.num});
    else
      known->second += reward.num;
  }
  std::string text;
  for (size_t i = 0; i < found.size(); ++i) {
    if (i > 0 && i % kInLine == 0) text += "\n";
    text += Concat(found[i].first, "+", found[i].second, "  ");
  }
  return text;
}

static void Keep(const BonDocument& changed) {
  const Ref<TD_Treasure>& record = MainData::role->myTreasure;
  if (changed.IsNone() || !record) return;
  record->enterDateline = changed.GetInt("enterDateline");
  // A reply without speReward must leave the old one, or the maps passed would be forgotten.
  if (changed.Contains("speReward")) record->speReward = changed.GetString("speReward");
  // A difference, so it is added, while the date above replaces the old one.
  record->enterTimes += changed.GetInt("changeEnterTimes");
}

static void EndSweep() {
  DataManager_TreasureMap::instance()->curMapData = nullptr;
  DataManager_TreasureMap::instance()->Clear地图本地存档();
}

void SweepTreasureMap(const Ref<SD_TreasureMap>& map) {
  auto& manager = *DataManager_TreasureMap::instance();
  manager.RefreshItem();
  manager.CreateMap(map->MapId);
  // Saves the stage just made, so CreateMap must come first; for an unknown map that throws, and
  // nothing is asked.
  String file = manager.curMapData->Save地图本地存档();
  Ask(New<UL_villagecp_treasure2_sweep>(file),
      [](GameCmdContext& ctx) {
        EndSweep();  // even after a refusal: the player was on no board
        if (ctx.code != 0) return;
        String text = TakeRewards(ctx.response.GetBonArray("reward"));
        Keep(ctx.response.GetBonDocument("MyTreasure"));
        GD_Role::AddChangeExp(ctx.response);
        MessageBox::Show(Lng::GetText("TreasureMap.藏宝阁"), text, [] {});
      },
      {.on = On::AnyReply});
}

}  // namespace game
