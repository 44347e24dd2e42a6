/*
 * Plays the servers' part in two offers: rewards for a character's first days, and making up for
 * what was left undone. serveFirstDays() notes victories, level and claims, and sends the whole
 * state again whenever one of them brings news. countMissed() lists what was missed since its
 * previous call, and serveMissed() sells from the list sent last, so it relies on countMissed() or
 * the servers' answers for its entries.
 */
#include "app/PlayerProgress.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManager.h"
#include "host/Clock.h"
#include "schema/SevenDayRewardManager.h"
#include "schema/TaskManager.h"
#include "shared/dungeons/entryLevel.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer {

// In their first seven days new characters are rewarded for victories and levels. On the eighth they can
// still take what is left.
bool PlayerProgress::serveFirstDays() {
  constexpr int64_t function = 66, group = 1, gifts = 3, days = 8;
  if (GuideManager::isLocked(function)) return false;
  auto& mine = progressByPlayer_[player_].firstDays;
  const int64_t won = servers_.victories().size(), level = PlayerInfo::me().level;
  bool isNews = std::exchange(mine.victories, won) != won;
  // With |= the right side runs even if victories were news already. A short-circuiting || would
  // leave the old level stored and cause a second message at the next call.
  isNews |= std::exchange(mine.level, level) != level || !mine.begin;
  if (!mine.begin)
    mine.begin =
        PlayerInfo::record().createTime ? PlayerInfo::record().createTime : math::floor(Clock::Now());
  // Differences of 0 to 7 days still count, which makes eight days in all.
  if (timer::daysBetween(double(mine.begin), Clock::Now()) >= days) return false;
  for (const auto request : {"U2GS_SevenTaskAwardReq", "U2GS_SevenGiftBuyReq"})
    if (const auto claim = servers_.takeRequest(request)) {
      const EditableRecord entry(*claim);
      auto part = [&](std::string_view name) { return entry.number(name); };
      // Builds the same key as row.Index, by which the loop below finds taken rows: group 1, day
      // 3, page 2 and id 4 give "1_3_2_4".
      mine.taken.emplace(str(part("m_group"), "_", part("m_day"), "_", part("m_page"), "_", part("m_id")));
      isNews = true;
    }
  if (const auto claim = servers_.takeRequest("U2GS_SevenPtAwardReq")) {
    mine.stages.insert(EditableRecord(*claim).number("m_id"));
    isNews = true;
  }
  if (!isNews) return false;

  msg::GS2U_SevenGiftInfoSync all{.m_group = group, .m_create_time = mine.begin};
  for (const auto& row : RewardSevenNewData.rows()) {
    if (row.Team != group || row.Param.empty() || row.Param[0].size() < 2) continue;
    const bool isGift = row.Paging == gifts, isTaken = mine.taken.contains(row.Index);
    constexpr int64_t ofLevel = 2;
    const int64_t needs = row.Param[0][1], has = row.Param[0][0] == ofLevel ? level : won;
    if (isTaken) all.m_pt += row.AttaVal;
    // Progress stops at the goal: with 12 of 10 it is 10 and the last flag is true, with 4 of 10
    // it is 4 and false. Gifts show 0 or 1 for taken instead, and their last flag stays false.
    all.m_task_list.push_back(
        {row.Day, row.Paging, toWhole(split(row.Index, "_").back()), isGift ? isTaken : std::min(has, needs),
         isTaken, !isGift && has >= needs});
  }
  for (int64_t stage : mine.stages) all.m_award_list.push_back({group, stage});
  servers_.send(show(all.type.shape, &all));
  return true;
}

// What the player has left undone on one day they may make up for on the next, for money.

void PlayerProgress::countMissed() {
  // Ids of rows in Recovery; for dungeons also their maps.
  constexpr int64_t guildErrands = 11;
  constexpr std::pair<int64_t, int64_t> dungeons[] = {{12, 101101}, {13, 102101}};
  CharacterProgress& mine = progressByPlayer_[player_];
  const auto& won = servers_.victories();
  // Only victories since the previous call: with 5 counted before and 8 now, the last three. The
  // list must not shrink between calls, as subspan() needs an offset within it.
  const auto today =
      std::span(won.begin(), won.end()).subspan(static_cast<size_t>(mine.victoriesBeforeToday));
  mine.victoriesBeforeToday = won.size();
  msg::GS2U_ResourseFindBackData missed;
  // The current guild task isn't done yet, hence the - 1: with 10 rows and guildSchedule 4, three
  // are done and 7 missed. max() keeps a schedule of 0 from giving 11.
  if (PlayerInfo::me().guildID)
    missed.m_resList.push_back(
        {.m_resID = guildErrands,
         .m_count_nor =
             GuildTaskNewData.rows().size() - std::max<int64_t>(headless::tasks().guildSchedule - 1, 0)});
  // A dungeon counts as missed once if the player's level lets them in and its map isn't among
  // today's victories.
  for (const auto& [id, map] : dungeons)
    if (entryLevel(DungeonBaseNewData.Get(map).orEmpty()) <= PlayerInfo::me().level && !contains(today, map))
      missed.m_resList.push_back({.m_resID = id, .m_count_nor = 1});
  servers_.send(show(missed.type.shape, &missed));
}

bool PlayerProgress::serveMissed() {
  using namespace RetrieveResourcesManager;
  const auto claim = servers_.takeRequest("U2GS_ResourseFindBack");
  if (!claim) return false;
  const EditableRecord asked(*claim);
  const int64_t count = asked.number("m_count");
  auto left = servers_.latest<msg::GS2U_ResourseFindBackData>();
  for (auto& missed : left.m_resList) {
    if (missed.m_resID != asked.number("m_resID")) continue;
    const RetrievalCurrency kind = asked.number("m_findType") ? diamonds : coins;
    // If the charge fails, the entry keeps its count, yet the request is used up and the list is
    // still sent.
    if (!charge(allCosts(price(missed, kind, count)))) continue;
    reward(str(name(missed), ": made up for."), rewards(missed, kind, count));
    missed.m_count_nor -= count;
  }
  // Entries that are used up disappear: 3 missed less 2 stays as 1, 3 less 3 goes.
  erase_if(left.m_resList, [](const auto& missed) { return missed.m_count_nor <= 0; });
  servers_.send(show(left.type.shape, &left));
  return true;
}

}  // namespace layer
