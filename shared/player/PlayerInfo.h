#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/List.h"
#include "core/handler.h"
#include "host/Callback.h"

namespace msg {
struct BattleProp;
struct BattleValueTuple;
}  // namespace msg

// The kinds of money that the rules name; there are more, and prices name them by number.
// A currency is also an item: its type plus 1000.
namespace CurrencyType {
inline constexpr int64_t goldBind = 0, money = 1, gold = 11, battleAchievement = 30;
constexpr int64_t asItem(int64_t type) { return type < 100 ? type + 1000 : type; }
constexpr int64_t ofItem(int64_t itemId) { return itemId >= 1000 && itemId < 10000 ? itemId - 1000 : itemId; }
}  // namespace CurrencyType

// The local player: what the game server tells of them, and the one way to check a price.
namespace PlayerInfo {

// Events
inline constexpr std::string_view recordChanged = "ioc_lbrp";  // anything of what me() tells
inline constexpr std::string_view expChanged = "Player_OnExpChange";
inline constexpr std::string_view levelChanged =
    "Player_OnLevelChange";  // at the login the old one is still read
inline constexpr std::string_view energyChanged = "Player_EnergyChange";
inline constexpr std::string_view lifeChanged = "Player_HpChange";
inline constexpr std::string_view headChanged = "Player_OnHeadChange";
inline constexpr std::string_view guardChanged = "RefreshGuard";
inline constexpr std::string_view godWeaponChanged = "Player_GodWeaponChange";
inline constexpr std::string_view guildChanged = "PlayerGuildChanged";
inline constexpr std::string_view quitTimeChanged = "Player_QuitTimeChange";

// Events of currencies
inline constexpr std::string_view moneyChanged = "Player_MoneyChange";
inline constexpr std::string_view goldChanged = "Player_GoldUnBindChange";
inline constexpr std::string_view goldBindChanged = "Player_GoldBindChange";
inline constexpr std::string_view gangContChanged = "Guild_GongXianChange";
inline constexpr std::string_view guildScoreChanged = "Guild_JiFenChange";
inline constexpr std::string_view xzSoulExpChanged = "RefeshMainPanelXZRedPoint";
inline constexpr std::string_view anYanDustChanged = "AnYanEquip_RefreshCoinNum";
inline constexpr std::string_view dragonFireChanged = "DragonFireEquip_RefreshCoinNum";

struct WeddingInfo {
  int64_t m_state = 0;  // 0 single, 1 engaged, 2 married
  int64_t m_otherPlayerID = 0;
  std::string m_otherPlayerName = {};
  int64_t m_ceremonyType = 0;  // 0 none booked
  int64_t m_ceremonyBeginTime = 0;
  int64_t m_ceremonyEndTime = 0;
  bool operator==(const WeddingInfo&) const = default;
};

struct BattleValueTuple {
  int64_t battleValue = 0, baseFactor = 0, scaleFactor = 0, elementFactor = 0;
};

struct VisibleEquip {
  int64_t m_equipID = 0, m_quality = 0, m_enhanceLevel = 0;
};

struct Player {
  int64_t id = 0;
  std::string name;
  int64_t sex = 0;
  int64_t career = 0;
  int64_t oldcareer = 0;  // before the last change
  int64_t createTime = 0;
  int64_t offlineTime = 0;  // the last logout
  int64_t keepLoginDays = 0;

  int64_t level = 1;
  int64_t level_ = 0;  // before the last change
  int64_t exp = 0;     // within the level
  int64_t exp_ = 0;    // before the last change
  bool isLevelUp = false;
  int64_t fateExp = 0;
  int64_t fateLevel = 0;
  int64_t aptitude = 0;  // of the fate level
  int64_t heroExp = 0;
  int64_t equipExp = 0;

  int64_t energy = 0;  // spent by entering dungeons
  int64_t stamina = 0;
  int64_t pushTiliTime = -1;   // seconds until the energy is full, for the iPhone's notification; -1 none
  int64_t pushNailiTime = -1;  // the same of the stamina, which needs none

  int64_t headID = 0;
  int64_t suitChara = 0;
  int64_t ponchoLevel = 0;
  int64_t potentialAttack = 0;   // strengthening level of the worn equipment, and
  int64_t potentialDefence = 0;  // its refining level: models are shown with both
  int64_t potentialHp = 0;
  int64_t mountSoul = 0;
  int64_t treaSoul = 0;
  int64_t spiritNum = 0;
  int64_t luck = 0;
  int64_t guardID = 0;     // the guardian that follows the player
  int64_t wingsAmbit = 0;  // level of the fly wings
  int64_t godWeaponId = 0;
  bool godWeaponVfx = false;
  int64_t godWeaponLevel = 0;
  int64_t godWeaponStar = 0;
  List<int64_t> fashionCfgIDList;  // one for each slot, 0 for an empty one
  std::vector<VisibleEquip> visibleEquips;
  std::map<int64_t, int64_t> m_expandInfo;  // how often each kind of bag was expanded

  int64_t vip = 0;       // in force; 0 once it has run out
  int64_t vipLvTmp = 0;  // the temporary one
  int64_t oldVIP = 0;    // as it was at login
  int64_t freeVipValue = 0;
  int64_t recharge = 0;
  int64_t rechargeflag = 0;

