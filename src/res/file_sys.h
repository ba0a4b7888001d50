// What a set of packages holds, file by file, with a checksum each: for telling what changed between two.
// Each class reads and writes itself as a document; names are the keys of the document around it.
#pragma once

#include <set>

#include "core/bon/bon.h"
#include "engine/object/collections.h"

namespace game {

enum class DLCType { Static = 0, Dynamic = 1 };

struct PackageDesc;

struct FileDesc : Object {
  Ptr<PackageDesc> pak;  // that holds it
  String name;
  int crc = 0;

  void FromJson(const BonDocument& json);
  BonDocument ToJson() const;
};

struct PackageDesc : Object {
  String name;
  DLCType dlcType = DLCType::Static;
  Map<String, Ref<FileDesc>> files = Map<String, Ref<FileDesc>>::NewEmpty();
  List<String> dependences;  // may be none

  void FromJson(const BonDocument& json);
  BonDocument ToJson() const;
  bool HasSameFiles(const PackageDesc& other) const;
};

struct FileSys : Object {
  Map<String, Ref<PackageDesc>> packages = Map<String, Ref<PackageDesc>>::NewEmpty();
  Map<String, Ref<FileDesc>> fileIndex;  // every answer of GetFileDesc, even none; never looked up again

  void FromJson(const BonDocument& json);  // adds to what is there
  BonDocument ToJson() const;
  Ref<FileDesc> GetFileDesc(const String& resName);
  // Names of this one's packages that the other lacks or has with other files.
  std::set<String> GetDiff(const FileSys& other) const;
};

}  // namespace game
