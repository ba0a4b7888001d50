/*
 * Creates the player's message store on first use and brings in what the server has for it.
 * HeartBeat spreads one reply over several places: the scrolling line, the number of waiting
 * chats, rewards, marriage news, flower logs and the guild. 获取系统消息 sends the same kind of request
 * with other arguments and fills the system message list. Both handlers pass through Answered
 * first, because the reply may be an error or come after the player's record is gone.
 */
#include "chat/messages/message_manager.h"

#include "core/due.h"
#include "core/game_util.h"
#include "core/main_data.h"
#include "data/player/guild.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"

namespace game {

REGISTER(MessageManager, "MessageManager")

const Ref<MessageManager>& GD_Role::MessageManager() {
  // Made on the first call and then kept. A negative number of friend requests is taken as 0, so
  // it can't lower the sum in GetNewCount.
  if (!messageManager_) {
    messageManager_ = New<::game::MessageManager>();
    messageManager_->addFriendNum = std::max(0, MainData::role ? MainData::role->addFriendNum : 0);
  }
  return messageManager_;
}

MessageManager::MessageManager()
    : systemMessageManager(New<SystemMessageManager>()),
      scrollMessageManager(New<ScrollMessageManager>()),
      chatUserManager(New<ChatUserManager>()),
      chatChannelManager(New<ChatChannelManager>()) {
  // The system and scroll messages find their files by the player's uId and load nothing while
  // MainData::role is null. As this runs once per manager, the role should be set before the first
  // use.
  chatUserManager->Load();
  systemMessageManager->Load();
  scrollMessageManager->Load();
}

// hasNewChat is a number despite its name: 2 requests, 3 waiting chats, 1 system message and 4 new
// chats give 10.
int MessageManager::GetNewCount() const {
  return addFriendNum + hasNewChat + systemMessageManager->newCount + chatUserManager->newChatCount;
}

// --- asking the server ---

// The guild's record holds its news, and lets a new member talk to the others at once.
static void FetchGuild() {
  Ask(New<UL_villagecp_guild_getGuild>(),
      [] {
        // Tested again because the player may have left the guild, or the game, while the request
        // was under way.
        if (MainData::role && MainData::role->HavaGuild()) GameUtil::EnterGuildIM();
      },
      {.modal = false});
}

// After false the caller must return at once: MainData::role may be null. Both callbacks are
// optional, so they are tested before the call.
bool InstructionManager_Message::Answered(GameCmdContext& ctx, const Callback& failed) {
  if (ctx.code == 0 && MainData::role) return true;
  if (failed) failed();
  return false;
}

void InstructionManager_Message::HeartBeat(Callback done, Callback failed) {
  constexpr int kToAll = -1;
  GD_Role& player = *MainData::role;
  int autoFeed = 0;
  if (player.HavaGuild() && IsDue(player.myGuild->AutoFeedPetTime(), TD_Guild::AUTO_FEED_TIME_SPANE)) {
    // Called before the request goes out, so it doesn't depend on how the request ends.
    player.myGuild->UseAutoFeedTime();
    autoFeed = 1;
  }
  Ask(New<UL_villagecp_pm_newpm>(kToAll, autoFeed),
      [done, failed](GameCmdContext& ctx) {
        if (!Answered(ctx, failed)) return;
        GD_Role& me = *MainData::role;
        auto messages = me.MessageManager();
        if (ctx.response.Contains("newpm")) {
          std::vector<Ref<ScrollMessage>> received;
          for (const BonValue& message : ctx.response.GetBonArray("newpm")) {
            received.push_back(ScrollMessage::Create(message.AsBonDocument()));
          }
          // Receive drops whatever is not in the list it gets, so an empty list is not passed on:
          // it would clear the line.
          if (!received.empty()) messages->scrollMessageManager->Receive(received);
          // None may be left though none was read: questions are answered elsewhere, too.
          int waiting = ctx.response.GetInt("newChat");
          // A number that is already above 0 is only replaced by an explicit 0. With 3 known, a
          // reply of 5 leaves 3, a reply of 0 gives 0, and a reply without newChat leaves 3.
          bool isNoneLeft = waiting == 0 && ctx.response.Contains("newChat");
          if (messages->hasNewChat <= 0 || isNoneLeft) messages->hasNewChat = waiting;
        }
        me.SetNeedShow奖励(ctx.response.GetInt("reward") > 0);
        if (ctx.response.Contains("csMsgs")) me.TakeMarriageNews(ctx.response.GetBonArray("csMsgs"));
        if (ctx.response.GetInt("newFlowerLogs") > 0) messages->hasNewFlowerLogs = true;
        if (ctx.response.Contains("newLsMsgs")) FetchGuild();
        me.TaskManager()->Progress_NewFriend();  // somebody may have accepted an invitation
        if (done) done();
      },
      {.on = On::AnyReply, .modal = false, .isPoll = true});
}

void InstructionManager_Message::获取系统消息(Callback done, Callback failed) {
  Ask(New<UL_villagecp_pm_newpm>(0, 0),
      [done, failed](GameCmdContext& ctx) {
        if (!Answered(ctx, failed)) return;
        auto& manager = *MainData::role->MessageManager()->systemMessageManager;
        BonArray received = ctx.response.GetBonArray("newpm");
        for (const BonValue& message : received) manager.Receive(message.AsBonDocument());
        // Receive neither recounts nor saves, so both are done once for the whole batch.
        if (received.Count() > 0) {
          manager.RefreshNewChatCount();
          manager.Save();
        }
        // Also called when nothing came, so that the panel learns the list is loaded and may show
        // that it is empty.
        if (done) done();
      },
      {.on = On::AnyReply});
}

}  // namespace game
