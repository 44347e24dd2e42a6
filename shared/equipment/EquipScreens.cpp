/*
 * Requests to work on a piece of the older equipment end here in a screen. The openers look for a
 * suitable worn piece and pass its id to openUpgrade; where none fits, most of them fall back to
 * showWorn. The second half works out the master levels, which depend on the weakest of the worn
 * pieces, and finds the piece that lags furthest behind the player's level. `back` is handed along
 * to whichever screen opens.
 */
#include "shared/equipment/EquipScreens.h"

#include "core/Module.h"
#include "core/print.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/teams_base.h"
#include "shared/bag/BagMainPanel.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/Sections.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace EquipScreens {
namespace {

constexpr int64_t tabOfEquipment = 3;

const Screen<Sections> EquipMasterPanel{
    .path = Sections::screen, .name = "EquipMasterPanel", .chain = Chains::equipmentScreens + 3};

List<EquipmentRecord> wornByPlace() {
  List<EquipmentRecord> worn;
  for (const auto& [position, piece] : OlderPieces::wornByPosition()) worn.push_back(piece);
  return worn;
}

void showWorn(Callback<> back) {
  // A player without any older piece gets the screen of the newer equipment instead of a tab with
  // nothing in it.
  if (OlderPieces::allPieces().empty()) EquipManager::openWorn(std::move(back));
  else BagMainPanel.Open(tabOfEquipment, std::move(back));
}

// A place out of range is reported and then gives null like an empty one, so callers need only one
// test.
LookupResult<EquipmentRecord> wornAt(int64_t place) {
  if (place >= 1 && place <= places) return OlderPieces::pieceWornAt(place);
  printError("错误的装备位置");
  return nullptr;
}

// The highest piece below that level.
void openPieceBelow(
    int64_t EquipmentRecord::* level, int64_t target, int64_t least, int64_t page, Callback<> back) {
  auto worn = OlderPieces::wornPieces();
  if (worn.empty()) return showWorn(std::move(back));
  // `best` starts one below `least`, so that a piece exactly at `least` can win. With levels 3, 7
  // and 12, target 10 and least 1, it goes from 0 to 3 to 7, and 12 is too high. Of equal pieces
  // the first stays. If none fits, the id is 0 and openUpgrade chooses.
  int64_t id = 0, best = least - 1;
  for (const auto& piece : worn)
    if (piece.*level > best && piece.*level < target) {
      best = piece.*level;
      id = piece.m_equipmentID;
    }
  openUpgrade(id, std::move(back), page);
}

int64_t levelOf(const EquipmentRecord& piece, Master master) {
  return master == strengthening ? piece.m_level : master == refining ? piece.m_quality : piece.m_chara;
}

}  // namespace

void openUpgrade(int64_t id, Callback<> back, int64_t page) {
  // An id that isn't 0 must belong to a known piece; otherwise only an error is printed and no
  // panel opens.
  if (id && !OlderPieces::findPiece(id))
    return printError(str("EquipLevelUp.ShowEquipLevelUpPanel(Equip64ID)", id));
  // For id 0 the first piece whose strengthening stands at a break is taken. If there is none, the
  // panel opens with 0.
  if (!id)
    for (const auto& [place, piece] : OlderPieces::piecesByPlace())
      if (!id && RedPoint::strengtheningOf(piece).atBreak != RedPoint::Break::none) id = piece.m_equipmentID;
  EquipUpgradePanel.Open({id, page, std::move(back)});
}

