/*
 * Keeps the player's equipment by joining two sources that arrive separately: the attributes in
 * server messages, stored by uid, and the items in the bags, which say what is held and what is
 * worn. Lookups start from the bag item and accept a stored record when both agree, while the worn
 * positions are worked out again when the bag of worn items has a new change count. Scores, the
 * choice of the best pieces, the checks before wearing and the tips build on those lookups.
 * Message handlers store the news first and then emit the changed event, so listeners read the new
 * state.
 */
#include "shared/equipment/EquipManager/EquipManager.h"

#include <unordered_map>

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/recordText.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemUse.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/equipment/EquipWork.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerTabs.h"
#include "shared/screens/CommonUI/ItemPreview.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using EquipWork::Work;
using ScriptCallHost::phrase;

namespace EquipManager {
namespace {

constexpr int64_t tabOfEquipment = 9;

struct State {
  std::unordered_map<int64_t, msg::EquipPiece> pieces;  // as the server has told them, by uid
  // Position p sits at index p - 1. An update from the server lands in the slot that its own m_pos
  // names, so that order holds.
  List<Position> worn = inOrder();
  // The change count of the EquipOn bag for which the uids in worn were last worked out. onBody
  // compares it to decide whether to work them out again.
  int64_t wornChanges = 0;

  static List<Position> inOrder() {
    List<Position> all(positions);
    for (int64_t i = 0; i < positions; ++i) all[i].m_pos = i + 1;
    return all;
  }
};
AccountState<State> state;

bool isPosition(int64_t position) { return position >= 1 && position <= positions; }
bool isEquipment(int64_t itemId) { return ScriptCallHost::GetItemType(itemId) == ItemType::equipment; }

void emitChanged() { eventHub::emit(changed); }
const OwnsBags bags{
    {.bags = {BagType::BagNormal, BagType::EquipOn, BagType::GemOn},
     .after = [](int64_t, bool) { emitChanged(); }}};

// The server may tell the attributes of a piece before the bag holds it.
void updatePieces(const List<msg::EquipPiece>& pieces) {
  // An empty list changes nothing, so it returns before the event.
  if (pieces.empty()) return;
  constexpr size_t many = 2000;
  // Once more than 2000 records are stored, those of pieces in no bag are dropped. This comes
  // before the insertion, so the pieces of this message stay even if the bag doesn't hold them
  // yet.
  if (state->pieces.size() > many)
    std::erase_if(state->pieces, [](const auto& piece) { return ItemBags::bagOf(piece.first) < 0; });
  // insert_or_assign reports true for a uid that wasn't stored, so news of a known piece replaces
  // its record without offering it again.
  for (const msg::EquipPiece& piece : pieces)
    if (state->pieces.insert_or_assign(piece.m_equid, piece).second)
      if (auto item = heldItem(piece.m_equid)) PushItemManager::offerSoon(*item);
  emitChanged();
}
void GS2U_GetSthDialog(const msg::GS2U_GetSthDialog& gains) { updatePieces(gains.m_eqs); }
void GS2U_EqUpdate(const msg::GS2U_EqUpdate& news) { updatePieces(news.m_eqs); }
void GS2U_EqPosUpdate(const msg::GS2U_EqPosUpdate& news) {
  // The cast assigns just the EquipPlace part of the slot. m_equid belongs to Position and comes
  // from the bag, so it keeps its value. A position outside 1 to 13 is skipped, as it would index
  // past the list.
  for (const msg::EquipPlace& place : news.m_eqps)
    if (isPosition(place.m_pos)) static_cast<msg::EquipPlace&>(state->worn[place.m_pos - 1]) = place;
  emitChanged();
}
const Handlers handlers{GS2U_GetSthDialog, GS2U_EqUpdate, GS2U_EqPosUpdate};

// Null for uid 0, which marks an empty position, and for a held item that isn't equipment, such as
// a gem.
LookupResult<msg::BagItemRecord> heldEquipment(int64_t uid) {
  auto item = uid ? heldItem(uid) : nullptr;
  return item && isEquipment(item->m_cfg_id) ? item : nullptr;
}

}  // namespace

// Attributes

PropertyList asProperties(const List<List<int64_t>>& rows) {
  PropertyList properties;
  for (const auto& [id, value] : rowsOf<2>(rows)) properties.set(id, static_cast<double>(value));
  return properties;
}
PropertyList asProperties(const List<msg::EquipProp>& props) {
  PropertyList properties;
  for (const auto& prop : props) properties.add(prop.m_index, static_cast<double>(prop.m_value));
  return properties;
}

PropertyList suitAttributes() { return EquipWork::addedAttributes({Work::suits}); }
PropertyList gemAttributes() { return EquipWork::addedAttributes({Work::gems, Work::refining}); }

PropertyList equipmentAttributes() {
  PropertyList all = EquipWork::addedAttributes(
      {Work::strengthening, Work::gems, Work::refining, Work::furtherLevels, Work::suits});
  // The work above belongs to the positions; this adds what the worn pieces bring themselves. An
  // empty position, or a piece whose attributes aren't known yet, adds nothing.
  for (const Position& position : onBody())
    if (auto piece = pieceOf(position.m_equid)) {
      all.add(asProperties(piece->m_rand_prop));
      all.add(asProperties(piece->m_beyond_prop));
    }
  return all;
}

// Worn items without a row in ItemData count neither in the sum nor in the divisor. Levels 100 and
// 120 give 110; with nothing worn the result is 0.
double averageLevel() {
  double levels = 0, pieces = 0;
  for (const BagItemRecord& item : ItemBags::itemsIn(BagType::EquipOn))
    if (auto row = ItemData.Get(item.m_cfg_id)) {
      levels += static_cast<double>(row->Level);
      ++pieces;
    }
  return pieces ? levels / pieces : 0;
}

// What is worn

const List<Position>& onBody() {
  int64_t changes = ItemBags::changeCount(BagType::EquipOn);
  // exchange stores the new count and returns the old one, so the uids are rebuilt once for each
  // change seen and later calls just return the list.
  if (std::exchange(state->wornChanges, changes) != changes) {
    // All uids are cleared first, or a piece taken off would still seem worn. The other fields
    // stay, since they belong to the position and not to the piece.
    for (Position& position : state->worn) position.m_equid = 0;
    for (const BagItemRecord& item : ItemBags::itemsIn(BagType::EquipOn))
      if (int64_t part = partOf(item.m_cfg_id); isEquipment(item.m_cfg_id) && isPosition(part))
        state->worn[part - 1].m_equid = item.m_id;
  }
  return state->worn;
}
// Takes any number, so callers can pass partOf of an item unchecked: 13 gives the last slot, 0 and
// 14 give null.
LookupResult<Position> onBody(int64_t position) {
  return isPosition(position) ? &onBody()[position - 1] : nullptr;
}
LookupResult<Position> positionOf(int64_t uid) {
  auto item = heldItem(uid);
  auto position = item ? onBody(partOf(item->m_cfg_id)) : nullptr;
  // The position is found from the item's part, so a piece in the bag leads to the slot of the
  // piece worn in its stead. Comparing the uids rules that out.
  return position && position->m_equid == uid ? position : nullptr;
}
LookupResult<msg::EquipPiece> wornPiece(int64_t position) {
  auto held = onBody(position);
  return held ? pieceOf(held->m_equid) : nullptr;
}
// Also 0 while the attributes of the worn piece aren't known.
int64_t wornScore(int64_t position) {
  auto piece = wornPiece(position);
  return piece ? pieceScore(*piece) : 0;
}

// Pieces

LookupResult<msg::BagItemRecord> heldItem(int64_t uid) { return ItemBags::findStack(uid); }

LookupResult<msg::EquipPiece> pieceOf(int64_t uid) {
  auto item = heldEquipment(uid);
  auto piece = lookUp(state->pieces, uid);
  // The item and the record must name the same m_cfg_id; otherwise the record doesn't describe
  // what the bag holds now.
  if (!item || !piece || piece->m_cfg_id != item->m_cfg_id) return nullptr;
  // The bag's value wins over the stored one, and is written into the stored record itself.
  piece->m_bind = item->m_bind;
  return piece;
}
std::optional<msg::EquipPiece> pieceToShow(int64_t uid) {
  auto item = heldEquipment(uid);
  if (!item) return {};
  if (auto piece = pieceOf(uid)) return *piece;
  // Random attributes stay empty here, so such a piece can be shown but its score would be too low
  // to compare.
  return msg::EquipPiece{
      .m_equid = uid,
      .m_cfg_id = item->m_cfg_id,
      .m_character = ScriptCallHost::GetItemPinzhi(item->m_cfg_id),
      .m_bind = item->m_bind};
}
bool isEquip(int64_t uid) { return bool(heldEquipment(uid)); }
bool isWorn(int64_t uid) { return uid && ItemBags::bagOf(uid) == BagType::EquipOn; }
int64_t qualityOf(int64_t uid) {
  auto piece = pieceToShow(uid);
  return piece ? piece->m_character : 0;
}
// Unlike qualityOf, which can fall back on the item, this gives 0 until the server has told the
// piece.
int64_t pieceStars(int64_t uid) {
  auto piece = pieceOf(uid);
  return piece ? piece->m_star : 0;
}
std::string chatLink(int64_t uid) {
  auto piece = pieceToShow(uid);
  return piece ? normalizedText(msg::EquipPiece::shape, &*piece, "return ") : std::string();
}

// Scores

int64_t pieceScore(const msg::EquipPiece& piece) {
  return baseScore(piece.m_cfg_id, piece.m_character, piece.m_star) + attributeScore(piece.m_rand_prop) +
         attributeScore(piece.m_beyond_prop);
}
// Order and quality weigh the same. Order 5, quality 4 and 2 stars give 100 * 9 + 30 * 2 = 960.
int64_t baseScore(int64_t itemId, int64_t quality, int64_t star) {
  // One quality is worth a little more than three stars.
  return 100 * (orderOf(itemId) + quality) + 30 * star;
}
// Sums the score indexes and not the attribute values: m_p_index 40 and 25 give 65, as scoreAt
// returns its argument unchanged.
int64_t attributeScore(const List<msg::EquipProp>& props) {
  int64_t score = 0;
  for (const auto& prop : props) score += scoreAt(prop.m_p_index);
  return score;
}
int64_t scoreAt(int64_t scoreIndex) { return scoreIndex; }

// Items

int64_t partOf(int64_t itemId) { return ScriptCallHost::GetItemDetailedType(itemId); }
int64_t orderOf(int64_t itemId) {
  auto row = EquipBaseData.Get(itemId);
  return row ? row->Order : ScriptCallHost::GetItemOrder(itemId);
}
std::string orderText(int64_t order) { return order > 0 ? phrase("EquipPanel_Order", order) : std::string(); }
std::string typeNameKey(int64_t type) { return str("EquipPanel_Type", type); }
int64_t shownAt(int64_t part) { return part; }
bool isDragonOrnament(int64_t itemId) {
  // Ornaments take positions 11 to 13; the upper bound keeps out equipment with a part beyond the
  // last position.
  return isEquipment(itemId) && partOf(itemId) >= firstOrnament && isPosition(partOf(itemId));
}
bool dragonOrnamentsAreOpen() { return Gate{EquipFunction::dragonOrnaments}.isOpen(); }

// Wearing

std::string whyNotWear(int64_t itemId) {
  if (!ItemDisplay::isForOwnCareer(itemId)) return phrase("EquipPanel_OtherCareer");
  const int64_t level = ItemData.Get(itemId).orEmpty().Level;
  return PlayerInfo::myLevel() < level ? phrase("EquipPanel_Level", level) : std::string();
}
std::string whyNotWear(const msg::EquipPiece& piece) {
  // The position is checked first because the overload for item ids, called next, doesn't look at
  // it.
  if (!isPosition(partOf(piece.m_cfg_id))) return phrase("EquipPanel_NotWorn");
  if (std::string why = whyNotWear(piece.m_cfg_id); !why.empty()) return why;
  if (isDragonOrnament(piece.m_cfg_id) && !dragonOrnamentsAreOpen()) return phrase("EquipPanel_Closed");
  return {};
}

bool beatsWorn(const msg::EquipPiece& piece) {
  auto place = onBody(partOf(piece.m_cfg_id));
  // With no valid position the answer is false; with a valid but empty one it is true.
  if (!place || !place->m_equid) return bool(place);
  auto worn = pieceOf(place->m_equid);
  // If the worn piece isn't known yet, nothing beats it, so it isn't replaced on a guess. Equal
  // scores keep the worn piece too.
  return worn && pieceScore(piece) > pieceScore(*worn);
}
List<int64_t> bestPieces() {
  struct Best {
    int64_t score = 0, uid = 0;
  };
  // Indexed by the position itself, so there are 14 entries and entry 0 stays unused.
  std::array<Best, positions + 1> all;
  for (const BagItemRecord& item : ItemBags::itemsIn(BagType::BagNormal))
    if (auto piece = pieceOf(item.m_id); piece && isPosition(partOf(item.m_cfg_id))) {
      Best& found = all[static_cast<size_t>(partOf(item.m_cfg_id))];
      // With 730 worn, bag pieces of 700 and 760 for the same position leave 760: the first fails
      // beatsWorn, the second passes. On equal scores the piece found first stays.
      if (int64_t score = pieceScore(*piece);
          score > found.score && beatsWorn(*piece) && whyNotWear(*piece).empty())
        found = {score, item.m_id};
    }
  List<int64_t> uids;
  for (const Best& best : all)
    if (best.uid) uids.push_back(best.uid);
  return uids;
}

namespace {
void movePiece(int64_t uid, int64_t from, int64_t to) {
  // Does nothing if the piece has left the expected bag, for example when a button in open tips is
  // pressed after the piece was moved.
  if (ItemBags::bagOf(uid) == from) ItemBags::moveToBag(uid, to);
}
}  // namespace

void wear(int64_t uid) {
  // Uses pieceToShow, so a piece can be worn before its attributes are known, though bestPieces
  // wouldn't suggest it.
  auto piece = pieceToShow(uid);
  if (!piece) return;
  if (std::string why = whyNotWear(*piece); !why.empty()) return CommonNotice::floatText(why);
  movePiece(uid, BagType::BagNormal, BagType::EquipOn);
}
const ItemUse pieces{{.itemType = ItemType::equipment, .wear = wear}};
void takeOff(int64_t uid) { movePiece(uid, BagType::EquipOn, BagType::BagNormal); }

void offerBest() {
  // Dereferenced without a check because bestPieces returns uids that pieceOf has just found among
  // the held items.
  for (int64_t uid : bestPieces()) PushItemManager::offerSoon(*heldItem(uid));
}
int64_t countWorn(int64_t quality, int64_t order) {
  return std::ranges::count_if(onBody(), [=](const Position& position) {
    // Empty positions and pieces not yet told give null here and aren't counted.
    auto piece = pieceOf(position.m_equid);
    return piece && piece->m_character >= quality && orderOf(piece->m_cfg_id) >= order;
  });
}

PieceTips tipsOf(const msg::EquipPiece& piece) {
  auto card = [](const msg::EquipPiece& piece) {
    const int64_t part = partOf(piece.m_cfg_id);
    const int64_t level = ItemData.Get(piece.m_cfg_id).orEmpty().Level;
    return PieceCard{
        .cell = ItemDisplay::cell(piece),
        .facts =
            {isPosition(part) ? phrase(typeNameKey(part)) : std::string(), orderText(orderOf(piece.m_cfg_id)),
             phrase("EquipPanel_Score", pieceScore(piece)),
             CareerStageManager::nameOfCareer(ScriptCallHost::GetItemDetailedType3(piece.m_cfg_id), 0),
             level > 1 ? phrase("EquipPanel_FromLevel", level) : std::string()},
        .isWorn = isWorn(piece.m_equid),
        .sections = {
            {.lines = Section::attributes(asProperties(piece.m_rand_prop))},
            {.lines = Section::attributes(asProperties(piece.m_beyond_prop))}}};
  };
  PieceTips tips{.piece = card(piece)};
  auto place = onBody(partOf(piece.m_cfg_id));
  // An empty or invalid position passes uid 0, which yields nothing. The uids are compared so that
  // a worn piece isn't set beside itself.
  if (auto worn = pieceToShow(place ? place->m_equid : 0); worn && worn->m_equid != piece.m_equid)
    tips.worn = card(*worn);
  return tips;
}

static const Tips::TipsOfItemType ofEquipment{
    ItemType::equipment, EquipTips,
    [](const ItemCellData& item) {
      // A held piece is shown with its own attributes; for other cells a piece is made up from the
      // cell's data.
      if (auto held = pieceToShow(item.m_id)) return tipsOf(*held);
      return tipsOf(CommonUI::newPiece(item));
    },
    nullptr,
    [](std::string_view record, std::string_view) {
      msg::EquipPiece piece;
      // Reads back the text that chatLink writes, using the same shape. A record that can't be
      // read gives empty tips.
      if (!readNormalized(record, {{msg::EquipPiece::shape, &piece}})) return PieceTips{};
      return tipsOf(piece);
    }};

void showTips(int64_t uid) {
  auto piece = pieceToShow(uid);
  if (!piece) return;
  PieceTips tips = tipsOf(*piece);
  WayBack way{PlayerTabs::leave, PlayerTabs::back(tabOfEquipment)};
  if (isWorn(uid)) {
    tips.buttons = {{phrase("EquipPanel_TakeOff"), [uid] { takeOff(uid); }}};
  } else {
    // The buttons capture the uid and not the piece, which is gone when they are pressed. wear
    // then looks it up and checks it again.
    tips.buttons = {{phrase("EquipPanel_Wear"), [uid] { wear(uid); }}};
    addMarketButton(tips.buttons, uid, piece->m_cfg_id, piece->m_bind == 1, way);
  }
  tips.buttons.push_back(
      chatButton(uid, piece->m_cfg_id, chatLink(uid), way, piece->m_character, piece->m_star));
  EquipTips.Open(tips);
}

bool addTakeApartButton(const msg::BagItemRecord&, List<TipsButton>&, const WayBack&) { return false; }

void openWorn(Callback<> back) { PlayerTabs::Open(tabOfEquipment, std::move(back)); }
void openForge(int64_t page, int64_t uid, Callback<> back) {
  // A piece that isn't worn has no position, so the forge is opened with 0.
  auto place = positionOf(uid);
  EquipWork::forge.Open(page, std::move(back), place ? place->m_pos : 0);
}
namespace {

// The red point shows when the bag holds something better to wear, and the forge is asked only if
// it doesn't.
const FeatureTab tab{
    PlayerTabs::panel,
    tabOfEquipment,
    {.name = "EquipPanel_Title",
     .show = [] { EquipPanel.Open(); },
     .hide = [] { EquipPanel.Close(); },
     .redPoint = [] { return !bestPieces().empty() || EquipWork::forge.hasRedPoint(); }}};
// Doesn't lead back: the player stays there.
const JumpTarget jump{{377, 378}, [](const JumpRequest&) { openWorn(); }};

}  // namespace

}  // namespace EquipManager

MODULE(
    "ui/EquipPanel/EquipManager", EquipManager, knownAs("RefreshPush", offerBest),
    knownAs("OpenDz", openForge), knownAs("OpenAlchemyPanel", openSmelting))

}  // namespace layer
