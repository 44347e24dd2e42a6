/*
 * Keeps what the server tells about one line of equipment: the pieces, the forging of the places
 * they are worn on and the levels of the forge masters. Server messages write into one shared
 * state, and tell() raises the changed event after those that screens must follow. Attributes,
 * suits, red points, texts and tips are worked out from that state on each call and not stored.
 * Requests go out through sendOnce, and nothing changes here until the reply or a push arrives.
 * The last part turns pieces into cells, break-down choices and tip cards, also for pieces that
 * belong to other players.
 */
#include "features/darkflame/AnYanEquipManager.h"

#include <map>

#include "config/ItemCodes.h"
#include "core/Module.h"
#include "core/Trail.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/recordText.h"
#include "core/timer.h"
#include "features/attributes/BattleValueManager.h"
#include "features/menu/MainMenuEntry.h"
#include "features/player/PlayerInfo.h"
#include "features/synthesis/SyntheticManager.h"
#include "features/ways/JumpTarget.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "schema/Seals.h"
#include "screens/gates.h"
#include "screens/numUppercase.h"
#include "shared/cells/CW.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/notices/say.h"
#include "shared/tips/Tips.h"

using ScriptCallHost::String;

namespace AnYanEquipManager {
namespace {

constexpr Gate gate{.functionId = 386, .switchId = 484};
constexpr int64_t store = 40, onBody = 41;
const EquipLine line{AnyanEquipBaseData, AnyanEquipAttriData};

// places and masters fill on demand: asking for an unknown key creates an empty entry, so readers
// need no check for a missing one.
struct State {
  Pieces<LinePiece> pieces{store, onBody, [](LinePiece& piece) { line.know(piece); }};
  std::map<int64_t, msg::DarkFlamePlace> places;
  std::map<int64_t, msg::ForgeMaster> masters;
  Visit visit;
  bool forgeHint = true;
};
AccountState<State> state;

// Dust is no equipment, though it lies in the same bag.
bool isPlace(int64_t place) { return place >= 1 && place <= places; }
// Gives 0 for whatever has no place of its own, which lets searches by place pass over dust, as
// places begin at 1.
int64_t placeOf(const LinePiece& piece) { return isPlace(piece.m_part) ? piece.m_part : 0; }

// Creates the entry on first use and sets its number, so that even a place the server has not
// mentioned yet knows which one it is.
msg::DarkFlamePlace& told(int64_t place) {
  auto& told = state->places[place];
  told.m_pos = place;
  return told;
}

const MainMenuEntry entry{
    {.name = "AnYanEquipBtn", .gate = gate, .red = GetMainMenuRedPoint, .press = [] { OpenMainPanel(); }}};

// The one signal for screens that pieces or places have changed. The bags raise it too, through
// the callback below.
void tell() { iochandler::onmsg(changed); }
const OwnsBags bags{{.bags = {store, onBody}, .after = [](int64_t, bool) { tell(); }}};

// ---- what the server tells ----

void GS2U_dark_flame_push_eq_info(const msg::GS2U_dark_flame_push_eq_info& news) {
  for (const auto& entry : news.m_eq_list) state->pieces.told(entry.m_uid) = entry;
  tell();
}
// Only stores the places. Unlike the handlers that end in tell(), it raises no event of its own.
void GS2U_dark_flame_push_pos_info(const msg::GS2U_dark_flame_push_pos_info& news) {
  for (const auto& place : news.m_pos_list)
    if (isPlace(place.m_pos)) told(place.m_pos) = place;
}
void GS2U_dark_flame_push_grandmaster_info(const msg::GS2U_dark_flame_push_grandmaster_info& news) {
  for (const auto& master : news.m_grandmaster_list) state->masters[master.m_type] = master;
}
void GS2U_dark_flame_pos_equip_ret(const msg::GS2U_dark_flame_pos_equip_ret& reply) {
  if (refused(reply.m_err_code)) return;
  int64_t last = 0;
  for (const auto& place : reply.m_pos_list)
    if (isPlace(place.m_pos)) {
      // Only the uid is taken over, so the forging already known for this place stays.
      told(place.m_pos).m_uid = place.m_value;
      last = std::max(last, place.m_pos);
    }
  // The screen moves on to the highest place that changed: a reply for places 3 and 7 leaves 7
  // chosen. If the reply names no valid place, the choice stays.
  if (last) state->visit.place = last;
  tell();
}
void GS2U_dark_flame_pos_forge_ret(const msg::GS2U_dark_flame_pos_forge_ret& reply) {
  if (succeeded(reply.m_err_code)) tell();
}
void GS2U_dark_flame_eq_break_down_ret(const msg::GS2U_dark_flame_eq_break_down_ret& reply) {
  if (succeeded(reply.m_err_code)) BreakDown::done(changed, "FLMZText023");
}
const Handlers handlers{GS2U_dark_flame_push_eq_info,          GS2U_dark_flame_push_pos_info,
                        GS2U_dark_flame_push_grandmaster_info, GS2U_dark_flame_pos_equip_ret,
                        GS2U_dark_flame_pos_forge_ret,         GS2U_dark_flame_eq_break_down_ret};

// ---- what the pieces give ----

void add(PropertyList& sum, const List<msg::ForgeAttr>& forged) {
  // Forged values count as they are, while those of the piece itself go through the line together
  // with the piece's order.
  for (const auto& attribute : forged) sum.add(attribute.m_key, double(attribute.m_value));
}
// Uses only the first base entry. An item without any, such as one missing from the table, gives
// an empty list.
PropertyList baseAttributes(const LinePiece& piece) {  // the others only count for the score
  PropertyList sum;
  if (const auto& base = line.base(piece.m_cfg_id); !base.empty()) line.add(sum, {base[0]}, piece.m_order);
  return sum;
}
// What the piece gives by itself. The forging belongs to the place and not to the piece, so
// callers add it where the piece is worn.
PropertyList attributes(const LinePiece& piece) {
  PropertyList sum = baseAttributes(piece);
  line.add(sum, piece.m_rand_prop, piece.m_order);
  line.add(sum, piece.m_beyond_prop, piece.m_order);
  return sum;
}

// A place and order without a row give an empty one. Its costs and colour steps are then empty,
// which callers read as not forgeable and not coloured.
const AnyanEquipWashRow& washRow(int64_t place, int64_t order) {
  return AnyanEquipWashData.Get(key(place, order)).orEmpty();
}

// Goes through the store alone, so worn pieces are not offered as materials, and dust is left out.
List<SyntheticManager::Piece> forSynthesis() {
  List<SyntheticManager::Piece> all;
  for (const LinePiece& piece : pieces().stored()) {
    if (!isPiece(piece)) continue;
    all.push_back(
        {.id = piece.m_uid, .cfgId = piece.m_cfg_id, .score = piece.m_score, .bound = piece.m_bind == 1});
    auto& traits = all.back().traits;
    traits[5] = ScriptCallHost::GetItemDetailedType2(piece.m_cfg_id);
    traits[6] = piece.m_order;
    traits[7] = piece.m_quality;
  }
  return all;
}
const SyntheticManager::Materials materials{{.pages = {15}, .all = forSynthesis}};

}  // namespace

bool isPiece(const LinePiece& piece) { return placeOf(piece) > 0; }
const PlaceKind& kindOf(int64_t place) {
  // Takes the first kind whose last place is not below the given one, so the kinds must be listed
  // by rising last place. A place beyond all of them falls back to the first kind.
  for (const PlaceKind& kind : kinds)
    if (place <= kind.last) return kind;
  return kinds[0];
}

bool IsOpen() { return gate.isOpen(); }
const Pieces<LinePiece>& pieces() { return state->pieces; }
Found<LinePiece> GetEquipDataByUid(int64_t uid) { return pieces().find(uid); }
// Null when nothing is worn there. Callers that only need a number use orEmpty() and so compare
// with an empty piece.
Found<LinePiece> worn(int64_t place) {
  const auto& all = pieces().worn();
  auto piece = std::ranges::find(all, place, placeOf);
  return piece == all.end() ? nullptr : &*piece;
}
const msg::DarkFlamePlace& forged(int64_t place) { return told(place); }
const msg::ForgeMaster& master(int64_t type) { return state->masters[type]; }

Suit suit(const PlaceKind& kind) {
  Suit suit;
  for (const LinePiece& piece : pieces().worn()) {
    if (!isPiece(piece) || kindOf(piece.m_part).number != kind.number) continue;
    // A suit is only as high as its lowest piece: orders 5, 3 and 4 make a suit of order 3. The
    // first piece sets the value, as the minimum with the initial one would be meaningless.
    suit.order = suit.count++ ? std::min(suit.order, piece.m_order) : piece.m_order;
  }
  suit.isActive = suit.count == kind.pieces();
  return suit;
}
// The key holds the full number of pieces of the kind, so the table is asked for complete suits
// only. No row means no bonus.
Rows suitAttributes(int64_t order, const PlaceKind& kind) {
  return AnyanEquipSuitData.Get(key(order, kind.number, kind.pieces())).orEmpty().Attribute;
}

// Adds up four sources: the worn pieces, the forging of the places they are on, complete suits at
// their lowest order, and the bonus for each master's present level. The forging of a place
// without a piece does not count.
PropertyList GetTotalAttrList() {
  PropertyList sum;
  for (const LinePiece& piece : pieces().worn()) {
    sum.add(attributes(piece));
    add(sum, forged(placeOf(piece)).m_forge);
  }
  for (const PlaceKind& kind : kinds)
    if (const Suit all = suit(kind); all.isActive) sum.addRows(suitAttributes(all.order, kind));
  for (const auto& [type, master] : state->masters)
    sum.addRows(AnyanEquipWashAwardData.Get(key(type, master.m_level)).orEmpty().WaskAwarkAttri);
  return sum;
}
int64_t GetTotalAanYanAttrValue() {
  int64_t sum = 0;
  for (const LinePiece& piece : pieces().worn())
    sum += AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().AnyanAttri;
  return sum;
}

List<int64_t> GetOneKeyUidsList() {
  List<int64_t> uids;
  for (const LinePiece* piece : pieces().better(placeOf)) uids.push_back(piece->m_uid);
  return uids;
}
void wear(const List<int64_t>& uids) {
  // Once: it would take off again what it has just put on.
  sendOnce(msg::U2GS_dark_flame_pos_equip{uids}, awaiting<msg::GS2U_dark_flame_pos_equip_ret>);
}
int64_t GetBagCountLimit() {
  // The size comes from the row of the store's bag, with 200 when the table has none.
  const auto row = BagLimitData.Get(store);
  return row ? row->NumBase : 200;
}
// Reaching the limit already counts as full: with a limit of 200, the store is full at 200
// entries, dust stacks included.
bool CheckBagIsFull() { return pieces().stored().size() >= GetBagCountLimit(); }

// The costs depend on the place and on the order of the piece worn there. Without a piece, or
// without costs in the row, forging is not allowed, whatever the player owns.
Raise nextForge(int64_t place) {
  const auto piece = worn(place);
  const auto& costs = washRow(place, piece.orEmpty().m_order).NeedExp;
  return {.most = 1, .allowed = piece && !costs.empty(), .costs = allCosts(costs)};
}
void ask(int64_t place, Forge what) {
  sendOnce(
      msg::U2GS_dark_flame_pos_forge{place, int64_t(what)}, awaiting<msg::GS2U_dark_flame_pos_forge_ret>);
}
// Colours a forged value by how far it has come. A row holds the attribute's id and then rising
// thresholds, and the quality is the number of thresholds reached. With {5, 10, 20, 30}, a value
// of 25 for attribute 5 passes 10 and 20 and gets quality 2; a value of 9 gets 0. An attribute
// without a row stays uncoloured.
std::string GetForgeAttrColorStr(int64_t place, int64_t order, int64_t attribute, int64_t value) {
  const std::string text = Prefabs::getAttrStr(attribute, value);
  const auto& steps = washRow(place, order).WaskAttriColor;
  // Empty rows must be passed over before their first number is read.
  const auto mine =
      std::ranges::find_if(steps, [=](const auto& row) { return !row.empty() && row[0] == attribute; });
  if (mine == steps.end()) return text;
  int64_t quality = 0;
  while (quality + 1 < mine->size() && (*mine)[quality + 1] <= value) ++quality;
  return CW::WPZ(quality, text);
}

Found<LinePiece> better(int64_t place) {
  const auto all = pieces().better(placeOf);
  const auto piece = std::ranges::find(all, place, &LinePiece::m_part);
  return piece == all.end() ? nullptr : *piece;
}
bool forgeRed(int64_t place) {
  // Once forgeSeen has cleared the hint, the costs are not even looked at.
  return state->forgeHint && guarded([=] { return nextForge(place).can(); });
}
// A forging result is held in the cache until the player decides on it. It only counts while a
// piece is worn on the place.
bool choiceWaits(int64_t place) { return worn(place) && !forged(place).m_forge_cache.empty(); }
// Gathers the reasons for a red point: a better piece in the store, a forging that can be paid, or
// a result waiting for a choice. A closed feature shows none.
bool GetMainMenuRedPoint() {
  if (!IsOpen()) return false;
  if (!GetOneKeyUidsList().empty()) return true;
  for (int64_t place = 1; place <= places; ++place)
    if (forgeRed(place) || choiceWaits(place)) return true;
  return false;
}

Visit& visit() { return state->visit; }
void forgeSeen() { state->forgeHint = false; }
// Other screens leave and come back by this. Coming back opens the panel directly, not through
// OpenMainPanel, which would overwrite the visit; so the page and place are still the ones the
// player left.
const WayBack way{
    .leave =
        [] {
          AnYanEquipMainPanel.Close();
          AnYanEquipResolvePanel.Close();
          AnYanEquipMasterPanel.Close();
        },
    .back = [] { AnYanEquipMainPanel.Open(); }};

std::string GetPosName(int64_t place) {
  // Place 1 has its name in FLMZText042, place 2 in FLMZText043 and so on. Other numbers give an
  // empty name.
  return isPlace(place) ? String(str("FLMZText0", 41 + place)) : std::string();
}
std::string GetEquipTypeNameByType(int64_t kind) {
  // Kind 1 has its name in FLMZText017, and the others follow in turn.
  return kind < 1 || kind > std::ssize(kinds) ? std::string() : String(str("FLMZText0", 16 + kind));
}
std::string GetTargetSuitName(int64_t order, const PlaceKind& kind) {
  return String("FLMZText065", GetEquipTypeNameByType(kind.number), numUppercase::NumToUppercase(order));
}
int64_t obtainable(int64_t place) { return ScriptCallHost::GetGlobalSetupParam(str("Anyan_Obtain", place)); }
// The highest step in the suit table, or 15 if the table yields none.
int64_t GetEquipMaxOrder() {
  int64_t most = 0;
  for (const auto& row : AnyanEquipSuitData.rows()) most = std::max(most, row.Step);
  return most ? most : 15;
}

// Writes a piece as text that the tips below can read back, for example for a link. For a worn
// piece the place with its forging follows after a comma, and the forging counts in the battle
// value. An unknown uid gives an empty text.
std::string GetAnYanEquipDataString(int64_t uid) {
  const auto piece = pieces().find(uid);
  if (!piece) return "";
  PropertyList all = attributes(*piece);
  const auto& place = forged(placeOf(*piece));
  if (piece->m_isEquipOn) add(all, place.m_forge);
  const msg::DarkFlameLink link{
      .m_uid = uid,
      .m_cfg_id = piece->m_cfg_id,
      .m_bind = piece->m_bind,
      .m_isEquip = true,
      .m_isEquipOn = piece->m_isEquipOn,
      .m_best_attr = piece->m_rand_prop,
      .m_exc_attr = piece->m_beyond_prop,
      .m_battleValue = BattleValueManager::GetBattleValue(all),
      .m_score = piece->m_score};
  std::string text = toStringNormalize(msg::DarkFlameLink::shape, &link, "return ");
  if (piece->m_isEquipOn) text += "," + toStringNormalize(msg::DarkFlamePlace::shape, &place);
  return text;
}

ItemCellData cellOf(const LinePiece& piece) {
  ItemCellData cell{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_bind = piece.m_bind};
  // A piece is a single thing and shows its quality, while dust lies in stacks and shows its
  // amount.
  if (isPiece(piece)) cell.m_character = piece.m_quality;
  else cell.m_itemNum = piece.m_amount;
  return cell;
}

// ---- breaking down ----

namespace {

// This is the number of a currency and not of an item, hence the conversion by asItem below.
constexpr int64_t dust = 37;

const Rows& decomposed(int64_t itemId) { return AnyanEquipBaseData.Get(itemId).orEmpty().DecomposeItem; }

// What the picked uids yield together. Pieces give the goods listed in their row, dust gives its
// worth for each unit of the stack, and uids no longer held are passed over.
List<ItemCellData> GetResolveGoods(const List<int64_t>& uids) {
  List<ItemCellData> goods;
  for (int64_t uid : uids)
    if (const auto piece = pieces().find(uid)) {
      if (isPiece(*piece)) addGoods(goods, decomposed(piece->m_cfg_id));
      else addGoods(goods, {{dust, ScriptCallHost::GetItemUseParam2(piece->m_cfg_id)}}, piece->m_amount);
    }
  return goods;
}

// What shows even while nothing that is picked gives it.
int64_t material() {
  List<ItemCellData> goods;
  // The goods of the first table row stand in for those of all pieces. Only when there are none is
  // the dust itself shown.
  if (const auto& rows = AnyanEquipBaseData.rows(); !rows.empty()) addGoods(goods, rows[0].DecomposeItem);
  return goods.empty() ? CurrencyType::asItem(dust) : goods[0].m_itemId;
}

// The text numbers do not run evenly, so each range has its own sum. Order 2 becomes number 1 and
// takes AutoExport487, order 16 takes 1935, order 17 takes 2173 and order 21 takes 2494. Beyond
// order 40 there is no text.
std::string orderText(int64_t upTo) {  // from the second order on
  const int64_t number = upTo - 1;
  if (number > 39) return "";
  return String(
      str("AutoExport", number <= 14   ? 488 - number
                        : number == 15 ? 1935
                        : number <= 19 ? 2189 - number
                                       : 2474 + number));
}
// Lists the highest order first, down to the second, and ends with the choice of all. With 15
// orders that makes 14 order texts and one more. The usual value 1 is the one that the
// preselection below takes as no limit.
const BreakDown::Filter orders{.setting = "_AnYanEquipResolve2", .usual = 1, .options = [] {
                                 List<std::string> texts;
                                 for (int64_t order = GetEquipMaxOrder(); order > 1; --order)
                                   texts.push_back(orderText(order));
                                 texts.push_back(String("AutoExport355"));  // all
                                 return texts;
                               }};

}  // namespace

// Hands the shared break-down panel everything it needs as callbacks. They look pieces up by uid
// when called, so they follow the store as it changes while the panel is open.
void OpenResolvePanel() {
  auto loose = [] {
    List<const LinePiece*> all;
    for (const LinePiece& piece : pieces().stored())
      if (!isPiece(piece) || !decomposed(piece.m_cfg_id).empty()) all.push_back(&piece);
    // Dust comes first with 0, then the pieces from the lowest order up. A piece of order 0 counts
    // as 1, so that it cannot mix with the dust; equal ones keep their order from the store.
    std::ranges::stable_sort(all, {}, [](const LinePiece* piece) {
      return isPiece(*piece) ? std::max<int64_t>(piece->m_order, 1) : 0;
    });
    List<ItemCellData> cells;
    for (const LinePiece* piece : all) cells.push_back(cellOf(*piece));
    return cells;
  };
  auto goes = [](const ItemCellData& cell) {  // the usual pieces that are no better than what is worn
    const auto piece = pieces().find(cell.m_id);
    // Dust has no other use to weigh here, so it is picked at once, as is a cell whose piece is no
    // longer found.
    if (!piece || !isPiece(*piece)) return true;
    const int64_t upTo = orders.value();
    // Only the first kind is picked unasked. With a worn score of 500, a stored piece of score 480
    // and order 4 is picked for a limit of 5 or for no limit, but not for a limit of 3. If the
    // place is bare, the score of an empty piece is the bar.
    return kindOf(piece->m_part).number == 1 && piece->m_score <= worn(piece->m_part).orEmpty().m_score &&
           (upTo == 1 || piece->m_order <= upTo);
  };
  // Gives 0 for dust and unknown cells, so these count neither as usual pieces nor as precious
  // ones, which begin at kind 2.
  auto kind = [](const ItemCellData& cell) {
    const auto piece = pieces().find(cell.m_id);
    return piece && isPiece(*piece) ? kindOf(piece->m_part).number : 0;
  };
  AnYanEquipResolvePanel.Open(
      {.items = loose,
       .changed = std::string(changed),
       .preselected = goes,
       .precious = [=](const ItemCellData& cell) { return kind(cell) > 1; },
       .warning =
           [=](const ItemCellData& cell) {
             return String("FLMZText020", GetEquipTypeNameByType(kind(cell)));
           },
       .dayMark = "AnYanEquipResolveAlert",
       .gives = GetResolveGoods,
       .ask =
           [](const List<int64_t>& uids) {
             sendOnce(
                 msg::U2GS_dark_flame_eq_break_down{uids}, awaiting<msg::GS2U_dark_flame_eq_break_down_ret>);
           },
       .material = material(),
       .titleKey = "FLMZText021",
       .filters = {&orders},
       .bagSize = GetBagCountLimit()});
}

// ---- screens ----

void OpenMainPanel(int64_t page, int64_t place, int64_t above, Callback<> back) {
  AnYanEquipMainPanel.Close();  // it may show another page
  // Must be set before the panel opens, as the panel reads its page from here. The page is forced
  // to 1 or 2, so a jump with page 5 ends on 2. The place is taken as given, and the break-down
  // flag is on only for exactly 1.
  state->visit = {std::clamp<int64_t>(page, 1, 2), place, above == 1, std::move(back)};
  AnYanEquipMainPanel.Open();
}

namespace {
Section::Line plus(int64_t attribute, int64_t value) {
  return {GetIconSprite::GetPropNameStr(attribute), "+" + Prefabs::getAttrStr(attribute, value)};
}
List<Section::Line> plus(const Rows& attributes) {
  List<Section::Line> lines;
  for (const auto& row : attributes)
    if (row.size() > 1) lines.push_back(plus(row[0], row[1]));
  return lines;
}
}  // namespace

void OpenForgeMasterPanel() {
  auto lines = [](int64_t type, int64_t level) {
    auto lines = plus(AnyanEquipWashAwardData.Get(key(type, level)).orEmpty().WaskAwarkAttri);
    for (auto& line : lines) line.value = CW::WGreen1(line.value);
    return lines;
  };
  auto count = [](int64_t type, int64_t level) {
    return AnyanEquipWashAwardData.Get(key(type, level)).orEmpty().WaskNum;
  };
  Sections all{.title = String("FLMZText036")};
  // Each master gets a heading with its level, then the bonus it has, then the next one with the
  // progress towards it.
  for (int64_t type : {1, 2}) {
    const auto& mine = master(type);
    const std::string name = String(str("FLMZText05", 3 + type));
    auto done = [&](int64_t times, int64_t needed) { return name + String("FLMZText029", times, needed); };
    // At level 0 there is no bonus yet, and the section below says so instead of showing a count.
    const auto now = mine.m_level > 0 ? lines(type, mine.m_level) : List<Section::Line>();
    const auto next = lines(type, mine.m_level + 1);
    const int64_t reached = count(type, mine.m_level);
    all.sections.push_back({.title = name + String("FLMZText034", mine.m_level)});
    all.sections.push_back(
        {String("FLMZText030"), now.empty() ? String("FLMZText032") : CW::WGreen(done(reached, reached)),
         now});
    // No attributes for the next level means that the last one is reached.
    if (next.empty()) all.sections.push_back({.title = String("FLMZText028")});
    else
      all.sections.push_back(
          {String("FLMZText031"), CW::WRed(done(mine.m_times, count(type, mine.m_level + 1))), next});
  }
  AnYanEquipMasterPanel.Open(all);
}

// ---- tips ----

namespace {

Section randomAttributes(
    std::string_view title, const List<int64_t>& ids, const LinePiece& piece, Section::Mark mark) {
  Section section{.title = String(title)};
  for (const auto& prop : line.props(ids, piece.m_order)) {
    // Each attribute has its own quality, so the colour is chosen line by line and not from the
    // piece.
    std::string text = CW::WPZ(
        prop.m_character, str(GetIconSprite::GetPropNameStr(prop.m_index), " +",
                              Prefabs::getAttrStr(prop.m_index, prop.m_value)));
    // Without a uid this is no real piece but a preview, and its attributes are marked as merely
    // possible.
    if (!piece.m_uid) text = CW::WGreen1(String("AutoExport450") + text + String("AutoExport451"));
    section.lines.push_back({.text = text, .mark = mark});
  }
  return section;
}

List<Section::Line> in(const CW::Colour& colour, List<Section::Line> lines) {
  for (auto& line : lines) {
    line.text = colour(line.text);
    line.value = colour(line.value);
  }
  return lines;
}

// Which pieces of the player's own count for a suit of that order.
Section suitSection(const LinePiece& piece, bool isMine) {
  const PlaceKind& kind = kindOf(piece.m_part);
  int64_t count = 0;
  std::string names;
  for (int64_t place = kind.first; place <= kind.last; ++place) {
    const auto held = isMine ? worn(place) : nullptr;
    // A higher order counts for a lower suit. For a piece of order 3, worn pieces of orders 5, 3
    // and 2 count as two.
    const bool counts = held && held->m_order >= piece.m_order;
    count += counts;
    names += str(
        names.empty() ? "" : "  ",
        (counts || (!held && place == piece.m_part) ? CW::WEquipTips4 : CW::WEquipTips3)(GetPosName(place)));
  }
  Section section{
      String("FLMZText026"),
      CW::WGreen1(str(GetTargetSuitName(piece.m_order, kind), " (", count, "/", kind.pieces(), ")")),
      {{.text = names}}};
  const auto bonus = plus(suitAttributes(piece.m_order, kind));
  // Without a bonus in the table, the list of places is all there is to show.
  if (bonus.empty()) return section;
  const auto& colour = count >= kind.pieces() ? CW::WEquipTips5 : CW::WEquipTips3;
  section.lines.push_back({.text = colour(String("AutoExport54", kind.pieces()))});
  for (const auto& line : in(colour, bonus)) section.lines.push_back(line);
  return section;
}

// Builds the card of one piece. The caller decides which forging belongs to it, and that forging
// enters both the battle value and a section of its own. Sections without content are left out,
// except those that each piece has.
PieceCard card(const LinePiece& piece, bool isRemote, const List<msg::ForgeAttr>& forged) {
  const int64_t value = AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty().AnyanAttri;
  PropertyList all = attributes(piece);
  add(all, forged);
  PieceCard card{
      .cell = cellOf(piece),
      .facts =
          {String("AutoExport438", GetPosName(piece.m_part)), String("FLMZText024"),
           String("Wing_text5", piece.m_order), String("AutoExport2365", piece.m_score)},
      .battleValue = BattleValueManager::GetBattleValue(all),
      .isWorn = piece.m_isEquipOn,
      .isTradable = piece.m_uid && !piece.m_bind && !ItemData.Get(piece.m_cfg_id).orEmpty().PriceType.empty(),
      .sections = {
          {String("FLMZText025"), "", {{str(String("AnyanAttriName"), ":", value)}}},
          {String("attribute_base_show"), "",
           in(CW::WEquipTips4, Section::attributes(baseAttributes(piece)))}}};
  if (!forged.empty()) {
    List<Section::Line> lines;
    for (const auto& attribute : forged) lines.push_back(plus(attribute.m_key, attribute.m_value));
    card.sections.push_back({String("FLMZText011"), "", in(CW::WEquipTips4, lines)});
  }
  if (!piece.m_rand_prop.empty())
    card.sections.push_back(randomAttributes("AutoExport69", piece.m_rand_prop, piece, Section::plain));
  if (!piece.m_beyond_prop.empty())
    card.sections.push_back(randomAttributes("AutoExport70", piece.m_beyond_prop, piece, Section::shining));
  // A preview or another player's piece is not measured against what this player wears.
  card.sections.push_back(suitSection(piece, piece.m_uid && !isRemote));
  return card;
}

// A worn piece shows with the forging of its place. A remote one, of another player, counts nothing that this
// one wears and is compared with nothing.
PieceTips tipsOf(
    LinePiece piece, bool compares, bool isRemote, const List<msg::ForgeAttr>& remoteForging = {}) {
  if (!piece.m_uid) {  // with the attributes that such a piece can have
    const auto& row = AnyanEquipBaseData.Get(piece.m_cfg_id).orEmpty();
    piece.m_rand_prop = row.PreviewAttribute;
    piece.m_beyond_prop = row.PreviewAttribute2;
  }
  line.know(piece);  // another player's is only told in part
  const auto other = worn(piece.m_part);
  // A card that is compared stands for a piece from the store, which has no forging of its own.
  // The remote forging is empty unless the caller gives one.
  const bool isForged = piece.m_isEquipOn && !compares && !isRemote;
  PieceTips tips{.piece = card(piece, isRemote, isForged ? forged(placeOf(piece)).m_forge : remoteForging)};
  // The uids are compared so that a worn piece is not set beside itself.
  if (compares && !isRemote && other && other->m_uid != piece.m_uid)
    tips.worn = card(*other, false, forged(placeOf(*other)).m_forge);
  return tips;
}
const Tips::OfKind kind{
    ItemType::darkFlame, AnYanEquipTips,
    [](const ItemCellData& cell) {
      // A cell whose id is held shows that very piece. Otherwise only the item id is known and a
      // preview is made. Everything not worn is compared with the piece on its place.
      const auto held = pieces().find(cell.m_id);
      return tipsOf(held ? *held : LinePiece{.m_cfg_id = cell.m_itemId}, !held.orEmpty().m_isEquipOn, false);
    },
    nullptr,
    [](std::string_view record, std::string_view place) {
      LinePiece piece;
      msg::DarkFlameLink link;
      msg::DarkFlamePlace where;
      if (!readNormalized(
              record, {{msg::DarkFlameEquipRecordShape, &piece}, {msg::DarkFlameLink::shape, &link}}))
        return PieceTips{};
      // An unreadable place only costs the forging. It is emptied anew, in case the failed reading
      // left something behind.
      if (!readNormalized(place, {{msg::DarkFlamePlace::shape, &where}})) where = {};
      PieceTips tips = tipsOf(piece, false, true, where.m_forge);
      // The value sent along comes from the piece's owner and replaces the one worked out here,
      // unless it is 0.
      if (link.m_battleValue) tips.piece.battleValue = link.m_battleValue;
      return tips;
    }};

}  // namespace

void ShowTips(const LinePiece& piece, const List<TipsButton>& buttons, bool compares) {
  PieceTips tips = tipsOf(piece, compares, false);
  tips.buttons = buttons;
  AnYanEquipTips.Open(tips);
}

// A jump names no place, so 0 is passed and the panel has to choose one itself. Its second
// parameter asks for the break-down panel on top.
const JumpTarget jump{{386}, [](const Jumped& to) { OpenMainPanel(to.p1, 0, to.p2, to.back); }};

}  // namespace AnYanEquipManager

MODULE("ui/AnYanEquipPanel/AnYanEquipManager", AnYanEquipManager, OpenMainPanel)
