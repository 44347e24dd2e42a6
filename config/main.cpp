/*
 * Loads a fixed list of config table modules when the module Config/main is loaded. onLoad goes
 * through the names in their order and asks for one module after the other; no rows are touched on
 * the way, since a table reads its file in load(), which its lookups and lists call.
 * FunctionForeData is an example: its module is loaded here, but its file is read when something
 * like the escort windows first needs a row. The list isn't a register of the tables in use
 * either: ItemData and MapsettingData are used by the code and don't stand in it.
 */
#include "core/Module.h"
#include "core/str.h"

namespace layer {

// The modules of these tables are loaded at the start. A table's file is read only when a row is needed, so
// other tables work as well, and a new one needn't be added here.
namespace config {
namespace {

// clang-format off
constexpr std::string_view tables[] = {
    "ItemGetWayData", "WildBossNewData", "ChangeRoleDragonCristalData", "GuildOccupyData",
    "GuildPlayerScoreData", "GuildPlayerScoreSubData", "GuildPalaceData", "DungeonBaseNewData",
    "ConstellationBaseData", "ConstellationStarData", "ConstellationGuardData", "ConstellationSkillData",
    "ConstellationSkillHoleData", "ConstellationEquipData", "ConstellationAttriData",
    "ConstellationStrengthData", "ConstellationStrLimitData", "ConstellationStrAwardData",
    "ConstellationAwakenData", "ConstellationBlessData", "ConstellationBlessProData", "RuneStepData",
    "RuneTypeData", "SoulStepData", "SoulTypeData", "LifeCardData", "BorderMonsterData",
    "BorderDailyAwardData", "BorderDailyAwardMData", "BorderKillTitleData", "BorderMertialAwardData",
    "BorderRankAwardData", "BorderBuyPointData", "BorderMonsterRankData", "BorderCollBaseData",
    "BorderRewardShowData", "BorderMilitaryData", "BorderShopData", "ChangeRoleDemonSourceData",
    "ChangeRole9ShowData", "LoveTokenStarData", "LoveTokenOStarData", "LoveTokenBaseData",
    "ChangeProMailData", "GodBattleBaseData", "GodBattleFightData", "GodBattleAttrData", "GodSystemData",
    "GodStepsData", "GeniusBaseData", "GeniusLvData", "GuildHelpBaseData", "GuildHelpPresData",
    "GuildHelpAwardData", "StarrySkyRuinsData", "ShengYiAwakenData", "ShengYiBaseData", "ShengYiRefineData",
    "ShengYiRestData", "ShengYiRuneCombAwarkData", "ShengYiRuneData", "ShengYiRuneLvAwarkData",
    "ShengYiRuneSetData", "ShengYiSkillData", "ShengYiSkillSlotExtData", "ShengYiSkillStrData",
    "ShengYiStrengAwardData", "ShengYiStrengData", "ShengYiUnlockData", "ShengYiWingsAwardData",
    "ShengYiWingsPointData", "SyntItemHolyWingsData", "BorderTreasuryBaseData", "BloodLlineageTypeData",
    "BloodLlineageBaseData", "BloodLlineageLevelData", "BloodLlineageSkillData", "ElementStrengData",
    "ElementStrengBreakData", "ElementStrengMasterData", "ElementStrengAddData", "ElementStrAddMasterData",
    "OpenactionData", "YanMoRankAwardData", "FirstChargeData", "FirstChargeAwardData",
    "MountElementAwakenData", "WingElementAwakenData", "FunctionForeData", "ShengjiaSetNewData",
    "ShengjiaShowNewData", "ShengjiaStarNewData", "PetBaseData", "PetGradeUpData", "PetStarData",
    "PetAwakenData", "PetSkillOpenData", "SelectItemData", "ShengwenBaseData", "ShengwenAttriData",
    "ShengwenStrengthData", "ShengwenStrLimitData", "ShengwenSuitData", "ShengwenSuitStrData",
    "ShengwenPillLimitData", "ShengwenPillAttrData", "ElementTrialData", "ElementTrialTotemsData",
    "AnyanBossNewData", "AnyanBossScoreData", "AnyanEquipBaseData", "AnyanEquipAttriData",
    "AnyanEquipWashData", "AnyanEquipWashAwardData", "AnyanEquipSuitData", "LongyanBossBaseData",
    "LongyanBossChapterData", "LongyanBossScoreData", "GrowthAwardData", "LongyanLvData",
    "LongyanEquipTypeData", "LongyanEquipBaseData", "LongyanEquipEffectsData", "LongyanEquipAttriData",
    "LongyanEquipStrData", "LongyanSoulData", "LongyanEquipSuitData", "JumpData", "SyntItemLongyanData",
    "ItemShortcutShopData", "LevelRewardNewData", "rebateData", "MoreChargeData",
    "KaifuChongzhiLianling1Data", "KaifuChongzhiLianling2Data", "DragonEquipData", "DragonComboData",
    "DragonWeaponData", "LMatch1v1RankingData", "LMatch1v1ServerData", "LMatch1v1BaseData",
    "LMatch1v1TaskData", "LMatch1v1QuizData", "EquipShouChang1Data", "EquipShouChang2Data",
    "EquipShouChang3Data", "DEquipKuaiJieHeChengData", "TequanBimaiData", "DisassembleData", "GenEqualData",
    "LongHuiPromotionTypeX1Data", "LongHuiPromotionTypeX2Data", "LongHuiPromotionBaseData",
    "LongHuiPromotionTypeAData", "LMatch1v1CupData", "LMatch1v1CupGradeUpData", "LMatch1v1CupLevelData",
    "LMatch1v1ExpItemData", "LMatch1v1CupMarkData", "LMatch1v1CupModelData", "LMatch1v1DealData",
    "GuildShopAuctionNewData", "DeepBossBaseData", "DeepBossMapData", "DeepBossOrderData", "DeepBossChipData",
    "GodBlessData", "GodBlessUseData", "DeepHolyBaseData", "DeepHolyAdvanceData", "DeepHolyEquipData",
    "DeepHolyEquipAdvanceData", "DeepHolyBaptizeExpendData", "DeepHolyBaptizeAtrrData",
    "DeepHolyBaptizeDanData", "DeepHolyBaptizeScoreData", "DailyPackData", "RelicTreasureData",
    "RelicTreasureBuffData", "RelicBossBaseData", "RelicBossMapData", "RelicBossOrderData",
    "RelicTreasureShopData", "RelicArrayBaseData", "RelicArrayInsetData", "RelicArrayLevelData",
    "RelicMarkBaseData", "RelicMarkSuitData", "RelicMarkSuitShowData",
};
// clang-format on

void onLoad() {
  // Puts the folder in front of the name, so JumpData becomes Config/JumpData. That is the form of
  // path which a table's constructor takes and cuts at the slash to get its name back. The entries
  // are plain text that the compiler can't check against the tables, so a wrong letter shows only
  // when this runs. Unusual spellings such as BloodLlineageTypeData or the small first letter of
  // rebateData belong to the names; change them only together with the table.
  for (auto table : tables) LoadScript(str("Config/", table));
}

}  // namespace
}  // namespace config

// Ties the path Config/main to the namespace config and its onLoad. That function stands in an
// unnamed namespace, so no other source file can call it by name, and this line is what passes it
// on. The line itself stands outside config, so the second argument is needed to find onLoad;
// whoever renames the namespace has to change it here too.
MODULE("Config/main", config, onLoad)

}  // namespace layer
