/*
 * Gives names to the depths at which screens are stacked, as constants of one integer type that
 * any file can include. Nothing is computed or checked here: a screen's place follows from
 * comparing its number with those of others. A changed value therefore moves a screen relative to
 * every number between the old and the new one, not just to its neighbour in the list. From 4 the
 * numbers jump to 97, and the main menu has its surroundings close together: 97 behind it, 98 for
 * its own screens, 99 for the team bar and 100 above it.
 */
#pragma once
#include <cstdint>

namespace layer {

// How far in front a screen lies: it covers those with a lower number, from 100 on also the main menu. Each
// number is named after the screen that took it first; others use it, too. Further screens of a feature lie
// at its own number + 1 or + 2. Screens that others bring along have their numbers here as well.
namespace Chains {
// The list isn't sorted, and numbers repeat, so look for a value in the whole list before taking
// it: 114 belongs to proposalScreens, celebrationScreens, weddingHourScreens and
// ServerOpenYearChain, and 1900 to playerInfoScreens and loadingScreens. Nothing here says which
// of two screens with the same number is in front. Offsets can meet other names, too: bagScreens +
// 1 is 104, the number of dungeonEndScreens, and + 2 is 105, that of equipmentScreens. At the
// upper end, popupScreens at 1802 cover LoadingPanelChain at 1800 but lie behind loadingScreens at
// 1900, and tipsScreens at 3000 have the highest number.
inline constexpr int64_t
    backmost = 0,
    Chain1 = 1, Chain2 = 2, MaxTransitionChainCount = 3, otherPlayerScreens = 4, behindMainMenu = 97,
    mainMenuScreens = 98, aboveMainMenu = 100, battleInfoScreens = 100, dungeonEndScreens = 104,
    milestoneScreens = 101, LoginSceneChain = 102, bagScreens = 103, EquipItemBagChain = 105,
    ItemTipChain = 106, teamBarScreens = 99, MarryBTPanelChain = 100, weddingInviteScreens = 160,
    weddingGiftScreens = 131, battlefieldScreens = 106, FirstRechargeTopChain = 107, arenaScreens = 120,
    ChallengeSceneChain = 128, quizScreens = 110, PKSceneChain = 109, PKOfficeChain = 116,
    TeamSceneChain = 111, teamScreens = 200, nextDayScreens = 112, HeroSceneChain = 113, chestScreens = 112,
    DljlShowHeroTopChain = 112, FieldBossMainPanelTopChain = 111, FieldBossMainPanelRankChain = 112,
    proposalScreens = 114, celebrationScreens = 114, weddingHourScreens = 114, SkillSceneChain = 115,
    PlunderSystem = 118, escortScreens = 102, ServerOpenYearChain = 114, OpenPreShowChain = 600,
    WildBossActivityPanelChain = 115, storyScreens = 120, FBMysteriousSceneChain = 121,
    FBEliteSceneChain = 122, FBGodSceneChain = 123, secretDungeonScreens = 124, roomScreens = 125,
    dungeonResultScreens = 134, PlatformVipChain = 127, WorldLevelChain = 128, equipTakeOverScreens = 106,
    dragonGodScreens = 132, careerScreens = 132, dragonTowerScreens = 133, resourceDungeonScreens = 133,
    guardianScreens = 131, FormationChain = 130, holyWingsScreens = 160, HolyChain = 132,
    GodWeaponChain = 133, SeaFightChain = 134, GameAssistantChain = 135, welfareScreens = 136,
    SevenRewardChain = 138, SevenRewardPreviewChain = 161, KxfpJjcChain = 139, boneyardScreens = 140,
    GuildChain = 140, GuildMemberChain = 141, GuildSacrificeChain = 142, GuildStorageChain = 143,
    GuildShopChain = 144, GuildTaskChain = 145, guildDungeonScreens = 146, GuildCopyMapTopChain = 147,
    GuildListChain = 148, guildFoundingScreens = 149, marketScreens = 150, guildDungeonRankScreens = 153,
    guildChestScreens = 154, guildDungeonEndScreens = 180, GuildDonateChain = 181, wishingWellScreens = 300,
    guildGivingScreens = 183, HolyVeinsChain = 137, darkFlameScreens = 156, dragonFireScreens = 157,
    GeniusSkillChain = 155, forgeScreens = 150, MailSendChain = 151, MailReadChain = 152,
    PredictionBookChain = 153, ChatSceneChain = 160, CreatePlayerChain = 170, SelectPlayerChain = 171,
    wheelScreens = 172, homeBoxScreens = 190, limitedGiftScreens = 191, CloakChain = 192,
    HeroPackageSceneChain = 195, promotionScreens = 196, BattleSettleChain = 198, TaskUIChain = 200,
    PlayBookChain = 201, MainMenuBarChain = 203, ItemBagSellAllChain = 204, ItemBagEquipTip = 205,
    ItemBagEquipFragment = 206, artifactPickScreens = 207, itemUseScreens = 208, equipmentScreens = 105,
    TreasureLevelUp = 209, shopScreens = 210, MysteryShopChain = 211, ShopBuyChain = 212,
    LatestFashionChain = 220, GameSettingChain = 221, bestPlayerScreens = 222, admiredPlayerScreens = 223,
    SoulPanelChain = 223, artifactScreens = 223, dailyScreens = 224, mergedRunScreens = 225,
    GemSystemChain = 250, FateChain = 230, FBBattleChain = 240, rewardScreens = 260, invitationScreens = 270,
    matchedBossScreens = 290, rankingScreens = 120, ViewPlayerInfoChain = 130, TreasureHuntChain = 292,
    tournamentScreens = 293, AchievementChain = 305, FieldBossChain = 306, manorScreens = 100,
    LoverFightChain = 140, duelScreens = 140, bossHuntScreens = 127, KeepSakeChain = 129,
    unchartedTrialScreens = 133, rechargeScreens = 310, vipScreens = 311, firstRechargeScreens = 312,
    rechargeSuccessScreens = 313, SystemChain = 340, WorldLevelImageChain = 314, BorderInvasionChain = 350,
    RewardOrderChain = 360, ladderScreens = 370, CheckTeamSceneChain = 400, HolySealChain = 451,
    countdownScreens = 500, itemCardScreens = 1999, MessageTipsChain = 1000, messageBoxScreens = 1001,
    CommonGainChain = 1002, bossChestScreens = 1003, GetItemWayPanelChain = 1200, QuickBuyChain = 1300,
    UseDanChain = 1400, contactNumberScreens = 1410, ChallengeRuleChain = 1411, ChallengeRankingUp = 1412,
    PKMatchTimeDownChain = 1450, rulesScreens = 1451, HolySealPropertyChain = 1452,
    RankingPlayerInfoChain = 1500, proposalResultScreens = 1799, oneButtonNoticeScreens = 1501,
    popupScreens = 1802, questionScreens = 1803, floatingTextScreens = 1503, CommonCountDownMsgChain = 1504,
    LoadingPanelChain = 1800, playerInfoScreens = 1900, CustServiceChain = 1600, AnimationChain = 1895,
    loadingScreens = 1900, DebugsChain = 2000, tipsScreens = 3000;
}

}  // namespace layer
