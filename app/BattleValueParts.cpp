/*
 * Works out how strong the player is as one number, system by system. battleValueOfPlayer starts
 * with the level, the steps that others counts, the feats and the achievements, then goes through
 * the table parts, calls each entry and adds what it returns. Entries with a number are listed
 * apart as well. Many entries collect attributes and let valueOfAttributes turn them into a value;
 * others ask a manager for a finished one. Nothing is kept between calls: the functions read what
 * the managers and the latest records hold at that moment, so those must be up to date before the
 * call.
 */
#include "app/BattleValueParts.h"

#include "app/StandInServers.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "features/achievements/PlayerTitleManager.h"
#include "features/astrolabes/AstrolabeManager.h"
#include "features/bloodlines/BloodlineManager.h"
#include "features/collection/AlbumManager.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/WingManager.h"
#include "features/constellations/ConstellationGuards.h"
#include "features/constellations/ConstellationManager.h"
#include "features/couples/keepsakes/KeepsakeManager.h"
#include "features/darkflame/DarkFlameManager.h"
#include "features/deepholies/cast.h"
#include "features/dragonfire/DragonFireEquipManager.h"
#include "features/gods/DragonGodManager.h"
#include "features/guardians/GuardianManager.h"
#include "features/horcruxes/HorcruxManager.h"
#include "features/ladder/trophies/LadderTrophyManager.h"
#include "features/ornaments/OrnamentManager.h"
#include "features/seats/SeatManager.h"
#include "features/shield/HolyShieldManager.h"
#include "features/souls/RuneManager.h"
#include "features/souls/SoulManager.h"
#include "host/Items.h"
#include "schema/AlbumManager.h"
#include "schema/CareerTitleManager.h"
#include "schema/GestureManager.h"
#include "schema/GuildManager.h"
#include "schema/HolyShieldManager.h"
#include "schema/HolyVeinsManager.h"
#include "schema/MountGrowthManager.h"
#include "schema/PetManager.h"
#include "schema/PlayerTitleManager.h"
#include "schema/SeatManager.h"
#include "schema/SkillManager.h"
#include "schema/WingManager.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/attributes/PropertiesCalculator.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/EquipWork.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/growth/Growth/EquipLine.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/looks/BubbleManager.h"
#include "shared/looks/HeadFrameManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/looks/TrumpetBubbleManager.h"
#include "shared/player/Me.h"
#include "shared/player/MilestoneManager.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/ServerValueManager.h"
#include "shared/talismans/TalismanManager.h"

