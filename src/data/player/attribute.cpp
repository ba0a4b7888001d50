/*
 * Holds the one table that links each fight attribute to its keys, its artifact id and its fields
 * in the design tables and the vein record. Code that sums an attribute asks SourceOf for the row
 * and reads the field through the member pointer, so it needs no switch of its own.
 */
#include "data/player/attribute.h"

#include "data/player/growth.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/gems.h"
#include "data/seeds/pets.h"
#include "data/seeds/talents.h"

namespace game {

// The enum value is the index, so the rows must keep the enum's order: 普通攻击 has value 3 and finds
// the fourth row, with "PG" and 50051. The artifact ids follow another order and cannot be
// computed from the index. A null pointer must be tested before it is used, as TD_Artifact::Value
// does. The table is static, so the reference stays valid.
const AttributeSource& SourceOf(Attribute attribute) {
  using P = SD_Pet;
  using V = TD_DragonVenation;
  using A = SD_ArtifactLevel;
  using G = SD_GemItem;
  using C = SD_GiftColor;
  // clang-format off
  static const AttributeSource kSources[kAttributeCount] = {
      {"气势", nullptr, 0, nullptr, nullptr, nullptr, nullptr, &G::QiShi, &G::QiShiAdd, nullptr, nullptr},
      {"生命", "HP", 50057, "hp", &P::HP, &V::HP, &A::HP, &G::HP, &G::HPAdd, &C::HP, &C::HPAdd},
      {"必杀等级", nullptr, 50061, "bs", &P::BiSha, &V::BiSha, &A::BS, &G::BiSha, &G::BiShaAdd, nullptr, nullptr},
      {"普通攻击", "PG", 50051, "pg", nullptr, &V::PG, &A::PG, &G::PG, &G::PGAdd, &C::PG, &C::PGAdd},
      {"普通防御", "PF", 50052, "pf", nullptr, &V::PF, &A::PF, &G::PF, &G::PFAdd, &C::PF, &C::PFAdd},
      {"法术攻击", "FG", 50053, "fg", nullptr, &V::FG, &A::FG, &G::FG, &G::FGAdd, &C::FG, &C::FGAdd},
      {"法术防御", "FF", 50054, "ff", nullptr, &V::FF, &A::FF, &G::FF, &G::FFAdd, &C::FF, &C::FFAdd},
      {"绝技攻击", "JG", 50055, "jg", nullptr, &V::JG, &A::JG, &G::JG, &G::JGAdd, &C::JG, &C::JGAdd},
      {"绝技防御", "JF", 50056, "jf", nullptr, &V::JF, &A::JF, &G::JF, &G::JFAdd, &C::JF, &C::JFAdd},
      {"暴击等级", nullptr, 50058, "bj", &P::BaoJi, &V::BaoJi, &A::BJ, &G::BaoJi, &G::BaoJiAdd, nullptr, nullptr},
      {"韧性等级", nullptr, 50062, "rx", &P::RenXing, &V::RenXing, &A::RX, &G::RenXing, &G::RenXingAdd, nullptr, nullptr},
      {"命中等级", nullptr, 50059, "mz", &P::MingZhong, &V::MingZhong, &A::MZ, &G::MingZhong, &G::MingZhongAdd, nullptr, nullptr},
      {"闪避等级", nullptr, 50063, "sb", &P::ShanBi, &V::ShanBi, &A::SB, &G::ShanBi, &G::ShanBiAdd, nullptr, nullptr},
      {"破击等级", nullptr, 50060, "pj", &P::PoJi, &V::PoJi, &A::PJ, &G::PoJi, &G::PoJiAdd, nullptr, nullptr},
      {"格挡等级", nullptr, 50064, "gd", &P::GeDang, &V::GeDang, &A::GD, &G::GeDang, &G::GeDangAdd, nullptr, nullptr},
  };
  // clang-format on
  return kSources[int(attribute)];
}

}  // namespace game
