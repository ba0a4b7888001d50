// Couples. Both partners share one record, with their wedding and the pets that they raise; everybody hears
// of what happens to couples. Neighbours answer proposals after a while, make some of their own, and hold
// weddings.
#pragma once

#include "server/social/social.h"

namespace server {

enum CoupleState { kEngaged, kMarried };
enum WeddingState { kNoWedding, kBooked, kHeld, kRewarded };
constexpr int kWeddingLasts = 3600;

BonDocument Couples(World& world);            // by cId
BonDocument CoupleBy(World& world, int cId);  // refuses an unknown one
BonDocument CoupleOf(World& world, int uId);  // none for a single
BonDocument MyCouple(Call& call);             // refuses a single
int PartnerIn(const BonDocument& couple, int uId);
int NextCouple(World& world);  // a new number
BonDocument Unite(World& world, int uId1, int uId2, int ring, int time = Now());
void Separate(World& world, const BonDocument& couple);
void GainIntimacy(BonDocument couple, int points);

// What that player's client knows of it. A single's has the number 0.
BonDocument CoupleSeenBy(World& world, const BonDocument& player);
void TellCouple(Call& call);  // the same, to the player who asks
BonDocument WeddingOf(World& world, const BonDocument& couple);
int GuestsOf(const BonDocument& couple);

// --- proposals, by their numbers ---
BonDocument Proposals(World& world);
enum ProposalState { kUnanswered, kRefused, kTaken };
BonDocument Propose(Call& call, const BonDocument& from, const BonDocument& to, const String& message,
                    int ring);
bool HasProposed(World& world, int from, int to);  // and waits for the answer
// A field of the social record: when somebody last proposed to the player, or he separated. The next one
// comes a day later.
constexpr const char* kWooedAt = "wooedAt";
// time: when the answer was given; a neighbour's is looked up later.
void Agree(World& world, BonDocument proposal, int time = Now());
void Refuse(World& world, BonDocument proposal, int time = Now());  // the ring's price goes back

// --- what everybody hears ---
// `who` did `what` with `other`: "Propose", "AgreePropose", "RefusePropose", "RemoveEngagement", "Divorce".
// The letter about it says when.
void SpreadNews(World& world, const char* what, const BonDocument& who, const BonDocument& other,
                const BonDocument& more = BonDocument(), int time = Now());
BonArray MarriageNews(Call& call);          // since the player asked last, and the weddings that are held now
void RemindOfProposal(BonDocument player);  // with the next news, after a login

// Whatever was due since the last time: neighbours' answers and proposals, weddings.
void LetCouplesLive(Call& call);

// --- pets ---
BonArray CouplePets(World& world, int uId);    // as they are by now; none for a single
void TellPets(Call& call);                     // those of the player who asks, and the couple
BonDocument CouplePetOf(Call& call, int pId);  // refuses what the couple does not have
BonDocument NewCouplePet(World& world, BonDocument couple, int pId);
void FeedCouplePet(BonDocument couple, BonDocument pet, int uId, int time = Now());
void GrowCouplePet(BonDocument pet, int points);

}  // namespace server
