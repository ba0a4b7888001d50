/*
 * Checks how a marked-up script is split into spoken lines, how taps lead through them on the
 * left, right and black pages, and how a speech bubble goes away. The parser's lines carry
 * speaker, side and text, and the screen shows one of them at a time. The end of the script is
 * reported through a callback.
 */
#include "engine/draw/groups.h"
#include "tests/kit/island.h"
#include "ui/dialogue.h"

using namespace game;

namespace {
class DialogueTest : public kit::IslandTest {
 protected:
  DialogueTest() { SignIn(); }
};
}  // namespace

TEST_F(DialogueTest, AScriptBecomesLines) {
  // Text before the first mark is dropped, "|1" puts the speaker on the right, and an empty mark
  // keeps speaker and side. The mark that is never closed adds no line, so three remain.
  auto lines = Dialogue::解析("忽略${527|1}你好${}再见${Black}很久以前${101没有结尾");
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_EQ(lines[0].NPCId(), 527);
  EXPECT_FALSE(lines[0].isLeft);
  EXPECT_EQ(lines[0].context, "你好");
  EXPECT_EQ(lines[1].npcId, "527");
  EXPECT_FALSE(lines[1].isLeft);
  EXPECT_EQ(lines[1].context, "再见");
  EXPECT_TRUE(lines[2].IsBlack());
  EXPECT_TRUE(Dialogue::解析("没有标记").empty());
}

TEST_F(DialogueTest, EachTapLeadsOneLineOn) {
  int finished = 0;
  Dialogue::Show("${502}欢迎来到小岛！这里的怪兽都在等你。${502}我们走吧${503|1}你终于来了${black}很久以前……",
                 [&] { ++finished; });
  Wait(0.1f);
  // This tap must not skip a line: the first text is still there after it.
  Tap("Dialogue");  // while the portrait slides in
  EXPECT_EQ(TextOf("page_左/牌/内容"), "欢迎来到小岛！这里的怪兽都在等你。");
  Wait(0.3f);
  SavePicture("dialogue_left");
  EXPECT_EQ(Find("page_左/位/npc")->Position().x, -40);
  Tap("Dialogue");
  EXPECT_EQ(TextOf("page_左/牌/内容"), "我们走吧");
  Tap("Dialogue");  // the same speaker goes on at once
  Wait(0.5f);
  SavePicture("dialogue_right");
  EXPECT_TRUE(Sees("page_右"));
  EXPECT_FALSE(Sees("page_左"));
  Tap("Dialogue");
  Wait(0.3f);
  SavePicture("dialogue_black");
  EXPECT_TRUE(Sees("page_黑"));
  // The second tap comes when the script is already over and must not call back again.
  DoubleTap("Dialogue");
  EXPECT_EQ(finished, 1);
  Wait(0.3f);
  EXPECT_FALSE(TryFind("Dialogue"));
}

TEST_F(DialogueTest, ABubbleFadesByItself) {
  auto* bubble = Open<CharacterDialog>("UI/Common/CharacterDialog.prefab");
  bubble->SetMsg("你好");
  Wait(4);
  // Eight seconds after the first text the bubble is still opaque, and 5.4 s after the second it
  // is gone.
  bubble->SetMsg("还有一件事");  // starts the time again
  Wait(4);
  SavePicture("speech_bubble");
  EXPECT_EQ(bubble->cGroup->alpha, 1);
  Wait(1.4f);
  EXPECT_FALSE(bubble->Owner().IsActive());
}
