// One artifact: refining it level by level, at a risk, opening its further attributes, or taking it apart.
#pragma once

#include <functional>

#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "pets/gear/artifact_page.h"
#include "ui/widgets/num_up_down.h"

namespace game {

class AutoRefine;
class GameCmdContext;

class RefineBox : public Component {
  TYPE(RefineBox, Component)
  using Callback = std::function<void()>;
  FIELD(artifactInfoUI, Ptr<ArtifactInfoUI>);
  FIELD(autoRefine, Ptr<AutoRefine>);
  FIELD(精炼成功率, Ptr<Text>);
  FIELD(精炼说明, Ptr<Text>);
  FIELD(属性名0, Ptr<Text>);
  FIELD(属性0, Ptr<Text>);
  FIELD(新属性0, Ptr<Text>);
  FIELD(新属性板0, Ptr<Node>);
  FIELD(属性名1, Ptr<Text>);
  FIELD(属性1, Ptr<Text>);
  FIELD(新属性1, Ptr<Text>);
  FIELD(新属性板1, Ptr<Node>);
  FIELD(激活1, Ptr<Button>);
  FIELD(旧属性板1, Ptr<Node>);
  FIELD(属性名2, Ptr<Text>);
  FIELD(属性2, Ptr<Text>);
  FIELD(新属性2, Ptr<Text>);
  FIELD(新属性板2, Ptr<Node>);
  FIELD(激活2, Ptr<Button>);
  FIELD(旧属性板2, Ptr<Node>);
  FIELD(花费, Ptr<Node>);
  FIELD(自动, Ptr<Node>);
  FIELD(自动精炼, Ptr<Toggle>);
  FIELD(自动精炼等级, Ptr<NumUpDownUI>);
  FIELD(需要精炼石数量, Ptr<Text>);
  FIELD(需要魔晶数量, Ptr<Text>);
  FIELD(需要金币数量, Ptr<Text>);
  FIELD(购买精炼石, Ptr<Node>);
  FIELD(分解, Ptr<Button>);
  FIELD(按钮组, Ptr<Node>);
  FIELD(精炼, Ptr<Button>);
  FIELD(高级精炼, Ptr<Button>);
  Ref<TD_Artifact> artifact;

  static void Show(PetInfoPage_Artifact* page, const Ref<TD_Artifact>& artifact, Callback onClosed);
  void SetData(PetInfoPage_Artifact* page, const Ref<TD_Artifact>& artifact, Callback onClosed);
  void Refresh();
  void SetRefining(bool isRefining);  // again and again; meanwhile nothing else may change the artifact
  ACTION(Close);

  // `on条件不足`: the player lacks something, or the server refuses.
  void 一次精炼(bool 模态指令, Callback on条件不足, Callback onFinished);
  void 一次高级精炼(bool 模态指令, Callback on条件不足, Callback onFinished);
  void 一次高级精炼2(bool 模态指令, Callback on条件不足, Callback onFinished);
  void 处理精炼结果(GameCmdContext& ctx, const Callback& onFinished);

  ACTION(Toggle_自动精炼);
  ACTION(Button_精炼_Clicked);
  ACTION(Button_高级精炼_Clicked);
  ACTION(Button_激活_Clicked);
  ACTION(Button_分解_Clicked);
  ACTION(Button_购买精炼石_Clicked);
  ACTION(Button_重铸_Clicked) {}
  void Enabled() override;

 private:
  struct Row;
  void ShowRow(const Row& row, int socket);
  void ShowCosts();
  bool CanAfford() const;
  void Send(bool isSafe, bool isModal, const Callback& refused, const Callback& finished);
  static bool TellResult(GameCmdContext& ctx, const Ptr<PetInfoPage_Artifact>& page,
                         const Ref<TD_Artifact>& artifact, int before);
  Ptr<PetInfoPage_Artifact> petInfoPage_Artifact;
  Callback onClosed;
  int oldArtifactsLevel = 0;
};

// Refines again and again: until the chosen level, until the player stops it, or until something is missing.
class AutoRefine : public Component {
  TYPE(AutoRefine, Component)
  enum class State { None, 等待精炼, 正在精炼, 休整 };
  FIELD(refineBox, Ptr<RefineBox>);
  FIELD(停止, Ptr<Button>);  // off: the loop ends after the reply that is awaited
  State state = State::None;

  void Show(bool is高级);
  void Close();
  void 休整();
  ACTION(Button_停止_Clicked);
  void FixedStep() override;

 private:
  bool is高级 = false;
  int frameCount休整 = 0;
};

}  // namespace game
