/*
 * Reads the offered careers and their ways from CharacterSwitchData and turns a way into a Raise,
 * which says what it costs and what still forbids it. Activating and turning are only requests;
 * what is active is read from the player's record and RedPoint's list.
 */
#include "shared/careers/ActiveCareers.h"

#include "core/message.h"
#include "host/Texts.h"
#include "schema/ItemDisplay.h"
#include "schema/RedPoint.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/player/Me.h"

namespace layer {

using PlayerInfo::me;
using ScriptCallHost::phrase;

namespace ActiveCareers {

List<int64_t> offeredCareers() {
  List<int64_t> all;
  for (const auto& row : CharacterSwitchData.rows())
    if (row.Open) all.push_back(row.ID);
  return all;
}
bool isActive(int64_t career) { return career == me().career || contains(RedPoint::activeCareers(), career); }
std::string nameOf(int64_t career) { return phrase(str("ActiveCareerPanel_", career)); }

int64_t wayCount(int64_t career) { return CharacterSwitchData.Get(career).orEmpty().ActivationWay.size(); }
Raise activation(int64_t career, int64_t way) {
  // Activation is a raise from level 0 to 1, so an active career is already at its most.
  Raise next{.level = isActive(career), .most = 1};
  // This also covers a career without a row, whose wayCount is 0, so the lookup and the index way
  // - 1 below are valid.
  if (way < 1 || way > wayCount(career)) return next;
  const auto needs = RedPoint::activationWay(CharacterSwitchData.Get(career)->ActivationWay[way - 1]);
  // Costs are filled in before the conditions, so they are known even when the way is refused.
  next.costs = needs.costs;
  if (me().vip < needs.vip) next.why = phrase("ActiveCareerPanel_NeedsVip", needs.vip);
  else if (me().level < needs.level) next.why = phrase("UpCareerPanel_NeedsLevel", needs.level);
  else next.allowed = true;
  return next;
}

static bool isMine(const msg::GS2U_CareerInfoList& news) {  // the server also tells the list unasked
  const auto request = underWay<msg::U2GS_ActiveCareer>();
  return request && std::ranges::any_of(news.m_careerInfoList, [&](const auto& career) {
           return career.m_career == request->m_career;
         });
}
void activate(int64_t career, int64_t way) { send(msg::U2GS_ActiveCareer{career, way}, when<isMine>()); }
void turnTo(int64_t career) { send(msg::U2GS_CareerSwitch{career}); }

}  // namespace ActiveCareers
}  // namespace layer
