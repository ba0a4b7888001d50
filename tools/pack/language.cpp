// The language tables: Lang/cn/*.txt together become lang/cn.bytes, with a line "key=text" for each text.
#include <map>

#include "pack/packer.h"
#include "pack/text.h"

namespace pack {

void PlanLanguage(const std::vector<Source>& sources, Plan& plan) {
  std::map<std::string, std::string> tables;               // by the product's key
  std::map<std::string, std::string, std::less<>> places;  // of each text
  for (const Source& source : sources) {
    size_t slash = source.path.find('/', 5);
    if (!source.path.starts_with("Lang/") || slash == std::string::npos) continue;
    std::string& table = tables[LowerCase(source.path.substr(0, slash)) + ".bytes"];
    ForEachLine(source.bytes, [&](int line, std::string_view text) {
      size_t equals = text.find('=');
      if (equals == 0 || equals == text.npos)
        return plan.Error(Place(source, line), "a text is \"key=text\"");
      auto [first, isNew] = places.emplace(text.substr(0, equals), Place(source, line));
      if (!isNew) return plan.Error(Place(source, line), "this text stands already at " + first->second);
      table.append(text).append("\n");
    });
  }
  for (auto& [key, table] : tables) {
    plan.Add({key, "Lang", Hash(table), [table = table] { return Made{table, {}}; }});
    // The start-up shows texts before there are packages.
    if (key == "lang/cn.bytes") {
      plan.Add({"builtin/cn.bytes", "Lang", Hash(table), [table = table] { return Made{table, {}}; }});
    }
  }
}

}  // namespace pack
