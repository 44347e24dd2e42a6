/*
 * Shows the calls that SOSManager holds and redraws when a new list has come. The panel doesn't
 * ask the server itself; whoever opens it does so through askForCalls(). Pressing a row's button
 * checks the map first and then hands the call to goToHelp().
 */
#include "config/nameOfMap.h"
#include "features/guild/help/SOSManager.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Safe.h"
#include "shared/player/Me.h"

namespace layer {

using namespace SOSManager;
using ScriptCallHost::phrase;

namespace {

// Lists the members who call for help, with the map and the coins that a helper earns there.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("SOS_Title")},
        {"Btn_Quit", press(&Panel::Back)},
        {"Coins", says([] { return phrase("SOS_CoinsLeft", helpCoinsLeft()); })},
        {"Nobody", label("SOS_Nobody"), showsWhile([this] { return calls().empty(); })},
        {"Calls", copies("Call", &Panel::calls, &Panel::drawCall)},
    };
  }
  void enable() override { redrawsOn(SOSManager::callListCame); }

  List<msg::SOSData> calls() const {
    // The player's own call is left out. Before the server has answered, the list is empty as
    // well, so Nobody shows in both cases.
    List<msg::SOSData> others;
    for (const auto& call : openCalls().orEmpty())
      if (call.m_player_info.m_playerID != PlayerInfo::me().id) others.push_back(call);
    return others;
  }
  void drawCall(Node row, const msg::SOSData& call) {
    const auto& map = MapsettingData.Get(call.m_map_data_id).orEmpty();
    row.child("Name").setText(Markup::safe(call.m_player_info.m_playerName));
    row.child("Map").setText(nameOfMap(map));
    row.child("Award").setText(phrase("SOS_Award", coinsForHelp(map.MapOpenaction)));
    row.child("Btn_Help/Text").setText(phrase("SOS_Help"));
    // The call is captured by value, since the list it came from may be replaced while the row is
    // on screen.
    onPressOnceRead(row.child("Btn_Help"), str(call.m_help_id), [call] {
      if (mayHelpOnOrSays(call.m_map_data_id)) goToHelp(call);
    });
  }
};

}  // namespace

SCREEN(SOSManager::SOSListPanel, Panel)

}  // namespace layer
