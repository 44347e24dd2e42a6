/*
 * Two small result panels over a wheel: one lists the won shares of the treasure bowl, the other
 * shows what an envelope gave. Each one's Show() copies what it is given into a member, and the
 * functions that controls() binds to the widgets read that member when they are called. When the
 * first panel goes, it reports how many shares it had shown.
 */
#include "core/helper.h"
#include "features/wheels/RotaryManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/Visited.h"
#include "shared/cells/Safe.h"

namespace layer {

using namespace RotaryManager;
using ScriptCallHost::phrase;

namespace {

// The shares of the treasure bowl that the player has won.
class SharesPanel final : public PanelScript, public Visited {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&SharesPanel::Close)},
        {"Title", label("RotaryPanel_Won")},
        {"Shares", rows(
                       [this] { return shares_.size(); },
                       [this](Node row, int64_t index) {
                         const auto [percent, count] = shares_[index];
                         // The percent is kept in hundredths, so 250 is written as 2.5.
                         row.setText(phrase("RotaryPanel_Share", double(percent) / 100, count));
                       })},
    };
  }
  // Passes the number of entries, not the sum of their counts.
  void gone() override { goldWasShown(shares_.size()); }

  List<Gold> shares_;

 public:
  void Show(const List<Gold>& shares) { shares_ = shares; }
};

// What an envelope of the god of wealth gave.
class EnvelopePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EnvelopePanel::Close)},
        {"Sender", says([this] { return phrase("RotaryPanel_Sender", Markup::safe(bag_.sender)); })},
        {"Share", showsWhile([this] { return !bag_.share.empty(); }),
         says([this] { return phrase("RotaryPanel_SenderShare", bag_.share); })},
        {"Gold", says([this] {
           // Zero gold or less gets the text that has no number in it.
           return bag_.gold > 0 ? phrase("CaiShenHongBao1", bag_.gold) : phrase("CaiShenHongBao2");
         })},
    };
  }

  RedBag bag_;

 public:
  void Show(const RedBag& bag) { bag_ = bag; }
};

}  // namespace

SCREEN(RotaryGetGoldPanel, SharesPanel)
SCREEN(RotaryGetRedBagPanel, EnvelopePanel)

}  // namespace layer
