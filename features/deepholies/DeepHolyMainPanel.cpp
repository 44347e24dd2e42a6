/*
 * Runs the main screen with its holies, the five places of the chosen one, and the pages Bag,
 * Absorb and Cast. The selection lives in visit(): handlers change its holy, place or page and
 * then call follow(), which passes it on to the model, the tabs and the pages. A change of tab
 * comes back through turnTo, which stores the page and turns it on or off. Places above
 * growingPlaces belong to the Bag page alone, so the code that changes the place or the page also
 * adjusts the other. completeVisit has to run before the first follow().
 */
#include "core/lookUp.h"
#include "features/deepholies/AbsorbPage.h"
#include "features/deepholies/CastPage.h"
#include "features/deepholies/stages.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/ModelView.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace DeepHolyManager;
using ScriptCallHost::phrase;

namespace {

constexpr std::string_view buttonImage = "Atlas00/H00_btn_da03";
const Screen<> backdrop{.path = {}, .name = "DeepHolyMainBGPanel", .chain = DeepHolyMainPanel.chain};

struct Flight {
  ItemCellData item = {};
  Node from = {}, to = {};
};
const Screen<Flight> flyPanel{.path = "ui/PlayerEquip/BagFlyPanel", .chain = 2000, .layer = 2};

// In front of the main screen: there the picture of a piece flies from its place to the page.
class FlyPanel final : public PanelScript {
  Controls controls() override { return {}; }