namespace layer {
namespace {

using EquipWork::Work;

// For each level of the player, for each stage of their career, and for each feat or level whose value no
// screen tells.
constexpr int64_t valuePerLevel = 100, valuePerStage = 1000, valuePerStep = 20;

int64_t valueOfAttributes(const PropertyList& attributes) {
  return BattleValueManager::battleValue(attributes);
}
// Each row is the number of an attribute and its amount, so {1, 250} stands for 250 Hp.
int64_t valueOfRows(const List<List<int64_t>>& rows) {
  PropertyList attributes;
  attributes.addRows(rows);
  return valueOfAttributes(attributes);
}
// A list made in the call itself may be passed, since it lives until the call is over. An empty
// list is worth 0.
int64_t sumOf(const auto& all, auto worth) {
  int64_t sum = 0;
  for (const auto& entry : all) sum += worth(entry);
  return sum;
}

// Four sums for one kind: the companions themselves, their spirit, the gear and the bonds. The row
// of a bond is found by its id and the level that nextBond tells.
int64_t companions(WhatGrows kind) {
  const Growth& growth = growthOf(kind);
  int64_t all =
      sumOf(growth.all(), [&](const GrowthRecord& companion) { return growth.battleValue(companion); });
  all += growth.spirit.battleValue() + growth.gear.score();
  for (int64_t bond : growth.bonds())
    for (const auto& share : growth.kind.bonds.Get(key(bond, growth.nextBond(bond).level)).orEmpty().AttrAdd)
      if (share.size() > 1) all += valueOfAttributes(growth.bondAttributes(share[0], double(share[1])));
  return all;
}

// Goes through the table and not through what the player has, so a constellation that isn't found
// adds 0. Its guards count only while it is active.
int64_t constellations() {
  return sumOf(ConstellationBaseData.rows(), [](const auto& row) {
    const auto lit = ConstellationManager::find(row.ID);
    return lit && lit->isActive ? valueOfAttributes(ConstellationManager::attributes(*lit)) +
                                      ConstellationManager::guardsBattleValue(*lit)
                                : int64_t{0};
  });
}

int64_t astrolabes() {  // only those that fight beside the player
  using namespace AstrolabeManager;
  return sumOf(allAstrolabes(), [](int64_t id) { return isHelping(id) ? battleValue(id) : int64_t{0}; });
}

int64_t dragonFire() {
  using namespace DragonFireEquipManager;
  // The name is written in full because the variable souls already hides the function of that name
  // within its own initial value.
  const int64_t souls = sumOf(DragonFireEquipManager::souls(), [](int64_t soul) {
    return valueOfAttributes(soulAttributes(soul, nextSoul(soul).level));
  });
  return battleValue() + valueOfAttributes(collectedAttributes()) + souls;
}

// Its weapons and holy equipment. A suit counts once, however many pieces it has.
int64_t gearOfGod(int64_t god) {
  using namespace DragonGodManager;
  int64_t all = 0;
  for (int64_t type = 1; type <= weaponTypes; ++type)
    if (const auto weapon = ItemBags::findStack(wornWeapon(god, type))) {
      all += valueOfAttributes(weaponAttributes(*weapon));
      // Only the weapon of type 1 is asked for its suit. Asking at each type would add the suit
      // again for each piece of it.
      if (const WeaponSuit suit = suitOf(*weapon); type == 1 && suit.isActive)
        all += valueOfAttributes(suit.attributes);
    }
  for (int64_t place = 1; place <= holyPlaces; ++place)
    if (nextHoly(god, place).isFull()) all += valueOfAttributes(holyAttributes(god, place));
  // The row is read without asking whether it exists, so the table needs one for each god and
  // number of places whose skill is allowed. The skill's level counts in steps: level 3 adds 60.
  for (int64_t places : holySuits)
    if (const Raise skill = nextHolySkill(god, places); skill.allowed)
      all += valueOfRows(DragonComboData.Get(key(god, places))->Attribute) + valuePerStep * skill.level;
  return all;
}
int64_t gods() {
  using namespace DragonGodManager;
  int64_t all = 0;
  for (int64_t type : {mainGod, secondGod, godScroll, godEquipment}) all += sumOf(allOf(type), battleValue);
  return all + sumOf(allOf(mainGod), gearOfGod);
}

// Only two kinds of work count here. Suits, gems and refining are entries of their own in the
// table below, under 11 and 14, and would be counted twice if they were added here as well.
int64_t equipment() {
  constexpr int64_t places = 13;
  int64_t all = EquipWork::battleValue({Work::strengthening, Work::furtherLevels});
  for (int64_t place = 1; place <= places; ++place) all += EquipManager::wornScore(place);
  return all;
}

int64_t olderEquipment() {
  return sumOf(OlderPieces::wornPieces(), [](const EquipmentRecord& piece) {
    const EquipProps worth = attributesOfPiece(piece);
    return valueOfRows(
        {{1, math::floor(worth.Hp)}, {3, math::floor(worth.Attack)}, {4, math::floor(worth.Defence)}});
  });
}

int64_t talismans() {
  const auto worth = TalismanManager::totalWorth();
  return worth.elements + worth.others;
}

int64_t seals(const SoulsOrRunes& line) {  // no screen says what stars and stages are worth
  // The level counts through its attributes, star and stage in steps: star 2 and stage 3 add 100.
  return sumOf(line.worn(), [&](const msg::Seal& seal) {
    return valueOfAttributes(line.attributes(seal, seal.m_level)) +
           valuePerStep * (seal.m_star + seal.m_stage);
  });
}

int64_t holyWings() {
  using namespace HolyWingsManager;
  int64_t all = 0;
  for (auto bag : {WingsEquipped, RuneEquipped})
    all +=
        sumOf(piecesIn(bag), [](const auto& piece) { return valueOfAttributes(attributes(piece.m_cfg_id)); });
  return all;
}

// The attribute cast on a place counts only while the piece worn there is good enough for it.
int64_t ornaments() {
  using namespace OrnamentManager;
  return sumOf(pieces().worn(), [](const LinePiece& piece) {
    const auto& place = slotAt(piece.m_part).orEmpty();
    // The cast is kept with the place, not with the piece. It counts only if the place names this
    // very piece, so a cast noted for another one adds nothing.
    const bool counts = place.m_uid == piece.m_uid && isFitForCasting(piece);
    return valueOfAttributes(attributesOf(piece)) +
           (counts ? valueOfAttributes(EquipManager::asProperties(line.props(place.m_cast_prop, 1))) : 0);
  });
}

int64_t veins() {
  constexpr int64_t worn = 39;
  const EquipLine line{ShengwenBaseData, ShengwenAttriData};
  return sumOf(ItemBags::itemsIn(worn), [&](const BagItemRecord& vein) {
    PropertyList attributes;
    line.add(attributes, line.base(vein.m_cfg_id), ScriptCallHost::GetItemOrder(vein.m_cfg_id));
    return valueOfAttributes(attributes);
  });
}

int64_t artifacts() {  // adds up the numbers on their pages, without percentages
  using namespace ArtifactManager;
  using enum GrowthAttribute;
  constexpr GrowthAttribute attack[] = {Fire, Cold, Thunder}, defence[] = {DefFire, DefCold, DefThunder};
  int64_t all = 0;
  for (const auto& [id, artifact] : ArtifactManager::all()) {
    // An artifact that has no place, or whose wearer isn't the player, adds nothing.
    if (const auto place = placeOf(id); !place || place->wearer != player) continue;
    // Type 1 gives its three attack elements and each other type its three defences. Each number
    // is rounded down before it is added: 10.6 and 20.7 make 30, not 31.
    for (GrowthAttribute element : typeOf(artifact) == 1 ? attack : defence)
      all += math::floor(PropertiesCalculator::ofArtifact(artifact, element));
    for (int64_t slot = 0; slot < artifact.m_gemList.size(); ++slot)
      if (const auto& gem = artifact.m_gemList[slot]; gem.m_itemDataID)
        all += math::floor(
            PropertiesCalculator::ofGem(gemTypeOf(artifact, slot), gem.m_itemDataID, gem.m_level));
  }
  return all;
}

int64_t keepsakes() {
  using namespace KeepsakeManager;
  // The manager's attributes come first, then for each ring that the player owns those of its
  // star. A ring that isn't owned adds 0.
  return valueOfAttributes(attributes()) + sumOf(LoveTokenBaseData.rows(), [](const LoveTokenBaseRow& row) {
           const auto own = ring(row.ID);
           return own ? valueOfAttributes(attributesOfStar(row.ID, own->m_star)) : 0;
         });
}

int64_t guardians() {
  using namespace GuardianManager;
  // own must be checked before its levels are read, for the list may name guards that the player
  // doesn't have.
  return sumOf(guardsInOrder(), [](int64_t id) {
    const auto own = ownedGuard(id);
    return own ? valueOfAttributes(awakeningAttributes(id, own->m_awaken_level)) +
                     valueOfAttributes(blessingAttributes(id, own->m_bless_level))
               : 0;
  });
}

int64_t emoji() {
  return sumOf(ChatEmojiGroupData.rows(), [](const ChatEmojiGroupRow& group) {
    return ServerValueManager::emojisAreOpen(group.ID) ? valueOfRows(group.Atr) : 0;
  });
}

// Levels, stars and pieces of which no screen says what they are worth.
int64_t others(StandInServers& servers) {
  // This counts steps and not value: battleValueOfPlayer multiplies the whole sum by valuePerStep.
  // A skill at level 5 thus adds 100 to the battle value.
  int64_t all = servers.latest<msg::GS2U_PlayerTitleSync>().m_intensity_lv;
  for (const auto& skill : servers.latest<msg::GS2U_StudySkillResult>().m_newSkillList)
    all += skill.m_skillLevel;
  for (const auto& science : servers.latest<msg::GS2U_sendGuildScience>().m_science_list)
    all += science.m_level;
  for (const auto& talent : servers.latest<msg::GS2U_divine_talent_info>().m_info_list)
    all += talent.m_point + talent.m_star;
  // Step 0 adds nothing. As the numbers fall towards the top, they are turned round: of 10 steps,
  // step 1 counts 10 and step 10 counts 1.
  if (const int64_t step = SeatManager::ownStep())  // the highest is 1
    all += SeatManager::stepsOf(SeatManager::ownKind()) + 1 - step;
  for (const auto& places :
       {servers.latest<msg::GS2U_MolingEqUpdate>().m_eqs, servers.latest<msg::GS2U_YilingEqUpdate>().m_eqs,
        servers.latest<msg::GS2U_ShoulingEqUpdate>().m_eqs})
    for (const auto& place : places) all += place.m_lv + place.m_break_lv;
  for (const auto& skill : servers.latest<msg::GS2U_HolyShieldInfo>().m_skill_list) all += skill.m_level;
  for (const auto& bloodline : servers.latest<msg::GS2U_BloodInfoSync>().m_bloods)
    for (const auto& skill : bloodline.m_skills) all += skill.m_level;
  for (const EquipmentRecord& piece : OlderPieces::wornPieces()) all += piece.m_star;
  for (const auto& [id, fashion] : OlderFashions::allFashions()) all += fashion.m_quality;
  for (int64_t slot : {1, 2}) all += bool(OlderFashions::fashionWornAt(slot));
  // The 1 is for the piece itself, so that it counts even when GetItemPinzhi gives 0.
  for (const auto& sacred : ItemBags::itemsIn(BagType::SacredWorn))
    all += 1 + ScriptCallHost::GetItemPinzhi(sacred.m_cfg_id);
  return all;
}

int64_t achievements(StandInServers& servers) {
  // The deed must be spelled here just as it is where it is noted: for row 12 it is "people feat
  // 12".
  return sumOf(AchievementData.rows(), [&](const auto& row) {
    return servers.hasDone(str("people feat ", row.ID)) ? valueOfRows(row.Attribute) : 0;
  });
}

// What each system adds, and its number for PlayerInfo::battleValueFrom; 0: nobody asks for it.
const struct Part {
  // A plain pointer to a function, so the lambdas in the table can capture nothing. What needs the
  // servers, as others and achievements do, can't be an entry and is added by battleValueOfPlayer
  // itself.
  int64_t (*adds)();
  int64_t number = 0;
} parts[] = {
    {[] { return valueOfAttributes(WingManager::flyAttributes(PlayerInfo::record().flyWingsLevel)); }},
    {[] { return companions(WhatGrows::Pet); }, 4},
    {[] { return companions(WhatGrows::Wing); }, 5},
    {[] { return companions(WhatGrows::Mount); }, 6},
    {equipment, 12},
    {[] { return EquipWork::battleValue({Work::suits}); }, 11},
    {[] { return EquipWork::battleValue({Work::gems, Work::refining}); }, 14},
    {olderEquipment},
    {ornaments},
    {veins},
    {artifacts},
    {[] {
      return sumOf(LordRingManager::wornRings(), [](const auto& ring) {
        return LordRingManager::battleValue(ring.m_cfg_id);
      });
    }},
    {HolyShieldManager::battleValue},
    {[] {
      return sumOf(BloodLlineageBaseData.rows(), [](const auto& row) {
        return BloodlineManager::battleValueOf(row.ID);
      });
    }},
    {constellations},
    {astrolabes, 3},
    {[] { return valueOfAttributes(AlbumManager::allAttributes()); }, 9},
    {keepsakes},
    {guardians},
    {[] { return valueOfAttributes(DarkFlameManager::totalAttributes()); }},
    {dragonFire},
    {[] {
      return valueOfAttributes(DeepHolyManager::baseAttributes()) +
             valueOfAttributes(DeepHolyManager::castAttributes());
    }},
    {gods, 8},
    {[] {
      return sumOf(
                 HorcruxManager::all(),
                 [](const auto& horcrux) { return valueOfAttributes(HorcruxManager::attributes(horcrux)); }) +
             HorcruxManager::soul.battleValue();
    }},
    {[] {
       return valuePerStage * CareerStageManager::currentStage() +
              valueOfAttributes(CareerStageManager::attributesOfTrials());
     },
     10},
    {[] {
      using namespace LadderTrophyManager;
      return sumOf(
          LadderTrophyManager::all(), [](int64_t cup) { return owned(cup) ? battleValue(trophy(cup)) : 0; });
    }},
    {talismans},
    {[] { return seals(SoulManager::souls); }, 1},
    {[] { return seals(RuneManager::runes); }, 2},
    {holyWings},
    {[] { return valueOfAttributes(PlayerTitleManager::attributes()); }},
    {[] {  // milestones name it themselves
      // The second number of a bonus is a battle value already and mustn't go through
      // valueOfAttributes.
      return sumOf(MilestoneManager::activeBonus(), [](const auto& bonus) { return bonus[1]; });
    }},
    {[] {
      return valueOfAttributes(HeadManager::heads.attributes()) +
             valueOfAttributes(HeadFrameManager::frames.attributes()) +
             valueOfAttributes(BubbleManager::bubbles.attributes()) +
             valueOfAttributes(TrumpetBubbleManager::trumpets.attributes());
    }},
    {emoji},
};

}  // namespace

BattleValueParts battleValueOfPlayer(StandInServers& servers, int64_t feats) {
  // At level 30, with 40 steps from others and 10 feats, this begins with 3000 + 20 * 50 = 4000,
  // and the achievements come on top.
  BattleValueParts worth{
      .all = valuePerLevel * PlayerInfo::me().level + valuePerStep * (others(servers) + feats) +
             achievements(servers)};
  for (const Part& part : parts) {
    const int64_t adds = part.adds();
    worth.all += adds;
    // A numbered part is listed even when it is worth 0.
    if (part.number) worth.parts.push_back({part.number, adds});
  }
  return worth;
}

// Adds four shares: what a new piece of this kind has, strengthening, refining, and the numbers
// stored in the record. The result isn't rounded; olderEquipment does that.
EquipProps attributesOfPiece(const msg::EquipmentRecord& piece) {
  using namespace PropertiesCalculator;
  auto fresh = [&](GrowthAttribute attribute) { return ofNewPiece(piece.m_cfgID, attribute); };
  EquipProps worth{
      fresh(GrowthAttribute::Hp), fresh(GrowthAttribute::Attack), fresh(GrowthAttribute::Defence)};
  const EquipProps potential{double(piece.m_hp), double(piece.m_attack), double(piece.m_defence)};
  // Strengthening and refining may give nothing, which counts as zero. The record's own share is
  // wrapped in an optional only so that the three have one type and can stand in one list.
  for (const auto& part : {ofStrengthening(piece), ofRefining(piece), std::optional(potential)}) {
    worth.Hp += part.value_or(EquipProps()).Hp;
    worth.Attack += part.value_or(EquipProps()).Attack;
    worth.Defence += part.value_or(EquipProps()).Defence;
  }
  return worth;
}

}  // namespace layer
