/*
 * Collects two numbers, shows them again for confirmation and sends them with the item that is to
 * be used up. Show() prepares the request for one item, checkNumbers() puts the typed numbers into
 * it, and the second button "SURE" sends that same request. The server's answer then closes the
 * screen or leaves it open.
 */
#include "schema/ContactNumbersPanel.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/notices/say.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

// Uses up an item for which the player has to give their phone and messenger numbers. They see both
// once more before these are sent.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"inputPanel", showsWhile([this] { return !confirms_; })},
        {"inputPanel/des", label("Use_Grade5")},
        {"inputPanel/notice", label("Use_Grade6")},
        {"inputPanel/imNum", typed()},
        {"inputPanel/phoneNum", typed()},
        {"inputPanel/CancelInputBtn", label("CANCEL"), press(&Panel::Close)},
        {"inputPanel/Button", label("SURE"), press(&Panel::checkNumbers)},
        {"EnsurePanel", showsWhile([this] { return confirms_; })},
        {"EnsurePanel/imNum/num", says([this] { return request_.m_imNumber; })},
        {"EnsurePanel/phoneNum/num", says([this] { return request_.m_phone; })},
        {"EnsurePanel/CancelInputBtn", label("CANCEL"), quits([this] { showConfirmation(false); })},
        {"EnsurePanel/Button", label("SURE"), press([this] { send(request_); })},
    };
  }
  void awake() override { on(&Panel::GS2U_UseRegisterItem); }

  // Copies both fields into the request before checking, so the confirmation shows exactly what
  // would be sent. Only the lengths are checked, at least 5 and 7, and the first number that is
  // too short decides the message.
  void checkNumbers() {
    constexpr size_t leastNumber = 5, leastPhone = 7;
    request_.m_imNumber = child("inputPanel/imNum").textAsTyped();
    request_.m_phone = child("inputPanel/phoneNum").textAsTyped();
    if (request_.m_imNumber.size() < leastNumber) say("Use_Grade7");
    else if (request_.m_phone.size() < leastPhone) say("Use_Grade8");
    else showConfirmation(true);
  }
  void showConfirmation(bool confirms) {
    confirms_ = confirms;
    beginReading(*this);
    redraw();
  }
  void GS2U_UseRegisterItem(const msg::GS2U_UseRegisterItem& reply) {
    // After a refusal the confirmation stays open, so the player can go back and correct the
    // numbers or send them again.
    if (refused(reply.m_errorCode)) return;
    say("Use_Grade12");
    Close();
  }

  msg::U2GS_UseRegisterItem request_;
  // Chooses which of the two halves is visible; they exclude each other.
  bool confirms_ = false;

 public:
  // Assigning a whole new request also clears the numbers left from an earlier use.
  void Show(int64_t itemDBID) {
    request_ = {.m_itemDBID = itemDBID};
    confirms_ = false;
  }
};

}  // namespace

SCREEN(CommonNotice::ContactNumbersPanel, Panel)

}  // namespace layer
