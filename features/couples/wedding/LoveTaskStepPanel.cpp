/*
 * Shows one love task step and lets the player pay for it or call the partner to its place. Show()
 * stores the step and asks the server about it; the reply fills the done flags, and until then the
 * submit button stays hidden. Replies change the flags and then redraw, since the controls read
 * their texts and states from those flags. Paying ends in a request to the server, whose answer
 * decides whether the step counts as done.
 */
#include "core/timer.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/people/SocialManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/newDay.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/growth/Growth/addCost.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LoveTaskManager;
using ChatManager::safe, ScriptCallHost::phrase;

namespace {

// One step: what it asks for, and who of the couple has done their part.
class StepPanel final : public PanelScript, public QuickTapGuard {
  // The controls ask the lambdas for their values, so a changed flag needs a redraw to be seen.
  // The countdown in "Wait" ends with one too: it is what makes "Btn_Call" pressable again when
  // the pause is over.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&StepPanel::Close)},
        {"Place", says([this] { return placeOf(step_); })},
        {"Intimacy", says([] {
           // The needed intimacy is the second column of the first row. A setup without that row
           // or column leaves the text blank.
           const auto& least = ScriptCallHost::GetGlobalSetupTextParam2("LovePCond");
           return least.empty() || least[0].size() < 2 ? "" : phrase("Yingqin_text28", least[0][1]);
         })},
        {"Level", says([this] {
           // Each step has its own setup entry: step 2 reads "QDZS_lv2".
           return phrase(
               "AutoExport1369",
               MaxLevelManager::plainLevelText(ScriptCallHost::GetGlobalSetupParam(str("QDZS_lv", step_))));
         })},
        {"Costs", costs([this] { return neededItems(); })},
        {"Partner", showsWhile([this] { return partnerDone_; }), says([] {
           return phrase("LoveTask_PartnerDone", safe(PlayerInfo::record().weddingInfo.m_otherPlayerName));
         })},
        {"Btn_Submit", says([this] { return phrase(done_ ? "LoveTask_Done" : "LoveTask_Submit"); }),
         showsWhile([this] { return isTold_; }), greyWhile([this] { return done_; }),
         press(&StepPanel::submit)},
        {"Btn_Call", label("LoveTask_Call"), enabledWhile([this] { return !secondsToWait(); }),
         press([this] { send(msg::U2GS_WeddingLoveTaskGather{step_}); })},
        {"Wait", showsWhile([this] { return secondsToWait() > 0; }),
         countsDown("LoveTask_Wait", &StepPanel::secondsToWait, Node::Timer::seconds, &StepPanel::redraw)},
    };
  }
  void awake() override {
    on(CoupleManager::parted, &StepPanel::Close);
    on(&StepPanel::GS2U_WeddingLoveTaskPanelOpenRet);
    on(&StepPanel::GS2U_SubmitLoveTaskRet);
    on(&StepPanel::GS2U_WeddingLoveTaskGatherRet);
  }
  void enable() override {
    keep(covering(scene(), 103));
    if (isNewDay()) return;
    showFigure("Figure", PlayerInfo::me().career);
    // A partner who isn't among the friends gives an empty record with career 0, for which
    // showFigure adds no figure.
    showFigure("PartnerFigure", SocialManager::findFriend(PlayerInfo::partnerId()).orEmpty().m_career);
  }

  void disable() override {
    // The list is emptied before the figures are released, so enabling the panel again starts from
    // an empty list and no figure is released twice.
    for (Node figure : std::exchange(figures_, {})) scene().releasePattern(figure);
  }

  // Career 0 means unknown and makes no model. A figure is kept only if there is one, so disable()
  // has no empty nodes to release.
  void showFigure(std::string_view place, int64_t career) {
    if (Node figure = career ? ModelManager::createEngagedModel(scene(), child(place), career) : Node())
      figures_.push_back(figure);
  }
  List<Cost> neededItems() const {  // the first row of the setup tells the needed intimacy instead
    List<Cost> costs;
    const auto& rows = ScriptCallHost::GetGlobalSetupTextParam2(str("LoveTask", step_));
    // Starts at 1 to leave out the intimacy row. Columns 1 and 2 of a row go into the cost, and
    // rows with fewer than three columns are skipped: of three full rows, the last two count.
    for (int64_t i = 1; i < rows.size(); ++i)
      if (rows[i].size() > 2) addCost(costs, {rows[i][1], rows[i][2]});
    return costs;
  }
  void submit() {
    if (done_) return;
    // The step and its done flag are compared between the press and the end of paying. If the
    // panel has moved to another step by then, or the step is done, no request goes out.
    auto isOpen = [this] { return std::pair(step_, done_); };
    pay(neededItems(), {},
        whileHere(unlessChanged(isOpen, [this] { send(msg::U2GS_SubmitLoveTask{step_}); })), wayBack());
  }
  // Never negative: with mayCall_ at 130 it gives 30 at time 100, and 0 from time 130 on. The
  // initial 0 therefore means that the player can call at once.
  double secondsToWait() const { return std::max(mayCall_ - timer::time(), 0.0); }

  void GS2U_WeddingLoveTaskPanelOpenRet(const msg::GS2U_WeddingLoveTaskPanelOpenRet& reply) {
    // The panel can be shown again for another step before the reply comes, so a reply to a
    // request for a different step is dropped.
    if (reply.m_errCode || !answersMine(&msg::U2GS_WeddingLoveTaskPanelOpen::m_step, step_)) return;
    isTold_ = true;
    done_ = reply.m_isSubmit;
    partnerDone_ = reply.m_isPartnerSubmit;
    redraw();
  }
  void GS2U_SubmitLoveTaskRet(const msg::GS2U_SubmitLoveTaskRet& reply) {
    // Empty: the server tells of the partner, who has finished the step, or isn't there.
    const auto request = asked<msg::U2GS_SubmitLoveTask>();
    // A reply to a request for another step must not touch the flag of the step on show.
    if (!request || request->m_step == step_) done_ = !reply.m_errorCode;
    redraw();
  }
  void GS2U_WeddingLoveTaskGatherRet(const msg::GS2U_WeddingLoveTaskGatherRet& reply) {
    constexpr double pause = 30;
    // State 0 starts the pause: a call at time 1000 blocks the button until 1030. With another
    // state the player can call again at once.
    if (!reply.m_state) mayCall_ = timer::time() + pause;
    redraw();
  }

  int64_t step_ = 0;
  bool isTold_ = false;  // the server has told who has done their part: until then nobody can pay
  bool done_ = false, partnerDone_ = false;
  // The time from which the player can call again. Show() doesn't reset it, so going to another
  // step in this panel doesn't cut the pause short.
  double mayCall_ = 0;
  List<Node> figures_;

 public:
  void Show(int64_t step) {
    step_ = step;
    // Cleared before the request, or the flags of the previous step would stand for the new one
    // until the reply.
    isTold_ = done_ = partnerDone_ = false;
    send(msg::U2GS_WeddingLoveTaskPanelOpen{step});
  }
};

}  // namespace

SCREEN(LoveTaskStepPanel, StepPanel)

}  // namespace layer
