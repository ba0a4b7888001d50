// What players are to each other: friends, invitations, cards with messages and flowers. It is kept in a
// player's record under "social", which is never sent as a whole.
#pragma once

#include "server/neighbours/neighbours.h"
#include "server/purse.h"

namespace server {

BonDocument Social(BonDocument player);

// Sets of players: "friends", "invites" (who wants to be a friend), and those of other features. By uId, each
// with its time.
std::vector<int> Others(BonDocument player, const char* set);
bool Has(BonDocument player, const char* set, int uId);
void Put(BonDocument player, const char* set, int uId);
void Drop(BonDocument player, const char* set, int uId);

void Befriend(BonDocument a, BonDocument b);
void AcceptInvitation(BonDocument player, BonDocument inviter, int time = Now());  // tells the inviter
void EndFriendship(BonDocument a, BonDocument b);
constexpr const char* kParted = "parted";  // a set: former friends, whom the client may still list

// Neighbours read none. kind: as the client numbers them. time: when it happened; the device keeps a letter
// for a week only, so what happened earlier is dated five days back.
void SendSystemMessage(BonDocument player, const String& message, int kind = 1,
                       const BonDocument& param = nullptr, int time = Now());
// Kinds that ask the player something, and the field of `param` that says about what or whom.
constexpr int kProposal = 5, kWantsToJoin = 6;
constexpr const char *kProposalId = "id", *kWhoWantsToJoin = "uIds";
// Takes back a question that is settled, unless the client has fetched it already.
void TakeBack(BonDocument player, int kind, const char* subject, int id);

// A field of the social record: the player has joined or left a guild, and the client must fetch it.
constexpr const char* kGuildNews = "newLsMsgs";

// The card: board, flowers ("sent" today), black list. Its owner's messages are numbered for the whole world.
BonDocument Card(World& world, BonDocument player);
void WriteOnBoard(World& world, BonDocument owner, const BonDocument& author, const String& text,
                  int time = Now());
bool HasMuted(World& world, BonDocument owner, int uId);  // that player then can't write on the owner's board
String BlackList(World& world, BonDocument owner);  // "1,502,阿橘;1,505,山间清风", as the client reads it
void GiveFlowers(World& world, BonDocument owner, const BonDocument& sender, int count, int time = Now());
void TakeFlowers(Call& call, BonDocument owner, BonDocument gift);  // the gift's reputation, once

// Neighbours answer after a while: to "friend", an invitation, a "message" on their board, a "flower",
// "guild", an application.
void Expect(BonDocument player, const char* what, int uId);
void Welcome(Call& call);  // once, to a newcomer

BonDocument Statue(BonDocument player);  // of the beast god; made at the first look

int MasterOf(BonDocument player);  // the present one's uId, or 0
// A player's masters and disciples, and who they are.
BonDocument Relations(Call& call, BonDocument player);

// The pets of the defence formation with their numbers for battle.
BonDocument FightInfo(const World& world, const BonDocument& player);

}  // namespace server
