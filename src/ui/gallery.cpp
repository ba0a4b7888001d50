/*
 * Shows the shared boxes, lists and bars with sample content. Started gives the same 60 items to
 * the list and the page view, then may run one of the actions by its name. The other methods of
 * Gallery open one kind of box or panel, or play the experience bar.
 */
#include "ui/gallery.h"

#include "core/game_util.h"
#include "engine/draw/text.h"
#include "engine/log.h"
#include "ui/boxes/info_box.h"
#include "ui/boxes/message_box.h"
#include "ui/boxes/pop_button_group.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/grid_page_view.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/bars.h"

namespace game {

REGISTER(GalleryItem, "GalleryItem")
REGISTER(GalleryRow, "GalleryRow")
REGISTER(Gallery, "Gallery")

void GalleryRow::Refresh() {
  名字->SetText(Concat(data->name, " ", data->number));
}

void Gallery::Started() {
  static const char* const names[] = {"烈焰小龙", "闪电狐", "竹林武者", "远古暴龙", "风暴之翼", "小黄团"};
  auto items = List<Ref<GalleryItem>>::NewEmpty();
  for (int i = 0; i < 60; ++i) {
    auto item = New<GalleryItem>();
    item->number = i + 1;
    // The six names repeat, so item 7 has the first one again.
    item->name = names[i % 6];
    items.Add(item);
  }
  if (列表) 列表->SetDataSource(items);
  if (分页) 分页->SetDataSource(items);
  // An empty or unknown name in opens runs nothing.
  const Action* action = opens.IsEmpty() ? nullptr : GetType().FindAction(opens);
  if (action) action->call(*this, Argument(Owner().FindDeep("按钮")));
}

void Gallery::消息框() {
  MessageBox::Show("升星", "花费 1200 魔晶，让\n<color=#f08a24>烈焰小龙</color> 升到 6 星？", {}, {}, "升星",
                   "再想想");
}

void Gallery::长消息框() {
  std::string text;
  for (int i = 0; i < 6; ++i) text += "岛上的小伙伴们正在等你回来，一起种田、一起冒险、一起长大。";
  MessageBox::Show("很长的一个标题也要放得下", text, {});
}

void Gallery::确认框() {
  MessageBox::Show("提示", "网络连接失败，请稍后再试。", [] { InfoBox::Notice("好的"); });
}

void Gallery::信息条() {
  InfoBox::Notice("获得 500 金币");
}

void Gallery::提示(Node* at) {
  // At most 260 wide and gone after 3 seconds. It stands on the left instead if the right has no
  // room.
  Tooltip::Show("每分钟产出 120 金币，装满后停止。", at->WorldPosition(), Tooltip::PosStyle::Right, 260, 3);
}

void Gallery::按钮组(Node* at) {
  auto say = [](const char* text) {
    // The callback keeps only the pointer, so the text must outlive the menu, as a literal does.
    return New<PopButtonGroupItem>(text, [text] { InfoBox::Notice(text); });
  };
  PopButtonGroup::Show(true, at, {say("查看资料"), say("加为好友"), say("私聊"), say("切磋")});
}

void Gallery::等待() {
  Ptr<Node> waiting = UIManager::AddWaittingUI();
  // The delay outlives this call, so it holds the panel by a Ptr.
  GameUtil::RunDelay(2, [waiting] { UIManager::RemoveUI(waiting.Get()); });
}

void Gallery::整屏窗口() {
  FullWindowManager::Instence()->Create("UI/Gallery/GalleryWindow", true, [] {}, true);
}

void Gallery::涨经验() {
  // The value is set first, as playing takes none of its own.
  经验->SetFutureValue(2.3f, {});
  经验->PlayFutureValue();
}

}  // namespace game
