// A package file: a zip archive of resources by their lower-case key.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/codec/stream.h"
#include "engine/object/string.h"

struct zip;

namespace game {

class Package {
 public:
  static std::unique_ptr<Package> Open(const std::string& path);  // none when it can't be read
  ~Package();
  bool Read(std::string_view key, std::string& bytes);

 private:
  explicit Package(zip* archive) : archive_(archive) {}
  zip* archive_;
};

// Writes what `input` holds, as it stands or unpacked when it is LZMA, into the cache file of that hash, and
// then the mark that says it is whole. Throws, and leaves nothing behind, when anything is wrong with it,
// above all its hash. For workers.
void UnpackPackage(Stream& input, const String& hash, const std::string& path,
                   const std::function<void(float)>& onProgress = {});
void DeletePackage(const std::string& path);  // and its marks
// Disks decay. A package that no longer matches its hash gets a mark that says so.
void MarkIfDamaged(const std::string& path, const String& hash);
bool IsDamaged(const std::string& path);

std::string Sha256(std::string_view bytes);  // as hexadecimal digits

}  // namespace game
