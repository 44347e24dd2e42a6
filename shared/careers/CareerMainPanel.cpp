/*
 * Hosts the career pages behind one row of tabs and puts their common entry into the main menu.
 * The table of tabs drives it all: which buttons show, their red dots, and which screen opens.
 * Presses, the ShowPage event, Show and chooseAgain all end in turnTo, which keeps at most one
 * page open and remembers it in page_. The pages are screens of their own, so the panel has to
 * close them itself when it goes.
 */
#include "host/Texts.h"
#include "screens/AnyChoice.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/detours.h"
#include "screens/tabs.h"
#include "shared/careers/ActiveCareers.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/SkillManager.h"

namespace layer {
namespace {

constexpr int64_t functionOfSkills = 44;

// The tabs for careers, skills, fashion and cloaks. Each opens a screen of its own below the tabs; one
// without a screen doesn't show.
struct Tab {
  int64_t number, functionId;
  std::string_view name;
  const Screen<>* page;
  bool (*red)();
};
using namespace EquipScreens;
// The cloak row has no page and its button stays hidden; its red must stay false, because the menu
// entry's dot counts all rows without looking at the page.
const Tab tabs[] = {
    {careersPage, 79, "ChangeCareer_Active", &ActiveCareers::ActiveCareerPanel, RedPoint::canActivateCareer},
    {skillsPage, functionOfSkills, "ChangeCareer_Skills", &SkillManager::SkillPanel, SkillManager::isRed},
    {fashionPage, 54, "ChangeCareer_Fashion", &OlderFashions::PlayerFashionPanel,
     [] { return RedPoint::canMakeFashion() || RedPoint::canRaiseFashion(); }},
    {cloakPage, 45, "ChangeCareer_Cloak", nullptr, [] { return false; }},
};

bool isRed(const Tab& tab) { return !GuideManager::isLocked(tab.functionId) && tab.red(); }
const MainMenuEntry entry{
    {.name = "SkillBtn",
     .gate = {functionOfSkills},
     .area = MainMenuEntry::bottom,
     .red = [] { return std::ranges::any_of(tabs, isRed); },
     .press = [] { EquipScreens::openCareerPage(skillsPage, true); }}};

class Panel final : public PanelScript, public VisitListener, public AnyChoice {
  Controls controls() override {
    return {
        {"Tabs", copies(
                     "Tab", [] { return std::span(tabs); }, &Panel::draw)},
        {"Btn_Quit", quits(&Panel::quit)},
    };
  }
  void awake() override {
    for (const Tab& tab : tabs)
      if (tab.page) tabs::setHost(tab.page->name, EquipScreens::CareerMainPanel.name);
    // The value told here outranks RedPoint::canActivateCareer in draw until Show clears it.
    on("ChangeCareerMainPanel_ActiveCareerRedPoint", [this](const Value& isRed) {
      activeRed_ = isRed;
      redraw();
    });
  }
  void enable() override {
    on("ChangeCareerMainPanel_NeedClose", &Panel::Hide);
    on("ChangeCareerMainPanel_ShowPage", [this](const Value& arguments) {
      // The list holds the page's number and, optionally, whether the change is forced; without
      // the second entry it counts as an ordinary press.
      const auto& page = arguments.list();
      turnTo(page[0].whole(), page.size() > 1 && page[1].truth());
    });
    for (auto event :
         {std::string_view("ChangeCareerMainPanel_FashionRedPoint"), MainMenuDotManager::skillsChanged})
      redrawsOn(event);
  }
  void gone() override {
    closePage();
    // Otherwise a lock left over from turnTo could swallow the first press of the next visit.
    wasPressed_ = false;
  }

  void draw(Node button, const Tab& tab) {
    button.setActive(tab.page && !GuideManager::isLocked(tab.functionId));
    button.child("Text").setText(ScriptCallHost::phrase(tab.name));
    button.child("Chosen").setActive(tab.number == tab_);
    button.setRedPoint(tab.number == careersPage && !activeRed_.empty() ? activeRed_.truth() : tab.red());
    button.onPress(whileHere([this, number = tab.number] { turnTo(number, false); }));
  }

  // Ignores a second press within 0.1 s. `isForced`: another feature asks for the tab, which always counts.
  void turnTo(int64_t number, bool isForced) {
    constexpr double atOnce = 0.1;
    if (!isForced) {
      // exchange returns the old flag, so the first press passes and sets the lock, and later ones
      // return here until the timer clears it.
      if (std::exchange(wasPressed_, true)) return;
      after(atOnce, [this] { wasPressed_ = false; });
    }
    // The same tab again only redraws. For another one the old page closes before page_ is
    // overwritten, and a number without a row leaves no page open.
    if (std::exchange(tab_, number) != number) {
      closePage();
      const auto tab = std::ranges::find(tabs, number, &Tab::number);
      page_ = tab == std::end(tabs) ? nullptr : tab->page;
      if (page_) page_->Open();
    }
    redraw();
  }
  Node place() const override { return root(); }
  ChosenEntry chosenNow() const override { return {tab_}; }
  void chooseAgain(const ChosenEntry& tab) override { turnTo(tab.number, true); }
  void closePage() {
    if (const auto* page = std::exchange(page_, nullptr)) page->Close();
  }
  void quit() {
    // Tested before Back(), since gone() clears page_.
    if (page_) eventHub::emit("careermainclose_clear");
    Back();
  }

  int64_t tab_ = 0;
  const Screen<>* page_ = nullptr;
  bool wasPressed_ = false;  // within the last 0.1 s
  Value activeRed_;          // whether the careers have a red dot, if an event has told it

 public:
  void Show(const EquipScreens::CareerPage& page) {
    comesBackTo(page.back);
    activeRed_ = {};
    // With 0 here, turnTo sees a change even if the same page is asked for again, and opens its
    // screen anew.
    tab_ = 0;
    turnTo(page.page, page.show);
  }
};

}  // namespace

SCREEN(EquipScreens::CareerMainPanel, Panel)

}  // namespace layer
