/*
 * Takes in the server's numbered variants and spreads them over the named fields that info() hands
 * out. Init() takes an update, Reset() a full set, which first clears fields of its type; both
 * pass through take(), which records the raw numbers, lets put() read them into fields by the
 * tables of rows, and then calls the HearsVariants of that type and index. VIP, dungeon and server
 * messages write to the same fields through handlers of their own. SwitchAccount() and Clear()
 * bring fields back to a fresh state, and the traits in the tables decide what the former spares.
 */
#include "features/player/VariantDataSetInfo.h"

#include "config/VariantDef.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/bit.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/str.h"
#include "core/timer.h"
#include "features/menu/FunOpenAdvanceNoticeManager.h"
#include "features/player/GeniusSkillManager.h"
#include "features/player/HearsVariants.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VipManager.h"
#include "features/synthesis/SyntheticManager.h"
#include "host/GameSceneManager.h"
#include "host/InputPanel.h"
#include "host/LocalPlayer.h"
#include "host/Notices.h"
#include "host/PlatformToGame.h"
#include "host/PlayerPrefs.h"
#include "host/Screens.h"
#include "host/ScriptHostManager.h"
#include "shared/activities/BenefitManager.h"
#include "shared/buying/ShopManager.h"
#include "shared/notices/say.h"

