// Side activities with tables of their own.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Describes the rows of the side activities' tables, mostly plain values nested as records, lists
// and maps. The outer class of an activity, such as SD_Mine or SD_Escort, holds its parts by Ref.
// Few rows compute anything: those for a mine item, a ship and a level reward have methods that
// join the row with the player's record or the names in MainData. Each class has its REGISTER_SEED
// line in activities.cpp, and a new one needs the same. SD_Reward and SD_Pet are only declared
// here, so code that looks inside them must include their headers.
class RE_MineStuff;
class SD_Pet;
class SD_Reward;

class SD_YellowExchangeFB : public Base_SeedData {
  TYPE(SD_YellowExchangeFB, Base_SeedData)
  FIELD(MinAmt, int);
  FIELD(Rate, int);
};

class SD_Yellow : public Base_SeedData {
  TYPE(SD_Yellow, Base_SeedData)
  FIELD(ExchangeFB, Ref<SD_YellowExchangeFB>);
};

class SD_Flower : public Base_SeedData {
  TYPE(SD_Flower, Base_SeedData)
  FIELD(FBmoney, int);
  FIELD(FBstep, int);
  FIELD(FBmax, int);
  FIELD(myReward, Ref<SD_Reward>);
  FIELD(otherReward, Ref<SD_Reward>);
  FIELD(vipLv, int);
};

class SD_FruitOpeningTime : public Base_SeedData {
  TYPE(SD_FruitOpeningTime, Base_SeedData)
  FIELD(wday, int);
  FIELD(StartTime, int);
  FIELD(EndTime, int);
};

class SD_FruitItem : public Base_SeedData {
  TYPE(SD_FruitItem, Base_SeedData)
  FIELD(fruitId, int);
  FIELD(rewardItem, String);
  FIELD(rewardNum, int);
  FIELD(rate, int);
  FIELD(isNote, bool);
  FIELD(tax, int);
};

class SD_Fruit : public Base_SeedData {
  TYPE(SD_Fruit, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(RPAdd, int);
  FIELD(RPSub, int);
  FIELD(StarRate, String);
  FIELD(OpeningTime, Ref<SD_FruitOpeningTime>);
  FIELD(Desc, String);
  FIELD(Item, List<Ref<SD_FruitItem>>);
};

class SD_MagicSpaceCellFBPrice : public Base_SeedData {
  TYPE(SD_MagicSpaceCellFBPrice, Base_SeedData)
  FIELD(index, int);
  FIELD(FBMoney, int);
};

class SD_MagicSpaceNPC : public Base_SeedData {
  TYPE(SD_MagicSpaceNPC, Base_SeedData)
  FIELD(Id, int);
  FIELD(probability, int);
};

class SD_MagicSpaceRefreshNPC : public Base_SeedData {
  TYPE(SD_MagicSpaceRefreshNPC, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
  FIELD(FBPriceMax, int);
};

class SD_MagicSpaceItem : public Base_SeedData {
  TYPE(SD_MagicSpaceItem, Base_SeedData)
  FIELD(id, int);
  FIELD(level, int);
  FIELD(exp1, int);
  FIELD(exp2, int);
  FIELD(exp3, int);
  // This and exp5 are 64-bit, unlike the three before them; copying them into an int would cut
  // large values.
  FIELD(exp4, int64_t);
  FIELD(exp5, int64_t);
};

class SD_MagicSpace : public Base_SeedData {
  TYPE(SD_MagicSpace, Base_SeedData)
  FIELD(CDTime, int);
  FIELD(CellFBPrice, List<Ref<SD_MagicSpaceCellFBPrice>>);
  FIELD(NPC, List<Ref<SD_MagicSpaceNPC>>);
  FIELD(RefreshNPC, Ref<SD_MagicSpaceRefreshNPC>);
  FIELD(Items, List<Ref<SD_MagicSpaceItem>>);
};

class SD_MeditationItem : public Base_SeedData {
  TYPE(SD_MeditationItem, Base_SeedData)
  FIELD(Id, int);
  FIELD(reward3, String);
  FIELD(reward4, String);
  FIELD(reward5, String);
  FIELD(reward6, String);
  FIELD(desc, String);
};

class SD_Meditation : public Base_SeedData {
  TYPE(SD_Meditation, Base_SeedData)
  FIELD(Times, int);
  // A text, unlike Times above it, so it has to be parsed before anything is counted with it.
  FIELD(FreeChangeTimes, String);
  FIELD(ChangeFBPrice, int);
  FIELD(ChangeFBPriceSpan, int);
  FIELD(reward, String);
  FIELD(Items, List<Ref<SD_MeditationItem>>);
};

class SD_MineBuyMineTimes : public Base_SeedData {
  TYPE(SD_MineBuyMineTimes, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(FBPriceSpan, int);
};

class SD_MineItem : public Base_SeedData {
  TYPE(SD_MineItem, Base_SeedData)
  FIELD(mineId, int);
  FIELD(num, int);
  // GetMineStuff leaves this out and carries over only mineId and num.
  FIELD(level, int);

