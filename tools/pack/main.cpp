// pack CONTENT OUTPUT: packs. pack --sheet FILE.png OUTPUT [PREFIX]: shows what was packed, on one picture.
#include <cstdio>
#include <string_view>

#include "pack/packer.h"

// Fontconfig keeps its cache until the end, which is no leak.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig";
}

int main(int count, char** arguments) {
  if (count >= 4 && std::string_view(arguments[1]) == "--sheet") {
    pack::WriteSheet(arguments[3], count > 4 ? arguments[4] : "", arguments[2]);
    return 0;
  }
  if (count != 3) {
    std::fprintf(stderr, "pack CONTENT OUTPUT\npack --sheet FILE.png OUTPUT [PREFIX]\n");
    return 2;
  }
  try {
    pack::Report report = pack::Pack(arguments[1], arguments[2]);
    for (const std::string& error : report.errors) std::fprintf(stderr, "content/%s\n", error.c_str());
    std::printf("content: %d resources made, %d kept, %d removed\n", report.made, report.kept,
                report.removed);
    return report.errors.empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "pack: %s\n", error.what());
    return 1;
  }
}
