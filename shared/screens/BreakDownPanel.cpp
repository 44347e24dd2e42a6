/*
 * Lets the player choose pieces, shows what they would give and sends the request to break them
 * down. Show() takes the feature's definition and chooses the first pieces; taps and filters then
 * change chosen_, from which cells, gains and price are drawn. breakDownChosen() asks about
 * precious pieces if need be, and notes the expected gains before it sends. The handler of the
 * reply calls BreakDown::tellDone(), which announces those gains, tells the open panel and raises
 * the feature's event. The gains live outside the panel, so they can be announced even if it has
 * closed.
 */
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/message.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/screens/BreakDown.h"
#include "shared/screens/Effect.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

const Screen<BreakDown> anyCard{.path = BreakDown::screen};

// What the pieces that the server was asked to break down will give, by the event and line of the screen.
AccountState<std::map<std::pair<std::string, std::string>, List<ItemCellData>>> awaitedGains;

// What tellDone() needs of an open panel. The protected destructor keeps anyone from deleting a
// panel through this type.
struct Done {
  virtual void brokenDown(std::string_view changed, std::string_view line) = 0;

 protected:
  ~Done() = default;
};
ViewSlot<Done> doneView;

// Orders nodes by their key, so that they can stand in the sets and the map below.
struct Earlier {
  bool operator()(Node a, Node b) const { return a.key() < b.key(); }
};

