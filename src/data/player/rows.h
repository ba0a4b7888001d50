// Looks rows of the design tables up for the records that name them.
#pragma once

#include "core/main_data.h"
#include "data/seeds/all_seeds.h"

namespace game {

// For faults in tables and records that are met again and again: each line goes to the log once.
void ReportOnce(std::string line);
void ReportMissingRow(std::string_view field, int64_t id);

// The row under the id. Where there is none: an empty row, so that formulas count it as 0 and screens go on.
template <class Row>
Ref<Row> RowOf(const Map<int, Ref<Row>>& table, int id, std::string_view field) {
  if (const auto* found = table.Find(id); found && *found) return *found;
  ReportMissingRow(field, id);
  static const Ref<Row> empty = New<Row>();
  return empty;
}

}  // namespace game
