/*
 * Plans the products of a content folder, compares their hashes with the list that the last run
 * left beside the output folder, and makes those that changed. Pack reads the sources, MakePlan
 * passes them to the planner for their kind, and worker threads then run the make functions.
 * Errors from planning and from making meet in one report and do not keep the other products from
 * being made. The pictures' sizes and margins go into pictures.txt, which WriteSheet reads later.
 */
#include "pack/packer.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <fstream>
#include <map>
#include <set>
#include <sstream>
#include <system_error>
#include <thread>

#include "pack/text.h"

namespace pack {
namespace fs = std::filesystem;
namespace {

// A file that does not open gets size 0, and reading from the failed stream leaves it failed, so
// the check throws. An empty file reads 0 bytes and passes.
std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::string bytes(file ? size_t(fs::file_size(path)) : 0, '\0');
  file.read(bytes.data(), std::streamsize(bytes.size()));
  if (!file) throw std::runtime_error("cannot read " + path.string());
  return bytes;
}

void WriteFile(const fs::path& path, std::string_view bytes) {
  fs::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file.write(bytes.data(), std::streamsize(bytes.size()));
  // Closing writes out what is still buffered, and a full disk may show only then, so the check
  // has to come after it.
  file.close();
  if (!file) throw std::system_error(errno, std::generic_category(), "cannot write " + path.string());
}

std::vector<Source> ReadSources(const fs::path& content) {
  std::vector<Source> sources;
  for (const auto& entry : fs::recursive_directory_iterator(content)) {
    if (!entry.is_regular_file() || entry.path().filename().string().starts_with('.')) continue;
    sources.push_back({entry.path().lexically_relative(content).generic_string(), ReadFile(entry.path())});
  }
  // Folders are walked in no promised order. Sorting fixes the order of lines in joined tables and
  // scripts, hence their hashes, and which of two products with the same key counts as the first.
  std::ranges::sort(sources, {}, &Source::path);
  return sources;
}

// A picture changes with those that are drawn within it.
void JoinPictures(Plan& plan) {
  // Filled before any hash changes, so the joined hashes do not depend on the order of the
  // products. A part that no product makes counts as 0.
  std::map<std::string, uint64_t> hashes;
  for (const Product& product : plan.products) {
    if (product.key.ends_with(".png")) (*plan.pictures)[product.key] = product.make;
    hashes[product.key] = product.hash;
  }
  for (Product& product : plan.products) {
    for (const std::string& part : product.parts) {
      product.hash = Hash(std::to_string(product.hash) + std::to_string(hashes[part]));
    }
  }
}

Plan MakePlan(const std::vector<Source>& sources) {
  // Needs a loop of its own: "UI/a.svg" sorts before "look/palette.txt", yet is planned with the
  // finished look.
  Look look;
  for (const Source& source : sources) {
    if (source.path == "look/palette.txt") look.palette = source.bytes;
    if (source.path == "look/definitions.svg") look.definitions = source.bytes;
  }
  Plan plan;
  PlanLanguage(sources, plan);
  PlanScripts(sources, plan);
  for (const Source& source : sources) {
    if (source.path.starts_with("look/") || source.path.starts_with("Lang/")) continue;
    if (source.path.ends_with(".lua")) continue;
    if (source.path.ends_with(".svg"))
      PlanSvg(source, look, plan);
    else if (source.path.starts_with("glyphs/"))
      PlanGlyphs(source, plan);
    else if (source.path.starts_with("sounds/"))
      PlanSounds(source, plan);
    else
      PlanCopy(source, plan);
  }
  // The first product with a key stays and later ones are dropped, or two threads could write the
  // same file at once.
  std::map<std::string, std::string> places;
  std::erase_if(plan.products, [&](const Product& product) {
    // Fields in pictures.txt are separated by spaces, and WriteSheet ends a key at the first one.
    if (product.key.ends_with(".png") && product.key.find(' ') != std::string::npos) {
      plan.Error(product.place, "the name of a picture must not hold spaces");
    }
    auto [found, isNew] = places.emplace(product.key, product.place);
    if (!isNew) plan.Error(product.place, product.key + " is already made by " + found->second);
    return !isNew;
  });
  JoinPictures(plan);
  return plan;
}

// What the last run left in the output folder.
struct Done {
  uint64_t hash = 0;
  std::optional<PictureInfo> picture;
};
using DoneFiles = std::map<std::string, Done>;

std::istream& operator>>(std::istream& in, Edges& edges) {
  for (int& edge : edges) in >> edge;
  return in;
}
std::ostream& operator<<(std::ostream& out, const PictureInfo& info) {
  out << info.width << ' ' << info.height;
  for (const Edges& edges : {info.slice, info.overhang}) {
    for (int edge : edges) out << ' ' << edge;
  }
  return out;
}

// A rebuilt packer packs everything again.
std::string Stamp() {
  std::error_code error;
  auto time = fs::last_write_time("/proc/self/exe", error);
  return std::to_string(time.time_since_epoch().count());
}

DoneFiles ReadDone(const fs::path& path) {
  DoneFiles files;
  std::ifstream file(path);
  std::string line;
  if (!std::getline(file, line) || line != Stamp()) return files;
  while (std::getline(file, line)) {
    std::istringstream words(line);
    std::string key;
    Done done;
    PictureInfo info;
    words >> done.hash;
    // Takes the space after the hash, then looks ahead to tell the two forms apart: "42 -
    // lang/cn.bytes" has no picture, "42 64 32 0 0 0 0 0 0 0 0 ui/a.png" is one of 64 by 32.
    if (words.get() == ' ' && words.peek() != '-') {
      words >> info.width >> info.height >> info.slice >> info.overhang;
      done.picture = info;
    } else {
      words.get();
    }
    words.get();
    // The key comes last and runs to the end of the line, so it may hold spaces.
    std::getline(words, key);
    files[key] = done;
  }
  return files;
}

// Written whole or not at all: a name cut off by a full disk could be that of a folder.
void WriteDone(const fs::path& path, const DoneFiles& files) {
  std::ostringstream text;
  text << Stamp() << '\n';
  for (const auto& [key, done] : files) {
    text << done.hash << ' ';
    if (done.picture)
      text << *done.picture;
    else
      text << '-';
    text << ' ' << key << '\n';
  }
  fs::path draft = path.string() + ".draft";
  WriteFile(draft, text.str());
  fs::rename(draft, path);
}

// One line for each picture: key, width, height, slice margins, overhang (left, top, right, bottom each).
void WritePictureIndex(const fs::path& path, const DoneFiles& files) {
  std::ostringstream text;
  for (const auto& [key, done] : files) {
    if (done.picture) text << key << ' ' << *done.picture << '\n';
  }
  WriteFile(path, text.str());
}

// Runs work(0) to work(count - 1) on all cores.
void Parallel(size_t count, const std::function<void(size_t)>& work) {
  // Each thread draws the next number until they run out, so a slow job does not hold up the rest.
  // The threads are declared after the counter and therefore joined before it goes away; the
  // function returns when all work is done. An exception that leaves work would end the program,
  // so work has to catch its own.
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  size_t cores = std::max(1u, std::thread::hardware_concurrency());
  for (size_t i = 0; i < std::min(cores, count); ++i) {
    threads.emplace_back([&] {
      for (size_t job; (job = next++) < count;) work(job);
    });
  }
}

}  // namespace

