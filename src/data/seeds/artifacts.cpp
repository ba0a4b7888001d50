/*
 * Interprets the compact texts, attribute ids and colour codes of the artifact tables. The texts
 * are split anew at each call, and one that cannot be read is reported and counts as 0. Color and
 * TextColor share one colour table, so they agree.
 */
#include "data/seeds/artifacts.h"

#include <cstdio>

#include "core/text/split.h"
#include "core/text_util.h"
#include "data/player/attribute.h"
#include "data/seeds/bad_text.h"
#include "data/seeds/register.h"

namespace game {

REGISTER_SEED(SD_Artifact900FBPrice)
REGISTER_SEED(SD_ArtifactLevel)
REGISTER_SEED(SD_ArtifactForge)
REGISTER_SEED(SD_Artifact)

int SD_ArtifactLevel::精炼石() const {
  auto parts = Split(stuff, '|');
  auto count = parts.size() > 1 ? ParseInt(parts[1]) : std::nullopt;
  if (!count) ReportBadText("Artifacts.Level", aLevel, "stuff", stuff);
  return count.value_or(0);
}

int SD_ArtifactLevel::GetHoleValue(int id) const {
  for (int i = 0; i < kAttributeCount; ++i) {
    const AttributeSource& source = SourceOf(Attribute(i));
    // The attribute's source holds a member pointer into this class, null where artifacts have no
    // such field. An id without a match gives 0 and no report.
    if (source.artifact && source.artifactId == id) return this->*source.artifact;
  }
  return 0;
}

static constexpr uint32_t kColours[] = {0xffffff, 0x00b208, 0x0067c6, 0xfa06b2, 0xff8000, 0xe24a08, 0xff0000};
static uint32_t ColourOf(int code) {
  // Any code outside 1 to 6 takes entry 0, so 2 gives 0x0067c6 and 9 gives 0xffffff.
  return kColours[code >= 1 && code <= 6 ? code : 0];
}

Colour SD_ArtifactLevel::Color() const {
  return GameUtil::Argb2Color(int(0xff000000u | ColourOf(color)));
}
String SD_ArtifactLevel::TextColor() const {
  char text[7];
  std::snprintf(text, sizeof text, "%06x", ColourOf(color));
  return text;
}

// The level needed for one slot, from a text such as "10|30|50".
static int LevelOfSlot(const String& levels, int index, std::string_view field) {
  auto pieces = Split(levels, '|');
  // With "10|30|50", index 1 gives 30; index 3 or -1 is reported and gives 0.
  auto level = index >= 0 && size_t(index) < pieces.size() ? ParseInt(pieces[size_t(index)]) : std::nullopt;
  if (!level) ReportBadText("Artifacts", index, field, levels);
  return level.value_or(0);
}
int SD_Artifact::GetNeedRoleLevel(int index) const {
  return LevelOfSlot(needLevel, index, "needLevel");
}
int SD_Artifact::GetNeedPetLevel(int index) const {
  return LevelOfSlot(needPetLevel, index, "needPetLevel");
}

}  // namespace game
