/*
 * Turns a reward text into messages, lists of pets or gems, and an answer on whether its gems fit
 * in the bag. The text splits at '|' into pieces and a piece at ':' into word and value; ReadPiece
 * checks both and marks an unusable piece with type -1. ShowText and ForEach build on its result,
 * so they index the numbers of a pet or gem without checking again. GemsFitInBag needs only the
 * words and looks at the player's own gems as well.
 */
#include "data/seeds/rewards.h"

#include <iterator>
#include <vector>

#include "core/lng.h"
#include "core/main_data.h"
#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/gem.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/gems.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Reward)
REGISTER_SEED(SD_LoginReward)

namespace {

struct Kind {
  const char* word;
  const char* text;  // what the player reads, with "$0" for the amount or the name
};
// The position in this table is the type: GetType returns it and ShowText indexes with it. The
// order must therefore match the RewardSeedItem_TYPE constants, so that "gem" stays at 8 and "pet"
// at 9.
constexpr Kind kKinds[] = {
    {"diamond", "Main.获得M钻石"}, {"gold", "Main.获得M金币"},      {"reputation", "Main.获得M声望"},
    {"food", "Main.获得M食物"},    {"yueli", "Main.获得M魔晶"},     {"mana", "Main.获得M体力"},
    {"soul", "Main.获得M灵识"},    {"monball", "Main.获得M精灵球"}, {"gem", "Main.获得M"},
    {"pet", "Main.获得M星N"},      {"vipexp", "Main.获得MVip经验"}};

struct Piece {
  int type = -1;
  // A view owns no characters, so a Piece must not outlive the reward text it was read from.
  std::string_view value;
  std::vector<int> numbers;
};

// Type -1 for an unknown word and for a piece without a value that its type can use.
Piece ReadPiece(std::string_view text) {
  auto parts = Split(text, ':');
  Piece piece;
  piece.type = SD_Reward::GetType(parts[0]);
  // An unknown word ends here without a report; only a known word with an unusable value is
  // reported below.
  if (piece.type < 0) return piece;
  if (parts.size() > 1) piece.value = parts[1];
  piece.numbers = SplitInts(piece.value, ',');
  // How many numbers later code reads by index: a pet needs id and stars, as in "1203,3", a gem
  // just its id. The other types show their value as text and need none.
  size_t needed = piece.type == SD_Reward::RewardSeedItem_TYPE_Pet   ? 2
                  : piece.type == SD_Reward::RewardSeedItem_TYPE_Gem ? 1
                                                                     : 0;
  if (parts.size() < 2 || piece.numbers.size() < needed) {
    ReportBadText("Reward", 0, "text", text);
    piece.type = -1;
  }
  return piece;
}

template <class Take>
void ForEach(const String& rewards, int type, Take take) {
  for (std::string_view text : Split(rewards, '|')) {
    Piece piece = ReadPiece(text);
    // Callers pass a real type, so pieces marked -1 never match.
    if (piece.type == type) take(piece);
  }
}

String ShowText(const Piece& piece) {
  if (piece.type < 0) return nullptr;
  String text = Lng::GetText(kKinds[piece.type].text);
  switch (piece.type) {
    case SD_Reward::RewardSeedItem_TYPE_Gem:
      return Replace(text, "$0", MainData::GetIdentifyName(piece.numbers[0]));
    case SD_Reward::RewardSeedItem_TYPE_Pet:
      text = Replace(text, "$1", MainData::GetIdentifyName(piece.numbers[0]));
      return Replace(text, "$0", piece.numbers[1]);
  }
  return Replace(text, "$0", String(piece.value));
}

}  // namespace

int SD_Reward::GetType(const String& word) {
  // The table's words are lower case, so "Gold" and "gold" both give 1.
  std::string lower = ToLower(word);
  for (size_t i = 0; i < std::size(kKinds); ++i) {
    if (lower == kKinds[i].word) return int(i);
  }
  return -1;
}

String SD_Reward::GetRewrdShowText(const String& rewards, int index) {
  auto pieces = Split(rewards, '|');
  // The index counts unreadable pieces too. One out of range gives null, as does a piece that
  // can't be read.
  return index >= 0 && size_t(index) < pieces.size() ? ShowText(ReadPiece(pieces[size_t(index)])) : nullptr;
}

List<String> SD_Reward::GetRewrdShowTexts(const String& rewards) {
  auto texts = List<String>::NewEmpty();
  // An unreadable piece adds a null text rather than nothing, which keeps the list in step with
  // the pieces.
  for (std::string_view piece : Split(rewards, '|')) texts.Add(ShowText(ReadPiece(piece)));
  return texts;
}

List<String> SD_Reward::GetPetRewardList(const String& rewards) const {
  auto pets = List<String>::NewEmpty();
  // Adds the whole value, so "pet:1203,3" yields "1203,3".
  ForEach(rewards, RewardSeedItem_TYPE_Pet, [&](const Piece& piece) { pets.Add(piece.value); });
  return pets;
}
List<String> SD_Reward::GetGemTypeList(const String& rewards) const {
  auto gems = List<String>::NewEmpty();
  ForEach(rewards, RewardSeedItem_TYPE_Gem, [&](const Piece& piece) { gems.Add(piece.value); });
  return gems;
}
List<int> SD_Reward::GetGemList(const String& rewards) const {
  auto gems = List<int>::NewEmpty();
  ForEach(rewards, RewardSeedItem_TYPE_Gem, [&](const Piece& piece) { gems.Add(piece.numbers[0]); });
  return gems;
}

bool SD_Reward::GemsFitInBag(const String& rewards) {
  int granted = 0;
  for (std::string_view piece : Split(rewards, '|')) {
    if (GetType(Split(piece, ':')[0]) == RewardSeedItem_TYPE_Gem) ++granted;
  }
  // A reward without gems fits even when the bag is full, so the bag isn't counted.
  if (granted == 0) return true;
  const Ref<SD_Gem>& rules = MainData::sd_allseeds()->Gem();
  // Without a gem row there is no room, and a reward with gems doesn't fit.
  int room = rules ? rules->MaxNum : 0;
  for (auto [id, gem] : MainData::role->MyGems_EX()) {
    if (gem->mypId == 0) --room;  // those that pets wear take none
  }
  // With MaxNum 50 and 49 unworn gems the room is 1, so "gem:77|gem:78" is refused.
  return room >= granted;
}

}  // namespace game
