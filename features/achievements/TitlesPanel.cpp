/*
 * Draws the screen of titles, with a tab for each tag and a last one for the achievements. Show()
 * picks the tab, whose callback calls turnTo(). That fills titles_ and chosen_, and the controls
 * read both again at a redraw. A press to wear, take off or claim only calls the manager; events
 * and server messages then bring the redraw. Tag 0 stands for the achievements, where the title
 * list is empty and the title controls hide, while AchievementsPage keeps a choice of its own.
 */
#include "core/textAndNumbers.h"
#include "features/achievements/PlayerTitleManager.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "screens/restingButtons.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/Prefabs/Attributes.h"
#include "shared/guides/GuideManager.h"
#include "shared/models/Models.h"
#include "shared/notices/say.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/rankText.h"

namespace layer {

using namespace PlayerTitleManager;
using ScriptCallHost::phrase;

namespace {

// Turns the attribute rows of a config entry into a PropertyList, which the copied lines can go
// through and the battle value can be reckoned from. No rows give an empty list, and so no lines.
PropertyList propertiesOf(const List<List<int64_t>>& rows) {
  PropertyList properties;
  properties.addRows(rows);
  return properties;
}
// Shared by the achievements page and the title panel. The value is rounded down before it becomes
// text, so 12.9 is formatted as 12.
void drawProperty(Node row, PropertyList::Property attribute) {
  row.child("Name").setText(phrase(str("BuffAttributeName", attribute.id)));
  row.child("Value").setText(
      str("+", Prefabs::attributeValueText(attribute.id, math::floor(attribute.value))));
}

// A list of all achievements, and how far the player is in the chosen one.
class AchievementsPage final : public Page {
 public:
  using Page::Page;

 private:
  // The callbacks read chosen_ anew, so a redraw is enough after another achievement is chosen.
  // The claim button gives way to the "Claimed" label as soon as isClaimed() turns true.
  Controls controls() override {
    return {
        {"List", rows([] { return AchievementData.rows().size(); }, &AchievementsPage::draw)},
        {"Chosen", showsWhile([this] { return chosen_ != 0; })},
        {"Chosen/Name", says([this] { return phrase(row().Name); })},
        {"Chosen/Condition", says([this] { return condition(); })},
        {"Chosen/Goals", copies(
                             "Goal", [this] { return goals(chosen_); },
                             [](Node line, const Goal& goal) { line.setText(textOf(goal)); })},
        {"Chosen/DurationName", label("Title_NewDesc8")},
        {"Chosen/Duration", says([this] { return durationNote(chosen_); })},
        {"Chosen/Attributes",
         copies(
             "Attribute", [this] { return propertiesOf(row().Attribute); }, drawProperty)},
        {"Chosen/Claimed", label("AchievementsPage_Claimed"),
         showsWhile([this] { return isClaimed(chosen_); })},
        {"Chosen/Btn_Claim", label("AchievementsPage_Claim"),
         showsWhile([this] { return !isClaimed(chosen_); }),
         greyWhile(std::not_fn([this] { return mayClaim(); })), press([this] {
           // Being grey doesn't replace this test: the press asks mayClaim() itself, and a player
           // who lacks a goal gets a text instead of a request being sent.
           if (mayClaim()) claim(chosen_);
           else say("AchievementsPage_NotYet");
         })},
    };
  }
  // The first achievement is chosen only if none was before, so the player's choice outlasts a
  // switch to another tab. Its goals are asked for each time, since they may have moved on
  // meanwhile.
  void enable() override {
    redrawsOn(achievementsChanged);
    if (!chosen_ && !AchievementData.rows().empty()) chosen_ = AchievementData.rows()[0].ID;
    if (chosen_) askGoals(chosen_);
  }

