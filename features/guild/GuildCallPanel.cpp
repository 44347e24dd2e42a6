/*
 * One panel serves both sides of a guild call, and isCalled() tells them apart: the caller sees a
 * price that is worked out anew while it falls, the one who is called sees a countdown. Show()
 * sets the state for one call, secondUpdate() moves it on, and agree() or dismiss() closes the
 * panel before running the callback that came with the call.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/GuildCalls.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/player/Currencies.h"

namespace layer {

using MessageBoxManager::GuildCall;
using ScriptCallHost::phrase;

namespace {

// Calls the members of the guild to the player's side, for a price that falls while the player waits. For
// whoever is called it asks whether they come; after ten seconds without an answer they do.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    const std::string site = "bgBox/PanelSite";
    return {
        {"bgBox/quitBtn", hidden()},
        {site + "/Context", says([this] { return call_.content; })},
        {site + "/costContent", showsWhile([this] { return price_.boundDiamondCost > 0; })},
        {site + "/costContent/Text", says([this] { return price_.boundDiamondCost; }), colored([this] {
           // Green if the player has enough, else red. The colour doesn't block the button, which
           // depends on canCall alone.
           return PlayerInfo::checkCurrencyEnough(CurrencyType::boundDiamonds, price_.boundDiamondCost)
                      ? Color{0, 1, 0}
                      : Color{1, 0, 0};
         })},
        {site + "/timeContent", showsWhile([this] { return price_.secondsToCheapest > 0; })},
        {site + "/timeContent/Text",
         says([this] { return timer::shortCountdownText(double(price_.secondsToCheapest)); })},
        {site + "/CloseDownText", showsWhile([this] { return isCalled() && left_ < answerTime; }),
         says([this] { return phrase("AutoExport2400", left_); })},
        {site + "/OK", says([this] {
           return phrase(isCalled() ? "前往" : price_.isFree ? "免费召集" : "AutoExport2389");
         }),
         enabledWhile([this] { return price_.canCall; }), press(&Panel::agree)},
        {site + "/Cancel", label("GuildCallPanel_Cancel"), quits(&Panel::dismiss)},
    };
  }
  // Closes without either callback, as the call means nothing once the player has left the guild.
  void awake() override { on(GuildManager::hasLeft, &Panel::Close); }
  void secondUpdate() override {
    // Taken from the fixed end time rather than counted down by one, so missed updates don't
    // lengthen the wait.
    if (isCalled()) left_ = math::round(end_ - timer::time());
    if (isCalled() && left_ <= 0) {
      constexpr int64_t late = -2;  // the phone has slept, and the others are gone
      // At 0 or -1 the silence counts as agreement. After a longer gap, say at -5, the panel
      // closes and nobody is moved.
      if (left_ <= late) return Close();
      call_.cancel();
      return agree();
    }
    // The caller's side needs no more redraws once the price has reached its lowest.
    if (isCalled() || price_.secondsToCheapest > 0) refresh();
  }

  bool isCalled() const { return call_.kind == GuildCall::called; }
  void refresh() {
    if (!isCalled()) price_ = GuildCalls::callPrice(call_.lastCallTime, call_.times);
    redraw();
  }
  void agree() {
    // The callback and the price are taken out before Close(), so nothing after it reads the
    // panel's members, which another Show() may replace.
    const auto sure = call_.sure;
    const int64_t price = price_.boundDiamondCost;
    // Lives until the end of the method, so it is still in force while sure() runs.
    const message::Agreeing agreeing(call_.asked);
    Close();
    sure(price);
  }
  void dismiss() {
    const auto cancel = call_.cancel;
    Close();
    cancel();
  }

  static constexpr int64_t answerTime = 10;
  GuildCall call_;
  GuildCalls::CallPrice price_;
  double end_ = 0;
  int64_t left_ = answerTime;

 public:
  void Show(const GuildCall& call) {
    call_ = call;
    // Whoever is called never gets a price from refresh(), so one left from an earlier call must
    // go.
    price_ = {};
    end_ = timer::time() + answerTime;
    left_ = answerTime;
    refresh();
  }
};

}  // namespace

SCREEN(MessageBoxManager::GuildCallPanel, Panel)

}  // namespace layer
