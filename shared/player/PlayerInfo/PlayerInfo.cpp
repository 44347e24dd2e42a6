/*
 * Keeps the record of the local player that the game server tells of. At login init fills the
 * whole record; after that changeBaseProperty applies single changes, each looked up by its number
 * in the changes table. Both store into the one Player that mine returns, pass on to LocalPlayer
 * what the host shows, and announce the news through eventHub, so listeners read the new value
 * from the record and not from the event. Values that come by other ways have small setters here,
 * and the module list at the end gives these functions to callers that reach them by name.
 */
#include "shared/player/PlayerInfo/PlayerInfo.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/bits.h"
#include "core/message.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/LocalPlayer.h"
#include "host/Log.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "screens/RedrawEvent.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/Stories.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/PlayerInfo/PlayerInfoPrivate.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/SkillManager.h"
#include "shared/player/Talents.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace PlayerInfo {
namespace {

constexpr ServerValue energyRecovered{valueOfPlayer, 15};

const RedrawEvent level{levelled, RedrawEvent::nextFrame};
// Keeps its callback weakly: once the subscription handed out by followRecord has ended, tell
// finds nothing to call.
ModuleState<Follower> recordFollower;

struct State {
  Player player;
  Subscription partner;  // whom the host shows beside the player's name
};
AccountState<State> state;

// One number carries both values, 16 bits each: the camp in the upper bits and its level in the
// lower ones. Login and change 133 both come through here.
void setArtifactCamp(int64_t camp) {
  mine().artifactCamp = bit::numberInBits(camp, 17, 16);
  mine().artifactCampLevel = bit::numberInBits(camp, 1, 16);
}

// Works out when the energy will be full: the platform then notifies the player, who may have left the game.
void updateTimeToFullEnergy() {
  int64_t missing = ScriptCallHost::GetGlobalSetupParam("EnergyMax") - mine().energy;
  // At or above the maximum there is nothing to wait for, and -1 says so.
  if (missing <= 0) {
    mine().secondsToFullEnergy = -1;
    return;
  }
  int64_t elapsed = static_cast<int64_t>(timer::time()) - energyRecovered();
  // EnergyTime is in minutes for each point. With 10 points missing, an EnergyTime of 6 and 100
  // seconds since the last recovery, this gives 10 * 6 * 60 - 100 = 3500 seconds.
  int64_t seconds = missing * ScriptCallHost::GetGlobalSetupParam("EnergyTime") * 60 - elapsed;
  // Before the server has told the last recovery the difference is below 0.
  seconds = std::max<int64_t>(seconds, 0);
  // On an iPhone the number is only kept, because the host fetches it through timeToFullEnergy.
  // Other platforms are handed it at once.
  if (host::Platform() == "IPhonePlayer") mine().secondsToFullEnergy = seconds;
  else PlatformToGame::setPushTime(PlatformToGame::energyIsFull, seconds);
}

// Being told the same career again must not touch oldCareer, or it would become equal to career
// and the real former one would be lost.
void changeCareer(int64_t career) {
  if (career != mine().career) mine().oldCareer = std::exchange(mine().career, career);
}

void changeExp(int64_t exp) {
  mine().expBefore = std::exchange(mine().exp, exp);
  eventHub::emit(expChanged);
}

// A fate level without a row in the table leaves the aptitude as it was.
void changeFateLevel(int64_t level) {
  if (auto row = FateLevelData.Get(level)) mine().aptitude = row->Aptitude;
}

// The table has stored guildID before this runs. On 0 the player has left, so the name is cleared
// too; the name of a new guild comes separately, through setGuildName.
void changeGuild(int64_t guild) {
  LocalPlayer::SetBaseProp("GuildID", guild);
  if (!guild) setGuildName({});
}

// Whole division drops the rest: 1234 is kept as 12.
void changeResPoint(int64_t hundredths) { mine().res_point = hundredths / 100; }

// The attributes that differ between two levels, and by how much.
PropertyList propertiesGained(int64_t before, int64_t now) {
  PropertyList gains;
  auto from = ExpDistributionData.Get(before), to = ExpDistributionData.Get(now);
  // If either level has no row the list stays empty, and changeLevel then opens no panel.
  if (!from || !to) return gains;
  PropertyList had = EquipManager::asProperties(from->Attribute);
  // Goes through the attributes of the new level only. If attack is 100 before and 120 now, the
  // list gets 20; an attribute that stayed equal is left out.
  for (auto [id, value] : EquipManager::asProperties(to->Attribute))
    if (value != had[id]) gains.set(id, value - had[id]);
  return gains;
}

void changeLevel(int64_t level) {
  Player& my = mine();
  // Level and levelBefore are set before anything else, since the calls and events below read the
  // record. This differs from init, where levelChanged goes out while the old level still stands.
  my.levelBefore = std::exchange(my.level, level);
  my.isLevelUp = true;
  PlayerPrefs::SetString("playerlevel", str(level));
  guarded([=] { CommonUI::openLevelUp(level); });
  guarded(SkillManager::updateMainMenuTip);
  guarded([] { NextFunctionManager::updateNotices(); });
  for (int64_t kind : {1, 3}) guarded([=] { Talents::refreshDot(kind); });
  for (auto event : {levelled, levelChanged}) eventHub::emit(event);
  offerStory(Story::level);
  // Compares with the level held before this change, so a jump from 10 to 12 shows the gains of
  // both levels in one sum.
  if (auto gains = propertiesGained(my.levelBefore, level); !gains.empty())
    CommonNotice::AttributeGainsPanel.Open(gains);
}

// A change that the server tells by number: the field that takes the value, what else it does, and the
// events that announce it.
struct Change {
  int64_t index;
  // Null where apply does the storing itself.
  int64_t Player::* field = nullptr;
  // Runs after the field has been set, so it may read the new value from the record; the events
  // follow it.
  void (*apply)(int64_t value) = nullptr;
  // Places left over are empty texts, which changeBaseProperty skips.
  std::array<std::string_view, 4> events = {};
};

using P = Player;
// Give a number one row only, since the search stops at the first match. Career, level, experience
// and battle value name no field because their functions need the old value, which storing first
// would overwrite. Rows 85, 133 and 139 name none because the number must be converted before it
// is kept.
constexpr Change changes[] = {
    {4, &P::sex},
    {5, nullptr, changeCareer},
    {6, nullptr, changeLevel},
    {7, nullptr, changeExp},
    {8, &P::fateExp, nullptr, {"Player_FateChange"}},
    {9, &P::energy, [](int64_t) { updateTimeToFullEnergy(); }, {energyChanged, "Refresh_StrengthNum"}},
    {10, &P::stamina, nullptr, {"Player_StaminaChange"}},
    {11, &P::mountSoul},
    {13, &P::ownSuitLevel, LocalPlayer::SetCharaSuitLevel},
    {14, &P::fateLevel, changeFateLevel, {"Player_FateChange"}},
    {15, &P::cloakLevel},
    {16, &P::headID, [](int64_t head) { LocalPlayer::SetBaseProp("HeadID", head); }, {headChanged}},
    {17, &P::spiritNum},
    {18, &P::luck},
    {30, &P::strengthened},
    {31, &P::refined},
    {33, nullptr, changeBattleValue},
    {37, &P::offlineTime},
    {41, &P::recharge},
    {47, &P::guildID, changeGuild, {guildChanged}},
    {48, &P::quitTime, nullptr, {quitTimeChanged}},
    {60, &P::rechargeFlags},
    {61, &P::heroExp},
    {67, &P::freeVipValue, nullptr, {ServerValueManager::vipChanged}},
    {68, &P::keepLoginDays},
    {70, &P::equipExp},
    {84, &P::godWeaponId, nullptr, {godWeaponChanged}},
    {85, nullptr, [](int64_t shows) { mine().godWeaponVfx = shows == 1; }},
    {86, &P::godWeaponLevel},
    {87, &P::godWeaponStar},
    {101, &P::militaryRank},
    {133, nullptr, setArtifactCamp},
    {139, nullptr, changeResPoint},
    {143, &P::guardID, LocalPlayer::CreateGuard, {guardChanged}},
};

}  // namespace

