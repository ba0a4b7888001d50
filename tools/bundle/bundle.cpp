/*
 * Sorts the resources into packages by folder and writes them both to a content site and into a
 * client folder. Make drives it all: ReadResources yields one map from path to bytes, MakePackages
 * groups, zips and hashes it, PackAll compresses the zips, and Index describes them in one
 * document, which is then compressed and signed. PackAll keeps the order of its input, so one
 * position means the same package in both lists. Named finds references in templates, both for the
 * dependences and for the start-up files.
 */
#include "bundle/bundle.h"

#include <atomic>
#include <set>
#include <thread>
#include <vector>

#include "bundle/archive.h"
#include "core/bon/bon.h"
#include "core/codec/base64.h"
#include "core/text/split.h"
#include "platform/device.h"
#include "res/package.h"

namespace bundle {
namespace {

namespace fs = std::filesystem;
using game::BonArray;
using game::BonDocument;

// Fetched only when somebody first opens them.
const std::set<std::string> kDynamic = {"ui_gallery"};

struct Package {
  std::string name, hash, zip;
  Files files;
  std::set<std::string> needs;
};

Files ReadResources(const fs::path& folder) {
  Files files;
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file())
      files[entry.path().lexically_relative(folder).generic_string()] = ReadFile(entry);
  }
  return files;
}

// "pictures.txt" goes to base, "ui/a.png" to ui, and "ui/common/a.png" to ui_common, as does
// anything deeper below that folder.
std::string PackageOf(const std::string& key) {
  auto parts = game::Split(key, '/');
  if (parts.size() == 1) return "base";
  std::string name(parts[0]);
  return parts.size() == 2 ? name : name + "_" + std::string(parts[1]);
}

// The resources that a template names, as paths or as pieces.
std::set<std::string> Named(const std::string& key, const Files& files) {
  std::set<std::string> named;
  if (!key.ends_with(".prefab") && !key.ends_with(".scene") && !key.ends_with(".piece")) return named;
  // The text is lowered before the lookup, so only lower-case keys can match.
  std::string text = game::ToLower(files.at(key)), word;
  // The added newline ends the last word, which would otherwise not be looked up.
  for (char c : text + "\n") {
    if (std::string_view(" \n\t\"=|,()").find(c) == std::string_view::npos) {
      word += c;
      continue;
    }
    for (const std::string& candidate : {word, "ui/pieces/" + word + ".piece"}) {
      if (files.contains(candidate)) named.insert(candidate);
    }
    // Parameters complete some names: all that fit count.
    size_t gap = word.find('$');
    // "ui/icon/item_$id.png" stands for every key that starts with "ui/icon/item_"; the map is
    // sorted, so these lie side by side. A prefix of fewer than four characters, as in "ui/$id",
    // is ignored.
    if (gap != std::string::npos && gap > 3) {
      for (auto file = files.lower_bound(word.substr(0, gap));
           file != files.end() && file->first.starts_with(word.substr(0, gap)); ++file) {
        named.insert(file->first);
      }
    }
    word.clear();
  }
  return named;
}

Files StartFiles(const Files& all) {
  Files start;
  std::vector<std::string> open(std::begin(kStart), std::end(kStart));
  while (!open.empty()) {
    std::string key = open.back();
    open.pop_back();
    if (!all.contains(key)) throw std::runtime_error("the start-up lacks " + key);
    // A key taken before is skipped, so templates that name each other do not loop forever.
    if (!start.emplace(key, all.at(key)).second) continue;
    for (const std::string& next : Named(key, all)) open.push_back(next);
  }
  return start;
}

std::vector<Package> MakePackages(const Files& all) {
  std::map<std::string, Package> byName;
  for (const auto& [key, bytes] : all) {
    Package& package = byName[PackageOf(key)];
    package.name = PackageOf(key);
    package.files[key] = bytes;
    for (const std::string& named : Named(key, all)) package.needs.insert(PackageOf(named));
  }
  std::vector<Package> packages;
  // References within a package are dropped here. The hash is that of the zip before PackLzma, so
  // it does not depend on the compression.
  for (auto& [name, package] : byName) {
    package.needs.erase(name);
    package.zip = MakeZip(package.files);
    package.hash = game::Sha256(package.zip);
    packages.push_back(std::move(package));
  }
  return packages;
}

