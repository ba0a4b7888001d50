// Templates, scenes, texts and tables are packed as they are.
#include "pack/packer.h"
#include "pack/text.h"

namespace pack {
namespace {

// The size stands at a fixed place near the start of every PNG file.
PictureInfo PngInfo(std::string_view bytes) {
  if (bytes.size() < 24 || !bytes.substr(1).starts_with("PNG")) throw BadSource{"not a PNG picture"};
  auto number = [&](size_t at) {
    int value = 0;
    for (size_t i = at; i < at + 4; ++i) value = value << 8 | (unsigned char)bytes[i];
    return value;
  };
  return {.width = number(16), .height = number(20)};
}

}  // namespace

void PlanCopy(const Source& source, Plan& plan) {
  std::string key = LowerCase(source.path);
  bool isPicture = key.ends_with(".png");
  plan.Add({key, source.path, Hash(source.bytes), [bytes = source.bytes, isPicture] {
              Made made{bytes, {}};
              if (isPicture) made.picture = PngInfo(bytes);
              return made;
            }});
}

}  // namespace pack
