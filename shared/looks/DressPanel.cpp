#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/restingButtons.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/looks/DressManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace DressManager;
using ScriptCallHost::phrase;

namespace {

// A tab for each of the four collections. It lists the items, raises the chosen one, and feeds the album.
class Panel final : public PanelScript, public VisitListener {
  using Item = DressCollection::Item;

  Controls controls() override {
    auto isWorn = [this] { return dresses().worn() == chosen_; };
    auto isMine = [this] { return dresses().find(chosen_).orEmpty().isActive; };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"List", copies(
                     "Item", [this] { return dresses().shown(); }, &Panel::drawItem)},
        {"Btn_Wear", press([=, this] { dresses().wear(chosen_, !isWorn()); }), showsWhile(isMine),
         restsOnceChanged(isWorn)},
        {"Btn_Wear/Text", says([=] { return phrase(isWorn() ? "Dress_TakeOff" : "Dress_Wear"); })},
        {"Album/Level",
         says([this] { return str(dresses().nextAlbum().level, "/", dresses().nextAlbum().most); })},
        {"Album/Exp",
         says([this] { return str(dresses().nextAlbum().exp, "/", dresses().nextAlbum().fullExp); }),
         showsWhile([this] { return !dresses().nextAlbum().isFull(); })},
        {"Album/Btn_Feed", press(&Panel::feed),
         showsWhile([this] { return !dresses().spareItems().empty(); }),
         redPoint([this] { return ServerValueManager::isNewDayFor(dresses().kind.mark); })},
        {"Album/Btn_Feed/Text", label("Dress_Feed")},
        {"Album/Food", costs([this] { return dresses().spareItems(); })},
        {"Attributes",
         Trait{
             .draw =
                 [this](Node node) {
                   showSections(node, {{.lines = Section::attributes(dresses().attributes(), "+")}});
                 }}},
        {"BattleValue", says([this] { return BattleValueManager::battleValue(dresses().attributes()); })},
    };
  }
  void awake() override {
    for (int64_t page = headPage; page <= trumpetPage; ++page)
      tabs_.addTab(
          {.name = phrase(str("Dress_Page", page)),
           .turned =
               [this, page](bool on) {
                 if (!on) return markSeen();
                 page_ = page;
                 choose(dresses().worn());
               },
           .functionId = collection(page).kind.gate.functionId,
           .redPoint = [page] { return collection(page).hasRedPoint(); }});
    star_.turnOn(true);
  }
  void enable() override { redrawsOn(DressCollection::event); }
  void gone() override { markSeen(); }
  void markSeen() {  // the red dot for items that can feed the album stays away for the rest of the day
    if (!dresses().spareItems().empty()) ServerValueManager::markToday(dresses().kind.mark);
  }

  DressCollection& dresses() const { return collection(page_); }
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
    cell.onPress(whileHere([this, id = item.id] { choose(id); }));
  }
  RaisePage::Gain gain(const Item& item) const {
    Item after = item;  // the first step unlocks it, each later one adds a star
    if (item.isActive) ++after.star;
    after.isActive = true;
    return {dresses().attributes(item), dresses().attributes(after)};
  }
  void feed() {
    markSeen();
    if (!dresses().overflows()) return dresses().feed();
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

  int64_t page_ = headPage, chosen_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  KeptChoice kept_{*this, "List", chosen_, [this](int64_t id) { choose(id); }};
  RaisePage star_{
      *this,
      "StarPage",
      {.button = "Dress_Raise",
       .next = [this] { return dresses().nextRaise(dresses().find(chosen_).orEmpty()); },
       .ask = [this] { dresses().raise(chosen_); },
       .brings = [this] { return gain(dresses().find(chosen_).orEmpty()); },
       .lacks = "道具不足"}};

 public:
  void Show(const Visit& visit) {
    comesBackTo(visit.back);
    tabs_.switchTo(visit.page);
    if (visit.id) choose(visit.id);
  }
};

}  // namespace

SCREEN(DressPanel, Panel)

}  // namespace layer
