/*
 * Keeps the player's currency amounts and decides whether a price can be paid. One table links the
 * server's number of a currency with the Player field that holds it and with what a change sets
 * off; the two message handlers write through it and the readers look up through it. A full list
 * just overwrites amounts, while an update also works out the gain and runs the currency's own
 * call and event. A price check lets diamonds stand in for missing bound diamonds, and gives its
 * verdict both as a return value and through a callback, which may come later.
 */
#include "shared/player/Currencies.h"
#include "config/MapAi.h"
#include "core/textAndNumbers.h"
#include "host/GameSceneManager.h"
#include "host/LocalPlayer.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/Growth/Seals.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerInfo/PlayerInfoPrivate.h"
#include "shared/player/SkillManager.h"
#include "shared/player/Talents.h"
#include "shared/screens/CommonUI/CurrencyBars.h"

namespace layer::PlayerInfo {
namespace {

// The text is for gains alone; the events and dots follow a loss as well, since what the player
// can afford changes either way.
void tellCoinChange(int64_t gain) {
  if (gain > 0)
    ScriptCallHost::ShowLocalInfoText(str(ScriptCallHost::GetStringByName("MainGetGold"), "+", gain));
  eventHub::emit("ioc_money_change");
  guarded(SkillManager::updateMainMenuTip);
  eventHub::emit(coinAmountChanged);
  guarded([] { Talents::refreshDot(1); });
}

// Merit is announced on the border invasion map alone; elsewhere the amount changes without a
// message.
void tellMeritGain(int64_t gain) {
  if (gain > 0 && ScriptCallHost::GetCurrentSceneMapAI() == MapAi::borderInvasion)
    say("BJRQText204", ItemDisplay::itemName(1030), gain);
}

// The currencies by the server's numbers, the field that holds each, and what a change of it causes.
struct Currency {
  int64_t type;
  int64_t Player::* amount;
  // Empty if the currency has no event of its own; updateCurrency then sends just the general one
  // for items.
  std::string_view event = {};
  void (*changed)(int64_t gain) = nullptr;
};

using P = Player;
// The numbers have gaps (19, 20 and 24 to 27, for example), so entries are found by their type and
// not by their position.
constexpr Currency currencies[] = {
    {0, &P::boundDiamonds, boundDiamondAmountChanged},
    {1, &P::coins, {}, tellCoinChange},
    {2, &P::soulValue},
    {3, &P::reputation},
    {4, &P::honor},
    {5, &P::warSpirit},
    {6, &P::equipSoul},
    {7, &P::guildContribution, guildContributionChanged},
    {8, &P::artifactSoul},
    {9, &P::loveValue},
    {10, &P::jade},
    {11, &P::diamonds, diamondAmountChanged},
    {12, &P::prestige},
    {13, &P::datingValue},
    {14, &P::monthCardToken},
    {15, &P::threeCoin},
    {16, &P::soulCoin, SoulsOrRunes::changed},
    {17, &P::runeCoin, SoulsOrRunes::changed},
    {18, &P::scrollCoin},
    {21, &P::eq_point},
    {22, &P::rune_point},
    {23, &P::guildScore, guildScoreChanged},
    {28, &P::battlePassCoin, "battlePassCoinChanege"},
    {30, &P::battleAchievement, {}, tellMeritGain},
    {31, &P::starSoulExp, starSoulExpChanged},
    {32, &P::oldEquipExp},
    {33, &P::helpCoin},
    {34, &P::testPoints},
    {35, &P::holyVeinsExp},
    {36, &P::holyVeins},
    {37, &P::darkFlameDust, darkFlameDustChanged},
    {39, &P::dragonSourcePower, dragonFireChanged},
    {40, &P::dragonFireCream, dragonFireChanged},
    {41, &P::selfBattlePassCoin},
    {42, &P::sanctuaryChief},
    {43, &P::waterResource, "RefreshResourceFieldGold"},
    {44, &P::fireResource, "RefreshResourceFieldGold"},
    {45, &P::soilResource, "RefreshResourceFieldGold"},
};

const Currency* find(int64_t type) {
  // The result points into the constant table and so stays valid; a number that isn't listed gives
  // null, which callers must test for.
  auto found = std::ranges::find(currencies, type, &Currency::type);
  return found == std::end(currencies) ? nullptr : found;
}

}  // namespace

void setCurrencies(const msg::GS2U_currency_list& list) {
  // Numbers without a table entry are skipped, and currencies that the list doesn't name keep
  // their amounts. No gain is worked out here, so a full list shows no gain messages.
  for (const auto& entry : list.m_currencyList)
    if (auto currency = find(entry.m_id)) mine().*currency->amount = entry.m_value;
  eventHub::emit(ItemBags::itemsChanged);  // currencies are items, too: prices are shown in them
  CommonUI::refreshCurrencyBars();         // the bars of screens that stayed open over a lost connection
}

void updateCurrency(const msg::GS2U_currency_update& update) {
  const auto& news = update.m_currency;
  if (auto currency = find(news.m_id)) {
    // The new amount is stored before anything is told, so whoever hears of the change reads the
    // new one. From 100 to 130 the gain is 30, from 130 to 100 it is -30.
    int64_t before = std::exchange(mine().*currency->amount, news.m_value);
    if (currency->changed) guarded([&] { currency->changed(math::difference(news.m_value, before)); });
    if (!currency->event.empty()) eventHub::emit(currency->event);
    eventHub::emit(ItemBags::itemsChanged);
  }
  // Stands outside the condition: the bars are refreshed even for a number that the table lacks.
  CommonUI::refreshCurrencyBars();
}

// Empty means that the number is no currency, which differs from a currency of which the player
// has 0.
std::optional<int64_t> currencyAmount(int64_t type) {
  if (auto currency = find(type)) return mine().*currency->amount;
  return {};
}

int64_t amountOf(int64_t type) {
  if (auto amount = currencyAmount(type)) return *amount;
  // Numbers above 10000 that aren't in the table are counted as items in the bag; a smaller
  // unknown number, such as 20, counts as 0.
  return type > 10000 ? ItemBags::countOf(type) : 0;
}

std::string amountText(int64_t type) {
  int64_t count = amountOf(type);
  return type > 10000 ? str(count) : ScriptCallHost::GetNumberString(count);
}

std::string currencyName(int64_t type) { return ScriptCallHost::GetStringByName(str("CurrType", type)); }

// With a price of 100, 70 bound diamonds and 50 diamonds, 30 are missing and can be filled.
// Without a notice the answer is costHeld with 30; with one the player is asked first, and the
// returned {true, 30} doesn't yet mean consent. Callers that ask must wait for the answer.
CostCheck checkCurrencyEnough(
    int64_t type, int64_t cost, CostAnswer answer, bool showNotice, int64_t fillCost) {
  type = CurrencyType::ofItem(type);
  auto reply = [&](CostVerdict code, int64_t diamonds = 0) { answer(code, diamonds); };
  int64_t missing = math::difference(cost, amountOf(type));
  // A negative price would leave nothing missing and pass as paid, hence the test of the cost
  // itself.
  if (cost >= 0 && missing <= 0) {
    reply(costHeld);
    return {true, 0};
  }
  bool fillable = type == CurrencyType::boundDiamonds && cost >= 0;  // a price below 0 has been miscalculated
  // fillCost is set aside before diamonds may fill the gap: of 100 diamonds with a fillCost of 30,
  // 70 are left. A negative fillCost counts as 0.
  int64_t diamonds = math::difference(mine().diamonds, std::max<int64_t>(fillCost, 0));
  if (!fillable || missing > diamonds) {
    reply(costLacking);
    return {false, fillable ? missing : 0};
  }
  if (!showNotice) {
    reply(costHeld, missing);
    return {true, missing};
  }
  // Until the player answers, the server may tell of other amounts: what is spent then is at most what the
  // player has agreed to.
  auto agreed = [type, cost, answer, fillCost, missing] {
    // The silent check works out the gap again. If 30 were agreed to and 20 are missing now, 20 is
    // answered; if 40 are missing, the whole check runs again and asks anew or answers
    // costLacking.
    CostCheck now = checkCurrencyEnough(type, cost, {}, false, fillCost);
    if (!now || now.extra > missing) checkCurrencyEnough(type, cost, answer, true, fillCost);
    else answer(costAgreed, now.extra);
  };
  auto refused = [answer] { answer(costDeclined, 0); };
  CommonNotice::askToUseDiamonds(cost, missing, refused, agreed);
  return {true, missing};
}

// Fractions are rounded up, so 9.2 costs 10. NaN and other values without a number become -1,
// which checkCurrencyEnough turns down.
int64_t priceOf(const Value& cost) {
  constexpr int64_t noPrice = -1;  // nobody can pay what isn't a number
  if (cost.isText()) return toWhole(cost.text(), noPrice);
  if (cost.isReal() && !std::isnan(cost.real())) return math::ceil(cost.real());
  return cost.isWhole() ? cost.whole() : noPrice;
}
void tellHostIfEnough(int64_t type, const Value& cost, bool showNotice) {
  auto report = [](CostVerdict code, int64_t diamonds) {
    ScriptCallHost::CheckCurrencyResultCall(code, diamonds);
  };
  checkCurrencyEnough(type, priceOf(cost), report, showNotice);
}

}  // namespace layer::PlayerInfo
