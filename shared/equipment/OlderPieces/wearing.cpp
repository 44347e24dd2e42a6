#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"

// Remembers which pieces the player wants to wear. A worn piece has to be taken off before another one can be
// put on, which takes two requests. The second goes out as soon as it can: also on another map, after a
// refusal, or over a new connection.
namespace layer::OlderPieces {
namespace {

struct Wish {
  int64_t piece = 0, before = 0;  // `before` is put on again if the server refuses `piece`
  int64_t tries = 0;              // requests since the server last answered
};
AccountState<std::map<int64_t, Wish>> wishes;  // by position

int64_t wornAt(int64_t position) {
  const auto worn = wornByPosition();
  const auto piece = lookUp(worn, position);
  return piece ? piece->m_equipmentID : 0;
}

void sendNextWish() {
  constexpr int64_t enough = 3;
  if (wishes->empty() || underWay<msg::U2GS_ChangePlayerEquip>()) return;
  auto& [position, wish] = *wishes->begin();
  const int64_t worn = wornAt(position);
  if (worn != wish.piece && (!findPiece(wish.piece) || wish.tries >= enough))
    wish = {.piece = worn ? worn : wish.before};
  if (worn != wish.piece) {
    ++wish.tries;
    send(msg::U2GS_ChangePlayerEquip{position, worn ? 0 : wish.piece});
  } else {
    wishes->erase(position);
    sendNextWish();
  }
}
const EventHandler retries[]{{message::givenUp, sendNextWish}, {message::reconnected, sendNextWish}};

}  // namespace

void wear(int64_t id) {
  const auto piece = findPiece(id);
  if (!piece) return;
  const int64_t position = positionOf(*piece), worn = wornAt(position);
  Wish& wish = (*wishes)[position];  // may be for another piece, for which the old one was already taken off
  wish = {.piece = id, .before = worn ? worn : wish.before};
  sendNextWish();
}
void takeOff(int64_t id) {
  const auto piece = findPiece(id);
  if (!piece) return;
  wishes->erase(positionOf(*piece));
  send(msg::U2GS_ChangePlayerEquip{positionOf(*piece), 0});
}
void settleWish(bool isRefused) {
  const auto asked = layer::asked<msg::U2GS_ChangePlayerEquip>();
  if (const auto wish = asked ? lookUp(*wishes, asked->m_equipIndex) : nullptr) {
    const int64_t worn = wornAt(asked->m_equipIndex);
    wish->tries = 0;
    if (isRefused) *wish = {.piece = asked->m_equipmentID ? wish->before : worn};
    // The server has put on another one: it stays.
    else if (worn != asked->m_equipmentID) *wish = {.piece = worn};
  }
  sendNextWish();
}

}  // namespace layer::OlderPieces
