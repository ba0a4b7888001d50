// Turns the packed resources into what is given to players:
//
//   client/    the client's own folder: what the start-up needs, and client.zip with this build's packages
//   content/   what the content server offers for updates
//   maker.key  signs the index, and so the code in the packages; made when missing, and never given away
//
// A folder of two levels (ui/common) is a package.
#pragma once

#include <filesystem>
#include <string>

namespace bundle {

// What the start-up needs before there are packages, apart from what these name. Settings are trusted nowhere
// else unless they are signed.
inline constexpr const char* kStart[] = {"scenes/upgrade.scene",
                                         "scenes/loadscene.scene",
                                         "root/staticroot.prefab",
                                         "ui/messagebox/messagebox.prefab",
                                         "ui/waittingui/waittingui.prefab",
                                         "builtin/cn.bytes",
                                         "lang/cn.bytes",
                                         "pictures.txt",
                                         "ui/icon/app.png",
                                         "sounds/click.wav",
                                         "settings/protocol.json",
                                         "settings/servers.json",
                                         "settings/accounts.json",
                                         "settings/speech.json"};

struct Bundle {
  std::filesystem::path resources;  // made by pack
  std::filesystem::path output;
  std::string version;  // of the content; packages of the one before it stay, older ones go
};

// Throws a std::runtime_error when something cannot be read or written.
void Make(const Bundle& bundle);

}  // namespace bundle