 public:
  void Show(const Flight& flight) {
    constexpr double seconds = 0.3;
    constexpr std::string_view tag = "BagFlyPanel_Land";
    // Removes the picture of an earlier flight, which may still be there if the panel is opened
    // again while it shows.
    clearCells(root());
    const Node flying = ItemDisplay::showItem(root(), flight.item).cell;
    // The flight of 0 seconds puts the picture at its start; the next one moves it to its goal.
    ScriptCallHost::FlyTo(flying, flight.from, 0);
    ScriptCallHost::FlyTo(flying, flight.to, seconds);
    // The close that an earlier flight has planned is cancelled first. Otherwise a flight begun
    // 0.2 seconds after another would be cut off 0.1 seconds later.
    cancel(tag);
    after(seconds, &FlyPanel::Close, tag);
  }
};

Holy holy() { return holyOf(visit().holy); }
// The default is read from the visit at each call, so spot() follows the place that is chosen at
// that moment.
WornPlace spot(int64_t place = visit().place) { return spotAt(visit().holy, place); }
const DeepHolyBaseRow& row(int64_t id) { return DeepHolyBaseData.Get(id).orEmpty(); }

bool isRedOnPage(const WornPlace& spot, int64_t page) {  // the place has a red dot because of that page
  // Cast has no case of its own: it is the default, and it covers two dots, as the dan is raised
  // on that page too.
  switch (page) {
    case Bag: return hasRedDot(spot, Dot::EquipOn);
    case Absorb: return hasRedDot(spot, Dot::Advance);
    default: return hasRedDot(spot, Dot::Cast) || hasRedDot(spot, Dot::Dan);
  }
}
int64_t firstPlace(int64_t page) {
  // A place with a red dot for this page comes first, then the first known place, and 1 if none is
  // known. Without a dot, a page other than Bag doesn't get a place above growingPlaces but 1.
  for (int64_t place = 1; place <= places; ++place)
    if (isRedOnPage(spot(place), page)) return place;
  const auto& known = holy().places;
  const int64_t first = known.empty() ? 1 : known.begin()->first;
  return first > growingPlaces && page != Bag ? 1 : first;
}

// Fills in what the visit leaves open: the first holy and the first place with a red dot.
void completeVisit(DeepHolyVisit& at) {
  // A holy of 0 means that none is chosen. The first with a red dot is taken, else the first in
  // the list, and 1 if the list is empty.
  if (!at.holy) {
    const auto all = allHolies();
    const auto first = lookUpIf(all, [](int64_t id) { return hasRedDot(holyOf(id)); });
    at.holy = first ? *first : all.empty() ? 1 : all[0];
  }
  if (at.place < 1 || at.place > places) {
    // The loop counts at.place up and asks spot(), which reads visit(). It works only because `at`
    // is the visit itself, so a copy must not be passed. Without any red dot it ends one past the
    // last place and goes back to 1.
    at.place = 1;
    while (at.place <= places && !hasRedDot(spot())) ++at.place;
    if (at.place > places) at.place = 1;
  }
  // Such a place can't be shown on the other pages, so it overrides the page that the visit asked
  // for.
  if (at.place > growingPlaces) at.page = Bag;
}

void wear(const DeepHolyPiece& piece, int64_t holy) {
  send(msg::U2GS_DeepHolyEquipOp{
      .m_holy_id = holy, .m_pos = piece.m_pos, .m_op = EquipOn, .m_item_uid = piece.m_uid});
}
// A piece that fits every holy goes to the one that shows.
void wearStored(const DeepHolyPiece& piece) {
  const Holy target = holyOf(piece.m_holy_id ? piece.m_holy_id : visit().holy);
  if (!target.isUnlocked) return say("DeepHoly_Text8");
  if (piece.m_rank > target.m_rank) return say("DeepHoly_Text21");
  // Keeps the holy that was worked out above, so that the answer to the question still applies to
  // it if the player has chosen another meanwhile.
  auto go = [piece, id = target.m_holy_id] { wear(piece, id); };
  const WornPlace rival = spotAt(target.m_holy_id, piece.m_pos);
  // The question comes only when a growing place would lose a piece of a higher rank: rank 3 in
  // place of rank 4 asks, an equal rank doesn't. Places above growingPlaces are exchanged without
  // it.
  if (!rival.piece || piece.m_pos > growingPlaces || rival.piece->m_rank <= piece.m_rank) return go();
  CommonNotice::confirm(
      {.title = phrase("AutoExport270"),
       .content = phrase("DeepHoly_Text22"),
       .buttons = noOrYes("CANCEL", "SURE", [go] { go(); })});
}

// The holies, the places of the chosen one, and pages for stored pieces, for absorbing and for casting.
class MainPanel final : public PanelScript {
  Controls controls() override {
    auto isOpen = [] { return holy().isUnlocked; };
    return {
        {"Title", label("DeepHoly_Text1")},
        {"Btn_Quit", quits([] { visit.quit(); })},
        {"Btn_Help", press([] { CommonNotice::showHelp("DeepHoly_Text44"); })},
        {"HoliesTitle", label("DeepHoly_Text42")},
        {"Holies", copies("Holy", allHolies, &MainPanel::drawHoly)},
        {"Name", says([] { return rankAndGrade(holy()); })},
        {"Btn_Attributes/Text", label("DragonFire_AllAttributes")},
        {"Btn_Attributes", press(openAttributes)},
        {"Places", copies(
                       "Place", [] { return List<int64_t>{1, 2, 3, 4, 5}; }, &MainPanel::drawPlace)},
        {"Grid", rows(&MainPanel::cellCount, &MainPanel::drawCell),
         showsWhile([] { return visit().page == Bag; })},
        {"Locked", showsWhile(std::not_fn(isOpen))},
        {"Locked/Needs", says([] { return phrase("DeepHoly_Text13", row(visit().holy).UnlockRand); })},
        {"Locked/Score", says([] {
           const auto& colour = canUnlock(holy()) ? Markup::inGreen : Markup::inRed;
           return colour(phrase("DeepHoly_Text14", totalScore()));
         })},
        {"Locked/Btn_Unlock/Text", label("DeepHoly_Text17")},
        {"Locked/Btn_Unlock", press([] { send(msg::U2GS_DeepHolyUnlock{visit().holy}); }),
         showsWhile([] { return canUnlock(holy()); }), redPoint(true)},
        {"Open", showsWhile(isOpen)},
        {"Open/ScoreTitle", label("DeepHoly_Text15")},
        {"Open/Score", says([] { return ScriptCallHost::GetNumberString(holy().m_score); })},
        {"Open/Btn_Up/Text", says(&MainPanel::stepText)},
        {"Open/Btn_Up", press([] { openNextStage(visit().holy); }),
         redPoint([] { return nextStage(holy()).can(); })},
    };
  }

