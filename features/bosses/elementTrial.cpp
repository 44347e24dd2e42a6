/*
 * Keeps what the server tells about the element trial and answers the screens' questions about
 * rage, areas, totems and points. Messages replace the stored figures and mostly emit the changed
 * event, after which screens can read them anew. The area that the player stands in is also kept
 * for the current map alone, where the texts about points find it. Rage combines the server's
 * counts with the free amount from the setup, so buying, the red mark and the room that is left
 * all go through rage().
 */
#include "config/MapAi.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/bosses/BossHuntManager.h"
#include "features/bosses/BossHuntManagerPrivate.h"
#include "host/Notices.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "shared/buying/PurchaseOffers.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MapRule.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/VipManager.h"
#include "shared/screens/gates.h"

namespace layer {

using ScriptCallHost::phrase;

// In the element trial players fight bosses for points, which uses up rage. Each area of a map has a boss,
// and at times a totem that adds to the points.
namespace BossHuntManager {
namespace {

struct State {
  std::map<std::pair<int64_t, int64_t>, msg::TrialArea> areas;  // by map and area
  int64_t bought = 0, used = 0, purchases = 0;  // rage; how often the player has bought some today
  // Optional, so that a trial that ended with 0 points is still told.
  std::optional<int64_t> score;                 // points of the last trial, until the player has read them
};
AccountState<State> state;
MapState<std::optional<msg::TrialArea>> here;  // the area that the player's figure is in

// The setup's row: (free rage each day, VIP function that allows to buy more, _, the most one may have).
struct RageRule {
  int64_t free = 0, vipFunction = 0, most = 0;
};
// Nothing if the setup's row is missing or shorter than four columns. Rage is then not for sale,
// and rage() counts no free amount.
std::optional<RageRule> rageRule() {
  const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2("ElementTrial_nuqi");
  if (rows.empty() || rows[0].size() < 4) return {};
  return RageRule{rows[0][0], rows[0][1], rows[0][3]};
}

// Whether that many purchases still fit; reaching the limit exactly is allowed. With 350 left and
// a limit of 500, one purchase makes 450 and fits, while two make 550 and don't.
bool hasRoomForRage(const RageRule& rule, int64_t times) {
  constexpr int64_t step = 100;
  return math::sum(rage().left(), math::product(step, times)) <= rule.most;
}

constexpr int64_t whole = 10000;  // bonuses are in 1/10000
int64_t bonusOf(int64_t totem) { return ElementTrialTotemsData.Get(totem).orEmpty().DropBonus; }
std::string percentOf(int64_t totem) { return ScriptCallHost::GetPercent(bonusOf(totem), whole); }

// What the server tells

void setRage(int64_t bought, int64_t used, int64_t purchases) {
  state->bought = bought;
  state->used = used;
  state->purchases = purchases;
  eventHub::emit(changed);
}
void GS2U_GetElementTrialUIRet(const msg::GS2U_GetElementTrialUIRet& reply) {
  // The reply replaces the whole list, so areas that it doesn't name are forgotten.
  state->areas.clear();
  for (const auto& area : reply.m_area_list) state->areas[{area.m_map_data_id, area.m_area_id}] = area;
  setRage(reply.m_buy_curse, reply.m_used_curse, reply.m_day_buy_times);
}
void GS2U_ElementTrialCurseSync(const msg::GS2U_ElementTrialCurseSync& news) {
  setRage(news.m_buy_curse, news.m_used_curse, news.m_day_buy_times);
}
void GS2U_ElementTrialBuyCurseRet(const msg::GS2U_ElementTrialBuyCurseRet& reply) {
  // A refusal leaves the rage as it was. The request below goes out in either case.
  if (!refused(reply.m_err_code)) setRage(reply.m_buy_curse, reply.m_used_curse, reply.m_day_buy_times);
  send(msg::U2GS_getDemonsRedPoint{});
}

void GS2U_ElementTrialAreaSync(const msg::GS2U_ElementTrialAreaSync& news) {
  *here = news.m_area;
  // Stored in both places, so that trialArea() and trialAreaOfNow() tell the same about this area.
  state->areas[{news.m_area.m_map_data_id, news.m_area.m_area_id}] = news.m_area;
  eventHub::emit(changed);
}
void GS2U_ElementTrialScoreDrop(const msg::GS2U_ElementTrialScoreDrop& news) {
  // Without a known area there is neither a totem nor a base to compare with, so nothing is shown.
  if (!here->has_value()) return;
  const msg::TrialArea& area = here->value();
  const auto row = ElementTrialData.Get(key(area.m_map_data_id, area.m_area_id));
  // The bonus is named only if the area has a totem and the points exceed the area's base. With a
  // base of 200, a drop of 200 gets the plain text and one of 260 the text with the percentage.
  const bool withBonus = hasTotem(area) && row && row->RankBase < news.m_score;
  ScriptCallHost::ShowLocalInfoText(
      withBonus ? phrase("YuanSuShiLianText035", news.m_score, percentOf(area.m_character))
                : phrase("YuanSuShiLianText036", news.m_score));
}
void GS2U_ElementTrialSettle(const msg::GS2U_ElementTrialSettle& end) {
  state->score = end.m_total_score;
  eventHub::emit(changed);
}

const Handlers handlers{GS2U_GetElementTrialUIRet, GS2U_ElementTrialCurseSync, GS2U_ElementTrialBuyCurseRet,
                        GS2U_ElementTrialAreaSync, GS2U_ElementTrialScoreDrop, GS2U_ElementTrialSettle};
const MapRule maps{{.ais = {MapAi::elementTrial}, .entered = [](int64_t) { ElementTrialFightPanel.Open(); }}};

}  // namespace

// Rage

Rage rage() { return {state->used, state->bought + rageRule().value_or(RageRule()).free, state->purchases}; }
bool isTrialRed() { return trialGate.isOpen() && rage().left() > 0; }

bool sellsRage() { return bool(rageRule()); }
void buyRage(const WayBack& way) {
  const auto rule = rageRule();
  if (!rule) return;
  const bool isAllBought = rage().purchases >= VipManager::valueOf(rule->vipFunction);
  // Being full is told only to players who may still buy. The others go on to the notice below,
  // which gets the VIP function and today's purchases.
  if (!isAllBought && !hasRoomForRage(*rule, 1)) return say("ElementTrialPage_Full");
  // Holds its own copy of the rule, since it may be called after buyRage has returned. The room is
  // tested again because the test above was for a single purchase, and the player may choose more.
  auto buy = [rule = *rule](int64_t times) {
    if (hasRoomForRage(rule, times)) send(msg::U2GS_ElementTrialBuyCurse{times});
    else say("ElementTrialPage_Full");
  };
  CommonNotice::openBuyCountOrVip(
      rule->vipFunction, [] { return rage().purchases; },
      ScriptCallHost::GetGlobalSetupParam("ElementTrialTimesConsum"), {}, buy, way);
}

// Its maps

void askTrial(Awaited how) { send(msg::U2GS_GetElementTrialUI{}, how); }
void enterTrial(int64_t mapId) {
  if (DungeonManager::canEnterMapOrSays(mapId)) send(msg::U2GS_EnterElementTrial{mapId});
}

LookupResult<msg::TrialArea> trialArea(int64_t mapId, int64_t area) {
  return lookUp(state->areas, {mapId, area});
}
// Empty until the server has sent an area for the map that the player is on.
LookupResult<msg::TrialArea> trialAreaOfNow() { return here->has_value() ? &here->value() : nullptr; }

bool hasTotem(const msg::TrialArea& area) { return area.m_state == 1; }
// The totem's bonus in a colour that depends on its id. Ids other than 1 to 5 give an empty text.
std::string totemText(int64_t totem) {
  const std::string text = percentOf(totem);
  switch (totem) {
    case 1: return Markup::inWhite(text);
    case 2: return Markup::inGreen(text);
    case 3: return Markup::inBlue(text);
    case 4: return Markup::inPurple(text);
    case 5: return Markup::inOrange(text);
    default: return {};
  }
}
int64_t totemPoints(const ElementTrialRow& area, int64_t totem) {
  // Multiplies before dividing, as whole numbers would lose the bonus otherwise: a base of 250
  // with a bonus of 3000 gives 750000 / 10000 = 75, whereas 3000 / 10000 alone is already 0.
  // Fractions are dropped.
  return area.RankBase * bonusOf(totem) / whole;
}
// The last refresh plus the setup's period: a refresh at 5000 with a period of 600 gives 5600. It
// is 0 while the first area is unknown or the setup has no period.
double nextTotemsAt() {
  constexpr int64_t firstMap = 2620001, firstArea = 1;  // all areas change with this one
  const auto& period = ScriptCallHost::GetGlobalSetupTextParam2("ElementTrial_tuteng");
  const auto area = trialArea(firstMap, firstArea);
  if (!area || period.empty() || period[0].empty()) return 0;
  return double(area->m_refresh_time + period[0][0]);
}

void tellTrialScore() {
  if (const auto score = state->score)
    CommonNotice::confirm(
        {.title = phrase("YuanSuShiLianText029"),
         .content = phrase("YuanSuShiLianText030", *score),
         .buttons = {{phrase("SURE"), [] { state->score.reset(); }, "Atlas00/H00_btn_da01"}},
         .news = {{"trial score"}}});
}

}  // namespace BossHuntManager
}  // namespace layer
