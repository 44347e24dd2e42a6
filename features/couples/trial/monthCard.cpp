/*
 * Keeps the couple's month card for the account: when both cards end, which rewards were taken,
 * and whether a request or a purchase by the partner waits for the player's attention. Buying,
 * asking and answering send messages, and the handlers of the replies change the state and emit
 * cardChanged where screens have to redraw. The same handlers receive news of the partner's
 * doings, told apart by m_target, and these raise the two buttons on the main menu. The checks
 * around pay run again once the player agrees, because the couple or the card may have changed
 * meanwhile.
 */
#include "features/couples/trial/monthCard.h"

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "host/Texts.h"
#include "shared/cells/Safe.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/gates.h"
#include "shared/start/TimeManager.h"

namespace layer {

using CommonNotice::floatText, ScriptCallHost::phrase;

namespace CoupleTrialManager {
namespace {

struct State {
  CoupleMonthCard card;
  bool tookToday = false;                  // the daily reward; the server's midnight ends the day
  bool isAsked = false, isBought = false;  // the partner asks the player to pay; the partner has paid
};
AccountState<State> state;

// Without row 1 this is an empty row, whose empty price makes cardPrice return nothing.
MonthCardLoversRow row() { return MonthCardLoversData.Get(1).orEmpty(); }
void emitCardChanged() { eventHub::emit(cardChanged); }
void tellIntimacy() { floatText(phrase("Qlyek_text22") + str(row().Intimacy)); }

// The same records also tell what the partner does: they don't answer the player's request.
template <class Reply>
bool isOwn(const Reply& reply) {
  // Serves as the filter of the waiting requests: without it, news about the partner would end the
  // wait for the player's own reply.
  return !reply.m_target;
}

enum Answer : int64_t { pays = 1, refuses };
// A refusal drops the request at once. A payment keeps isAsked until the server confirms it, so
// that the player can try again if it fails.
void answer(Answer chosen) {
  using Reply = msg::GS2U_CPMonthCardRequestResponse;
  if (!state->isAsked) return;  // the two have parted meanwhile, or already have a card
  if (chosen == refuses) state->isAsked = false;
  send(msg::U2GS_CPMonthCardRequestResponse{chosen}, when<isOwn<Reply>>());
}
// The partner asks the player to pay for the card. As long as the player doesn't answer, such as while they
// get the money, a button on the main menu asks again.
void askToPay() {
  const Cost price = cardPrice().value();
  const WayBack toCard{[] { CoupleMonthCardPanel.Close(); }, [] { openCard(); }};
  // If a purchase or a parting has cleared isAsked while the question was open, the payment isn't
  // sent.
  auto agree = unlessChanged([] { return state->isAsked; }, [] { answer(pays); });
  CommonNotice::askWithImages(
      phrase("Qlyek_text27", price.item, price.count),
      [price, agree, toCard] { pay(price, "", agree, toCard); }, [] { answer(refuses); });
}
void showBought() {
  CommonNotice::askInTurn(
      phrase("Qlyek_text28") + Markup::safe(PlayerInfo::record().weddingInfo.m_otherPlayerName) +
          phrase("Qlyek_text29"),
      [] { openCard(); });
}

// Hides while a payment is under way and comes back if the server refuses it, since isAsked is
// then still set.
const MainMenuEntry askedEntry{
    {.name = "LoversCardAskedBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->isAsked && !isUnderWay(msg::U2GS_CPMonthCardRequestResponse{pays}); },
     .press = askToPay,
     .textKey = "Lovers_CardAsked"}};
const MainMenuEntry boughtEntry{
    {.name = "LoversCardBoughtBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return state->isBought; },
     .press =
         [] {
           // Cleared on the press, so each purchase is announced once.
           state->isBought = false;
           showBought();
         },
     .textKey = "Lovers_CardBought"}};

// Resetting the whole state also drops an open request and an unseen purchase, and with them both
// menu buttons.
const EventHandler parted{CoupleManager::parted, [] {  // the card ends with the couple
                            *state = {};
                            emitCardChanged();
                          }};
// Only the daily reward comes back; tookOnce stays as it is.
const EventHandler newDay{TimeManager::serverDayBegins, [] {
                            state->tookToday = false;
                            emitCardChanged();
                          }};

// Tells of the purchase but doesn't set the card's new end, which comes with
// GS2U_CPMonthCardInfoSync.
void GS2U_CPMonthCardBuy(const msg::GS2U_CPMonthCardBuy& reply) {
  if (refused(reply.m_err_code)) return;
  state->isAsked = false;  // the card is for both, whoever has paid
  say(reply.m_target ? "Qlyek_text21" : "Qlyek_text20");
  if (reply.m_target) state->isBought = true;
  tellIntimacy();
  emitCardChanged();
}
void GS2U_CPMonthCardRequest(const msg::GS2U_CPMonthCardRequest& reply) {
  if (refused(reply.m_err_code)) return;
  if (!reply.m_target) return say("Qlyek_text23");
  state->isAsked = true;
}
// With m_target set the partner has answered the player's request, and only a refusal is told.
// Otherwise this confirms the player's own answer, and the request is over whichever it was.
void GS2U_CPMonthCardRequestResponse(const msg::GS2U_CPMonthCardRequestResponse& reply) {
  if (refused(reply.m_err_code)) return;
  if (reply.m_target) {
    if (reply.m_result != pays) say("Qlyek_text26");
    return;
  }
  state->isAsked = false;
  say(reply.m_result == pays ? "Qlyek_text24" : "Qlyek_text25");
  if (reply.m_result != pays) return;
  tellIntimacy();
  emitCardChanged();
}
void GS2U_CPMonthCardInfoSync(const msg::GS2U_CPMonthCardInfoSync& news) {
  enum Taken : int64_t { once = 2, today = 4 };
  // m_award_info is a set of bits. 6 means that both rewards were taken; 4 means only today's, so
  // tookOnce becomes false.
  state->card = {news.m_expire_time, news.m_expire_time_pair, bool(news.m_award_info & once)};
  state->tookToday = news.m_award_info & today;
  emitCardChanged();
}
void GS2U_CPMonthCardAward(const msg::GS2U_CPMonthCardAward& reply) {
  if (refused(reply.m_err_code)) return;
  if (reply.m_award_type == atOnce) state->card.tookOnce = true;
  else state->tookToday = true;
  emitCardChanged();
}

}  // namespace

const Handlers cardHandlers{
    GS2U_CPMonthCardBuy, GS2U_CPMonthCardRequest, GS2U_CPMonthCardRequestResponse, GS2U_CPMonthCardInfoSync,
    GS2U_CPMonthCardAward};

bool CoupleMonthCard::lasts() const { return double(ends) > timer::time(); }
bool CoupleMonthCard::tookToday() const { return state->tookToday; }
const CoupleMonthCard& card() { return state->card; }

bool cardIsOpen() { return cardGate.isOpen(); }
// A card that lasts is red as long as a reward waits. Apart from that the point shows on each new
// day until openCard marks the day, even with no card or with both rewards taken.
bool cardIsRed() {
  if (!cardIsOpen()) return false;
  return (card().lasts() && (!card().tookOnce || !card().tookToday())) ||
         ServerValueManager::isNewDayFor("LoversMonthCardLoginRedPoint");
}
std::optional<Cost> cardPrice() {
  const auto price = row().Price;
  // A price of fewer than two numbers can't make a cost, and buyCard then does nothing.
  if (price.size() < 2) return {};
  return flatCost(price);
}
void buyCard(const WayBack& around) {
  auto buy = [] {
    constexpr auto isPaid = when<isOwn<msg::GS2U_CPMonthCardBuy>>();
    // The wait goes on until card().ends has changed, because the reply itself doesn't bring the
    // new end.
    send(msg::U2GS_CPMonthCardBuy{}, isPaid.until([] { return card().ends; }));
  };
  auto hasCome = [] { say("Login_hasCome"); };  // the partner has paid while the player was asked
  // The outer check drops the purchase if the partner is no longer the same; the inner one
  // compares the card's end, and only if that is unchanged too does buy run.
  auto paid = unlessChanged(PlayerInfo::partnerId, unlessChanged([] { return card().ends; }, buy, hasCome));
  if (const auto price = cardPrice()) pay(*price, "", paid, around);
}
void askForCard() {
  using Reply = msg::GS2U_CPMonthCardRequest;
  send(msg::U2GS_CPMonthCardRequest{}, when<isOwn<Reply>>());
}
void openCard(Callback<> back) {
  // Marked before the event, so that what redraws on it already finds the daily reminder gone.
  ServerValueManager::markToday("LoversMonthCardLoginRedPoint");
  emitCardChanged();
  CoupleMonthCardPanel.Open(std::move(back));
}

}  // namespace CoupleTrialManager
}  // namespace layer