Player& mine() { return state->player; }
// This and the next two functions give read-only access to the same object that mine returns, so a
// reference obtained from them shows later changes too.
const Me& me() { return mine(); }
const Purse& purse() { return mine(); }
const Player& record() { return mine(); }

// Sets the fields directly instead of going through the changes table, whose functions would treat
// the login as news and open the level-up screen or offer a story.
void init(const msg::PlayerBaseInfo& info) {
  Player& my = mine();
  my.id = info.m_id;
  my.name = info.m_name;
  my.sex = info.m_sex;
  // LocalPlayer takes the same property numbers as the changes table: 4 here, 30 and 31 further
  // down.
  LocalPlayer::PlayerBasePropertyChanged(4, my.sex);
  my.career = info.m_career;
  if (info.m_level > my.level) eventHub::emit(levelChanged);  // its handlers still read the old level

  // Before and now start out equal, for the level as for the experience, so the login doesn't look
  // like a rise.
  my.level = my.levelBefore = info.m_level;
  my.exp = my.expBefore = info.m_exp;
  my.fateExp = info.m_fateExp;
  my.fateLevel = info.m_fateLevel;
  my.energy = info.m_energy;
  my.stamina = info.m_stamina;
  my.mountSoul = info.m_mountSoul;
  my.ownSuitLevel = info.m_suitChara;
  my.headID = info.m_headID;
  my.luck = info.m_luck;
  my.talismanSoul = info.m_treaSoul;
  my.potentialHp = info.m_potentialHp;
  my.strengthened = info.m_suitLevel;
  my.refined = info.m_suitQuality;
  my.heroExp = info.m_heroExp;
  my.equipExp = info.m_equipExpQ;
  my.keepLoginDays = info.m_keepLoginDays;
  my.createTime = info.m_createTime;
  my.offlineTime = info.m_offlineTime;
  my.militaryRank = info.m_military_rank;
  my.godWeaponId = info.m_weapon_id;
  my.godWeaponVfx = info.m_weapon_vfx == 1;
  my.godWeaponLevel = info.m_weapon_level;
  my.godWeaponStar = info.m_weapon_star;
  my.guardID = info.m_guard_id;
  my.flyWingsLevel = info.m_fwinglevel;
  changeResPoint(info.m_res_point);
  my.fashionIds = info.m_fashionCfgIDList;
  // Starts these kinds at 0, so one that the message leaves out still has an entry, and counts
  // from an earlier login are gone.
  my.bagExpansions = {{1, 0}, {2, 0}, {3, 0}, {4, 0}, {14, 0}};
  for (const auto& kind : info.m_expandInfo) my.bagExpansions[kind.m_type] = kind.m_expandTimes;
  setArtifactCamp(info.m_camp);

  // Only the level at login is noted here. The one in force comes through setVip.
  my.oldVIP = info.m_vip;
  my.freeVipValue = info.m_freeVipVal;
  my.recharge = info.m_recharge;
  my.rechargeFlags = info.m_recharFlag;
  my.guildID = info.m_guildID;
  my.guildName = info.m_guildName;
  my.guildRank = info.m_guildRank;
  my.quitTime = info.m_quitTime;
  my.officeType = info.m_officeType;
  my.office = info.m_office;
  my.ringFightScore = info.m_fightRingScore;
  my.battleValue = info.m_battleValue;
  rememberBattleProps();

  LocalPlayer::SetName(my.name);
  LocalPlayer::SetGuildName(my.guildName);
  LocalPlayer::CreateGuard(my.guardID);
  // The two amounts of diamonds aren't part of this message; the host gets what the record holds
  // at this moment.
  for (auto [attribute, value] :
       {std::pair("GuildID", my.guildID),
        {"Gold", my.diamonds},
        {"GoldBind", my.boundDiamonds},
        {"HeadID", my.headID},
        {"BattleValue", my.battleValue}})
    LocalPlayer::SetBaseProp(attribute, value);
  LocalPlayer::SetCharaSuitLevel(my.ownSuitLevel);
  LocalPlayer::PlayerBasePropertyChanged(30, my.strengthened);
  LocalPlayer::PlayerBasePropertyChanged(31, my.refined);
  // The follower and the listeners to known come last, when the record is complete and the host
  // has been told.
  recordFollower->tell();
  eventHub::emit(known);
  callFeature("GameSettingData.GetGameSettingLocalData");
}

