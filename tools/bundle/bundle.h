// Turns the packed resources into what is given to players:
//
//   client/    the client's own folder: what the start-up needs, and client.zip with the packages of this
//   build content/   what the content server offers for updates maker.key  signs the index and whatever code
//   is in the packages; made when missing, and never given away
//
// A folder of two levels (ui/common) is a package.
#pragma once

#include <filesystem>
#include <string>

namespace bundle {

struct Bundle {
  std::filesystem::path resources;  // made by pack
  std::filesystem::path output;
  std::string version;  // of the content; packages of an older one stay where they are
};

// Throws a std::runtime_error when something cannot be read or written.
void Make(const Bundle& bundle);

}  // namespace bundle
