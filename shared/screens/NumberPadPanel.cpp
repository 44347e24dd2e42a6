/*
 * A pad of twelve keys on which the player enters a number up to a maximum. Show() takes the
 * request and places the pad beside its widget; each digit updates value_ and reports it through
 * `changed`. OK and a press on the background both go through submit(), which hands over the
 * number and closes.
 */
#include "screens/PanelScript.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace {

constexpr std::string_view keys[] = {"1", "2", "3", "C", "4", "5", "6", "0", "7", "8", "9", "OK"};

class Panel final : public PanelScript {
  Controls controls() override {
    Controls controls{{"Background", quits(&Panel::submit)}};
    // Buttons count from 1 and keys from 0, so Btn_4 is "C" and Btn_12 is "OK". The order of
    // `keys` has to match the prefab.
    for (int64_t i = 0; i < std::ssize(keys); ++i) {
      std::string button = str("Pad/Btn_", i + 1);
      controls.push_back({button, press([this, key = keys[i]] { enterKey(key); })});
      controls.push_back({button + "/Text", says(keys[i])});
    }
    return controls;
  }
  // Without a widget to stand beside, the pad stays open.
  void update(double) override {  // closes with the widget that it stands beside
    if (asked_.anchor.key() && !(asked_.anchor && asked_.anchor.isActive())) Close();
  }

  void enterKey(std::string_view key) {
    if (key == "OK") submit();
    else if (key == "C") clear();
    else addDigit(key[0] - '0');
  }
  void addDigit(int64_t digit) {
    // Below 10 a digit replaces the last one: with a maximum of 5, a 7 gives 5. Otherwise it is
    // appended, and the test comes before the multiplication so that this can't overflow. With a
    // maximum of 250, 24 and 9 give 249, but 25 and 3 give 250.
    if (asked_.max < 10) value_ = std::min(asked_.max, digit);
    else value_ = value_ > (asked_.max - digit) / 10 ? asked_.max : value_ * 10 + digit;
    asked_.changed(value_);
  }
  void clear() {
    value_ = 0;
    asked_.changed(1);  // what the number stands for until a digit follows
  }
  void submit() {
    asked_.submitted(value_);
    Close();
  }

  CommonNotice::NumberAsked asked_;
  int64_t value_ = 0;

 public:
  void Show(const CommonNotice::NumberAsked& asked) {
    asked_ = asked;
    // A negative maximum would make the range of the clamp below invalid.
    asked_.max = std::max<int64_t>(asked.max, 0);
    value_ = std::clamp<int64_t>(asked.number, 0, asked_.max);
    if (!asked.anchor) return;
    constexpr int64_t beside = 13, centred = 0;
    Node pad = child("Pad");
    pad.alignTo(asked.anchor, beside, 0.02);
    if (pad.leavesCanvas()) pad.alignTo(asked.anchor, centred, 0.02);
  }
};

}  // namespace

SCREEN(CommonNotice::NumberPadPanel, Panel)

}  // namespace layer
