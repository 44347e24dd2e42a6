/*
 * Lets the player pick a kind of dungeon, an item to win there, the dungeons to sweep and the
 * options, and hands the result to the progress panel. One thing leads to the next: kind_ gives
 * entries(), item_ selects among them in chosenEntry(), and that row gives the dungeons and the
 * options. All of this is worked out anew whenever it is needed, so news from the server only has
 * to redraw. Kind and item last as long as the page, while the ticks of dungeons and options go
 * into settings.
 */
#include "config/ItemType.h"
#include "core/lookUp.h"
#include "features/assistant/AssistantWindow.h"
#include "features/assistant/DungeonSweep.h"
#include "features/promotions/PromotionCenterManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/DungeonHubManager.h"
#include "schema/DungeonManager.h"
#include "schema/SeaOfAbyssManager.h"
#include "schema/SecretDungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/forMe.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace AssistantManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> AssistantDungeonSweepPage{.path = "ui/AiFriday/AiFridayLogicC", .chain = 1001, .later = true};
const FeatureTab tab{
    window,
    dungeonSweepPage,
    {.name = "AssistantPlay_Text008",
     .show = [] { AssistantDungeonSweepPage.Open(); },
     .hide = [] { AssistantDungeonSweepPage.Close(); }}};

using Row = HelperSweep2NewRow;

// The table's rows for this player's career. Those without an item are the titles of the kinds; the others
// tell what can be won in dungeons of a kind (0: of any).
List<Row> rowsOf(bool areTitles, int64_t kind = 0) {
  List<Row> rows;
  for (const Row& row : HelperSweep2NewData.rows()) {
    const bool isTitle = !row.Item;
    if (isForMe(row.Career) && isTitle == areTitles && (!kind || row.Type == kind)) rows.push_back(row);
  }
  std::ranges::stable_sort(rows, {}, &Row::Order);
  return rows;
}
List<int64_t> masteredDungeons(const Row& row) {  // the hardest first
  List<int64_t> ids;
  for (int64_t id : row.DungeonId)
    if (isMastered(static_cast<DungeonKind>(row.Type), id)) ids.push_back(id);
  // The ids stand in for difficulty: a larger id counts as harder.
  std::ranges::sort(ids, std::greater());
  return ids;
}
// The options of an entry: (number, 1 where it is on by default).
List<List<int64_t>> optionsOf(const Row& row) {
  auto options = row.Set;
  // Callers read option[0] and option[1] without a check, so shorter entries have to go here.
  erase_if(options, [](const auto& option) { return option.size() < 2; });
  return options;
}
std::string nameOf(int64_t dungeonId) { return DungeonBaseNewData.Get(dungeonId).orEmpty().DungeonName; }

// Dungeons to sweep: by their kind, and by what can be won there.
class Page final : public PanelScript {
  Controls controls() override {
    return {
        {"Kind", hidden()},
        {"Kinds", copies(
                      "Kind", [] { return rowsOf(true); }, &Page::drawKind)},
        {"Entry", hidden()},
        {"None", label("AiHelperText007"), showsWhile([this] { return isUnfolded_ && entries().empty(); })},
        {"Title", label("AssistantPlay_Text067")},
        {"Dungeon", hidden()},
        {"Dungeons", copies("Dungeon", &Page::chosenDungeons, &Page::drawDungeon)},
        {"Option", hidden()},
        {"Options", copies(
                        "Option", [this] { return optionsOf(chosenEntry()); }, &Page::drawOption)},
        {"Btn_Default", label("AssistantPlay_Text022"), press(&Page::reset)},
        {"Btn_Choose", label("AiHelperText004"), press(&Page::chooseDungeons)},
        {"Btn_Start", label("AssistantPlay_Text075"), press(&Page::startSweep)},
    };
  }
  void enable() override {
    on(&Page::hear<msg::GS2U_DungeonOrnamentInfoRet>);
    on(&Page::hear<msg::GS2U_DungeonDragonInfoRet>);
    redrawsOn(StoryDungeonManager::changed);
    send(msg::U2GS_DungeonOrnamentInfo{}, quietly);
    send(msg::U2GS_ActiveExtendDungeonInfo{}, quietly);
    StoryDungeonManager::askForElitesQuietly();
    send(msg::U2GS_DungeonDragonInfo{}, quietly);
  }
  // The contents of the record aren't read here; the redraw works out the lists again.
  template <class Record>
  void hear(const Record&) {
    redraw();
  }

  List<Row> entries() const {
    List<Row> rows = rowsOf(false, kind_);
    // A row stays only if at least one of its dungeons is mastered, so each listed entry has
    // something to choose from.
    erase_if(rows, [](const Row& row) { return masteredDungeons(row).empty(); });
    return rows;
  }
  Row chosenEntry() const {  // without a choice the first one
    const auto all = entries();
    const auto found = lookUp(all, item_, &Row::Item);
    if (found) return *found;
    // An item that is 0 or no longer listed falls back to the first entry; without entries an
    // empty row keeps the lists below it empty.
    return all.empty() ? Row() : all[0];
  }
  List<int64_t> chosenDungeons() const {
    List<int64_t> ids = masteredDungeons(chosenEntry());
    // The switch belongs to the dungeon, not to the entry: one that is removed here is also gone
    // from other entries that list it.
    erase_if(ids, [](int64_t id) { return !dungeonSwept(id).isOn(); });
    return ids;
  }