void strengthenAt(int64_t place, Callback<> back) {
  auto piece = wornAt(place);
  if (piece) openUpgrade(piece->m_equipmentID, std::move(back));
  else showWorn(std::move(back));
}
void refineAt(int64_t place, Callback<> back) {
  auto piece = wornAt(place);
  auto item = piece ? ItemData.Get(piece->m_cfgID) : nullptr;
  constexpr int64_t leastQuality = 3;  // pieces below it can't be refined
  // A piece of too low quality is treated like an empty place and leads to the worn equipment.
  if (item && item->Character >= leastQuality)
    openUpgrade(piece->m_equipmentID, std::move(back), refiningPage);
  else showWorn(std::move(back));
}
void strengthenBelow(int64_t level, Callback<> back) {
  // From level 1 on: a piece at level 0 isn't picked here, whereas refineBelow starts at 0 and so
  // accepts pieces that were never refined.
  openPieceBelow(&EquipmentRecord::m_level, level, 1, 0, std::move(back));
}
void refineBelow(int64_t level, Callback<> back) {
  openPieceBelow(&EquipmentRecord::m_quality, level, 0, refiningPage, std::move(back));
}

int64_t lowestLevel(Master master, const List<EquipmentRecord>& worn) {
  int64_t least = master == grades ? 0 : 1;
  // One empty place is enough to give the least value, however high the other pieces are.
  if (worn.size() < places) return least;
  int64_t lowest = levelOf(worn[0], master);
  for (const auto& piece : worn) lowest = std::min(lowest, levelOf(piece, master));
  // For strengthening and refining the result is at least 1, and masterLevel looks up its row with
  // it. Levels 20 and 0 among a full set give 1, but grades of 2 and 0 give 0.
  return std::max(lowest, least);
}
int64_t masterLevel(Master master, const List<EquipmentRecord>& worn) {
  int64_t lowest = lowestLevel(master, worn);
  // For grades the lowest value is the master level itself. The other two read theirs from the
  // row, and a missing row gives 0.
  if (master == grades) return lowest;
  auto row = teams_baseData.Get(lowest);
  return !row ? 0 : master == strengthening ? row->SuitEquipAddLevel : row->SuitEquipAddQuality;
}

std::string masterName(int64_t master) { return phrase(str("EquipMasterPanel_Master", master)); }

void openMasters() {
  const auto worn = wornByPlace();
  // The panel needs a full set, so lowestLevel doesn't fall back to its least value for want of
  // pieces here.
  if (worn.size() < places) return say("强化大师需要装备数量达到8件");
  Section masters;
  for (Master master : {strengthening, refining, grades})
    masters.lines.push_back({.text = masterName(master), .value = str(masterLevel(master, worn))});
  EquipMasterPanel.Open({.title = phrase("EquipMasterPanel_Title"), .sections = {masters}});
}

void openCareerPage(int64_t page, bool show, Callback<> back, int64_t) {
  // The page of cloaks can't be opened: the jump is refused and `back` runs at once, so the caller
  // isn't left waiting for a screen. The last parameter is ignored.
  if (page != cloakPage) return CareerMainPanel.Open({page, show, std::move(back)});
  UIJumpManager::refuseJump("no page of cloaks");
  back();
}

int64_t lowestPiece() {
  auto row = teams_baseData.Get(PlayerInfo::myLevel());
  // The search covers the pieces of all wearers, not just the player's. It starts at 250, so a
  // piece at that level or above isn't considered.
  int64_t id = 0, lowest = 250;
  for (const auto& [wearer, ids] : OlderPieces::wornByWearer())
    for (int64_t worn : ids)
      if (auto piece = OlderPieces::findPiece(worn); piece && piece->m_level < lowest) {
        lowest = piece->m_level;
        id = worn;
      }
  // The piece counts only if it is behind the EquipLevel for the player's level. With pieces at 35
  // and 50, an EquipLevel of 40 gives the one at 35, and an EquipLevel of 30 gives 0.
  return row && row->EquipLevel > lowest ? id : 0;
}

}  // namespace EquipScreens

namespace EquipLevelUp = EquipScreens;  // its name outside the layer
MODULE(
    "manager/EquipLevelUp", EquipLevelUp, knownAs("GetMinLevelEquipId", orNothing<lowestPiece>),
    knownAs("OpenChangeCareerPanel", openCareerPage))

}  // namespace layer
