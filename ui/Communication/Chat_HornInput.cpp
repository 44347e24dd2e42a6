/*
 * Composes a line and sends it on Channel_Trumpet, either once through SendMsg or several times
 * through repeat(). The running series is read from repeated(), not kept in the screen, so Quit
 * leaves it going and enable() puts its line back into the composer. Item changes, AutoSendFinish
 * and the passing seconds of a series lead to refresh(), which sets the slider's limits and
 * redraws.
 */
#include "CommonClass/PanelScript.h"
#include "CommonClass/SliderPad.h"
#include "host/Texts.h"
#include "manager/ItemBagBaseClass.h"
#include "manager/ShopManager.h"
#include "manager/VipManager.h"
#include "ui/ColorWrap/CW.h"
#include "ui/Common/CommonNotice.h"
#include "ui/Communication/Chat_QuickInput.h"
#include "ui/Communication/Composer.h"

using namespace NewChatManager;
using ScriptCallHost::String;

namespace {

constexpr int64_t trumpet = 1100087, vipForMore = 5;
int64_t held() { return ItemBagBaseClass::GetItemCount(trumpet); }

// A line for all, once or again every half minute.
class HornInput final : public PanelScript {
  Controls controls() override {
    // One test drives the send button's text, Mask and Wait, so all three switch together when a
    // series starts or stops.
    auto repeats = [] { return repeated().left > 0; };
    return {
        {"Title", says([] { return String(CheckHornIsOpen() ? "AutoExport715" : "AutoExport716"); })},
        {"Btn_Quit", press(&HornInput::Quit)},
        {"Held", says([] { return (held() > 0 ? CW::WGreen1 : CW::WRed1)(str(held(), "/1")); })},
        {"Btn_Add", press(&HornInput::buy)},
        {"Btn_Add/Text", label("AutoExport892")},
        {"Btn_Quick", press(&HornInput::quickInput)},
        {"Btn_Quick/Text", label("AutoExport631")},
        {"Count", showsWhile([] { return VipManager::GetVipLv() >= vipForMore; })},
        {"Count/Title", label("AutoExport690")},
        {"Btn_Send", press(&HornInput::Send)},
        {"Btn_Send/Text", says([=] { return String(repeats() ? "CANCEL" : "SEND"); })},
        {"Mask", press([] { CommonNotice::UpFloatText(String("AutoExport939")); }), showsWhile(repeats)},
        {"Wait", says([] { return String("AutoExport728", repeatsIn(), repeated().left); }),
         showsWhile(repeats)},
    };
  }
  void awake() override { composer_.turn(true); }
  void enable() override {
    on("AutoSendFinish", &HornInput::refresh);
    on("ItemChange", &HornInput::refresh);
    refresh();
    if (repeated().left <= 0) return;
    composer_.clear();  // what is being said stands there
    if (repeated().link.tag.empty()) composer_.insert(repeated().text);
    else composer_.insert(repeated().link);
  }
  void secondUpdate() override {
    // The countdown in Wait moves without an event, so it needs a redraw each second, but only
    // during a series.
    if (repeated().left > 0) refresh();
  }
  void refresh() {
    // With 7 trumpets and 3 repeats left this is SetLimit(1, 7, 3). With none of either it is
    // SetLimit(1, 1, 1), so the upper limit stays at least 1.
    count_.SetLimit(1, std::max<int64_t>(held(), 1), std::max<int64_t>(repeated().left, 1));
    redraw();
  }

  void Send() {
    if (!held()) return buy();
    if (repeated().left > 0) {
      stopRepeating();
      CommonNotice::UpFloatText(String("AutoExport938"));
      return refresh();
    }
    if (!composer_.isFit()) return;
    // Below VIP level 5 the slider is hidden and its value is ignored: a slider at 4 gives four
    // times at level 5, but one at level 4.
    const int64_t times = VipManager::GetVipLv() >= vipForMore ? count_.value() : 1;
    if (times > 1) {
      repeat(times, composer_.source(), composer_.link());
      return refresh();
    }
    SendMsg(Channel_Trumpet, composer_.source(), composer_.link());
    // Both calls read the composer, so it may be cleared only after them. The history gets the
    // text with the link's name, the server the one with its tag.
    RecordChatHistory(composer_.shown(), true);
    composer_.clear();
    Quit();
  }
  void Quit() {
    if (repeated().left > 0) CommonNotice::UpFloatText(String("AutoExport937"));
    Close();
  }
  void buy() {
    ShopManager::OpenQuickBuyNShopId(trumpet, whileHere([this](int64_t) { refresh(); }), {}, {}, {});
  }
  void quickInput() {
    auto insert = whileHere([this](std::string text) { composer_.insert(text); });
    auto insertLink = whileHere([this](ChatLink link) { composer_.insert(link); });
    Chat_QuickInputPanel(
        {.toAll = true, .phrase = insert, .emoji = insert, .item = insertLink, .place = insertLink});
  }

  Composer composer_{*this, "Composer"};
  SliderPad count_{*this, "Count"};
};

}  // namespace

SCREEN(Chat_HornInput, HornInput)