std::string Index(const std::vector<Package>& packages, const std::string& version) {
  BonArray list;
  for (const Package& package : packages) {
    BonArray resources, needs;
    for (const auto& [key, bytes] : package.files) resources.Add("Assets/Res/" + key);
    for (const std::string& name : package.needs) needs.Add(name);
    list.Add(BonDocument{{"name", package.name},
                         {"hash", package.hash},
                         {"size", int(package.zip.size())},
                         {"isStatic", !kDynamic.contains(package.name)},
                         {"ress", resources},
                         {"dependences", needs}});
  }
  game::Bytes bytes = BonDocument{{"ver", version}, {"paks", list}}.ToBonBytes();
  return std::string(game::AsText(bytes));
}

// The newest version stays: a game that is still open may yet fetch a package of its own.
void RemoveOlder(const fs::path& site) {
  std::set<fs::path> versions;
  // With an error code, a site that does not exist yet counts as empty instead of throwing.
  std::error_code none;
  for (const auto& entry : fs::directory_iterator(site, none)) {
    if (entry.is_directory()) versions.insert(entry.path());
  }
  // The set is sorted by path, and the last in that order counts as the newest.
  if (!versions.empty()) versions.erase(std::prev(versions.end()));
  for (const fs::path& version : versions) fs::remove_all(version);
}

std::vector<std::string> PackAll(const std::vector<Package>& packages) {
  std::vector<std::string> packed(packages.size());
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
    threads.emplace_back([&] {
      // Each worker draws the next number until none is left and writes to that slot alone, so the
      // vector needs no lock.
      for (size_t job; (job = next++) < packages.size();) packed[job] = PackLzma(packages[job].zip);
    });
  }
  // Destroying a jthread joins it, so the slots are all filled before the result is returned.
  threads.clear();
  return packed;
}

}  // namespace

void Make(const Bundle& bundle) {
  MakerKey key(bundle.output / "maker.key");
  Files all = ReadResources(bundle.resources);
  std::vector<Package> packages = MakePackages(all);
  std::vector<std::string> packed = PackAll(packages);
  std::string index = Index(packages, bundle.version);
  std::string download = PackLzma(index), signature = key.Sign(download);

  fs::path client = bundle.output / "client";
  fs::path site = bundle.output / "content" / "rudbek/AssetBundle" / platform::Device::kVersion;
  // Both picture qualities are the same here: pictures are drawn, and small.
  const std::string kQualities[] = {"", "_1x"};
  // Resources are read, packed and signed by now, so a failure in those steps leaves the old
  // client folder as it was.
  fs::remove_all(client);
  for (const std::string& quality : kQualities) RemoveOlder(site / ("Android" + quality));
  for (const auto& [name, bytes] : StartFiles(all)) WriteFile(client / name, bytes);
  WriteFile(client / "builtin/maker.pem", key.PublicPem());
  Files archive;
  for (const std::string& quality : kQualities) {
    WriteFile(client / ("builtin/file" + quality + ".bytes"), index);
    fs::path server = site / ("Android" + quality);
    for (size_t i = 0; i < packages.size(); ++i) {
      const Package& package = packages[i];
      WriteFile(server / bundle.version / package.name, packed[i]);
      archive["assets/paks" + quality + "/" + package.hash.substr(0, 2) + "/" + package.hash] = packed[i];
    }
    // The index follows its packages, so whoever fetches it finds them in place. The signature
    // covers the compressed form, as offered here.
    WriteFile(server / "file.bin", download);
    WriteFile(server / "file.bin.sig", signature);
  }
  WriteLast(client / "client.zip", MakeZip(archive));
}

}  // namespace bundle
