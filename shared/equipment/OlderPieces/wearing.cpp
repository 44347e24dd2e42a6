#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"

// What the player wants to wear. A piece gives way to another one only by being taken off, so that can take two
// requests, and what is missing goes out once it can: on another map too, after a refusal of whatever it was, or over a
// new connection.
namespace layer::OlderPieces {
namespace {

struct Wish {
  int64_t piece = 0, before = 0;  // that is put on again where the other one is refused
  int64_t tries = 0;              // since the server last answered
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
  Wish& wish = (*wishes)[position];  // of another one, perhaps, for which the old piece has come off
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
    else if (worn != asked->m_equipmentID) *wish = {.piece = worn};  // the server has chosen
  }
  sendNextWish();
}

}  // namespace layer::OlderPieces
