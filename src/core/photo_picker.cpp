#include "core/photo_picker.h"

#include "core/game_util.h"
#include "core/updater.h"
#include "engine/resource/resource.h"
#include "platform/photo_picker.h"

namespace game {

void PickPhotoDlg::Show(PickPhotoDlgCallback callback, Source source, int imgWidth, int imgHeight) {
  ForgetResources();    // a camera wants the memory
  Updater::Instance();  // the answer comes on another thread and needs it
  auto answer = [callback](std::optional<std::vector<uint8_t>> data) {
    if (!callback) return;
    GameUtil::RunInMainThread([callback, data] { callback(data ? &*data : nullptr); });
  };
  if (source == Source::Camera)
    platform::PhotoPicker::takePhoto(imgWidth, imgHeight, answer);
  else
    platform::PhotoPicker::pickPhoto(imgWidth, imgHeight, answer);
}

}  // namespace game
