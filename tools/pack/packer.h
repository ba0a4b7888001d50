// Turns content/ into the folder of resources that the client loads.
//
// Each kind of source has its file, with one function that plans products: files to make, each with a
// hash of all that it depends on. The packer makes those whose hash is new, on all cores.
#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// Left, top, right, bottom, in pixels.
using Edges = std::array<int, 4>;

struct PictureInfo {
  int width = 0, height = 0;
  Edges slice{};     // margins that keep their size when the picture is stretched
  Edges overhang{};  // shadow and glow, drawn outside the rectangle of the widget
};

struct Made {
  std::string bytes;
  std::optional<PictureInfo> picture;
};

struct Source {
  std::string path;  // below content/, as written there
  std::string bytes;
};

struct Product {
  std::string key;    // lower case path below the output folder
  std::string place;  // "UI/a.svg" or "glyphs/pets.txt:12", for messages
  uint64_t hash = 0;  // of everything that the bytes depend on
  std::function<Made()> make;
  std::vector<std::string> parts;  // keys of pictures that are drawn within this one
};

// By key; complete when all is planned.
using Pictures = std::map<std::string, std::function<Made()>, std::less<>>;

class Plan {
 public:
  void Add(Product product) { products.push_back(std::move(product)); }
  void Error(std::string_view place, std::string_view text);

  std::vector<Product> products;
  std::vector<std::string> errors;  // "glyphs/pets.txt:12: ..."
  std::unique_ptr<Pictures> pictures = std::make_unique<Pictures>();
};

// What all SVG pictures share: named colours and a block of definitions.
struct Look {
  std::string palette, definitions;
};

void PlanSvg(const Source& source, const Look& look, Plan& plan);
void PlanGlyphs(const Source& source, Plan& plan);
void PlanSounds(const Source& source, Plan& plan);
void PlanCopy(const Source& source, Plan& plan);
void PlanLanguage(const std::vector<Source>& sources, Plan& plan);
void PlanScripts(const std::vector<Source>& sources, Plan& plan);

struct Report {
  std::vector<std::string> errors;
  int made = 0, kept = 0, removed = 0;
};
// Makes what changed, removes what has no source any more, writes pictures.txt. After an error all other
// files are still made, but the pack has failed.
Report Pack(const std::filesystem::path& content, const std::filesystem::path& output);

// One picture that shows all packed pictures whose key begins with the prefix, with their names.
void WriteSheet(const std::filesystem::path& output, const std::string& prefix, const std::string& file);

}  // namespace pack
