/*
 * Packs the thing's id, the proposed runs and the closing callback into one request and opens the
 * drop list screen with it.
 */
#include "ui/drop_sources.h"

#include "ui/screens.h"

namespace game {

REGISTER(DropSourcesRequest, "DropSourcesRequest")

void ShowDropSources(int stuffId, int preCalcTimes, std::function<void()> onComplete) {
  auto request = New<DropSourcesRequest>();
  request->stuffId = stuffId;
  request->preCalcTimes = preCalcTimes;
  request->onComplete = std::move(onComplete);
  OpenScreen("DunDropStuffUI", Argument(request.Get()));
}

}  // namespace game
