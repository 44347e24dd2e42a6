/*
 * Gives each entry of the main menu its place and works out which buttons it shows at the moment.
 * The place is settled once, in the constructor, by searching a constexpr table, which is ready
 * even for entries constructed during static initialization in other sources. The buttons are
 * built anew on each call: first the gate and the entry's own condition are asked, and only if all
 * agree are text, icon, red dot and press filled in. An empty list means that the entry shows
 * nothing now.
 */
#include "shared/menu/MainMenuEntry.h"

#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "shared/activities/ServerSwitchManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {
namespace {

// The order of the main menu's buttons, by their names. A button that isn't listed stands behind them all.
// clang-format off
constexpr std::string_view order[] = {
    "FriendBtn", "PlayerAttriBtn", "BagBtn", "EquipAlchemyBtn", "DragonFireBtn", "DeepHolyBtn", "DailyTaskBtn", "AutohostBtn",
    "CrossServerInvitBtn", "Btn_AntiAddiction", "AnYanEquipBtn", "XZBtn", "WorldServerBtn", "WorldLevelBtn", "WingBtn",
    "UpCareerBtn", "UnchartedTrialBtn", "TriggerBtn", "TujianBtn", "TripleHeavenBtn", "TheSeaOfDemons",
    "SyntheticBtn", "StrengthenBtn", "SOSThxBtn", "SOSBtn", "RuneBtn", "WeddingCallBtn", "PetBtn",
    "MountBtn", "WeddingBtn", "InviteCardBtn", "WeddingNowBtn", "WeddingOrderBtn", "EnegyOverflow",
    "LoversCardBoughtBtn", "LoversCardAskedBtn", "LoversBuyBtn", "LoverFightBtn", "ManorBtn", "KeepSakeBtn",
    "MainMenuPanelDy_GuildCamp", "GuildCampBtn", "GuildInviteBtn", "GuildBtn", "GuildContendHegemonyBtn",
    "RedPackageBtn", "GuildAuctionBtn", "GuardBtn", "GuardGuildBtn", "GatherSoulBtn", "MsgBtn",
    "FunOpenAdvanceNotice", "MailBtn", "DragonTowerBtn", "DragonGodBtn", "DivorceCertificateBtn",
    "DivorceResultBtn", "DivorceRequestBtn", "CoupleBtn", "ColdWindForest", "DateInviteBtn", "TeamCallBtn",
    "TeamInviteBtn", "TeamBtn", "ActionBtn", "Chongwu_NewDesc33", "Chongwu_NewDesc35", "Chongwu_NewDesc34",
    "Fuben_BaseDesc2", "Fuben_BaseDesc3", "Fuben_BaseDesc4", "Fuben_BaseDesc5", "Fuben_BaseDesc6",
    "NewMiaoShuDesc20", "DemonSquare_Desc8", "JumpWay_Desc291",
    "SkillBtn", "InspireBtn", "HolyVeinsBtn", "MaxLevelBtn", "AccomplishmentBtn", "TitleBtn", "PromotionBtn",
    "SeaFightBtn", "DartBtn", "YanmoBtn", "DoubleEscortBtn", "EscortBtn", "EscortHelpBtn", "QiLinBtn",
    "XOBtn", "ArenaBtn", "ArenaAwardBtn", "AshuraBtn", "AshuraOpenBtn", "BattleFieldBtn",
    "BattleFieldOpenBtn", "TheOmenBtn", "TheOmenNewsBtn", "WildBossActivityBtn", "WildBossBtn",
    "WorldBossBtn", "CloudBtn", "CloudCallBtn", "CloudNewBtn", "CloudNewCallBtn", "LoversBtn",
    "CrossServerBtn", "CrossServerOpenBtn", "OneFightBtn", "OneFightOpenBtn", "BourseBtn", "BourseCallBtn",
    "King1V1Btn", "King1V1GoToBtn", "King1V1GetBtn", "BattlePassBtn", "DayGiftBtn", "Promotion",
    "TimeBattleBtn", "WeekCardBtn", "RankingBtn", "FirstRechargeBtn", "DayRechargeBtn",
    "ContinuousRechargeBtn", "LimitGiftBtn", "DayDirectBtn", "ReEnterBtn", "ShopBtn", "AssistInspireBtn",
    "DivinePowerBattlefieldBtn", "VipBtn", "BorderBossesBtn", "BorderCollectingBtn", "BorderReportBtn",
    "BorderTreasureBtn", "KingOfDragonCityBtn", "ManorOpenBtn", "HolyWarRelicsLookedBtn", "NextDayAwardBtn",
    "RewardsBtn", "SevenRewardBtn1", "SignBtn", "DragonGod777Btn", "RotaryBtn", "SlotMachineBtn",
};
// clang-format on

int64_t placeOf(std::string_view name) { return std::ranges::find(order, name) - std::begin(order); }

}  // namespace

// The base is initialized before the member, so the name is read here before the definition is
// moved away. "FriendBtn" gets place 0 and "PlayerAttriBtn" 1, while an unlisted name gets the
// length of the table.
MainMenuEntry::MainMenuEntry(Definition definition, std::source_location at)
    : Registered(at, placeOf(definition.name)), definition(std::move(definition)) {}

List<MainMenuEntry::Button> MainMenuEntry::buttons() const {
  const bool locks =
      definition.gate.functionId && !GuideManager::areHidden();  // testers without guides see locked ones too
  // An entry whose gate names no function skips this check, but its switch and its own condition
  // still count.
  if (locks && (GuideManager::isLocked(definition.gate.functionId) ||
                !GuideManager::dayHasComeOrWaits(definition.gate.functionId)))
    return {};
  // This holds even while guides are hidden: only the function's lock and day are waived for
  // testers.
  if (definition.gate.switchId && !ServerSwitchManager::activityIsOpen(definition.gate.switchId)) return {};
  if (definition.shows && !definition.shows()) return {};
  // The feature's own list is returned as it is. None of the defaults below reach it, so its
  // buttons must bring their own text, icon, red dot and press.
  if (definition.buttons) return definition.buttons();

  Button button{
      .text = std::string(definition.name),
      .red = definition.red && guarded(definition.red),
      .press = definition.press,
      .state = definition.state,
      .says = definition.says};
  // Without a row for the function, the text stays the entry's name and the icon stays empty.
  if (auto function = OpenactionData.Get(definition.gate.functionId)) {
    button.text = function->Name;
    button.icon = function->photo;
  }
  // This has to follow the function's name in order to replace it. The function's icon stays.
  if (!definition.textKey.empty()) button.text = ScriptCallHost::phrase(definition.textKey);
  // The callback keeps its own copy of the id, so it needs neither this entry nor the local button
  // when it runs.
  if (!button.press) button.press = [id = definition.gate.functionId] { UIJumpManager::jumpToFunction(id); };
  return {std::move(button)};
}

}  // namespace layer
