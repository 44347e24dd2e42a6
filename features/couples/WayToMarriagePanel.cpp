/*
 * Builds the guides to marriage out of constant tables of text keys, plus one screen that sums up
 * the steps. GuidePanel turns a Guide into controls, and two subclasses append their own: the
 * ladder of intimacy and the list of love tasks. Lines and buttons that lead elsewhere close the
 * guide first and then go. The position of a guide in its table ties it to its panel class and to
 * its entry in guides, so the tables have to keep the same order.
 */
#include "features/couples/CoupleManager.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/people/SocialManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/player/Currencies.h"
#include "shared/player/MaxLevelManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/tips/Tips.h"

namespace layer {

using namespace CoupleManager;
using ScriptCallHost::GetGlobalSetupTextParam2, ScriptCallHost::phrase;

// How players come from the first date to life as a couple: a guide for
// each step, and a screen that tells of all steps.
namespace {

// How close the two have to be for a step. The setup has it as the second number of the row with that key.
int64_t neededIntimacy(std::string_view key) {
  // Only the first row counts, and no row at all gives 0. A first row of {7, 500} gives 500; a row
  // that exists must hold at least two numbers.
  const auto& rows = GetGlobalSetupTextParam2(key);
  return rows.empty() ? 0 : rows[0][1];
}

// The strings are text keys, translated only when a row is drawn. An empty text or more leaves its
// place blank, and a null go hides the row's button. As go is a plain function pointer, its
// lambdas can't capture anything.
struct Line {
  std::string_view name, text = {};
  void (*go)() = nullptr;
  std::string_view more = {};
};
// The views point at string literals, so a Guide can be copied or kept without owning its texts.
struct Guide {
  std::string_view title;
  std::vector<std::string_view> pictures = {};
  std::vector<Line> lines = {};
  std::vector<std::string_view> notes = {};
  // Empty hides the button at the bottom.
  std::string_view button = {};
  PalacePlace place = {};  // where the button leads; without a place it only closes the guide
};
// Panels pick their guide by position: IntimacyPanel takes index 0, TasksPanel index 2 and
// StepPanel the index below its step. An entry put in between would give the later panels the
// wrong guide.
const Guide marriageGuides[] = {
    {.title = "Jiehun_no18",
     .lines =
         {{"LOVEMain_DESC7"},
          {"LOVEMain_DESC10", "LOVEMain_DESC11", [] { CoupleTrialManager::openTrial(wayHome()); },
           "LOVEMain_DESC14"},
          {"LOVEMain_DESC12", "LOVEMain_DESC13", [] { SocialManager::Open(1, wayHome()); }},
          {"CouplePVP_Desc1", "CouplePVP_Desc2", [] { CoupleFightManager::openScreen(); }}},
     .notes = {"LOVEMain_DESC62"}},
    {.title = "订婚",
     .pictures = {"bg_BeiJing0002/bg_BeiJing0002"},
     .lines =
         {{"Jiehun_no19"},
          {"LOVEMain_DESC18"},
          {"LOVEMain_DESC19"},
          {"LOVEMain_DESC20"},
          {"LOVEMain_DESC21"},
          {"LOVEMain_DESC22"}},
     .notes = {"LOVEMain_DESC23"},
     .button = "map_transfer_to",
     .place = ProposeAMarriage},
    {.title = "Jiehun_no20", .pictures = {"bg_BeiJing0002/bg_BeiJing0002"}, .notes = {"Jiehun_no14"}},
    {.title = "Jiehun_no21",
     .pictures = {"jiehun/jiehun", "HunLiMC/HunLiMC"},
     .lines =
         {{"LOVEMain_DESC35"},
          {"LOVEMain_DESC37"},
          {"LOVEMain_DESC38"},
          {"LOVEMain_DESC39"},
          {"LOVEMain_DESC40"},
          {"LOVEMain_DESC36"},
          {"LOVEMain_DESC41"},
          {"LOVEMain_DESC42"},
          {"LOVEMain_DESC43"},
          {"LOVEMain_DESC44"},
          {"LOVEMain_DESC45"},
          {"LOVEMain_DESC46"},
          {"LOVEMain_DESC47"},
          {"Jiehun_no15"}},
     .notes = {"LOVEMain_DESC34", "LOVEMain_DESC48"},
     .button = "map_transfer_to",
     .place = Wedding},
    {.title = "Jiehun_no22",
     .pictures = {"MaChe/MaChe"},
     .lines = {{"LOVEMain_DESC50"}, {"LOVEMain_DESC51"}, {"LOVEMain_DESC52"}},
     .notes = {"LOVEMain_DESC53"},
     .button = "Hero_Awaken12"},
    {.title = "伴侣情缘",
     .pictures = {"bg_BeiJing0002/bg_BeiJing0002"},
     .lines =
         {{"LOVEMain_DESC57"},
          {"LOVEMain_DESC58"},
          {"LOVEMain_DESC59"},
          {"LOVEMain_DESC60"},
          {"LOVEMain_DESC61"}},
     .notes = {"LOVEMain_DESC55"},
     .button = "Hero_Awaken12"},
};

// Base of the panels for single guides. Subclasses extend it by calling controls() and appending
// to the result, so that the common controls stay in one place.
class GuidePanel : public PanelScript {
 protected:
  explicit GuidePanel(const Guide& guide) : guide_(guide) {}

