/*
 * Lists the player's past fights of one kind and opens the result of the one pressed. Show() keeps
 * the kind and asks the server; the reply for that kind turns its records into the common Fight,
 * and showFights() sorts and draws them. A couples' record already holds the result, so pressing
 * it opens the screen directly. A ring record holds only the outcome and time, so pressing it asks
 * for a report, whose reply opens the screen.
 */
#include "schema/CrossServerHistoryPanel.h"
#include "core/timeText.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"

namespace layer {

using namespace CoupleFightManager;

namespace {

// The player's last fights, the newest first. Each can be looked at again.
class HistoryPanel final : public PanelScript {
  struct Fight {
    int64_t time = 0;
    Outcome outcome = won;
    Callback<> look = {};
  };
  // The keys for one outcome: a phrase for each kind of fight, and the setup parameter with the
  // points put into it.
  struct Text {
    std::string_view ofRing, ofCouples, points;
  };

  Controls controls() override {
    return {
        {"Title", label("CrossServerHistoryPanel_Title")},
        {"Btn_Quit", press(&HistoryPanel::Close)},
        {"Fight", hidden()},
        {"List", copies(
                     "Fight", [this] { return fights_; }, &HistoryPanel::draw)},
    };
  }
  void awake() override {
    on(&HistoryPanel::GS2U_CoupleFightRecordRet);
    on(&HistoryPanel::GS2U_CroFightRingRecordRet);
  }
  void enable() override { on(&HistoryPanel::GS2U_GetCroFightRingReportRet); }
  void GS2U_CoupleFightRecordRet(const msg::GS2U_CoupleFightRecordRet& reply) {
    List<Fight> fights;
    // Each callback owns a copy of its record, because the reply is gone by the time the row is
    // pressed.
    for (const auto& fight : reply.m_records)
      fights.push_back({fight.m_time, outcome(fight), [fight] { openResult(fight, false); }});
    showFights(std::move(fights));
  }
  void GS2U_CroFightRingRecordRet(const msg::GS2U_CroFightRingRecordRet& reply) {
    // Any other number counts as lost.
    enum : int64_t { wasWon = 1, wasFled = 4 };
    List<Fight> fights;
    for (const auto& fight : reply.m_recordList)
      fights.push_back(
          {fight.m_time,
           fight.m_isWin == wasWon    ? won
           : fight.m_isWin == wasFled ? fled
                                      : lost,
           [time = fight.m_time] { send(msg::U2GS_GetCroFightRingReport{time}); }});
    showFights(std::move(fights));
  }
  void GS2U_GetCroFightRingReportRet(const msg::GS2U_GetCroFightRingReportRet& reply) {
    // One step above this screen's place in the chain, so that the result lies over the list.
    if (!refused(reply.m_result))
      CoupleFightResultPanel.onChain(scene().chain() + 1).Open({reply.m_record, false});
  }
  void showFights(List<Fight> fights) {
    fights_ = std::move(fights);
    // Fights with the same time keep the order in which the server sent them.
    std::ranges::stable_sort(fights_, std::greater(), &Fight::time);
    redraw();
  }

  void draw(Node row, const Fight& fight, int64_t index) {
    // Indexed by Outcome, so the rows must stand in the order of that enum.
    static constexpr Text texts[] = {
        {"KF_Text22", "CouplePVP_Desc13", "FightWinPointMany"},
        {"KF_Text23", "CouplePVP_Desc14", "FightFailPointMany"},
        {"KF_Text27", "CouplePVP_Desc16", "FightRunPointMany"}};
    const Text& text = texts[fight.outcome];
    row.child("Text").setText(ScriptCallHost::phrase(
        of_ == PastFights::ring ? text.ofRing : text.ofCouples,
        ScriptCallHost::GetGlobalSetupParam(text.points)));
    row.child("Time").setText(dateText("Y-MM-DD--hh:mm:ss", double(fight.time)));
    // Rows of couples' fights are all shaded, those of the ring only every second one.
    row.child("Shade").setActive(of_ == PastFights::couples || index % 2 == 0);
    row.onPress(fight.look);
  }

  PastFights of_ = PastFights::ring;
  List<Fight> fights_;

 public:
  void Show(PastFights of) {
    // draw() picks its phrases and shading by this, so it has to be set before the reply comes.
    of_ = of;
    if (of == PastFights::ring) send(msg::U2GS_CroFightRingRecord{});
    else send(msg::U2GS_CoupleFightRecord{});
  }
};

}  // namespace

SCREEN(CoupleFightHistoryPanel, HistoryPanel)

}  // namespace layer
