#include "core/game_util.h"
#include "core/lng.h"
#include "core/save/save_data.h"
#include "ui/boxes/message_box.h"

namespace game {

// After the frame's work, since saves are written at any point of a frame.
void SaveData::TellUnsaved() {
  GameUtil::RunInMainThread([] {
    static Ptr<Node> box;
    if (box || isUnsavedTold) return;
    box =
        MessageBox::Show(Lng::GetText("UI.提示"), Lng::GetText("UI.无法保存"), [] { isUnsavedTold = true; });
  });
}

}  // namespace game
