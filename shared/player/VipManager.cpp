/*
 * Decides which VIP level counts, the bought or the lent one, and reads from the tables what it
 * gives. ServerValueManager holds the levels and end times as told, PlayerInfo the levels in
 * force. secondUpdate(), reached by name through MODULE, brings the second in line with the first
 * and sends the events. Lookups choose a level, then read that level's column in the row of a
 * function.
 */
#include "shared/player/VipManager.h"

#include "core/Module.h"
#include "core/eventHub.h"
#include "core/str.h"
#include "core/timer.h"
#include "host/GuildCamp.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "schema/BuffShowManager.h"
#include "schema/VipManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace VipManager {
namespace {

using Row = vipFunRow;
// clang-format off
constexpr int64_t Row::* levelColumns[] = {
    &Row::VIP0, &Row::VIP1, &Row::VIP2, &Row::VIP3, &Row::VIP4, &Row::VIP5, &Row::VIP6, &Row::VIP7, &Row::VIP8,
    &Row::VIP9, &Row::VIP10, &Row::VIP11, &Row::VIP12, &Row::VIP13, &Row::VIP14, &Row::VIP15, &Row::VIP16,
    &Row::VIP17, &Row::VIP18, &Row::VIP19, &Row::VIP20};
// clang-format on
constexpr int64_t highestColumn = std::ssize(levelColumns) - 1;
int64_t usesAtLevel(const Row& row, int64_t level) {
  // Levels outside the columns take the nearest one: 25 reads VIP20, and -1 reads VIP0.
  return row.*levelColumns[std::clamp<int64_t>(level, 0, highestColumn)];
}

int64_t clampedLevel(int64_t level) { return std::clamp<int64_t>(level, 0, highestLevel()); }
int64_t boughtLevel() { return clampedLevel(PlayerInfo::me().vip); }  // 0 once it has run out
int64_t lentLevel() {
  // The end is checked here as well, so a lent level stops counting at once and not only when
  // secondUpdate() has set it to 0.
  bool lasts = double(ServerValueManager::info().lentVipExpireTime) > timer::time();
  return lasts ? clampedLevel(PlayerInfo::record().lentVip) : 0;
}

// The server may go on sending a lent level that has run out. The player learns of its end only once.
bool noteAsTold(int64_t end) {
  const std::string mark = str("LentVipRanOut", PlayerInfo::me().id);
  // The end time itself is stored, so a later loan with another end is told again.
  if (PlayerPrefs::GetInt(mark) == end) return false;
  PlayerPrefs::SetInt(mark, end);
  return true;
}

// Ends levels that have run out. The player learns of the end of a lent one only if it was the higher one. If
// the device's clock was wrong until the server told the time, a level may have ended too early: it then
// counts again.
void secondUpdate() {
  enum Kind : int64_t { ofBought = 1, ofLent };  // what the event hands over
  struct Vip {
    Kind kind;
    int64_t level, end, inForce;
    void (*set)(int64_t level);
  };
  const auto& info = ServerValueManager::info();
  // The bought level comes first on purpose: if both end in the same pass, boughtLevel() is
  // already 0 when the lent one is compared, so its end is told too.
  const Vip all[] = {
      {ofBought, info.boughtVipLevel, info.vipExpireTime, PlayerInfo::me().vip, PlayerInfo::setVip},
      {ofLent, info.lentVipLevel, info.lentVipExpireTime, PlayerInfo::record().lentVip,
       PlayerInfo::setLentVip}};
  for (const Vip& vip : all) {
    const bool isForGood = vip.kind == ofBought && vip.end == 1, wasInForce = vip.inForce > 0;
    const bool isOver = !isForGood && double(vip.end) < timer::time();
    // Two cases go on: a level that is over but still in force, which is ended, and one that still
    // lasts but is not in force, which is set again if it is above 0. An end of 0 or less means
    // that there is nothing to handle.
    if (vip.end <= 0 || isOver != wasInForce || (!isOver && vip.level <= 0)) continue;
    // noteAsTold() stands last because it writes its mark: the end of a lent level that was not
    // the higher one leaves none. The event goes out before the level is set, so listeners can
    // still read the old one.
    if (isOver && (vip.kind == ofBought || (vip.inForce > boughtLevel() && noteAsTold(vip.end))))
      eventHub::emit(runsOut, true);
    vip.set(isOver ? 0 : vip.level);
    eventHub::emit(ServerValueManager::vipChanged, int64_t{vip.kind});
  }
}

}  // namespace

