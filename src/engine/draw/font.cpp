/*
 * Finds font files, opens them with FreeType and turns characters into glyphs. Font::Get opens
 * each font on first use and keeps it for good; At looks in the font's cache and calls Make only
 * for a new pair of character and size. Make renders with the font's own face, or with the shared
 * emoji face for coloured characters and those that the font lacks. A missing font doesn't stop
 * anything: glyphs then come out empty, but most still take up room on the line.
 */
#include "engine/draw/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/log.h"
#include "engine/resource/resource.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

constexpr int kSimplifiedChinese = 2;  // among the faces of a collection for all East Asian scripts

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    if (FT_Init_FreeType(&made) != 0) LogError("no font library");
    return made;
  }();
  return library;
}

std::vector<fs::path> FontFolders() {
  std::vector<fs::path> folders;
  if (const char* home = std::getenv("HOME")) {
    folders.push_back(fs::path(home) / ".local/share/fonts");
    folders.push_back(fs::path(home) / ".fonts");
  }
  folders.push_back("/usr/local/share/fonts");
  folders.push_back("/usr/share/fonts");
  return folders;
}

// The first of the named files that the system has.
std::string FindFontFile(std::initializer_list<const char*> names) {
  for (const char* name : names) {  // where Debian puts them; a search costs more
    for (const char* folder : {"/usr/share/fonts/opentype/noto/", "/usr/share/fonts/truetype/noto/"}) {
      std::string path = std::string(folder) + name;
      if (std::error_code error; fs::exists(path, error)) return path;
    }
  }
  // The order of names counts before that of folders: a later name is tried only when no folder
  // has the earlier one. Errors end the search of one folder without throwing.
  for (const char* name : names) {
    for (const fs::path& folder : FontFolders()) {
      std::error_code error;
      for (fs::recursive_directory_iterator it(folder, error), end; !error && it != end;
           it.increment(error)) {
        if (it->path().filename() == name) return it->path().string();
      }
    }
  }
  return {};
}

FT_Face OpenFile(const std::string& path) {
  FT_Face face = nullptr;
  if (path.empty()) return nullptr;
  // Only the CJK collections hold several scripts in this order; other files, "wqy-microhei.ttc"
  // among them, open at face 0.
  bool collection = path.find("CJK-") != std::string::npos && path.ends_with(".ttc");
  if (FT_New_Face(Library(), path.c_str(), collection ? kSimplifiedChinese : 0, &face) == 0) return face;
  LogError("can't read the font ", path);
  return nullptr;
}

FT_Face Emoji() {
  // A null result is kept too, so a system without this font is searched only once.
  static FT_Face face = OpenFile(FindFontFile({"NotoColorEmoji.ttf"}));
  return face;
}

// Joiners and marks that only change their neighbours.
bool IsInvisible(char32_t c) {
  return c < 0x20 || (c >= 0x200b && c <= 0x200f) || (c >= 0xfe00 && c <= 0xfe0f) || c == 0xfeff || c == 0x7f;
}

Glyph MakeEmoji(FT_UInt index, int size) {
  Glyph glyph;
  FT_Face face = Emoji();
  // The font holds ready-made bitmaps in fixed sizes. The first is taken and scaled below to the
  // size that is wanted.
  if (face->num_fixed_sizes > 0) FT_Select_Size(face, 0);
  if (FT_Load_Glyph(face, index, FT_LOAD_COLOR | FT_LOAD_RENDER) != 0) return glyph;
  const FT_Bitmap& source = face->glyph->bitmap;
  if (source.pixel_mode != FT_PIXEL_MODE_BGRA || source.width == 0) return glyph;
  Bitmap bitmap(int(source.width), int(source.rows));
  for (int y = 0; y < bitmap.height; ++y) {
    for (int x = 0; x < bitmap.width; ++x) {
      const uint8_t* p = source.buffer + y * source.pitch + x * 4;
      uint32_t a = p[3];  // the colours are multiplied by it
      // Divides the alpha out again: 64 at an alpha of 128 becomes 127. FreeType stores blue
      // first, so part(2) is red.
      auto part = [&](int i) { return a ? std::min(255u, p[i] * 255u / a) : 0; };
      bitmap.Row(y)[x] = a << 24 | part(2) << 16 | part(1) << 8 | part(0);
    }
  }
  // For size 20 and a bitmap of 136x128 this gives 23x21 pixels, a top of 18 and an advance of 24.
  // The middle of the picture lies 0.38 of the size above the base line.
  int width = std::max(1, int(std::lround(float(size) * 1.15f)));
  int height = std::max(1, width * bitmap.height / bitmap.width);
  glyph.picture = Resize(bitmap, width, height);
  glyph.top = int(std::lround(float(size) * 0.38f + float(height) / 2));
  glyph.advance = width + std::max(1, size / 12);
  return glyph;
}

}  // namespace

