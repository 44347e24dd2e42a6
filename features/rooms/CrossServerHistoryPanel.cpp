#include "schema/CrossServerHistoryPanel.h"
#include "core/timeText.h"
#include "features/couples/fights/LoverFightManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"

using namespace LoverFightManager;

namespace {

// The couple's last fights, the newest first. Each can be looked at again.
class HistoryPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("CrossServerHistoryPanel_Title")},
        {"Btn_Quit", press(&HistoryPanel::Close)},
        {"Fight", hidden()},
        {"List", copies(
                     "Fight", [this] { return fights_; }, draw)},
    };
  }
  void enable() override {
    on(&HistoryPanel::GS2U_CoupleFightRecordRet);
    send(msg::U2GS_CoupleFightRecord{});
  }
  void GS2U_CoupleFightRecordRet(const msg::GS2U_CoupleFightRecordRet& reply) {
    fights_ = reply.m_records;
    std::ranges::stable_sort(fights_, std::greater(), &msg::CoupleFight::m_time);
    redraw();
  }

  static void draw(Node row, const msg::CoupleFight& fight) {
    static constexpr std::pair<std::string_view, std::string_view> texts[] = {
        {"CouplePVP_Desc13", "FightWinPointMany"},
        {"CouplePVP_Desc14", "FightFailPointMany"},
        {"CouplePVP_Desc16", "FightRunPointMany"}};
    const auto [text, points] = texts[outcome(fight)];
    row.child("Text").setText(ScriptCallHost::String(text, ScriptCallHost::GetGlobalSetupParam(points)));
    row.child("Time").setText(dateText("Y-MM-DD--hh:mm:ss", double(fight.m_time)));
    row.onPress([fight] { OpenResultPanel(fight, false); });
  }

  List<msg::CoupleFight> fights_;
};

}  // namespace

SCREEN(CrossServerHistoryPanel, HistoryPanel)