  Controls controls() override {
    Controls controls{
        {"Btn_Quit", press(&GuidePanel::Close)},
        {"Title", label(guide_.title)},
        {"Line", hidden()},
        {"Lines", copies(
                      "Line", [this] { return guide_.lines; }, &GuidePanel::draw)},
        {"Note", hidden()},
        {"Notes", copies(
                      "Note", [this] { return guide_.notes; },
                      [](Node note, std::string_view key) { note.setText(phrase(key)); })},
        {"Btn_Go", showsWhile(!guide_.button.empty()), press(&GuidePanel::goOn)},
    };
    // Added only when there is a key, so that an empty one is not looked up as a text.
    if (!guide_.button.empty()) controls.push_back({"Btn_Go/Text", label(guide_.button)});
    // The controls are counted from 1: a guide with two pictures fills Picture1 and Picture2.
    for (size_t i = 0; i < guide_.pictures.size(); ++i)
      controls.push_back({str("Picture", i + 1), sprite(guide_.pictures[i])});
    return controls;
  }

 private:
  void draw(Node row, const Line& line) {
    row.child("Name").setText(phrase(line.name));
    row.child("Text").setText(line.text.empty() ? "" : phrase(line.text));
    row.child("More").setText(line.more.empty() ? "" : phrase(line.more));
    row.child("Btn_Go").setActive(line.go);
    // Rows without a destination end here, with their button already switched off.
    if (!line.go) return;
    row.child("Btn_Go").setText(phrase("map_transfer_to"));
    // The pointer is copied into the handler because line belongs to the list handed to the
    // drawing, which need not outlive it. The guide and the main panel are closed before go()
    // opens the next screen.
    row.child("Btn_Go").onPress(whileHere([this, go = line.go] {
      Close();
      eventHub::emit(CoupleManager::closeMainPanel);
      go();
    }));
  }
  // A guide whose place was left at its default stops after closing, as with the fifth and sixth
  // guides.
  void goOn() {
    Close();
    if (guide_.place) goToPalace(guide_.place);
  }

  // A reference suffices because the guides are constants that live as long as the program.
  const Guide& guide_;
};
template <int64_t step>
struct StepPanel final : GuidePanel {
  // Steps count from 1 and the table from 0, so StepPanel<4> shows marriageGuides[3].
  StepPanel() : GuidePanel(marriageGuides[step - 1]) {}
};

// The first guide, with a list of how close the two have to be for a proposal and for each love task.
class IntimacyPanel final : public GuidePanel {
 public:
  IntimacyPanel() : GuidePanel(marriageGuides[0]) {}

 private:
  Controls controls() override {
    Controls controls = GuidePanel::controls();
    controls.push_back({"Ladder/Title", label("LOVEMain_DESC2")});
    // Each pair holds the key of the label and the setup key from which neededIntimacy reads the
    // number.
    constexpr std::pair<std::string_view, std::string_view> rungs[] = {
        {"LOVEMain_DESC3", "LovePCond"},
        {"LOVEMain_DESC4", "LoveTask1"},
        {"LOVEMain_DESC5", "LoveTask2"},
        {"LOVEMain_DESC6", "LoveTask3"}};
    // The first pass fills Ladder/1 and Ladder/1/Level, the last Ladder/4 and Ladder/4/Level. The
    // key can be captured as a view because it refers to a literal.
    for (int64_t i = 0; auto [name, key] : rungs) {
      const std::string rung = str("Ladder/", ++i);
      controls.push_back({rung, label(name)});
      controls.push_back({rung + "/Level", says([key] { return str("LV", neededIntimacy(key)); })});
    }
    return controls;
  }
};

// The third guide lists the love tasks, and what each costs.
struct Task {
  std::string_view name, text, more = {};
};
// The order matters: drawTask derives the step from the index and builds setup keys from it, so
// the entry at index 0 reads LoveTask1 and QDZS_lv1.
constexpr Task tasks[] = {
    {"LOVEMain_DESC4", "LOVEMain_DESC26"},
    {"LOVEMain_DESC5", "LOVEMain_DESC28"},
    {"LOVEMain_DESC6", "LOVEMain_DESC30", "Jiehun_no13"}};

class TasksPanel final : public GuidePanel {
 public:
  TasksPanel() : GuidePanel(marriageGuides[2]) {}

