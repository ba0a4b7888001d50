/*
 * Writes faults to the log, each different line once, as the lines already reported are remembered
 * until the program ends.
 */
#include "data/player/rows.h"

#include <unordered_set>

#include "engine/log.h"

namespace game {

void ReportOnce(std::string line) {
  static std::unordered_set<std::string> reported;
  if (reported.insert(line).second) LogWarning(line);
}

void ReportMissingRow(std::string_view field, int64_t id) {
  ReportOnce(Concat(field, " = ", id, ": the tables have no such row"));
}

}  // namespace game
