/*
 * Loads modules in a fixed order: one list front to back, then two modules that are handed to the
 * host by path, then a second list, and last whatever else lies under "manager/". The position in
 * a list is therefore part of the behaviour, because a module can count on those before it and not
 * on those behind it. The lists hold paths, not functions, and a path has to match the name that
 * the module registers with MODULE, odd spelling included. Both lists also name modules under
 * "ui/", which the closing sweep of "manager/" doesn't cover.
 */
#include "core/Module.h"
#include "host/GameSceneManager.h"
#include "host/HostTaskManager.h"

namespace layer {

// Loads the feature managers. Those that aren't listed load at the end, so a new one needn't be added.
namespace managers {
namespace {

// clang-format off
constexpr std::string_view modulesUpToEquipment[] = {
    "manager/CManager", "manager/Used", "manager/UseItemJump", "manager/DataManager", "manager/OpenUI",
    "manager/RedPointTips", "manager/CfgComFunc", "manager/ItemBagBaseClass", "manager/PlayerInfo",
    "manager/ItemBagMessage", "manager/PopupManager", "manager/PopupCloseManager",
    "manager/GuildStationManager", "manager/GuildManager", "manager/GuideTask", "manager/GuildBonfire",
    "manager/GuildInfo", "manager/UIJumpManager", "manager/NewChatManager",
    "ui/Communication/ChatDataManager", "manager/ModelManager", "manager/MainMenuManager",
    "manager/ActionHintInfoManager", "manager/ASystrmManager", "manager/FBInfo", "manager/FBManager",
    "manager/Variant", "manager/EquipBagBaseScript", "manager/MessageBoxUIPanel",
    "manager/MessageBoxTeamPanel", "manager/GuildCallPanel", "manager/MessageBoxManager",
    "manager/ItemBagFilter", "ui/LoginAward/LoginRewardManager", "manager/EquipLevelUp",
    "manager/SkillManager", "manager/ShopManager", "manager/EquipMessage", "manager/FateManager",
    "manager/FashionBagBaseScript", "manager/GemBagBaseScript", "manager/CheckTeamManager",
    "manager/RewardsManager", "ui/SocialPanel/SocialManager", "manager/TheOmenManager",
    "manager/LordRingManager", "manager/BattlePropertiesManager", "manager/CommonUI",
    "manager/GetIconSprite", "manager/GetIconSprite_New", "manager/SurrenderManager",
    "manager/BenefitManager", "manager/PropertiesManager", "manager/PropertiesCalculator",
    "manager/PropertyString", "manager/RewardManager", "manager/CopyMapManager", "manager/WolrdBossManager",
    "manager/FBProg", "manager/VariantDataSetInfo", "manager/RedPoint", "manager/SmelterManager",
    "manager/MainMenuTipManager", "manager/RechargeManager", "manager/GuideManager", "manager/Prefabs",
    "manager/TitleManager", "manager/PlayerPanleManager", "manager/SevenDayRewardManager",
    "manager/DragonGod777Manager", "manager/CountDownManager", "manager/GetItemWayManger",
    "manager/CustServiceManger", "manager/UIVFXPlayer", "manager/ItemCard", "manager/GameRankingManager",
    "manager/FirstOrDayRechargeManager", "manager/AchievementManager", "manager/PromotionCenterManager",
    "manager/PushItemManager", "manager/GameBattleManager", "manager/ManorManager",
    "manager/KingOfDragonCityManager",
    "manager/GameMessageManager", "manager/NextDayAwardManager", "manager/BattleFieldManager",
    "manager/BattleValueManager", "manager/FindBackManager", "manager/RotaryManager",
    "manager/WildAutoManager", "manager/BaseTeamManager", "manager/QiLinManager",
    "manager/FourSeaEscortManager", "manager/LimitManager", "manager/TreasureManager",
    "manager/AshuraManager", "manager/CrossServerManager", "manager/LoverFightManager",
    "manager/TripleHeavenManager", "manager/DartManager", "manager/MarryManager", "manager/FaBaoManager",
    "manager/TweenBtnSoundManager", "manager/WorldLevelManager", "manager/KeepSakeManager",
    "manager/CPDateManager", "manager/CouplingManager", "manager/DivorceManager",
    "manager/ProposeMarryManager", "manager/MarryCelebrationManager", "manager/ProposeAllLifeManager",
    "manager/UnchartedTrialManager", "manager/EmojiPanelManager", "manager/WildBossActivityManager",
    "manager/EmailManager", "manager/DragonTowerManager", "manager/AstrolabeManager",
    "manager/BourseManager", "manager/DragonGodPanelManager", "manager/UpCareerManager",
    "manager/BuffShowManager", "manager/GatherSoulManager", "manager/RuneManager", "manager/FindWayManager",
    "manager/SyntheticManager", "manager/AcquireManager", "manager/ArenaManager", "manager/GuardManager",
    "manager/PetManager", "manager/WingManager", "manager/MountManagerNew", "manager/GetItemShowManager",
    "manager/VipManager", "manager/TimeManager", "ui/Autohost/AutohostManager", "ui/EquipPanel/EquipManager",
};
// clang-format on

// clang-format off
constexpr std::string_view modulesAfterEquipment[] = {
    "manager/MsgManager", "ui/EliteCopyPanel/EliteCopyManager", "manager/DemonicHuntingManager",
    "ui/WelfarePanel/WelfareManager", "manager/CommonArrivedManager", "manager/TujianManager",
    "manager/YanmoManager", "manager/XOManager", "manager/HeadManager", "manager/HeadFrameManager",
    "manager/BubbleManager", "manager/TrumpetBubbleManager", "manager/LoversManager",
    "manager/MaxLevelManager", "manager/LifeCardManager", "manager/DressManager", "manager/OrnamentManager",
    "manager/StormDCManager", "manager/XZManager", "manager/SWManager", "manager/SOSManager",
    "ui/VipPanel/VipMainManager", "ui/SecretCopy/SecretCopyManager", "ui/SeaOfAbyss/SeaOfAbyssManager",
    "ui/TomorrowRewardPanel/TomorrowRewardManager", "manager/GuardGuildActivityManager",
    "manager/GuildContendHegemonyManager", "manager/DailyTaskMainManager", "manager/DailyTaskManager",
    "manager/RetrieveResourcesManager", "ui/PlayerPanel/PlayerInfoManager",
    "manager/FunOpenAdvanceNoticeManager", "manager/AccomplishmentManager", "manager/StrengthenManager",
    "manager/Fight1V1Manager", "ui/GameSettingNewPanel/GameSettingNewManager", "manager/HostInfoToScript",
    "ui/TreasureHuntPanel/TreasureHuntManager", "manager/SquardManager",
    "ui/ZeroRMBBuyPanel/ZeroRMBBuyManager", "manager/GuildAuctionManager", "ui/VipPanel/GrowthFundManager",
    "ui/PowerGrowth/PowerGrowthManager", "ui/CloudPurchasePanel/CloudManager",
    "ui/CloudPurchasePanel/CloudNewManager", "manager/GameSoundNoticeManager", "manager/YanMoGuideManager",
    "manager/LocalModeInspireManager", "manager/WorldServerManager",
    "manager/ItemBagChangeRedPointRefreshManager", "ui/TotalRechargePanel/TotalRechargeManager",
    "manager/HorcruxManager", "manager/TheSeaOfDemonsManager", "manager/ColdWindForestManager",
    "manager/GrowAttrManager", "ui/DemonSquarePanel/DemonSquareManager",
    "ui/DailyPanel/GroupCopyManager", "ui/HolyPanel/HolyManager", "ui/RankingPanel/RankingManager",
    "ui/ContrastViewPanel/ViewPlayerManager", "ui/PredictionBookPanel/PredictionBookManager",
    "ui/GeniusSkillPanel/GeniusSkillManager", "ui/GodWeaponPanel/GodWeaponManager",
    "ui/AiFriday/AiFridayMgr", "ui/AiFriday/AiFridayHost", "ui/SeaFightPanel/SeaFightManager",
    "manager/HolyShieldManager", "ui/SuperVipZarnPanel/SuperVipZarnManager", "ui/DailyPanel/InspireManager",
    "ui/AntiAddictionSysPanel/AntiAddictionSysManager", "manager/BorderInvasionManager",
    "ui/BattlePassPanel/BattlePassManager", "ui/CarrerChangePanel/CareerChangeManager",
    "ui/GameAssisantPanel/GameAssisantManager", "manager/HolyWarRelicsManager",
    "ui/OldEquipPanel/OldEquipManager", "manager/DivinePowerBattlefieldManager",
    "ui/DragonKnightPanel/DragonKnightManager", "ui/BecomeGodFightPanel/BecomeGodFightManager",
    "manager/StarrySkyRuinsManager", "ui/HolyWingsPanel/HolyWingsManager", "manager/BloodSourceManager",
    "ui/ElementStrengthenPanel/ElementStrengthenManager", "ui/HolyArmorPanel/HolyArmorManager",
    "ui/HolyVeinsPanel/HolyVeinsManager", "ui/AnYanEquipPanel/AnYanEquipManager",
    "ui/RewardOrderPanel/RewardOrderManager", "ui/SanctuaryChiefPanel/DarkPhlogisticManager",
    "ui/ResourceTreasurePanel/ResourceTreasureManager", "ui/SanctuaryChiefPanel/LongYanChiefManager",
    "ui/DragonFireEquipPanel/DragonFireEquipManager", "ui/RechargeDayGetPanel/RechargeDayGetManager",
    "ui/EquipCollectionPanel/EquipCollectionManager", "manager/BatchSynthesisItemManager",
    "ui/1V1KingPanel/King1V1Manager", "ui/VipPanel/PrivilegeManager",
    "ui/NewBattlePassPanel/NewBattlePassManager", "ui/1V1KingPanel/King1V1TrophyDevelopManager",
    "ui/1V1AwardPanel/King1V1AwardManager", "ui/WorldBusinessPanel/WorldBusinessManager",
    "ui/SanctuaryChiefPanel/AbysmalSeaChiefManager", "ui/GodBlessPanel/GodBlessManager",
    "ui/DeepHolyPanel/DeepHolyMrg", "ui/DayGiftRechargePanel/DayGiftRechargeManager",
    "ui/SanctuaryChiefPanel/RelicChiefManager", "ui/RelicSigilPanel/RelicSigilManager",
};
// clang-format on

void onLoad() {
  // Each call returns before the next path is taken, so the array is the load order.
  // "manager/CManager" stands first, and with it the lookup of tables by name that it publishes is
  // there for the modules behind it. "ui/EquipPanel/EquipManager" stands last. A path appended to
  // this array still loads ahead of the two host calls below, while one put at the head of the
  // second array loads after them; choose the array by what the new module needs from either side.
  for (auto path : modulesUpToEquipment) LoadScript(path);
  // Neither array holds "manager/TaskManager": the host gets its path here, once the first list is
  // through and before the second begins. If that module is renamed, this string has to follow, as
  // the compiler can't check it against the name given to MODULE.
  HostTaskManager::SetScriptCallback("manager/TaskManager");
  // This path is also missing from both arrays, so its turn comes from this line. Listing it in
  // the first array as well would bring it forward, ahead of the task callback.
  GameSceneManager::InitUITriggerManager("manager/UITriggerManager");
  // These load with the first list and both host calls behind them. An example of the order across
  // the lists is "manager/TimeManager": it belongs to the first and hands its update() to the
  // timer on loading, yet five of the managers that its ticks call by name, such as
  // GeniusSkillManager and HolyArmorManager, load in this loop. Paths here are registered names,
  // which may differ from the file's: "manager/BatchSynthesisItemManager" is registered by
  // PieceSynthesisManager.cpp.
  for (auto path : modulesAfterEquipment) LoadScript(path);
  // This has to stay last. Run before the loop above, it would load "manager/MsgManager" and its
  // neighbours as part of the rest, and their order in the array would no longer count. For the
  // same reason, deleting a "manager/" path from a list doesn't switch that module off but moves
  // it to the end. A "ui/" path deleted from a list leaves this function altogether and falls to
  // the sweep of "ui/" in the module "ui/main".
  loadRest("manager/");
}

}  // namespace
}  // namespace managers

// Loading "manager/main" starts the whole sequence; no code in this file calls onLoad() itself.
// The function sits in an unnamed namespace, so other files can't call it by name and repeat the
// sequence. "ui/main" is the counterpart for the folders of screens.
MODULE("manager/main", managers, onLoad)

}  // namespace layer