struct Font::Face {
  FT_Face face = nullptr;
  // FreeType reads from this memory without copying it, so it must live unchanged as long as the
  // face.
  std::string bytes;  // of a font among the resources
  // The size last set on the face; 0 before the first.
  int size = 0;
};

Font::Font(std::unique_ptr<Face> face) : face_(std::move(face)) {}

Font& Font::Get(const String& name, bool bold) {
  static Font* usual[2] = {};
  static std::unordered_map<String, Font*> named;
  if (!name.IsEmpty()) {
    // A name that fails to load stays in the map as null, so it isn't read again and goes straight
    // to the usual font. `bold` matters only there.
    auto [place, isNew] = named.try_emplace(name, nullptr);
    if (isNew) {
      auto face = std::make_unique<Face>();
      if (ReadResource(Concat("Fonts/", name, ".ttf"), face->bytes) &&
          FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(face->bytes.data()),
                             FT_Long(face->bytes.size()), 0, &face->face) == 0) {
        place->second = new Font(std::move(face));
      }
    }
    if (place->second) return *place->second;
  }
  if (!usual[bold]) {
    auto face = std::make_unique<Face>();
    face->face =
        OpenFile(bold ? FindFontFile({"NotoSansCJK-Bold.ttc", "wqy-microhei.ttc", "DejaVuSans-Bold.ttf"})
                      : FindFontFile({"NotoSansCJK-Regular.ttc", "wqy-microhei.ttc", "DejaVuSans.ttf"}));
    if (!face->face) LogError("no font for Chinese text; Debian's package is fonts-noto-cjk");
    // Kept even without a face, so that callers get a valid Font and the search isn't repeated.
    usual[bold] = new Font(std::move(face));
  }
  return *usual[bold];
}

const Glyph& Font::At(char32_t character, int size) {
  // The size takes the lower 16 bits of the key: "A" (0x41) at size 24 is 0x410018. References to
  // the map's values survive its growth, so glyphs handed out earlier stay valid.
  auto [place, isNew] = glyphs_.try_emplace(uint64_t(character) << 16 | uint64_t(size & 0xffff));
  if (isNew) place->second = Make(character, size);
  return place->second;
}

Glyph Font::Make(char32_t character, int size) {
  Glyph glyph;
  if (IsInvisible(character)) return glyph;
  FT_Face face = face_->face;
  FT_UInt index = face ? FT_Get_Char_Index(face, character) : 0;
  // From 0x1f000 on the emoji font goes first even if the face has the character; below that it
  // only fills gaps.
  if ((index == 0 || character >= 0x1f000) && Emoji()) {
    if (FT_UInt emoji = FT_Get_Char_Index(Emoji(), character)) return MakeEmoji(emoji, size);
  }
  // Stands in for the width if there is no face or the glyph can't be loaded.
  glyph.advance = size / 2;
  if (!face) return glyph;
  // A face has one current size, shared by all glyphs made from it, so it is set again only when
  // it differs.
  if (face_->size != size) FT_Set_Pixel_Sizes(face, 0, FT_UInt(face_->size = size));
  if (FT_Load_Glyph(face, index, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT) != 0) return glyph;
  const FT_Bitmap& source = face->glyph->bitmap;
  glyph.left = face->glyph->bitmap_left;
  glyph.top = face->glyph->bitmap_top;
  // In 1/65536 of a pixel: 786432 is an advance of 12.
  glyph.advance = int(std::lround(double(face->glyph->linearHoriAdvance) / 65536));
  if (source.pixel_mode != FT_PIXEL_MODE_GRAY) return glyph;
  glyph.shape = Coverage(int(source.width), int(source.rows));
  // Copied row by row, as a row in FreeType's buffer may be longer than the glyph is wide.
  for (int y = 0; y < glyph.shape.height; ++y) {
    std::memcpy(glyph.shape.Row(y), source.buffer + y * source.pitch, source.width);
  }
  return glyph;
}

}  // namespace engine