  void awake() override {
    // The Bag tab gets no red dot of its own. Those of the other two tell about the place that is
    // chosen now.
    for (const auto& [page, key] :
         {std::pair(Bag, "DeepHoly_Text5"), {Absorb, "DeepHoly_Text6"}, {Cast, "DeepHoly_Text7"}})
      pages_.addTab(
          {.name = phrase(key),
           .turned = [this, page = page](bool on) { turnTo(page, on); },
           .redPoint = [page = page] { return page != Bag && isRedOnPage(spot(), page); }});
  }
  void enable() override {
    keep(opened(backdrop));
    on(changed, &MainPanel::follow);
    on(foodChanged, &MainPanel::follow);
    on("DeepHolyMainPanel_RefreshRedPointFunc", &MainPanel::follow);
    // The visit may lack a holy or a place, and follow() needs both, so it is completed first.
    completeVisit(visit());
    follow();
    glow_.play("Prefabs/VFX/UI/Fx_UI_zhuangbeijinghua", child("Glow"));
    // The callback is taken out of the visit before it is called, so it runs once and not again
    // when the screen next comes on.
    if (const auto opened = std::exchange(visit().opened, {})) opened(visit().holy);
  }
  void disable() override {
    glow_.end();
    // The flight has a screen of its own, which would otherwise stay after this one has gone.
    flyPanel.Close();
  }

  void lookAgain() override { cast_.markSeenSoon(); }

  // Shows the holy, the place and the page that the visit has now.
  void follow() {
    model_.show(row(visit().holy).model);
    // When the tab isn't the one of the visit, switching it leads to turnTo, which chooses the
    // place and redraws. The rest of this method would only repeat that.
    if (pages_.currentTab() != visit().page) return pages_.switchTo(visit().page);
    choosePlace();
    redraw();
  }
  // Both pages are told, also the hidden ones: the one for absorbing drops a choice made for
  // another place, and the one for casting ends its effect.
  void choosePlace() {
    absorb_.choose(visit().holy, visit().place);
    cast_.choose(visit().holy, visit().place);
  }
  void turnTo(int64_t page, bool on) {
    // The visit and the spot of the pages are set before a page is turned on, so that it doesn't
    // start with the former place.
    if (on) {
      visit().page = page;
      // Coming from Bag, the place can be one that these pages don't handle, so another is picked.
      if (page != Bag && visit().place > growingPlaces) {
        visit().place = firstPlace(page);
        // choose() leaves the locks alone while the casting page is hidden, as it still is here,
        // so those of the former place are cleared directly.
        if (page == Cast) cast_.unlockAll();
      }
      choosePlace();
    }
    if (on && page == Bag) child("Grid").scrollTo(0);
    if (page == Absorb) absorb_.turnOn(on);
    if (page == Cast) cast_.turnOn(on);
    if (on) redraw();
  }

  static std::string stepText() {
    // The first text needs both: nothing lacking, and a next stage that isn't a grade. A step that
    // still lacks something shows the second one.
    const Stage stage = stageOf(holy());
    return phrase(!stage.lack && stage.next != Stage::grade ? "DeepHoly_Text51" : "DeepHoly_Text16");
  }

  void drawHoly(Node node, int64_t id) {
    const Holy shown = holyOf(id);
    node.child("Name").setText(holyName(id));
    node.child("Head").setTexture("Textures/png/itemicon/" + row(id).HeadPic);
    node.child("Head").setGrey(!shown.isUnlocked);
    node.child("Lock").setActive(!shown.isUnlocked);
    node.child("Chosen").setActive(id == visit().holy);
    node.child("Chosen").setSprite("Atlas92/" + row(id).Select);
    node.setRedPoint(hasRedDot(shown));
    // The new place is picked for the present page. If a red dot leads to one above growingPlaces,
    // the page gives way and becomes Bag. follow() comes last, once the three values agree.
    node.child("Btn").onPress(whileHere([=, this] {
      if (id == visit().holy) return;
      visit().holy = id;
      visit().place = firstPlace(visit().page);
      if (visit().place > growingPlaces) visit().page = Bag;
      follow();
    }));
  }

