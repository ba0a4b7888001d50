// Stand-ins for rules of the design tables that are being written in seeds/. Each gives way by itself to the
// real one; this file goes once they are there.
#include "data/seeds/artifacts.h"
#include "data/seeds/buildings.h"
#include "data/seeds/dungeons.h"
#include "data/seeds/pets.h"
#include "data/seeds/skills.h"

#define PENDING __attribute__((weak))

namespace game {

PENDING bool BuildLevelUpNeed::Construct(const String&) { return false; }
PENDING std::vector<SD_DunDrop> SD_DunDrop::CreateListFromStr(const String&) { return {}; }
PENDING const std::vector<SD_DunDrop>& SD_DunDungeon::DropDatas() const { return dropDatas_.emplace(); }
PENDING const Map<int, Ref<SD_DunEnemy>>& SD_DunDungeon::EnemyDatas() const { return enemyDatas_; }
PENDING String SD_ArtifactLevel::TextColor() const { return "ffffff"; }
PENDING String SD_Tech::GetEffectType() const { return ""; }
PENDING int SD_Tech::GetEffectValue() const { return 0; }
PENDING int SD_PetUpStar::Get怪兽花费(int) const { return 0; }
PENDING int SD_PetUpStar::Get魔晶花费(int) const { return 0; }
PENDING int SD_Pet::小时产量(int, int) const { return 0; }
PENDING String SD_Pet::Name() const { return ""; }
PENDING const std::array<Colour, 7> SD_Color::rareColors{};

}  // namespace game
