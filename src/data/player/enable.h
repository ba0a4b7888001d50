// Features of the game that open one by one as tasks are finished. The flags are not saved: the task system
// sets them again after each log-in.
#pragma once

#include "engine/object/collections.h"

namespace game {
using namespace engine;

// Name, id, key of the name's text; in the order of the registry.
#define FEATURES                                               \
  FEATURE(培养, "train", "Main.培养")                          \
  FEATURE(狩猎, "hunt", "Main.狩猎")                           \
  FEATURE(天赋, "gift", "Main.天赋")                           \
  FEATURE(天赋强化, "evolution", "Main.天赋强化")              \
  FEATURE(黑暗传送门, "darkportal", "Main.黑暗传送门")         \
  FEATURE(跑商, "trade", "Main.跑商")                          \
  FEATURE(布阵, "formation", "Main.布阵")                      \
  FEATURE(竞技场, "arena", "Main.竞技场")                      \
  FEATURE(融合, "fusion", "Main.融合")                         \
  FEATURE(寻宝, "gemhunt", "Main.寻宝")                        \
  FEATURE(金币商人, "goldtrade", "Main.金币商人")              \
  FEATURE(雷达高级扫描, "radarscanhighlevel", "Main.高级扫描") \
  FEATURE(怪兽详情, "petdetail", "Main.怪兽详情")              \
  FEATURE(背包, "bag", "Main.背包")                            \
  FEATURE(奇术, "tech", "Main.奇术")                           \
  FEATURE(体力奖励, "extramana", "Main.体力奖励")              \
  FEATURE(每日目标, "dailytarget", "Main.每日目标")            \
  FEATURE(空中宝箱, "flytreasurechest", "Main.天降宝箱")       \
  FEATURE(怪兽商人, "monstertrade", "Main.怪兽商人")           \
  FEATURE(押镖, "escort", "Main.押镖")                         \
  FEATURE(拜神, "worship", "Main.拜神")                        \
  FEATURE(传承, "succession", "Main.传承")                     \
  FEATURE(历练塔, "furnace", "Main.历练塔")                    \
  FEATURE(魔力空间, "magicspace", "Main.魔力空间")             \
  FEATURE(藏宝阁, "treasure", "Main.藏宝阁")                   \
  FEATURE(灵魂契约, "contract", "Main.灵魂契约")               \
  FEATURE(繁殖, "breed", "Main.繁殖")                          \
  FEATURE(冥想, "meditation", "UI.契约")                       \
  FEATURE(神器, "artifacts", "Main.神器")                      \
  FEATURE(药剂, "potions", "Main.药剂")                        \
  FEATURE(矿井, "mining", "Main.矿井")                         \
  FEATURE(宝石商人, "gemmachine", "Main.宝石商人")             \
  FEATURE(VIP奖励, "vipreward", "Main.VIP奖励")                \
  FEATURE(赏金殿, "bounty", "Main.赏金殿")                     \
  FEATURE(改名, "rename", "Main.修改昵称")                     \
  FEATURE(首充, "firstcharge", "Main.首充奖励")                \
  FEATURE(月卡, "mcard", "Main.兽神俸禄")                      \
  FEATURE(天界, "sky", "Main.天界")                            \
  FEATURE(结婚, "marry", "Main.结婚")                          \
  FEATURE(安全码, "securitycode", "Main.安全码")               \
  FEATURE(驯兽师技能, "roleskill", "Main.魔法学院")            \
  FEATURE(天界试炼, "gate", "Main.天界")                       \
  FEATURE(交易所, "monstershop", "UI.交易所")                  \
  FEATURE(进阶塔, "petevolution", "UI.怪兽进阶")

// One feature and whether it is open. The table hands out references to these objects, so a flag
// set through one is seen by whoever asks the table later.
class EnableInfo : public Object {
  TYPE(EnableInfo, Object)
  EnableInfo() = default;
  // In each initializer the outer name is the member and the inner one is the parameter. The flag
  // is not touched, so it keeps its default until SetEnabled is called.
  EnableInfo(String id, String name) : id(std::move(id)), name(std::move(name)) {}
  FIELD(id, String);
  // The text itself, not its key: Add looks it up once, when the table is built.
  FIELD(name, String);
  FIELD(enabled, bool);

  const String& Id() const { return id; }
  const String& Name() const { return name; }
  bool Enabled() const { return enabled; }
  void SetEnabled(bool open) { enabled = open; }
};

// Holds one EnableInfo for each line of FEATURES. The list is expanded twice with different
// meanings of FEATURE: the constructor fills the table from it, and this class gets its constants
// and accessors from it. A new line in the list is therefore enough to add a feature.
class Enable : public Object {
  TYPE(Enable, Object)
  Enable();
  // Keyed by the feature's id, the same string that the ID_ constants hold.
  FIELD(enableInfos, Map<String, Ref<EnableInfo>>);

  // Takes the key of the name's text, not the text, and throws when the id is already there.
  void Add(const String& id, const String& nameKey);
  Ref<EnableInfo> GetEnableInfoByName(const String& id) const;  // none for an unknown id

// For the line with 背包 and "bag" this makes the constant ID_背包 with the value "bag" and the method
// 背包(), which looks up "bag" on each call. The third argument is not used here. Names and ids must
// be unique, since a repeated name does not compile and a repeated id throws in Add; texts may
// repeat, as "Main.天界" does.
#define FEATURE(property, id, text)                \
  static constexpr const char* ID_##property = id; \
  Ref<EnableInfo> property() const { return enableInfos.Get(id); }
  // FEATURE is undefined again after the expansion, so that the constructor can give it another
  // meaning.
  FEATURES
#undef FEATURE
};

}  // namespace game
