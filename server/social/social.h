// What players are to each other: friends, invitations, cards with messages and flowers. It stands in a
// player's record under "social", which never goes out as a whole.
#pragma once

#include "server/neighbours/neighbours.h"
#include "server/purse.h"

namespace server {

BonDocument Social(BonDocument player);

// Sets of players, "friends", "invites" (who wants to be a friend): by uId, with the time since when.
std::vector<int> Others(BonDocument player, const char* set);
bool Has(BonDocument player, const char* set, int uId);
void Put(BonDocument player, const char* set, int uId);
void Drop(BonDocument player, const char* set, int uId);

void Befriend(BonDocument a, BonDocument b);
void AcceptInvitation(BonDocument player, BonDocument inviter);  // who hears of it
void Part(BonDocument a, BonDocument b);
constexpr const char* kParted = "parted";  // a set: once friends, as the client may still believe

// A message that the player finds among the system messages; neighbours read none. kind: as the client
// numbers them.
void Tell(BonDocument player, const String& message, int kind = 1, const BonDocument& param = nullptr);
// Questions among them, and what names their subject. One that is settled before it was read never comes.
constexpr int kProposal = 5, kWantsToJoin = 6;
constexpr const char *kProposalId = "id", *kWhoWantsToJoin = "uIds";
void TakeBack(BonDocument player, int kind, const char* subject, int id);

// There: the player's guild is another one, or none. The client fetches it then.
constexpr const char* kGuildNews = "newLsMsgs";

// The card: board, flowers ("sent" today), black list. Its owner's messages are numbered for the whole world.
BonDocument Card(World& world, BonDocument player);
void WriteOnBoard(World& world, BonDocument owner, const BonDocument& author, const String& text,
                  int time = Now());
void GiveFlowers(World& world, BonDocument owner, const BonDocument& sender, int count, int time = Now());
void TakeFlowers(Call& call, BonDocument owner, BonDocument gift);  // the gift's reputation, once

// Neighbours answer after a while: to "friend", an invitation, a "message" on their board, a "flower",
// "guild", an application.
void Expect(BonDocument player, const char* what, int uId);
void Welcome(Call& call);  // once, to a newcomer

BonDocument Statue(BonDocument player);  // of the beast god; it stands from the first look on

int MasterOf(BonDocument player);  // the present one's uId, or 0
// A player's masters and disciples, and who they are.
BonDocument Relations(Call& call, BonDocument player);

// The pets of the defence formation with their numbers for battle.
BonDocument FightInfo(const World& world, const BonDocument& player);

}  // namespace server
