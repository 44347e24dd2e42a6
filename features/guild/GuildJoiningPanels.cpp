/*
 * Three panels for getting into a guild: one sends the name of a new guild, two count down the
 * wait after somebody has left one and offer to pay instead. The wait panels get their question or
 * invitee through Show(). On consent they hand payToSkipWait() the player, the end of the wait,
 * the price and what should follow, and then close.
 */
#include "core/QuestionMoment.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/cells/Safe.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace GuildManager;
using ScriptCallHost::phrase;

namespace {

// A price of 0 becomes an empty list, so the panel lists no cost at all instead of a cost of 0.
List<Cost> payable(const Cost& price) { return price.count > 0 ? List<Cost>{price} : List<Cost>{}; }

class CreatePanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&CreatePanel::Close)},
        {"Name", typed(longestName)},
        {"Btn_Create", press(&CreatePanel::create)},
        {"Btn_Create/Text", label("Guild_Create")},
    };
  }
  void create() {
    const std::string name = child("Name").text();
    // Only an empty name is stopped here; the length is limited by the field. Sending doesn't
    // close the panel, so the typed name stays there.
    if (name.empty()) return say("Guild_NoName");
    send(msg::U2GS_CreateGuild{name});
  }
};

// The player has left a guild only just now: before they can join another, they wait or pay.
class WaitPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", says([this] { return question_.title; })},
        {"Text", says([this] { return question_.text; })},
        {"Left", countsDown("Guild_WaitLeft", secondsToJoin, Node::Timer::hours, &WaitPanel::Close)},
        {"Cost", costs([] { return payable(costToSkipWait()); })},
        {"Btn_Sure", press(&WaitPanel::confirm)},
        {"Btn_Sure/Text", says([this] { return question_.sure; })},
        {"Btn_Cancel", press(&WaitPanel::Close)},
        {"Btn_Cancel/Text", says([this] { return question_.cancel; })},
    };
  }
  void confirm() {
    // Carries the moment at which the question was put, and stays in force until the method ends.
    const message::Agreeing agreeing(asked_);
    // The remaining seconds become a fixed end: at time 1000 with 300 left, it is 1300. The price
    // is asked for anew, so it is the one that holds at the press.
    payToSkipWait(PlayerInfo::me().id, timer::time() + secondsToJoin(), costToSkipWait(), question_.then);
    Close();
  }

  WaitQuestion question_;
  message::QuestionMoment asked_;

 public:
  void Show(const WaitQuestion& question) {
    question_ = question;
    // The panel may be shown again, and each question needs its own moment.
    asked_ = {};
  }
};

// Somebody whom the player has invited has left a guild only just now: the player may pay for them.
class InviteeWaitPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&InviteeWaitPanel::Close)},
        {"Text", says([this] { return phrase("Guild_InvitedWaits", Markup::safe(invited_.name)); })},
        {"Left", countsDown(
                     "Guild_WaitLeft", [this] { return double(invited_.until) - timer::time(); },
                     Node::Timer::hours, &InviteeWaitPanel::Close)},
        {"Cost", costs([this] { return payable(invited_.cost); })},
        {"Btn_Sure", press([this] {
           // The invitee is copied into the callback, which may run after the panel has closed or
           // been shown for somebody else. It invites the same player again.
           payToSkipWait(invited_.playerId, double(invited_.until), invited_.cost, [invited = invited_] {
             invite(invited.playerId, invited.name);
           });
           Close();
         })},
        {"Btn_Sure/Text", label("Guild_PayWait")},
    };
  }

  // Its end of the wait is a point in time on the clock of timer::time(), not a number of seconds
  // left.
  WaitingInvitee invited_;

 public:
  void Show(const WaitingInvitee& invited) { invited_ = invited; }
};

}  // namespace

SCREEN(GuildCreatePanel, CreatePanel)
SCREEN(GuildWaitPanel, WaitPanel)
SCREEN(GuildInviteeWaitPanel, InviteeWaitPanel)

}  // namespace layer
