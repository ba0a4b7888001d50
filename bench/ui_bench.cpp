// Lists and boxes, drawn without a real screen.
//
//   ScrollList        costs the rows in view: hardly more for 10,000 objects than for 100
//   BindRow           under 50 µs
//   OpenMessageBox    under 1 ms
#include <benchmark/benchmark.h>

#include <cmath>

#include "core/root/static_root.h"
#include "engine/draw/window.h"
#include "engine/resource/resource.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"
#include "ui/boxes/message_box.h"
#include "ui/gallery.h"
#include "ui/lists/list_view.h"

using namespace game;

namespace {

constexpr float kFrame = 1 / 30.f;

void OpenScreen() {
  Stage::Clear();
  static const bool content = [] {
    AddResourceSource(FolderSource(BUILD_DIR "/content"));
    return true;
  }();
  (void)content;
  if (!Window::IsOpen()) Window::Open({"bench", {1280, 720}, false});
}

List<Ref<GalleryItem>> Items(int count, int from = 0) {
  auto items = List<Ref<GalleryItem>>::NewEmpty();
  for (int i = 0; i < count; ++i) {
    auto item = New<GalleryItem>();
    item->number = from + i;
    item->name = "烈焰小龙";
    items.Add(item);
  }
  return items;
}

// The list of the gallery, with rows like those of the bag.
ListView* OpenList(int count) {
  OpenScreen();
  Node* top = Node::Make("ui");
  top->SetAnchors({0, 0}, {1, 1});
  Stage::Place(top);
  Node* panel = Load<Template>("UI/Gallery/GalleryPanel.prefab")->Copy(top);
  Stage::RunFrame(kFrame);
  auto* list = panel->FindDeep("列表")->Get<ListView>();
  list->SetDataSource(Items(count));
  Stage::RunFrame(kFrame);
  return list;
}

// Whole frames, 20 rows a second, when the player has seen every row before.
void ScrollList(benchmark::State& state) {
  ListView* list = OpenList(int(state.range(0)));
  Node* content = list->scrollRect->content.Get();
  float length = content->Size().y - 600, at = 0;
  for (float way = 0; way < length; way += 400) {
    content->SetPosition({0, way});
    list->LateFrame();
  }
  for (auto _ : state) {
    content->SetPosition({0, at = std::fmod(at + 60, length)});
    Stage::RunFrame(kFrame);
  }
  state.counters["rows"] = content->ChildCount();
  Stage::Clear();
}
BENCHMARK(ScrollList)->Arg(100)->Arg(10000)->Unit(benchmark::kMicrosecond);

// All rows in view get other objects.
void BindRow(benchmark::State& state) {
  ListView* list = OpenList(100);
  auto one = Items(100, 100), other = Items(100, 500);
  int64_t rows = 0;
  for (auto* row : list->Owner().GetAllBelow<ListViewItem>()) rows += row->content->IsActive();
  for (auto _ : state) {
    list->SetDataSource(one);
    list->LateFrame();
    std::swap(one, other);
  }
  state.counters["each"] = benchmark::Counter(double(rows * state.iterations()),
                                              benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
  Stage::Clear();
}
BENCHMARK(BindRow)->Unit(benchmark::kMicrosecond);

void OpenMessageBox(benchmark::State& state) {
  OpenScreen();
  for (auto _ : state) {
    Node* box = MessageBox::Show("升星", "花费 1200 魔晶，让烈焰小龙升到 6 星？", {}, {}, "升星", "再想想");
    state.PauseTiming();
    Stage::RunFrame(kFrame);
    box->DestroyNow();
    Stage::RunFrame(kFrame);
    state.ResumeTiming();
  }
  Stage::Clear();
}
BENCHMARK(OpenMessageBox)->Unit(benchmark::kMicrosecond)->Iterations(500);

}  // namespace
