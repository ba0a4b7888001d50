// Couples, guilds, mentors, chat between servers.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

// Declared only, since this header holds rewards through Ref alone. Code that reads a reward's
// fields needs data/seeds/rewards.h as well.
class SD_Reward;

class SD_CsChatHornPrice : public Base_SeedData {
  TYPE(SD_CsChatHornPrice, Base_SeedData)
  FIELD(num, int);
  FIELD(FBmoney, int);
};

// Prices are a list of records, each pairing a num with its FBmoney, so the two can't drift apart.
class SD_CsChat : public Base_SeedData {
  TYPE(SD_CsChat, Base_SeedData)
  FIELD(hornPrices, List<Ref<SD_CsChatHornPrice>>);
};

class SD_Couple : public Base_SeedData {
  TYPE(SD_Couple, Base_SeedData)
  FIELD(reqLv, int);
  // Rings and weddings are spread over separate lists instead of records. Nothing in the type
  // keeps their lengths equal, so an index valid in one list isn't thereby valid in another.
  FIELD(ringFBs, List<int>);
  FIELD(ringNames, List<String>);
  FIELD(weddingFBs, List<int>);
  FIELD(weddingNames, List<String>);
  FIELD(weddingGifts, List<int>);
  FIELD(divorceFB, int);
  FIELD(divorceTime, int);
};

// A building of the guild; reqGLv is the guild level that opens it.
class SD_GuildBase : public Base_SeedData {
  TYPE(SD_GuildBase, Base_SeedData)
  FIELD(reqGLv, int);
};

class SD_GuildDinner : public SD_GuildBase {
  // TYPE names the direct base, here SD_GuildBase, through which the row also has reqGLv. The
  // other buildings do the same.
  TYPE(SD_GuildDinner, SD_GuildBase)
  FIELD(reqVip, int);
  FIELD(FB, int);
  FIELD(lastTime, int);
  FIELD(manaA, int);
  FIELD(manaB, int);
  FIELD(repA, int);
  FIELD(repB, int);
  FIELD(repExA, bool);
  FIELD(repExB, bool);
  FIELD(repExC, bool);
};

// Has no field beyond the inherited reqGLv, but is a type of its own so that it can be registered
// and held by SD_Guild like the other buildings.
class SD_GuildMem : public SD_GuildBase {
  TYPE(SD_GuildMem, SD_GuildBase)
};

class SD_GuildPet : public SD_GuildBase {
  TYPE(SD_GuildPet, SD_GuildBase)
  FIELD(expFB2, Map<int, int>);
  FIELD(expFB4, Map<int, int>);
};

class SD_GuildSeven : public SD_GuildBase {
  TYPE(SD_GuildSeven, SD_GuildBase)
  FIELD(buyFB, int);
  FIELD(repA, int);
  FIELD(repB, int);
};

class SD_GuildShop : public SD_GuildBase {
  TYPE(SD_GuildShop, SD_GuildBase)
  FIELD(FB, int);
};

// Derives straight from Base_SeedData and so has no reqGLv; its own requirement is reqLv. The
// guild level that opens a building is read from the building's record, for example
// dinner->reqGLv.
class SD_Guild : public Base_SeedData {
  TYPE(SD_Guild, Base_SeedData)
  FIELD(reqLv, int);
  FIELD(createMoney, int);
  FIELD(CDRExpireTime, int);
  FIELD(usurpFB, int);
  FIELD(buildFB, int);
  FIELD(buildFBAdd, String);
  FIELD(adminMax, int);
  FIELD(dinner, Ref<SD_GuildDinner>);
  FIELD(mem, Ref<SD_GuildMem>);
  FIELD(pet, Ref<SD_GuildPet>);
  FIELD(seven, Ref<SD_GuildSeven>);
  FIELD(shop, Ref<SD_GuildShop>);
};

// Unlike the plain numbers in begintimes of SD_GBoss, an entry of begintimesex carries its own
// boss_id and a pair of dates.
class SD_GBossBbeginTimeEx : public Base_SeedData {
  TYPE(SD_GBossBbeginTimeEx, Base_SeedData)
  FIELD(begintime, int);
  FIELD(boss_id, int);
  FIELD(date_begin, int);
  FIELD(date_end, int);
};

class SD_GBossBoss : public Base_SeedData {
  TYPE(SD_GBossBoss, Base_SeedData)
  FIELD(uavatar, String);
  FIELD(xiangong, int);
  FIELD(res_id, int);
  FIELD(family_id, int);
  FIELD(ZhiYeId, int);
  FIELD(JueZhaoId, int);
};

class SD_GBossTopRewards : public Base_SeedData {
  TYPE(SD_GBossTopRewards, Base_SeedData)
  FIELD(date_begin, int);
  FIELD(date_end, int);
  FIELD(reward_log, String);
  // Holds full reward records by number, not reward texts, so the amounts are read from fields of
  // SD_Reward.
  FIELD(rewards, Map<int, Ref<SD_Reward>>);
};

// Gathers the boss settings in one record; bosses, extra begin times and top rewards are nested
// records reached through it, while gboss_hps maps straight to numbers.
class SD_GBoss : public Base_SeedData {
  TYPE(SD_GBoss, Base_SeedData)
  FIELD(boss_init_level, int);
  FIELD(begintimes, List<int>);
  FIELD(begintimesex, Map<int, Ref<SD_GBossBbeginTimeEx>>);
  FIELD(begin_delay, int);
  FIELD(end_delay, int);
  FIELD(fighttime, int);
  FIELD(leveluptime, int);
  FIELD(cooldowntime, int);
  FIELD(boss_rand_time, int);
  FIELD(boss_rand_viptime, int);
  FIELD(userlevel, int);
  FIELD(clearcd_cost, int);
  FIELD(buff_coefficient, int);
  FIELD(buff_rates, List<int>);
  FIELD(top_records_num, int);
  FIELD(gboss_bosses, Map<int, Ref<SD_GBossBoss>>);
  FIELD(top_rewards, Ref<SD_GBossTopRewards>);
  FIELD(gboss_hps, Map<int, int>);
};

class SD_MentorChushi : public Base_SeedData {
  TYPE(SD_MentorChushi, Base_SeedData)
  FIELD(Lv, int);
  // One reward record here, but a map of them in rewardM, which has to be looked up by key.
  FIELD(rewardA, Ref<SD_Reward>);
  FIELD(rewardM, Map<int, Ref<SD_Reward>>);
};

class SD_Mentor : public Base_SeedData {
  TYPE(SD_Mentor, Base_SeedData)
  FIELD(MLv, int);
  FIELD(ALv, List<int>);
  FIELD(Chushi, Ref<SD_MentorChushi>);
  FIELD(MinDays, int);
};

// The numbers are written out so that a new entry can't shift the others. A zero-initialised value
// reads as 未设置.
enum class SD_SexEnum { 未设置 = 0, 女 = 1, 男 = 2 };

}  // namespace game
