/*
 * Lets the player choose a picture in a zenity dialog and passes the file's bytes to the callback,
 * all on a detached thread because the dialog blocks until it is closed.
 */
#include "platform/photo_picker.h"

#include <cstdio>
#include <string>
#include <thread>

#include "engine/log.h"
#include "platform/files.h"

namespace platform {
namespace {

// Empty when the player chose none, or when this desktop has no such dialog.
std::string AskForFile() {
  FILE* dialog = popen("zenity --file-selection --file-filter='*.png *.jpg *.jpeg' 2>/dev/null", "re");
  if (!dialog) return {};
  std::string path;
  char part[4096];
  while (size_t count = fread(part, 1, sizeof part, dialog)) path.append(part, count);
  // A cancelled dialog ends with a status other than 0, as does a missing zenity.
  bool chosen = pclose(dialog) == 0;
  // Zenity ends the path with a line break, which is not part of the name.
  if (path.ends_with('\n')) path.pop_back();
  return chosen ? path : std::string();
}

}  // namespace

void PhotoPicker::pickPhoto(int, int, Answer answer) {
  std::thread([answer = std::move(answer)] {
    std::string path = AskForFile();
    engine::Guard("photo picker", [&] { answer(path.empty() ? std::nullopt : ReadFile(path)); });
  }).detach();
}

void PhotoPicker::takePhoto(int width, int height, Answer answer) {
  pickPhoto(width, height, std::move(answer));
}

}  // namespace platform
