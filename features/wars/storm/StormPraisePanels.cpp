/*
 * Shows the statues of the storm city one at a time, lets the player rate the shown one with a
 * chosen text, and lists the former lords in a second panel. Show picks the statue, and turnTo
 * asks for the comments on it. The controls read the lists anew at each drawing, and praiseChanged
 * triggers that when counts, comments or history come in. The panel itself remembers only the
 * position of the statue and the number of the text, both counted from 1, while the rows count
 * from 0.
 */
#include "core/timeText.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/BattleUIManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"
#include "shared/screens/Backdrop.h"

namespace layer {

using namespace StormCityManager;
using ScriptCallHost::phrase;

namespace {

const Screen<> backdrop{
    .path = {}, .name = "StormDragonCityPraiseBgPanel", .chain = Chains::forgeScreens + 100};

// One statue at a time: whose it is, what the servers think of it, and what the player adds to that.
class PraisePanel final : public PanelScript {
  // Two pairs exclude each other: Text_Nobody or Lord, and within Lord, Today or Choice. Once
  // praises holds the player's rating, Choice gives way to Today, so there are no buttons for a
  // second one.
  Controls controls() override {
    return {
        {"Btn_Quit", press(&PraisePanel::Back)},
        {"Text_Title", label("StormDragonCityPraisePanel_Title")},
        {"Statues", rows([] { return allStatues().size(); }, &PraisePanel::drawStatue)},
        {"Btn_History", label("StormDragonCityPraisePanel_History"), press(openHistory)},
        {"Text_Nobody", label("StormDragonCityPraisePanel_Nobody"),
         showsWhile([this] { return !statue().m_haveInfo; })},
        {"Lord", showsWhile([this] { return statue().m_haveInfo; })},
        {"Lord/Name", says([this] { return Markup::safe(statue().m_name); })},
        {"Lord/Guild", says([this] { return Markup::safe(statue().m_guild_name); })},
        {"Lord/Up", says([this] { return phrase("StormDragonCityPraisePanel_Up", statue().m_up_num); })},
        {"Lord/Down",
         says([this] { return phrase("StormDragonCityPraisePanel_Down", statue().m_down_num); })},
        {"Lord/Said",
         copies(
             "Lord/Said/Text", [this] { return commentsOn(statue().m_manor_id); }, &PraisePanel::drawSaid)},
        {"Lord/Today", showsWhile([this] { return praiseToday() != undecided; }), says([this] {
           return phrase(
               praiseToday() == praised ? "StormDragonCityPraisePanel_Praised"
                                        : "StormDragonCityPraisePanel_Disapproved");
         })},
        {"Lord/Choice", showsWhile([this] { return praiseToday() == undecided; })},
        {"Lord/Choice/Texts", rows(texts, &PraisePanel::drawText)},
        {"Lord/Choice/Btn_Praise", label("StormDragonCityPraisePanel_Praise"),
         press([this] { rateStatue(statue().m_manor_id, true, text_); })},
        {"Lord/Choice/Btn_Disapprove", label("StormDragonCityPraisePanel_Disapprove"),
         press([this] { rateStatue(statue().m_manor_id, false, text_); })},
    };
  }
  void enable() override {
    keep(covering(scene(), 103, StormCityHistoryPanel.name));
    keep(opened(backdrop));
    redrawsOn(praiseChanged);
    BattleUIManager::OpenStormBarragePanel(1, Chains::forgeScreens + 2);
  }
  // The barrage screen is opened in enable without keep, so it has to be closed here by name.
  void disable() override { ScriptCallHost::TryCloseUIScene("StormDragonCityBarragePanel"); }

  // The list is empty before the first reply and after a refusal, so an empty statue stands in and
  // the controls needn't check. shown_ is at least 1, which keeps the index from going below 0.
  const Statue& statue() const {
    static const Statue none{};
    return shown_ <= allStatues().size() ? allStatues()[shown_ - 1] : none;
  }
  Praise praiseToday() const { return praiseOf(statue().m_manor_id); }

  void turnTo(int64_t statue) {
    // Out-of-range visits land on the nearest statue: 0 becomes 1. Comments are asked for only if
    // the statue has a lord.
    shown_ = std::clamp<int64_t>(statue, 1, statues);
    if (this->statue().m_haveInfo) askComments(this->statue().m_manor_id);
  }
  // Serves both the statues and the texts. The chosen row can't be pressed again. choose() must
  // run before redraw(), which reads the new choice, and it is captured by value because the press
  // comes later.
  void drawChoice(Node row, bool isChosen, Callback<> choose) {
    row.child("Chosen").setActive(isChosen);
    row.setPressable(!isChosen);
    row.onPress(whileHere([this, choose] {
      choose();
      redraw();
    }));
  }
  // The label follows the manor and the choice follows the position, because the list has its last
  // manor moved to the middle. The first manor is labelled 1 wherever it stands.
  void drawStatue(Node row, int64_t index) {
    row.setText(
        phrase(str("StormDragonCityPraisePanel_Statue", allStatues()[index].m_manor_id - firstManor + 1)));
    drawChoice(row, index + 1 == shown_, [this, index] { turnTo(index + 1); });
  }
  static void drawSaid(Node row, const msg::FlyingText& text) {
    row.setText(str(Markup::safe(text.m_name), ": ", textOf(text.m_text_id)));
  }
  void drawText(Node row, int64_t index) {
    row.setText(textOf(index + 1));
    drawChoice(row, index + 1 == text_, [this, index] { text_ = index + 1; });
  }
  // The id may come from the server with a comment. With three texts, 3 gives the phrase ending in
  // Text3, while 0 or 4 gives an empty string instead of an unknown key.
  static std::string textOf(int64_t id) {
    return 1 <= id && id <= texts ? phrase(str("StormDragonCityPraisePanel_Text", id)) : std::string();
  }

  static constexpr int64_t texts = 3;
  // The first text is chosen from the start, so a rating has one to send. Turning to another
  // statue keeps the chosen text.
  int64_t shown_ = middleStatue, text_ = 1;

 public:
  void Show(const PraiseVisit& visit) {
    comesBackTo(visit.back);
    turnTo(visit.statue);
  }
};

// Who stood there before.
class HistoryPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&HistoryPanel::Close)},
        {"Text_Title", label("StormDragonCityPraisePanel_History")},
        {"Text_Nobody", label("StormDragonCityHistoryPanel_Nobody"),
         showsWhile([] { return history().empty(); })},
        {"Lords", rows([] { return history().size(); }, &HistoryPanel::draw)},
    };
  }
  // The event is shared with ratings and comments, so those redraw this list too.
  void enable() override { redrawsOn(praiseChanged); }

  static void draw(Node row, int64_t index) {
    const auto& lord = history()[index];
    row.child("Time").setText(dateText("Y.MM.DD", double(lord.m_timestamp)));
    row.child("Name").setText(Markup::safe(lord.m_name));
    row.child("Guild").setText(Markup::safe(lord.m_guild_name));
  }
};

}  // namespace

SCREEN(StormCityPraisePanel, PraisePanel)
SCREEN(StormCityHistoryPanel, HistoryPanel)

}  // namespace layer