class BreakDownPanel final : public PanelScript, public Done {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BreakDownPanel::Close)},
        {"Title", says([this] { return phrase(definition_.titleKey); })},
        {"Hint", label("Constellation_Desc65")},
        {"Filters", copies(
                        "Filter", [this] { return definition_.filters; }, &BreakDownPanel::drawFilter)},
        {"Grid", rows(&BreakDownPanel::cellCount, &BreakDownPanel::drawItem)},
        {"GainsText", label("AutoExport2191"), showsWhile([this] { return bool(definition_.gives); })},
        {"Gains", copies("Gains/Gain", &BreakDownPanel::gains, &BreakDownPanel::drawGain)},
        {"Btn_Resolve", says([this] { return phrase(definition_.buttonKey); }),
         press(&BreakDownPanel::breakDownChosen)},
        {"Double", showsWhile([this] { return bool(definition_.askTwice); }), label("BreakDown_Double"),
         onWhile([this] { return isDouble_; }), toggles([this](bool on) {
           // The redraw brings the gains and the price in line with the new choice.
           isDouble_ = on;
           redraw();
         })},
        {"Price", showsWhile([this] { return isDouble_ && !chosen_.empty(); }),
         costs([this] { return definition_.twiceCosts(idsOf(items_, chosen_)); })},
        {"Tog_Auto", showsWhile([this] { return !definition_.automatic.empty(); }), label("BreakDown_Auto"),
         onWhile([this] {
           return !definition_.automatic.empty() && PlayerPrefs::GetInt(definition_.automatic) != 0;
         }),
         toggles([this](bool on) {
           if (!definition_.automatic.empty()) PlayerPrefs::SetInt(definition_.automatic, on);
         })},
    };
  }
  // May run before Show() has given a definition; then there is nothing to read, and Show() does
  // the rest. When the panel is enabled again, the definition it still holds is used.
  void enable() override {
    keep(doneView.take(*this));
    on(ItemBags::itemsChanged, [this] {  // the bag may change after the server's answer
      // No redraw here: this only keeps the list fresh for the next one.
      if (definition_.items) items_ = definition_.items();
    });
    if (!definition_.items) return;
    followChanges();
    items_ = definition_.items();
  }
  // Both enable() and Show() call this, since the event's name comes with the definition. The
  // subscription has its own field so that a new definition can replace it and disable() can end
  // it.
  void followChanges() {
    changes_ = eventHub::subscribe(definition_.changed, whileHere(&BreakDownPanel::readItems));
  }
  void disable() override {
    changes_.end();
    effects_.end();
  }
  // Leaves chosen_ alone. Ids whose pieces have gone do no harm there, as idsOf() passes over
  // them.
  void readItems() {
    items_ = definition_.items();
    redraw();
  }
  void brokenDown(std::string_view changed, std::string_view line) override {
    // Two screens may name the same event, so the line has to match too.
    if (changed != definition_.changed || line != definition_.line) return;
    chosen_.clear();
    if (definition_.preselected)  // a little later, as the bag may change after the answer
      after(0.6, &BreakDownPanel::choosePreselected, "BreakDownPanel_Choose");
    effects_.end();
    // Emptying asked_ keeps a second answer from playing the effect on the same cells again.
    for (Node cell : std::exchange(asked_, {}))  // cells may be gone by now
      if (cell) effects_.show(cell, "Prefabs/VFX/UI/Fx_UI_fuwenfenjie_1");
    Node flight = child("Move");  // it hides between the flights, and the last one has moved it
    flight.setPosition({});
    flight.setActive(true);
    effects_.show(flight, "Prefabs/VFX/UI/Fx_UI_fuwenfenjie_2");
    flight.play("RunePanel_MoveVfx", whileHere([this, flight] {
                  effects_.show(flight, "");
                  flight.setActive(false);
                  // The flight may end after the panel has been hidden.
                  if (isShown()) effects_.show(child("GainsText"), "Prefabs/VFX/UI/Fx_UI_fuwenfenjie_3");
                }));
  }

  void drawFilter(Node list, const BreakDown::Filter* filter) {
    // A list is drawn many times but needs its handler once. The handler looks the filter up by
    // node when the player chooses, so it follows a later change of the filter behind that node.
    const bool isNew = filters_.insert_or_assign(list, filter).second;
    const auto options = filter->options();
    list.setOptions({options.begin(), options.end()});
    // Turns a value that counts from the end into an index: of 4 options, value 1 is index 3 and
    // value 4 is index 0.
    list.setChoice(options.size() - filter->value());
    if (!isNew) return;
    chooses([this, list](int64_t option) {
      filters_.at(list)->choose(option);
      // A new filter starts afresh: pieces the player took out under the old one may be chosen
      // again.
      spared_.clear();
      choosePreselected();
    }).bind(list);
  }
  int64_t cellCount() const {
    constexpr int64_t inRow = 11;
    // Fills up the last row: a bagSize of 50 gives 55 cells, and 55, a full row already, gives 66.
    // More items than that get a cell each.
    return std::max(
        items_.size(), definition_.bagSize ? definition_.bagSize + inRow - definition_.bagSize % inRow : 0);
  }

  // Chooses the pieces that `preselected` wants, but none that the player has taken out. Pieces that reach
  // the bag later are chosen when this runs again: after a break-down, or when a filter changes.
  void choosePreselected() {
    items_ = definition_.items();
    // Pieces that the player added by hand are dropped here too, unless `preselected` wants them.
    chosen_.clear();
    for (const auto& item : items_)
      if (item.m_id && !spared_.contains(item.m_id) && definition_.preselected &&
          definition_.preselected(item))
        chosen_.insert(item.m_id);
    redraw();
  }
  // Follows the order of the items, not of the ids, and leaves out ids that have no piece any
  // more: items 7 and 9 with 5 and 7 chosen give just 7.
  static List<int64_t> idsOf(const List<ItemCellData>& items, const std::set<int64_t>& chosen) {
    List<int64_t> ids;
    for (const auto& item : items)
      if (chosen.contains(item.m_id)) ids.push_back(item.m_id);
    return ids;
  }

  void drawItem(Node row, int64_t index) {
    Node icon = row.child("Icon");
    clearCells(icon);
    // The index is tested first, because the grid may have more cells than there are items. Cells
    // past the end still have to pass the lines below, which clear the mark and the entry in
    // going_ that an earlier piece may have left.
    const bool goes = index < items_.size() && chosen_.contains(items_[index].m_id);
    row.child("Chosen").setActive(goes);
    if (goes) going_.insert(icon);
    else going_.erase(icon);
    if (index >= items_.size()) return;
    const ItemCellData& item = items_[index];
    // Keeps the id and not the index, as the list may have changed by the time of the tap.
    ItemDisplay::showItem(icon, item).frame.onPress(whileHere([this, id = item.m_id] {
      if (!id) return;
      if (chosen_.erase(id)) {
        // Remembered so that choosePreselected() doesn't bring the piece back. Choosing it by hand
        // lifts that.
        spared_.insert(id);
      } else {
        chosen_.insert(id);
        spared_.erase(id);
      }
      redraw();
    }));
  }
  // Works on a definition that is handed in, so that a request can use the copy it was made with.
  // An amount below 1 counts as 1, then doubles if asked: 0 gives 1 or 2, and 3 gives 3 or 6.
  // Without ids the amounts stay as `gives` returned them.
  static List<ItemCellData> gainsOf(const BreakDown& definition, const List<int64_t>& ids, bool isDouble) {
    auto gains = definition.gives ? definition.gives(ids) : List<ItemCellData>();
    if (!ids.empty())
      for (auto& gain : gains) gain.m_itemNum = (isDouble ? 2 : 1) * std::max<int64_t>(gain.m_itemNum, 1);
    return gains;
  }
  List<ItemCellData> gains() const {
    auto gains = gainsOf(definition_, idsOf(items_, chosen_), isDouble_);
    // Added for display only. The gains noted for the answer come straight from gainsOf(), so this
    // extra item isn't announced.
    if (definition_.material && !std::ranges::count(gains, definition_.material, &ItemCellData::m_itemId))
      gains.push_back({.m_itemId = definition_.material});
    return gains;
  }
  static void drawGain(Node row, const ItemCellData& gain) {
    row.child("Icon").setItemIcon(gain.m_itemId);
    row.child("Held").setText(ScriptCallHost::GetNumberString(ItemBags::countOf(gain.m_itemId)));
    row.child("Gain").setText(str("+", ScriptCallHost::GetNumberString(gain.m_itemNum)));
  }

  void breakDownChosen() {
    if (idsOf(items_, chosen_).empty()) return say(definition_.noneKey);
    // Copies the definition, the choice and the doubling, because a question may stay open while
    // the panel changes. The cells are copied as well, but reach asked_ only once the request has
    // gone out.
    auto ask = [definition = definition_, chosen = chosen_, isDouble = isDouble_,
                wentOut = whileHere([this, going = going_] {
                  asked_ = going;  // kept for the effects, as the bag may change before the answer
                })] {
      // Without pieces that have left the bag while the question was open.
      const auto ids = idsOf(definition.items(), chosen);
      if (ids.empty()) return;
      const std::pair line(definition.changed, std::string(definition.line));
      // Noted before sending, so that the gains are there when the answer comes. The entry of an
      // earlier request is kept aside in `last`.
      const auto last = std::exchange((*awaitedGains)[line], gainsOf(definition, ids, isDouble));
      const auto press = [&] { (isDouble ? definition.askTwice : definition.ask)(ids); };
      // The entry serves as the sign: if it is missing afterwards, nothing was sent, and `last`
      // goes back in its place.
      message::followPress(press, {.otherwise = [line] { awaitedGains->erase(line); }});
      // If this request was held back, the one before it still waits for its answer.
      if (awaitedGains->contains(line)) wentOut();
      else (*awaitedGains)[line] = last;
    };
    List<ItemCellData> precious = items_;
    erase_if(precious, [this](const ItemCellData& item) {
      return !definition_.precious || !chosen_.contains(item.m_id) || !definition_.precious(item);
    });
    if (precious.empty() || !ServerValueManager::isNewDayFor(definition_.dayMark)) return ask();
    // Gives the amounts of the precious pieces by id, read afresh at each call. With three of
    // piece 7 at first, both a growth to five and its loss from the bag make a different map.
    auto counts = [definition = definition_, ids = idsOf(precious, chosen_)] {  // a stack may grow meanwhile
      std::map<int64_t, int64_t> all;
      for (const ItemCellData& item : definition.items())
        if (contains(ids, item.m_id)) all[item.m_id] = item.m_itemNum;
      return all;
    };
    CommonNotice::confirm(
        {.title = phrase("Yingqin_text100"),
         .content = definition_.warning ? definition_.warning(precious[0]) : std::string(),
         .items = definition_.showsPrecious ? precious : List<ItemCellData>(),
         .showsToggle = true,
         .toggleText = phrase("AutoExport2107"),
         .buttons = {
             {.text = phrase("fuwentext26"), .image = "Atlas00/H00_btn_da02"},
             {.text = phrase("fuwentext25"),
              .press =
                  [ask = unlessChanged(counts, ask), mark = definition_.dayMark](bool asksNoMore) {
                    // Only the button that agrees has a handler, so ticking the box and declining
                    // leaves the question on for today.
                    if (asksNoMore) ServerValueManager::markToday(mark);
                    ask();
                  },
              .image = "Atlas00/H00_btn_da02"}}});
  }

  BreakDown definition_;
  Subscription changes_;
  List<ItemCellData> items_;
  // A tap moves an id from one set to the other, so a piece that was taken out isn't chosen as
  // well.
  std::set<int64_t> chosen_, spared_;
  Function<List<int64_t>()> settings_ = [this] {
    List<int64_t> values;
    for (const BreakDown::Filter* filter : definition_.filters) values.push_back(filter->value());
    return values;
  };
  // These are built from the sets and settings_, so they have to be declared after them.
  KeptChoice kept_{*this, "Grid", chosen_, settings_}, keptOut_{*this, "Spared", spared_, settings_};
  bool isDouble_ = false;
  KeptChoice keptDouble_{*this, "Double", isDouble_};
  // The cells of the chosen pieces: now, and when the server was asked.
  std::set<Node, Earlier> going_, asked_;
  std::map<Node, const BreakDown::Filter*, Earlier> filters_;  // by the node of the list that offers them
  Effects effects_;

 public:
  // The definition comes first, since the calls below read it. spared_ is emptied before the
  // choice, or pieces taken out under the last definition would be passed over.
  // choosePreselected() also reads the items and redraws.
  void Show(const BreakDown& definition) {
    definition_ = definition;
    isDouble_ = false;
    spared_.clear();
    followChanges();
    choosePreselected();
  }
};

}  // namespace

