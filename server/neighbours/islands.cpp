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
      : world_(world),
        player_(player),
        level_(player.GetInt("level")),
        dice_(uint32_t(player.GetInt("uId"))) {}

  void Settle() {
    std::vector<std::pair<const char*, BonDocument>> wanted = Houses();
    std::shuffle(wanted.begin() + 1, wanted.end(), dice_);  // the main house stays in the middle
    for (auto& [table, row] : wanted) Build(row, 1, kMiddle * 2);
    for (int i = 6 + level_ / 2; i > 0; --i) Build(AnyOf("ornamental"), 0, 9 + level_ / 6);
    for (int i = 45 - level_ / 2; i > 0; --i) Plant(AnyOf("roadblock"));
    player_.Set("mybuildings", buildings_);
  }

 private:
  std::vector<std::pair<const char*, BonDocument>> Houses() const {
    std::vector<std::pair<const char*, BonDocument>> houses;
    for (const BonValue& row : world_.Tables()["buildings"].AsBonArray()) {
      if (row["level"].AsInt() <= level_ && row["isOnline"].AsInt())
        houses.emplace_back("buildings", row.AsBonDocument());
    }
    for (int race : Races()) houses.emplace_back("habitats", world_.Row("habitats", "petRace", race));
    BonArray fields = world_.Tables()["farms"].AsBonArray();
    for (int i = 0; i < 3 + level_ / 12; ++i)
      houses.emplace_back("farms", fields.At(level_ >= 10 ? 1 : 0).AsBonDocument());
    std::erase_if(houses, [](auto& house) { return house.second.IsNone(); });
    return houses;
  }

  std::vector<int> Races() const {
    std::vector<int> races;
    for (const BonElement& pet : player_["mypets"].AsBonDocument()) {
      int race = world_.Row("pet", "pId", pet.value["pId"].AsInt()).GetInt("pFamilyId");
      if (std::find(races.begin(), races.end(), race) == races.end()) races.push_back(race);
    }
    return races;
  }

  BonDocument AnyOf(const char* table) {
    BonArray rows = world_.Tables()[table].AsBonArray();
    return rows.At(int(dice_() % uint32_t(rows.Count()))).AsBonDocument();
  }

  // The highest level that the player's own allows.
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
    if (row.GetInt("bType") == kHabitat) MoveIn(row.GetInt("petRace"), id);
    buildings_.Set(Concat(id), building);
  }

  int BestCrop() const {
    int best = 0;
    for (const BonValue& crop : world_.Tables()["crops"].AsBonArray()) {
      if (crop["level"].AsInt() <= level_) best = crop["cId"].AsInt();
    }
    return best;
  }

  void MoveIn(int race, int habitat) {
    for (const BonElement& pet : player_["mypets"].AsBonDocument()) {
      if (world_.Row("pet", "pId", pet.value["pId"].AsInt()).GetInt("pFamilyId") == race)
        pet.value.AsBonDocument().Set("mybId", habitat);
    }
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
