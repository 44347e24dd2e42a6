/*
 * Lists the missed rewards that can be bought back, priced in the currency of the chosen tab.
 * Turning a tab stores the currency and redraws; the rows, the empty notice and the button for all
 * read that one value. If nothing is known on opening, the server is asked, and the changed event
 * redraws the rows. The buttons carry nothing out themselves: they open a further panel and pass
 * it the choice made here.
 */
#include "core/message.h"
#include "features/daily/RetrieveResourcesManager/RetrieveResourcesManagerPrivate.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace RetrieveResourcesManager;
using ScriptCallHost::phrase;

namespace {

// The missed rewards, with a tab for those sold for diamonds and one for those sold for coins.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Resource", hidden()},
        {"List", copies(
                     "Resource", [this] { return forSale(kind_); }, &Panel::draw)},
        {"Tips", label("AutoExport1343"), showsWhile([this] { return forSale(kind_).empty(); })},
        {"BottomTips", label("AutoExport1344")},
        {"Btn_OneKey", label("YJZHText009"), showsWhile(&Panel::mayGetAll), press(&Panel::getAll)},
    };
  }
  void awake() override {
    auto shows = [this](RetrievalCurrency kind) {
      return [=, this](bool on) {
        if (!on) return;
        kind_ = kind;
        redraw();
      };
    };
    tabs_.addTab({.name = phrase("AutoExport1345"), .turned = shows(diamonds), .node = "Gold"});
    tabs_.addTab({.name = phrase("AutoExport1346"), .turned = shows(coins), .node = "Coin"});
  }
  void enable() override {
    // Tabs count from 1 in the order awake adds them, so diamonds must stay the first one.
    tabs_.switchTo(kind_ == diamonds ? 1 : 2);
    if (allMissed().empty()) send(msg::U2GS_ResourseFindBackData{});
    markSeen();
    redrawsOn(changed);
    on(carriedOut, &Panel::getMore);
  }
  void disable() override { stopPlan(); }

  void draw(Node row, const msg::Retrievable& resource) {
    row.child("Name").setText(RetrieveResourcesManager::name(resource));
    row.child("Count").setText(countText("AutoExport1347", resource, kind_, phrase("）")));
    row.child("Cost").setInLineText(priceText(price(resource, kind_, 1), " x"));
    showItemCells(row.child("Awards"), rewards(resource, kind_), wayBack());
    row.child("Get").setText(phrase("AwardItem_Get"));
    // The id and currency are copied into the handler, so a later press does not depend on the
    // row's data or on the tab shown by then.
    row.child("Get").onPress(
        [wanted = OneRetrieval{resource.m_resID, kind_}] { RetrieveOnePanel.Open(wanted); });
  }

  bool mayGetAll() const {
    const auto& least =
        ScriptCallHost::GetGlobalSetupTextParam2(kind_ == diamonds ? "YJZH_zuanshi" : "YJZH_jinbi");
    // Either mark is enough. With a first row of {3, 80}, VIP 3 at level 10 passes, and so does
    // VIP 0 at level 80. Without a row there is no limit.
    return least.empty() || PlayerInfo::me().vip >= least[0][0] || PlayerInfo::me().level >= least[0][1];
  }
  void getAll() {
    if (isBusy()) return say("YJZHText010");
    RetrieveAllPanel.Open(kind_);
  }
  void getMore(const Value& missing) {
    if (!missing.whole() || forSale(kind_).empty()) return;
    const WayBack way = wayBack();
    ItemWayManager::show(missing.whole(), way);
  }

  TabStrip tabs_{*this, "Tabs", "List"};
  RetrievalCurrency kind_ = diamonds;
};

}  // namespace

SCREEN(RetrieveResourcesPanel, Panel)

}  // namespace layer
