/*
 * Supplies the guild's steps and the gift options to the run in chores.cpp, and works on that
 * run's sequence. Each gift is described by a Gift constant, from which come the check whether it
 * is wanted, the count that can be paid and the prices shown beside the options. Requests go
 * through the sequence's `ask`, so a step goes on with the reply or, failing that, without it.
 * Flags are bought by a separate step, which has to run before the gifts are given.
 */
#include "core/textAndNumbers.h"
#include "features/assistant/chores.h"
#include "features/guild/GuildManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/buying/ShopManager.h"
#include "shared/buying/Spent.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"

// Chores for members of a guild: gives the day's gifts to its god and takes the boxes that these open; takes
// the day's wages and the envelopes that other members hand out.
namespace layer::AssistantManager {
namespace {

using namespace GuildManager;
using ScriptCallHost::phrase;

constexpr double pause = 0.5;  // seconds between steps

struct Gift {
  int64_t id, option = 0, vipFunction = 0, vipLevel = 0;  // option: the ChoreId that allows it; 0: always

  bool isWanted() const {
    if (!option) return true;
    if (!chore(option).isOn()) return false;
    // If the function already has a value, the gift's fixed level decides; otherwise the next
    // better level does, and if there is none, the gift isn't wanted.
    if (VipManager::valueOf(vipFunction) > 0) return vipLevel <= VipManager::levelInForce();
    const auto next = VipManager::nextBetterLevel(vipFunction);
    return next && next->vipLevel <= VipManager::levelInForce();
  }
  Cost priceOfOne() const { return sacrificeCost(GuildSacrificeData.Get(id).orEmpty()); }
  Cost priceOfRest() const {  // of all that are left today
    return priceOfOne().times(std::max<int64_t>(0, giftsLeft(id)));
  }
  int64_t payableCount() const {
    const Cost cost = priceOfOne();
    const bool takesDiamonds = cost.item == CurrencyItem::boundDiamonds && chore(giftsTakeDiamonds).isOn();
    const int64_t held =
        math::sum(Spent::left(cost.item), takesDiamonds ? Spent::left(CurrencyItem::diamonds) : 0);
    // Rounds down, and never exceeds the gifts left today. At a price of 100 with 250 bound
    // diamonds and 5 gifts left, 2 can be paid; 300 diamonds on top, if allowed, make it 5. A
    // price of zero is kept out of the division and allows all that are left.
    return cost.count > 0 ? std::min(giftsLeft(id), held / cost.count) : giftsLeft(id);
  }
};
// Constants of the namespace, because giveGifts takes them as template arguments, which need
// static storage.
constexpr Gift flags{6}, second{7, secondGift, 3022, 4}, third{8, thirdGift, 3023, 8};

template <const Gift& gift>
void giveGifts(Callback<> next) {
  if (!giftsAreOpen() || !GuildSacrificeData.Get(gift.id) || !gift.isWanted()) return next();
  const int64_t times = gift.payableCount();
  // The total is fixed for the count that is asked for now, and booked only if the server reports
  // zero, its success.
  const auto answered = [next,
                         paid = Spent::on({{gift.priceOfOne().item, gift.priceOfOne().times(times).count}})](
                            const msg::GS2U_FeteGodResult& reply) {
    if (!reply.m_result) paid();
    after(1, next);
  };
  // When `ask` returns false it has already seen to what follows, a repeat or `next`, so this step
  // must do nothing more.
  if (times > 0 &&
      !choreSequence().ask<msg::GS2U_FeteGodResult>(msg::U2GS_FeteGod{gift.id, times}, next, answered))
    return;
  if (times < giftsLeft(gift.id))
    say("AiFridayLogicA_Gift", ScriptCallHost::GetItemName(gift.priceOfOne().item));
  // With a request on its way, the reply handler calls `next`; calling it here as well would start
  // the following step too early.
  if (times > 0) say("AssistantPlay_Text032");
  else next();
}
void takeBoxes(Callback<> next) {
  List<int64_t> boxes;
  if (giftsAreOpen())
    for (const auto& row : GuildSacrificeData.rows())
      if (canTakeBox(row)) boxes.push_back(row.ID);
  if (boxes.empty()) return next();
  choreSequence().ask<msg::GS2U_getFeteGodAwardResult>(
      msg::U2GS_getFeteGodAward{boxes}, next, [next](const msg::GS2U_getFeteGodAwardResult& reply) {
        if (!reply.m_result) {
          receiveBoxes(reply.m_feteIdList);
          say("AssistantPlay_Text033");
        }
        after(pause, next);
      });
}

void takeWages(Callback<> next) {
  if (!PlayerInfo::isInGuild() || !salaryWaits()) return next();
  choreSequence().ask<msg::GS2U_getGuildSalaryResult>(
      msg::U2GS_getGuildSalary{}, next, [next](const msg::GS2U_getGuildSalaryResult& reply) {
        if (!reply.m_result) say("AssistantPlay_Text034");
        after(pause, next);
      });
}
void openEnvelopes(Callback<> next) {
  if (!PlayerInfo::isInGuild()) return next();
  // Listens before the request below is sent, so that the reply can't be missed.
  choreSequence().hear<msg::GS2U_sendGuildEnvelopeInfo>([next](const msg::GS2U_sendGuildEnvelopeInfo& all) {
    constexpr int64_t most = 100;
    List<StepSequence::Step> steps;
    for (const auto& envelope : all.m_envelope_list)
      if (steps.size() < most && !envelope.m_is_get)
        steps.push_back([id = envelope.m_en_id](Callback<> next) {
          // Asked before each envelope rather than once for the list, as the answer may change
          // while they are being taken.
          if (!mayTakeEnvelopes()) return next();
          takeEnvelope(id);
          after(0.3, next);
        });
    choreSequence().ahead(steps);
    next();
  });
  send(msg::U2GS_getGuildEnvelopeInfo{}, {.otherwise = next});
}

// Flags for all gifts left today, less those held: 5 gifts at 2 flags with 4 held lack 6.
int64_t missingFlags() { return math::difference(flags.priceOfRest().count, flags.priceOfOne().held()); }
Cost priceOfFlags() {
  return ShopManager::priceOf(flags.priceOfOne().item, missingFlags())
      .value_or(Cost{CurrencyItem::boundDiamonds});
}
Cost diamondsForGifts() {
  // Starts below zero by the bound diamonds held, which pay first. With 300 held and gifts of 200
  // and 400, 300 diamonds are missing; with 1000 held, none.
  int64_t missing = -PlayerInfo::purse().boundDiamonds;
  for (const Gift& gift : {second, third})
    if (chore(gift.option).isOn() && VipManager::levelInForce() >= gift.vipLevel)
      missing = math::sum(missing, gift.priceOfRest().count);
  return {CurrencyItem::diamonds, std::max<int64_t>(0, missing)};
}

}  // namespace

List<StepSequence::Step> giftSteps() {
  // Boxes come last, so that the gifts just given count towards them.
  return {giveGifts<flags>, giveGifts<second>, giveGifts<third>, takeBoxes};
}
List<StepSequence::Step> wageSteps() { return {takeWages, openEnvelopes}; }

void buyFlags(Callback<> next) {
  if (!giftsAreOpen() || !chore(gifts).isOn() || !chore(buysFlags).isOn()) return next();
  const Cost price = priceOfFlags();
  if (price.count <= 0 || price.count >= price.held()) return next();
  // isHere lets the purchase find out whether this step is still the current one.
  buyItem(flags.priceOfOne().item, missingFlags(), next, choreSequence().isHere(), price);
}

List<Chore> giftOptions() {
  return {
      {buysFlags, phrase("AiHelperText011"), priceOfFlags()},
      {secondGift, phrase("AiHelperText002", second.vipLevel),
       Cost{CurrencyItem::boundDiamonds, second.priceOfRest().count}},
      {thirdGift, phrase("AiHelperText006", third.vipLevel),
       Cost{CurrencyItem::boundDiamonds, third.priceOfRest().count}},
      {giftsTakeDiamonds, phrase("AiHelperText001"), diamondsForGifts()},
  };
}

}  // namespace layer::AssistantManager
