// The private messages' side of what is asked about messages.
#include "chat/messages/message_manager.h"
#include "core/main_data.h"
#include "data/player/role.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"

namespace game {

using Requests = InstructionManager_Message;

// Needs the role at the time of the call, which in the callbacks below is when the answer arrives.
static MessageManager& Messages() {
  return *MainData::role->MessageManager();
}

// Learns only who has written, and marks those partners. The texts come with 获取来自用户私信. With mode
// the request is modal, without it a poll.
void Requests::获取新私信用户列表(Callback done, Callback failed, bool mode) {
  Ask(New<UL_villagecp_pm_usernewpm>(),
      [done, failed](GameCmdContext& ctx) {
        if (!Answered(ctx, failed)) return;
        BonArray writers = ctx.response.GetBonArray("usernewpm");
        // A reply without the list counts as an empty one, and done still runs.
        for (int i = 0; !writers.IsNone() && i < writers.Count(); ++i) {
          int uId = writers[i]["uId"].AsInt();
          // Each writer is moved to the front, so the last one in the reply ends up first.
          if (uId > 0) Messages().chatUserManager->CreateChatUser(uId)->hasNew = true;
          // Zero isn't a partner but the sign to fetch the system messages. Negative ids are
          // passed over.
          if (uId == 0) 获取系统消息();
        }
        Messages().hasNewChat = 0;
        // Counts the marks, so it must come after the loop that sets them.
        Messages().chatUserManager->RefreshNewChatCount();
        if (done) done();
      },
      {.on = On::AnyReply, .modal = mode, .isPoll = !mode});
}

void Requests::获取来自用户私信(int fromuid, Callback done, bool mode, Callback failed) {
  Ask(New<UL_villagecp_pm_newpm>(fromuid, 0),
      [done, failed](GameCmdContext& ctx) {
        if (!Answered(ctx, failed)) return;
        ChatUserManager& partners = *Messages().chatUserManager;
        std::vector<Ref<ChatUser>> writers;
        BonArray received = ctx.response.GetBonArray("newpm");
        for (int i = 0; !received.IsNone() && i < received.Count(); ++i) {
          BonDocument message = received[i].AsBonDocument();
          int uId = message.GetInt("fromuId");
          // Goes by the sender in the message, not by fromuid, and creates the partner when there
          // is none.
          partners.ReceiveChat(uId, message.GetString("message"), message.GetInt("dateline"));
          Ref<ChatUser> writer = partners.GetChatUser(uId);
          // Each writer is noted once, so messages from 5, 5 and 8 lead to two saves, not three.
          if (std::find(writers.begin(), writers.end(), writer) == writers.end()) writers.push_back(writer);
        }
        for (const Ref<ChatUser>& writer : writers) {
          // What waited has been fetched. The mark is cleared before Save, as it is written along
          // with the messages.
          writer->hasNew = false;
          writer->Save();
        }
        if (!writers.empty()) Messages().hasNewChat = 0;  // if others still wait, the next heartbeat says so
        partners.RefreshNewChatCount();
        if (done) done();
      },
      {.on = On::AnyReply, .modal = mode, .isPoll = !mode});
}

void Requests::发送私信(int touid, int tosid, const String& message, Callback done, Callback failed) {
  // The request takes tosid before touid, the reverse of this method's parameters.
  Ask(New<UL_villagecp_pm_send>(tosid, touid, message),
      [done, failed](GameCmdContext& ctx) {
        if (Answered(ctx, failed) && done) done();
      },
      {.on = On::AnyReply});
}

}  // namespace game
