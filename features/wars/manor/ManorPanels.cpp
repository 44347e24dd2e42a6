/*
 * Fills the five screens of the manor war from what ManorManager holds. The main screen lists the
 * manors and leads to the others; pressing a manor asks for its bids, and the server's answer
 * opens the bids screen, from which the player attacks. Spoils, draw and report share a base with
 * a title, a text and a way back, and the first two add a button to it. The controls take
 * functions, not values, so that what they show is read anew from the manager.
 */
#include "features/arenas/WinnableItemsPanel.h"
#include "features/shops/Shops.h"
#include "features/wars/manor/ManorManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"

namespace layer {

using namespace ManorManager;
using ScriptCallHost::phrase;

namespace {

// Who holds which manor, and the ways into the war and to what it brings.
class MainPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Text_Title", label("ManorPanel_Title")},
        {"Text_Hours", live(says(nextWar))},
        {"Text_Level", showsWhile([] { return ownLevel() > 0; }),
         says([] { return phrase("ManorPanel_Level", ownLevel()); })},
        {"Manors", rows([] { return war().m_manors.size(); }, &MainPanel::draw)},
        {"Btn_Enter", label("ManorPanel_Enter"), enabledWhile([] { return war().m_is_open; }), press(defend)},
        {"Btn_Spoils", label("ManorPanel_Spoils"), redPoint(spoilsWait), press([] { openSpoilsPanel(); })},
        {"Btn_Shop", label("ManorPanel_Shop"), redPoint(shopIsNew), press([this] { openShop(wayBack()); })},
        {"Btn_Draw", label("ManorPanel_Draw"), press([] { openDraw({}); })},
        {"Btn_Report", label("ManorPanel_Report"), press([] { ManorReportPanel.Open(); })},
    };
  }
  void enable() override { redrawsOn(changed); }

  static void draw(Node row, int64_t index) {
    const auto& manor = war().m_manors[index];
    // The number shown is the place in the list, counted from 1, and not the manor's id.
    row.child("Name").setText(phrase("ManorPanel_Manor", index + 1));
    row.child("Guild").setText(
        manor.m_guildName.empty() ? phrase("ManorPanel_Nobody") : Markup::safe(manor.m_guildName));
    // The id is copied into the handler, since a new answer may replace the list, and `manor` with
    // it, before the press.
    row.onPress([id = manor.m_manorWarID] { askForBids(id); });
  }
};

// Who bids for the right to attack a manor.
class BidsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BidsPanel::Close)},
        {"Text_Title", label("ManorChanllgePanel_Title")},
        {"Text_Nobody", label("ManorChanllgePanel_Nobody"),
         showsWhile([this] { return bids_.m_bids.empty(); })},
        {"Bids", rows([this] { return bids_.m_bids.size(); }, &BidsPanel::draw)},
        {"Btn_Attack", label("ManorChanllgePanel_Attack"), showsWhile([] { return war().m_is_open; }),
         press([this] { attack(bids_.m_manorWarID); })},
    };
  }
  void draw(Node row, int64_t index) {
    row.child("Guild").setText(Markup::safe(bids_.m_bids[index].m_guildName));
    row.child("Price").setText(bids_.m_bids[index].m_price);
  }

  msg::GS2U_GetManorWarBidInfoRet bids_;

 public:
  // Keeps a copy, because the controls read the bids long after this call, when the reply may be
  // gone. The attack goes to the manor that is named in this copy.
  void Show(const msg::GS2U_GetManorWarBidInfoRet& bids) { bids_ = bids; }
};

// The screens of the spoils, the draw and the report show little, as the server tells little of them.
class BesidePanel : public PanelScript {
 protected:
  // The title is only a view, so it must outlive the panel, as the literals below do. The text is
  // a plain function pointer: a lambda given for it can't capture anything and has to read the
  // manager's state itself.
  BesidePanel(std::string_view title, std::string (*text)()) : title_(title), text_(text) {}

  Controls controls() override {
    return {
        {"Btn_Quit", press(&BesidePanel::Back)},
        {"Text_Title", label(title_)},
        {"Text_Content", says(text_)}};
  }

 private:
  const std::string_view title_;
  std::string (*const text_)();
};
class SpoilsPanel final : public BesidePanel {
  Controls controls() override {
    // The controls of the base come first, so that quit button, title and text remain, and the
    // panel's own button is added to them.
    Controls all = BesidePanel::controls();
    all.push_back(
        {"Btn_Shop", label("SpoilsPanel_Shop"), showsWhile([] { return spoilsShop() > 0; }),
         press([this] { ShopManager::openShopFrom(spoilsShop(), wayBack()); })});
    return all;
  }

 public:
  SpoilsPanel()
      : BesidePanel("ManorPanel_Spoils", [] {
          return phrase(spoilsShop() ? "SpoilsPanel_Text" : "SpoilsPanel_None");
        }) {}
};
class DrawPanel final : public BesidePanel {
  Controls controls() override {
    // Returns a copy of the items as they are at the time of the call, so each use sees the latest
    // news. Until the server has sent a draw the list is empty and the button stays hidden.
    auto items = [] { return ManorManager::draws().m_drawCfg.m_items; };
    Controls all = BesidePanel::controls();
    all.push_back(
        {"Btn_Preview", label("havoc_Preview"),
         showsWhile([=] { return items().size() > 1; }),  // a single one isn't worth a look
         press([=] { WinnableItemsPanel.Open(items()); })});
    return all;
  }

 public:
  DrawPanel()
      : BesidePanel("ManorPanel_Draw", [] {
          const auto& drawn = ManorManager::draws().m_drawInfo;
          return phrase("ManorLuckeyDraw_Text", drawn.m_freeNum, drawn.m_payNum);
        }) {}
};
struct ReportPanel final : BesidePanel {
  ReportPanel() : BesidePanel("ManorPanel_Report", [] { return phrase("ManorReportPanel_Text"); }) {}
};

}  // namespace

SCREEN(ManorMainPanel, MainPanel)
SCREEN(ManorBidsPanel, BidsPanel)
SCREEN(ManorSpoilsPanel, SpoilsPanel)
SCREEN(ManorDrawPanel, DrawPanel)
SCREEN(ManorReportPanel, ReportPanel)

}  // namespace layer
