/*
 * Gives names to the numbers of the layers, so that screens can be placed by name and further ones
 * by adding to it. These are plain int64_t constants and not an enum, so GuildChain + 1 is a
 * number again and needs no cast. The numbers aren't unique, and a sum can meet a named layer as
 * well: GuildChain is 140, so its +1 and +2 are also GuildMemberChain (141) and
 * GuildSacrificeChain (142). Before adding or moving a layer, look for its number and the two
 * above it in the whole list, as the list isn't sorted by number.
 */
#pragma once
#include <cstdint>

namespace layer {

// The layers that screens lie on. A feature's further screens lie beside its own layer, at +1 or +2.
namespace UISceneChainDef {
// Several names may share a number, so a number can't be turned back into one name, and a switch
// with two such names as cases doesn't compile. Undefined is 100, the same as BattleInfoChain,
// MarryBTPanelChain and ManorChain; a comparison with it therefore holds for these too, while 0 is
// Chain0. MaxTransitionChainCount is one more than Chain2 and counts Chain0 to Chain2. MaxChain
// isn't the upper end of the list: it equals PlayerInfoPanelChain at 1900, and ItemCardChain
// (1999), DebugsChain (2000) and TipsChain (3000) lie above it. Don't use it to limit or check a
// layer's number.
inline constexpr int64_t
    Chain0 = 0,
    Chain1 = 1, Chain2 = 2, MaxTransitionChainCount = 3, RemotePlayerPanelChain = 4, MainBottomChain = 97,
    MainInterfaceChain = 98, Undefined = 100, BattleInfoChain = 100, CopySettleChain = 104,
    CommonMessageSceneChain = 101, LoginSceneChain = 102, HeroItemBagChain = 103, EquipItemBagChain = 105,
    ItemTipChain = 106, TeamsSceneChain = 99, MarryBTPanelChain = 100, MarrySendInviteChain = 160,
    MarryCheckGiftChain = 131, BattleFieldChain = 106, FirstRechargeTopChain = 107, ChallengeBgChain = 120,
    ChallengeSceneChain = 128, PKBaseChain = 110, PKSceneChain = 109, PKOfficeChain = 116,
    TeamSceneChain = 111, GuildTeamPanel = 200, NextDayAwardChain = 112, HeroSceneChain = 113,
    UseSelectChestChain = 112, DljlShowHeroTopChain = 112, FieldBossMainPanelTopChain = 111,
    FieldBossMainPanelRankChain = 112, ProposeMarryChain = 114, MarryOrderCelebrationChain = 114,
    OrderMarryTimePanelChain = 114, SkillSceneChain = 115, PlunderSystem = 118, WildAutoChain = 102,
    ServerOpenYearChain = 114, OpenPreShowChain = 600, WildBossActivityPanelChain = 115,
    FBMainlineSceneChain = 120, FBMysteriousSceneChain = 121, FBEliteSceneChain = 122, FBGodSceneChain = 123,
    FBDemonSceneChain = 124, FBTeamSceneChain = 125, FBSceneChain = 134, PlatformVipChain = 127,
    WorldLevelChain = 128, SmelterSceneChain = 106, SkyGodChain = 132, UpCareerChain = 132,
    DragonTowerChain = 133, AcquireMainChain = 133, GuardMainChain = 131, FormationChain = 130,
    HolyWingsChain = 160, HolyChain = 132, GodWeaponChain = 133, SeaFightChain = 134,
    GameAssistantChain = 135, BenefitChain = 136, SevenRewardChain = 138, SevenRewardPreviewChain = 161,
    KxfpJjcChain = 139, GhostGo = 140, GuildChain = 140, GuildMemberChain = 141, GuildSacrificeChain = 142,
    GuildStorageChain = 143, GuildShopChain = 144, GuildTaskChain = 145, GuildCopyMapChain = 146,
    GuildCopyMapTopChain = 147, GuildListChain = 148, GuildCreateChain = 149, BoursePanelChain = 150,
    GuildCopyMapRankChain = 153, GuildCopyMapBoxChain = 154, GuildCopyMapEndChain = 180,
    GuildDonateChain = 181, GuildWishingChain = 300, GuildGivePieceChain = 183, HolyVeinsChain = 137,
    AnYanEquipChain = 156, DragonFireEquipChain = 157, GeniusSkillChain = 155, MailSceneChain = 150,
    MailSendChain = 151, MailReadChain = 152, PredictionBookChain = 153, ChatSceneChain = 160,
    CreatePlayerChain = 170, SelectPlayerChain = 171, RotaryPanelChain = 172, HomeMainPanelChain = 190,
    ChatPanelChain = 191, CloakChain = 192, HeroPackageSceneChain = 195, PromotionCenterChain = 196,
    BattleSettleChain = 198, TaskUIChain = 200, PlayBookChain = 201, MainMenuBarChain = 203,
    ItemBagSellAllChain = 204, ItemBagEquipTip = 205, ItemBagEquipFragment = 206, ItemBagFilterChain = 207,
    BatchUseItemChain = 208, EquipLevelUp = 105, TreasureLevelUp = 209, ShopChain = 210,
    MysteryShopChain = 211, ShopBuyChain = 212, LatestFashionChain = 220, GameSettingChain = 221,
    GameRankingChain = 222, WorshipPlayerChain = 223, SoulPanelChain = 223, ArtifactChain = 223,
    DailyChain = 224, GroupCopyChain = 225, GemSystemChain = 250, FateChain = 230, FBBattleChain = 240,
    RewardSceneChain = 260, RewardsChain = 270, WorldBossMainChain = 290, RankingChain = 120,
    ViewPlayerInfoChain = 130, TreasureHuntChain = 292, BecomeGodFightChain = 293, AchievementChain = 305,
    FieldBossChain = 306, ManorChain = 100, LoverFightChain = 140, DuelChain = 140, TripleHeavenChain = 127,
    KeepSakeChain = 129, UnchartedTrialChain = 133, RechargeChain = 310, VipChain = 311,
    FirstRechargeChain = 312, RechargeSuccessChain = 313, SystemChain = 340, WorldLevelImageChain = 314,
    BorderInvasionChain = 350, RewardOrderChain = 360, King1V1 = 370, CheckTeamSceneChain = 400,
    HolySealChain = 451, CommonCountDownPanelMsgChain = 500, ItemCardChain = 1999, MessageTipsChain = 1000,
    MessageBoxChain = 1001, CommonGainChain = 1002, RedPackGainChain = 1003, GetItemWayPanelChain = 1200,
    QuickBuyChain = 1300, UseDanChain = 1400, ChangeNameChain = 1410, ChallengeRuleChain = 1411,
    ChallengeRankingUp = 1412, PKMatchTimeDownChain = 1450, PKOfficeUpChain = 1451,
    HolySealPropertyChain = 1452, RankingPlayerInfoChain = 1500, ProposeMarryResultChain = 1799,
    CommonMarqueeChain = 1501, CommonPopMsgChain = 1802, CommonAcceptChain = 1803, CommonFightMsgChain = 1503,
    CommonCountDownMsgChain = 1504, LoadingPanelChain = 1800, PlayerInfoPanelChain = 1900,
    CustServiceChain = 1600, AnimationChain = 1895, MaxChain = 1900, DebugsChain = 2000, TipsChain = 3000;
}

}  // namespace layer