  void drawPlace(Node cell, int64_t place) {
    const WornPlace at = spot(place);
    const Node icon = cell.child("Icon");
    // Cleared first, because an empty place draws nothing over the former piece.
    clearCells(icon);
    if (at.piece) ItemDisplay::showItem(icon, cellOf(*at.piece));
    cell.child("Chosen").setActive(place == visit().place);
    cell.setRedPoint(hasRedDot(at));
    cell.onPress(whileHere([=, this] { choose(place, cell); }));
  }
  void choose(int64_t place, Node cell) {
    if (place > growingPlaces && visit().page != Bag) return say("DeepHoly_Text70");
    // True for a second tap on the chosen place. On the pages other than Bag, the first tap only
    // chooses the place and the second opens the tips.
    const bool again = std::exchange(visit().place, place) == place;
    const WornPlace at = spot();
    // A locked holy gives just the message, so nothing can be put into its places. An empty place
    // is filled, or the player is shown where to get a piece.
    if (!holy().isUnlocked) say("DeepHoly_Text8");
    else if (!at.place.m_item_uid) fill(at);
    else if (at.piece && (again || visit().page == Bag)) showWorn(*at.piece);
    follow();
    // The picture flies only when the place has changed and the page isn't Bag. On the Absorb page
    // it lands on the first child, as AbsorbPage::pieces() lists the worn piece first.
    if (!again && at.piece && visit().page != Bag)
      flyPanel.Open(
          {cellOf(*at.piece), cell,
           visit().page == Absorb ? child("FadePage/Fade/Pieces").children().at(0)
                                  : child("CastPage/Piece/Icon")});
  }
  static void fill(const WornPlace& at) {
    // A best piece without a uid means that the store has none to wear. Otherwise it is put on at
    // once, without a question.
    if (const DeepHolyPiece best = bestFor(at); best.m_uid) return wear(best, at.holy);
    const auto& sources = ScriptCallHost::GetGlobalSetupTextParam2("Shenhai_Obtain");
    // Holies and places count from 1 but the table from 0: holy 2 and place 3 read sources[1][2].
    // The holy is checked first, since the second check already reads its row.
    if (at.holy > sources.size() || at.place.m_pos > sources[at.holy - 1].size())
      return say("GainWayPanel_NoPiece");
    ItemWayManager::show(sources[at.holy - 1][at.place.m_pos - 1], visit.way);
  }
  void showWorn(const DeepHolyPiece& piece) {
    TipsButton first{
        .name = phrase("DeepHoly_Text4"),
        .press = whileHere([this] { pages_.switchTo(Absorb); }),
        .image = std::string(buttonImage)};
    // A piece above growingPlaces has nothing to do on the Absorb page, so its first button takes
    // it off instead. The holy and the place are kept from when the tips opened, so a later choice
    // doesn't redirect the request.
    if (piece.m_pos > growingPlaces)
      first = {
          .name = phrase("goods_unload"),
          .press =
              [holy = visit().holy, place = piece.m_pos] {
                send(msg::U2GS_DeepHolyEquipOp{
                    .m_holy_id = holy, .m_pos = place, .m_op = TakeOff, .m_item_uid = 0});
              },
          .image = std::string(buttonImage)};
    showTips(piece, {first, chatButton(piece.m_uid, piece.m_cfg_id, chatLink(piece.m_uid), visit.way)});
  }

  int64_t cellCount() {
    // Taken anew with each count, as drawCell indexes this list. The grid shows at least
    // storeSize() cells, so a store of 100 with 7 pieces gives 7 filled and 93 empty ones.
    stored_ = stored();
    return std::max(storeSize(), stored_.size());
  }
  void drawCell(Node cell, int64_t index) {
    const Node icon = cell.child("Icon");
    clearCells(icon);
    if (index >= stored_.size()) return;
    const DeepHolyPiece& piece = stored_[index];
    // The handler holds a copy of the piece, because stored_ is replaced at the next count while
    // the tips or their buttons may still be in use.
    ItemDisplay::showItem(icon, storedCell(piece)).frame.onPress([piece] {
      List<TipsButton> buttons{
          {.name = phrase("Talisman_text23"),
           .press = [piece] { wearStored(piece); },
           .image = std::string(buttonImage)},
          chatButton(piece.m_uid, piece.m_cfg_id, chatLink(piece.m_uid), visit.way)};
      addMarketButton(buttons, piece.m_uid, piece.m_cfg_id, piece.m_bind == 1, visit.way);
      showTips(piece, buttons);
    });
  }

  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  TabStrip pages_{*this, "Pages"};
  AbsorbPage absorb_{*this, "FadePage"};
  CastPage cast_{*this, "CastPage"};
  ModelView model_{*this, "Model", ModelPurpose::DeepHoly_Main};
  Effect glow_;
  List<DeepHolyPiece> stored_;
};

}  // namespace

SCREEN(DeepHolyMainPanel, MainPanel)
SCREEN(flyPanel, FlyPanel)

}  // namespace layer
