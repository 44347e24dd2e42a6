/*
 * Collects six digits on a number pad and hands them to the callback of whoever opened it. Show()
 * sets the state for each visit, the buttons fill entry_, and confirmEntry() checks the length and
 * the lock, then closes the panel before it calls back.
 */
#include "features/exchange/MarketManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"

namespace layer {

using namespace MarketManager;
using ScriptCallHost::phrase;

namespace {

// The player types a password of six digits: to buy something that is
// guarded by one, or to guard their own offer.
class Panel final : public PanelScript {
  static constexpr size_t digits = 6;

  Controls controls() override {
    auto sells = [this] { return asked_.kind == PasswordAsked::seller; };
    Controls controls{
        {"Background", press(&Panel::Close)},
        {"Title", label("TradeBase_Desc9")},
        {"Tip1", label("TradeBase_Desc32")},
        {"Tip2", label("TradeBase_Desc33")},
        {"Entry", says([this] {
           return entry_.empty() ? phrase("TradeBase_Desc28") : std::string(entry_.size(), '*');
         })},
        {"Keep", showsWhile(sells), onWhile([this] { return keeps_; }),
         toggles([this](bool on) { keeps_ = on; })},
        {"Keep/Text", label("TradeBase_Desc53")},
        {"Btn_Clear", press([this] {
           entry_.clear();
           redraw();
         })},
        {"Btn_Clear/Text", says("C")},
        {"Btn_Sure", press(&Panel::confirmEntry)},
        {"Btn_Sure/Text", label("SURE")},
    };
    for (char digit = '0'; digit <= '9'; ++digit) {
      const std::string path = str("Btn_", std::string(1, digit));
      controls.emplace_back(path, press([this, digit] { typeDigit(digit); }));
      controls.emplace_back(path + "/Text", says(std::string(1, digit)));
    }
    return controls;
  }

  void typeDigit(char digit) {
    if (entry_.size() >= digits) return say("TradeBase_Desc37");
    entry_ += digit;
    redraw();
  }
  void confirmEntry() {
    if (entry_.size() < digits) return say("TradeBase_Desc28");
    // The lock holds for sellers too. A blocked entry isn't handed on, so it doesn't count as
    // another wrong try.
    if (const int64_t minutes = minutesLocked()) {
      say("TradeBase_Desc48", minutes);
      return Close();
    }
    // With the tick off this stores "", which also drops a password kept earlier.
    if (asked_.kind == PasswordAsked::seller) keepPassword(keeps_ ? entry_ : "");
    // Copied so that the callback can run after Close() without using the panel's fields.
    const auto typed = asked_.typed;
    const std::string entry = entry_;
    Close();
    typed(entry);
  }

  PasswordAsked asked_;
  std::string entry_;
  bool keeps_ = false;

 public:
  void Show(const PasswordAsked& asked) {
    asked_ = asked;
    // A kept password already has its six digits, so typing is refused until Btn_Clear empties the
    // entry.
    entry_ = asked.kind == PasswordAsked::seller ? ownPassword() : "";
    keeps_ = !entry_.empty();
  }
};

}  // namespace

SCREEN(MarketPasswordPanel, Panel)

}  // namespace layer
