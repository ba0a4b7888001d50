// SVG pictures. UI/Common/button.svg becomes ui/common/button.png.
//
// - data-slice="24" or "left,top,right,bottom" on the root: margins that keep their size when stretched.
// - data-overhang, likewise: the part of the picture (a shadow, a glow) that lies outside the widget.
// - data-variants="green top=#8fdc5b; red top=#f08a6a" makes button_green.png and button_red.png, with each
//   value in place of $top. The variants of a file _.svg carry their bare names.
// - $name stands for a colour of look/palette.txt; the gradients and filters of look/definitions.svg can be
//   used everywhere.
// - <image href="glyph:🌽 tint=#ff8800" .../> is a glyph of the colour emoji font.
// - <image href="art:Village/Art/tower_magic" .../> is another picture of content/, which must not hold such
//   an image itself.
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "pack/glyph.h"
#include "pack/packer.h"
#include "pack/text.h"

namespace pack {
namespace {

using Values = std::map<std::string, std::string, std::less<>>;

int LineAt(std::string_view text, size_t position) {
  return 1 + int(std::ranges::count(text.substr(0, position), '\n'));
}

std::string_view Attribute(std::string_view root, std::string_view name) {
  size_t start = root.find(" " + std::string(name) + "=\"");
  if (start == root.npos) start = root.find("\n" + std::string(name) + "=\"");
  if (start == root.npos) return {};
  start += name.size() + 3;
  return root.substr(start, root.find('"', start) - start);
}

// Values may name other values.
std::string Fill(std::string_view text, const Values& values, int depth = 0) {
  std::string filled;
  for (size_t dollar; (dollar = text.find('$')) != text.npos;) {
    filled += text.substr(0, dollar);
    size_t end = text.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-", dollar + 1);
    std::string_view name = text.substr(dollar + 1, end == text.npos ? end : end - dollar - 1);
    auto value = values.find(name);
    if (value == values.end() || depth > 8) {
      throw BadSource{"unknown value $" + std::string(name), LineAt(filled, filled.size())};
    }
    filled += Fill(value->second, values, depth + 1);
    text = end == text.npos ? "" : text.substr(end);
  }
  return filled += text;
}

std::string Base64(std::string_view bytes) {
  constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  std::string text;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t three = 0;
    for (size_t k = 0; k < 3; ++k)
      three = three << 8 | (i + k < bytes.size() ? (unsigned char)bytes[i + k] : 0);
    for (size_t k = 0; k < 4; ++k) text += i + k > bytes.size() ? '=' : kDigits[three >> (18 - 6 * k) & 63];
  }
  return text;
}

constexpr std::string_view kGlyph = "\"glyph:", kArt = "\"art:";

// Each link that begins with the mark becomes the picture (a PNG file) that `draw` makes of its rest.
std::string PutIn(std::string svg, std::string_view mark,
                  const std::function<std::string(std::string_view)>& draw) {
  for (size_t start = 0; (start = svg.find(mark, start)) != svg.npos;) {
    size_t end = svg.find('"', start + 1);
    if (end == svg.npos) break;
    try {
      std::string file = draw(std::string_view(svg).substr(start + mark.size(), end - start - mark.size()));
      svg.replace(start + 1, end - start - 1, "data:image/png;base64," + Base64(file));
    } catch (BadSource& bad) {
      bad.line = LineAt(svg, start);
      throw;
    }
    ++start;
  }
  return svg;
}

// librsvg draws no colour glyphs, so they go in as pictures.
std::string DrawGlyphFile(std::string_view words) {
  return ToPng(DrawGlyph(ReadGlyphStyle(words)));
}

std::string ArtKey(std::string_view path) {
  return LowerCase(path) + ".png";
}

std::vector<std::string> ArtIn(std::string_view svg) {
  std::vector<std::string> keys;
  for (size_t start = 0; (start = svg.find(kArt, start)) != svg.npos;) {
    start += kArt.size();
    keys.push_back(ArtKey(svg.substr(start, svg.find('"', start) - start)));
  }
  return keys;
}

[[noreturn]] void ThrowSvgError(GError* error) {
  BadSource bad{error->message};
  // "... error code=76 (3) in (null):12:5: Opening and ending tag mismatch ..."
  for (std::string_view mark : {"on line ", "(null):", "data:"}) {
    size_t at = bad.text.find(mark);
    if (at != bad.text.npos && (bad.line = std::atoi(bad.text.c_str() + at + mark.size()))) break;
  }
  g_error_free(error);
  while (!bad.text.empty() && bad.text.back() == '\n') bad.text.pop_back();
  throw bad;
}

Picture DrawSvg(const std::string& svg) {
  GError* error = nullptr;
  RsvgHandle* handle =
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
  if (!handle) ThrowSvgError(error);
  double width = 0, height = 0;
  rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height);
  Picture picture(int(std::ceil(width)), int(std::ceil(height)));
  bool isGood = !picture.pixels.empty();
  if (isGood) {
    Draw(picture, [&](cairo_t* cairo) {
      RsvgRectangle area{0, 0, width, height};
      isGood = rsvg_handle_render_document(handle, cairo, &area, &error);
    });
  }
  g_object_unref(handle);
  if (error) ThrowSvgError(error);
  if (!isGood) throw BadSource{"the root needs a width and a height"};
  return picture;
}

