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

// What the screens of the pass share.
namespace layer::BattlePassManager {

LookupResult<msg::ActivityBaseRecord> season();  // nothing: there is none, or it has no levels
LookupResult<msg::ActivityBaseRecord>
seasonOnSale();                           // what is bought of it: the player reads so once it is over
const msg::GloryBadge& badge();           // what it offers
const msg::PlayerGloryBadge& progress();  // of the player; at its start until the server has told

// ---- levels ----

using Progress = msg::PlayerGloryBadge;
int64_t lastLevel();
LookupResult<msg::BadgeLevel> level(int64_t number);
int64_t expOf(int64_t number);  // that leads on to the next one
struct Experience {
  int64_t has = 0, needs = 0;
};
Experience experience(const Progress& from = progress());  // within the level

// More levels, as seen from where the player stands.
int64_t levelsForSale(const Progress& from);
struct ExpPrice {
  int64_t exp = 0;  // so much is sold at once
  Cost cost = {};
};
std::optional<ExpPrice> expPrice();
std::optional<Cost> priceOfLevels(const Progress& from, int64_t count);  // nothing: they aren't sold
bool buyLevels(int64_t count);                                           // false: it was held back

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

// Of a row at a level: only what the player has paid for can be claimed.
enum class Claim { none, waits, taken };
Claim claimOf(int64_t level, int64_t row);
void claimLevel(int64_t level);
bool levelRewardWaits();

Claim dailyReward();  // of those who have paid
bool dailyRewardWaits();
void claimDaily();

// ---- goods ----

void updateBuyTimes(List<msg::BadgeGoods>& goods, const msg::GS2U_BuyGloryBadgeGoodsReq& bought);

// ---- tiers ----

LookupResult<msg::BadgeTier> tier(int64_t number);  // 1 or 2; nothing: the season hasn't got it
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
void openBuyLevels();  // says so at the last level

// Where the player stands in the season, above two of the tabs.
class LevelPage final : public Page {
 public:
  LevelPage(Page& owner, std::string_view caption) : Page(owner, "Level"), caption_(caption) { turnOn(true); }

 private:
  Controls controls() override;
  const std::string_view caption_;
};

}  // namespace layer::BattlePassManager
