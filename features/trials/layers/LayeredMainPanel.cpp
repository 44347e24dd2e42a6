/*
 * Shows an activity before the player enters it, with its hours, rewards, entries and what others
 * have found, and lists all finds in a second screen. The main panel works on a copy of the
 * server's record, which Show takes and each change event renews while the activity is still
 * listed. Show also asks for the finds, which reach the panel later through that same event. The
 * table takes its finds once, when it opens. A tap on an item there shows tips at once, but for
 * equipment the server has to be asked first.
 */
#include "config/Chains.h"
#include "core/timeText.h"
#include "features/promotions/PromotionCenterManager.h"
#include "features/trials/layers/LayeredActivity.h"
#include "host/Texts.h"
#include "schema/PropertiesManager.h"
#include "screens/PanelScript.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/attributes/PropertyList.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonRewards.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/Sections.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

const Screen<Sections> DroppedPieceTips{
    .path = Sections::screen, .name = "FoundPieceTips", .chain = Chains::tipsScreens, .layer = 3};

// The activity's main screen: its hours and rewards, the entries left, and what others have found there.
class MainPanel final : public PanelScript {
  using Hours = LayeredActivity::Hours;

  Controls controls() override {
    return {
        {"QuitBtn", press(&MainPanel::Back)},
        {"BGmain2", sprite([this] { return PromotionCenterManager::backgroundOf(record_); })},
        {"ActivityNameText", says([this] { return record_.m_teamName; })},
        {"OpenTimeText", says(&MainPanel::hoursText)},
        {"RuleTitleText", label("AutoExport2284")},
        {"RuleScroll/RuleText", says([this] { return record_.m_describe; })},
        {"RewardTitleText", label("AutoExport639")},
        {"RewardGrid/RewardTrans",
         Trait{.draw = [this](Node place) { showRewards(place, rewards_, wayBack()); }}},
        {"IntoCountText",
         live(says(&MainPanel::entriesText))},  // the server counts an entry only some time later
        {"IntoTimeCountText", live(says(&MainPanel::timeLeft))},
        {"AddIntoCountBtn", showsWhile([this] { return !record_.m_ac_play_list[0].m_buy_cost.empty(); }),
         press([this] { activity_->buyEntry(record_.m_id); })},
        {"GetIntoBtn", label("AutoExport805"), press([this] { activity_->enter(record_.m_id); }),
         redPoint([this] { return activity_->canEnter(record_); })},
        {"recardTitleText", label("AutoExport1793")},
        {"HistoryBtn", press([this] { activity_->openDrops(); })},
        {"DropRecordList/Grid",
         copies(
             "DropRecordList/Grid/Text", [this] { return drops_; }, &MainPanel::drawDrop)},
    };
  }
  void awake() override { on(LayeredActivity::changed, &MainPanel::updateRecord); }
  void disable() override {  // the server's list may have changed meanwhile
    send(msg::U2GS_requestActivityBaseinfoEx{});
  }
  WayBack wayBack() override { return activity_->way(record_.m_id); }
  void update(double dt) override {  // the list of drops scrolls upwards once, and again when it has changed
    const Node lines = child("DropRecordList/Grid");
    // The time grows with the list: 4 drops take 2 * 5 = 10 seconds. The added 1 keeps the divisor
    // above 0 when there are none.
    const double seconds = 2.0 * static_cast<double>(drops_.size() + 1), below = -82;
    // Held at 1, so the list stops at the end of its way.
    risen_ = std::min(risen_ + dt / seconds, 1.0);
    // Runs from -82 to the list's height plus 150. At a height of 200 the way is 432 long, so
    // halfway the list stands at 134.
    lines.setPosition({.y = below + risen_ * (lines.size().height + 150 - below)});
  }

  std::string hoursText() const {
    std::string hours;
    for (const auto& [start, end] : record_.m_interval_list) {
      // The separator goes before each span but the first, which is known by the text still being
      // empty.
      hours += str(hours.empty() ? "" : phrase("、"), durationText("HH:mm", start));
      // An end of 0 means that none is given: spans of 10:00 to 11:00 and from 20:00 on give
      // "10:00~11:00", the separator and "20:00".
      if (end) hours += str("~", durationText("HH:mm", end));
    }
    return phrase(
        "GuildManor_Desc110",
        str(dateText("Y.MM.DD", record_.m_startTime), dateText("-Y.MM.DD", record_.m_endTime), " ",
            phrase("AutoExport657"), " ", hours));
  }
  std::string entriesText() const {
    // The number may be below 0, when more entries are used than there were. The player then reads
    // a red 0, not -1.
    const int64_t left = activity_->entriesLeft(record_);
    return activity_->text(
        LayeredActivity::freeEntries, {left > 0 ? Markup::inDarkGreen(left) : Markup::inDarkRed("0")});
  }
  std::string timeLeft() const {
    if (record_.m_interval_list.empty()) return {};
    const Hours hours = activity_->hours(record_);
    // While waiting, the seconds left run until the beginning, not the end, so only this state
    // shows a countdown. The other two have fixed phrases.
    if (hours.state == Hours::waiting)
      return str(phrase("AutoExport641"), ": ", timer::countdownText(double(hours.left)));
    return phrase(hours.state == Hours::open ? "AutoExport642" : "AutoExport650");
  }
  static void drawDrop(Node row, const msg::LayeredDrop& drop) {
    // The no-break space keeps a line from ending between the time and the player's name.
    row.setText(
        str(dateText("Y.MM.DD hh:mm:ss", drop.m_timestamp), "\u00A0", drop.m_player_name, phrase("obtain"),
            drop.m_item_name));
  }

