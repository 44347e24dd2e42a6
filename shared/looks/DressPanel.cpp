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

// The four collections: what is in each, the star of the one that is chosen, and the album.
class Panel final : public PanelScript, public VisitListener {
  using Item = DressCollection::Item;

  Controls controls() override {
    auto isWorn = [this] { return all().worn() == chosen_; };
    auto isMine = [this] { return all().find(chosen_).orEmpty().isActive; };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"List", copies(
                     "Item", [this] { return all().shown(); }, &Panel::drawItem)},
        {"Btn_Wear", press([=, this] { all().wear(chosen_, !isWorn()); }), showsWhile(isMine),
         restsOnceChanged(isWorn)},
        {"Btn_Wear/Text", says([=] { return phrase(isWorn() ? "Dress_TakeOff" : "Dress_Wear"); })},
        {"Album/Level", says([this] { return str(all().album().level, "/", all().album().most); })},
        {"Album/Exp", says([this] { return str(all().album().exp, "/", all().album().fullExp); }),
         showsWhile([this] { return !all().album().isFull(); })},
        {"Album/Btn_Feed", press(&Panel::feed), showsWhile([this] { return !all().spare().empty(); }),
         redPoint([this] { return ServerValueManager::isNewDayFor(all().kind.mark); })},
        {"Album/Btn_Feed/Text", label("Dress_Feed")},
        {"Album/Food", costs([this] { return all().spare(); })},
        {"Attributes",
         Trait{
             .draw =
                 [this](Node node) {
                   showSections(node, {{.lines = Section::attributes(all().attributes(), "+")}});
                 }}},
        {"BattleValue", says([this] { return BattleValueManager::battleValue(all().attributes()); })},
    };
  }
  void awake() override {
    for (int64_t page = headPage; page <= trumpetPage; ++page)
      tabs_.addTab(
          {.name = phrase(str("Dress_Page", page)),
           .func =
               [this, page](bool on) {
                 if (!on) return seen();
                 page_ = page;
                 choose(all().worn());
               },
           .functionId = collection(page).kind.gate.functionId,
           .redPoint = [page] { return collection(page).redPoint(); }});
    star_.turn(true);
  }
  void enable() override { redrawsOn(DressCollection::event); }
  void gone() override { seen(); }
  void seen() {  // what may feed the album: no news for the rest of the day
    if (!all().spare().empty()) ServerValueManager::markToday(all().kind.mark);
  }

  DressCollection& all() const { return collection(page_); }
  void choose(int64_t id) {
    const auto shown = all().shown();
    chosen_ = all().find(id) ? id : shown.empty() ? 0 : shown[0].id;
    redraw();
  }
  void drawItem(Node cell, const Item& item) {
    const auto& row = all().kind.base.Get(item.id).orEmpty();
    DressManager::drawItem(cell.child("Icon"), page_, row);
    cell.child("Name").setText(
        row.ItemId.empty() ? str(item.id) : ScriptCallHost::GetItemName(row.ItemId[0]));
    cell.child("Stars").setText(item.star);
    cell.child("Grey").setActive(!item.isActive);
    cell.child("Worn").setActive(item.id == all().worn());
    cell.child("Chosen").setActive(item.id == chosen_);
    cell.setRedPoint(all().next(item).can());
    cell.onPress(whileHere([this, id = item.id] { choose(id); }));
  }
  RaisePage::Gain gain(const Item& item) const {
    Item after = item;  // it is unlocked first, then it gains stars
    if (item.isActive) ++after.star;
    after.isActive = true;
    return {all().attributes(item), all().attributes(after)};
  }
  void feed() {
    seen();
    if (!all().overflows()) return all().feed();
    CommonNotice::confirmOnceADay(
        str("DressOverflow", page_),
        {.m_title = phrase("提醒"),
         .m_content = phrase("本次分解经验将溢出，是否继续？"),
         .m_toggleText = phrase("不再提示"),
         .m_btns = {{phrase("取消")}, {phrase("继续")}}},
        unlessChanged(
            [page = page_] { return collection(page).spare(); },
            [page = page_] { collection(page).feed(); }));
  }

  int64_t page_ = headPage, chosen_ = 0;
  TabStrip tabs_{*this, "Tabs"};
  KeptChoice kept_{*this, "List", chosen_, [this](int64_t id) { choose(id); }};
  RaisePage star_{
      *this,
      "StarPage",
      {.button = "Dress_Raise",
       .next = [this] { return all().next(all().find(chosen_).orEmpty()); },
       .ask = [this] { all().raise(chosen_); },
       .brings = [this] { return gain(all().find(chosen_).orEmpty()); },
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
