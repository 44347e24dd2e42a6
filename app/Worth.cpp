/*
 * Adds up a battle value from one table, `parts`: each row carries a function that computes what
 * one area of the game contributes, out of what the managers hold at the moment of the call.
 * worth() goes through the table once, sums the contributions and collects the messages and bags
 * that the rows name. Only then does it ask the servers for a count of growth, with the complete
 * lists, and turns that count and the feats into points at one flat rate. The functions above the
 * table work out the longer contributions, mostly with of() and sumOf().
 */
#include "app/Worth.h"

#include "app/StandIn.h"
#include "core/helper.h"
#include "features/achievements/AchievementManager.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "features/bloodlines/BloodSourceManager.h"
#include "features/collection/TujianManager.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/WingManager.h"
#include "features/constellations/Guards.h"
#include "features/constellations/XZManager.h"
#include "features/couples/keepsakes/KeepSakeManager.h"
#include "features/darkflame/AnYanEquipManager.h"
#include "features/deepholies/cast.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/horcruxes/HorcruxManager.h"
#include "features/ladder/trophies/King1V1TrophyDevelopManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/shield/HolyShieldManager.h"
#include "features/souls/GatherSoulManager.h"
#include "features/souls/RuneManager.h"
#include "schema/AccomplishmentManager.h"
#include "schema/EquipManager.h"
#include "schema/HolyShieldManager.h"
#include "schema/HorcruxManager.h"
#include "schema/LordRingManager.h"
#include "schema/MountManagerNew.h"
#include "schema/OrnamentManager.h"
#include "schema/PetManager.h"
#include "schema/PlayerInfo.h"
#include "schema/TujianManager.h"
#include "schema/WingManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/careers/UpCareerManager/UpCareerManager.h"
#include "shared/equipment/EquipWork.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/looks/BubbleManager.h"
#include "shared/looks/HeadFrameManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/looks/TrumpetBubbleManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/talismans/TreasureManager.h"

