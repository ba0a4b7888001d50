/*
 * Gives unreadable table texts one form of log line, naming table, row and field.
 */
#include "data/seeds/bad_text.h"

#include "data/player/rows.h"

namespace game {

void ReportBadText(std::string_view table, int row, std::string_view field, std::string_view text) {
  ReportOnce(Concat("table ", table, ", row ", row, ", ", field, ": cannot read \"", text, "\""));
}

}  // namespace game
