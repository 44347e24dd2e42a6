#pragma once
#include <string_view>

#include "core/List.h"
#include "features/player/DayMarks.h"
#include "host/Callback.h"
#include "schema/VariantDataSetInfo.h"

// What the game server keeps for the client by number: values of the player, counters of the day, values of
// the world. Beside them stand the VIP record, the server ids and how far the player got in the dungeons.
namespace VariantDataSetInfo {

// Events
inline constexpr std::string_view emojisUnlocked = "ChatEmoji_Unlock";

// Times are in seconds of the server clock, 0 for none; counts are those of the player.
struct Variants {
  // Values of the player.
  int64_t Bag_MaxEnableCells = 0;
  int64_t HeroBag_MaxEnableCells = 0;
  int64_t HeroPieceBag_MaxEnableCells = 0;
  int64_t EquipBag_MaxEnableCells = 0;
  int64_t EquipPieceBag_MaxEnableCells = 0;
  int64_t BattleSoultBag_MaxEnableCells = 0;
  int64_t ArtiBag_MaxEnableCells = 0;
  int64_t ArmsBag_MaxEnableCells = 0;
  int64_t TreaBag_MaxEnableCells = 0;
  int64_t TreaPieceBag_MaxEnableCell = 0;
  int64_t FashionBag_MaxEnableCells = 0;
  int64_t GemBag_MaxEnableCells = 0;
  int64_t FirstRechargeBuy = 0;   // 1: the first recharge was made
  int64_t FirstRechargeGet = -1;  // 1: its gift of the first day was taken; -1: not known yet
  int64_t SecondRechargeGet = -1;
  int64_t ThirdRechargeGet = -1;
  int64_t BigLifeCardState = 0;  // 0: not bought
  int64_t LifeCardState = 0;
  int64_t EnergyRecoverTime = 0;  // the last step of recovery
  int64_t StaminaRecoverTime = 0;
  int64_t DownLoadReward = 0;  // 1: taken
  int64_t FightValueRecoverTime = 0;
  int64_t BattleValue = 0;
  int64_t SubscribeTime = 0;
  List<bool> TotalRechargeData = List<bool>(3);
  int64_t ContinuousChargeGet = -1;  // 1: reward taken; 2: reward waits; else when the next window opens
  bool IsReName = false;
  int64_t UsedMopUpValue = 0;
  int64_t UsedMopUpValueRecoverTime = 0;
  List<bool> isGetAwardItem = List<bool>(16);
  int64_t RechargeFirst = -1;
  int64_t RechargeDay = 0;
  int64_t BoughtMopUpValue = 0;
  int64_t KillMonsterCount = 0;
  int64_t DayRechargeServerTime = 0;
  int64_t DayRechargeAward = 0;    // bit n: tier n taken, from 1
  int64_t TotalRechargeAward = 0;  // the same
  int64_t ChangeNameTimes = 0;
  int64_t YMLXDone = 0;
  int64_t HeroDrawLevelCount = 0;
  int64_t hasBundlePhone = 0;
  int64_t DNTGhasNumber = 0;
  bool NotShowFieldBossMessageBox = false;
  bool NotShowManorBossMessageBox = false;
  int64_t GuildClearTimes = 0;  // waits after quitting a guild that were cleared
  bool HomeBoxGuide = false;
  int64_t FieldHelpTipsShowNum = 0;
  int64_t ChangeSexCount = 0;
  int64_t MaxPower = 0;  // the highest battle value
  int64_t LoginDay = 0;
  int64_t FirstRechargeTime = 0;
  int64_t zeroGuildRank = 0;
  int64_t serverSetting = 0;
  int64_t CareerChangeCd = 0;  // the last change of career
  int64_t btcs = 0;
  int64_t CPStep = 0;
  int64_t shlcs = 0;    // couple gifts given: how many
  int64_t shljz = 0;    // and what they are worth
  int64_t shlcszb = 0;  // the same for this week
  int64_t shljzzb = 0;
  int64_t btcssingle = 0;  // royal weddings
  int64_t campcd = 0;
  int64_t ArtiFreeNum = 0;
  int64_t ArtiPayNum = 0;
  int64_t DragonTowerID = 0;  // the last floor passed
  int64_t DragonTowerPreID = 0;
  int64_t RunePosOpenNum = 0;
  int64_t AstroAssistNum = 0;
  int64_t EquipAlchemyLevel = 0;
  int64_t EquipAlchemyExp = 0;
  int64_t OfflineAutoHost = 0;  // seconds of offline play left
  int64_t ArenaOwnNum = 0;      // challenges beside those of the day
  int64_t DragonTowerPassCount = 0;
  int64_t BattlePetCfgId = 0;
  int64_t BattleWingCfgId = 0;
  int64_t DragonGodBattleID = 0;
  int64_t BattleMountCfgId = 0;
  int64_t Master_EquipLv = 0;
  int64_t Master_EquipAddLv = 0;
  int64_t Master_GemLv = 0;
  int64_t Master_GemRefineLv = 0;
  int64_t BagUnLockCount = 0;
  int64_t GatherSoulBattleValue = 0;
  int64_t TotalBattleValueRatio1 = 0;  // in 1/10000
  int64_t TotalBattleValueRatio2 = 0;
  int64_t ArenaSequenceCountMax = 0;  // wins in a row
  int64_t ArenaSequenceCount = 0;
  int64_t BountyTaskVipExp_Type = 0;
  int64_t GeniusPoint = 0;
  int64_t GeniusResetCount = 0;
  int64_t ChatEmoji = 0;        // see EmojiOpen
  int64_t ArenaHistroyMax = 0;  // the best rank
  int64_t RedValueEndTime = 0;
  int64_t LoginRewardDay = 0;
  int64_t FirstZeroRMBBuy = -1;  // 1: bought; -1: not known yet
  int64_t SecondZeroRMBBuy = -1;
  int64_t ThirdZeroRMBBuy = -1;
  int64_t vipTempFirstTime = 0;
  bool vipTempRemind1 = false;
  bool vipTempRemind2 = false;
  int64_t DemonDungeonCDTime = 0;
  int64_t YesterdayVip = 0;
  int64_t OrnamentMasterLv = 0;
  int64_t CoreRuneOpenCount = 0;
  int64_t AiFridayTime = 0;            // until then the assistant may play
  int64_t BorderInvasionReward_1 = 0;  // taken, of BorderInvasionReward_2
  int64_t GodGeniusPoint = 0;
  bool FirstShowOldEquip = true;  // the notice about old equipment is still to be shown
  int64_t WolrdBossDamageMax = 0;
  int64_t BountyTaskVipExp = 0;
  int64_t DemonSquareMaxExp = 0;