  int64_t guildID = 0;  // 0 without a guild
  std::string guildName;
  int64_t guildRank = -1;
  int64_t quitTime = 0;                      // when the player last left a guild
  int64_t officeType = 0, office = 0;        // of the ring fight
  int64_t officeType2v2 = 0, office2v2 = 0;  // of the couple fight
  int64_t fightingScore = 0;
  int64_t military_rank = 0;
  int64_t achiTitleID = 0;
  int64_t articamp = 0;  // 0 without a camp
  int64_t articampLevel = 0;
  int64_t red_value = 0;  // of a player killer
  int64_t res_point = 0;
  WeddingInfo weddingInfo;

  // Currencies
  int64_t goldBind = 0, money = 0, gold = 0;  // bound diamonds, coins, diamonds
  int64_t soulValue = 0, reputation = 0, honor = 0, warSpirit = 0, equipSoul = 0, gangCont = 0, artiSoul = 0;
  int64_t loveValue = 0, jade = 0, prestige = 0, datingValue = 0, monthCardToken = 0, threeCoin = 0;
  int64_t soulCoin = 0, runeCoin = 0, midianCoin = 0, eq_point = 0, rune_point = 0, guildScore = 0;
  int64_t battlePassCoin = 0, battleAchievement = 0, xzSoulExp = 0, oldEqiupExp = 0, helpCoin = 0;
  int64_t testPoints = 0, holyVeinsExp = 0, holyVeins = 0, anYanDust = 0, dragonSourcePower = 0;
  int64_t dragonFireCream = 0, selfBattlePassCoin = 0, sanctuaryChief = 0;
  int64_t waterResource = 0, fireResource = 0, soilResource = 0;

  // Battle properties, and what three of them were on the level before
  int64_t hp = 0, attack = 0, defence = 0;
  int64_t HP_ = 0, attack_ = 0, defence_ = 0, oldLv = 0;
  int64_t superArmor = 0, hitRecover = 0, resHitRecover = 0, ampDamage = 0, damageRed = 0, trueDamage = 0;
  int64_t trueDefence = 0, fire = 0, cold = 0, thunder = 0, defFire = 0, defCold = 0, defThunder = 0,
          crit = 0;
  int64_t resCrit = 0, critDamage = 0, block = 0, resBlock = 0, blockDefence = 0, ampElement = 0,
          redElement = 0;
  int64_t skillHp = 0, skillAttack = 0, skillDefence = 0;  // the part that comes from skills
  int64_t battleValue = 0;
  BattleValueTuple battleValueTuple;
};

const Player& me();

// More events
inline constexpr std::string_view known = "PlayerKnown";        // the login has told all of the above
inline constexpr std::string_view levelled = "PlayerLevelled";  // reached a level: all is drawn anew
inline constexpr std::string_view weddingChanged = "PlayerWeddingChanged";

int64_t getLevel();
bool haveGuild();
bool IsCP(int64_t playerId);  // the player's partner
int64_t CPID();
std::string get_vip_str();  // the column of the player's VIP level in the table of VIP functions

void setCacheLevel();
void setCacheExp();
void UpdateWingsAmbit(int64_t levels);
void LoverFightOfficeChange(int64_t officeType, int64_t office);
void SetRedValue(double value);
void setGuildName(std::string_view name);  // the player's record tells it only at login
void setVip(int64_t level);                // as long as it is in force
void setVipLvTmp(int64_t level);
void SetWeddingInfo(const WeddingInfo& info = {});
void setVisibleEquipTable(const List<VisibleEquip>& equips);

// Prices. Bound diamonds that are short are made up by diamonds, once the player agreed.
enum GCCode { CODE_ENOUGH = 1, CODE_NOT_ENOUGH, CODE_NOTICE_CANCEL, CODE_NOTICE_SURE };
using CostAnswer = Callback<GCCode, int64_t /*diamonds*/>;  // what is spent on top

struct CostCheck {
  bool enough = false;
  int64_t extra = 0;  // diamonds on top; when it isn't enough, the bound diamonds that are short
  explicit operator bool() const { return enough; }
  bool operator==(const CostCheck&) const = default;
};

// Spend on CODE_ENOUGH and CODE_NOTICE_SURE. With a notice the answer may come after this has returned.
// The type may also be the currency's item or an item of the bag; fillCost are diamonds that the same
// purchase spends elsewhere.
CostCheck checkCurrencyEnough(
    int64_t type, int64_t cost, CostAnswer answer = {}, bool showNotice = false, int64_t fillCost = 0);

std::optional<int64_t> GetCurrencyValue(int64_t type);  // nothing when there is no such currency
int64_t getCoinCountByType(int64_t type);
std::string getCoinCountByTypes(int64_t type);  // as amounts are shown
std::string getCoinNameByType(int64_t type);

// Battle properties by the numbers of the server's property lists; base and total values by attribute.
void setBattleProp(const List<msg::BattleProp>& props);
void setSkillProperties(int64_t hp, int64_t attack, int64_t defence);
void setBattleValueTuple(const msg::BattleValueTuple& tuple);
int64_t getBattleProp(int64_t index);
const std::map<int64_t, int64_t>& GetCampProps();
int64_t GetBase(int64_t attributeId);
int64_t GetTotal(int64_t attributeId);

int64_t getBattleValue();
double GetBaseBattleValue();
int64_t GetChildSystemBattleValue(int64_t system);
void updateFp(int64_t value);
void show_fpchange(int64_t before, int64_t now);
void SetBValueLock(bool lock);  // holds the notice of a changed battle value back during a show

// The one screen that follows these changes, until its subscription ends or another takes its place.
[[nodiscard]] Subscription setUpdateMainMenuBaseProp(Callback<> changed);
[[nodiscard]] Subscription setUpdateBattlePropCallback(Callback<> changed);

}  // namespace PlayerInfo