  // Gives an empty row for an unknown id or for 0, so callers can read its fields without a test.
  const AchievementRow& row() const { return AchievementData.Get(chosen_).orEmpty(); }
  // The test for an empty list matters: all_of() is true for no goals at all, and goals() is empty
  // until the server has told them. Without it the reward would seem ready before the answer.
  bool mayClaim() const {
    const auto all = goals(chosen_);
    return !all.empty() && std::ranges::all_of(all, &Goal::isReached);
  }
  // An achievement's own condition text goes first. Without one, the line says that it isn't
  // reached yet, or stays empty once the reward is claimed or can be.
  std::string condition() const {
    if (!row().Condition.empty()) return phrase(row().Condition);
    return isClaimed(chosen_) || mayClaim() ? std::string() : phrase("未达成");
  }
  // A number is capped at what is needed: 12 done of 10 shows as 10/10. A place isn't capped, as a
  // smaller one is better there; the text gets the last sufficient place and the player's own.
  static std::string textOf(const Goal& goal) {
    if (!goal.isPlace) return str(std::min(goal.done, goal.most), "/", goal.most);
    return phrase("AchievementsPage_Place", goal.most, rankText(goal.done));
  }
  void draw(Node line, int64_t index) {
    const auto& achievement = AchievementData.rows()[index];
    line.setText(phrase(achievement.Name));
    line.child("Chosen").setActive(achievement.ID == chosen_);
    // The press keeps the id rather than the index or a reference to the row. After a choice the
    // page redraws at once, with no goals if they aren't known yet; the server's answer raises
    // achievementsChanged, which draws them.
    line.onPress(whileHere([this, id = achievement.ID] {
      if (id == chosen_) return;
      chosen_ = id;
      askGoals(id);
      redraw();
    }));
  }

  int64_t chosen_ = 0;
};

// A tab for each tag of titles, with what the chosen title adds. The last tab holds the achievements.
class Panel final : public PanelScript {
  // Title 0 means that none is chosen, which hides everything below "Chosen". The lookups fall
  // back to an empty row, so texts and attributes can still be asked for then.
  Controls controls() override {
    return {
        {"Title", label("Title_NewDesc5")},
        {"Btn_Quit", press(&Panel::Back)},
        {"Btn_Help", press([] { CommonNotice::showHelpText(phrase("Title_NewDesc4")); })},
        {"ComUI_currencyBar", CommonUI::topCoinBar([this] { return wayBack(); })},
        {"Btn_All", press(&Panel::showAll)},
        {"ListName", label("Title_NewDesc9"), showsWhile([this] { return tag_ != 0; })},
        {"List", showsWhile([this] { return tag_ != 0; }),
         rows([this] { return titles_.size(); }, &Panel::draw), arrows()},
        {"Chosen", showsWhile([this] { return chosen_ != 0; })},
        {"Chosen/Picture", Trait{.draw = [this](Node image) { showTitle(image, chosen_); }}},
        {"Chosen/Name", says([this] { return phrase(titleData.Get(chosen_).orEmpty().Name); })},
        {"Chosen/BattleValue",
         says([this] { return BattleValueManager::battleValue(attributesOf(chosen_)); })},
        {"Chosen/SourceName", label("Title_NewDesc7")},
        {"Chosen/Source", says([this] { return phrase(titleData.Get(chosen_).orEmpty().Condition); })},
        {"Chosen/DurationName", label("Title_NewDesc8")},
        {"Chosen/Duration", says([this] { return duration(chosen_); })},
        {"Chosen/AttributesName", label("Title_NewDesc6")},
        {"Chosen/Attributes", copies(
                                  "Attribute", [this] { return attributesOf(chosen_); }, drawProperty)},
        {"Chosen/Btn_Wear", press(&Panel::wearOrTakeOff),
         greyWhile([this] { return titleState(chosen_) == notOwned; }),
         restsOnceChanged([this] { return titleState(chosen_) == worn; })},
        {"Chosen/Btn_Wear/Text",
         says([this] { return phrase(titleState(chosen_) == worn ? "Title_NewDesc2" : "Title_NewDesc1"); })},
    };
  }
  // Tabs are added in the order of tags(), and Show() counts on this when it works out a tab's
  // number. The achievements must therefore stay behind them.
  void awake() override {
    for (int64_t tag : tags())
      tabs_.addTab({.name = phrase(str("TitlTagLib", tag)), .turned = [this, tag](bool on) {
                      // The callback also runs for the tab that is turned off. Only the one turned
                      // on may set the list, or the old tab could overwrite the new one's titles.
                      if (on) turnTo(tag);
                    }});
    tabs_.addTab(
        {.name = phrase("AchievementsPage_Tab"),
         .turned =
             [this](bool on) {
               if (on) turnTo(0);
             },
         .page = &achievements_,
         .shows = [] { return !AchievementData.rows().empty(); }});
    // Only the open tab needs this, as another one fetches its titles when it is turned to. Here
    // the choice goes back to the first title.
    on(titlesChanged, [this](const Value& tag) {
      if (tag.whole() == tag_) turnTo(tag_);
    });
    on(&Panel::GS2U_SendPlayerTitleInfo);
  }
  void enable() override {
    if (!isNewDay()) showPlayer();
  }
  // Closes the model panel that showPlayer() opened on the same layer, so the two calls must go on
  // using one layer number.
  void disable() override { CommonUI::closeModelPanel(layer); }