namespace VariantDataSetInfo {
namespace {

using iochandler::onmsg;
using V = Variants;

struct State {
  Variants info;
  std::map<std::string, Callback<>, std::less<>> callbacks;
};
ModuleState<State> state;
// Holds the number as it came, also for an index that no row names, and is what raw() reads; the
// numbers of the big lists don't enter it.
AccountState<std::map<std::pair<int64_t, int64_t>, int64_t>> told;  // by kind and index

// How a field reads its variant. Bits count from 0.
struct Reading {
  // `some` cuts out the bits from first to last, both included, `equal` asks whether the value is
  // first, and `never` leaves the field to a HearsVariants.
  enum { all, some, equal, never } form = all;
  int64_t first = 0, last = 0;
};
constexpr Reading whole;
constexpr Reading bits(int64_t first, int64_t last) { return {Reading::some, first, last}; }
constexpr Reading bit(int64_t n) { return bits(n, n); }
constexpr Reading equals(int64_t value) { return {Reading::equal, value}; }
constexpr Reading byItsEffect{Reading::never};

// Powers of two, so a row can join them: lasting | kept is 3. The last two also name the kind of
// set that take() is working on, which is how a row marked for one kind is passed over in the
// other.
enum Trait {
  kept = 1,     // outlives a switch of accounts
  lasting = 2,  // outlives a full set that doesn't name it
  updates = 4,  // not in full sets
  fullSets = 8  // only in full sets
};

struct Row {
  int64_t index;
  std::variant<int64_t V::*, bool V::*, List<bool> V::*> field;
  Reading reading = whole;
  int traits = 0;
};

// Rows stand in the order of their index, as of() needs. For variant 13 the number 5, binary 101,
// sets FirstRechargeBuy and SecondRechargeGet and clears FirstRechargeGet and ThirdRechargeGet.
constexpr Row fixedPlayer[] = {
    {1, &V::Bag_MaxEnableCells},
    {2, &V::HeroBag_MaxEnableCells},
    {3, &V::HeroPieceBag_MaxEnableCells},
    {4, &V::EquipBag_MaxEnableCells},
    {5, &V::EquipPieceBag_MaxEnableCells},
    {6, &V::BattleSoultBag_MaxEnableCells},
    {7, &V::ArtiBag_MaxEnableCells},
    {8, &V::ArmsBag_MaxEnableCells},
    {9, &V::TreaBag_MaxEnableCells},
    {10, &V::TreaPieceBag_MaxEnableCell},
    {11, &V::FashionBag_MaxEnableCells},
    {12, &V::GemBag_MaxEnableCells},
    {13, &V::FirstRechargeBuy, bit(0)},
    {13, &V::FirstRechargeGet, bit(1)},
    {13, &V::SecondRechargeGet, bit(2)},
    {13, &V::ThirdRechargeGet, bit(3)},
    {14, &V::BigLifeCardState, bits(0, 3)},
    {14, &V::LifeCardState, bits(16, 19)},
    {15, &V::EnergyRecoverTime},
    {16, &V::StaminaRecoverTime},
    {18, &V::DownLoadReward, whole, lasting},
    {19, &V::FightValueRecoverTime},
    {20, &V::BattleValue},
    {21, &V::SubscribeTime},
    {22, &V::TotalRechargeData, bits(1, 3)},
    {23, &V::ContinuousChargeGet, whole, lasting},
    {24, &V::IsReName, equals(1)},
    {25, &V::UsedMopUpValue},
    {26, &V::UsedMopUpValueRecoverTime},
    {29, &V::isGetAwardItem, bits(0, 15)},
    {29, &V::RechargeFirst, bit(22)},
    {29, &V::RechargeDay, bit(25)},
    {30, &V::BoughtMopUpValue},
    {34, &V::KillMonsterCount, whole, kept | updates},
    {36, &V::DayRechargeServerTime},
    {39, &V::DayRechargeAward},
    {40, &V::TotalRechargeAward},
    {41, &V::ChangeNameTimes},
    {43, &V::YMLXDone},
    {47, &V::HeroDrawLevelCount, whole, kept},
    {51, &V::hasBundlePhone, whole, kept},
    {53, &V::DNTGhasNumber, whole, kept},
    {54, &V::NotShowFieldBossMessageBox, bit(1)},
    {54, &V::NotShowManorBossMessageBox, bit(2)},
    {56, &V::GuildClearTimes},
    {57, &V::HomeBoxGuide, equals(1)},
    {59, &V::FieldHelpTipsShowNum},
    {64, &V::ChangeSexCount},
    {69, &V::MaxPower},
    {75, &V::LoginDay},
    {77, &V::FirstRechargeTime},
    {79, &V::zeroGuildRank},
    {92, &V::serverSetting, whole, kept},
    {96, &V::CareerChangeCd, whole, lasting},
    {100, &V::btcs},
    {101, &V::CPStep},
    {102, &V::shlcs},
    {103, &V::shljz},
    {105, &V::shlcszb},
    {106, &V::shljzzb},
    {107, &V::btcssingle},
    {114, &V::campcd},
    {116, &V::ArtiFreeNum, whole, kept},
    {117, &V::ArtiPayNum, whole, kept},
    {119, &V::DragonTowerID, whole, kept},
    {121, &V::DragonTowerPreID, whole, kept},
    {122, &V::RunePosOpenNum, whole, kept},
    {123, &V::AstroAssistNum, whole, kept},
    {124, &V::EquipAlchemyLevel, whole, kept},
    {125, &V::EquipAlchemyExp, whole, kept},
    {126, &V::OfflineAutoHost, whole, kept},
    {129, &V::ArenaOwnNum, whole, kept},
    {130, &V::DragonTowerPassCount, whole, kept},
    {134, &V::BattlePetCfgId, whole, kept},
    {135, &V::BattleWingCfgId, whole, kept},
    {136, &V::DragonGodBattleID, whole, kept},
    {137, &V::BattleMountCfgId, whole, kept},
    {138, &V::Master_EquipLv},
    {139, &V::Master_EquipAddLv},
    {140, &V::Master_GemLv},
    {141, &V::Master_GemRefineLv},
    {142, &V::BagUnLockCount},
    {143, &V::GatherSoulBattleValue, whole, kept},
    {150, &V::TotalBattleValueRatio1, whole, kept},
    {151, &V::TotalBattleValueRatio2, whole, kept},
    {152, &V::ArenaSequenceCountMax, whole, lasting},
    {153, &V::ArenaSequenceCount, whole, lasting},
    {155, &V::BountyTaskVipExp_Type, whole, kept},
    {158, &V::GeniusPoint, whole, kept},
    {159, &V::GeniusResetCount, whole, kept},
    {160, &V::ChatEmoji},
    {162, &V::ArenaHistroyMax, whole, kept},
    {165, &V::RedValueEndTime},
    {168, &V::LoginRewardDay, whole, kept},
    {169, &V::FirstZeroRMBBuy, bit(1)},
    {169, &V::SecondZeroRMBBuy, bit(2)},
    {169, &V::ThirdZeroRMBBuy, bit(3)},
    {172, &V::vipTempFirstTime},
    {173, &V::vipTempRemind1, bit(1)},
    {173, &V::vipTempRemind2, bit(2)},
    {175, &V::DemonDungeonCDTime, whole, kept},
    {178, &V::YesterdayVip, whole, kept},
    {179, &V::OrnamentMasterLv, whole, kept},
    {180, &V::CoreRuneOpenCount, whole, kept},
    {181, &V::AiFridayTime, whole, lasting},
    {182, &V::BorderInvasionReward_1, whole, kept},
    {184, &V::GodGeniusPoint, whole, kept},
    {185, &V::FirstShowOldEquip, equals(0), kept},
};

// These indexes belong to m_big_list and are a numbering apart: 23 here is WolrdBossDamageMax,
// while 23 in the table above is ContinuousChargeGet.
constexpr Row fixedPlayerBig[] = {
    {23, &V::WolrdBossDamageMax},
    {154, &V::BountyTaskVipExp, whole, kept},
    {166, &V::DemonSquareMaxExp, whole, fullSets},
};

// ExorcismTheOmenEnterCount has two sources: full sets bring it as 68 and updates as 93, and the
// traits keep either number from being read in the wrong kind of set.
constexpr Row dynamicPlayer[] = {
    {1, &V::HomeEventCount},
    {2, &V::RechargeNum30},
    {3, &V::BigLifeCardDayState, bit(1)},
    {3, &V::LifeCardDayState, bit(2)},
    {4, &V::isRepair},
    {5, &V::DNTGResetCount},
    {7, &V::costReviveNum, whole, kept},
    {8, &V::isJoinGuildSacrifice},
    {9, &V::GuildExchangeTImes, whole, kept},
    {10, &V::GuildRed, whole, lasting | fullSets},
    {12, &V::CloudProgress, bits(0, 31)},
    {13, &V::PLAYER_RESET_ChatFreeNum_13, whole, kept},
    {14, &V::SeaFightFreeBoxTime},
    {15, &V::StormDCPraise},
    {17, &V::WolrdBossBuffID1},
    {18, &V::WolrdBossBuffID1Num},
    {19, &V::WolrdBossBuffID2},
    {20, &V::WolrdBossBuffID2Num},
    {21, &V::WorldBossBuyDungeonNum},
    {22, &V::FreeEnergy1, bit(1)},
    {22, &V::FreeEnergy2, bit(2)},
    {22, &V::FreeEnergy3, bit(3)},
    {24, &V::GMAsk},
    {25, &V::DungeonArtiBuyDungeonNum},
    {26, &V::VipAward, bit(1)},
    {26, &V::isGetFreeVipVal, bit(2)},
    {26, &V::isGetAFA, bit(3)},
    {26, &V::AlreadyGetKingGuildReward, bit(17), kept},
    {26, &V::isGetKingOfDCDailyAward, bit(19), kept},
    {26, &V::GetDragonKnightDailyReward, bit(20), kept},
    {26, &V::GetLoginNoticeDailyReward, bit(21), kept},
    {27, &V::MainMopUpBuyCount},
    {28, &V::HadBoughtTimes},
    {30, &V::DungeonGuildBuyDungeonNum},
    {31, &V::BattleValueBuyTimes},
    {32, &V::BjDuoBaoJoinTimes},
    {34, &V::WorshipPlayerTimes},
    {35, &V::ThankserAwardTimes, bits(0, 7)},
    {35, &V::HelperAwardTimes, bits(8, 15)},
    {35, &V::HelpCoin, bits(16, 31)},
    {36, &V::GiveGiftTimes},
    {36, &V::IsPresentedHighGift, bit(1)},
    {36, &V::IsReceivedHighGift, bit(2)},
    {38, &V::DungeonTeamBuyDungeonNum},
    {39, &V::FateReward, whole, kept},
    {40, &V::GuildDonateCountPerDay, whole, kept},
    {41, &V::IsGotManorReward, whole, kept},
    {42, &V::FateRewardExp, whole, kept},
    {43, &V::ReceiveedNormalGiftTimes},
    {44, &V::GuildWishTimes},
    {45, &V::GuildWishGiveCount},
    {46, &V::YanmoLastEnterTime},
    {47, &V::TodayLoveValue},
    {48, &V::GuildCallNumOneDay},
    {51, &V::todayIsQuitGuild},
    {53, &V::dungeonEnterTime},
    {57, &V::DailyRecharge},
    {58, &V::GuildMoneyTimes, whole, kept},
    {59, &V::RechargeNum6},
    {60, &V::HadBoughtBoxKeyTimes, whole, kept},
    {62, &V::EscortTimes, whole, kept},
    {63, &V::TheSeaOfDemonsIntoCount, whole, kept},
    {64, &V::TheSeaOfDemonsEnterTime},
    {65, &V::DatingTimes},
    {66, &V::TheOmenNumOneDay, whole, kept},
    {67, &V::VIPTheOmenNumOneDay, whole, kept},
    {68, &V::ExorcismTheOmenEnterCount, whole, kept | fullSets},
    {69, &V::ExorcismTheOmenBuyCount, whole, kept},
    {70, &V::ExorcismTheOmenNumOneDay, whole, kept},
    {72, &V::ArenaChallengeNum, whole, kept},
    {73, &V::ArenaBuyNum, whole, kept},
    {74, &V::EquipFreeRefreshTime, whole, kept},
    {75, &V::SacrificeTimes1, whole, kept},
    {76, &V::SacrificeTimes2, whole, kept},
    {77, &V::SacrificeTimes3, whole, kept},
    {78, &V::CurrentBountyTaskSchedule, whole, kept},
    {79, &V::CurrentBountyTaskLotteryNum, whole, kept},
    {80, &V::CurrentBountyTaskLotteryIndex, whole, kept},
    {81, &V::GuildGetRedGoldValue, whole, kept},
    {82, &V::GuildSendRedCount, whole, kept},
    {83, &V::GuildWater, whole, kept},
    {84, &V::HelpBattleNum},
    {85, &V::ColdWindForestIntoCount, whole, kept},
    {86, &V::ColdWindForestEnterTime, whole, kept},
    {91, &V::BorderInvasionConveneTimes, whole, kept},
    {92, &V::BorderInvasionConveneLastTime, whole, kept},
    {93, &V::ExorcismTheOmenEnterCount, whole, kept | updates},
    {95, &V::BiaoCheRefreshTimes, whole, kept},
};

constexpr Row dynamicPlayerBig[] = {
    {15, &V::WolrdBossDamageAll},
    {16, &V::WolrdBossDamageMax__},
};

// The row for worldLevel is there for Reset() and SwitchAccount(), which walk the rows; its value
// comes in through changeWorldLevel(), which has to send a message before the field changes.
constexpr Row world[] = {
    {1, &V::BuyFunds_Count},
    {2, &V::WorldBossState},
    {3, &V::Service_State_Time},
    {5, &V::WorldServerState, whole, lasting | kept},
    {6, &V::WorldClusterNum, whole, lasting | kept},
    {7, &V::JointServiceTime, whole, fullSets},
    {9, &V::WorldServerResetTime, whole, lasting | kept},
    {10, &V::masterWorldLevel},
    {14, &V::worldMinLevel, whole, lasting | kept},
    {15, &V::worldMinVIP, whole, lasting | kept},
    {16, &V::worldLevel, byItsEffect},
    {21, &V::GuildChannelLimitLevel, whole, lasting | kept},
    {22, &V::GuildChannelLimitVip, whole, lasting | kept},
    {23, &V::severChannelLimitMinLevel, whole, lasting | kept},
    {24, &V::severChannelLimitMinVIP, whole, lasting | kept},
    {25, &V::GuildNoticelLimitVip, whole, lasting | kept},
    {29, &V::Friends_WisLimitLevel, whole, lasting | kept},
    {30, &V::Friends_WisLimitVip, whole, lasting | kept},
    {33, &V::FundsBuyCounter, whole, kept},
    {35, &V::BorderInvasionReward_2, whole, kept},
    {53, &V::ServerOpenYearSecondActiveDay, whole, fullSets},
    {63, &V::Friends_WisLimitLevel1, whole, lasting | kept},
    {64, &V::Friends_WisLimitVip1, whole, lasting | kept},
    {65, &V::Last1v1MatchTime, whole, kept},
    {81, &V::Switch_Signin},
    {82, &V::Switch_Login},
    {83, &V::Switch_Funds},
    {84, &V::Switch_LevelGift},
    {85, &V::Switch_HappyCard},
    {86, &V::Switch_MonthCard},
    {99, &V::Switch_SoundToString},
};

// What else a variant sets off, right after its fields have changed. Features tell their own.

// Whoever hears of a new world level still reads the old one.
void changeWorldLevel(int64_t level) {
  // Nothing happens only if the field and the stored preference both agree with the new level. A
  // full set has put the field to 0 by then, so a level other than 0 in it goes through with the
  // messages even if it is the same as before.
  if (level == state->info.worldLevel && level == PlayerPrefs::GetInt("worldLevel")) return;
  onmsg("worldLevelHaveChange");
  state->info.worldLevel = level;
  // This second message comes after the field was set, so its listeners can read the new level
  // from info().
  onmsg(worldLevelChanged);
  FunOpenAdvanceNoticeManager::CheckWillOpenFun(true);
}

constexpr auto fixed = Variant_Type_FixedPlayer, daily = Variant_Type_DynamicPlayer,
               ofWorld = Variant_Type_World;
constexpr auto updatesOnly = HearsVariants::updates, fullSetsOnly = HearsVariants::fullSets;
// take() finds these through HearsVariants::all(), not through this array. An index needs no row
// to be heard: ofWorld 100 has none and still reaches BenefitManager.
const HearsVariants effects[]{
    {fixed, 13, [] { onmsg("ShowGrowthFundBtn"); }, updatesOnly},
    {fixed, 23, [] { onmsg("ContinuousChargeBtActive"); }},
    {fixed, 123, [] { onmsg("TujianRedPoint"); }},
    {fixed, 130,
     [] {
       SyntheticManager::RefreshRedPointData_ByIndexList({1001, 1002, 1003});
     }},
    {fixed, 138, [] { onmsg("master_equiplv"); }},
    {fixed, 139, [] { onmsg("master_equipaddlv"); }},
    {fixed, 140, [] { onmsg("master_gemlv"); }},
    {fixed, 141, [] { onmsg("master_gemrefinelv"); }},
    {fixed, 158, [] { GeniusSkillManager::UpdateRedPoint(2); }, updatesOnly},
    {fixed, 160, [] { onmsg(emojisUnlocked); }},
    {fixed, 168,
     [] {
       onmsg("LoginRewardBtnRedPoint");
       onmsg("LoginRewardDayRefresh");
     }},
    {fixed, 179, [](int64_t level) { say("AutoExport2256", level); }, updatesOnly},
    {fixed, 181, SetAiFridayTime},
    {fixed, 184,
     [](int64_t points) {
       if (points > 0) onmsg("SetAttriRedPoint");
     },
     fullSetsOnly},
    {daily, 7, [](int64_t revivals) { onmsg("RebornGoldCostRefresh", revivals); }, updatesOnly},
    {daily, 18, [] { onmsg("OnYanmoReviveChange"); }},
    {daily, 79, [] { onmsg("SetTaskLotteryBtnAble"); }, updatesOnly},
    {ofWorld, 3, [] { send(msg::U2GS_ServerTime{}); }},
    {ofWorld, 5, [](int64_t joined) { GameSceneManager::isWorldServerState(joined == 1); }},
    {ofWorld, 16, changeWorldLevel},
    {ofWorld, 99, [](int64_t on) { PlatformToGame::SoundToString(on != 0); }},
    {ofWorld, 100, [](int64_t on) { BenefitManager::SetActivityOpenList(20, on == 1); }},
};

struct Kind {
  std::span<const Row> info, big;
};
// The type of a set, less 1, is the position here, so type 1 takes the first pair; another order
// would send values to the wrong fields.
constexpr Kind kinds[] = {
    {fixedPlayer, fixedPlayerBig},
    {dynamicPlayer, dynamicPlayerBig},
    {world, {}},
};
const Kind* kindOf(int64_t type) {
  return type >= 1 && type <= std::ssize(kinds) ? &kinds[type - 1] : nullptr;
}

template <class F>
void eachRow(const Kind& kind, F&& use) {
  for (const Row& row : kind.info) use(row);
  for (const Row& row : kind.big) use(row);
}

// Also used to clear, with the value 0, and the reading still applies: FirstShowOldEquip, which
// asks whether the value equals 0, comes out true.
void put(const Row& row, int64_t value) {
  const Reading& read = row.reading;
  const uint64_t bits = bit::bits(value);
  std::visit(
      [&](auto field) {
        auto& to = state->info.*field;
        using To = std::remove_reference_t<decltype(to)>;
        if constexpr (std::is_same_v<To, List<bool>>) {
          // A list takes one bit per entry, starting at read.first; its own length decides how
          // many, so it must have its size beforehand.
          for (int64_t i = 0; i < to.size(); ++i) to[i] = bits >> (read.first + i) & 1;
        } else if (read.form == Reading::some) {
          // Variant 14 holding 131075, which is 2 * 65536 + 3, gives BigLifeCardState 3 from bits
          // 0 to 3 and LifeCardState 2 from bits 16 to 19: the shift drops what lies below and the
          // mask, 15 for four bits, what lies above. Building the mask from 2 rather than 1 lets
          // it span all 64 bits without a shift by 64, which C++ leaves undefined.
          to = static_cast<To>(bits >> read.first & ((uint64_t{2} << (read.last - read.first)) - 1));
        } else {
          to = static_cast<To>(read.form == Reading::equal ? value == read.first : value);
        }
      },
      row.field);
}

template <class Entry>
constexpr auto of(int64_t index, std::span<const Entry> table) {
  // Yields the rows of the index by binary search, four for variant 13 of the first table, and an
  // empty range when no row has it.
  return std::ranges::equal_range(table, index, {}, &Entry::index);
}
// A row put in out of order stops the build here instead of being missed by the search at run
// time.
static_assert(std::ranges::all_of(kinds, [](const Kind& kind) {  // what the search relies on
  return std::ranges::is_sorted(kind.info, {}, &Row::index) &&
         std::ranges::is_sorted(kind.big, {}, &Row::index);
}));

void take(const List<msg::VariantValue>& values, std::span<const Row> rows, Trait set, auto heard) {
  // Leaves the trait of the other kind of set: for updates (4) it is 8, so rows marked fullSets
  // are skipped.
  const int others = (updates | fullSets) & ~set;
  for (const auto& value : values)
    guarded([&] {
      for (const Row& row : of(value.m_index, rows))
        if (!(row.traits & others) && row.reading.form != Reading::never) put(row, value.m_value);
      // By now the rows of this value have been written, so a listener reads the new fields;
      // values further down the list haven't been applied yet.
      heard(value);
    });
}

template <class Set>
void take(const Set& set, Trait trait) {
  const Kind* kind = kindOf(set.m_variant_type);
  if (!kind) return;
  // The raw numbers of the whole list are recorded before the first listener is called, so raw()
  // is already up to date for it.
  for (const auto& value : set.m_info_list)
    if (value.m_index >= 1 && value.m_index <= Max_Variant_Count)
      told->insert_or_assign({set.m_variant_type, value.m_index}, value.m_value);
  take(set.m_info_list, kind->info, trait, [&](const msg::VariantValue& value) {
    const auto other = trait == updates ? HearsVariants::fullSets : HearsVariants::updates;
    for (const HearsVariants* hears : HearsVariants::all())
      if (hears->index == value.m_index && hears->type == set.m_variant_type && hears->when != other)
        hears->hears(value.m_value);
  });
  // Big values only fill fields; no listener hears of them.
  take(set.m_big_list, kind->big, trait, [](const msg::VariantValue&) {});
}

// Assigning over a stored callback while it runs would destroy what is being executed, hence the
// loop over a copy.
void callBack() {
  auto callbacks = state->callbacks;  // one may replace itself
  for (const auto& [name, callback] : callbacks) callback();
}

void OnLoad() {
  timer::setServerTimes([] {
    return timer::ServerTimes{state->info.Service_State_Time, state->info.JointServiceTime};
  });
}

void FuncReset() { onmsg(settled); }

// The player's id is part of the key, so accounts that share a device count their days apart: tag
// Gift and id 42 give Gift42.
std::string mark(std::string_view tag) { return str(tag, PlayerInfo::me().id); }

// An expiry of 1 means without end and 0 means none at all; another number is a time, and that
// very moment still counts.
bool lasts(int64_t expireTime) {
  return expireTime == 1 || (expireTime != 0 && timer::time() <= static_cast<double>(expireTime));
}

}  // namespace

const Variants& info() { return state->info; }

// A variant that hasn't come and one that came as 0 both give 0.
int64_t raw(int64_t kind, int64_t index) {
  auto value = told->find({kind, index});
  return value == told->end() ? 0 : value->second;
}

void Init(const msg::GS2U_VariantDataSet& set) {
  take(set, updates);
  callBack();
}

// A full set stands for the complete state of its type. What it doesn't name is forgotten, raw
// numbers included, save the fields whose rows are lasting.
void Reset(const msg::GS2U_VariantDataSetAll& set) {
  std::erase_if(*told, [&](const auto& value) { return value.first.first == set.m_variant_type; });
  if (const Kind* kind = kindOf(set.m_variant_type)) {
    eachRow(*kind, [](const Row& row) {
      if (!(row.traits & lasting)) put(row, 0);
    });
    // The rows have just cleared Switch_SoundToString, but the platform hears of it only when a
    // set names variant 99, so it is switched off here first; the set can switch it on again.
    if (set.m_variant_type == Variant_Type_World) PlatformToGame::SoundToString(false);
  }
  take(set, fullSets);

  // The sets of a login come in a burst; what follows them is done once.
  timer::CancelDelay("VariantDataSetInfo_Reset");
  // The shared name lets a later Reset() cancel this wait and begin it again, so `settled` goes
  // out once the wait after the last set has run out.
  timer::Delay(5, FuncReset, "VariantDataSetInfo_Reset");
  send(msg::U2GS_ServerTime{});
  callBack();
  onmsg("AfterResetVDSI");
}

// Registering a name again replaces its earlier callback. Callbacks run after each Init() and
// Reset() and aren't told which variant changed.
void SetInfo_CallBack(std::string_view name, Callback<> callback) {
  state->callbacks.insert_or_assign(std::string(name), std::move(callback));
}

void SetAiFridayTime(int64_t time) {
  state->info.AiFridayTime = time;
  onmsg("AiFridayTimeChange");
}

void SetCloudProgress(int64_t stage) { state->info.CloudProgress[stage] = true; }

// Fields named by a row go back to their defaults unless the row is kept. When several rows share
// a field, one row that isn't kept is enough to reset it, so their traits have to agree.
void SwitchAccount() {
  Variants& info = state->info;
  const Variants fresh{};
  for (const Kind& kind : kinds) {
    eachRow(kind, [&](const Row& row) {
      if (!(row.traits & kept)) std::visit([&](auto field) { info.*field = fresh.*field; }, row.field);
    });
  }
  // No row names these, since other messages fill them; a new field of that sort has to be added
  // here to start from 0 for the next account.
  for (auto field :
       {&V::TeamID, &V::MainlineID, &V::MainlinePassMaxId, &V::ArtifactID, &V::EliteID, &V::FaBaoID,
        &V::SecretCopyOpen, &V::SecretCopyComplete, &V::SeaOfAbyssComplete, &V::fightCount, &V::enterCount,
        &V::assistantCount, &V::activeCount, &V::LoverFbCount, &V::Service_State_Day})
    info.*field = 0;
  info.UnchartedFbCountData.clear();
}

// Goes by this list and ignores the traits: AlreadyGetKingGuildReward is kept by SwitchAccount()
// but reset here.
void Clear() {
  Variants& info = state->info;
  const Variants fresh{};
  for (auto field :
       {&V::VipAward,
        &V::isGetFreeVipVal,
        &V::isGetAFA,
        &V::RechargeFirst,
        &V::RechargeDay,
        &V::FirstRechargeBuy,
        &V::FirstRechargeGet,
        &V::SecondRechargeGet,
        &V::ThirdRechargeGet,
        &V::FirstRechargeTime,
        &V::DayRechargeServerTime,
        &V::DayRechargeAward,
        &V::TotalRechargeAward,
        &V::FirstZeroRMBBuy,
        &V::SecondZeroRMBBuy,
        &V::ThirdZeroRMBBuy,
        &V::ChangeNameTimes,
        &V::AlreadyGetKingGuildReward,
        &V::isGetKingOfDCDailyAward,
        &V::GetDragonKnightDailyReward,
        &V::GetLoginNoticeDailyReward,
        &V::DownLoadReward,
        &V::MaxPower,
        &V::AiFridayTime,
        &V::CareerChangeCd})
    info.*field = fresh.*field;
  info.IsReName = false;
  info.isGetAwardItem = fresh.isGetAwardItem;
}

// Days are those of the server, counted from its opening: they don't turn at the device's midnight.
bool IsOneNewDay(std::string_view tag) { return PlayerPrefs::GetInt(mark(tag), -1) != timer::ServerDay(); }

void SetDayVariableAsOld(std::string_view tag) {
  if (!IsOneNewDay(tag)) return;
  PlayerPrefs::SetInt(mark(tag), timer::ServerDay());
  PlayerPrefs::Save();
}

// -1 is also what IsOneNewDay() assumes for a tag that was never stored, so the tag counts as new
// again.
void ClearDayVariable(std::string_view tag) {
  PlayerPrefs::SetInt(mark(tag), -1);
  PlayerPrefs::Save();
}

// Group 1 needs no unlocking; group 3 asks for position 2 of the number from fixed variant 160.
bool EmojiOpen(int64_t groupId) { return groupId == 1 || bit::pos(state->info.ChatEmoji, groupId - 1); }

int64_t GetCrossFreeTime() {
  int64_t free = VipManager::GetVipFunData(2006, VipManager::GetVipLv());
  return math::difference(free, state->info.PLAYER_RESET_ChatFreeNum_13);
}

bool IsNotRecharge() { return state->info.FirstRechargeGet != 1; }

bool IsNotContinuousCharge() {
  return state->info.ContinuousChargeGet != 1 && state->info.ContinuousChargeGet != 0;
}

// Reads the field of daily variant 18, the one whose listener sends OnYanmoReviveChange.
int64_t GetYanmoReviveCount() { return state->info.WolrdBossBuffID1Num; }

void GS2U_VipInfoSync(const msg::GS2U_VipInfoSync& vip) {
  Variants& info = state->info;
  info.vipLv = vip.m_lv;
  info.vipExp = vip.m_exp;
  info.vipExpireTime = vip.m_expire_time;
  info.tempVipLv = vip.m_lv_tmp;
  info.vipExpireTimeTmp = vip.m_expire_time_tmp;
  // info keeps the level as sent, even past its expiry, while PlayerInfo gets the level in force,
  // which is 0 once it has run out.
  PlayerInfo::SetVip(lasts(info.vipExpireTime) ? info.vipLv : 0);
  PlayerInfo::SetVipLvTmp(info.tempVipLv);
}

namespace {

enum VipChange { expiry = 0, realLevel = 1, lentLevel = 2 };  // as the event tells it

void gainVipExp(int64_t exp) {
  // Each total is cut to whole hundreds before the subtraction, so this counts hundreds crossed:
  // from 250 to 310 is 3 - 2 = 1, although only 60 were gained. The old total is needed here, so
  // it is overwritten afterwards.
  int64_t gain = exp / 100 - state->info.vipExp / 100;
  state->info.vipExp = exp;
  if (gain >= 1) onmsg(vipExpGained, gain);
}

void lendVip(int64_t level) {
  // Compared before SetVipLvTmp() overwrites the old level; ShopManager is called only for a rise.
  bool rises = level > PlayerInfo::me().vipLvTmp;
  PlayerInfo::SetVipLvTmp(level);
  if (rises) ShopManager::NeedShowVipGiftRed();
}

void riseVip(int64_t level) {
  PlayerInfo::SetVip(level);
  ShopManager::NeedShowVipGiftRed();
  onmsg(vipRisen, level);
}

void tellOfVip(VipChange change) {
  onmsg(vipChanged, int64_t{change});
  for (auto event :
       {"GodBlessPanel_RefreshData", "ShowGrowthFundBtn", "DailyTaskPanelRefreshBottom",
        "OneKeyUpLevelCostText"})
    onmsg(event);
  for (auto event : {"CheckPetRedPoint", "CheckWingRedPoint", "CheckMountRedPoint"}) onmsg(event);
  onmsg("UpdataDalyTaskAllRed", 1);
}

}  // namespace

// Each entry of the update is a field number and its value: 1 the level, 2 the experience, 3 the
// level's expiry, 4 the lent level and 5 the lent level's expiry. Several may come at once, but
// tellOfVip() runs at most once, with the cause of the last entry that set one.
void GS2U_VipInfoUpdate(const msg::GS2U_VipInfoUpdate& update) {
  Variants& info = state->info;
  const int64_t before = info.vipLv;
  bool levelCame = false;
  std::optional<VipChange> change;
  for (const auto& [index, value] : update.m_datas) {
    switch (index) {
      case 1:
        info.vipLv = value;
        levelCame = true;
        change = realLevel;
        break;
      case 2: gainVipExp(value); break;
      case 3:
        info.vipExpireTime = value;
        PlayerInfo::SetVip(lasts(value) ? info.vipLv : 0);
        change = expiry;
        break;
      case 4:
        info.tempVipLv = value;
        if (value == PlayerInfo::me().vipLvTmp) break;
        lendVip(value);
        change = lentLevel;
        break;
      case 5:
        info.vipExpireTimeTmp = value;
        change = expiry;
        break;
    }
  }
  // Decided after the loop because the expiry may stand behind the level in the list. A rise from
  // 4 to 5 with an expiry that has passed sets 0 in PlayerInfo and announces no rise.
  if (levelCame && !lasts(info.vipExpireTime)) PlayerInfo::SetVip(0);
  else if (levelCame && info.vipLv > before) riseVip(info.vipLv);
  if (change) tellOfVip(*change);
  if (PlayerInfo::me().vip == 0) onmsg("UpdataDalyTaskAllRed", 1);
}

void GS2U_ServerInfo(const msg::GS2U_ServerInfo& server) {
  state->info.EnterServerId = server.m_enter_server_id;
  state->info.RealServerId = server.m_real_server_id;
}

void ServerTime(const msg::GS2U_ServerTime& time) {
  // Stored before dayTold goes out, so its listeners read the new day.
  state->info.Service_State_Day = time.m_serverDay;
  onmsg(dayTold);
  FunOpenAdvanceNoticeManager::CheckWillOpenFun(true);
}

void GS2U_CopyMapProgress(const msg::GS2U_CopyMapProgress& progress) {
  struct Fields {
    int64_t dungeonType;
    int64_t V::*reached, V::*won;
  };
  // A null member marks a number that has no field, such as the dungeon won for type 4. These
  // fields are among those that SwitchAccount() zeroes by name, and a new one belongs in that list
  // too.
  static constexpr Fields all[] = {
      {1, &V::MainlineID, &V::MainlinePassMaxId},
      {4, &V::TeamID, nullptr},
      {6, &V::ArtifactID, nullptr},
      {15, &V::EliteID, nullptr},
      {17, &V::FaBaoID, nullptr},
      {29, &V::SecretCopyOpen, &V::SecretCopyComplete},
      {37, nullptr, &V::SeaOfAbyssComplete},
  };
  for (const auto& dungeon : progress.m_infoList) {
    for (const Fields& fields : all) {
      if (fields.dungeonType != dungeon.m_dungeonType) continue;
      if (fields.reached) state->info.*fields.reached = dungeon.m_dungeonID;
      if (fields.won) state->info.*fields.won = dungeon.m_winDungeonID;
    }
  }
}

void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount& counts) {
  Variants& info = state->info;
  info.fightCount = counts.m_fightCount;
  info.enterCount = counts.m_enterCount;
  info.assistantCount = counts.m_assistantCount;
  info.activeCount = counts.m_activeCount;
  info.LoverFbCount = counts.m_coupleCount;
  info.UnchartedFbCountData = counts.m_activeExtendFightCountList;
}

}  // namespace VariantDataSetInfo

// The source location goes to Listed, while take() matches type, index and when before it calls
// hears.
HearsVariants::HearsVariants(
    Variant_Type type, int64_t index, Callback<int64_t> hears, When when, std::source_location at)
    : Listed(at), type(type), index(index), hears(std::move(hears)), when(when) {}

MODULE(
    "manager/VariantDataSetInfo", VariantDataSetInfo, OnLoad, SwitchAccount, Clear, IsOneNewDay,
    SetDayVariableAsOld, ClearDayVariable, IsNotRecharge, IsNotContinuousCharge)
