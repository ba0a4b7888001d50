/*
 * Reads a tree of packages and their files from a document, writes it back, and compares two such
 * trees by checksum. FromJson goes down from FileSys through each PackageDesc to its FileDesc
 * entries, and ToJson gathers them the same way. GetFileDesc keeps its answers in fileIndex, so
 * packages have to be read before the first question about their files.
 */
#include "res/file_sys.h"

namespace game {
namespace {

template <class Desc>
BonDocument ToDocument(const Map<String, Ref<Desc>>& descs) {
  BonDocument document;
  for (auto [name, desc] : descs) document.Set(name, desc->ToJson());
  return document;
}

}  // namespace

void FileDesc::FromJson(const BonDocument& json) {
  // A missing key keeps the present value.
  crc = json.GetInt("crc", crc);
}

BonDocument FileDesc::ToJson() const {
  return {{"crc", crc}};
}

void PackageDesc::FromJson(const BonDocument& json) {
  dlcType = DLCType(json.GetInt("dlcType", int(dlcType)));
  for (const BonElement& entry : json.GetBonDocument("files")) {
    auto file = New<FileDesc>();
    file->pak = this;
    file->name = entry.name;
    files.Set(entry.name, file);
    file->FromJson(entry.value.AsBonDocument());
  }
  BonArray names = json.GetBonArray("dependences");
  // Without the key the list stays as it was. ToJson leaves the key out for none, so none survives
  // a round trip.
  if (names.IsNone()) return;
  dependences = List<String>::NewEmpty();
  for (const BonValue& needed : names) dependences.Add(needed.AsString());
}

BonDocument PackageDesc::ToJson() const {
  BonDocument json{{"dlcType", int(dlcType)}, {"files", ToDocument(files)}};
  if (dependences) {
    BonArray names;
    for (const String& needed : dependences) names.Add(needed);
    json.Set("dependences", names);
  }
  return json;
}

bool PackageDesc::HasSameFiles(const PackageDesc& other) const {
  // Equal counts make the one-way loop enough: with a and b here against a and c there, b is not
  // found.
  if (files.Count() != other.files.Count()) return false;
  for (auto [name, file] : files) {
    Ref<FileDesc> theirs = other.files.Get(name);
    if (!theirs || theirs->crc != file->crc) return false;
  }
  return true;
}

void FileSys::FromJson(const BonDocument& json) {
  for (const BonElement& entry : json.GetBonDocument("packages")) {
    auto package = New<PackageDesc>();
    package->name = entry.name;
    packages.Set(entry.name, package);
    package->FromJson(entry.value.AsBonDocument());
  }
}

BonDocument FileSys::ToJson() const {
  return {{"packages", ToDocument(packages)}};
}

Ref<FileDesc> FileSys::GetFileDesc(const String& resName) {
  if (auto* known = fileIndex.Ensure().Find(resName)) return *known;
  Ref<FileDesc> found;
  for (auto [name, package] : packages) {
    found = package->files.Get(resName);
    if (found) break;
  }
  fileIndex.Set(resName, found);
  return found;
}

std::set<String> FileSys::GetDiff(const FileSys& other) const {
  std::set<String> changed;
  // Packages that only the other one has are not reported; that takes a call the other way round.
  for (auto [name, package] : packages) {
    Ref<PackageDesc> theirs = other.packages.Get(name);
    if (!theirs || !package->HasSameFiles(*theirs)) changed.insert(name);
  }
  return changed;
}

}  // namespace game
