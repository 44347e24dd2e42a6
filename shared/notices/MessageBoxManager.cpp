/*
 * Question boxes with two answers and, if wanted, a toggle, an icon or a price. One panel class
 * serves three screens: Show() stores the MessageBox, and the controls read their texts and
 * visibility from it. An answer closes the box first and then runs its callback. openTeamBox() and
 * openCoinBox() open further boxes instead of refilling one that is open.
 */
#include "shared/notices/MessageBoxManager.h"

#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/player/Currencies.h"

namespace layer {

using namespace MessageBoxManager;

namespace {

class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    std::string site = "bgBox/PanelSite/", cost = site + "goldCostPanel";
    // What counts is whether a price is set, not its amount: a cost of 0 still shows the cost
    // panel and hides the content.
    auto hasCost = [this] { return bool(box_.boundDiamondCost); };
    return {
        {"bgBox/title/Text", says([this] { return box_.title; })},
        {site + "Context", saysInLine([this] { return box_.content; }),
         showsWhile([this] { return !box_.boundDiamondCost; })},
        {cost, showsWhile(hasCost)},
        {cost + "/bContext", label("Gold_Uesup_Text2")},
        {cost + "/bText", says([this] { return box_.boundDiamondCost.value_or(0); })},
        {cost + "/Context", label("Gold_Uesup_Text")},
        {cost + "/Text", says(&Panel::extraDiamonds)},
        {site + "CoinIcon", sprite([this] { return box_.icon; }),
         showsWhile([this] { return !box_.icon.empty(); })},
        {site + "Toggle", showsWhile([this] { return !box_.toggleText.empty() || box_.toggleIsOn; })},
        {site + "Toggle/Label", says([this] { return box_.toggleText; })},
        {site + "btnGrid/OK", press(&Panel::agree)},
        {site + "btnGrid/OK/Text", says([this] { return textOrPhrase(box_.sureText, "SURE"); })},
        {site + "btnGrid/cancel", quits(&Panel::refuse)},
        {site + "btnGrid/cancel/Text", says([this] { return textOrPhrase(box_.cancelText, "CANCEL"); })},
    };
  }

  static std::string textOrPhrase(const std::string& text, std::string_view key) {
    return text.empty() ? ScriptCallHost::phrase(key) : text;
  }
  int64_t extraDiamonds() const {
    return PlayerInfo::checkCurrencyEnough(CurrencyType::boundDiamonds, box_.boundDiamondCost.value_or(0))
        .extra;
  }

  // The answer may ask the next question on this screen.
  void agree() {
    // A local copy, because the next question's Show() replaces box_, and with it the callback
    // that is still running. The toggle is read before Close() for the same reason: Show() sets it
    // anew.
    auto sure = box_.sure;
    bool isOn = child("bgBox/PanelSite/Toggle").isOn();
    // Lives until sure() has returned, so the whole answer runs under the moment at which the
    // question was asked. A refusal has no such scope.
    const message::Agreeing agreeing(box_.asked);
    Close();
    sure(isOn);
  }
  void refuse() {
    auto cancel = box_.cancel;
    Close();
    cancel();
  }

  MessageBox box_;

 public:
  // Toggle, alignment and icon position are written to the nodes once, not through controls(), so
  // the player's tap on the toggle stays until agree() reads it. An unset alignment or position
  // leaves the node as it stands.
  void Show(const MessageBox& box) {
    box_ = box;
    Node site = child("bgBox/PanelSite");
    site.child("Toggle").setOn(box.toggleIsOn);
    if (box.alignment) site.child("Context").setAlignment(*box.alignment);
    if (box.iconPosition) site.child("CoinIcon").setPosition(*box.iconPosition);
  }
};

const Screen<MessageBox> TeamBoxPanel{
    .path = "manager/MessageBoxTeamPanel", .chain = Chains::questionScreens, .layer = 2};
const Screen<MessageBox> CoinBoxPanel{
    .path = "ui/Common/CoinCostPanel", .chain = Chains::messageBoxScreens, .layer = 1};
// Each of the three screens needs its entry here to be run by this class.
const PanelClass boxes[] = {
    PanelClass::of<Panel>(MessageBoxPanel), PanelClass::of<Panel>(TeamBoxPanel),
    PanelClass::of<Panel>(CoinBoxPanel)};

}  // namespace

void MessageBoxManager::openTeamBox(const MessageBox& box) {
  TeamBoxPanel.openAnother("UI/Prefabs/Common/MessageBoxTeamPanel", box);
}

// The price is appended as an item tag: content "Pay " with 50 coins becomes "Pay <Item size=30
// style=1 cfgid=N>50", N being the item that stands for coinType. The tag relies on Context being
// filled with saysInLine(). `sure` takes no argument, so the toggle's state isn't passed on.
void MessageBoxManager::openCoinBox(
    std::string content, int64_t coinType, int64_t coins, Callback<> sure, Callback<> cancel) {
  std::string price = str("<Item size=30 style=1 cfgid=", CurrencyType::asItem(coinType), ">", coins);
  CoinBoxPanel.openAnother(
      "UI/Prefabs/Common/CoinCostPanel", {.content = content + price, .sure = sure, .cancel = cancel});
}

MODULE("manager/MessageBoxManager", MessageBoxManager, knownAs("CoinCostPanel", openCoinBox))

}  // namespace layer
