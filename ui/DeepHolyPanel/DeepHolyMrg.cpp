/*
 * Holds the player's deep-holy state: the pieces in store and on the body, the unlocked holies
 * with their places, and the last requested visit. Server messages and bag changes alter it and
 * then fire the changed event through tell(), after which listeners can read the new values
 * through the getters. Places refer to pieces by uid, and GetDeepHolyPosEquipData joins the two.
 * Names, limits and attributes come from the config tables.
 */
#include "ui/DeepHolyPanel/DeepHolyMrg.h"

#include "common/gates.h"
#include "core/Module.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/recordText.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "manager/BattleValueManager.h"
#include "manager/MainMenuEntry.h"
#include "manager/SyntheticManager.h"
#include "schema/Host.h"
#include "schema/Seals.h"
#include "ui/TipPanel/Tips.h"

using ScriptCallHost::String;

namespace DeepHolyMrg {
namespace {

constexpr int64_t functionId = 562, switchId = 517, store = 61, onBody = 62;

// Fills in what follows from the item id alone, so m_cfg_id must be set first. Pieces gets this
// function for the bags' contents, and preview() uses it for an item nobody has to hold.
void know(DeepHolyPiece& piece) {
  using namespace ScriptCallHost;
  const int64_t item = piece.m_cfg_id;
  piece.m_holy_id = GetItemOrder(item);
  piece.m_pos = GetItemDetailedType(item);
  piece.m_rank = GetItemDetailedType2(item);
  piece.m_star = GetItemDetailedType3(item);
  piece.m_character = GetItemPinzhi(item);
  piece.m_score = DeepHolyEquipData.Get(item).orEmpty().Score;
}

struct State {
  Pieces<DeepHolyPiece> pieces{store, onBody, know};
  std::map<int64_t, Holy> holies;  // the unlocked ones
  Visit visit;
};
AccountState<State> state;

void tell() { iochandler::onmsg(changed); }
const OwnsBags bags{{.bags = {store, onBody}, .after = [](int64_t, bool) { tell(); }}};

// ---- what the server tells ----

void GS2U_DeepHolySync(const msg::GS2U_DeepHolySync& news) {
  for (const auto& told : news.m_list) {
    // Creates the holy on its first mention and otherwise updates it in place, so the places
    // already known survive. Being listed is what marks a holy as unlocked; holies not in the list
    // stay as they were.
    Holy& holy = state->holies[told.m_holy_id];
    holy.m_holy_id = told.m_holy_id;
    holy.m_rank = told.m_rank;
    holy.m_grade = told.m_grade;
    holy.m_score = told.m_score;
    holy.isUnlocked = true;
  }
  tell();
}
void GS2U_DeepHolyPosSync(const msg::GS2U_DeepHolyPosSync& news) {
  const auto holy = state->holies.find(news.m_holy_id);
  // Places are kept only for a holy that GS2U_DeepHolySync has already entered; news for another
  // one is dropped without an event. Places that the message leaves out keep their last value.
  if (holy == state->holies.end()) return;
  for (const auto& place : news.m_list) holy->second.places[place.m_pos] = place;
  tell();
}
const Handlers handlers{GS2U_DeepHolySync, GS2U_DeepHolyPosSync};
void RegMsg() { handlers.reg(); }
void UnRegMsg() { handlers.unreg(); }

}  // namespace

// ---- holies and pieces ----

List<int64_t> GetDeepHolyIdList() {
  List<int64_t> all;
  for (const auto& row : DeepHolyBaseData.rows()) all.push_back(row.ID);
  return all;
}
// Returns a copy, so changing it does not touch the state. A locked holy gets the rank and grade
// of its table row, or 1 and 1 without a row, with isUnlocked false and no places.
Holy GetDeepHolyData(int64_t holy) {
  if (const auto held = state->holies.find(holy); held != state->holies.end()) return held->second;
  const auto row = DeepHolyBaseData.Get(holy);
  return {.m_holy_id = holy, .m_rank = row ? row->Rank : 1, .m_grade = row ? row->Grade : 1};
}
int64_t GetTotalHolyScore() {
  int64_t sum = 0;
  for (const auto& [id, holy] : state->holies) sum += holy.m_score;
  return sum;
}
// The spot always carries the asked holy and place number. Its piece stays null when the holy is
// locked or when no piece has the uid of the place.
Spot GetDeepHolyPosEquipData(int64_t holy, int64_t place) {
  Spot spot{.place = {.m_pos = place}, .holy = holy};
  const auto held = state->holies.find(holy);
  if (held == state->holies.end()) return spot;
  if (const auto told = held->second.places.find(place); told != held->second.places.end())
    spot.place = told->second;
  if (const auto piece = pieces().find(spot.place.m_item_uid)) spot.piece = &*piece;
  return spot;
}
Spot spotOf(int64_t uid) {
  for (const auto& [id, holy] : state->holies)
    for (const auto& [number, place] : holy.places)
      if (uid && place.m_item_uid == uid) return GetDeepHolyPosEquipData(id, number);
  return {};
}

const Pieces<DeepHolyPiece>& pieces() { return state->pieces; }
DeepHolyPiece preview(int64_t itemId) {
  DeepHolyPiece piece{.m_cfg_id = itemId};
  know(piece);
  return piece;
}
int64_t GetBagCountLimit() {
  const auto row = BagLimitData.Get(store);
  return row ? row->NumBase : 200;
}
PropertyList attributes(const DeepHolyPiece& piece) {
  const auto& row = DeepHolyEquipData.Get(piece.m_cfg_id).orEmpty();
  PropertyList sum;
  for (const Rows* list : {&row.Attr1, &row.Attr2, &row.Attr3})
    for (const auto& attribute : *list)
      if (attribute.size() > 1) sum.add(attribute[0], double(attribute[1]));
  return sum;
}

Raise nextPiece(const Spot&) { return {}; }

bool IsOpen() { return IsOpenFunction(functionId, switchId + 80); }
bool canUnlock(const Holy& holy) {
  // The threshold is compared with the summed scores of the unlocked holies, and reaching it
  // exactly is enough: 500 needed and 500 held passes.
  return !holy.isUnlocked && DeepHolyBaseData.Get(holy.m_holy_id).orEmpty().UnlockRand <= GetTotalHolyScore();
}
bool GetMainMenuRedPoint() { return false; }

// ---- names ----

std::string GetNameOfDeepHoly(int64_t holy) { return String(DeepHolyBaseData.Get(holy).orEmpty().name); }
std::string GetEquipRankNameStr(int64_t rank) { return String(str("DeepHoly_Rank_", rank)); }
std::string GetDeepHolyName(const Holy& holy) {
  return str(GetEquipRankNameStr(holy.m_rank), " ", String(str("DeepHoly_HolyGrade_", holy.m_grade)));
}
std::string GetPosName(int64_t place) { return String(str("DeepHoly_PosName_", place)); }
std::string GetEquipDataString(int64_t) { return ""; }

// ---- screens ----

Visit& visit() { return state->visit; }
const WayBack way{.leave = CloseMainPanel, .back = [] {}};
void OpenMainPanel(int64_t holy, int64_t place, int64_t page, Callback<> back, Callback<int64_t> opened) {
  // Replaces the whole earlier visit, callbacks included. The page is forced into Bag to Cast, 1
  // to 3, so 0 becomes 1 and 7 becomes 3.
  state->visit = {holy, place, std::clamp<int64_t>(page, Bag, Cast), std::move(back), std::move(opened)};
}
void CloseMainPanel() {}

}  // namespace DeepHolyMrg

MODULE("ui/DeepHolyPanel/DeepHolyMrg", DeepHolyMrg, RegMsg, UnRegMsg, OpenMainPanel, CloseMainPanel,
       OpenDeepHolyUpPanel)
