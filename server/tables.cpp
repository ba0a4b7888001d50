/*
 * Turns a folder of design tables into one document with a field for each table. ReadTables hands
 * each file to ReadRecord or ReadRows by its extension; ReadRows cuts lines with Columns and gives
 * each piece a type with Cell. What they can't parse ends in Fail, which puts file and line into
 * the error. The treasure boards are attached last, since they are found through the rows of the
 * maps.
 */
#include "server/tables.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <vector>

#include "server/treasure/boards.h"

namespace server {
namespace {

using game::BonArray;
using game::BonDocument;
using game::BonValue;

[[noreturn]] void Fail(const std::filesystem::path& file, int line, const std::string& what) {
  throw std::runtime_error(file.filename().string() + ":" + std::to_string(line) + ": " + what);
}

std::vector<std::string> Columns(const std::string& line) {
  std::vector<std::string> columns;
  size_t at = line.find_first_not_of(' ');
  while (at != std::string::npos) {
    // Without a further gap `find` gives npos, and the minimum turns that into the end of the
    // line. "a   b c" gives "a" and "b c".
    size_t end = std::min(line.find("  ", at), line.size());
    columns.push_back(line.substr(at, end - at));
    at = line.find_first_not_of(' ', end);
  }
  return columns;
}

BonValue Cell(const std::string& text) {
  if (text[0] == '[') return BonArray::FromJsonString(text);
  if (text[0] == '{') return BonDocument::FromJsonString(text);
  // Put into an array to be parsed, then taken out again, so "50" in quotes stays a text.
  if (text[0] == '"') return BonArray::FromJsonString("[" + text + "]")[0];
  size_t used = 0;
  try {
    long long whole = std::stoll(text, &used);
    // Only what prints back the same is a number: "007", "+5" and "1.5" stay texts, and so does
    // one too large for 64 bits, where stoll throws.
    if (used == text.size() && std::to_string(whole) == text) {
      // 3000000000 doesn't survive the cast to 32 bits and is kept as 64.
      return whole == int32_t(whole) ? BonValue(int32_t(whole)) : BonValue(int64_t(whole));
    }
  } catch (const std::exception&) {  // not a number
  }
  return BonValue(text);
}

BonValue ReadRows(const std::filesystem::path& file) {
  std::ifstream in(file);
  std::vector<std::string> names;
  std::string key;
  BonArray rows;
  BonDocument byKey;
  std::string line;
  for (int number = 1; std::getline(in, line); ++number) {
    if (line.empty() || line[0] == '#') continue;
    if (names.empty() && line.starts_with("map by ")) {
      key = line.substr(7);
      continue;
    }
    auto columns = Columns(line);
    if (names.empty()) {
      names = columns;
      continue;
    }
    if (columns.size() != names.size()) {
      Fail(file, number, std::to_string(columns.size()) + " columns, not " + std::to_string(names.size()));
    }
    BonDocument row;
    for (size_t i = 0; i < names.size(); ++i) {
      try {
        if (columns[i] != "-") row.Set(names[i], Cell(columns[i]));
      } catch (const std::exception& error) {
        Fail(file, number, names[i] + ": " + error.what());
      }
    }
    if (key.empty()) {
      rows.Add(row);
    } else {
      // Keys are texts even where the field is a number. A later row with the same key takes the
      // place of the earlier.
      byKey.Set(row[key].AsString(), row);
    }
  }
  return key.empty() ? BonValue(rows) : BonValue(byKey);
}

BonValue ReadRecord(const std::filesystem::path& file) {
  std::ifstream in(file);
  std::stringstream text;
  text << in.rdbuf();
  try {
    // A single number or text is a table, too.
    return BonDocument::FromJsonString("{\"value\":" + text.str() + "}")["value"];
  } catch (const std::exception& error) {
    Fail(file, 1, error.what());
  }
}

}  // namespace

BonDocument ReadTables(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    // This passes over the folder "boards", whose files are read further down.
    if (entry.is_regular_file()) files.push_back(entry.path());
  }
  // A record comes before the lists that go into it.
  std::sort(files.begin(), files.end(), [](const auto& a, const auto& b) {
    // False sorts before true, so .json files lead. The other way round, setting the record would
    // replace the table and lose lists already put into it. The path as second part keeps the
    // order independent of the directory's.
    return std::pair(a.extension() != ".json", a) < std::pair(b.extension() != ".json", b);
  });
  BonDocument tables;
  for (const auto& file : files) {
    BonValue value = file.extension() == ".json" ? ReadRecord(file) : ReadRows(file);
    std::string name = file.stem().string();
    // The stem "Gem.Item" is cut at its first dot, so the rows go to "Item" in "Gem".
    size_t dot = name.find('.');
    if (dot == std::string::npos) {
      tables.Set(name, value);
    } else {
      tables.EnsureBonDocument(name.substr(0, dot)).Set(name.substr(dot + 1), value);
    }
  }
  for (const BonValue& map :
       tables.GetBonDocument("Treasure", BonDocument()).GetBonArray("Map", BonArray())) {
    std::string id = std::to_string(map.AsBonDocument().GetInt("MapId"));
    map.AsBonDocument().Set("file", ReadBoard(folder / "boards" / (id + ".txt")));
  }
  return tables;
}

}  // namespace server