int64_t storedLevel() { return ServerValueManager::info().boughtVipLevel; }
InForce vipInForce() {
  const int64_t lasting = boughtLevel(), meanwhile = lentLevel();
  // On a tie the bought level wins, so a loan is named only when it gives a higher level.
  if (meanwhile > lasting) return {meanwhile, InForce::lent};
  return lasting ? InForce{lasting, InForce::bought} : InForce();
}
int64_t levelInForce() { return vipInForce().level; }
int64_t highestLevel() {
  const auto& levels = vipLevelNewData.keys();
  // The table may list levels beyond the columns; the limit keeps the result a valid position in
  // levelColumns.
  return levels.empty() ? 0 : std::clamp<int64_t>(std::ranges::max(levels), 0, highestColumn);
}

static int64_t levelFor(int64_t functionId) {
  const auto row = vipFunData.Get(functionId);
  // Only functions with tempVIP profit from a lent level. An unknown function counts as level 0.
  return !row ? 0 : row->tempVIP ? levelInForce() : boughtLevel();
}
int64_t valueOf(int64_t functionId) { return valueOf(functionId, levelFor(functionId)); }
int64_t valueOf(int64_t functionId, int64_t vipLevel) {
  return usesAtLevel(vipFunData.Get(functionId).orEmpty(), vipLevel);
}
int64_t usesAtStoredLevel(int64_t functionId) {
  // Unlike valueOf(), this starts from the bought level as the server told it, whether or not it
  // is in force.
  const Row& row = vipFunData.Get(functionId).orEmpty();
  return usesAtLevel(row, row.tempVIP ? std::max(storedLevel(), lentLevel()) : storedLevel());
}
std::optional<NextVip> nextBetterLevel(int64_t functionId) {
  auto row = vipFunData.Get(functionId);
  if (!row) return {};
  auto gives = [functionId](int64_t value) {
    constexpr int64_t buffForDungeons = 3016;
    // For this function the column holds the id of a buff, not an amount, so the buff's first
    // parameter is compared instead; without one it counts as 0.
    if (functionId != buffForDungeons) return value;
    auto buff = BuffBaseData.Get(value);
    return buff && !buff->Desc_Para.empty() ? buff->Desc_Para[0] : 0;
  };
  const int64_t now = gives(valueOf(functionId)), last = std::min(row->Count, highestLevel());
  // Levels that give no more are passed over: with 2, 2 and 6 at levels 3, 4 and 5, a player at
  // level 3 gets {5, 6}. The search ends at the row's Count or the highest level, whichever is
  // lower, and an empty result means that nothing better follows.
  for (int64_t level = levelFor(functionId); level <= last; ++level)
    if (int64_t then = gives(usesAtLevel(*row, level)); then > now) return NextVip{level, then};
  return {};
}

std::pair<int64_t, int64_t> expBonus(int64_t kind, std::optional<int64_t> level) {
  constexpr int64_t attributes[] = {304, 303, 307};
  const auto& functions = ScriptCallHost::GetGlobalSetupTextParam2("VIPBuff");
  // Kinds 1, 2 and 3 pick 304, 303 and 307; another kind gives attribute 0.
  const int64_t attribute = kind >= 1 && kind <= std::ssize(attributes) ? attributes[kind - 1] : 0;
  int64_t sum = 0;
  if (!functions.empty())
    for (int64_t function : functions[0])
      sum +=
          ScriptCallHost::GetBuffAttrPara(level ? valueOf(function, *level) : valueOf(function), attribute);
  return {sum, attribute};
}

namespace byName {

// What it gives, and at which level; 0 if the caller has named one.
static Value::Values GetVipFunData(int64_t functionId, std::optional<int64_t> vipLevel) {
  if (vipLevel) return {VipManager::valueOf(functionId, *vipLevel), 0};
  return {VipManager::valueOf(functionId), levelFor(functionId)};
}
static Value::Values GetCurrMaxVipLv() {  // -1: it is lent, 1: bought
  const auto [level, kind] = VipManager::vipInForce();
  return {level, int64_t{kind}};
}

}  // namespace byName
}  // namespace VipManager

MODULE(
    "manager/VipManager", VipManager, secondUpdate, knownAs("GetVipLv", levelInForce), byName::GetVipFunData,
    byName::GetCurrMaxVipLv)

}  // namespace layer
