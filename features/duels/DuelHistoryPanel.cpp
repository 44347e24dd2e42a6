/*
 * Shows the player's last duels as rows copied from one hidden template. Each time the screen is
 * enabled it asks the server for the history; the reply replaces duels_, and the redraw lets the
 * list fetch them through its callback. Until the first reply the list is empty.
 */
#include "schema/DuelHistoryPanel.h"
#include "core/timeText.h"
#include "features/duels/duels.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/cells/Safe.h"

namespace layer {

using duels::won, duels::lost;
using ScriptCallHost::phrase;

namespace {

// The player's last duels: against whom, and who won.
class HistoryPanel final : public PanelScript {
  using Duel = decltype(msg::GS2U_GetOneFightHistoryRet::m_historyList)::value_type;

  Controls controls() override {
    return {
        {"Title", label("YiWeiYi_Desc4")},
        {"Btn_Quit", press(&HistoryPanel::Close)},
        {"Duel", hidden()},
        {"List", copies(
                     "Duel", [this] { return duels_; }, draw)},
    };
  }
  void enable() override {
    on(&HistoryPanel::GS2U_GetOneFightHistoryRet);
    send(msg::U2GS_GetOneFightHistory{});
  }
  void GS2U_GetOneFightHistoryRet(const msg::GS2U_GetOneFightHistoryRet& reply) {
    duels_ = reply.m_historyList;
    redraw();
  }

  static void draw(Node row, const Duel& duel) {
    // The second value is the column in the first row of Fight1V1_Score: 0 for a win, 2 for a
    // defeat, and 1 for any other result, so the order there is win, neither, defeat.
    const auto [key, place] = duel.m_isWin == won    ? std::pair("YiWeiYi_Desc1", 0)
                              : duel.m_isWin == lost ? std::pair("YiWeiYi_Desc2", 2)
                                                     : std::pair("YiWeiYi_Desc3", 1);
    // The name is made harmless for markup first; server tag and brackets are put around it
    // afterwards.
    std::string rival = Markup::safe(duel.m_playerName);
    if (WorldServerManager::isOpenWorldServer())
      rival = str(WorldServerManager::serverTag(duel.m_serverName), "[", rival, "]");
    const auto& points = ScriptCallHost::GetGlobalSetupTextParam2("Fight1V1_Score");
    row.child("Text").setText(phrase(key, rival, points[0][place]));
    row.child("Time").setText(dateText("Y-MM-DD--hh:mm:ss", double(duel.m_time)));
  }

  List<Duel> duels_;
};

}  // namespace

SCREEN(DuelManager::DuelHistoryPanel, HistoryPanel)

}  // namespace layer