  void updateRecord() {  // one that has ended stays as it was until the player quits
    if (auto record = activity_->find(record_.m_id)) record_ = *record;
    // The event also comes for news that has nothing to do with the drops. Comparing them keeps
    // the scrolling from starting over each time.
    if (drops_ != activity_->drops()) {
      drops_ = activity_->drops();
      risen_ = 0;
    }
    redraw();
  }

  LayeredActivity* activity_ = nullptr;
  // A copy, since the server's list may drop the activity while the screen is open.
  msg::ActivityBaseRecord record_;
  List<DungeonReward> rewards_;
  List<msg::LayeredDrop> drops_;
  double risen_ = 0;  // how far the list of drops has scrolled: from 0 to 1

 public:
  // The id has to be one that the server still lists, and its record needs at least one play: both
  // are read here without a test, and the controls read the first play again at each drawing.
  void Show(const LayeredVisit& visit) {
    activity_ = visit.activity;
    record_ = *activity_->find(visit.id);
    comesBackTo(visit.back);
    // The panel may be shown again, and the rewards would otherwise be added to those of the last
    // visit.
    rewards_.clear();
    const auto& play = record_.m_ac_play_list[0];
    // Ids up to 100 are moved up by 1000 to become item ids: 3 becomes 1003 and 100 becomes 1100,
    // while 101 stays as it is.
    for (const auto& [item, bound] : play.m_award_item_show)
      rewards_.push_back({{.m_itemId = item <= 100 ? item + 1000 : item, .m_bind = bound}});
    // Equipment is listed for several careers; only the pieces for the player's own are shown.
    for (const auto& piece : play.m_award_eq_show)
      if (piece.m_career == PlayerInfo::me().career)
        rewards_.push_back(
            {{.m_itemId = piece.m_item_id,
              .m_bind = piece.m_bind,
              .quality = piece.m_chara,
              .m_star = piece.m_star}});
    // Nothing waits for the answer here. The drops arrive with the change event, and updateRecord
    // then takes them over.
    activity_->askDrops(record_);
  }
};

// What others have found there, as a table. A tap on a name shows its tips.
class DropPanel final : public PanelScript {
  Controls controls() override {
    const std::string box = "ComUI_dialogBox_03/bgBox/", site = box + "PanelSite/";
    return {
        {box + "quitBtn", press(&DropPanel::Close)},
        {box + "title/Text", label("AutoExport1793")},
        {site + "Head/time", label("time_TEXT")},
        {site + "Head/playerName", says([this] { return activity_->text(LayeredActivity::player); })},
        {site + "Head/itemName", label("Arena_NewDesc28")},
        {site + "DropRecordList/Grid",
         copies(
             site + "DropRecordList/Grid/Item", [this] { return drops_; }, &DropPanel::draw)},
    };
  }
  void draw(Node row, const msg::LayeredDrop& drop) {
    row.child("time").setText(dateText("Y.MM.DD hh:mm:ss", drop.m_timestamp));
    row.child("playerName").setText(drop.m_player_name);
    row.child("itemName").setText(drop.m_item_name);
    enum Kind : int64_t { item = 1, equipment };
    // Stays empty for a drop that is neither item nor equipment; a tap then has nothing to call.
    Callback<> tell;
    if (drop.m_tp == item) tell = [this, id = drop.m_param] { Tips::showTips({.m_itemId = id}, wayBack()); };
    // The drop is copied into the callback, as the reference doesn't outlast this call and the tap
    // comes later.
    if (drop.m_tp == equipment) tell = [this, drop] { showPieceTips(drop); };
    row.child("itemName").onPress(tell);
  }
  // The list names a piece of equipment only by its id. What it adds has to be asked for.
  void showPieceTips(const msg::LayeredDrop& drop) {
    using namespace PropertiesManager;
    auto show = whileHere([drop] {
      // If the properties still aren't known, empty ones stand in, and the tips open with the name
      // alone.
      const ShowProps props = propsOfEquipOrAsks(drop.m_param).value_or(ShowProps());
      PropertyList all;
      for (auto [id, value] :
           {std::pair(hitPoints, props.Hp), {attack, props.Attack}, {defence, props.Defence}})
        if (value) all.set(id, double(value));
      // Only values other than 0 have got into the list, so a piece that adds nothing but attack
      // shows a single line.
      DroppedPieceTips.Open({.title = drop.m_item_name, .sections = {{.lines = Section::attributes(all)}}});
    });
    // The tips go along with the request instead of being opened here, because the properties are
    // known only once the server has answered.
    send(msg::U2GS_EquipProperty{drop.m_param}, {show});
  }

  LayeredActivity* activity_ = nullptr;
  List<msg::LayeredDrop> drops_;

 public:
  void Show(LayeredActivity* activity) {
    activity_ = activity;
    // A copy, and the panel listens for no change: the table stays as it was when opened, even if
    // new drops come in.
    drops_ = activity->drops();
  }
};

}  // namespace

SCREEN(LayeredMainPanel, MainPanel)
SCREEN(LayeredDropPanel, DropPanel)

}  // namespace layer
