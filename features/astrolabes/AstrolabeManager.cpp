/*
 * Keeps the account's astrolabes and pieces as the server tells them, and answers the panels from
 * that state. The handlers store the news and emit `changed`, on which the panels redraw.
 * Functions that wear, take off, help or extend only check and send: the state stays as it is
 * until the server's news comes. An astrolabe names its pieces by uid alone, so a worn piece has
 * to be looked up in `pieces`. The static objects tie the feature into shared screens, with its
 * tab, tips, materials for synthesis, jumps and cell marks.
 */
#include "features/astrolabes/AstrolabeManager.h"

#include "config/ItemType.h"
#include "config/columns.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "features/astrolabes/AstrolabeManagerPrivate.h"
#include "features/collection/AlbumManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/ServerValueManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/CellFamily.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/cells/ItemDisplay/Skills.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/HearsServerValue.h"
#include "shared/player/Me.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"
#include "shared/ways/JumpTarget.h"

namespace layer {

using ScriptCallHost::phrase;

namespace AstrolabeManager {
namespace {

constexpr int64_t wornBag = 8;  // the bag with the pieces that astrolabes wear

// Derives from the config id what the server's records don't bring. tipsOf() also calls it for a
// piece that the player doesn't hold.
void fillIn(AstroPiece& piece) {
  piece.m_place = ScriptCallHost::GetItemDetailedType(piece.m_cfg_id);
  piece.m_quality = ScriptCallHost::GetItemPinzhi(piece.m_cfg_id);
  piece.m_worth = ScriptCallHost::GetItemUseParam1(piece.m_cfg_id);
  // The fixed score of this kind of piece, plus that of its random attributes, so two pieces with
  // one config id can differ.
  piece.m_score = PantheonEquipData.Get(piece.m_cfg_id).orEmpty().Score +
                  EquipManager::attributeScore(piece.m_rand_props);
}
struct State {
  Pieces<AstroPiece> pieces{store, wornBag, fillIn};
  std::map<int64_t, msg::Astrolabe> astrolabes;
  // Astrolabe 1 counts as selected until select() is called.
  int64_t selected = 1;
};
AccountState<State> state;

// More places to help arrive as a server value and not as a message of this feature, so they need
// their own listener.
const HearsServerValue placesToldAnew{placesToHelp.type, placesToHelp.index, emitChanged};
const OwnsBags bags{
    {.bags = {store, wornBag},
     .put =
         [](int64_t bag, const BagItemRecord& item, BagOwner::Cause cause) {
           // Only a piece newly added to the store empties what is kept under seenKey(); arrivals
           // with another cause leave it.
           if (bag == store && cause == BagOwner::added && ItemDisplay::isHolyEquip(item.m_cfg_id))
             PlayerPrefs::SetString(seenKey(), "");
         },
     .move = [](const List<int64_t>&, int64_t) {},  // a piece that was taken off doesn't count as new
     .after = [](int64_t, bool) { emitChanged(); }}};

// What the server tells

void GS2U_AstrolabeList(const msg::GS2U_AstrolabeList& all) {
  // The message is the whole list, so astrolabes missing from it must not survive from before.
  state->astrolabes.clear();
  for (const auto& astrolabe : all.m_astrolabes) state->astrolabes[astrolabe.m_id] = astrolabe;
  emitChanged();
}
void GS2U_AstrolabeUpdate(const msg::GS2U_AstrolabeUpdate& news) {
  // Replaces the astrolabe as a whole, or adds it if it wasn't known.
  state->astrolabes[news.m_astrolabe.m_id] = news.m_astrolabe;
  emitChanged();
  NextFunctionManager::updateNotices(true);
}

void updatePieces(const List<msg::AstroEquipRecord>& news) {
  for (const auto& entry : news) {
    AstroPiece& piece = state->pieces.newsOf(entry.m_aequip_uid);
    piece.m_intensity_level = entry.m_intensity_level;
    piece.m_intensity_exp = entry.m_intensity_exp;
    piece.m_intensity_t_exp = entry.m_intensity_t_exp;
    // The news carries all random attributes of the piece. Without clearing, a second message
    // would add them again and double their value.
    piece.m_rand_props.clear();
    for (const auto& prop : entry.m_rand_props)
      piece.m_rand_props.push_back({prop.m_index, prop.m_value, prop.m_character, prop.m_p_index});
  }
}
// The message splits the pieces into two lists, which are treated alike.
void GS2U_AEquipList(const msg::GS2U_AEquipList& all) {
  updatePieces(all.m_aequips1);
  updatePieces(all.m_aequips2);
  emitChanged();
}
void GS2U_AEquipUpdate(const msg::GS2U_AEquipUpdate& news) {
  updatePieces(news.m_aequips);
  emitChanged();
}

// Sent to the server as numbers, 0 and 1, and compared with its reply, so the order must stay.
enum OneKey : int64_t { allOff, bestOn };
void GS2U_AstroOneKeyOpRet(const msg::GS2U_AstroOneKeyOpRet& reply) {
  // succeeded() comes first, so that it handles an error for any astrolabe; the notice of success
  // is only for the one still selected.
  if (succeeded(reply.m_err_code) && reply.m_astro_id == selected())
    say(reply.m_op == allOff ? "AstrolabeText8" : "AstrolabeText10");
}
// These numbers go to the server as well: 0 starts, 1 stops.
enum Assist : int64_t { starts, stops };
void GS2U_AstroAssistOpRet(const msg::GS2U_AstroAssistOpRet& reply) {
  if (succeeded(reply.m_err_code, reply.m_type == starts ? "AstrolabeText16" : "AstrolabeText17"))
    emitChanged();
}
void GS2U_AstroExtendAssistNumRet(const msg::GS2U_AstroExtendAssistNumRet& reply) {
  if (succeeded(reply.m_err_code, "AstrolabeText27")) emitChanged();
}
void GS2U_AEquipAddLevelRet(const msg::GS2U_AEquipAddLevelRet& reply) {
  if (succeeded(reply.m_err_code, {}, "*jingyanzengjia"))
    eventHub::emit(strengthened, int64_t{reply.m_aequip_id});
}

const Handlers handlers{
    GS2U_AstrolabeList,
    GS2U_AstrolabeUpdate,
    GS2U_AEquipList,
    GS2U_AEquipUpdate,
    GS2U_AstroOneKeyOpRet,
    GS2U_AstroAssistOpRet,
    GS2U_AstroExtendAssistNumRet,
    GS2U_AEquipAddLevelRet};

const FeatureTab pages{
    AlbumManager::helpBattlePanel,
    AlbumManager::astrolabesTab,
    {.name = "Astrolabe_Tab",
     .show =
         [](int64_t page, int64_t) {
           // The tab consists of two panels, and the page number matters to the detail panel only.
           AstrolabeDetailPanel.Open(page);
           AstrolabeMainPanel.Open();
         },
     .hide =
         [] {
           AstrolabeMainPanel.Close();
           AstrolabeDetailPanel.Close();
           // The strengthening panel opens from within the tab, so it must close along with it.
           AstrolabeStrengthPanel.Close();
         },
     .functionId = gate.functionId,
     .shows = isOpen,
     .redPoint = isRed}};

// Offers only spare pieces; worn ones can't be used up. Level, quality and star are set here after
// pieceOf() has made the entry.
List<SynthesisManager::Piece> forSynthesis() {
  List<SynthesisManager::Piece> all;
  for (auto piece : sparePieces()) {
    all.push_back(SynthesisManager::pieceOf(*piece));
    all.back().level = piece->m_intensity_level;
    all.back().traits.quality = piece->m_quality;
    all.back().traits.star = ScriptCallHost::GetItemDetailedType3(piece->m_cfg_id);
  }
  return all;
}
const SynthesisManager::Materials materials{{.pages = {4}, .all = forSynthesis}};

}  // namespace

const std::map<int64_t, msg::Astrolabe>& astrolabes() { return state->astrolabes; }
// An unknown id gives a shared empty astrolabe, with no pieces and not helping, so callers needn't
// check. The result refers into the state otherwise.
const msg::Astrolabe& knownAstrolabe(int64_t id) {
  static const msg::Astrolabe none{};
  auto found = lookUp(state->astrolabes, id);
  return found ? *found : none;
}
void emitChanged() { eventHub::emit(changed); }
std::string seenKey() { return str("AstrolabeClearEquipRedPoint_", PlayerInfo::me().id); }

WayBack around() { return AlbumManager::helpBattlePanel.wayBackTo(AlbumManager::astrolabesTab); }

// Pieces

const Pieces<AstroPiece>& pieces() { return state->pieces; }

// Items in the store whose place is below firstPlace fit no astrolabe and are left out.
List<const AstroPiece*> sparePieces() {
  List<const AstroPiece*> all;
  for (const AstroPiece& piece : pieces().stored())
    if (piece.m_place >= firstPlace) all.push_back(&piece);
  return all;
}
// 0 for a uid that isn't known.
int64_t strengthLevel(int64_t uid) { return pieces().find(uid).orEmpty().m_intensity_level; }
// False for an unknown uid and for a worn piece, whatever its level.
bool isUntouchedSpare(int64_t uid) {
  auto piece = pieces().find(uid);
  return piece && !piece->m_isEquipOn && isUntouched(*piece);
}

ItemCellData cellOf(const AstroPiece& piece) {
  return {
      .m_itemId = piece.m_cfg_id,
      .m_itemNum = isMaterial(piece) ? piece.m_amount : 0,
      .m_id = piece.m_uid,
      .m_bind = piece.m_bind,
      .m_level = piece.m_intensity_level};
}

// Adds up the random attributes, the fixed ones of the piece, and those of its strengthening,
// whose row is found by place and level together. A missing row adds nothing.
PropertyList attributesOf(const AstroPiece& piece) {
  PropertyList sum;
  for (const auto& prop : piece.m_rand_props) sum.add(prop.m_index, double(prop.m_value));
  sum.addRows(PantheonEquipData.Get(piece.m_cfg_id).orEmpty().BaseAttribute);
  sum.addRows(
      PantheonEquipStrengthData.Get(key(piece.m_place, piece.m_intensity_level)).orEmpty().StrengthAttribute);
  return sum;
}

// Qualities 0 to 6 use the texts 66 to 72, so quality 3 gives AstrolabeText69; any other, such as
// 9, gives 79. Without a valid place the name is that of the quality alone.
std::string pieceName(int64_t quality, int64_t place) {
  const bool isUsual = quality >= 0 && quality < 7,
             hasPlace = place >= firstPlace && place < firstPlace + places;
  const std::string ofQuality = phrase(str("AstrolabeText", isUsual ? 66 + quality : 79));
  return hasPlace ? phrase("Astrolabe_Piece", ofQuality, phrase(str("AstrolabeText", 71 + place)))
                  : ofQuality;
}

static PieceTips tipsOf(const ItemCellData& item) {
  AstroPiece piece{.m_cfg_id = item.m_itemId, .m_intensity_level = item.m_level};
  // A held piece brings its own random attributes. For any other, such as one shown as a reward,
  // only the config id and the level are known, and fillIn() derives the rest.
  if (auto held = pieces().find(item.m_id)) piece = *held;
  else fillIn(piece);
  const PropertyList attributes = attributesOf(piece);
  return {
      .piece = {
          .cell = item,
          .facts = {pieceName(piece.m_quality, piece.m_place)},
          .battleValue = BattleValueManager::battleValue(attributes),
          .isWorn = piece.m_isEquipOn,
          .sections = {{.lines = Section::attributes(attributes, "+")}}}};
}
static const Tips::TipsOfItemType ofPieces{
    ItemType::holyEquipment, AstrolabePieceTips, tipsOf, ItemDisplay::isHolyEquip};

void showTips(int64_t uid, const List<TipsButton>& buttons) {
  // Does nothing if the piece has gone in the meantime.
  if (auto piece = pieces().find(uid)) Tips::showTips(cellOf(*piece), around(), buttons);
}

// Astrolabes

List<int64_t> allAstrolabes() {
  List<int64_t> ids;
  for (const auto& row : PantheonBaseData.rows()) ids.push_back(row.ID);
  std::ranges::sort(ids);
  return ids;
}
const Rows& requirements(int64_t id) { return PantheonBaseData.Get(id).orEmpty().require; }

// 0 means an empty place, whether the server lists the place with uid 0 or leaves it out.
int64_t uidAt(const msg::Astrolabe& astrolabe, int64_t place) {
  for (const auto& entry : astrolabe.m_equips)
    if (entry.m_position == place) return entry.m_equip_uid;
  return 0;
}
LookupResult<AstroPiece> wornAt(int64_t id, int64_t place) {
  const int64_t uid = uidAt(knownAstrolabe(id), place);
  // Can still be empty for a nonzero uid, if the piece itself isn't known.
  return uid ? pieces().find(uid) : nullptr;
}
// Counts only entries with a uid, since a listed place can be empty.
int64_t countWorn(int64_t id) {
  return std::ranges::count_if(
      knownAstrolabe(id).m_equips, [](auto& entry) { return entry.m_equip_uid != 0; });
}
bool isComplete(int64_t id) {
  const Rows& needs = requirements(id);
  // Without the first check an id with no config row would count as complete, as 0 worn pieces
  // meet 0 requirements.
  return !needs.empty() && countWorn(id) >= needs.size();
}
bool isHelping(int64_t id) { return knownAstrolabe(id).m_assist_pos != 0; }

// Pieces that aren't known are skipped, so the sum can be too low until their news has come.
PropertyList wornAttributes(int64_t id) {
  PropertyList sum;
  for (const auto& entry : knownAstrolabe(id).m_equips)
    if (auto piece = pieces().find(entry.m_equip_uid)) sum.add(attributesOf(*piece));
  return sum;
}
// The astrolabe's own attributes are valued together with its skills, the worn pieces separately,
// and the two are added.
int64_t battleValue(int64_t id) {
  const auto& row = PantheonBaseData.Get(id).orEmpty();
  PropertyList own;
  own.addRows(row.Attribute);
  BattleValueManager::SkillLevels skills, corrections;
  // Each skill counts at level 1; any kind other than a skill goes to the corrections.
  for (const auto& [kind, skill] : rowsOf<2>(row.Skill))
    (kind == ItemDisplay::skill ? skills : corrections)[skill] = 1;
  return math::sum(
      BattleValueManager::battleValue(own, skills, corrections),
      BattleValueManager::battleValue(wornAttributes(id)));
}

int64_t selected() { return state->selected; }
void select(int64_t id) {
  state->selected = id;
  // Emitted even if the id is the same, so a repeated tap redraws too.
  emitChanged();
}

// Wearing

static int64_t leastQuality(int64_t id, int64_t place) {
  for (const auto& need : requirements(id))
    if (const auto [ofPlace, quality] = columns<2>(need); ofPlace == place) return quality;
  return 0;
}
// Goes by score within one place; of equal scores the first in the store wins. Empty if no spare
// piece fits the place.
static LookupResult<AstroPiece> bestSpare(int64_t place) {
  const AstroPiece* best = nullptr;
  for (const AstroPiece& piece : pieces().stored())
    if (piece.m_place == place && (!best || piece.m_score > best->m_score)) best = &piece;
  return best;
}
// With a capacity of 100, 97 spare pieces leave room for 3 more, as 97 <= 97; 98 don't.
static bool hasRoomFor(int64_t count) {
  return sparePieces().size() <= ItemBags::room(store).capacity - count;
}

// The answer is the changed astrolabe. The same message also tells of changes to others.
template <class Request>
static bool isMine(const msg::GS2U_AstrolabeUpdate& news) {
  // The request that still waits tells which astrolabe was meant; news of another one, or without
  // a request, is no answer.
  const auto request = underWay<Request>();
  return request && request->m_astro_id == news.m_astrolabe.m_id;
}
template <class Request>
static void sendChange(const Request& request, std::string_view doneKey) {
  // The notice is said only when the answer comes. Until then doneKey is kept as a view, so its
  // text must outlive this call; the callers here pass literals.
  send(request, when<isMine<Request>>(), {.then = [=] { say(doneKey); }});
}

void wear(int64_t id, int64_t uid) {
  auto piece = pieces().find(uid);
  // An astrolabe without requirements has no config row or no places, so nothing is sent for it.
  if (!piece || requirements(id).empty()) return;
  const int64_t least = leastQuality(id, piece->m_place);
  // Names the quality that is needed, not that of the piece.
  if (piece->m_quality < least) return say("AstrolabeText65", pieceName(least));
  // The position comes from the piece, which fits just one place.
  sendChange(
      msg::U2GS_AstroEquipOn{{.m_astro_id = id, .m_aequip_uid = uid, .m_position = piece->m_place}},
      "AstrolabeText38");
}
void takeOff(int64_t id, int64_t place) {
  auto piece = wornAt(id, place);
  if (!piece) return;
  // The piece returns to the store and needs a free slot there.
  if (!hasRoomFor(1)) return say("AstrolabeText22");
  sendChange(
      msg::U2GS_AstroEquipOff{{.m_astro_id = id, .m_aequip_uid = piece->m_uid, .m_position = place}},
      "AstrolabeText47");
}
void wearBestAt(int64_t id, int64_t place) {
  if (requirements(id).empty()) return;
  auto best = bestSpare(place);
  // An empty place scores 0, so any piece with a positive score beats it.
  const int64_t wornScore = wornAt(id, place).orEmpty().m_score;
  // An equal score is no gain: 120 against a worn 120 gives the notice and sends nothing.
  if (!best || best->m_score <= wornScore || best->m_quality < leastQuality(id, place))
    return say("AstrolabeText21");
  sendChange(
      msg::U2GS_AstroEquipOn{{.m_astro_id = id, .m_aequip_uid = best->m_uid, .m_position = place}},
      "AstrolabeText20");
}

void wearBest(int64_t id) {
  if (requirements(id).empty()) return;
  msg::U2GS_AstroOneKeyOp request{bestOn, id, {}};
  for (const auto& need : requirements(id)) {
    const auto [place, quality] = columns<2>(need);
    LookupResult<AstroPiece> best = nullptr;
    // Takes a piece that suits the place, has the quality and beats the best score so far. That
    // starts at 0, so a piece with score 0 is never chosen.
    auto look = [&](const AstroPiece& piece) {
      if (piece.m_place == place && piece.m_quality >= quality && piece.m_score > best.orEmpty().m_score)
        best = &piece;
    };
    // The worn piece goes first, so a spare one must beat it: worn 100 with spares 100 and 140
    // gives 140, while worn 100 with a spare 100 keeps the worn one.
    if (auto worn = wornAt(id, place)) look(*worn);
    for (const AstroPiece& piece : pieces().stored()) look(piece);
    // The uid is sent even if the piece is worn already; a place with nothing suitable is left
    // out.
    if (best) request.m_aequips.push_back(best->m_uid);
  }
  // The notice comes from GS2U_AstroOneKeyOpRet, and the changed pieces from the update of the
  // astrolabe.
  send(request);
}
void takeAllOff(int64_t id) {
  // All worn pieces come off at once, so there must be room for all of them beforehand.
  if (!hasRoomFor(countWorn(id))) return say("AstrolabeText22");
  send(msg::U2GS_AstroOneKeyOp{.m_op = allOff, .m_astro_id = id});
}

// Fighting beside the player

int64_t helperCount() {
  return std::ranges::count_if(state->astrolabes, [](auto& entry) { return entry.second.m_assist_pos != 0; });
}
// Sends the opposite of the present state, which changes only with the server's news.
void toggleHelp(int64_t id) { send(msg::U2GS_AstroAssistOp{isHelping(id) ? stops : starts, id}); }

bool Extension::can() const {
  return std::ranges::all_of(costs, &Cost::enough) && PlayerInfo::me().vip >= vipLevel;
}
// The table has one row for each place, so its length is the most that there can be.
bool canExtendFurther() { return placesToHelp() < PantheonNumExtendData.rows().size(); }
std::optional<Extension> nextExtension() {
  // The row of the next place: with 2 places now, row 3.
  const auto row = PantheonNumExtendData.Get(placesToHelp() + 1);
  if (!canExtendFurther() || !row || row->Condition.empty()) return {};
  enum Kind { vip = 1, item };
  Extension next;
  // The second column tells the kind. For an item the next two are its id and count, so a row
  // ending in 2, 500, 3 asks for 3 of item 500. For VIP the third column is the level, and the
  // highest of several counts.
  for (const auto& condition : row->Condition)
    if (condition[1] == item) addCost(next.costs, {condition[2], condition[3]});
    else if (condition[1] == vip) next.vipLevel = std::max(next.vipLevel, condition[2]);
  return next;
}
void extend(const Extension& extension) {
  // The costs come first. Once they are met, can() fails only for the VIP level, which is why the
  // other branch opens the recharge screen.
  if (!hasAllOrShows(extension.costs, "AstrolabeText26", around())) return;
  if (extension.can()) send(msg::U2GS_AstroExtendAssistNum{}, until([] { return placesToHelp(); }));
  else VipScreenManager::openRechargeFrom(around());
}

static void openAstrolabes(Callback<> back, int64_t page) {
  AlbumManager::openHelpBattle(AlbumManager::astrolabesTab, std::move(back), page);
}

// The first entry opens page 0 whatever the request says. In the second, p1 chooses: 3 leads to
// strengthening, and any other number is handed on as the page.
const JumpTarget jumps[]{
    {{84, 85}, [](const JumpRequest& to) { openAstrolabes(to.back, 0); }},
    {{gate.functionId},
     [](const JumpRequest& to) {
       constexpr int64_t strengthening = 3;
       if (to.p1 == strengthening) goToStrengthening(to.back);
       else openAstrolabes(to.back, to.p1);
     }},
};

const StrengthHint hint{
    {.group = 8,
     .functionId = AlbumManager::gate.functionId,  // astrolabes are a tab of its screen
     .causes = {{46, isRed}}}};

const CellFamily cells{
    {.itemType = ItemType::holyEquipment,
     .has = ItemDisplay::isHolyEquip,
     .marks = [](const CellFamily::Piece& piece) {
       int64_t level = piece.item.m_level;
       // A cell made without a level, but with the uid of a held piece, shows that piece's level.
       if (!level && piece.item.m_id) level = strengthLevel(piece.item.m_id);
       piece.say("");
       // Level 0 empties the text, so a cell that is used again doesn't keep the level of its last
       // piece.
       piece.cell.child("Level").setText(level > 0 ? str("+", level) : "");
     }}};

}  // namespace AstrolabeManager

MODULE(
    "manager/AstrolabeManager", AstrolabeManager, knownAs("OpenAstrolabePanel", openAstrolabes),
    knownAs("JumpAstrolabeStrengthPanel", goToStrengthening), knownAs("ShowMainMenuRedPoint", isRed),
    knownAs("IsActiveByCfgId", canHelp))

}  // namespace layer
