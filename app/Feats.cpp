/*
 * Measures how far the player is with their feats, tells them of progress and of feats reached,
 * and pays out claims, all in the role of the servers. Each call of serveFeats() compares the
 * measured numbers with the goals in AttainmentsNewData. What was already told is kept for each
 * player in progressByPlayer_, so that only changes are sent. Victories for achievements follow,
 * and last comes a waiting claim, which alone makes the method return true.
 */
#include "app/PlayerProgress.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "features/achievements/CareerTitleManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/people/SocialManager.h"
#include "host/GameSceneManager.h"
#include "schema/LongTermGoalManager.h"
#include "schema/PlayerTitleManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"

namespace layer {
namespace {

int64_t companionsInBattle() {
  int64_t all = 0;
  for (auto kind : {WhatGrows::Pet, WhatGrows::Wing, WhatGrows::Mount})
    all += std::ranges::count_if(growthOf(kind).all(), &GrowthRecord::m_isBattle);
  return all;
}

// Counts worn pieces of at least this quality; empty places add nothing. Pieces of 3, 4 and 5 give
// 2 for a quality of 4.
int64_t wornPiecesOf(int64_t quality) {
  int64_t all = 0;
  for (int64_t place = 1; place <= EquipManager::positions; ++place)
    if (const auto piece = EquipManager::wornPiece(place)) all += piece->m_character >= quality;
  return all;
}

int64_t ornamentsOf(int64_t quality) {
  int64_t all = 0;
  for (int64_t place = 1; place <= OrnamentManager::places; ++place)
    if (const auto piece = OrnamentManager::ornamentWornAt(place)) all += piece->m_quality >= quality;
  return all;
}

// How far the player is, by the kind of feat: the first number in its Param. For all other kinds the answers
// in app/servers count.
constexpr int64_t placesKind = 188, dungeonsKind = 3;
// A feat's Param[0] holds the kind, the goal and sometimes a quality. {132, 6, 4} asks for six
// worn pieces of quality 4 or better: wornPiecesOf(4) is compared with 6.
constexpr std::pair<int64_t, int64_t (*)(int64_t quality)> measures[] = {
    {101, [](int64_t) { return PlayerInfo::me().level; }},
    {106, [](int64_t) { return companionsInBattle(); }},
    {132, wornPiecesOf},
    {150, ornamentsOf},
    {185, [](int64_t) { return SocialManager::allFriends().size(); }},
    {205, [](int64_t) { return CareerTitleManager::ownLevel(); }},
};

}  // namespace

// Tells the player which feats they have reached, and gives the rewards that they claim. A feat stays
// reached.
bool PlayerProgress::serveFeats() {
  CharacterProgress& mine = progressByPlayer_[player_];
  mine.places.insert(GameSceneManager::mapId());
  auto note = [&](int64_t feat, bool isTaken) {
    servers_.send(
        str("note(GS2U_sendAttainmentReachList(m_reachList [(m_id ", feat, ", m_isGet ", int64_t{isTaken},
            ")]))"));
  };
  for (const auto& feat : AttainmentsNewData.rows()) {
    // Without a second number there is no goal, and asks[1] below would read past the end.
    if (feat.Param.empty() || feat.Param[0].size() < 2 || mine.feats.contains(feat.ID)) continue;
    const auto& asks = feat.Param[0];
    const auto measure = std::ranges::find(measures, asks[0], [](const auto& entry) { return entry.first; });
    // placesKind has no entry in measures, because it counts mine.places, which a plain function
    // pointer can't capture.
    if (measure == std::end(measures) && asks[0] != placesKind) continue;
    const int64_t now =
        asks[0] == placesKind ? std::ssize(mine.places) : measure->second(asks.size() > 2 ? asks[2] : 0);
    // exchange() stores the new number and returns the old one, so equal numbers send nothing.
    if (std::exchange(mine.featProgress[feat.ID], now) != now)
      servers_.send(
          str("note(amend(GS2U_sendAttainmentProgress(m_progressList [(m_id ", feat.ID, ", m_progress ", now,
              ")])))"));
    if (now < asks[1]) continue;
    mine.feats.insert(feat.ID);
    // The servers' answers may already list this feat, perhaps as claimed. It is then only
    // remembered, since note() would send it with m_isGet 0.
    const auto reached = servers_.latest<msg::GS2U_sendAttainmentReachList>();
    if (std::ranges::any_of(reached.m_reachList, [&](const auto& entry) { return entry.m_id == feat.ID; }))
      continue;
    note(feat.ID, false);
    servers_.send(str("GS2U_sendReachAttainment(m_id ", feat.ID, ")"));
  }
  const int64_t won = servers_.victories().size();
  // Every achievement gets the same total of victories, and only when that total has changed.
  if (std::exchange(mine.toldVictories, won) != won)
    for (const auto& achievement : AchievementData.rows())
      servers_.send(
          str("note(GS2U_SendAchievementTarget(m_achieveID ", achievement.ID, ", m_condition_list [(m_type ",
              dungeonsKind, ", m_curNum ", won, ")]))"));
  const auto claim = servers_.takeRequest("U2GS_getAttainmentReward");
  if (!claim) return false;
  List<ItemCellData> goods;
  // One claim may name several feats; their goods are gathered so that a single reward() hands
  // them all out.
  for (const Value& feat : EditableRecord(*claim).list("m_prize_list")) {
    note(feat.whole(), true);
    for (const auto& good : CommonUI::rewards(AttainmentsNewData.Get(feat.whole()).orEmpty().Award))
      goods.push_back(good);
  }
  servers_.send("GS2U_getAttainmentRewardRet()");
  reward("Well done!", goods);
  return true;
}

}  // namespace layer