  // Counters of the player's day.
  int64_t HomeEventCount = 0;
  int64_t RechargeNum30 = 0;
  int64_t BigLifeCardDayState = 0;  // 1: the day's gift was taken
  int64_t LifeCardDayState = 0;
  int64_t isRepair = 0;
  int64_t DNTGResetCount = 0;
  int64_t costReviveNum = 0;  // paid revivals
  int64_t isJoinGuildSacrifice = 0;
  int64_t GuildExchangeTImes = 0;
  int64_t GuildRed = 0;
  List<bool> CloudProgress = List<bool>(32);  // stages taken: 16 of the player's, then 16 of the server's
  int64_t PLAYER_RESET_ChatFreeNum_13 = 0;    // see GetCrossFreeTime
  int64_t SeaFightFreeBoxTime = 0;
  int64_t StormDCPraise = 0;
  int64_t WolrdBossBuffID1 = 0;
  int64_t WolrdBossBuffID1Num = 0;  // see GetYanmoReviveCount
  int64_t WolrdBossBuffID2 = 0;
  int64_t WolrdBossBuffID2Num = 0;
  int64_t WorldBossBuyDungeonNum = 0;
  int64_t FreeEnergy1 = 0;  // 1: taken
  int64_t FreeEnergy2 = 0;
  int64_t FreeEnergy3 = 0;
  int64_t GMAsk = 0;
  int64_t DungeonArtiBuyDungeonNum = 0;
  int64_t VipAward = 0;  // this and the next six, 1: taken
  int64_t isGetFreeVipVal = 0;
  int64_t isGetAFA = 0;
  int64_t AlreadyGetKingGuildReward = 0;
  int64_t isGetKingOfDCDailyAward = 0;
  int64_t GetDragonKnightDailyReward = 0;
  int64_t GetLoginNoticeDailyReward = 0;
  int64_t MainMopUpBuyCount = 0;
  int64_t HadBoughtTimes = 0;
  int64_t DungeonGuildBuyDungeonNum = 0;
  int64_t BattleValueBuyTimes = 0;
  int64_t BjDuoBaoJoinTimes = 0;
  int64_t WorshipPlayerTimes = 0;
  int64_t ThankserAwardTimes = 0;
  int64_t HelperAwardTimes = 0;
  int64_t HelpCoin = 0;
  int64_t GiveGiftTimes = 0;
  bool IsPresentedHighGift = false;
  bool IsReceivedHighGift = true;
  int64_t DungeonTeamBuyDungeonNum = 0;
  int64_t FateReward = 0;
  int64_t GuildDonateCountPerDay = 0;
  int64_t IsGotManorReward = 0;
  int64_t FateRewardExp = 0;
  int64_t ReceiveedNormalGiftTimes = 0;
  int64_t GuildWishTimes = 0;
  int64_t GuildWishGiveCount = 0;
  int64_t YanmoLastEnterTime = 0;
  int64_t TodayLoveValue = 0;
  int64_t GuildCallNumOneDay = 0;
  int64_t todayIsQuitGuild = 0;  // 1: left a guild today
  int64_t dungeonEnterTime = 0;  // entries into the divine power battlefield
  int64_t DailyRecharge = 0;
  int64_t GuildMoneyTimes = 0;
  int64_t RechargeNum6 = 0;
  int64_t HadBoughtBoxKeyTimes = 0;
  int64_t EscortTimes = 0;
  int64_t TheSeaOfDemonsIntoCount = 0;
  int64_t TheSeaOfDemonsEnterTime = 0;
  int64_t DatingTimes = 0;
  int64_t TheOmenNumOneDay = 0;
  int64_t VIPTheOmenNumOneDay = 0;
  int64_t ExorcismTheOmenEnterCount = 0;
  int64_t ExorcismTheOmenBuyCount = 0;
  int64_t ExorcismTheOmenNumOneDay = 0;
  int64_t ArenaChallengeNum = 0;
  int64_t ArenaBuyNum = 0;
  int64_t EquipFreeRefreshTime = 0;
  int64_t SacrificeTimes1 = 0;  // guild sacrifices by kind
  int64_t SacrificeTimes2 = 0;
  int64_t SacrificeTimes3 = 0;
  int64_t CurrentBountyTaskSchedule = 0;
  int64_t CurrentBountyTaskLotteryNum = 0;
  int64_t CurrentBountyTaskLotteryIndex = 0;
  int64_t GuildGetRedGoldValue = 0;
  int64_t GuildSendRedCount = 0;
  int64_t GuildWater = 0;  // 1: the guild's tree was watered
  int64_t HelpBattleNum = 0;
  int64_t ColdWindForestIntoCount = 0;
  int64_t ColdWindForestEnterTime = 0;
  int64_t BorderInvasionConveneTimes = 0;
  int64_t BorderInvasionConveneLastTime = 0;
  int64_t BiaoCheRefreshTimes = 0;
  int64_t WolrdBossDamageAll = 0;
  int64_t WolrdBossDamageMax__ = 0;  // of today

