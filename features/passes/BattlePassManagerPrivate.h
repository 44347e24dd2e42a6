#pragma once
#include <optional>
#include <string>

#include "config/Table.h"
#include "features/passes/BattlePassManager.h"
#include "schema/BattlePassManager.h"
#include "schema/PromotionCenterManager.h"
#include "screens/Page.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"
#include "shared/growth/Growth/Cost.h"

// The rules of the battle pass, for its own sources.
namespace layer::BattlePassManager {

LookupResult<msg::ActivityBaseRecord> season();  // nothing: there is none, or it has no levels
// The season, for whoever wants to buy something of it; nothing once it is over, and the player reads that.
LookupResult<msg::ActivityBaseRecord> seasonOnSaleOrSays();
const msg::GloryBadge& badge();           // what the season offers
const msg::PlayerGloryBadge& progress();  // how far the player is; level 1 until the server has told

// ---- levels ----

using Progress = msg::PlayerGloryBadge;
int64_t lastLevel();
LookupResult<msg::BadgeLevel> level(int64_t number);
int64_t expOf(int64_t number);  // how much experience leads from this level to the next
struct Experience {
  int64_t has = 0, needs = 0;
};
Experience experience(const Progress& from = progress());  // within the current level

// Players can buy levels: they pay for the experience that is missing.
int64_t levelsForSale(const Progress& from);  // how many a player who is there can buy at once
struct ExpPrice {
  int64_t exp = 0;  // experience is sold in units of this size
  Cost cost = {};
};
std::optional<ExpPrice> expPrice();
std::optional<Cost> priceOfLevels(const Progress& from, int64_t count);  // nothing: they aren't sold
bool buyLevels(int64_t count);                                           // false: no request went out

// ---- rewards ----

enum RewardRow : int64_t { freeRow = 1, firstPaid, secondPaid };
struct Reward {
  enum Kind : int64_t { equipment = 1, item, currency } kind = item;
  int64_t row = 0, quality = 0, sort = 0;
  ItemCellData cell = {};
};
using Rewards = List<Reward>;
Rewards rewardsIn(const List<msg::BadgeEquip>& equipment, const List<msg::BadgeItem>& items);
void sortBestFirst(Rewards& rewards);
Rewards rewardsOf(int64_t level);
List<ItemCellData> cellsOf(const Rewards& rewards, int64_t row = 0);  // 0: of all rows

// Whether the player can claim what a level gives in this RewardRow. Rows 2 and 3 have to be paid for.
enum class Claim { none, waits, taken };
Claim claimOf(int64_t level, int64_t row);
void claimLevel(int64_t level);
bool levelRewardWaits();

Claim dailyReward();  // a gift for players who have bought a tier
bool dailyRewardWaits();
void claimDaily();

// ---- goods ----

// Writes into the list how often the player has bought these goods by now.
void updateBuyTimes(List<msg::BadgeGoods>& goods, const msg::GS2U_BuyGloryBadgeGoodsReq& bought);

// ---- tiers ----

LookupResult<msg::BadgeTier> tier(int64_t number);  // 1 or 2; nothing: the season doesn't sell it
bool isBought(int64_t tier);
std::string priceOf(const msg::BadgeTier& tier);  // "": it can't be bought now
void buyTier(int64_t number, const WayBack& way);

// ---- screens ----

inline const Screen<> BattlePassBuyTiersPanel{
    .path = "ui/BattlePassPanel/BattlePassBuyPanel", .chain = Chains::promotionScreens, .layer = 2};
inline const Screen<> BattlePassBuyLevelsPanel{
    .path = "ui/BattlePassPanel/BattlePassBuyLvPanel", .chain = Chains::promotionScreens, .layer = 2};
inline const Screen<> BattlePassBigRewardPanel{
    .path = "ui/BattlePassPanel/BattlePassBigRewardPanel", .chain = Chains::promotionScreens, .layer = 1};
void openBuyLevels();  // at the last level the player reads that there are no more

// The player's level, its experience and the dates of the season, above the rewards and above the store.
class LevelPage final : public Page {
 public:
  LevelPage(Page& owner, std::string_view caption) : Page(owner, "Level"), caption_(caption) { turnOn(true); }

 private:
  Controls controls() override;
  const std::string_view caption_;
};

}  // namespace layer::BattlePassManager
