// The one way to ask the servers something.
//
//   Ask(this, New<UL_villagecp_guild_join>(gId), [this] { Refresh(); });
//
// The player waits meanwhile, a box tells what the server refuses, and nothing happens once the widget is
// gone. What the player is owed even then, such as a reward, is asked for without a widget. `then` may take
// the reply: [this](GameCmdContext& ctx) { ... }. Whatever differs is named:
//
//   Ask(this, request, then, {.to = Server::World, .modal = false});
#pragma once

#include <functional>

#include "engine/object/handler.h"
#include "engine/tree/component.h"
#include "net/request.h"

namespace game {

enum class Server { Game, World, Accounts };

// Which replies `then` hears of, by their code: 0 is the usual success, more is one that has something to
// tell, and below 0 the server could not be reached.
enum class On { Success, ZeroAndUp, OneAndUp, AnyReply };

struct Asking {
  Server to = Server::Game;
  On on = On::Success;
  bool modal = true;                // the player waits
  std::function<void()> otherwise;  // for the replies that `then` doesn't hear of
  bool showsErrors = true;
  bool isPoll = false;  // sent by a clock: when it is lost, the next one makes up for it without a word
  int uId = 0;          // the player whose record the reply carries; 0 is the one who plays
  bool merges = true;   // the reply holds pieces of that record
};

void Post(const Ref<Base_Upload>& request, GameCmdContext::Callback then, const Asking& how);

template <class Then>
void Ask(const Ref<Base_Upload>& request, Then then, const Asking& how = {}) {
  if constexpr (std::is_invocable_v<Then&>)
    Post(request, [then = std::move(then)](GameCmdContext&) mutable { then(); }, how);
  else
    Post(request, std::move(then), how);
}

template <class Widget, class Then>
void Ask(Widget* widget, const Ref<Base_Upload>& request, Then then, Asking how = {}) {
  Ptr<Widget> asker = widget;
  if (how.otherwise) {
    how.otherwise = [asker, otherwise = std::move(how.otherwise)] {
      if (asker) otherwise();
    };
  }
  auto answered = [asker, then = std::move(then)](GameCmdContext& ctx) mutable {
    if (!asker) return;
    if constexpr (std::is_invocable_v<Then&>)
      then();
    else
      then(ctx);
  };
  Post(request, std::move(answered), how);
}

// For what needs no answer. The player goes on meanwhile.
void Tell(const Ref<Base_Upload>& request, Asking how = {});

// Hears each answer of the game server, after whoever asked, until its owner is gone.
void HearAnswers(Handler<GameCmdContext&> hears);

}  // namespace game
