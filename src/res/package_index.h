// Which packages there are, what each holds, and which others it needs.
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "core/bon/bon.h"

namespace game {

struct PakInfo {
  String name;
  String hash;  // names the file in the cache; if it is a SHA-256, the unpacked package must match
  int size = 0;
  bool isStatic = false;  // brought into the cache before the login, and so always at hand
  std::vector<String> ress;
  std::vector<String> dependences;
  std::vector<String> allDependences;  // and what those need, nearest first
};

bool IsSha256(const String& hash);  // as 64 lower-case hexadecimal digits

class PakRoot {
 public:
  PakRoot() = default;
  explicit PakRoot(const BonValue& document);  // throws for an index that could not be used

  const PakInfo* Find(const String& pak) const;                 // by name
  const PakInfo* FindByResource(const String& lowerKey) const;  // "assets/res/ui/…"
  // Whether the other index has the same content under that name.
  bool HasSame(const PakInfo& pak) const;
  int SizeOf(const std::vector<String>& names) const;

  String ver;
  std::vector<PakInfo> paks;
  bool isTrusted = false;  // came with the client, or was signed: its packages may hold code and settings

 private:
  void Read(const BonDocument& document);
  void CollectDependences(PakInfo& pak) const;
  std::unordered_map<String, size_t> paksMap, res2pak;
};

using PakRootPtr = std::shared_ptr<const PakRoot>;

}  // namespace game
