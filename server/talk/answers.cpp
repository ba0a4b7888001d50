// What somebody answers to the player.
#include <algorithm>
#include <cctype>
#include <vector>

#include "core/text/split.h"
#include "core/text/utf8.h"
#include "server/talk/talk.h"

namespace server {
namespace {

// The text's words and question marks, with a bar for whatever is around them.
std::string Bare(std::string_view text) {
  // "Hi, there?" becomes "|hi|there|?||", so a listed word with bars around it matches only as a
  // whole. The sighs count as gaps, not as letters. UTF-8 compares in the order of the code
  // points, which lets two characters mark the range.
  constexpr std::string_view kSighs[] = {"呀", "啊", "哇", "哦", "哟"}, kFirst = "一", kLast = "龥";
  std::string bare = "|";
  const char *at = text.data(), *end = at + text.size();
  for (int step; at < end; at += step) {
    // At least one byte, so the loop moves on whatever Utf8Step gives.
    step = std::max(1, game::Utf8Step(at, end));
    std::string_view character(at, size_t(step));
    bool isLetter = character >= kFirst && character <= kLast && !std::ranges::count(kSighs, character);
    if (std::isalnum((unsigned char)*at))
      bare += char(std::tolower(*at));
    else if (isLetter)
      bare += character;
    else if (character == "?" || character == "？")
      bare += "|?|";
    else if (bare.back() != '|')
      bare += '|';
  }
  return bare + "|";
}

std::string KindOfAnswer(const World& world, std::string_view said) {
  std::string bare = Bare(said);
  // The first row with a matching word decides, so the order of the rows matters.
  for (const BonValue& row : world.People()["heard"].AsBonArray()) {
    for (std::string_view word : game::Split(row["words"].AsString().view(), ',')) {
      if (bare.find(word) != bare.npos) return row["kind"].AsString().str();
    }
  }
  bool isReadable = said.empty() || std::ranges::any_of(bare, [](char byte) { return byte & 0x80; });
  return isReadable ? "answer" : "fun";  // digits, faces; of a recording there may be no text
}

}  // namespace

String AnswerTo(World& world, std::string_view said) {
  std::string kind = KindOfAnswer(world, said);
  std::vector<String> answers;
  for (const BonValue& row : world.People()["talk"].AsBonArray()) {
    if (row["kind"].AsString().view() == kind) answers.push_back(row["text"].AsString());
  }
  // Each kind has its own count for the whole world, so its answers come in turn: with three, the
  // fourth asks for number 3 and gets the first again. The table needs at least one row of each
  // kind that can come up.
  BonDocument given = world.Chats().EnsureBonDocument("answers");
  int number = given.GetInt(kind);
  given.Set(kind, number + 1);
  return answers[size_t(number) % answers.size()];
}

}  // namespace server
