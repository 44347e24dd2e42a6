/*
 * Shows the dress collections as a frame with tabs, a list screen for the chosen page and an album
 * screen opened from that list. Panel takes the visit, stores its item id and switches the tab,
 * which opens the list with an ItemShown; the list passes its page on to the album. The same two
 * classes serve the four collections, and page_ tells them which one to read. They don't change a
 * collection themselves: they call raise, wear and feed on it and redraw on
 * DressCollection::event.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "screens/tabs.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/looks/DressManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace DressManager;
using ScriptCallHost::phrase;

namespace {

struct ItemShown {
  int64_t page = headPage, id = 0;  // id 0: the one that is worn
};
// Each collection has two screens of its own. One is a tab of DressPanel; it opens the other.
struct CollectionScreens {
  Screen<ItemShown> items;
  Screen<int64_t> album;  // takes the page
};
// The chains count on from DressPanel.chain, which is 100: 101 for the list and 102 for the album
// opened from it.
CollectionScreens screensOf(std::string_view items, std::string_view album) {
  return {
      {.path = items, .chain = DressPanel.chain + 1, .layer = 1},
      {.path = album, .chain = DressPanel.chain + 2, .layer = 1}};
}
// Indexed by page - headPage, so the order must be that of DressPage: heads, frames, bubbles,
// trumpets. The tabs of Panel and the album button both count on this.
const CollectionScreens collectionScreens[] = {
    screensOf("ui/DressPanel/DressHeadPanel", "ui/DressPanel/DressHeadResolvePanel"),
    screensOf("ui/DressPanel/DressHeadFramePanel", "ui/DressPanel/DressHeadFrameResolvePanel"),
    screensOf("ui/DressPanel/DressBubblePanel", "ui/DressPanel/DressBubbleResolvePanel"),
    screensOf("ui/DressPanel/DressTrumpetBubblePanel", "ui/DressPanel/DressTrumpetBubbleResolvePanel")};

// Feeds what is left over to the album of a collection, whose level raises the attributes of all its items.
class AlbumPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&AlbumPanel::Back)},
        {"Level", says([this] { return str(dresses().nextAlbum().level, "/", dresses().nextAlbum().most); })},
        {"Exp", says([this] { return str(dresses().nextAlbum().exp, "/", dresses().nextAlbum().fullExp); }),
         showsWhile([this] { return !dresses().nextAlbum().isFull(); })},
        {"Btn_Feed", press(&AlbumPanel::feed),
         showsWhile([this] { return !dresses().spareItems().empty(); })},
        {"Btn_Feed/Text", label("Dress_Feed")},
        {"Food", costs([this] { return dresses().spareItems(); })},
    };
  }
  void enable() override { redrawsOn(DressCollection::event); }
  // The red dot for items that can feed the album stays away for the rest of the day.
  void gone() override {
    // Marks the day only if there was something to feed when the panel went, so items that turn up
    // later the same day still get their dot.
    if (!dresses().spareItems().empty()) ServerValueManager::markToday(dresses().kind.mark);
  }

  DressCollection& dresses() const { return collection(page_); }
  void feed() {
    if (!dresses().overflows()) return dresses().feed();
    // The key ends in the page, so the choice not to be asked again is kept apart for each
    // collection. The two functions hold the page by value instead of this panel, so they still
    // mean the same collection if the panel has moved on before the answer.
    CommonNotice::confirmOnceADay(
        str("DressOverflow", page_),
        {.title = phrase("提醒"),
         .content = phrase("本次分解经验将溢出，是否继续？"),
         .toggleText = phrase("不再提示"),
         .buttons = {{phrase("取消")}, {phrase("继续")}}},
        unlessChanged(
            [page = page_] { return collection(page).spareItems(); },
            [page = page_] { collection(page).feed(); }));
  }

  int64_t page_ = headPage;

 public:
  void Show(int64_t page) { page_ = page; }
};

// Lists the items of a collection, and raises the chosen one.
class ItemsPanel final : public PanelScript {
  using Item = DressCollection::Item;

  Controls controls() override {
    // Both read chosen_ when they are called, not now. The controls take copies of them, as they
    // run after controls() has returned.
    auto isWorn = [this] { return dresses().worn() == chosen_; };
    auto isMine = [this] { return dresses().find(chosen_).orEmpty().isActive; };
    return {
        {"List", copies(
                     "Item", [this] { return dresses().shown(); }, &ItemsPanel::drawItem)},
        {"Btn_Wear", press([=, this] { dresses().wear(chosen_, !isWorn()); }), showsWhile(isMine),
         restsOnceChanged(isWorn)},
        {"Btn_Wear/Text", says([=] { return phrase(isWorn() ? "Dress_TakeOff" : "Dress_Wear"); })},
        {"Btn_Album", press([this] { collectionScreens[page_ - headPage].album.Open(page_); }),
         redPoint([this] {
           return !dresses().spareItems().empty() && ServerValueManager::isNewDayFor(dresses().kind.mark);
         })},
        {"Btn_Album/Text", label("Dress_Album")},
        {"Attributes",
         Trait{
             .draw =
                 [this](Node node) {
                   showSections(node, {{.lines = Section::attributes(dresses().attributes(), "+")}});
                 }}},
        {"BattleValue", says([this] { return BattleValueManager::battleValue(dresses().attributes()); })},
    };
  }
  void awake() override { star_.turnOn(true); }
  void enable() override { redrawsOn(DressCollection::event); }

  DressCollection& dresses() const { return collection(page_); }
  // Falls back when the id isn't in the collection: if nothing is worn and the id is 0, the first
  // item shown is chosen, and with an empty list chosen_ becomes 0. Code that looks the item up
  // therefore uses orEmpty().
  void choose(int64_t id) {
    const auto shown = dresses().shown();
    chosen_ = dresses().find(id) ? id : shown.empty() ? 0 : shown[0].id;
    redraw();
  }
  void drawItem(Node cell, const Item& item) {
    const auto& row = dresses().kind.base.Get(item.id).orEmpty();
    DressManager::drawItem(cell.child("Icon"), page_, row);
    cell.child("Name").setText(
        row.ItemId.empty() ? str(item.id) : ScriptCallHost::GetItemName(row.ItemId[0]));
    cell.child("Stars").setText(item.star);
    cell.child("Grey").setActive(!item.isActive);
    cell.child("Worn").setActive(item.id == dresses().worn());
    cell.child("Chosen").setActive(item.id == chosen_);
    cell.setRedPoint(dresses().nextRaise(item).can());
    // Takes the id by value, since the item may have moved or gone by the time of the press.
    cell.onPress(whileHere([this, id = item.id] { choose(id); }));
  }
  // Compares the attributes of the item now and after one step, which is made on a copy. An
  // unlocked item with 2 stars is compared with 3 stars; a locked one with itself unlocked, its
  // stars unchanged.
  RaisePage::Gain gain(const Item& item) const {
    Item after = item;  // the first step unlocks it, each later one adds a star
    if (item.isActive) ++after.star;
    after.isActive = true;
    return {dresses().attributes(item), dresses().attributes(after)};
  }

  int64_t page_ = headPage, chosen_ = 0;
  KeptChoice kept_{*this, "List", chosen_, [this](int64_t id) { choose(id); }};
  GrowthLight light_{*this, "BattleValue"};
  RaisePage star_{
      *this,
      "StarPage",
      {.button = "Dress_Raise",
       .next = [this] { return dresses().nextRaise(dresses().find(chosen_).orEmpty()); },
       .ask = [this] { dresses().raise(chosen_); },
       .brings = [this] { return gain(dresses().find(chosen_).orEmpty()); },
       .lacks = "道具不足"}};

 public:
  void Show(const ItemShown& item) {
    page_ = item.page;
    choose(item.id ? item.id : dresses().worn());
  }
};

const PanelClass classes[] = {
    PanelClass::of<ItemsPanel>(collectionScreens[0].items),
    PanelClass::of<AlbumPanel>(collectionScreens[0].album),
    PanelClass::of<ItemsPanel>(collectionScreens[1].items),
    PanelClass::of<AlbumPanel>(collectionScreens[1].album),
    PanelClass::of<ItemsPanel>(collectionScreens[2].items),
    PanelClass::of<AlbumPanel>(collectionScreens[2].album),
    PanelClass::of<ItemsPanel>(collectionScreens[3].items),
    PanelClass::of<AlbumPanel>(collectionScreens[3].album)};

// The frame around the four collections.
class Panel final : public PanelScript, public VisitListener {
  Controls controls() override { return {{"Btn_Quit", press(&Panel::Back)}}; }
  void awake() override {
    // The id of a visit is handed over once: std::exchange leaves 0, so a tab turned to later
    // shows what is worn there instead of looking for an id of another collection.
    for (int64_t page = headPage; page <= trumpetPage; ++page)
      tabs_.addTab(
          {.name = phrase(str("Dress_Page", page)),
           .turned = tabs::opensOrHides(
               collectionScreens[page - headPage].items, DressPanel.name,
               [this, page] { return ItemShown{page, std::exchange(id_, 0)}; }),
           .shows = [page] { return collection(page).isOpen(); },
           .redPoint = [page] { return collection(page).hasRedPoint(); }});
  }
  void enable() override { redrawsOn(DressCollection::event); }
  void gone() override {
    for (const auto& screens : collectionScreens) screens.items.Close();
  }

  int64_t id_ = 0;  // the item to show next
  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const Visit& visit) {
    comesBackTo(visit.back);
    // Must come before switchTo(), as the tab takes id_ when it opens; set afterwards, the id
    // would wait for the next tab that is turned.
    id_ = visit.id;
    tabs_.switchTo(visit.page);
  }
};

}  // namespace

SCREEN(DressPanel, Panel)

}  // namespace layer
