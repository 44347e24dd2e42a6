/*
 * Lists all astrolabes and shows the places of the selected one, with the button that lets it
 * help. The selection lives in AstrolabeManager: a tap calls select(), which emits `changed`, and
 * that redraws this panel and refreshes the detail panel. Server news arrives by the same event,
 * so nothing worn is copied here except the counts in filled_, which tell when to play the effect
 * of completion. One tap on a place shows its piece, two take it off, and either turns the detail
 * panel to its pieces.
 */
#include "core/lookUp.h"
#include "features/astrolabes/AstrolabeManagerPrivate.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/restingButtons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/scrollToFirst.h"

namespace layer {

using namespace AstrolabeManager;
using ScriptCallHost::phrase;

namespace {

std::string pictureOf(int64_t id) {
  // From 13 on their pictures are numbered in another order; 0: it is the same number.
  constexpr int64_t first = 13;
  static constexpr int64_t pictures[] = {16, 22, 24, 20, 0, 0, 21, 19, 15, 14, 13, 23};
  // Id 13 gives picture 16; id 17 finds a 0 and keeps 17; id 25 is past the table and keeps 25.
  const int64_t picture = id >= first && id < first + std::ssize(pictures) ? pictures[id - first] : 0;
  return str("Atlas13/H13_ShenLing", picture ? picture : id);
}

// All astrolabes, and what the selected one wears.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"UseNum", says([] {
           // Green as long as another astrolabe can still help, such as 2/3; plain at 3/3.
           const int64_t uses = helperCount(), most = placesToHelp();
           const std::string text = str(uses, "/", most);
           return uses < most ? Markup::inGreen(text) : text;
         })},
        {"UseNum/Caption", label("AstrolabeText28")},
        {"Btn_Extend", showsWhile(canExtendFurther), redPoint(extensionIsRed), press(&MainPanel::offerPlace)},
        {"Btn_Extend/Text", label("Astrolabe_Extend")},
        {"Btn_GetEquip", press([] {
           constexpr int64_t piece = 1270148;
           ItemWayManager::show(
               piece, around(), ScriptCallHost::GetItemPinzhi(piece),
               ScriptCallHost::GetItemDetailedType3(piece));
         })},
        {"Btn_GetEquip/Text", label("Astrolabe_GetPieces")},
        {"List", rows([this] { return ids_.size(); }, &MainPanel::drawRow)},
        {"Picture", sprite([] { return pictureOf(selected()); })},
        {"Places", rows([] { return places; }, &MainPanel::drawPlace)},
        {"Tip", label("AstrolabeText14"), showsWhile([] { return !isComplete(selected()); })},
        {"Btn_Assist", showsWhile([] { return isComplete(selected()); }),
         redPoint([] { return dotsOf(selected()).readyToHelp; }), press([] { toggleHelp(selected()); }),
         restsOnceChanged([] { return isHelping(selected()); })},
        {"Btn_Assist/Text",
         says([] { return phrase(isHelping(selected()) ? "AstrolabeText19" : "AstrolabeText18"); })},
        {"Effects", Trait{
                        .draw = [this](Node node) { playEffects(node); },
                        .hide =
                            [this](Node) {
                              // Neither effect may go on once the control hides.
                              completed_.end();
                              inUse_.end();
                            }}},
    };
  }

  void enable() override {
    // Counts before the first drawing; otherwise an astrolabe that was complete already would play
    // the effect of completion when the panel opens.
    for (int64_t id : ids_) filled_[id] = countWorn(id);
    redrawsOn(changed);
  }
  void start() override {  // selects one with a red dot, else one that is full, else the first
    auto found = std::ranges::find_if(ids_, [](int64_t id) { return dotsOf(id).any(); });
    if (found == ids_.end())
      found = std::ranges::find_if(ids_, [](int64_t id) { return countWorn(id) >= places; });
    if (found == ids_.end()) found = ids_.begin();
    // There are no astrolabes in the config at all, so nothing can be selected.
    if (found == ids_.end()) return;
    select(*found);
    // The selected row may lie outside the visible part of the list.
    scrollToFirst(child("List"), ids_, [chosen = *found](int64_t id) { return id == chosen; });
  }

  void drawRow(Node row, int64_t index) {
    const int64_t id = ids_[index];
    const auto& astrolabe = PantheonBaseData.Get(id).orEmpty();
    row.child("Name").setText(phrase(astrolabe.name));
    row.child("Score").setText(astrolabe.score);
    row.child("Picture").setSprite(pictureOf(id));
    row.child("InBattle").setActive(isHelping(id));
    // Covers the picture until all places are filled.
    row.child("Mask").setActive(countWorn(id) < places);
    row.child("Selected").setActive(id == selected());
    row.setRedPoint(dotsOf(id).any());
    row.onPress([id] { select(id); });
  }

  void drawPlace(Node node, int64_t index) {
    const int64_t place = firstPlace + index;
    const Rows& needs = requirements(selected());
    // A requirement row starts with the place and the least quality; a place without a row counts
    // as quality 0.
    auto need = lookUp(needs, place, [](auto& need) { return need[0]; });
    const int64_t quality = need ? (*need)[1] : 0;
    // Qualities above 6 share the frame of 6.
    node.setSprite(str("Atlas00/00_pinitem", std::min<int64_t>(quality, 6)));
    node.child("Name").setText(Markup::inColourOf(quality, pieceName(quality, place)));
    node.setRedPoint(dotsOf(selected()).better[size_t(place)]);
    const Node icon = node.child("Icon");
    // Cleared even if nothing is worn, so that a piece just taken off doesn't stay in view.
    clearCells(icon);
    if (auto worn = wornAt(selected(), place)) ItemDisplay::showItem(icon, cellOf(*worn));
    node.onPress(whileHere([this, place] { pressPlace(place); }));
  }

  // Two taps take a piece off; after one alone, its tips show.
  void pressPlace(int64_t place) {
    static constexpr std::string_view second = "Astrolabe_SecondTap";
    // The detail panel shows the spare pieces, among which the player may want a replacement.
    eventHub::emit(turnsPage, int64_t{piecesPage});
    // Stops the tips of an earlier tap that are still due, whether this tap is on the same place
    // or another.
    cancel(second);
    // The first tap finds 0 or another place here and starts the delay. A second one within 0.3
    // seconds finds its own place and takes the piece off. Tapping place 2 and then 3 shows only
    // the tips of 3.
    if (std::exchange(tapped_, place) == place) {
      // Forgets the pair of taps, so that a third one counts as a first again.
      tapped_ = 0;
      return takeOff(selected(), place);
    }
    after(
        0.3,
        [this, place] {
          tapped_ = 0;
          showPiece(place);
        },
        second);
  }
  static void showPiece(int64_t place) {
    // Looked up after the delay, in which the piece may have come off; an empty place shows no
    // tips.
    auto piece = wornAt(selected(), place);
    if (!piece) return;
    static constexpr std::string_view image = "Atlas00/H00_btn_da03";
    auto strengthen = [uid = piece->m_uid] {
      // Strengthening opens from here only while the astrolabe helps; otherwise a notice is shown.
      if (isHelping(selected())) openStrengthening(uid);
      else say("AstrolabeText80");
    };
    showTips(
        piece->m_uid,
        {{phrase("AstrolabeText48"), [place] { wearBestAt(selected(), place); }, std::string(image)},
         {phrase("AstrolabeText33"), strengthen, std::string(image)},
         {phrase("AstrolabeText49"), [place] { takeOff(selected(), place); }, std::string(image)}});
  }

  void playEffects(Node node) {
    const int64_t id = selected(), now = countWorn(id);
    // The lasting effect belongs to complete astrolabes, so it has to end when an incomplete one
    // is selected or a piece comes off.
    if (!isComplete(id)) inUse_.end();
    else {
      inUse_.keep("Prefabs/VFX/UI/Fx_UI_shenzhijiemian", node);
      // Plays only if the count has changed since the last drawing: with five places, going from 4
      // to 5 plays it, and drawing again at 5 doesn't.
      if (filled_[id] != now) completed_.play("Prefabs/VFX/UI/Fx_UI_shenzhi_juexing", node);
    }
    // Notes the counts of all astrolabes, not just the selected one, so that selecting one later
    // doesn't play the effect for a change that was drawn before.
    for (int64_t each : ids_) filled_[each] = countWorn(each);
  }

  void offerPlace() {
    if (!canExtendFurther()) return say("AstrolabeText50");
    // The table has no usable row for the next place.
    const auto next = nextExtension();
    if (!next) return;
    List<ItemCellData> cells;
    for (const Cost& cost : next->costs) cells.push_back(costCell(cost.item, cost.count, cost.held()));
    // The usual text comes first and the VIP part, if the place needs a level, is put before it.
    std::string needs = str(phrase("AstrolabeText86"), phrase("AstrolabeText89"));
    if (next->vipLevel) {
      // Green if the player's VIP level is high enough, otherwise red.
      const auto colour = PlayerInfo::me().vip >= next->vipLevel ? Markup::inGreen : Markup::inRed;
      needs = str(phrase("AstrolabeText85", colour(next->vipLevel)), phrase("AstrolabeText87"), needs);
    }
    // The dialog opens even if something is lacking; extend() checks the costs and the level after
    // the player agrees.
    CommonNotice::confirm(
        {.title = phrase("AstrolabeText23"),
         .content = needs,
         .items = cells,
         .buttons = noOrYes("AstrolabeText51", "AstrolabeText25", [next] { extend(*next); })});
  }

  // Read once when the panel is made; the rows of the list are indices into it.
  const List<int64_t> ids_ = allAstrolabes();
  KeptChoice kept_{
      *this, "List", [] { return List<int64_t>{selected()}; },
      [](const List<int64_t>& ids) { select(ids[0]); }};
  std::map<int64_t, int64_t> filled_;  // how many pieces each wore when it was drawn last
  // The place whose first tap waits for a second; 0 if none does.
  int64_t tapped_ = 0;
  Effect completed_, inUse_;
};

}  // namespace

SCREEN(AstrolabeManager::AstrolabeMainPanel, MainPanel)

}  // namespace layer
