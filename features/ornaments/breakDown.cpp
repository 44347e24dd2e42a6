/*
 * Works out what ornaments give when broken down, and asks the player before the request is sent.
 * openBreakDown hands the screen its cells, the preview and the functions that ask. The plain way
 * starts at askForStrengthened and may pass through askForQuality before breakDown; the double way
 * starts at askForDouble and ends with a payment. Pieces travel as ids and are looked up anew at
 * each step, because they can change while a question is open.
 */
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/ornaments/OrnamentManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/DayMarks.h"
#include "shared/player/PlayerTabs.h"

namespace layer {

using ScriptCallHost::GetGlobalSetupParam, ScriptCallHost::phrase;

// How loose pieces are broken down.
namespace OrnamentManager {
namespace {

// The empty list is static so that the returned reference stays valid for an item without a row.
const Rows& decomposed(int64_t itemId) {
  static const Rows nothing{};
  auto row = OrnamentEquipData.Get(itemId);
  return row ? row->DecomposeItem : nothing;
}

// Adds what a piece gives. If that is an ornament of a lower order, it keeps the attributes of the piece.
void addGains(List<ItemCellData>& gains, const Rows& column, const LinePiece& from) {
  constexpr int64_t ornament = 3;
  for (const auto& row : column) {
    if (row[0] != ornament) {
      addRemains(gains, {row});
      continue;
    }
    LinePiece lower = from;
    // The copy takes over the attributes, but as a new piece it must not carry the uid or the
    // level of the old one.
    lower.m_uid = lower.m_level = 0;
    lower.m_cfg_id = row[1];
    line.fillIn(lower);
    gains.push_back(cellOf(lower));
  }
}

bool isStrengthened(const LinePiece& piece) { return piece.m_level > 0; }

// Ids that are no longer found count as no match, and an empty list gives false.
template <class Is>
bool anyPiece(const List<int64_t>& ids, Is is) {
  return std::ranges::any_of(ids, [&](int64_t id) {
    auto piece = pieces().find(id);
    return piece && is(*piece);
  });
}

// The price grows with the number of ids: at 20 for each piece, 5 pieces cost 100.
List<Cost> doubleCosts(const List<int64_t>& ids) {
  const int64_t each = GetGlobalSetupParam("Peishi_double");
  return {{CurrencyItem::boundDiamonds, math::product(each, ids.size())}};
}
// Runs `then` when the player agrees, unless one of the pieces has been put on or is gone by then.
auto whileLoose(const List<int64_t>& ids, auto then) {
  auto isLoose = [](int64_t id) { return pieces().find(id) && !pieces().isWorn(id); };
  // Compares how many of the ids are loose. If 3 were loose and one is put on meanwhile, the count
  // falls to 2 and `then` is not run.
  return unlessChanged([=] { return std::ranges::count_if(ids, isLoose); }, then);
}
// A plain request needs no payment and goes straight to `ask`. A double one hands `ask` to pay
// along with the price.
void breakDown(const List<int64_t>& ids, bool isDouble) {
  auto ask = whileLoose(
      ids, [ids, isDouble] { send(msg::U2GS_OrnamentFade{.m_uids = ids, .m_is_double = isDouble}); });
  if (!isDouble) return void(ask());
  // The first part closes this screen before leaving the tabs; the second restores them in the
  // opposite order, tab first.
  const WayBack way{
      [] {
        OrnamentBreakDownPanel.Close();
        PlayerTabs::leave();
      },
      [back = PlayerTabs::back(tabOfOrnaments)] {
        back();
        openBreakDown();
      }};
  pay(doubleCosts(ids), {}, ask, way);
}

// Only the second button carries `sure`; the first has no action of its own.
List<ConfirmQuestion::Button> buttons(Callback<bool> sure) {
  return {
      {.text = phrase("fuwentext26"), .image = "Atlas00/H00_btn_da02"},
      {.text = phrase("fuwentext25"), .press = std::move(sure), .image = "Atlas00/H00_btn_da02"}};
}

// Asks first if a piece is precious. The player may choose not to be asked again today.
void askForQuality(const List<int64_t>& ids, bool isDouble) {
  static constexpr std::string_view dayMark = "OrmanentResolveCharacterAlert";
  int64_t precious = GetGlobalSetupParam("Peishi_qj2");
  // The limit itself counts as precious: with a limit of 5, quality 5 asks and quality 4 does not.
  bool asks = anyPiece(ids, [=](auto& piece) { return piece.m_quality >= precious; });
  if (!asks || !ServerValueManager::isNewDayFor(dayMark)) return breakDown(ids, isDouble);
  auto resolve = whileLoose(ids, [ids, isDouble] { breakDown(ids, isDouble); });
  CommonNotice::confirm(
      {.title = phrase("Yingqin_text100"),
       .content = phrase("AutoExport2106", qualityText(precious)),
       .showsToggle = true,
       .toggleText = phrase("AutoExport2107"),
       .buttons = buttons([resolve](bool asksNoMore) {
         // The mark is set only when the player agrees with the toggle on, so turning the question
         // down doesn't silence it.
         if (asksNoMore) ServerValueManager::markToday(dayMark);
         resolve();
       })});
}

void askForStrengthened(const List<int64_t>& ids) {
  if (!anyPiece(ids, isStrengthened)) return askForQuality(ids, false);
  // In a mixed choice the loose pieces without levels may still be precious, so the quality
  // question follows. If all are strengthened, this one question is enough.
  bool others = anyPiece(ids, std::not_fn(isStrengthened));
  CommonNotice::confirmGoods(
      {.title = phrase("Yingqin_text100"),
       .content = phrase("AutoExport2108"),
       .items = remainsOf(ids),
       .buttons = buttons(whileLoose(ids, [ids, others] {
         if (others) askForQuality(ids, false);
         else breakDown(ids, false);
       }))});
}
// Strengthened pieces stop here with a message, so the double way needs no question about them.
void askForDouble(const List<int64_t>& ids) {
  if (canDoubleOrSays(ids)) askForQuality(ids, true);
}

}  // namespace

bool canDoubleOrSays(const List<int64_t>& ids) {
  if (!anyPiece(ids, isStrengthened)) return true;
  say("AutoExport2105");
  return false;
}
List<ItemCellData> remainsOf(const List<int64_t>& ids) {
  List<ItemCellData> gains;
  for (int64_t id : ids) {
    auto piece = pieces().find(id);
    if (!piece) continue;
    // A strengthened piece of order 1 is given back at level 0 instead of being taken apart. So
    // level 5, order 1 gives the row for level 5 and the piece itself; level 5, order 2 gives that
    // row and its own parts; level 0 gives just its parts.
    bool comesBack = isStrengthened(*piece) && piece->m_order == 1;
    if (!comesBack) addGains(gains, decomposed(piece->m_cfg_id), *piece);
    if (!isStrengthened(*piece)) continue;
    if (auto row = OrnamentStrengthData.Get(key(piece->m_part, piece->m_level)))
      addGains(gains, row->DecomposeItem, *piece);
    if (!comesBack) continue;
    ItemCellData cell = cellOf(*piece);
    cell.m_level = 0;
    gains.push_back(cell);
  }
  // Whatever is not an ornament comes out bound; ornaments keep the binding of their cell.
  for (ItemCellData& gain : gains)
    if (!gain.m_isOrnament) gain.m_bind = 1;
  return gains;
}

void openBreakDown() {
  // Leaves out pieces that would give nothing: those without levels whose item has no parts
  // listed.
  auto loose = [] {
    List<ItemCellData> cells;
    for (const LinePiece& piece : pieces().stored())
      if (isStrengthened(piece) || !decomposed(piece.m_cfg_id).empty()) cells.push_back(cellOf(piece));
    std::ranges::reverse(cells);  // the newest pieces stand first
    return cells;
  };
  BreakDown options{
      .items = loose, .changed = std::string(changed), .gives = remainsOf, .ask = askForStrengthened};
  if (GetGlobalSetupParam("Peishi_double") > 0) {  // the price for each piece; 0: nothing can be doubled
    options.twiceCosts = doubleCosts;
    options.askTwice = askForDouble;
  }
  OrnamentBreakDownPanel.Open(std::move(options));
}

}  // namespace OrnamentManager
}  // namespace layer