// A number without a row isn't an error: it still reaches LocalPlayer, and recordChanged is still
// emitted.
void changeBaseProperty(const msg::PlayerBasePropertyChanged& news) {
  auto change = std::ranges::find(changes, news.m_index, &Change::index);
  if (change != std::end(changes)) {
    // The order matters: first the field, then apply, then the events, so that both apply and the
    // listeners find the new value.
    if (change->field) mine().*change->field = news.m_value;
    if (change->apply) change->apply(news.m_value);
    for (auto event : change->events)
      if (!event.empty()) eventHub::emit(event);
  }
  LocalPlayer::PlayerBasePropertyChanged(news.m_index, news.m_value);
  eventHub::emit(recordChanged);
}

void changeOffice(const msg::GS2U_OfficeChange& news) {
  mine().officeType = news.m_officeType;
  mine().office = news.m_office;
}

void changeRingFightScore(const msg::GS2U_fightRingScore& news) {
  mine().ringFightScore = news.m_fightRingScore;
}

int64_t myLevel() { return mine().level; }
bool isInGuild() { return mine().guildID != 0; }
void setGuildName(std::string_view name) {
  // An unchanged name causes neither a call to the host nor an event. When the player leaves a
  // guild, changeGuild comes here, so recordChanged is emitted before guildChanged and once more
  // at the end.
  if (mine().guildName == name) return;
  mine().guildName = name;
  LocalPlayer::SetGuildName(name);
  eventHub::emit(recordChanged);
}
// Without a partner partnerId is 0, so an id of 0 has to be ruled out first or it would count as
// the partner.
bool isPartner(int64_t playerId) { return playerId != 0 && playerId == partnerId(); }
int64_t partnerId() { return mine().weddingInfo.m_otherPlayerID; }
std::string vipColumn() { return str("VIP", mine().vip); }

