#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/List.h"
#include "core/Subscription.h"
#include "host/Callback.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"

namespace layer {
namespace msg {
struct BattleProp;
struct BattleValueTuple;
}  // namespace msg

// The local player: all that the game server tells of them.
namespace PlayerInfo {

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

struct Player : Me, Purse {
  int64_t oldCareer = 0;  // before the last change
  int64_t createTime = 0;
  int64_t offlineTime = 0;  // the last logout
  int64_t keepLoginDays = 0;

  int64_t levelBefore = 0;  // before the last change
  int64_t exp = 0;          // within the level
  int64_t expBefore = 0;
  bool isLevelUp = false;
  int64_t fateExp = 0;
  int64_t fateLevel = 0;
  int64_t aptitude = 0;  // of the fate level
  int64_t heroExp = 0;
  int64_t equipExp = 0;

  int64_t energy = 0;  // spent by entering dungeons
  int64_t stamina = 0;
  int64_t secondsToFullEnergy = -1;  // for the notification of an iPhone; -1: it is full

  int64_t headID = 0;
  int64_t ownSuitLevel = 0;
  int64_t cloakLevel = 0;
  // The master levels of the worn equipment, for strengthening and refining. They show on the player's model.
  int64_t strengthened = 0;
  int64_t refined = 0;
  int64_t potentialHp = 0;
  int64_t mountSoul = 0;
  int64_t talismanSoul = 0;
  int64_t spiritNum = 0;
  int64_t luck = 0;
  int64_t guardID = 0;  // the guardian that follows the player
  int64_t flyWingsLevel = 0;
  int64_t godWeaponId = 0;
  bool godWeaponVfx = false;
  int64_t godWeaponLevel = 0;
  int64_t godWeaponStar = 0;
  List<int64_t> fashionIds;  // one for each slot, 0 for an empty one
  std::vector<VisibleEquip> visibleEquips;
  std::map<int64_t, int64_t> bagExpansions;  // how often each kind of bag was expanded

  int64_t lentVip = 0;
  int64_t oldVIP = 0;  // as it was at login
  int64_t freeVipValue = 0;
  int64_t recharge = 0;
  int64_t rechargeFlags = 0;

  int64_t guildRank = -1;
  int64_t quitTime = 0;                            // when the player last left a guild
  int64_t officeType = 0, office = 0;              // of the ring fight
  int64_t coupleOfficeType = 0, coupleOffice = 0;  // of the couple fight
  int64_t ringFightScore = 0;
  int64_t militaryRank = 0;
  int64_t artifactCamp = 0;  // 0 without a camp
  int64_t artifactCampLevel = 0;
  int64_t killerPoints = 0;  // of a player killer
  int64_t res_point = 0;
  WeddingInfo weddingInfo;

  // Battle properties, and what three of them were at the level before this one.
  int64_t hp = 0, attack = 0, defence = 0;
  int64_t hpBefore = 0, attackBefore = 0, defenceBefore = 0, levelOfProps = 0;
  int64_t superArmor = 0, hitRecover = 0, resHitRecover = 0, ampDamage = 0, damageRed = 0, trueDamage = 0;
  int64_t trueDefence = 0, fire = 0, cold = 0, thunder = 0, defFire = 0, defCold = 0, defThunder = 0,
          crit = 0;
  int64_t resCrit = 0, critDamage = 0, block = 0, resBlock = 0, blockDefence = 0, ampElement = 0,
          redElement = 0;
  int64_t skillHp = 0, skillAttack = 0, skillDefence = 0;  // the part that comes from skills
  BattleValueTuple battleValueTuple;
};

const Player& record();

bool isPartner(int64_t playerId);
int64_t partnerId();
std::string vipColumn();  // "VIP3": the column of the player's level in the table vipFun

void keepLevelBefore();
void keepExpBefore();
void raiseFlyWings(int64_t levels);
void setCoupleOffice(int64_t officeType, int64_t office);
void setKillerPoints(double value);
void setGuildName(std::string_view name);  // for the guild: the player's record has it only at login
void setVip(int64_t level);                // 0 once it has run out
void setLentVip(int64_t level);
void setWedding(const WeddingInfo& info = {});
void addVisibleEquipment(const List<VisibleEquip>& equips);

// Battle properties by the numbers of the server's property lists; base and total values by attribute.
void setBattleProp(const List<msg::BattleProp>& props);
void setSkillProperties(int64_t hp, int64_t attack, int64_t defence);
void setBattleValueTuple(const msg::BattleValueTuple& tuple);
int64_t getBattleProp(int64_t index);
const std::map<int64_t, int64_t>& campAttributes();
int64_t baseAttribute(int64_t attributeId);
int64_t totalAttribute(int64_t attributeId);

int64_t myBattleValue();
double baseBattleValue();
int64_t battleValueFrom(int64_t system);
void setBattleValue(int64_t value);
void showBattleValueChange(int64_t before, int64_t now);
void holdBattleValue(bool lock);  // true: the notice of a risen battle value waits until a call with false

// followRecord runs `changed` when the player's whole record has come, followBattleProps when battle
// properties change. Each has one follower: the newest.
[[nodiscard]] Subscription followRecord(Callback<> changed);
[[nodiscard]] Subscription followBattleProps(Callback<> changed);

}  // namespace PlayerInfo
}  // namespace layer
