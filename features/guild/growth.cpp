/*
 * Turns the server's replies about gifts, sciences and buildings into state, and works out from
 * that state and the config tables what the player may do next and which red dots show. Replies
 * arrive through the handlers gathered in growing, which update guild or ask the server for fresh
 * data. The queries below them combine membership(), guildRecord() and table rows found by key(id,
 * level). Rows of sciences are cached in current, so whatever changes guild->sciences has to clear
 * isKnown before it emits redPoints.
 */
#include "config/columns.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "features/guild/GuildManagerPrivate.h"
#include "features/guild/help/SOSManager.h"
#include "host/SFXManager.h"
#include "host/Screens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/gains/GotItems.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/player/VipManager.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

// Gifts to the guild's god, its buildings, and the sciences that its members learn.
namespace GuildManager {
namespace {

// ---- gifts and boxes ----

int64_t giftsGiven(int64_t id) {  // today
  // Gift ids are consecutive, so the id less firstGift is the index into giftsToday. An id outside
  // that range gives 0 instead of a read past the array.
  return id >= firstGift && id < firstGift + std::ssize(giftsToday) ? giftsToday[id - firstGift]() : 0;
}
bool opens(int64_t functionId) { return PlayerInfo::isInGuild() && !GuideManager::isLocked(functionId); }
bool anyBoxWaits() { return std::ranges::any_of(GuildSacrificeData.rows(), canTakeBox); }

List<ItemCellData> rewards(const GuildSacrificeRow& row, int64_t times = 1) {
  List<ItemCellData> goods;
  addGoods(goods, row.ItemReward, times);
  addGoods(goods, row.CurrencyReward, times);
  return goods;
}

void GS2U_FeteGodResult(const msg::GS2U_FeteGodResult& reply) {
  if (refused(reply.m_result)) return;
  guild->gaveToGod = true;
  // If the player's post has no row there is no limit to compare with, and isFull stays false.
  // With a PresLimit of 100 it is true from 100 coins on, and help coins are then left out of the
  // flying items.
  auto limits = GuildHelpPresData.Get(ownPost());
  const bool isFull = limits && limits->PresLimit <= helpCoinsToday();
  if (isFull) say("ZhanMengSOS_Text48");
  if (auto row = GuildSacrificeData.Get(reply.m_feteID); row && row->SacriType == gift) {
    auto goods = rewards(*row, std::max<int64_t>(reply.m_sucTimes, 1));
    if (isFull)
      erase_if(goods, [](const ItemCellData& cell) { return cell.m_itemId == SOSManager::coinItem; });
    CommonUI::FlyingItemsPanel.Open({.items = goods});
  }
  send(msg::U2GS_GetMyGuildInfo{});
  eventHub::emit(redPoints);
  SFXManager::Play2DSound("*yangchengshengji");
}
void GS2U_getFeteGodAwardResult(const msg::GS2U_getFeteGodAwardResult& reply) {
  refused(reply.m_result);  // the screen that asked shows the gains
}

// ---- sciences ----

// The row of each science at the player's level. Kept until a level changes, as red dots ask often.
struct Current {
  List<int64_t> ids;
  // Pointers to rows of the table. A science whose level has no row is left out, so positions here
  // needn't match those in ids.
  List<const GuildscienceRow*> rows;
  bool isKnown = false;
};
AccountState<Current> current;

const List<const GuildscienceRow*>& currentRows() {
  // The exchange marks the rows as known and tells whether they already were, so the list is
  // rebuilt by the first call after a level changed and merely returned by later ones.
  if (!std::exchange(current->isKnown, true)) {
    current->rows.clear();
    for (int64_t id : sciences())
      if (auto row = GuildscienceData.Get(key(id, scienceLevel(id)))) current->rows.push_back(&*row);
  }
  return current->rows;
}

// What learning a science takes, and how much of it the player has.
struct Means {
  int64_t level = PlayerInfo::myLevel(), most = highestScienceLevel(),
          contribution = PlayerInfo::amountOf(GuildManager::contribution);
  // The row is that of the present level, so both comparisons of Level are strict: with most at
  // 10, a science at 9 can rise and one at 10 can't. Needs[1] is the amount of contribution; a row
  // whose Needs has fewer than two entries counts as not learnable.
  bool suffice(const GuildscienceRow& row) const {
    return row.LockLv <= level && row.Level < row.MaxLv && row.Level < most && row.Needs.size() > 1 &&
           row.Needs[1] <= contribution;
  }
};

void GS2U_sendGuildScience(const msg::GS2U_sendGuildScience& news) {
  guild->sciences.clear();
  for (const auto& science : news.m_science_list) guild->sciences[science.m_id] = science.m_level;
  // Has to come before redPoints, or a listener that asks during the event would get the rows of
  // the old levels.
  current->isKnown = false;
  eventHub::emit(redPoints);
}
void GS2U_GuildScienceLevelUpResult(const msg::GS2U_GuildScienceLevelUpResult& reply) {
  if (!succeeded(reply.m_result, {}, "*yangchengshengji")) return;
  guild->sciences[reply.m_id] = reply.m_level;
  current->isKnown = false;
  eventHub::emit(redPoints);
}
void GS2U_GuildBuildingLevelUpResult(const msg::GS2U_GuildBuildingLevelUpResult& reply) {
  if (succeeded(reply.m_result, {}, "*yangchengshengji")) askForGuild();
}

}  // namespace

const Handlers growing{
    GS2U_FeteGodResult, GS2U_getFeteGodAwardResult, GS2U_sendGuildScience, GS2U_GuildScienceLevelUpResult,
    GS2U_GuildBuildingLevelUpResult};

// ---- buildings ----

int64_t buildingLevel(int64_t building) {
  if (!PlayerInfo::isInGuild() || !membership().info) return 0;
  for (const auto& entry : membership().info->m_stBase.m_building_list)
    if (entry.m_buildingID == building) return entry.m_level;
  return 0;
}
int64_t buildingBonus(int64_t building, int64_t attribute) {
  return buildingBonus(building, attribute, buildingLevel(building));
}
int64_t buildingBonus(int64_t building, int64_t attribute, int64_t level) {
  // AttrAdd is read as pairs of attribute and value, and the first pair that matches counts. A
  // level without a row yields no pairs and so a bonus of 0.
  for (const auto& [raised, value] : rowsOf<2>(GuildBuildingData.Get(key(building, level)).orEmpty().AttrAdd))
    if (raised == attribute) return value;
  return 0;
}
int64_t rewardBonus() { return buildingBonus(treasury, addedRewards); }

Raise nextLevel(int64_t building) {
  const int64_t level = buildingLevel(building);
  auto now = GuildBuildingData.Get(key(building, level)),
       next = GuildBuildingData.Get(key(building, level + 1));
  if (!now || !next) return {};
  // Both limits come from the row of the next level. If its HallLv is 5 and the guild is at level
  // 4, a building other than the hall is barred; the hall itself is held back by funds alone. When
  // both are lacking, the reason given is the hall.
  const bool needsHall = building != hall && guildLevel() < next->HallLv,
             needsFunds = funds() < next->NeedItem;
  return {
      .level = level,
      .most = now->LevelMax,
      .allowed = !needsHall && !needsFunds,
      .why = needsHall    ? phrase("Guild_NeedsHall", next->HallLv)
             : needsFunds ? phrase("Guild_NeedsFunds", next->NeedItem)
                          : ""};
}
bool isBuildingRed(int64_t building) {
  return isOfficer() && !hasLookedAt(aBuilding + building) && nextLevel(building).can();
}
bool buildingsAreRed() {
  if (!isOfficer()) return false;
  for (int64_t building = hall; building <= lastBuilding; ++building)
    if (isBuildingRed(building)) return true;
  return false;
}

// ---- sciences ----

const List<int64_t>& sciences() {
  auto& ids = current->ids;
  // The table is keyed by science and level, so an id can come up repeatedly. The first row of a
  // science sets its place in the list, which is kept when levels change, as the ids don't depend
  // on them.
  if (ids.empty())
    for (const auto& row : GuildscienceData.rows())
      if (!contains(ids, row.ID)) ids.push_back(row.ID);
  return ids;
}
int64_t scienceLevel(int64_t science) { return valueAt(guild->sciences, science, 1); }
int64_t sumOfScienceLevels() {
  // Adds up just the entries in the map; a science missing there adds nothing here, though
  // scienceLevel() falls back to 1 for it.
  int64_t sum = 0;
  if (PlayerInfo::isInGuild())
    for (auto [id, level] : guild->sciences) sum += level;
  return sum;
}
int64_t highestScienceLevel() {
  return GetGlobalSetupParam("GuildBaseTech") + buildingBonus(academy, scienceLevels);
}

bool isScienceRed(int64_t science) {
  auto row = GuildscienceData.Get(key(science, scienceLevel(science)));
  return row && Means().suffice(*row);
}
bool sciencesAreRed() {
  if (!opens(ofSciences) || !guildRecord()) return false;
  return std::ranges::any_of(currentRows(), [means = Means()](auto row) { return means.suffice(*row); });
}

// ---- gifts and boxes ----

Cost sacrificeCost(const GuildSacrificeRow& row) {
  const auto& need = row.NeedNumber.empty() ? row.NeedItem : row.NeedNumber;
  if (!need.empty()) return flatCost(need);
  Cost nothing;  // a row without a price: one of no item
  // For a box, canTakeBox() compares this count with the guild's m_feteValue, so a box without a
  // price waits from a value of 1 on.
  nothing.count = 1;
  return nothing;
}
int64_t giftsLeft(int64_t id) {
  const auto& counts = ScriptCallHost::GetGlobalSetupTextParam2("GuildBaseSacrifice");
  const int64_t most = (counts.empty() ? 0 : counts[0][id - firstGift]) + furtherGifts(id);
  // With 2 gifts allowed and 3 given the difference is -1, and the result is 0.
  return std::max<int64_t>(most - giftsGiven(id), 0);  // in another guild they may have given more
}
int64_t vipForGift(int64_t id) {
  return id == firstGift ? 0 : GetGlobalSetupParam(str("GuildSacrifice", id - firstGift + 1, "_VIP"));
}
bool hasTakenBox(int64_t id) {
  return membership().info && std::ranges::any_of(membership().info->m_feteList, [id](const auto& taken) {
           return taken.m_feteID == id;
         });
}
bool canTakeBox(const GuildSacrificeRow& row) {
  return row.SacriType == box && sacrificeCost(row).count <= guildRecord().orEmpty().m_feteValue &&
         !hasTakenBox(row.ID);
}
void receiveBoxes(const List<int64_t>& boxes) {
  List<ItemCellData> goods;
  for (int64_t id : boxes) {
    // Marked as taken here so that hasTakenBox() already knows it when redPoints is emitted below.
    // This happens before the row is looked up, so a box that the table doesn't know is marked
    // too.
    if (membership().info) membership().info->m_feteList.push_back({id});
    auto row = GuildSacrificeData.Get(id);
    if (!row) {
      printWarning(str("no box ", id, " of the guild's god"));
      continue;
    }
    addGoods(goods, row->ItemReward);
    addGoods(goods, row->CurrencyReward);
  }
  // While the assistant works, the gains show on a screen that closes by itself.
  if (ScriptCallHost::UIIsOpenByName("AiFridayLogicA")) CommonUI::FlyingItemsPanel.Open({.items = goods});
  else CommonNotice::showGained(goods);
  eventHub::emit(redPoints);
}

bool giftsAreOpen() { return opens(ofGifts); }
bool giftsAreRed() {
  const bool gave = std::ranges::any_of(giftsToday, [](const ServerValue& gifts) { return gifts() != 0; });
  return !hasLookedAt(theGifts) && !gave && giftsAreOpen();
}
bool boxesAreRed() { return giftsAreOpen() && guildRecord() && anyBoxWaits(); }
const StrengthHint hint{{.group = 16, .functionId = ofGifts, .causes = {{36, boxesAreRed}}}};
bool remindsOfGifts() {
  // Players are reminded until they have given two gifts today. Whoever hasn't given any since the login is
  // also reminded of boxes that wait, and of further gifts if their VIP level allows more kinds.
  constexpr int64_t forAll = 2, forSecondVip = 6, forThirdVip = 14;
  const int64_t done = sacrificesToday(), vip = VipManager::levelInForce();
  if (done < forAll) return true;
  if (guild->gaveToGod || !guildRecord()) return false;
  // After 7 gifts, a VIP level high enough for the third kind still brings the reminder, as 7 is
  // below 14. One that suffices for the second kind alone doesn't, as 7 isn't below 6, unless a
  // box waits.
  return (vip >= vipForGift(firstGift + 1) && done < forSecondVip) ||
         (vip >= vipForGift(firstGift + 2) && done < forThirdVip) || anyBoxWaits();
}

}  // namespace GuildManager
}  // namespace layer
