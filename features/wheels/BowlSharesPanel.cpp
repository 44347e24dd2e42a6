/*
 * Shows two small result screens of the wheels: the shares won from the treasure bowl, and what an
 * envelope held. Show stores a copy of what it is given, and the callbacks in `controls` read that
 * copy when the screen is drawn. Neither panel asks the server for anything.
 */
#include "core/textAndNumbers.h"
#include "features/wheels/WheelManagerPrivate.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/Safe.h"

namespace layer {

using namespace WheelManager;
using ScriptCallHost::phrase;

namespace {

// The shares of the treasure bowl that the player has won.
class SharesPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&SharesPanel::Close)},
        {"Title", label("RotaryPanel_Won")},
        {"Shares", rows(
                       [this] { return shares_.size(); },
                       [this](Node row, int64_t index) {
                         // The share comes in ten-thousandths, so 1250 shows as 12.5 percent.
                         // Without the conversion to double the division would cut it to 12.
                         const auto [tenThousandths, count] = shares_[index];
                         row.setText(phrase("RotaryPanel_Share", double(tenThousandths) / 100, count));
                       })},
    };
  }
  // Counts the panel's own copy, so shares won while it was showing aren't included.
  void gone() override { dropShownShares(shares_.size()); }

  List<BowlShare> shares_;

 public:
  void Show(const List<BowlShare>& shares) { shares_ = shares; }
};

// What an envelope of the god of wealth gave.
class EnvelopePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&EnvelopePanel::Close)},
        {"Sender", says([this] { return phrase("RotaryPanel_Sender", Markup::safe(envelope_.sender)); })},
        {"Share", showsWhile([this] { return !envelope_.share.empty(); }),
         says([this] { return phrase("RotaryPanel_SenderShare", envelope_.share); })},
        {"Gold", says([this] {
           // An envelope without gold gets a phrase that takes no number.
           return envelope_.gold > 0 ? phrase("CaiShenHongBao1", envelope_.gold) : phrase("CaiShenHongBao2");
         })},
    };
  }

  WealthEnvelope envelope_;

 public:
  void Show(const WealthEnvelope& envelope) { envelope_ = envelope; }
};

}  // namespace

SCREEN(BowlSharesPanel, SharesPanel)
SCREEN(WealthEnvelopePanel, EnvelopePanel)

}  // namespace layer
