/*
 * Writes the artifacts, gems and soul contract of a line-up as text for display. Artifacts and
 * gems go through AddPiece, which appends one coloured name with its level at a time; an empty
 * list gives a translated notice instead.
 */
#include "data/player/line_up.h"

#include "core/lng.h"
#include "core/text_util.h"
#include "data/player/artifact.h"
#include "data/player/gem.h"
#include "data/player/rows.h"
#include "data/seeds/artifacts.h"
#include "data/seeds/skills.h"

namespace game {

REGISTER(TD_FightPet, "kestrin.palu.data.gs.TD_FightPet")
REGISTER(TD_FightRole, "kestrin.palu.data.gs.TD_FightRole")

namespace {

// "red name  level 3|blue name  level 12"
void AddPiece(std::string& line, const String& colour, int id, int level) {
  // The bar goes before every piece but the first, so the line neither starts nor ends with one.
  // The colour opened by `c must be closed by `C, or it would run on into the next piece.
  line += Concat(line.empty() ? "" : "|", "`c", colour, MainData::GetIdentifyName(id), "  ",
                 GameUtil::多语言替换X级(Concat(level)), "`C");
}

}  // namespace

String TD_FightPet::getShenQiInfo() const {
  if (artifacts.Count() == 0) return Lng::GetText("User.没有神器");
  std::string line;
  for (const Ref<TD_Artifact>& artifact : artifacts)
    AddPiece(line, artifact->Seed()->TextColor(), artifact->artifactsId, artifact->artifactsLevel);
  return line;
}

String TD_FightPet::GetGemsInfo() const {
  if (gems.Count() == 0) return Lng::GetText("User.没有宝石");
  std::string line;
  for (const Ref<TD_Gem>& gem : gems) AddPiece(line, gem->GetColor(), gem->GemId, gem->gLevel);
  return line;
}

String TD_FightPet::Get灵魂契约() const {
  // Without a contract the name of the table's first row is shown, or empty text when the table
  // has no rows.
  if (contractId >= 1) return MainData::GetIdentifyName(contractId);
  const List<Ref<SD_Contract>>& rows = MainData::sd_allseeds()->Contract();
  return rows.Count() > 0 ? MainData::GetIdentifyName(rows[0]->contractId) : String("");
}

}  // namespace game
