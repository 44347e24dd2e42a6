/*
 * Shows how a fight stands: two toggles, a ranking, and lines of label and value sorted into
 * groups. Show replaces info_ as a whole, while the refresh methods, which implement
 * BattleStatusView, change a part of it and draw just that part again. A line is found by its tag,
 * and its row by group and tag.
 */
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {

using namespace CommonUI;

namespace {

class Panel final : public PanelScript, public BattleStatusView {
  Controls controls() override {
    // The inner lambda refers to the toggle inside info_ and not to a copy, so it sees the text
    // that a later Show assigns there.
    auto shows = [](const BattleStatus::Toggle& toggle) { return [&] { return !toggle.text.empty(); }; };
    return {
        {"First", toggles([this](bool on) { info_.first.turned(on); }), showsWhile(shows(info_.first))},
        {"First/Text", says([this] { return info_.first.text; })},
        {"Second", toggles(&Panel::openSecond), showsWhile(shows(info_.second))},
        {"Second/Text", says([this] { return info_.second.text; })},
        {"Ranks", showsWhile([this] { return !info_.ranks.empty(); })},
        {"Ranks/Title", says([this] { return info_.rankTitle; })},
        {"Ranks/List",
         rows(
             [this] { return info_.ranks.size(); },
             [this](Node row, int64_t index) { row.child("Text").setText(info_.ranks[index]); })},
    };
  }
  void awake() override { keep(battleStatus.take(*this)); }

  // The second toggle opens a screen. It turns off again at once, so that the next tap opens the screen anew.
  void openSecond(bool on) {
    // Ignores the turning off, so that the reset below can't open the screen a second time.
    if (!on) return;
    info_.second.turned(on);
    child("Second").setOn(false);
  }

  // Without `shows` the line stays as visible as it was. A plain value also ends the line's
  // countdown, and a tag that no line has changes nothing.
  void refreshValue(std::string_view tag, std::string value, std::optional<bool> shows) override {
    for (auto& line : info_.lines) {
      if (line.tag != tag) continue;
      line.value = std::move(value);
      line.secondsLeft.reset();
      line.isVisible = shows.value_or(line.isVisible);
      return draw(line);
    }
  }
  void refreshLine(const BattleStatusLine& changed) override {
    for (auto& line : info_.lines)
      if (line.tag == changed.tag) return draw(line = changed);
  }
  void refreshRankList(const List<std::string>& ranks) override {
    info_.ranks = ranks;
    redraw();
  }

  void draw(const BattleStatusLine& line) {
    Node row = child(str("Group", line.group)).child(line.tag);
    row.setActive(line.isVisible);
    row.child("Label").setText(line.labelText);
    Node value = row.child("Value");
    // The row is used again for each new value, so an earlier countdown must stop before another
    // text is set.
    value.stopCountDown();
    // valueColor comes without its hash sign: "ff0000" becomes "#ff0000".
    const std::string text =
        line.valueColor.empty() ? line.value : Markup::withColour("#" + line.valueColor, line.value);
    if (line.secondsLeft) value.countDown(text, *line.secondsLeft, Node::Timer::minutes, line.timeUp);
    else value.setInLineText(text);
  }

  BattleStatus info_;

 public:
  void Show(const BattleStatus& info) {
    // The old rows are found through the old info_, so they must go before it is overwritten.
    for (const auto& line : info_.lines) child(str("Group", line.group)).child(line.tag).destroy();
    info_ = info;
    if (info.parent) root().setParent(info.parent);
    for (const auto& line : info_.lines) guarded([&] { draw(line); });
  }
};

}  // namespace

SCREEN(BattleStatusPanel, Panel)

}  // namespace layer
