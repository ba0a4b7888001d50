/*
 * Turns the text of a formation into places and back, changing the caller's list in place.
 */
#include "dungeons/formation/slots.h"

#include <set>

#include "core/main_data.h"
#include "core/text/split.h"
#include "data/player/role.h"

namespace game {

REGISTER(BuzhenItem, "BuzhenItem")

void ReadFormation(const String& formation, const Slots& slots) {
  std::vector<std::string_view> fields = Split(formation, ',');
  // Missing fields become empty places, and surplus ones are dropped.
  fields.resize(GD_Role::buzhenLevels().size());
  slots.Clear();
  std::set<int> standing;
  for (size_t i = 0; i < fields.size(); ++i) {
    int level = GD_Role::buzhenLevels()[i];
    bool isEmpty = Trim(fields[i]).empty();
    std::optional<int> id = ParseInt(Trim(fields[i]));
    // Of two equal ids the second gives an empty place.
    bool isNew = id && standing.insert(*id).second;
    // An id in the text keeps its place open even below the level.
    slots.Add(New<BuzhenItem>(isEmpty && MainData::role->level < level,
                              isNew ? GD_Role::getMyPetByMypId(*id) : nullptr, level));
  }
}

String WriteFormation(const Slots& slots) {
  std::string text;
  for (int i = 0; i < slots.Count(); ++i) {
    if (i > 0) text += ',';
    if (slots[i]->pet) AppendTo(text, slots[i]->pet->mypId);
  }
  return text;
}

}  // namespace game