void Plan::Error(std::string_view place, std::string_view text) {
  errors.push_back(std::string(place) + ": " + std::string(text));
}

Report Pack(const fs::path& content, const fs::path& output) {
  Plan plan = MakePlan(ReadSources(content));
  // Beside the output folder, which holds only what the client reads.
  fs::path donePath = output.string() + ".done";
  DoneFiles before = ReadDone(donePath), after;
  std::vector<Product*> changed;
  for (Product& product : plan.products) {
    auto found = before.find(product.key);
    // An unchanged hash is not enough: a file deleted from the output folder is made again.
    if (found != before.end() && found->second.hash == product.hash && fs::exists(output / product.key)) {
      after[product.key] = found->second;
    } else {
      changed.push_back(&product);
    }
  }

  // Counts every changed product as made; those that fail are taken off again below.
  Report report{.errors = std::move(plan.errors), .made = int(changed.size()), .kept = int(after.size())};
  std::set<std::string> wanted;
  for (const Product& product : plan.products) wanted.insert(product.key);
  for (const auto& [key, done] : before) {
    if (!wanted.contains(key)) report.removed += fs::remove(output / key);
  }
  // The sizes differ when a source is gone and its file was already missing: nothing is removed,
  // but the lists still have to be rewritten.
  if (changed.empty() && !report.removed && before.size() == after.size() && report.errors.empty())
    return report;

  // Without this list a run that is cut short leads to a full one, never to a stale file.
  fs::remove(donePath);
  // One slot for each job, so the threads share no slot and need no lock. The map is filled after
  // they have ended.
  std::vector<std::optional<Done>> results(changed.size());
  std::vector<std::string> errors(changed.size());
  Parallel(changed.size(), [&](size_t i) {
    const Product& product = *changed[i];
    try {
      Made made = product.make();
      WriteFile(output / product.key, made.bytes);
      results[i] = Done{product.hash, made.picture};
    } catch (const BadSource& bad) {
      errors[i] = product.place + (bad.line ? ":" + std::to_string(bad.line) : "") + ": " + bad.text;
    } catch (const std::exception& error) {
      errors[i] = product.place + ": " + error.what();
    }
  });
  // A failed product stays out of the new list, so the next run tries it again.
  for (size_t i = 0; i < changed.size(); ++i) {
    if (results[i])
      after[changed[i]->key] = *results[i];
    else
      report.errors.push_back(errors[i]), --report.made;
  }
  WritePictureIndex(output / "pictures.txt", after);
  WriteDone(donePath, after);
  return report;
}

}  // namespace pack