// Marks the present level as already seen: with 10 before and 11 now, both are 11 afterwards.
// keepExpBefore does the same for experience.
void keepLevelBefore() { mine().levelBefore = mine().level; }
void keepExpBefore() { mine().expBefore = mine().exp; }
// Takes the number of levels gained, not the new level.
void raiseFlyWings(int64_t levels) { mine().flyWingsLevel += levels; }
void setKillerPoints(double value) { mine().killerPoints = math::floor(value); }
void setVip(int64_t level) { mine().vip = level; }
void setLentVip(int64_t level) { mine().lentVip = level; }

void setCoupleOffice(int64_t officeType, int64_t office) {
  mine().coupleOfficeType = officeType;
  mine().coupleOffice = office;
}

void setWedding(const WeddingInfo& info) {
  mine().weddingInfo = info;
  LocalPlayer::SetWeddingInfo(info.m_otherPlayerID, info.m_otherPlayerName, info.m_state);
  // Made once, at the first call. When it ends, the host is told that there is no partner.
  if (!state->partner) state->partner = Subscription([] { LocalPlayer::SetWeddingInfo(0, "", 0); });
  eventHub::emit(weddingChanged);
}

// Appends and doesn't replace, so pieces told twice are listed twice.
void addVisibleEquipment(const List<VisibleEquip>& equips) {
  mine().visibleEquips.insert(mine().visibleEquips.end(), equips.begin(), equips.end());
}

Subscription followRecord(Callback<> changed) { return recordFollower->take(std::move(changed)); }

// Asked by the host of an iPhone when the player leaves the game.
int64_t timeToFullEnergy() { return mine().secondsToFullEnergy; }

// Called by the host.
void refreshLife() { eventHub::emit(lifeChanged); }
void setInvincible(bool has) { eventHub::emit("GetInvincibleBuff", has); }

// Whether the player can pay, and how many diamonds that takes on top. With showTips they read this number,
// unless they have ticked today that they don't want to be asked.
static Value::Values canAffordAndSays(int64_t type, const Value& cost, bool showTips) {
  const CostCheck check = checkCurrencyEnough(type, priceOf(cost));
  // Extra alone isn't enough to go by: when the player can't pay, it holds the bound diamonds that
  // are short. For a price of 100 bound diamonds with 70 in hand and enough diamonds, the check
  // succeeds with an extra of 30, and the tip says 30.
  if (showTips && check && check.extra && ServerValueManager::isNewDayFor(str(me().id)))
    say("Gold_Uesup_Text3", check.extra);
  return {check.enough, check.extra};
}

namespace byName {
// Takes the price in the loose form that callers by name use and returns the two parts of the
// check as separate values.
static Value::Values checkCurrencyEnough(
    int64_t type, const Value& cost, CostAnswer answer, bool showNotice, int64_t fillCost) {
  const CostCheck check =
      PlayerInfo::checkCurrencyEnough(type, priceOf(cost), std::move(answer), showNotice, fillCost);
  return {check.enough, check.extra};
}
// Each inner list must have at least three numbers, as they are read without a check of its
// length.
static void setVisibleEquipTable(const List<List<int64_t>>& pieces) {  // lists of (item, quality, level)
  for (const auto& piece : pieces) addVisibleEquipment({{piece[0], piece[1], piece[2]}});
}
}  // namespace byName
}  // namespace PlayerInfo

// The texts are the names that callers use, so a function can be renamed freely while its text has
// to stay. The byName versions stand in where callers pass looser arguments than the C++ functions
// take.
MODULE(
    "manager/PlayerInfo", PlayerInfo, init, knownAs("playerBasePropertyChange", changeBaseProperty),
    knownAs("playerOfficeChange", changeOffice), knownAs("playerFightingScoreChange", changeRingFightScore),
    knownAs("init_currency", setCurrencies), knownAs("update_currency", updateCurrency), reg, unreg,
    knownAs("HostCallCheckCurrencyEnough", tellHostIfEnough),
    knownAs("CheckCurrencyEnough", canAffordAndSays), byName::checkCurrencyEnough,
    knownAs("RefreshPlayerHP", refreshLife), knownAs("PlayerGetInvincibleBuff", setInvincible),
    knownAs("setRedValue", setKillerPoints), knownAs("pushTiliTime", timeToFullEnergy),
    knownAs("setCacheLevel", keepLevelBefore), knownAs("setCacheExp", keepExpBefore),
    byName::setVisibleEquipTable, knownAs("updateFp", setBattleValue), getBattleProp,
    knownAs("GetTotal", totalAttribute), knownAs("GetBaseBattleValue", baseBattleValue))

}  // namespace layer