// The upper bound matters when the list has become shorter: a stored 5 reads as 3 once there are 3
// options.
int64_t BreakDown::Filter::value() const {
  return std::clamp<int64_t>(
      PlayerPrefs::GetInt(str(PlayerInfo::me().id, setting), usual), 1, options().size());
}
// Takes an index and stores its distance from the end: of 4 options, index 0 is stored as 4 and
// index 3 as 1. Options added in front thus don't shift the player's choice.
void BreakDown::Filter::choose(int64_t option) const {
  PlayerPrefs::SetInt(str(PlayerInfo::me().id, setting), options().size() - option);
  PlayerPrefs::Save();
}

void BreakDown::tellDone(std::string_view changed, std::string_view textKey, std::string_view line) {
  if (!textKey.empty()) say(textKey);
  SFXManager::Play2DSound("*longyinfenjie");
  // Takes the entry out, so that a second answer doesn't announce the same gains again. Without an
  // entry, just the text and the sound are given.
  if (auto gains = awaitedGains->extract({std::string(changed), std::string(line)}))
    for (const auto& gain : gains.mapped())
      say("ItemDropText", ItemDisplay::itemName(gain.m_itemId, gain.quality),
          std::max<int64_t>(gain.m_itemNum, 1));
  // Before the event, because the panel empties its choice here and the redraw that the event sets
  // off should show it empty.
  doneView.tell(&Done::brokenDown, changed, line);
  eventHub::emit(changed);
}

SCREEN(anyCard, BreakDownPanel)

}  // namespace layer