  // Values of the world.
  int64_t BuyFunds_Count = 0;
  int64_t WorldBossState = 0;
  int64_t Service_State_Time = 0;  // when this server opened
  int64_t WorldServerState = 0;    // 1: joined to the world server
  int64_t WorldClusterNum = 0;
  int64_t JointServiceTime = 0;  // when the servers merged
  int64_t WorldServerResetTime = 0;
  int64_t masterWorldLevel = 0;
  int64_t worldLevel = 0;
  int64_t FundsBuyCounter = 0;
  int64_t BorderInvasionReward_2 = 0;
  int64_t ServerOpenYearSecondActiveDay = 0;
  int64_t Last1v1MatchTime = 0;
  int64_t Switch_Signin = 0;
  int64_t Switch_Login = 0;
  int64_t Switch_Funds = 0;
  int64_t Switch_LevelGift = 0;
  int64_t Switch_HappyCard = 0;
  int64_t Switch_MonthCard = 0;
  int64_t Switch_SoundToString = 1;  // speech becomes text in the chat

  // Who may speak: the level or the VIP level is enough.
  int64_t worldMinLevel = 0;
  int64_t worldMinVIP = 0;
  int64_t GuildChannelLimitLevel = 0;
  int64_t GuildChannelLimitVip = 0;
  int64_t severChannelLimitMinLevel = 0;  // across servers
  int64_t severChannelLimitMinVIP = 0;
  int64_t GuildNoticelLimitVip = 0;
  int64_t Friends_WisLimitLevel = 0;
  int64_t Friends_WisLimitVip = 0;
  int64_t Friends_WisLimitLevel1 = 0;
  int64_t Friends_WisLimitVip1 = 0;

