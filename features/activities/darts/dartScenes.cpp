/*
 * Derives from the server's rules in event() and the player's record in standing() what each scene
 * offers at the moment. sceneStateAt() brings it together: an invitation comes first, then a
 * missing level, then progress(), then the price from nextThrow(), and the first that applies
 * decides the button and the texts. Nothing is stored here, so the results are as fresh as those
 * two sources.
 */
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/activities/darts/DartManager.h"
#include "host/Texts.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

// The scenes, their levels, and what the player can do there.
namespace layer::DartManager {

using ScriptCallHost::phrase;

// The number is appended to the key: scene 3 reads FeiBiao_text13.
std::string sceneName(int64_t scene) { return phrase(str("FeiBiao_text1", scene)); }
std::string ringKey(int64_t scene) { return str("DartRing", scene); }

// A record at level 0 counts as none.
LookupResult<msg::DartsPlayed> playedOn(int64_t scene) {
  auto played = lookUp(standing().m_match_list, scene, &msg::DartsPlayed::m_type);
  return played && played->m_level > 0 ? played : nullptr;
}
LookupResult<msg::DartsInvitation> invitationTo(int64_t scene) {
  const msg::DartsInvitation* highest = nullptr;
  for (const auto& invitation : standing().m_invite_list)
    if (invitation.m_type == scene && (!highest || invitation.m_level > highest->m_level))
      highest = &invitation;
  return highest;
}
const msg::DartsScene& rulesOf(int64_t scene) {
  return LookupResult(lookUp(event().m_match_list, scene, &msg::DartsScene::m_type)).orEmpty();
}
LookupResult<msg::DartsGoal> goalAt(int64_t scene, int64_t level) {
  return lookUp(rulesOf(scene).m_activation_list, level, &msg::DartsGoal::m_level);
}

List<int64_t> ringWorths(int64_t scene) {
  // A scene without a level shows the rings of level 1.
  const int64_t level = std::max<int64_t>(playedOn(scene).orEmpty().m_level, 1);
  const auto rings = lookUp(rulesOf(scene).m_link_list, level, &msg::DartsRings::m_level);
  if (!rings) return {};
  // Bound by position, so the order of the members of msg::DartsRings matters. A least of 1, a
  // step of 2 and a most of 10 give 1, 3, 5, 7, 10; the last ring doesn't follow the step.
  const auto& [ofLevel, least, step, most] = *rings;
  return {least, least + step, least + 2 * step, least + 3 * step, most};
}

std::string whatItNeeds(int64_t scene, int64_t level) {
  const auto goal = goalAt(scene, level);
  if (!goal) return {};
  enum Kind : int64_t { playerLevel = 1, vip, spent, recharged };
  // A type outside 1 to 3 counts as recharged (4).
  const int64_t kind = playerLevel <= goal->m_type && goal->m_type <= spent ? goal->m_type : recharged;
  // Tells the goal itself, not the difference, and does so even if the player already meets it.
  if (level == 1 && kind <= vip) return phrase(str("FeiBiao_text", 27 + kind), goal->m_param);
  const int64_t has = kind == playerLevel ? PlayerInfo::myLevel()
                      : kind == vip       ? PlayerInfo::me().vip
                      : kind == spent     ? standing().m_spent_gold
                                          : standing().m_recharge;
  // For level 3 with a goal of 500 spent and 320 reached, 180 are lacking, told by FeiBiao_text24
  // (21 + 3).
  const int64_t lacks = goal->m_param - has;
  if (lacks <= 0) return {};
  return level == 1 ? phrase(str("FeiBiao_text", 27 + kind), lacks)
                    : phrase(str("FeiBiao_text", 21 + kind), lacks, level);
}

Throw nextThrow(int64_t scene) {
  enum Kind : int64_t { money = 1, darts };
  const auto& costs = rulesOf(scene).m_consume_list;
  const int64_t held = playedOn(scene).orEmpty().m_times;
  // The default says tooFewDarts, so a scene without costs offers no throw. The lines below need
  // at least one entry.
  if (costs.empty()) return {};
  const bool lacksDarts = costs[0].m_type == darts && held < costs[0].m_param1;
  // The second cost steps in only when the first asks for more darts than are held. With costs of
  // 1 dart or 50 of a currency, 3 darts held mean 1 dart, and none held mean the 50.
  const auto& cost = lacksDarts && costs.size() > 1 ? costs[1] : costs[0];
  if (cost.m_type == money) return {Throw::money, CurrencyType::asItem(cost.m_param1), cost.m_param2};
  return {cost.m_param1 <= held ? Throw::darts : Throw::tooFewDarts, 0, cost.m_param1};
}

namespace {

enum Progress { playing, full, complete };  // full: this level's best ring is hit, and a higher level is left
// At level 2 with a best ring of 10 and a maximum of 10, the result is full if the rules list a
// level 3, otherwise complete. The order of the list doesn't matter.
Progress progress(int64_t scene) {
  const auto& played = playedOn(scene).orEmpty();
  Progress progress = complete;
  for (const auto& rings : rulesOf(scene).m_link_list) {
    if (rings.m_level == played.m_level && rings.m_max_ring > played.m_ring) return playing;
    if (rings.m_level > played.m_level) progress = full;
  }
  return progress;
}

std::string howToGetDarts(int64_t scene) {
  enum Kind : int64_t { spending = 2, recharging };
  for (const auto& way : rulesOf(scene).m_obtain_list) {
    // A stretch of 0 would make the remainder below divide by zero.
    if (way.m_param1 <= 0 || (way.m_type != spending && way.m_type != recharging)) continue;
    const int64_t done = way.m_type == spending ? standing().m_spent_gold : standing().m_recharge;
    // With darts for every 100 and 250 done, 100 - 50 = 50 are still to go. At exactly 200 it is a
    // whole 100 again.
    return phrase(str("FeiBiao_text", 30 + way.m_type), way.m_param1 - done % way.m_param1, way.m_param2);
  }
  return {};
}

}  // namespace

SceneState sceneStateAt(int64_t scene) {
  // Goes before everything else, so an open invitation has to be accepted before the next throw,
  // even if the present level still has rings to hit.
  if (const auto invited = invitationTo(scene))
    return {
        .button = SceneState::accept,
        .level = invited->m_level,
        .invitation = phrase("FeiBiao_text26", sceneName(scene), invited->m_level)};
  const auto played = playedOn(scene);
  if (!played)
    return {
        .button = SceneState::go,
        .invitation = phrase("FeiBiao_text27", sceneName(scene)),
        .status = whatItNeeds(scene, 1)};
  const int64_t level = played->m_level;
  switch (progress(scene)) {
    case complete: return {.level = level, .status = phrase("FeiBiao_text50")};
    case full: return {.button = SceneState::go, .level = level, .status = whatItNeeds(scene, level + 1)};
    case playing: break;
  }
  const Throw next = nextThrow(scene);
  // Reached when no other cost could replace the missing darts.
  if (next.kind == Throw::tooFewDarts)
    return {.button = SceneState::go, .level = level, .status = howToGetDarts(scene)};
  return {.button = SceneState::fling, .level = level, .next = next};
}

}  // namespace layer::DartManager
