/*
 * Prices paid items, unpacks cell rewards and holds the board of each stage. The board is built
 * lazily: gridLines decodes the row's file on first use, or lays out a plain board when there is
 * none or it fails. The other cell methods go through gridLines, so they work in any order. Both
 * ways of building end in Use, which alone replaces the board.
 */
#include "data/seeds/treasure.h"

#include <algorithm>
#include <utility>

#include "core/codec/base64.h"
#include "core/text/split.h"
#include "data/player/rows.h"
#include "data/player/treasure_reward.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_TreasureItem)
REGISTER_SEED(SD_TreasureReward)
REGISTER_SEED(SD_TreasureMap)
REGISTER_SEED(SD_Treasure)

int SD_TreasureItem::GetPrice(int index) const {
  // The price climbs by FBPriceSpan a use until FBPriceMax: with 10, 5 and 30, index 3 costs 25
  // and index 4 or more costs 30. A negative index counts as 0.
  return std::min(FBPriceMax, FBPrice + std::max(0, index) * FBPriceSpan);
}

List<Ref<TreasureMapRewardMember>> SD_TreasureReward::rewardlist() const {
  auto rewards = List<Ref<TreasureMapRewardMember>>::NewEmpty();
  for (std::string_view piece : Split(reward, ';')) {
    auto member = New<TreasureMapRewardMember>();
    member->Construct(piece);
    rewards.Add(member);
  }
  return rewards;
}

int SD_TreasureReward::GetGridType(const SD_TreasureReward& row) {
  static constexpr std::pair<const char*, int> kKinds[] = {
      {"小钱箱", 9},  {"中钱箱", 10},     {"大钱箱", 11}, {"怪", 3},        {"小魔晶", 12},  {"大魔晶", 13},
      {"魔晶", 12},   {"体力宝箱", 14},   {"Boss", 2},    {"终极宝箱", 24}, {"材料箱", 15},  {"声望宝箱", 23},
      {"矿石箱", 16}, {"精炼石宝箱", 17}, {"精炼石", 17}, {"药材箱", 18},   {"灵识箱", 19},  {"粮食箱", 22},
      {"钻石箱", 21}, {"药剂卷轴", 20},   {"魔物", 25},   {"怪兽球", 26},   {"血脉宝箱", 28}};
  for (auto [name, kind] : kKinds) {
    if (row.treasureName == name) return kind;
  }
  ReportOnce(Concat("未识别的宝箱名称", row.treasureName));
  return -1;
}

static constexpr int kCellWidth = 160, kCellHeight = 80;

SD_TreasureMap::Board& SD_TreasureMap::gridLines() {
  // A failed file is not tried again, because the plain board below also sets built_.
  if (built_ || (!file.IsNone() && LoadFile(file))) return board_;
  constexpr int kSize = 8;
  Board plain(kSize);
  for (auto& row : plain) {
    for (int x = 0; x < kSize; ++x) row.push_back({{"gridType", 0}, {"roadType", 0}});
  }
  plain[0][0] = {{"gridType", 1}, {"roadType", 1}};  // the start
  Use(std::move(plain), 0);
  return board_;
}

// Cell size and style are reset here, so values given to the setters before the board is built are
// lost. Call gridLines first.
void SD_TreasureMap::Use(Board board, int style) {
  board_ = std::move(board);
  gridWidth_ = kCellWidth;
  gridHeight_ = kCellHeight;
  styleID_ = style;
  built_ = true;
}

bool SD_TreasureMap::LoadFile(const String& layout) try {
  BonDocument document = BonDocument::FromJsonString(AsText(QVBase64::decode(layout)));
  int columns = document.GetInt("gridCountV"), rows = document.GetInt("gridCountH");
  constexpr int kMost = 1000;
  // The limit on both sides also keeps rows * columns within int, at 1,000,000 at most.
  if (document.IsNone() || columns < 0 || columns > kMost || rows < 0 || rows > kMost) {
    ReportBadText("Treasure.Map", MapId, "file", layout);
    return false;
  }
  // Cells start as null documents and stay so when the file lists fewer than the board holds.
  Board board(static_cast<size_t>(rows), std::vector<BonDocument>(static_cast<size_t>(columns), nullptr));
  int place = 0;
  for (const BonValue& cell : document.GetBonArray("grids")) {
    // With no columns the product is 0, so this stops the loop before the division by columns
    // below.
    if (place >= rows * columns) {
      ReportBadText("Treasure.Map", MapId, "file (more cells than the board has)", layout);
      break;
    }
    // Cells are listed row by row: with 5 columns, place 7 is row 1, column 2.
    board[size_t(place / columns)][size_t(place % columns)] = cell.AsBonDocument();
    ++place;
  }
  // The new board replaces the old one only after all reading is done. An exception before this
  // leaves the old board, size and style as they were.
  Use(std::move(board), document.GetInt("styleID"));
  return true;
} catch (const std::runtime_error& error) {
  ReportBadText("Treasure.Map", MapId, Concat("file (", error.what(), ")"), layout);
  return false;
}

bool SD_TreasureMap::IsFileNull() {
  // True only for a layout with no rows; a missing or unreadable file gives the plain board, which
  // has eight.
  return gridLines().empty();
}

void SD_TreasureMap::SetGridData(int x, int y, const BonDocument& cell) {
  // Unlike GetGridData, a place outside the board throws std::out_of_range; a negative one does
  // too, since it turns into a huge size_t.
  gridLines().at(size_t(y)).at(size_t(x)) = cell;
}

BonDocument SD_TreasureMap::GetGridData(int x, int y) {
  Board& board = gridLines();
  bool inside = y >= 0 && size_t(y) < board.size() && x >= 0 && size_t(x) < board[size_t(y)].size();
  return inside ? board[size_t(y)][size_t(x)] : nullptr;
}

}  // namespace game
