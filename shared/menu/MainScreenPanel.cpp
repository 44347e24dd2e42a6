#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthenManager.h"
#include "shared/menu/Entries.h"
#include "shared/menu/MainMenuDotManager.h"
#include "shared/menu/NextFunctionManager.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"

namespace layer {
namespace {

// The groups that the player has folded. They stay so when the screen opens on the next map.
AccountState<std::set<MainMenuEntry::Area>> foldedAway;

// The main screen. Its buttons stand in groups. All groups but the top one can be folded.
class Panel final : public PanelScript, public MainMenuManager::Panel, public VisitListener {
  struct Group {
    MainMenuEntry::Area area;
    bool (*alsoRed)() = nullptr;  // a reason for the group's red dot that no button tells
    bool folded = foldedAway->contains(area);
    List<entries::ShownButton> shown = {};
    bool red = false;

    void refresh() {
      shown = entries::of(area);
      red = entries::red(shown) || (alsoRed && alsoRed());
    }
    bool hasChanged() const {
      Group now{area, alsoRed};
      now.refresh();
      return now.red != red || !entries::lookAlike(now.shown, shown);
    }
  };

  Controls controls() override {
    return {
        {"Money/Coins", amount(CurrencyType::coins)},
        {"Money/Diamonds", amount(CurrencyType::diamonds)},
        {"Money/BoundDiamonds", amount(CurrencyType::boundDiamonds)},
        {"Entries/Button", hidden()},
        {"",
         Trait{
             .draw =
                 [this](Node) {
                   for (Group* group : groups_) group->refresh();
                 }}},
        {"Entries", buttons("Entries/Button", top_), below(top_)},
        {"ActiveBtn", folds(activities_), label("MainMenu_Activities")},
        {"Activities/Button", hidden()},
        {"Activities", buttons("Activities/Button", activities_), below(activities_)},
        {"FBBtn", folds(dungeons_), label("MainMenu_Dungeons")},
        {"Dungeons/Button", hidden()},
        {"Dungeons", buttons("Dungeons/Button", dungeons_), below(dungeons_)},
        {"SwitchBtn", folds(bottom_),
         says([this] { return ScriptCallHost::phrase(bottom_.folded ? "MainMenu_More" : "MainMenu_Less"); })},
        {"Bottom/Button", hidden()},
        {"Bottom", buttons("Bottom/Button", bottom_), below(bottom_)},
    };
  }

  // The button that folds and unfolds a group.
  Trait folds(Group& group) {
    return {
        .bind =
            [this, &group](Node node) {
              node.onPress([this, &group] {
                if (group.folded) foldedAway->erase(group.area);
                else foldedAway->insert(group.area);
                fold(group, !group.folded);
              });
            },
        .draw =
            [&group](Node node) {
              node.setActive(!group.shown.empty());
              node.setRedPoint(group.red);
            }};
  }
  Trait buttons(std::string_view pattern, Group& group) {
    return copies(
        pattern, [&group] { return group.folded ? List<entries::ShownButton>{} : group.shown; },
        [this](Node node, const entries::ShownButton& entry) {
          entries::draw(node, entry, whileHere(&Panel::updateSoon));
        });
  }
  static Trait below(const Group& group) {
    return live({.draw = [&group](Node list) {
      if (!group.folded) entries::sayBelow(list, group.shown);
    }});
  }
  void fold(Group& group, bool folded) {
    group.folded = folded;
    redraw();
    if (&group == &dungeons_ && folded) std::exchange(leftDungeons_, {})();
  }

  void enable() override {
    seat_ = MainMenuManager::panel.take(*this);
    on(PlayerInfo::recordChanged, &Panel::updateSoon);
    for (auto event :
         {PlayerInfo::recordChanged, PlayerInfo::coinAmountChanged, ItemBags::itemsChanged,
          GuideManager::opened})
      on(event, [] { StrengthenManager::checkAll(); });
    updateSoon();
    StrengthenManager::checkAll();
    NextFunctionManager::updateNotices(true);
  }
  void disable() override { MainMenuManager::setBagButton({}); }
  // Not in disable(): a dialogue hides the screen for a while, and it must hear what happens meanwhile.
  void gone() override { seat_.end(); }
  void lookAgain() override {
    // The player has opened another screen, and needn't be led back from the dungeons any more.
    if (std::ranges::any_of(showing(), &PanelScript::isWindow)) leftDungeons_ = {};
    StrengthenManager::checkSome();
    GuideManager::goOnWithGuides();
    if (!GuideManager::functionsToShow().empty() ||
        std::ranges::any_of(groups_, [](const Group* group) { return group->hasChanged(); }))
      showOpened();
  }

  void updateSoon() {  // in the next frame, once for all changes of this one
    cancel("Changed");
    nextFrame(&Panel::showOpened, "Changed");
  }
  // Draws the buttons of functions that have opened since, and starts their guides.
  void showOpened() {
    redraw();
    for (int64_t id : List<int64_t>(GuideManager::functionsToShow())) {
      popUp(id);
      guarded([id] { GuideManager::markShown(id); });
    }
  }
  void popUp(int64_t functionId) {  // the new button
    for (const auto& [list, group] :
         {std::pair("Entries", &top_),
          {"Activities", &activities_},
          {"Dungeons", &dungeons_},
          {"Bottom", &bottom_}})
      for (int64_t i = 0; !group->folded && i < group->shown.size(); ++i)
        if (group->shown[i].entry->definition.gate.functionId == functionId)
          child(str(list, "/", i)).play({});
  }

  void sceneChanged() override {
    leftDungeons_ = {};  // the player has gone to another map, and needn't be led back
    updateSoon();
  }
  void hideLocked() override { updateSoon(); }
  void functionOpened(int64_t functionId) override {
    redraw();  // now, as a guide may point at it at once
    popUp(functionId);
  }
  void uncoverSkills() override { fold(bottom_, true); }  // the bottom buttons stand in front of the skills
  void unfoldAll() override {
    foldedAway->clear();
    for (Group* group : groups_) group->folded = false;
    redraw();
  }
  void unfoldDungeons(Callback<> back) override {
    fold(dungeons_, false);
    if (dungeons_.shown.empty()) back();
    else leftDungeons_ = std::move(back);
  }

  Trait amount(int64_t currency) {
    return says([currency] { return PlayerInfo::amountText(currency); });
  }

  Group top_{MainMenuEntry::top}, activities_{MainMenuEntry::activities}, dungeons_{MainMenuEntry::dungeons},
      bottom_{MainMenuEntry::bottom, MainMenuDotManager::bottomIsRed};
  Group* const groups_[4] = {&top_, &activities_, &dungeons_, &bottom_};
  Callback<> leftDungeons_;  // runs when the player folds the dungeons
  Subscription seat_;
};

using OlderPanel = Panel;

}  // namespace

SCREEN(MainMenuManager::MainScreenPanel, Panel)
SCREEN(MainMenuManager::OldMainMenuPanel, OlderPanel)

}  // namespace layer
