/*
 * Lists the entries of a category, filters them by the typed text and runs the one that is
 * pressed. Opening a category fills all_ and shows a copy of it, while a search reads all_ and
 * replaces only shown_, so one search never narrows the next. The chosen count lives in the
 * module's state, outside the panel, where chosenCount() reads it too.
 */
#include "schema/TesterToolsPanel.h"
#include "core/ModuleState.h"
#include "features/testers/TesterLinesPanel.h"
#include "features/testers/TextPattern.h"
#include "features/testers/testers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace testers;

namespace {

struct State {
  int64_t count = 1;
};
ModuleState<State> state;

// The testers' panel: here they get any item, try every jump, and send commands to the server.
class ToolsPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"QuitBtn", press(&ToolsPanel::Close)},
        {"ComUI_currencyBarGroup", CommonUI::topCoinBar([] { return WayBack(); })},
        {"InputField", typed()},
        {"Search", press(&ToolsPanel::search)},
        {"GM", press([] { TesterLinesPanel.Open(); })},
        {"Types", copies("Types/Type", categories, &ToolsPanel::drawCategory)},
        countToggle("Counts/Button1", 1),
        countToggle("Counts/Button5", 10),
        countToggle("Counts/Button10", 100),
        countToggle("Counts/Button20", 500),
        countToggle("Counts/Button50", 1000),
        countToggle("Counts/Button10000", 5000),
        {"List", rows([this] { return shown_.size(); }, &ToolsPanel::drawEntry)},
    };
  }
  void drawCategory(Node button, const Category& category) {
    button.setText(ScriptCallHost::phrase(category.name));
    button.onPress(whileHere([this, &category] { open(category); }));
  }
  Control countToggle(std::string_view toggle, int64_t count) {  // the nodes' names tell other numbers
    return {
        toggle, Trait{.bind = [this](Node node) { node.setToggleGroup(child("Counts")); }}, says(count),
        onWhile([count] { return count == state->count; }), toggles([count](bool on) {
          // Only the toggle that goes on writes its count. Another one in the group goes off at
          // the same time, and its report must not overwrite the choice.
          if (on) state->count = count;
        })};
  }
  void drawEntry(Node cell, int64_t index) {
    const Entry& entry = shown_[index];
    cell.setText(category_->label ? category_->label(entry) : entry.text);
    // The entry and its action are copied, because a search can replace shown_ while the cell's
    // handler still exists. The field's text and the count are read at the moment of the press.
    cell.onPress(whileHere([this, cell, entry, press = category_->press] {
      press(entry, {cell, child("InputField").text(), state->count});
    }));
  }

  void open(const Category& category) {
    // Only the address is kept, here and in the buttons, so the categories must stay in place
    // while the panel uses them.
    category_ = &category;
    all_ = category.entries();
    showEntries(all_);
  }
  // Takes the list by value, so all_ stays whole when a category is opened. The category's hint is
  // said for search results as well. shown_ must be replaced before the redraw, which takes the
  // number of rows from it.
  void showEntries(List<Entry> entries) {
    shown_ = std::move(entries);
    if (!category_->hint.empty()) say(category_->hint);
    redraw();
    child("List").scrollTo(0);
  }
  void search() {
    const std::string text = child("InputField").text();
    if (text.empty()) return say("请输入");
    const TextPattern pattern(text);
    List<Entry> found;
    for (const Entry& entry : all_)
      if (pattern.isIn(entry.text)) found.push_back(entry);
    showEntries(std::move(found));
  }

  void enable() override {
    keep(message::subscribe<msg::GS2U_GemAddLevel>([] {}));  // it answers a command; nobody else hears it
    // A category that is already set stays, as it is cleared in gone(). One with this name must
    // exist, because the found element is used directly: rename both together.
    if (!category_) open(*std::ranges::find(categories(), "跳转测试", &Category::name));
  }
  void gone() override {
    category_ = nullptr;  // the panel always opens with the same category
    // The callback is taken out before it runs, so it can't run twice for one visit.
    std::exchange(closed_, {})();
  }

  const Category* category_ = nullptr;
  List<Entry> all_, shown_;
  Callback<> closed_;

 public:
  // Fills in the item's name but starts no search. Without an item the field keeps its text.
  void Show(const CommonNotice::ItemWanted& wanted) {
    closed_ = wanted.callback;
    if (wanted.itemId) child("InputField").setText(ScriptCallHost::GetItemName(wanted.itemId));
  }
};

}  // namespace

int64_t testers::chosenCount() { return state->count; }

SCREEN(CommonNotice::TesterToolsPanel, ToolsPanel)

}  // namespace layer
