/*
 * Works out what the player can do with the two life cards from numbers that the server keeps: a
 * lasting one tells what is owned, a daily one what was claimed today. Claiming only sends a
 * request; the event `changed` goes out once a value changes or the server accepts, and screens
 * redraw on it.
 */
#include "features/vip/LifeCardManager.h"

#include "core/Module.h"
#include "core/message.h"
#include "schema/LifeCardManager.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/gates.h"

namespace layer {
namespace LifeCardManager {
namespace {

// The last two numbers bound a card's part of the value: 0 to 3 and 16 to 19 don't overlap, so
// both cards fit into value 14.
constexpr ServerValue bigCard{valueOfPlayer, 14, 0, 3}, smallCard{valueOfPlayer, 14, 16, 19};
constexpr ServerValue bigCardToday{valueOfToday, 3, 1, 1}, smallCardToday{valueOfToday, 3, 2, 2};

void redraw() { eventHub::emit(changed); }
// The values of both cards are parts of one number: whoever hears of one hears of the other.
const HearsServerValue owned{bigCard, redraw};
const HearsServerValue taken{bigCardToday, redraw};

void GS2U_LifeCardFinish(const msg::GS2U_LifeCardFinish& reply) {
  // A refused claim has changed nothing, so no event goes out.
  if (!refused(reply.m_error)) redraw();
}
const Handlers handlers{GS2U_LifeCardFinish};

}  // namespace

bool isOwned(int64_t card) { return (card == bigLifeCard ? bigCard() : smallCard()) != 0; }
bool canBuy(int64_t card) {
  // With neither card owned and the gate open, this is true for lifeCard and false for
  // bigLifeCard.
  return gate.isOpen() && !isOwned(card) && (card == lifeCard || isOwned(lifeCard));
}
bool canBuyLifeCard() { return canBuy(lifeCard); }
bool canBuyBigLifeCard() { return canBuy(bigLifeCard); }
bool hasReward(int64_t card) {
  // Ownership has to be asked too, since today's value is also 0 for a card that was never bought.
  return isOwned(card) && (card == bigLifeCard ? bigCardToday() : smallCardToday()) == 0;
}

void claim(int64_t card, int64_t type) { send(msg::U2GS_LifeCardFinish{.m_type = type, .m_id = card}); }

}  // namespace LifeCardManager

MODULE(
    "manager/LifeCardManager", LifeCardManager, knownAs("GetLifeCardCanBuy", canBuyLifeCard),
    knownAs("GetBigLifeCardCanBuy", canBuyBigLifeCard), knownAs("SendU2GS_LifeCardFinish", claim))

}  // namespace layer
