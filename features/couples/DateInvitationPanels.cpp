/*
 * Three screens lead from an invitation to the map of the date: one waits for the friend's answer,
 * one lets the invited player accept or refuse, and one counts down once both have agreed. Each
 * works on its own copy of what Show received, or on a deadline that it sets itself. Deadlines are
 * absolute times, compared with timer::time(). An answer leaves through answerDate, and the last
 * screen asks the server to enter the map.
 */
#include "core/timer.h"
#include "features/couples/DateManager.h"
#include "host/GameSceneManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/say.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace DateManager;
using ScriptCallHost::phrase;

// What both players see from the invitation to a date until they enter its map.
namespace {

// Base of the two screens that the player can't dismiss. It owns effect_ from enable to disable.
class Waiting : public PanelScript {
 protected:
  void enable() override {
    child("BG").setSprite("bg_XinDi001/bg_XinDi001");
    // Without this check, enabling twice would lose the first effect's node, and disable could no
    // longer destroy it.
    if (!effect_) effect_ = playOn(child("Image_Frames"), "Prefabs/VFX/UI/HD/UI_loding1");
  }
  void disable() override {
    // The exchange empties effect_, so that the next enable starts a new one.
    if (Node effect = std::exchange(effect_, {})) effect.destroy();
  }
  bool onEscKeyDown() override { return true; }  // it would close the screen beneath

 private:
  Node effect_;
};

// The player has invited a friend, and waits for the answer.
class WaitPanel final : public Waiting {
  Controls controls() override {
    return {
        {"Title", label("Yuehui_text11")},
        {"Text", label("Yuehui_text12")},
        {"TimeDown", countsDown(
                         "Date_WaitLeft", [this] { return end_ - timer::time(); }, Node::Timer::minutes,
                         &WaitPanel::expire)},
    };
  }
  void start() override {
    constexpr int64_t least = 1;  // the screen has no button to close it, so there must be an end
    end_ = timer::time() + double(std::max(ScriptCallHost::GetGlobalSetupParam("Yuehui_time1"), least));
  }
  // The event goes out after closing; the screen beneath, where the friend was chosen, then asks
  // for the numbers of dates again.
  void expire() {
    say("邀请超时，请稍后尝试");
    Close();
    eventHub::emit(inviteOver);
  }

  double end_ = 0;
};

class AnswerPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Panel/name", says([this] { return Markup::safe(invitation_.m_fromName); })},
        {"Panel/Intimacy",
         says([this] { return phrase("Yuehui_text45", valueIn(invitation_, intimacyKey)); })},
        {"Panel/BattleValue/Text", label("Sevenday_Title16")},
        {"Panel/BattleValue", says([this] { return invitation_.m_battleValue; })},
        {"Panel/Text", says(&AnswerPanel::question)},
        {"Panel/time", timeLeft()},
        {"Panel/OK", label("同意"), press(&AnswerPanel::accept)},
        {"Panel/Cancel", label("拒绝"), quits([this] { answerWith(false); })},
    };
  }

  bool onEscKeyDown() override {  // only closes the screen: the invitation still waits for an answer
    Close();
    return true;
  }

  // valueIn gives 0 when the invitation names no kind of date. Then the text that came with the
  // invitation is shown instead.
  std::string question() const {
    const int64_t kind = valueIn(invitation_, kindKey);
    return kind > 0 ? phrase("Yuehui_text13", Markup::safe(invitation_.m_fromName), placeName(kind))
                    : Markup::safe(invitation_.m_message);
  }
  double secondsLeft() const { return double(invitation_.m_time_out) - timer::time(); }
  // Wraps the draw of the countdown. An invitation with m_time_out 1000 counts 10 seconds when
  // drawn at 990; drawn at 1001 it starts no countdown and shows at once that its time is over.
  Trait timeLeft() {
    Trait time =
        countsDown("Date_WaitLeft", &AnswerPanel::secondsLeft, Node::Timer::minutes, &AnswerPanel::expire);
    // counts takes its copy of the old draw before the assignment replaces it, so the wrapper can
    // still call it.
    time.draw = [this, counts = time.draw](Node text) {
      if (secondsLeft() > 0) counts(text);
      else expire();
    };
    return time;
  }
  void expire() {
    child("Panel/time").stopCountDown();  // one from an earlier invitation may still run
    child("Panel/time").setText(phrase("已超时"));
  }
  // Both checks come before the answer. If one fails, nothing is sent, the screen stays, and the
  // invitation goes on waiting.
  void accept() {
    if (!DungeonManager::isMainCity()) return say("副本内不可参加约会，请先回到主城");
    if (!datesLeft()) return say("Yuehui_text7");
    answerWith(true);
  }
  void answerWith(bool accepts) {
    answerDate(invitation_, accepts);
    Close();
  }

  msg::GS2U_GenInviteNotice invitation_;

 public:
  // The texts read invitation_ when they are drawn. The head is made here instead, so a redraw
  // doesn't make it again.
  void Show(const msg::GS2U_GenInviteNotice& invitation) {
    invitation_ = invitation;
    HeadManager::createHead(
        child("Panel/Head"), invitation.m_headID, invitation.m_career, invitation.m_frame, 1);
  }
};

// Both have agreed: after a few seconds they enter the map of their date.
class AgreedPanel final : public Waiting {
  Controls controls() override {
    return {
        {"EstimatedTime", says([this] { return agreed_.text; })},
        {"TimeDown", countsDown(
                         "Yuehui_text15", [this] { return end_ - timer::time(); }, Node::Timer::seconds,
                         &AgreedPanel::enter)},
    };
  }
  void enter() {
    constexpr double patience = 3;
    send(msg::U2GS_TrystEnter{agreed_.kind});
    // Entering has no answer that this screen listens to. So it looks 3 seconds later whether a
    // map is loading, and if not, it tells the player and closes, as Escape doesn't work here.
    after(
        patience,
        [this] {
          if (GameSceneManager::IsLoading()) return;  // the map of the date loads
          say("网络信号不加，无法进入地图");
          Close();
        },
        "entering");
  }

  DateAgreed agreed_;
  double end_ = 0;

 public:
  void Show(const DateAgreed& agreed) {
    agreed_ = agreed;
    constexpr double pause = 5;
    end_ = timer::time() + pause;
    // A check left from an earlier date would otherwise close this screen during its 5 seconds of
    // countdown.
    cancel("entering");
  }
};

}  // namespace

SCREEN(DateManager::DateWaitPanel, WaitPanel)
SCREEN(DateManager::DateAnswerPanel, AnswerPanel)
SCREEN(DateManager::DateAgreedPanel, AgreedPanel)

}  // namespace layer
