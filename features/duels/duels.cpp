/*
 * Holds what the screens of duels and of the ring have in common: drawing a division's emblem, the
 * page with the player's standing, and the offer of a further fight. The page calls the function
 * its owner gave it at each draw, so it keeps no copy of the season. The offer only decides
 * whether to ask and then runs the caller's purchase; a refusal by the server is handled at the
 * end.
 */
#include "features/duels/duels.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "host/Texts.h"
#include "shared/buying/PriceLadder.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/DayMarks.h"

namespace layer {

using ScriptCallHost::phrase;

namespace duels {

// An empty emblem picture, not an empty name, hides the node.
void showEmblem(Node node, const Division& division) {
  node.setActive(!division.emblemPicture.empty());
  node.child("Name").setText(division.name);
  node.child("Photo").setSprite("Atlas59/" + division.emblemPicture);
  node.child("Grade").setSprite("Atlas59/59_ic_BH" + division.gradePicture);
}

Controls StandingPage::controls() {
  // The border between Days and Left: 90000 seconds are rounded up to 2 days, while exactly 86400
  // already show as a countdown. One of the two is visible at any time.
  constexpr double day = 24 * 60 * 60;
  auto date = [](int64_t time) { return dateText(phrase("Y年M月D日"), double(time)); };
  return {
      {"Emblem", Trait{.draw = [this](Node node) { showEmblem(node, standing_().division); }}},
      {"Office", says([this] {
         const std::string name = standing_().division.name;
         return phrase("KF_Text3") + (name.empty() ? phrase("no") : name);
       })},
      {"Score", says([this] { return str(phrase("KF_Text4"), standing_().score); })},
      {"Season", says([=, this] {
         const Standing now = standing_();
         return str(date(now.seasonStart), phrase("—"), date(now.seasonEnd));
       })},
      {"Days", showsWhile([=, this] { return left() > day; }),
       says([=, this] { return phrase("KF_Text19", math::ceil(left() / day)); })},
      {"Left", showsWhile([=, this] { return left() <= day; }),
       countsDown(
           "KF_Text43", [this] { return left(); }, Node::Timer::hours)},
  };
}

// Whoever agrees to the question isn't stopped for lack of money: the server refuses that. Only without the
// question does the game look into the purse.
void offerFight(const FurtherFight& fight, Callback<> buy) {
  // Step 0 is used however many fights were bought. Only the first currency of a price is looked
  // at.
  auto costs = PriceLadder::price(fight.prices, 0);
  if (costs.empty()) costs = {{CurrencyItem::diamonds, fight.usualPrice}};
  const auto [currency, price] = *costs.begin();
  if (ServerValueManager::isNewDayFor(fight.dayMark))
    CommonNotice::confirmOnceADay(
        std::string(fight.dayMark),
        {.content = phrase("YiWeiYi_Desc6", price),
         .toggleText = phrase("Demon_BaseDesc10"),
         .buttons = {{phrase("CANCEL"), {}, "Atlas00/H00_btn_da01"}, {phrase("SURE")}}},
        std::move(buy));
  else if (PlayerInfo::checkCurrencyEnough(currency, price)) buy();
  else say(fight.tooPoor);
}

namespace {

// Only a refusal is dealt with here; a success changes nothing in this handler.
void GS2U_SpecMapBuyNumberOfChallengesRet(const msg::GS2U_SpecMapBuyNumberOfChallengesRet& reply) {
  refused(reply.m_result);
}
const Handlers handlers{GS2U_SpecMapBuyNumberOfChallengesRet};

}  // namespace

}  // namespace duels
}  // namespace layer
