/*
 * Takes messages about couples from marryManger and shows each as a line for a set number of
 * frames. Frame counts and clears the line when its time is up, and Next fetches the following
 * message in that same frame. A null curMsg means that the place is free.
 */
#include "marriage/wedding/marquee.h"

#include "core/main_data.h"
#include "data/player/role.h"
#include "marriage/marry_manager.h"
#include "marriage/wedding/wedding_ui.h"

namespace game {

REGISTER(MarryNoticeView, "MarryNoticeView")

void MarryNoticeView::SetActiveFalse() {
  text_信息->Owner().SetActive(false);
  obj_求婚_跑马灯按钮->SetActive(false);
  imageGroupUI_ring->Owner().SetActive(false);
}

static bool HasEnded(const TD_CsMsg_Wedding& wedding) {
  return MainData::ServerTimeInt() >= wedding.args->weTime;
}

void MarryNoticeView::Frame() {
  if (!MainData::role) return;
  if (!IsStringNullOrZeroLen(showStr)) {
    // Tested before counting, so a line with endFrame 60 is cleared when curFrame has reached 61.
    if (curFrame > endFrame) {
      curMsg = nullptr;
      showStr = "";
      SetActiveFalse();
    }
    ++curFrame;
  }
  if (!curMsg) Next();
}

void MarryNoticeView::Next() {
  constexpr int kLine = 60, kWedding = 150;  // frames
  curMsg = MainData::role->marryManger()->GetMsg();
  if (!curMsg) return;
  SetActiveFalse();
  auto* wedding = As<TD_CsMsg_Wedding>(curMsg.Get());
  // A wedding that is already over gets an empty text and is dropped below; the next frame tries
  // the next message.
  showStr = wedding && HasEnded(*wedding) ? String("") : curMsg->GetInfo();
  if (IsStringNullOrZeroLen(showStr)) {
    curMsg = nullptr;
    return;
  }
  obj_求婚_跑马灯按钮->SetActive(wedding);
  if (auto* proposal = As<TD_CsMsg_Propose>(curMsg.Get())) {
    imageGroupUI_ring->Owner().SetActive(true);
    imageGroupUI_ring->SetImage(proposal->args->ring);
  }
  text_信息->Owner().SetActive(true);
  text_信息->SetText(showStr);
  endFrame = wedding ? kWedding : kLine;
  curFrame = 0;
}

void MarryNoticeView::UIFCID_求婚_跑马灯_BTN() {
  auto* wedding = As<TD_CsMsg_Wedding>(curMsg.Get());
  // The wedding can end while its line is still showing, so the time is checked again at the tap.
  if (wedding && obj_求婚_跑马灯按钮->IsActive() && !HasEnded(*wedding)) WeddingUI::Show(wedding->args->cId);
}

}  // namespace game
