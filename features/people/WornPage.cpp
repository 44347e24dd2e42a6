/*
 * Gathers what a profile page shows of a player: the head, a list of facts, the figure, and the
 * places for equipment or artifacts. The page reads m_battleInfo of shownProfile() anew on each
 * call, so a profile has to be set before it is drawn. WornPage::slots() turns that record into
 * one entry per place, for artifacts or equipment as showsArtifacts_ says, and controls() draws
 * the entries. isFullyLinked() decides whether a piece of equipment earns an effect there, while
 * figureOf() separately works out what a complete suit adds to the figure.
 */
#include "core/print.h"
#include "features/people/PlayerProfileManager.h"
#include "features/people/PlayerProfilePages.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/OlderPieces.h"
#include "schema/PlayerInfo.h"
#include "schema/RedPoint.h"
#include "schema/teams_base.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Safe.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/looks/PlayerLook.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/Sections.h"

namespace layer {

using PlayerProfileManager::shownProfile;
using ScriptCallHost::phrase;

void showHead(Node place) {
  const auto& player = shownProfile().m_battleInfo;
  CommonUI::createPlayerHead(place, {.headId = player.m_headID, .career = player.m_career});
}

// The server packs the camp and the player's level there into one number.
static int64_t campOf(const msg::PlayerBattleRecord& player) { return player.m_camp >> 16; }
// 131077 is 2 * 65536 + 5, which stands for camp 2 and level 5 in it.
static int64_t levelInCamp(const msg::PlayerBattleRecord& player) { return player.m_camp & 0xffff; }

static List<Section::Line> facts() {
  const auto& info = shownProfile();
  const auto& player = info.m_battleInfo;
  const auto& realm = FateLevelData.Get(player.m_fateLevel).orEmpty();
  const int64_t camp = campOf(player);
  const auto none = phrase("no");
  static constexpr std::string_view posts[] = {"战盟成员", "精英", "长老", "副盟主", "太上长老", "盟主"};
  // The rank indexes posts from 0, so 5 gives the last title; a rank outside 0 to 5 leaves the
  // title blank instead of reading past the array.
  const bool hasPost = player.m_guildRank >= 0 && player.m_guildRank < std::ssize(posts);
  auto rank = [&](auto& offices, int64_t rank) {
    // The hundreds and the rest are the two halves of the key: 305 looks up (3, 5). A rank without
    // a row shows as none.
    auto office = offices.Get(key(rank / 100, rank % 100));
    return office ? office->Name : none;
  };
  return {
      {phrase("名字"), Prefabs::inNameColour(Markup::safe(player.m_name))},
      {phrase("等级"), str(player.m_level)},
      {phrase("BattleValue"), str(player.m_battleValue)},
      {phrase("境界"), str(realm.MiddleName, " ", realm.LastName)},
      {phrase("Race"),
       Prefabs::raceName(Character_AmbitData.Get(key(player.m_career, 0)).orEmpty().Influence)},
      {phrase("战盟"), player.m_guildName.empty() ? phrase("无")
                                                  : str(Markup::safe(player.m_guildName), " ",
                                                        hasPost ? phrase(posts[player.m_guildRank]) : "")},
      {phrase("Yuehui_text50"),
       info.m_weddingState ? Markup::safe(info.m_weddingPlayerName) : phrase("暂无")},
      {phrase("JP_text15"), rank(FightBaseData, player.m_lv3v3)},
      {phrase("JP_text16"), rank(FightLoveBaseData, player.m_lv2v2)},
      {phrase("JP_text17"), camp ? phrase(str("JP_text", camp + 1)) : none},
      {phrase("JP_text18"), camp ? FactionLvData.Get(levelInCamp(player)).orEmpty().Name : none},
  };
}
void showFacts(Node place) { showSections(place, {{.lines = facts()}}); }

Pattern figureOf(const msg::PlayerBattleRecord& player) {
  msg::PlayerLook look{
      .m_career = player.m_career,
      .m_fateLevel = player.m_fateLevel,
      .m_quality = player.m_quality,
      .m_wingCfgID = player.m_wingCfgID,
      .m_fashionCfgIDList = player.m_fashionCfgIDList};
  Pattern figure = layer::figure(look);
  // A whole suit shines as far as its weakest piece was raised.
  int64_t pieces = 0, level = std::numeric_limits<int64_t>::max(), refining = level;
  for (const auto& piece : player.m_equipList) {
    if (!piece.m_itemDataID) continue;
    ++pieces;
    // Both minimums start at the largest int64_t, so the first piece worn replaces them; pieces at
    // levels 12, 9 and 15 leave 9.
    level = std::min(level, piece.m_level);
    refining = std::min(refining, piece.m_quality);
  }
  // A lowest value of 0 is lifted to 1, so the lookup doesn't go below row 1.
  auto row = [](int64_t raised) { return teams_baseData.Get(std::max<int64_t>(raised, 1)).orEmpty(); };
  // The lowest values count only when all places are filled; with one place empty, each piece gets
  // 0 for both additions.
  const bool isWhole = pieces == WornPage::places;
  for (const auto& piece : player.m_equipList)
    if (piece.m_itemDataID)
      figure.equipment.push_back(
          {piece.m_itemDataID, isWhole ? row(level).SuitEquipAddLevel : 0,
           isWhole ? row(refining).SuitEquipAddQuality : 0});
  return figure;
}

// Walks links 1 to 4 of the item in order. A link that isn't awake ends the walk with false, a
// link of kind `pieces` settles the answer by itself, and an awake link of another kind leads on
// to the next number. Running out of links after at least one was passed means true; an item
// without a first link gives false.
bool isFullyLinked(const msg::PlayerBattleRecord& player, int64_t itemId) {
  std::set<int64_t> items;  // what the player wears or has in the soul links
  for (const auto& piece : player.m_equipList) items.insert(piece.m_itemDataID);
  for (const auto& piece : player.m_fetterEquipList) items.insert(piece.m_itemDataID);
  // Empty places carry item 0, which must not count as something worn.
  items.erase(0);
  enum Kind : int64_t { suit = 2, pieces };
  for (int64_t number = 1; number <= 4; ++number) {
    const auto link = FetterData.Get(key(itemId, number));
    if (!link) return number > 1;
    if (link->Param1 == suit && !EquipSuitData.Get(key(link->Param2, link->Param3))) {
      printError(str("EquipSuit ", link->Param2, "_", link->Param3));
      return true;
    }
    const bool isAwake = OlderPieces::isAwake(*link, items);
    if (link->Param1 == pieces || !isAwake) return isAwake;
  }
  return true;
}

WornPage::Slots WornPage::slots() const {
  static constexpr std::string_view shines[] = {"zhi", "cheng", "hong", "feng"};  // from quality 3 on
  const auto& player = shownProfile().m_battleInfo;
  Slots slots;
  if (showsArtifacts_) {  // each kind of artifact has its own place
    // The artifact's detailed type, counted from 1, picks its place: type 1 lands in slot 0, and a
    // type outside 1 to places is left out. If two share a type, the later one stays.
    for (const auto& piece : player.m_artiList)
      if (const int64_t place = ScriptCallHost::GetItemDetailedType(piece.m_cfgID);
          place >= 1 && place <= places)
        slots[size_t(place - 1)] = {{.m_itemId = piece.m_cfgID, .m_bind = piece.m_exp == 2}};
    return slots;
  }
  for (size_t i = 0; i < slots.size() && i < size_t(player.m_equipList.size()); ++i) {
    const auto& piece = player.m_equipList[i];
    slots[i].item = {.m_itemId = piece.m_itemDataID, .quality = piece.m_character};
    // Quality 3 becomes index 0 and quality 6 index 3; 2 gives -1 and 7 gives 4, which the range
    // check below turns away.
    const int64_t shine = piece.m_character - 3;
    if (piece.m_itemDataID && shine >= 0 && shine < std::ssize(shines) &&
        isFullyLinked(player, piece.m_itemDataID))
      slots[i].effect = str("Prefabs/VFX/UI/UI_zhuangbeiishuxing_", shines[shine]);
  }
  return slots;
}

Controls WornPage::controls() {
  return {
      {"Slots", rows(
                    places,
                    [this](Node row, int64_t index) {
                      const Slot slot = slots()[size_t(index)];
                      // Only artifacts have a mark where one is missing, and only if the player has any.
                      row.child("Empty").setActive(
                          showsArtifacts_ && !slot.item.m_itemId &&
                          !shownProfile().m_battleInfo.m_artiList.empty());
                      effects_.keep(row.child("Icon"), slot.effect);
                      if (slot.item.m_itemId) showItemCells(row.child("Icon"), {slot.item});
                    })},
      {"Camp", showsWhile([this] { return showsArtifacts_ && campOf(shownProfile().m_battleInfo) != 0; }),
       sprite([] { return str("ShenQiTextures/SQtips_", campOf(shownProfile().m_battleInfo)); })},
      {"Links", itemCells([] {
         List<ItemCellData> cells;
         for (const auto& piece : shownProfile().m_battleInfo.m_fetterEquipList)
           if (piece.m_itemDataID) cells.push_back({.m_itemId = piece.m_itemDataID});
         return cells;
       })},
  };
}

}  // namespace layer
