/*
 * Draws the screens by which a player travels between the storm city and the borders of its group:
 * a tab of the world server's screen, an introduction tab, the prompt at a gate and the city's
 * map. They keep almost no state of their own. The rows and titles that depend on borders are
 * worked out from borders() at each drawing, and bordersChanged has them drawn again once a new
 * list is in. Travel from the tab or the map passes through a go function, which first checks
 * whether a wedding holds the player.
 */
#include "core/message.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"

namespace layer {

using namespace StormCityManager;
using ScriptCallHost::phrase;

namespace {

// Built anew at each call, so the rows follow the latest list. Borders that mayVisit turns down
// get no row, and an empty list gives none at all.
List<int64_t> ownGroup() {  // of servers
  List<int64_t> servers;
  for (const auto& border : borders())
    if (mayVisit(border.m_server_id)) servers.push_back(border.m_server_id);
  return servers;
}
std::string nameOfBorder(int64_t server) {
  return phrase(server == ownServer() ? "StormDragonCityPanel_Own" : "StormDragonCityPanel_Border", server);
}

// The city and the borders of its group: a tab of the world server's screen.
constexpr Screen<> StormCityPanel{
    .path = "ui/StormDragonCityPanel/StormDragonCityPanel", .chain = Chains::bossHuntScreens, .layer = 1};

class CityPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text_Closed", label("AutoExport2466"), live(showsWhile([] { return !isOpen(); }))},
        {"Open", live(showsWhile([] { return isOpen(); }))},
        {"Open/Btn_City", label("StormDragonCityPanel_City"), showsWhile([] { return !isThere(); }),
         press([] { go(headForCity); })},
        {"Open/Btn_Home", label("StormDragonCityPanel_Home"), showsWhile(isThere),
         press([] { go([] { DungeonManager::enterOrLeaveMap(mainCity); }); })},
        {"Open/Btn_Statues", label("StormDragonCityPanel_Statues"), redPoint(statuesAreRed), press([] {
           if (isPraiseOpenOrSays()) go(goToStatues);
         })},
        {"Open/Borders", copies("Open/Borders/Border", ownGroup, &CityPanel::draw)},
    };
  }
  // Asks at each opening, even with a list at hand, but only while the city is open. The gate
  // prompt and the map ask only if the list is empty.
  void enable() override {
    redrawsOn(bordersChanged);
    if (isOpen()) askBorders();
  }

  static constexpr int64_t mainCity = 2000000;
  static bool isThere() { return DungeonManager::map().id == stormCityMapId; }
  static void draw(Node row, int64_t server) {
    row.child("Name").setText(nameOfBorder(server));
    row.child("Btn_Go").setText(phrase("StormDragonCityPanel_Go"));
    // The number is captured by value in both lambdas, since the press comes long after draw has
    // returned.
    row.child("Btn_Go").onPress([server] { go([server] { goToServer(server); }); });
  }

  // If the player goes to another map, that closes this screen. If they walk to a place on the same map, it
  // closes here, so that they see the way.
  static void go(const Callback<>& way) {
    if (isHeldByWeddingAndSays()) return;
    // Must be read before way() runs, because way() may itself change where the player is. In the
    // city, a press on the statues starts a walk and leaves no map request waiting, so the screen
    // closes; with such a request pending it stays until the map changes.
    const bool isBesideGates = isThere() || borderHere() == anothers;
    way();
    if (isBesideGates && !message::awaitsReply(msg::GS2U_RequestEnterMapResult::id))
      WorldServerManager::panel.Close();
  }
};

const FeatureTab tab{
    WorldServerManager::panel,
    WorldServerManager::stormCity,
    {.name = "StormDragonCityPanel_Title",
     .show = [] { StormCityPanel.Open(); },
     .hide = [] { StormCityPanel.Close(); },
     .redPoint = statuesAreRed}};

// What the city is, for those who see it for the first time.
constexpr Screen<> StormCityIntroductionPanel{
    .path = "ui/StormDragonCityPanel/StormDCBeginPanel", .chain = Chains::bossHuntScreens, .layer = 1};

class IntroductionPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Text_Content", label("StormDCBeginPanel_Text")},
        {"Btn_Go", label("StormDCBeginPanel_Go"),
         press([] { WorldServerManager::panel.turnTo(WorldServerManager::stormCity); })},
    };
  }
  // Being shown is enough to count as seen; the player needn't press Btn_Go.
  void enable() override { markIntroductionSeen(); }
};

const FeatureTab introduction{
    WorldServerManager::panel,
    WorldServerManager::stormIntroduction,
    {.name = "StormDCBeginPanel_Title",
     .show = [] { StormCityIntroductionPanel.Open(); },
     .hide = [] { StormCityIntroductionPanel.Close(); },
     .shows = [] { return isOpen(); }}};

// At a gate: from a border into the city, or from there onto the border behind it.
class CityGatePanel final : public PanelScript, public QuickTapGuard {
  // Btn_Go shows only if the gate leads somewhere: to the city, or to a border that server()
  // finds. A result of 0 hides it, so the press has a real server to hand to enterBorder.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&CityGatePanel::Close)},
        {"Text_Title", says(&CityGatePanel::whereTo)},
        {"Btn_Go", label("StormDragonCityTransferPanel_Go"),
         showsWhile([this] { return leadsToCity() || server(); }), press([this] {
           if (leadsToCity()) goToCity();
           else enterBorder(server());
         })},
    };
  }

  void enable() override {
    redrawsOn(bordersChanged);
    if (borders().empty()) askBorders();
  }

  bool leadsToCity() const { return gate_ == gateToCity; }
  // Runs gateToBorder backwards: it tries the borders in turn until one has this gate. If server
  // 12 has gate 213 and gate_ is 213, the result is 12. It isn't stored, because the list may
  // arrive after Show.
  int64_t server() const {  // 0: nobody's border lies behind it
    for (const auto& border : borders())
      if (gateToBorder(border.m_server_id) == gate_) return border.m_server_id;
    return 0;
  }
  std::string whereTo() {
    if (leadsToCity()) return phrase("StormDragonCityTransferPanel_City");
    return server() ? phrase("StormDragonCityTransferPanel_Border", server())
                    : phrase("StormDragonCityTransferPanel_Nowhere");
  }

  int64_t gate_ = 0;

 public:
  void Show(int64_t gate) { gate_ = gate; }
};

// The city's own map: its statues and gates. A press leads there.
class MapPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MapPanel::Close)},
        {"Text_Title", label("StormDragonCityPanel_Title")},
        {"Btn_Statues", label("StormDragonCityPanel_Statues"), showsWhile([] { return isPraiseOpen(); }),
         press([this] { go(goToStatues); })},
        {"Gates", copies("Gates/Gate", ownGroup, &MapPanel::drawGate)},
    };
  }
  void enable() override {
    redrawsOn(bordersChanged);
    if (borders().empty()) askBorders();
  }

  void drawGate(Node row, int64_t server) {
    row.setText(nameOfBorder(server));
    row.onPress(whileHere([this, server] { go([server] { walkToGateOf(server); }); }));
  }
  // The wedding check stands before Close, so a refused press leaves the map open. Otherwise the
  // map closes first, whatever the way turns out to be.
  void go(const Callback<>& way) {
    if (isHeldByWeddingAndSays()) return;
    Close();
    way();
  }
};

}  // namespace

SCREEN(StormCityPanel, CityPanel)
SCREEN(StormCityIntroductionPanel, IntroductionPanel)
SCREEN(StormCityMapPanel, MapPanel)
SCREEN(StormCityGatePanel, CityGatePanel)

}  // namespace layer