  void drawKind(Node node, const Row& row) {
    constexpr int64_t ofStory = 6, ofAbyss = 12;
    // Only story and abyss have a promotion number. For other kinds it is 0, and isMultiplied
    // stays false whatever multipleOf(0) returns.
    const int64_t promotion = row.Type == story ? ofStory : row.Type == abyss ? ofAbyss : 0;
    const auto multiple = PromotionCenterManager::multipleOf(promotion);
    const bool isMultiplied = promotion && multiple && multiple->m_multiNum > 0;
    node.child("Text").setText(phrase(row.Describe));
    node.child("Multiple").setActive(isMultiplied);
    if (isMultiplied) node.child("Multiple").setText(phrase("AssistantPlay_Text044", multiple->m_multiNum));
    node.child("Chosen").setActive(row.Type == kind_);
    const bool isOpen = isUnfolded_ && row.Type == kind_;
    node.child("Arrow").setRotation({isOpen ? 180. : 0., 0, 0});  // up while its entries are listed below it
    copyForEach(
        node.child("Entries"), child("Entry"), isOpen ? entries() : List<Row>(),
        [this](Node entry, const Row& shown) { drawEntry(entry, shown); });
    node.child("Btn").onPress([this, kind = row.Type] {
      // Has to come before kind_ is set. With kind 2 unfolded, a tap on 2 gives false || false and
      // folds it; a tap on 3 gives true and moves the unfolded list there.
      isUnfolded_ = kind != kind_ || !isUnfolded_;
      // Unfolding begins with the first entry again, even for the same kind; folding keeps the
      // choice.
      if (isUnfolded_) item_ = 0;
      kind_ = kind;
      redraw();
      if (!isUnfolded_) return;
      for (std::string_view list : {"Kinds", "Dungeons"}) child(list).scrollTo(0);
    });
  }
  void drawEntry(Node node, const Row& row) {
    const std::string name = row.Describe.empty() ? "" : phrase(row.Describe);
    node.child("Name").setText(name.empty() ? ScriptCallHost::GetItemName(row.Item) : name);
    node.child("Chosen").setActive(row.Item == chosenEntry().Item);
    ItemCellData cell{.m_itemId = row.Item};
    if (ScriptCallHost::GetItemType(row.Item) == ItemType::equipment) cell.quality = cell.m_star = 3;
    clearCells(node.child("Item"));
    ItemDisplay::showItem(node.child("Item"), cell, {.isCompared = false});
    node.onPress([this, item = row.Item] {
      // item_ may be 0 while the first entry shows as chosen, so the first tap on that entry
      // counts as another item and scrolls too.
      const bool isOther = std::exchange(item_, item) != item;
      redraw();
      if (isOther) child("Dungeons").scrollTo(0);
    });
  }
  void drawDungeon(Node node, int64_t id) {
    node.child("Name").setText(nameOf(id));
    node.child("Btn_Remove").onPress([this, id] {
      dungeonSwept(id).set(false);
      redraw();
    });
  }

  // An option {3, 1} is number 3 and on by default, {4, 0} is number 4 and off. The entry isn't
  // passed on, so entries that have the same option share its setting.
  static Setting settingOf(const List<int64_t>& option) { return sweepOption(option[0], option[1] == 1); }
  void drawOption(Node node, const List<int64_t>& option) {
    node.child("Text").setText(
        phrase(HelperSetNewData.Get(key(int64_t{ofDungeons}, option[0])).orEmpty().Describe));
    drawToggle(
        node.child("Toggle"), settingOf(option).isOn(), [option](bool on) { settingOf(option).set(on); });
  }
  // Writes the defaults of the chosen entry's options only; the ticked dungeons stay as they are.
  void reset() {
    for (const auto& option : optionsOf(chosenEntry())) settingOf(option).set(option[1] == 1);
    redraw();
  }

  void chooseDungeons() {
    const List<int64_t> all = masteredDungeons(chosenEntry());
    if (all.empty()) return say("AiHelperText007");
    TickList list{.title = "AiHelperText004"};
    for (int64_t id : all) list.rows.push_back({nameOf(id), dungeonSwept(id).isOn()});
    // The places are positions in all, which is copied so that later news can't shift them. With
    // all {105, 103, 101} and places {0, 2}, dungeons 105 and 101 are switched on and 103 off.
    list.sure = whileHere([this, all](const List<int64_t>& places) {
      auto keep = [this, all, places] {
        for (int64_t place = 0; place < all.size(); ++place)
          dungeonSwept(all[place]).set(contains(places, place));
        redraw();
      };
      // Agreeing without a tick would switch off all the dungeons of the entry, so this asks once
      // more.
      if (!places.empty()) return keep();
      CommonNotice::confirm(
          {.content = phrase("AssistantPlay_Text070"),
           .buttons = {{phrase("CANCEL")}, {phrase("SURE"), whileHere(keep)}}});
    });
    TickListPanel.Open(list);
  }
  void startSweep() {
    if (!timeRuns()) return say("AssistantPlay_Text003");
    // The kind fits the dungeons, because chosenEntry() looks only among the rows of kind_.
    DungeonSweep::Selection wanted{static_cast<DungeonKind>(kind_), chosenDungeons()};
    if (wanted.dungeons.empty()) return say("AssistantPlay_Text076");
    for (const auto& option : optionsOf(chosenEntry()))
      if (settingOf(option).isOn()) wanted.options.push_back(option[0]);
    DungeonSweepProgressPanel.Open(wanted);
  }

  int64_t kind_ = story;
  bool isUnfolded_ = true;  // the entries of that kind show
  int64_t item_ = 0;        // of the entry that is chosen
};

}  // namespace

SCREEN(AssistantDungeonSweepPage, Page)

}  // namespace layer