 private:
  Controls controls() override {
    Controls controls = GuidePanel::controls();
    controls.push_back({"Task", hidden()});
    controls.push_back({"Tasks", copies("Task", [] { return std::span(tasks); }, &TasksPanel::drawTask)});
    return controls;
  }
  void drawTask(Node row, const Task& task, int64_t index) {
    const int64_t step = index + 1;
    row.child("Step").setText(phrase("第        步"));
    row.child("Name").setText(phrase(task.name));
    row.child("Text").setText(phrase(task.text));
    row.child("More").setText(task.more.empty() ? "" : phrase(task.more));
    row.child("Intimacy").setText(phrase("Yingqin_text28", neededIntimacy("LovePCond")));
    row.child("Level").setText(phrase(
        "AutoExport1369",
        MaxLevelManager::plainLevelText(ScriptCallHost::GetGlobalSetupParam(str("QDZS_lv", step)))));
    const auto& rows = GetGlobalSetupTextParam2(str("LoveTask", step));
    // Row 0 holds the intimacy that neededIntimacy reads, so the costs begin at row 1. In a cost
    // row the second number is the currency and the third the amount: {0, 3, 20} shows 20 of the
    // item for currency 3. With one row or none, no cost is drawn.
    for (int64_t i = 1; i < rows.size(); ++i) {
      const ItemCellData item{.m_itemId = CurrencyType::asItem(rows[i][1]), .m_itemNum = rows[i][2]};
      constexpr double size = 64;
      // The tip gets two actions: one clears this guide and the main panel away, the other leads
      // back. The way home is taken while the cell is drawn, and 3 is this guide counted from 1.
      Tips::regBig(
          ItemDisplay::showItem(row.child("Costs"), item, {.size = size}).frame, item,
          {whileHere([this] {
             eventHub::emit(CoupleManager::closeMainPanel);
             Close();
           }),
           [home = wayHome()] {
             home();
             openGuide(3);
           }});
    }
  }
};

struct Section {
  std::string_view heading;
  // Only name and text are drawn for these lines, so a go or more set here would have no effect.
  std::vector<Line> lines;
};
const Section sections[] = {
    {"LOVEMain_DESC74",
     {{"LOVEMain_DESC75", "LOVEMain_DESC76"},
      {"LOVEMain_DESC77", "LOVEMain_DESC78"},
      {"LOVEMain_DESC79", "LOVEMain_DESC10"},
      {"LOVEMain_DESC81", "LOVEMain_DESC82"}}},
    {"Yingqin_text2",
     {{"LOVEMain_DESC4", "Yingqin_text5"},
      {"LOVEMain_DESC5", "LOVEMain_DESC28"},
      {"LOVEMain_DESC6", "Yingqin_text7"},
      {"LOVEMain_DESC84", "LOVEMain_DESC85"}}},
    {"LOVEMain_DESC86",
     {{"LOVEMain_DESC87", "LOVEMain_DESC88"},
      {"LOVEMain_DESC89", "LOVEMain_DESC90"},
      {"LOVEMain_DESC91", "LOVEMain_DESC92"}}},
    {"LOVEMain_DESC93",
     {{"LOVEMain_DESC94", "LOVEMain_DESC50"},
      {"LOVEMain_DESC95", "LOVEMain_DESC51"},
      {"LOVEMain_DESC96", "LOVEMain_DESC52"}}},
    {"LOVEMain_DESC97",
     {{"LOVEMain_DESC98", "LOVEMain_DESC99"},
      {"LOVEMain_DESC100", "LOVEMain_DESC101"},
      {"LOVEMain_DESC102", "LOVEMain_DESC103"}}},
};

// The closing screen has no state and asks the server for nothing; both of its buttons lead back.
class MarriagePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MarriagePanel::Back)},
        {"Title", label("LOVEMain_DESC72")},
        {"Introduction", label("LOVEMain_DESC73")},
        {"Btn_Go", press(&MarriagePanel::Back)},
        {"Btn_Go/Text", label("Hero_Awaken12")},
        {"Section", hidden()},
        {"Sections", copies(
                         "Section", [] { return std::span(sections); },
                         [](Node node, const Section& section) {
                           node.child("Heading").setText(phrase(section.heading));
                           // A list within a list: each copied section brings its own Lines and
                           // its own Line to copy from.
                           copyForEach(
                               node.child("Lines"), node.child("Line"), section.lines,
                               [](Node row, const Line& line) {
                                 row.child("Name").setText(phrase(line.name));
                                 row.child("Text").setText(phrase(line.text));
                               });
                           // This template lies inside the copied section and not among the
                           // panel's controls, so it is hidden here by hand.
                           node.child("Line").setActive(false);
                         })},
    };
  }
};

// The panel for guides[i] draws marriageGuides[i]. A change of order in one has to be made in the
// other.
const PanelClass classes[] = {
    PanelClass::of<IntimacyPanel>(guides[0]), PanelClass::of<StepPanel<2>>(guides[1]),
    PanelClass::of<TasksPanel>(guides[2]),    PanelClass::of<StepPanel<4>>(guides[3]),
    PanelClass::of<StepPanel<5>>(guides[4]),  PanelClass::of<StepPanel<6>>(guides[5]),
};

}  // namespace

SCREEN(CoupleManager::WayToMarriagePanel, MarriagePanel)

}  // namespace layer