  // Static so that a null row can be passed; it then returns null. Otherwise each call makes a new
  // object, with num already doubled if the player's mine is, so don't double it again.
  static Ref<RE_MineStuff> GetMineStuff(const Ref<SD_MineItem>& row);
};

class SD_Mine : public Base_SeedData {
  TYPE(SD_Mine, Base_SeedData)
  FIELD(freeMineTimes, int);
  FIELD(mineNumMax, int);
  FIELD(doubleRate, int);
  FIELD(freeResetMapTimes, int);
  FIELD(buyMineTimes, Ref<SD_MineBuyMineTimes>);
  FIELD(resetMapFBPrice, int);
  FIELD(freeLevel, int);
  FIELD(quickMineFB, int);
  FIELD(Item, List<Ref<SD_MineItem>>);
};

class SD_ActMine : public Base_SeedData {
  TYPE(SD_ActMine, Base_SeedData)
  FIELD(diff, String);
  FIELD(desc, String);
  FIELD(rDiamond, int);
  FIELD(rankReward, Map<String, Ref<SD_Reward>>);
};

class SD_EscortRob : public Base_SeedData {
  TYPE(SD_EscortRob, Base_SeedData)
  FIELD(Times, int);
  FIELD(CD, int);
  FIELD(baseProfitRate, int);
  FIELD(levelSpan, int);
  FIELD(decreaseProfitRate, int);
};

// A ship; the ids start at 161.
class SD_EscortNPC : public Base_SeedData {
  TYPE(SD_EscortNPC, Base_SeedData)
  FIELD(Id, int);
  FIELD(probability, int);
  FIELD(baseFood, int);
  FIELD(baseMoney, int);
  FIELD(duration, int);

  // Counts from 0: id 161 gives 0 and 163 gives 2, while an id below 161 would give a negative
  // index. CaravanRules::kFirstKind is 161 too, and nothing ties the two together.
  int Index() const { return Id - 161; }
  String Name() const;
};

class SD_Escort : public Base_SeedData {
  TYPE(SD_Escort, Base_SeedData)
  FIELD(NPC, List<Ref<SD_EscortNPC>>);
  FIELD(escortTimes, int);
  FIELD(robbedTimes, int);
  FIELD(rob, Ref<SD_EscortRob>);
  FIELD(MaxNPCFBPrice, int);
};

class SD_BreedCellFBPrice : public Base_SeedData {
  // The same two fields as SD_MagicSpaceCellFBPrice, but a separate type with its own
  // registration.
  TYPE(SD_BreedCellFBPrice, Base_SeedData)
  FIELD(index, int);
  FIELD(FBMoney, int);
};

class SD_Breed : public Base_SeedData {
  TYPE(SD_Breed, Base_SeedData)
  FIELD(CellFBPrice, List<Ref<SD_BreedCellFBPrice>>);
  FIELD(breedTime, int);
  FIELD(breedLv, Map<int, int>);
};

// A reward for reaching a level within some days after registration.
class SD_LevelRush : public Base_SeedData {
  TYPE(SD_LevelRush, Base_SeedData)
  FIELD(day, int);
  FIELD(lv, int);
  FIELD(Desc, String);
  FIELD(reward, Ref<SD_Reward>);

  int key() const;   // its place in the table, from 1; 0 when it is not in it
  // Calls key() to pick reward1, reward2 or reward3 from the player's record, so the order of the
  // rows matters: moving one would pair it with another row's state. Without that record the
  // answer is 0.
  int type() const;  // what the player's record says of it; 3 while it is open
  int diamond() const;
  // Null, with a report of the bad text, when there is no reward or its pet text doesn't start
  // with a number.
  Ref<SD_Pet> pet() const;
};

class SD_CaiShenReward : public Base_SeedData {
  TYPE(SD_CaiShenReward, Base_SeedData)
  FIELD(FBPrice, int);
  FIELD(FBRewardMin, int);
  FIELD(FBRewardMax, int);
};

class SD_CaiShen : public Base_SeedData {
  TYPE(SD_CaiShen, Base_SeedData)
  FIELD(period, int);
  FIELD(times, int);
  // A list of tiers, not the single SD_Reward that SD_LevelRush keeps under this name, nor the
  // text in SD_Meditation.
  FIELD(reward, List<Ref<SD_CaiShenReward>>);
};

class SD_OnlineReward : public Base_SeedData {
  TYPE(SD_OnlineReward, Base_SeedData)
  FIELD(moneyMax, int);
};

}  // namespace game