  // VIP as it was bought and as it was lent. PlayerInfo has the levels in force.
  int64_t vipLv = 0;
  int64_t vipExp = 0;         // in hundredths
  int64_t vipExpireTime = 0;  // 1: never; 0: no VIP
  int64_t tempVipLv = 0;
  int64_t vipExpireTimeTmp = 0;

  int64_t EnterServerId = 0;      // where the player logged in
  int64_t RealServerId = 0;       // where the player is kept since servers merged
  int64_t Service_State_Day = 0;  // days since the server opened, as it counts them

  // Dungeons reached or passed, and entries left today.
  int64_t MainlineID = 0;
  int64_t MainlinePassMaxId = 0;
  int64_t TeamID = 0;
  int64_t ArtifactID = 0;
  int64_t EliteID = 0;
  int64_t FaBaoID = 0;
  int64_t SecretCopyOpen = 0;
  int64_t SecretCopyComplete = 0;
  int64_t SeaOfAbyssComplete = 0;
  int64_t fightCount = 0;
  int64_t enterCount = 0;
  int64_t assistantCount = 0;
  int64_t activeCount = 0;
  int64_t LoverFbCount = 0;
  List<msg::UnchartedFbCount> UnchartedFbCountData;
};

const Variants& info();

// Events. What a feature does with one value it tells with a HearsVariants.
inline constexpr std::string_view settled = "ZeroFuncReset";  // all sets of a login or a new day have come
inline constexpr std::string_view dayTold = "ServerDayTold";  // which day of the server it is
inline constexpr std::string_view worldLevelChanged = "WorldLevelChanged";  // and can be read
inline constexpr std::string_view vipChanged =
    "Player_OnVipChange";                                         // 0 its end, 1 the level, 2 a lent level
inline constexpr std::string_view vipRisen = "VipRisen";          // to that level
inline constexpr std::string_view vipExpGained = "VipExpGained";  // so much

bool EmojiOpen(int64_t groupId);
int64_t GetCrossFreeTime();  // free messages to other servers left today; may be below 0
bool IsNotRecharge();
bool IsNotContinuousCharge();
int64_t GetYanmoReviveCount();

int64_t raw(int64_t kind, int64_t index);  // as the server told it, or 0

// Called after every set of variants. One callback a name; a later one takes its place.
void SetInfo_CallBack(std::string_view name, Callback<> callback);

void SetAiFridayTime(int64_t time);
void SetCloudProgress(int64_t stage);  // taken, before the server tells

void SwitchAccount();  // some values stay until the next full set
void Clear();

void Init(const msg::GS2U_VariantDataSet& set);      // some variants changed
void Reset(const msg::GS2U_VariantDataSetAll& set);  // all variants of a kind
void GS2U_VipInfoSync(const msg::GS2U_VipInfoSync& vip);
void GS2U_VipInfoUpdate(const msg::GS2U_VipInfoUpdate& change);
void GS2U_ServerInfo(const msg::GS2U_ServerInfo& server);
void ServerTime(const msg::GS2U_ServerTime& time);
void GS2U_CopyMapProgress(const msg::GS2U_CopyMapProgress& progress);
void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& counts);

}  // namespace VariantDataSetInfo
