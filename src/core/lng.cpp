/*
 * Keeps up to three language tables and looks texts up in them. SetLanguage fills the table of the
 * chosen language; GetText asks that one first, then the one of "cn", and at last gives back the
 * key itself. GetInnerText has a table of its own, and neither falls back to the other's.
 * LoadTable fetches the resource and ReadTable parses it.
 */
#include "core/lng.h"

#include <memory>

#include "engine/log.h"
#include "engine/resource/resource.h"

namespace game {
namespace {

using TablePtr = std::shared_ptr<const Lng::Table>;
TablePtr current, cn, inner;

// Missing resources are remembered as missing until a new source of resources comes, so trying again costs
// little.
TablePtr LoadTable(std::string_view path) {
  Ref<TextAsset> asset = Load<TextAsset>(path);
  if (!asset) return nullptr;
  auto table = std::make_shared<Lng::Table>();
  if (!Lng::ReadTable(asset->text, *table)) {
    LogWarning("unreadable language table ", path);
    return nullptr;
  }
  return table;
}

const String* Find(const TablePtr& table, const String& key) {
  if (!table) return nullptr;
  auto found = table->find(key);
  return found == table->end() ? nullptr : &found->second;
}

}  // namespace

bool Lng::ReadTable(std::string_view text, Table& table) {
  // Filled aside, so a bad line leaves the caller's table as it was.
  Table made;
  while (!text.empty()) {
    size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty() || line[0] == '#') continue;
    size_t equals = line.find('=');
    if (equals == std::string_view::npos || equals == 0) return false;
    std::string value;
    for (size_t i = equals + 1; i < line.size(); ++i) {
      // After a backslash, n and r become newline and carriage return and any other character
      // stands for itself; a backslash at the very end of the line is kept.
      if (line[i] == '\\' && i + 1 < line.size()) {
        char c = line[++i];
        value += c == 'n' ? '\n' : c == 'r' ? '\r' : c;
      } else {
        value += line[i];
      }
    }
    made[line.substr(0, equals)] = value;
  }
  table = std::move(made);
  return true;
}

String Lng::GetText(const String& key) {
  if (const String* text = Find(current, key)) return *text;
  // Loaded when the chosen language first lacks a text.
  if (!cn) cn = LoadTable("Lang/cn.bytes");
  const String* text = Find(cn, key);
  return text ? *text : key;
}

String Lng::GetInnerText(const String& key) {
  if (!inner) inner = LoadTable("builtin/cn.bytes");
  const String* text = Find(inner, key);
  return text ? *text : key;
}

void Lng::SetLanguage(const String& language) {
  current = LoadTable(Concat("Lang/", language, ".bytes"));
  if (language == "cn") cn = current;
}

}  // namespace game
