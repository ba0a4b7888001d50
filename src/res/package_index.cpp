/*
 * Builds a searchable index of packages from a document and throws when its entries don't hold
 * together. The constructor reads and checks the entries, then follows their dependences and maps
 * resources to packages. The maps keep positions in paks, so its order must stay. Lookups return
 * pointers into paks, which last as long as the PakRoot is there and unchanged.
 */
#include "res/package_index.h"

#include <algorithm>

#include "core/text/split.h"

namespace game {
namespace {

constexpr std::string_view kHexDigits = "0123456789abcdef";

// The hash becomes part of paths: its first two digits name a folder, and all of it a file, which must not be
// the mark of another one.
void CheckHash(const String& hash) {
  constexpr size_t kLongest = 200;
  // The separators are given with their length, 3, since a bare literal would end at the NUL.
  // ab12.done is refused, as it would be the mark of ab12.
  bool fits = hash.size() >= 2 && hash.size() <= kLongest &&
              hash.view().substr(0, 2).find_first_not_of(kHexDigits) == std::string_view::npos &&
              hash.view().find_first_of(std::string_view("/\\\0", 3)) == std::string_view::npos &&
              !hash.view().ends_with(".done") && !hash.view().ends_with(".damaged");
  if (!fits) throw std::runtime_error(Concat("package index: no hash: ", hash));
}

void CheckName(const String& name) {
  if (name.IsEmpty() || name.view().find_first_of("/\\?#%") != std::string_view::npos) {
    throw std::runtime_error(Concat("package index: no name: ", name));
  }
}

std::vector<String> Names(const BonDocument& pak, const char* key) {
  BonArray list = pak.GetBonArray(key);
  // An empty list is fine, a missing one is not.
  if (list.IsNone()) throw std::runtime_error(Concat("package index: no ", key));
  std::vector<String> names;
  for (const BonValue& name : list) names.push_back(name.AsString());
  return names;
}

}  // namespace

bool IsSha256(const String& hash) {
  return hash.size() == 64 && hash.view().find_first_not_of(kHexDigits) == std::string_view::npos;
}

PakRoot::PakRoot(const BonValue& document) : ver("") {
  // Anything else leaves an empty index.
  if (!document.IsBonDocument()) return;
  Read(document.AsBonDocument());
  // Backwards, so that of two packages with the same resource the first is written last and wins.
  for (size_t i = paks.size(); i-- > 0;) {
    CollectDependences(paks[i]);
    for (const String& resource : paks[i].ress) res2pak[ToLower(resource)] = i;
  }
}

void PakRoot::Read(const BonDocument& document) {
  ver = document.GetString("ver");
  for (const BonValue& value : document.GetBonArray("paks")) {
    BonDocument entry = value.AsBonDocument();
    PakInfo pak{entry.GetString("name"), entry.GetString("hash"), entry.GetInt("size"),
                entry.GetBoolean("isStatic")};
    CheckName(pak.name);
    CheckHash(pak.hash);
    pak.ress = Names(entry, "ress");
    pak.dependences = Names(entry, "dependences");
    // paks.size() is the place that the push_back below will fill.
    if (!paksMap.emplace(pak.name, paks.size()).second) {
      throw std::runtime_error(Concat("package index: twice: ", pak.name));
    }
    paks.push_back(std::move(pak));
  }
}

void PakRoot::CollectDependences(PakInfo& pak) const {
  std::vector<String> all = pak.dependences;
  // By index, since push_back may move the elements. If A needs B and C, and B needs D and E, this
  // gives B, C, E, D. A name already there isn't added again, so circles end.
  for (size_t i = 0; i < all.size(); ++i) {
    const PakInfo* needed = Find(all[i]);
    // GetPaksNeedInit relies on these names being known.
    if (!needed) throw std::runtime_error(Concat("package index: ", pak.name, " needs ", all[i]));
    for (auto next = needed->dependences.rbegin(); next != needed->dependences.rend(); ++next) {
      if (std::find(all.begin(), all.end(), *next) == all.end()) all.push_back(*next);
    }
  }
  pak.allDependences = std::move(all);
}

const PakInfo* PakRoot::Find(const String& pak) const {
  auto found = paksMap.find(pak);
  return found == paksMap.end() ? nullptr : &paks[found->second];
}

const PakInfo* PakRoot::FindByResource(const String& lowerKey) const {
  auto found = res2pak.find(lowerKey);
  return found == res2pak.end() ? nullptr : &paks[found->second];
}

bool PakRoot::HasSame(const PakInfo& pak) const {
  const PakInfo* mine = Find(pak.name);
  return mine && mine->hash == pak.hash;
}

int PakRoot::SizeOf(const std::vector<String>& names) const {
  int64_t size = 0;
  // The names must be in the index. Summed in 64 bits: twice 1.5 billion is cut to 2147483647.
  for (const String& name : names) size += Find(name)->size;
  return int(std::min<int64_t>(size, INT32_MAX));
}

}  // namespace game