namespace {

using EquipWork::Work;

// Flat rates: for a level of the player, for a level of UpCareerLv(), and for whatever is merely
// counted. At level 50 the first gives 50 * 100 = 5000.
constexpr int64_t eachLevel = 100, eachStage = 1000, eachOther = 20;

int64_t of(const PropertyList& attributes) { return BattleValueManager::GetBattleValue(attributes); }
// `worth` values a single item, so callers let one that doesn't count return 0 instead of
// filtering first. An empty collection gives 0.
int64_t sumOf(const auto& all, auto worth) {
  int64_t sum = 0;
  for (const auto& one : all) sum += worth(one);
  return sum;
}

int64_t companions(WhatGrows kind) {
  const Growth& growth = growthOf(kind);
  int64_t all = sumOf(growth.all(), [&](const GrowthRecord& one) { return growth.battleValue(one); });
  all += growth.spirit.battleValue() + growth.gear.score();
  // The row is looked up by the bond together with the level that nextBond() reports; where there
  // is no such row, the bond adds nothing. Both share[0] and share[1] are read, so a share with
  // fewer than two numbers is passed over.
  for (int64_t bond : growth.bonds())
    for (const auto& share : growth.kind.bonds.Get(key(bond, growth.nextBond(bond).level)).orEmpty().AttrAdd)
      if (share.size() > 1) all += of(growth.bondAttributes(share[0], double(share[1])));
  return all;
}

// Goes through the table of constellations, not through what the player has, so find() may come
// back empty. Such a row adds 0, and so does one that isn't active: its guards count only together
// with it.
int64_t constellations() {
  return sumOf(ConstellationBaseData.rows(), [](const auto& row) {
    const auto lit = XZManager::find(row.ID);
    return lit && lit->isActive ? of(XZManager::attributes(*lit)) + XZManager::GetGuardBtv(*lit) : int64_t{0};
  });
}

int64_t astrolabes() {  // what they wear counts also before they are complete
  using namespace AstrolabeManager;
  return sumOf(GetAllAstrolabeData(), [](int64_t id) {
    return isComplete(id) ? battleValue(id) : of(wornAttributes(id));
  });
}

int64_t dragonFire() {
  using namespace DragonFireEquipManager;
  // The function needs its namespace here, because the new variable of the same name already hides
  // it within its own initialiser.
  const int64_t souls = sumOf(DragonFireEquipManager::souls(), [](int64_t soul) {
    return of(soulAttributes(soul, nextSoul(soul).level));
  });
  return battleValue() + of(GetTotalCollectAttrList()) + souls;
}

int64_t gods() {
  using namespace DragonGodPanelManager;
  int64_t all = 0;
  // Only the types listed here are counted; a further one has to be added by hand.
  for (int64_t type : {MAIN_HERO, LUE_HERO, MIDIAN_HERO, DRAGON_EQUIP})
    all += sumOf(allOf(type), battleValue);
  return all;
}

int64_t talismans() {
  const auto worth = TreasureManager::GetSoulBattleValue();
  return worth.elements + worth.others;
}

int64_t seals(const Seals& line) {  // no screen says what stars and stages are worth
  return sumOf(line.worn(), [&](const msg::Seal& seal) {
    // A seal with m_star 3 and m_stage 2 gets 20 * (3 + 2) = 100 on top of its attributes at its
    // present level.
    return of(line.attributes(seal, seal.m_level)) + eachOther * (seal.m_star + seal.m_stage);
  });
}

int64_t holyWings() {
  using namespace HolyWingsManager;
  int64_t all = 0;
  // The row of this function in `parts` names the same two bags. Change both together, or pieces
  // are valued here while their bag isn't named to the servers.
  for (auto bag : {WingsEquiped, RuneEquiped})
    all += sumOf(GetTargetBagItemList(bag), [](const auto& piece) { return of(attributes(piece.m_cfg_id)); });
  return all;
}

// What servers tell of it, the bags in which its pieces are worn, what it adds, and the number by which some screens ask
// the servers for that.
const struct Part {
  std::vector<uint16_t> told;
  std::vector<int64_t> bags;
  // A plain function pointer, so the lambdas below can't capture anything: they read the managers'
  // shared state.
  int64_t (*adds)();
  // 0: no screen asks by number. The row still counts in the sum, but isn't listed in
  // Worth::parts.
  int64_t number = 0;
} parts[] = {
    {{msg::PlayerBaseInfo::id},
     {},
     [] { return of(WingManager::flyAttributes(PlayerInfo::record().wingsAmbit)); }},
    {{msg::GS2U_PetUpdate::id, msg::GS2U_MolingUpdate::id, msg::GS2U_PetFetterUpdate::id},
     {12},
     [] { return companions(WhatGrows::Pet); },
     4},
    {{msg::GS2U_WingNewUpdate::id, msg::GS2U_YilingUpdate::id, msg::GS2U_WingNewFetterUpdate::id},
     {14},
     [] { return companions(WhatGrows::Wing); },
     5},
    {{msg::GS2U_MountNewUpdate::id, msg::GS2U_ShoulingUpdate::id, msg::GS2U_MountNewFetterUpdate::id},
     {16},
     [] { return companions(WhatGrows::Mount); },
     6},
    {{msg::GS2U_EqUpdate::id, msg::GS2U_EqPosUpdate::id},
     {BagType::EquipOn, BagType::OE2},
     [] {
       constexpr int64_t places = 13;
       // Suits have a row of their own, and so have gems with refining, each under another number.
       // Naming them here as well would count them twice.
       int64_t all = EquipWork::battleValue({Work::strengthening, Work::furtherLevels});
       // Places run from 1 to 13, both included.
       for (int64_t place = 1; place <= places; ++place) all += EquipManager::GetOnEquipPosScore(place);
       return all;
     },
     12},
    {{}, {}, [] { return EquipWork::battleValue({Work::suits}); }, 11},
    {{},
     {BagType::GemOn},
     [] {
       return EquipWork::battleValue({Work::gems, Work::refining});
     },
     14},
    {{msg::GS2U_OrnamentSync::id, msg::GS2U_OrnamentUpdate::id},
     {23},
     [] {
       return sumOf(OrnamentManager::pieces().worn(), [](const auto& piece) {
         return of(OrnamentManager::GetOrnItemBattleValue(piece));
       });
     }},
    {{msg::GS2U_LordRingPosUpdate::id},
     {BagType::RingOn},
     [] {
       return sumOf(LordRingManager::GetItems(), [](const auto& ring) {
         return LordRingManager::GetBattleValue(ring.m_cfg_id);
       });
     }},
    {{msg::GS2U_HolyShieldInfo::id}, {}, HolyShieldManager::GetBattleValue},
    {{msg::GS2U_BloodInfoSync::id},
     {},
     [] {
       return sumOf(BloodLlineageBaseData.rows(), [](const auto& row) {
         return BloodSourceManager::GetBattleValueById(row.ID);
       });
     }},
    {{msg::GS2U_constellation_info::id}, {30}, constellations},
    {{msg::GS2U_AstrolabeList::id, msg::GS2U_AEquipUpdate::id}, {8}, astrolabes, 3},
    {{msg::GS2U_CardSync::id, msg::GS2U_CardFetterUpdate::id},
     {},
     [] { return of(TujianManager::GetAllAttr()); },
     9},
    {{msg::GS2U_RingList::id}, {}, [] { return of(KeepSakeManager::attributes()); }},
    {{msg::GS2U_dark_flame_push_pos_info::id, msg::GS2U_dark_flame_push_grandmaster_info::id},
     {41},
     [] { return of(AnYanEquipManager::GetTotalAttrList()); }},
    {{msg::GS2U_dragon_flame_push_pos_info::id, msg::GS2U_dragon_flame_push_soul_info::id}, {43}, dragonFire},
    {{msg::GS2U_DeepHolySync::id, msg::GS2U_DeepHolyPosSync::id},
     {62},
     [] { return of(DeepHolyMrg::GetDeepHolyTotalAttr()) + of(DeepHolyMrg::GetHolyCastAttrList()); }},
    {{msg::GS2U_DragonUpdate::id, msg::GS2U_DragonEqUpdate::id}, {}, gods, 8},
    {{msg::GS2U_HorcruxSync::id, msg::GS2U_HorcruxUpdate::id, msg::GS2U_HorusUpdate::id},
     {},
     [] {
       // The soul's value is added once beside the sum, so it counts even when all() is empty.
       return sumOf(
                  HorcruxManager::all(),
                  [](const auto& one) { return of(HorcruxManager::attributes(one)); }) +
              HorcruxManager::soul.battleValue();
     }},
    {{msg::GS2U_CareerSync::id}, {}, [] { return eachStage * UpCareerManager::UpCareerLv(); }, 10},
    {{msg::GS2U_cup_update::id},
     {},
     [] {
       using namespace King1V1TrophyDevelopManager;
       // A cup that isn't owned adds 0, and trophy() isn't called for it.
       return sumOf(King1V1TrophyDevelopManager::all(), [](int64_t cup) {
         return owned(cup) ? battleValue(trophy(cup)) : 0;
       });
     }},
    {{msg::GS2U_sendSutraInfo::id}, {}, talismans},
    {{msg::GS2U_SoulList::id, msg::GS2U_SoulUpdate::id},
     {4},
     [] { return seals(GatherSoulManager::souls); },
     1},
    {{msg::GS2U_RuneList::id, msg::GS2U_RuneUpdate::id}, {6}, [] { return seals(RuneManager::runes); }, 2},
    {{}, {HolyWingsManager::WingsEquiped, HolyWingsManager::RuneEquiped}, holyWings},
    {{}, {}, [] { return of(AchievementManager::attributes()); }},
    {{msg::GS2U_PlayerHeadUpdate::id, msg::GS2U_PhotoAlbumAddLvRet::id, msg::GS2U_HeadFrameUpdate::id,
      msg::GS2U_PhotoFrameAddLvRet::id, msg::GS2U_ChatBubbleUpdate::id, msg::GS2U_ChatPaopaoAddLvRet::id,
      msg::GS2U_HornBubbleUpdate::id, msg::GS2U_HornPaopaoAddLvRet::id},
     {},
     [] {
       return of(HeadManager::heads.attributes()) + of(HeadFrameManager::frames.attributes()) +
              of(BubbleManager::bubbles.attributes()) + of(TrumpetBubbleManager::trumpets.attributes());
     }},
};

}  // namespace

Worth worth(StandIn& servers, int64_t feats) {
  std::vector<uint16_t> told;
  std::vector<int64_t> bags;
  Worth worth{.all = eachLevel * PlayerInfo::me().level};
  for (const Part& part : parts) {
    const int64_t adds = part.adds();
    worth.all += adds;
    // Listed in the order of the table, also when it adds 0.
    if (part.number) worth.parts.push_back({part.number, adds});
    // Collected from every row, whatever it adds: a part that is worth 0 still names its messages
    // and bags.
    told.insert(told.end(), part.told.begin(), part.told.end());
    bags.insert(bags.end(), part.bags.begin(), part.bags.end());
  }
  // Has to follow the loop, as growth() is given the messages and bags of all rows. A growth of 7
  // and 3 feats add 20 * (7 + 3) = 200.
  worth.all += eachOther * (servers.growth(told, bags) + feats);
  return worth;
}
