#include "shared/equipment/OlderPieces/OlderPieces.h"

#include <ranges>

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/timer.h"
#include "host/Equipment.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/Sections.h"

namespace layer {
namespace OlderPieces {
namespace {

constexpr int64_t olderEquipment = 5, artifactItem = 10, weapon = 1, body = 5;

struct State {
  std::map<int64_t, EquipmentRecord> pieces;
  std::map<int64_t, List<int64_t>> worn;  // wearer -> ids of pieces, in the order in which they were put on
  List<int64_t> links;
};
AccountState<State> state;

const Screen<Sections> SoulLinkActive{
    .path = Sections::screen, .name = "SoulLinkActive", .chain = 4000, .layer = 2};

int64_t placeOf(const EquipmentRecord& piece) { return ScriptCallHost::GetItemDetailedType(piece.m_cfgID); }
int64_t worth(int64_t itemId) { return ScriptCallHost::GetItemUseParam2(itemId); }
bool holds(const List<int64_t>& ids, int64_t id) { return std::ranges::find(ids, id) != ids.end(); }

template <class Is>
List<EquipmentRecord> piecesThat(Is is) {
  List<EquipmentRecord> pieces;
  for (const auto& [id, piece] : state->pieces)
    if (is(piece)) pieces.push_back(piece);
  return pieces;
}
List<EquipmentRecord> piecesWithIds(const List<int64_t>& ids) {
  List<EquipmentRecord> pieces;
  for (int64_t id : ids)
    if (auto piece = findPiece(id)) pieces.push_back(*piece);
  return pieces;
}
const List<int64_t>& wornBy(int64_t wearer) {
  static const List<int64_t> nothing{};
  auto found = lookUp(state->worn, wearer);
  return found ? *found : nothing;
}
bool isFree(int64_t id) { return !isWornByPlayer(id) && !isInSoulLink(id); }
bool isWithin(const EquipmentRecord& piece, const Bounds& most) {
  return piece.m_character <= most.quality && piece.m_level <= most.level && piece.m_quality <= most.refining;
}
bool reaches(const EquipmentRecord& piece, const Bounds& least) {
  return piece.m_character >= least.quality && piece.m_level >= least.level &&
         piece.m_quality >= least.refining;
}
List<BagItemRecord> stacksOf(const List<EquipmentRecord>& pieces) {
  List<BagItemRecord> items;
  for (const auto& piece : pieces)
    if (const auto item = ItemBags::findStack(piece.m_equipmentID)) items.push_back(*item);
  return items;
}
template <class Is>
int64_t firstWorn(Is is) {
  for (const auto& [place, piece] : piecesByPlace())
    if (is(piece)) return piece.m_equipmentID;
  return 0;
}

// Fills in the quality and grade of a piece from its item if the server has left them out. Above grade 10 the
// quality is always 6.
EquipmentRecord prepared(EquipmentRecord piece) {
  if (piece.m_chara < 0) {
    auto row = ItemData.Get(piece.m_cfgID);
    bool isHigh = row && row->EquipLevel > 6;
    piece.m_chara =
        isHigh ? std::max<int64_t>(ScriptCallHost::GetEquipCharaMaxLevel(piece.m_cfgID) - 1, 0) : 0;
    piece.m_character = isHigh ? 5 : ScriptCallHost::GetItemPinzhi(piece.m_cfgID);
  }
  if (piece.m_chara > 10) piece.m_character = 6;
  return piece;
}
bool storePiece(const EquipmentRecord& piece) {  // true: it is new
  const int64_t id = piece.m_equipmentID;
  return id && state->pieces.insert_or_assign(id, prepared(piece)).second;
}

List<int64_t> itemsOf(const List<EquipmentRecord>& pieces) {
  List<int64_t> items;
  for (const auto& piece : pieces) items.push_back(piece.m_cfgID);
  return items;
}
void showNewLinks(const List<int64_t>& wornBefore, const List<int64_t>& linkedBefore) {
  auto names = PropertiesCalculatorHost::CheckNewFetter(
      wornBefore, linkedBefore, itemsOf(wornPieces()), itemsOf(linkedPieces()));
  if (names.empty()) return;
  Section section;
  for (const auto& name : names) section.lines.push_back({.text = name, .mark = Section::shining});
  SoulLinkActive.Open({.title = ScriptCallHost::phrase("SoulLinkActive_Title"), .sections = {section}});
}

void dress(const EquipmentRecord& piece, bool on) { LocalPlayer::EquipWithEquipment(piece.m_cfgID, on); }
// The weapon and the body don't show under a fashion.
bool isCovered(int64_t position) {
  return (position == weapon - 1 && OlderFashions::fashionWornAt(1)) ||
         (position == body - 1 && OlderFashions::fashionWornAt(2));
}

int64_t changeWorn(int64_t wearer, int64_t position, int64_t id) {  // returns the id of what was taken off
  List<int64_t>& worn = state->worn[wearer];
  if (id) {
    erase_if(worn, [id](int64_t other) { return other == id; });
    worn.push_back(id);
    if (auto piece = findPiece(id); piece && wearer == player) dress(*piece, true);
    return 0;
  }
  auto off = std::ranges::find_if(worn, [=](int64_t id) {
    auto piece = findPiece(id);
    return piece && positionOf(*piece) == position;
  });
  if (off == worn.end()) return 0;
  int64_t gone = *off;
  worn.erase(off);
  if (wearer == player) {
    dress(*findPiece(gone), false);
    if (!isCovered(position)) eventHub::emit("ioc_unequip", gone);
  }
  return gone;
}

// Pieces that were sold or used up are told only by the news of the bag.
const OwnsBags bags{{.bags = {}, .drop = [](int64_t, const List<int64_t>& ids) {
                       for (int64_t id : ids)
                         if (ItemBags::bagOf(id) < 0) forgetPiece(id);
                     }}};

}  // namespace

LookupResult<EquipmentRecord> findPiece(int64_t id) { return lookUp(state->pieces, id); }
const std::map<int64_t, EquipmentRecord>& allPieces() { return state->pieces; }
bool owns(int64_t itemId) {
  return std::ranges::any_of(state->pieces, [=](auto& piece) { return piece.second.m_cfgID == itemId; });
}
int64_t positionOf(const EquipmentRecord& piece) {
  int64_t place = placeOf(piece);
  switch (ScriptCallHost::GetItemType(piece.m_cfgID)) {
    case olderEquipment:
    case ItemType::fashion: return place - 1;
    case artifactItem: return place == 1 ? 4 : place == 2 ? 5 : 0;
    default: return 0;
  }
}

// What is worn

List<EquipmentRecord> wornPieces() { return piecesWithIds(wornBy(player)); }
std::map<int64_t, EquipmentRecord> piecesByPlace() {
  std::map<int64_t, EquipmentRecord> pieces;
  for (const auto& piece : wornPieces()) pieces.insert_or_assign(placeOf(piece), piece);
  return pieces;
}
LookupResult<EquipmentRecord> pieceWornAt(int64_t place) {
  for (int64_t id : wornBy(player) | std::views::reverse)
    if (auto piece = findPiece(id); piece && placeOf(*piece) == place) return piece;
  return nullptr;
}
bool isWornByPlayer(int64_t id) { return holds(wornBy(player), id); }
int64_t firstOfQuality(int64_t leastQuality) {
  return firstWorn([=](const EquipmentRecord& piece) { return piece.m_character >= leastQuality; });
}
int64_t firstForStars() {
  return firstWorn(
      [](const EquipmentRecord& piece) { return ScriptCallHost::GetEquipStarMaxStar(piece.m_cfgID) != 0; });
}
int64_t countWornOfSuit(int64_t id) {
  const auto piece = findPiece(id);
  const auto suit = EquipSuitData.Get(key(piece ? ScriptCallHost::GetItemUseParam3(piece->m_cfgID) : 0, 2));
  if (!suit) return 0;
  for (const auto& [wearer, worn] : state->worn)
    if (holds(worn, id))
      return std::ranges::count_if(piecesWithIds(worn), [&](const EquipmentRecord& other) {
        return holds(suit->Item, other.m_cfgID);
      });
  return 0;
}
bool isWornByAnybody(int64_t id) {
  return std::ranges::any_of(wornByWearer(), [id](const auto& worn) { return holds(worn.second, id); });
}
const std::map<int64_t, List<int64_t>>& wornByWearer() { return state->worn; }
std::map<int64_t, EquipmentRecord> wornByPosition(int64_t wearer) {
  std::map<int64_t, EquipmentRecord> pieces;
  for (const auto& piece : piecesWithIds(wornBy(wearer))) pieces.insert_or_assign(positionOf(piece), piece);
  return pieces;
}
List<EquipmentRecord> linkedPieces() { return piecesWithIds(state->links); }
bool isInSoulLink(int64_t id) { return holds(state->links, id); }
List<int64_t> linkPlaces() {
  static const StoredCall openPlaces{"FragmentUIManager.GetOpenNum", {ArgumentPlace{0}}};
  List<int64_t> places = state->links;
  if (!openPlaces.isThere()) return places;
  constexpr int64_t most = 100;
  const Value level[] = {PlayerInfo::myLevel()};
  places.resize(std::clamp<int64_t>(openPlaces(level).whole(), 0, most));
  return places;
}
List<FetterRow> linksOf(int64_t itemId) {
  constexpr int64_t most = 4;
  List<FetterRow> links;
  for (int64_t number = 1; number <= most; ++number)
    if (const auto link = FetterData.Get(key(itemId, number))) links.push_back(*link);
  return links;
}
bool isAwake(const FetterRow& link, const std::set<int64_t>& items) {
  enum Kind : int64_t { ofQuality = 1, suit, pieces };
  auto isThere = [&](int64_t item) { return item <= 0 || items.contains(item); };
  switch (link.Param1) {
    case ofQuality:
      return std::ranges::count_if(items, [&](int64_t item) {
               return ScriptCallHost::GetItemPinzhi(item) >= link.Param2;
             }) >= link.Param3;
    case suit: {
      const auto row = EquipSuitData.Get(key(link.Param2, link.Param3));
      if (!row) return false;
      const auto isPart = [&](int64_t item) { return holds(row->Item, item); };
      return row->Item.empty() || std::ranges::count_if(items, isPart) >= link.Param3;
    }
    case pieces: return isThere(link.Param2) && isThere(link.Param3) && isThere(link.Param4);
    default: return true;
  }
}

// Spare pieces

List<EquipmentRecord> piecesToSpare(Bounds most, const List<int64_t>& except) {
  return piecesThat([&](auto& piece) {
    return isWithin(piece, most) && isFree(piece.m_equipmentID) && !holds(except, piece.m_equipmentID);
  });
}
bool isFresh(const EquipmentRecord& piece) {
  return piece.m_level == 1 && piece.m_quality == 0 && piece.m_numb == 0;
}
List<EquipmentRecord> piecesOf(int64_t itemId) {
  return piecesThat([=](const EquipmentRecord& piece) { return piece.m_cfgID == itemId; });
}

List<BagItemRecord> spareStacks(Bounds most, const List<int64_t>& except) {
  return stacksOf(piecesToSpare(most, except));
}
List<BagItemRecord> spareStacksFrom(Bounds least, const List<int64_t>& except) {
  return stacksOf(piecesThat([&](const EquipmentRecord& piece) {
    return reaches(piece, least) && isFree(piece.m_equipmentID) && !holds(except, piece.m_equipmentID);
  }));
}
List<BagItemRecord> freshStacks(int64_t leastQuality, const List<int64_t>& except) {
  return stacksOf(piecesThat([&](const EquipmentRecord& piece) {
    return isFresh(piece) && piece.m_character >= leastQuality && !holds(except, piece.m_equipmentID);
  }));
}

List<EquipmentRecord> unwornPieces(int64_t place) {
  List<int64_t> linked = itemsOf(linkedPieces());
  return piecesThat([&](auto& piece) {
    return placeOf(piece) == place && !isWornByPlayer(piece.m_equipmentID) && !holds(linked, piece.m_cfgID);
  });
}
bool hasUnworn(int64_t place) { return !unwornPieces(place).empty(); }
bool hasBetter(int64_t place, int64_t value) {
  return std::ranges::any_of(unwornPieces(place), [=](auto& piece) { return worth(piece.m_cfgID) > value; });
}

bool beatsWorn(int64_t place, int64_t value) {
  const auto worn = pieceWornAt(place);
  return !worn || worth(worn->m_cfgID) < value;
}

void forgetPiece(int64_t id) { state->pieces.erase(id); }

// What the server tells

void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all) {
  state->pieces.clear();
  for (const auto& piece : all.m_equipList) storePiece(piece);
  List<int64_t>& worn = state->worn[player] = {};
  for (int64_t id : all.m_equipIDList)
    if (id) worn.push_back(id);
  state->links = all.m_fetterEquipIDList;
  for (int64_t place : {weapon, body})
    if (auto piece = pieceWornAt(place)) dress(*piece, true);
  timer::delay(1, [] {
    for (const auto& piece : piecesToSpare()) PushItemManager::offerOlderPiece(piece.m_equipmentID);
  });
}

void updatePiece(const EquipmentRecord& piece) {
  bool isNew = storePiece(piece);
  eventHub::emit(changed);
  if (isNew) PushItemManager::offerOlderPiece(piece.m_equipmentID);
}

int64_t GS2U_ChangePlayerEquip(const msg::GS2U_ChangePlayerEquip& reply) {
  int64_t gone = 0;
  if (reply.m_errorCode == 0) {
    List<int64_t> wornBefore = itemsOf(wornPieces()), linkedBefore = itemsOf(linkedPieces());
    gone = changeWorn(player, reply.m_equipIndex, reply.m_equipmentID);
    if (reply.m_equipmentID) showNewLinks(wornBefore, linkedBefore);
  } else {
    refused(reply.m_errorCode);
  }
  settleWish(reply.m_errorCode != 0);
  eventHub::emit(changed);
  return gone;
}
void GS2U_ChangeHeroEquip(const msg::GS2U_ChangeBattleHeroEquip& reply) {
  if (reply.m_errorCode == 0) changeWorn(reply.m_battleIndex, reply.m_equipIndex, reply.m_equipmentID);
  else refused(reply.m_errorCode);
  eventHub::emit(changed);
}
void GS2U_FetterEquipAdd(const msg::GS2U_FetterEquipAdd& reply) {
  if (refused(reply.m_errorCode)) return;
  const List<int64_t> worn = itemsOf(wornPieces()), before = itemsOf(linkedPieces());
  state->links = reply.m_fetterEquipIDList;
  showNewLinks(worn, before);
  eventHub::emit(changed);
}
void updateLinks(const msg::GS2U_FetterEquipRemove& links) {
  state->links = links.m_fetterEquipIDList;
  eventHub::emit(changed);
}

}  // namespace OlderPieces

namespace EquipBagBaseScript = OlderPieces;  // its name outside the layer
MODULE(
    "manager/EquipBagBaseScript", EquipBagBaseScript, knownAs("GetFirstCanSt", orNothing<firstOfQuality>),
    knownAs("GetFirstCanStar", orNothing<firstForStars>), knownAs("GetEquipSuitCount", countWornOfSuit),
    knownAs("CheckTargetBetter", beatsWorn), knownAs("GetEquipDataByCfgid", piecesOf))

}  // namespace layer
