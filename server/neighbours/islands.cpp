// How a neighbour's island comes about: everything finds the free place nearest to the middle, with a path
// around it; then flowers beside the paths, and what nobody has cleared yet towards the shore.
#include <algorithm>
#include <random>

#include "core/text/split.h"
#include "server/neighbours/neighbours.h"
#include "server/village/island.h"

namespace server {
namespace {

using game::Concat;

constexpr int kSide = 40, kMiddle = 19;

class Island {
 public:
  Island(const World& world, BonDocument player)
      : world_(world), player_(player), level_(player.GetInt("level")) {}

  void Settle() {
    Begin();
    for (const BonDocument& row : Houses()) Build(row, 1, kMiddle * 2);  // the main house comes first
    Begin();
    for (int i = 6 + level_ / 2; i > 0; --i) Build(AnyOf("ornamental"), 0, 9 + level_ / 6);
    Begin();
    for (int i = 45 - level_ / 2; i > 0; --i) Plant(AnyOf("roadblock"));
    player_.Set("mybuildings", buildings_);
  }

 private:
  // Gives the same player the same luck, whatever was built before.
  void Begin() { dice_.seed(uint32_t(player_.GetInt("uId"))); }

  // In the order in which a player can have them: what stands stays where it is while its owner rises.
  std::vector<BonDocument> Houses() const {
    std::vector<std::pair<int, BonDocument>> houses;  // and from which level on
    int favourite = world_.WhoIs(player_.GetInt("uId")).GetInt("race");
    for (const char* table : {"buildings", "habitats"}) {
      for (const BonValue& row : world_.Tables()[table].AsBonArray()) {
        bool isFavourite = favourite > 0 && row["petRace"].AsInt() == favourite;
        if (row["isOnline"].AsInt())
          houses.emplace_back(isFavourite ? 1 : row["level"].AsInt(), row.AsBonDocument());
      }
    }
    const BonValue field = world_.Tables()["farms"][level_ >= 2 ? 1 : 0];
    for (int i = -2; i <= level_ / 12; ++i) houses.emplace_back(std::max(1, 12 * i), field.AsBonDocument());
    std::ranges::stable_sort(houses, {}, [](auto& house) { return house.first; });
    std::vector<BonDocument> rows;
    for (auto& [level, row] : houses) {
      if (level <= level_) rows.push_back(row);
    }
    return rows;
  }

  BonDocument AnyOf(const char* table) {
    BonArray rows = world_.Tables()[table].AsBonArray();
    return rows.At(int(dice_() % uint32_t(rows.Count()))).AsBonDocument();
  }

  // The highest level that the building can have at its owner's.
  int LevelOf(const BonDocument& row) const {
    int level = 1;
    for (std::vector<int> step; level < row.GetInt("maxLevel"); ++level) {
      step = StepNumbers(row, level);
      if (step.size() <= kStepExperience || step[kStepLevel] > level_) break;
    }
    return level;
  }

  bool IsFree(int x, int y, int width, int height, int path) const {
    if (x < path || y < path || x + width + path > kSide || y + height + path > kSide) return false;
    for (int i = x - path; i < x + width + path; ++i) {
      for (int j = y - path; j < y + height + path; ++j) {
        if (taken_[i][j]) return false;
      }
    }
    return true;
  }

  static std::pair<int, int> SizeOf(const BonDocument& row) {
    auto size = game::SplitInts(row.GetString("cellNum").view(), '*');
    return size.size() < 2 ? std::pair(1, 1) : std::pair(size[0], size[1]);
  }

  // Ever wider squares around the middle, each begun at another corner.
  void Build(const BonDocument& row, int path, int farthest) {
    auto [width, height] = SizeOf(row);
    std::vector<std::pair<int, int>> places;
    for (int ring = 0; ring <= farthest && places.empty(); ++ring) {
      for (int x = kMiddle - ring; x <= kMiddle + ring; ++x) {
        for (int y = kMiddle - ring; y <= kMiddle + ring; ++y) {
          bool isEdge = std::max(std::abs(x - kMiddle), std::abs(y - kMiddle)) == ring;
          if (isEdge && IsFree(x, y, width, height, path)) places.emplace_back(x, y);
        }
      }
    }
    if (!places.empty()) Put(row, places[dice_() % places.size()]);
  }

  void Plant(const BonDocument& row) {
    std::pair place(int(dice_() % kSide), int(dice_() % kSide));
    if (IsFree(place.first, place.second, 1, 1, 0)) Put(row, place);
  }

  void Put(const BonDocument& row, std::pair<int, int> place) {
    auto [width, height] = SizeOf(row);
    for (int i = 0; i < width; ++i) std::fill_n(&taken_[place.first + i][place.second], height, true);
    // A nest waits for the first one who needs it; its place stays free.
    if (row.GetInt("bType") == kHabitat && !MoveIn(row.GetInt("petRace"), count_ + 1)) return;
    int id = ++count_;
    BonDocument building{{"mybId", id},
                         {"bId", row["bId"]},
                         {"bType", row["bType"]},
                         {"bLevel", LevelOf(row)},
                         {"coordinate", Concat(place.first, ",", place.second)},
                         {"isConfirm", 1},
                         {"finishDate", 0},
                         {"settlementDate", Now()},
                         {"settlementMoney", 0},
                         {"inputcId", 0}};
    if (row.GetInt("bType") == kField) building.Set("inputcId", BestCrop());
    buildings_.Set(Concat(id), building);
  }

  int BestCrop() const {
    int best = 0;
    for (const BonValue& crop : world_.Tables()["crops"].AsBonArray()) {
      if (crop["level"].AsInt() <= level_) best = crop["cId"].AsInt();
    }
    return best;
  }

  bool MoveIn(int race, int habitat) {  // false when there is none of this race
    bool isWanted = false;
    for (const BonElement& pet : player_["mypets"].AsBonDocument()) {
      if (world_.Row("pet", "pId", pet.value["pId"].AsInt()).GetInt("pFamilyId") != race) continue;
      pet.value.AsBonDocument().Set("mybId", habitat);
      isWanted = true;
    }
    return isWanted;
  }

  const World& world_;
  BonDocument player_, buildings_;
  int level_, count_ = 0;
  std::minstd_rand dice_;
  bool taken_[kSide][kSide] = {};
};

}  // namespace

void SettleIsland(const World& world, BonDocument player) {
  Island(world, player).Settle();
}

}  // namespace server