  void showPlayer() {
    CommonUI::openModelPanel(layer, ModelPurpose::Title_Main);
    CommonUI::showPatternModel(  // without a platform
        layer, {.what = {.kind = Pattern::localPlayer, .scale = 0.8, .clips = {"show_1", "show_LoopIdle"}},
                .origin = child("ModelNode"),
                .shown = whileHere([this](Node model, Node) {
                  model.setPosition({});
                  model.setScale(200);
                  turnByDragging(child("RotateNode"), model);
                  // The model's sound is left out while a guide is speaking, so that the two don't
                  // overlap.
                  if (!GuideManager::isSpeaking()) SFXManager::PlayShowSound(model);
                })});
  }

  // Unlike titlesChanged, this keeps the chosen title and the scroll position as long as the title
  // is still listed. If it has gone, the tab starts afresh with its first title. The achievements
  // tab has no titles to renew.
  void GS2U_SendPlayerTitleInfo(const msg::GS2U_SendPlayerTitleInfo&) {
    if (!tag_) return;
    titles_ = titles(tag_);
    if (!contains(titles_, chosen_)) turnTo(tag_);
    else redraw();
  }
  // The first title becomes the chosen one, which is the worn one if this tag has it, since
  // titles() puts it first. An empty list leaves 0 chosen and hides the details.
  void turnTo(int64_t tag) {
    tag_ = tag;
    titles_ = tag ? titles(tag) : List<int64_t>();
    chosen_ = titles_.empty() ? 0 : titles_[0];
    child("List").scrollTo(0);
    redraw();
  }
  static PropertyList attributesOf(int64_t titleId) {
    return propertiesOf(titleData.Get(titleId).orEmpty().Attribute);
  }

  void draw(Node row, int64_t index) {
    const int64_t id = titles_[index];
    const TitleState state = titleState(id);
    showTitle(row.child("Picture"), id);
    row.child("Mask").setActive(state == notOwned);
    row.child("Worn").setActive(state == worn);
    row.child("Chosen").setActive(id == chosen_);
    // Takes the id by value: titles_ may be filled anew before the press, and the same index could
    // then mean another title.
    row.onPress([this, id] {
      chosen_ = id;
      redraw();
    });
  }
  // Changes nothing on the screen itself; the new state shows when the manager's news arrives. A
  // title that isn't owned only brings up a text.
  void wearOrTakeOff() {
    switch (titleState(chosen_)) {
      case notOwned: return say("Title_NewDesc3");
      case owned: return wearTitle(chosen_);
      case worn: return takeOffTitle();
    }
  }
  void showAll() {
    CommonUI::AttributesShown shown{.title = phrase("累计属性加成"), .noneText = phrase("没有属性加成")};
    for (const auto& attribute : attributes()) shown.attributes.push_back(attribute);
    CommonUI::CommonAttributePanel.Open(shown);
  }

  static constexpr int64_t layer = 1;  // of the player's model
  int64_t tag_ = 0, chosen_ = 0;       // tag 0: the tab of achievements
  List<int64_t> titles_;
  AchievementsPage achievements_{*this, "Achievements"};
  TabStrip tabs_{*this, "Tabs"};

 public:
  // Opens the tab of the worn title. Tab numbers start at 1: with tags 3, 5 and 8 and a worn title
  // of tag 5, the distance is 1 and the tab is 2. If the tag isn't found, as when no title is
  // worn, the first tab opens.
  void Show(const Callback<>& back) {
    comesBackTo(back);
    const auto all = tags();
    const auto own = std::ranges::find(all, titleData.Get(wornTitle()).orEmpty().TagLib);
    tabs_.switchTo(own == all.end() ? 1 : own - all.begin() + 1);
  }
};

}  // namespace

SCREEN(PlayerTitleManager::TitlesPanel, Panel)

}  // namespace layer