Made MakePicture(const std::string& svg, const Pictures& pictures) {
  size_t start = svg.find("<svg");
  std::string_view root = std::string_view(svg).substr(start, svg.find('>', start) - start);
  PictureInfo info;
  if (auto edges = Attribute(root, "data-slice"); !edges.empty()) info.slice = ToEdges(edges);
  if (auto edges = Attribute(root, "data-overhang"); !edges.empty()) info.overhang = ToEdges(edges);
  std::string whole = PutIn(svg, kArt, [&](std::string_view path) {
    auto found = pictures.find(ArtKey(path));
    if (found == pictures.end()) throw BadSource{"no picture " + std::string(path)};
    return found->second().bytes;
  });
  Picture picture = DrawSvg(PutIn(std::move(whole), kGlyph, DrawGlyphFile));
  info.width = picture.width, info.height = picture.height;
  if (info.slice[0] + info.slice[2] > info.width || info.slice[1] + info.slice[3] > info.height) {
    throw BadSource{"the margins are larger than the picture", LineAt(svg, start)};
  }
  return {ToPng(picture), info};
}

Values ReadPalette(const Look& look) {
  Values values;
  ForEachLine(look.palette, [&](int, std::string_view line) {
    auto words = Split(line, " ");
    if (words.size() >= 2) values[std::string(words[0])] = words[1];
  });
  return values;
}

}  // namespace

void PlanSvg(const Source& source, const Look& look, Plan& plan) {
  std::string_view svg = source.bytes;
  size_t start = svg.find("<svg"), end = start == svg.npos ? start : svg.find('>', start);
  if (end == svg.npos) return plan.Error(source.path, "no <svg> element");
  std::string_view variants = Attribute(svg.substr(start, end - start), "data-variants");
  // On one line, so that messages about the rest name the right one.
  std::string definitions = look.definitions;
  std::ranges::replace(definitions, '\n', ' ');
  std::string text = std::string(svg.substr(0, end + 1)) + definitions + std::string(svg.substr(end + 1));
  std::string base = LowerCase(source.path.substr(0, source.path.size() - 4));
  if (!variants.empty()) base = base.ends_with("/_") ? base.substr(0, base.size() - 1) : base + "_";

  auto add = [&](std::string_view name, const Values& values) {
    try {
      std::string filled = Fill(text, values);
      plan.Add({base + LowerCase(name) + ".png", source.path, Hash(filled),
                [filled, pictures = plan.pictures.get()] { return MakePicture(filled, *pictures); },
                ArtIn(filled)});
    } catch (const BadSource& bad) {
      plan.Error(Place(source, bad.line), bad.text);
    }
  };
  const Values palette = ReadPalette(look);
  if (variants.empty()) return add("", palette);
  for (std::string_view variant : Split(variants, ";")) {
    Values values = palette;
    std::string_view name;
    for (std::string_view word : Split(variant, " \n")) {
      if (auto option = AsOption(word))
        values[std::string(option->name)] = option->value;
      else
        name = word;
    }
    add(name, values);
  }
}

}  // namespace pack
