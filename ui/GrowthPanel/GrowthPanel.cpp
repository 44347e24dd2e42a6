/*
 * Draws the same raising screen for mounts, pets and wings: GrowthPanel takes records, rows and
 * requests from a Growth, and each final struct only picks the Growth, the tab host and the model
 * function. The id in chosen_ ties the screen together, as the list's mark, the name, the battle
 * value, the tabs and the raise pages all go by it. Show settles that id and then a tab;
 * afterwards a press in the list changes it, and changes of the kind or of the items lead to a
 * redraw.
 */
#include "CommonClass/PanelScript.h"
#include "CommonClass/RaisePage.h"
#include "CommonClass/TogToggleGroup.h"
#include "host/Texts.h"
#include "manager/CommonUI/Models.h"
#include "manager/MountManagerNew.h"
#include "manager/PetManager.h"
#include "manager/VariantDataSetInfo.h"
#include "manager/WingManager.h"

namespace {

using enum GrowthStep;

// All mounts, pets or wings with the one that is chosen: a tab for its level, its stars, its awakening, its
// soul.
class GrowthPanel : public PanelScript {
 protected:
  GrowthPanel(Growth& growth, const TabHost& host, const CommonUI::ModelShower& showModel)
      : growth_(growth), host_(host), showModel_(showModel) {}

 private:
  Controls controls() override {
    return {
        {"List", copies(
                     "Item", [this] { return growth_.listed(); }, &GrowthPanel::drawItem)},
        {"Name", says([this] { return row() ? row()->Name : std::string(); })},
        {"BattleValue", says([this] { return record() ? growth_.battleValue(*record()) : 0; })},
        {"Btn_Battle", press(&GrowthPanel::Battle),
         showsWhile([this] { return record() && record()->m_isHave; })},
        {"Btn_Battle/Text", says([this] {
           return ScriptCallHost::String(record() && record()->m_isBattle ? "GrowthPanel_Rest"
                                                                          : "GrowthPanel_Battle");
         })},
        {"Tabs", showsWhile([this] { return bool(record()); })},
    };
  }
  void awake() override {
    struct Tab {
      std::string_view name;
      // A tab can drive several pages: the level tab turns both level_ and breaks_, and its red
      // point is on if either step has one.
      std::vector<std::pair<GrowthStep, RaisePage*>> pages;
      int64_t functionId = 0;
    };
    for (const Tab& tab : {Tab{"GrowthPanel_Level", {{level, &level_}, {breaks, &breaks_}}},
                           Tab{"GrowthPanel_Stars", {{star, &star_}}},
                           Tab{"GrowthPanel_Awakening", {{awaken, &awaken_}}, growth_.kind.awakenId},
                           Tab{"GrowthPanel_Soul", {{soul, &soul_}}, growth_.kind.soulId}})
      tabs_.AddToggle({.name = ScriptCallHost::String(tab.name),
                       .func =
                           [this, tab](bool on) {
                             for (auto [step, page] : tab.pages) page->turn(on);
                             // Opening the awakening tab marks the day variable of the chosen one
                             // as old; for id 7 its key is AwakeAlreadyShowRedPoint7. With nothing
                             // chosen there is no id to make a key from.
                             if (on && tab.functionId == growth_.kind.awakenId && chosen_)
                               VariantDataSetInfo::SetDayVariableAsOld(
                                   str("AwakeAlreadyShowRedPoint", chosen_));
                           },
                       .functionId = tab.functionId,
                       .redPoint =
                           [this, tab] {
                             // The record is tested first, since the red points of the steps
                             // dereference it.
                             return record() && std::ranges::any_of(tab.pages, [&](auto& page) {
                                      return growth_.redPoint(page.first, *record());
                                    });
                           }});
  }
  void enable() override {
    on(growth_.kind.changed, &GrowthPanel::redraw);
    on("ItemChange", &GrowthPanel::redraw);
    // The model panel has to be there before choose() puts the chosen model into it. As disable()
    // closes it, each enable shows the model again.
    CommonUI::CreateCommon3DModelPanel(0, showModel_.showType);
    choose(chosen_);
  }
  void disable() override { CommonUI::CloseCommon3DModelPanel(0); }

  // Looked up on each call instead of being kept, so that it follows both the choice and changed
  // data. It is empty while chosen_ has no record.
  Found<GrowthRecord> record() const { return growth_.find(chosen_); }
  Found<GrowthBaseRow> row() const { return growth_.kind.base.Get(chosen_); }

  // Expects an id from growth_.listed() that has both a row and a record, as both are used without
  // a test.
  void drawItem(Node item, int64_t id) {
    auto record = growth_.find(id);
    item.child("Name").setText(growth_.kind.base.Get(id)->Name);
    item.child("Stars").setText(record->m_starLv);
    item.child("Grey").setActive(!record->m_isHave);
    item.child("Chosen").setActive(id == chosen_);
    item.setRedPoint(growth_.redPoint(*record));
    // choose() sets the id and the model; the redraw after it moves the Chosen mark and renews the
    // texts that go by the id.
    item.onPress(whileHere([this, id] {
      choose(id);
      redraw();
    }));
  }
  // Keeps the id here and in growth_ alike. An id of 0 means that nothing is chosen, and no model
  // is shown for it.
  void choose(int64_t id) {
    chosen_ = id;
    growth_.choose(id);
    if (id) showModel_(0, {.what = {.configId = id}, .origin = child("Model")});
  }
  // Sends the present state, not the wanted one: m_type is true for one that is in battle, whose
  // button reads Rest. The record isn't tested because the button shows only for one that the
  // player has.
  void Battle() { growth_.kind.fight({.m_id = chosen_, .m_type = record()->m_isBattle}); }
  // Describes one step to its RaisePage. The callbacks look up the record when they run, so pages
  // that were built while chosen_ was still 0 follow every later choice. Without a record, next
  // gives an empty Raise and red gives false.
  RaisePage::Way way(GrowthStep step, std::string button, AutoRaise* repeats = nullptr) {
    return {.button = std::move(button),
            .next = [this, step] { return record() ? growth_.next(step, *record()) : Raise(); },
            .ask = [this, step] { growth_.raise(step, chosen_); },
            .leave = [this] { host_.Close(); },
            .back = [this] { host_.Open(1); },
            .repeats = repeats,
            .brings = [this, step] { return gain(step); },
            .red = [this, step] { return record() && growth_.redPoint(step, *record()); }};
  }
  // Finds what a step brings by raising a copy of the record by one and taking the attributes of
  // both: at star 3 it returns those for 3 and for 4. There must be a record, as it is
  // dereferenced at once.
  RaisePage::Gain gain(GrowthStep step) const {
    GrowthRecord after = *record();
    // This has to come before the level step is turned into breaks below, or a level gain would
    // raise m_breakLv instead of m_level. Whatever isn't one of the four named steps counts as
    // soul.
    ++(step == level    ? after.m_level
       : step == breaks ? after.m_breakLv
       : step == star   ? after.m_starLv
       : step == awaken ? after.m_awakeLv
                        : after.m_soulLv);
    if (step == level) step = breaks;  // they raise the same attributes
    return {growth_.attributes(step, *record()), growth_.attributes(step, after)};
  }

  Growth& growth_;
  const TabHost& host_;
  const CommonUI::ModelShower& showModel_;
  int64_t chosen_ = 0;
  TogToggleGroup tabs_{*this, "Tabs"};
  // Has to be declared after growth_, because &growth_.up already uses that reference while the
  // members are built.
  RaisePage level_{*this, "LevelPage", way(level, "GrowthPanel_LevelUp", &growth_.up)};
  RaisePage breaks_{*this, "BreakPage", way(breaks, "GrowthPanel_Break")};
  RaisePage star_{*this, "StarPage", way(star, "GrowthPanel_StarUp")};
  RaisePage awaken_{*this, "AwakenPage", way(awaken, "GrowthPanel_Awaken")};
  RaisePage soul_{*this, "SoulPage", way(soul, "GrowthPanel_SoulUp")};

 public:
  void Show(const GrowthVisit& visit) {
    const List<int64_t> listed = growth_.listed();
    auto isListed = [&](int64_t id) { return std::ranges::find(listed, id) != listed.end(); };
    // The visited id goes first, then the earlier choice, then the first in the list. With 3, 5
    // and 8 listed, a visit to 9 keeps an earlier 5, or takes 3 if there was no listed choice; an
    // empty list gives 0. This comes before the tab is switched, since the toggle's handler reads
    // chosen_.
    choose(isListed(visit.id) ? visit.id : isListed(chosen_) ? chosen_ : listed.empty() ? 0 : listed[0]);
    // The visit's tab wins over the one that is on, and the result is at least 1, so a tab of 0
    // with none on opens the first.
    if (!chosen_) tabs_.SetAllToggleOff();
    else tabs_.SwitchToggle(std::max<int64_t>(visit.tab ? visit.tab : tabs_.GetOnIndex(), 1));
  }
};

struct Mounts final : GrowthPanel {
  Mounts() : GrowthPanel(MountManagerNew::mounts, MountManagerNew::panel, CommonUI::ShowMountModel) {}
};
struct Pets final : GrowthPanel {
  Pets() : GrowthPanel(PetManager::pets, PetManager::panel, CommonUI::ShowPetModel) {}
};
struct Wings final : GrowthPanel {
  Wings() : GrowthPanel(WingManager::wings, WingManager::panel, CommonUI::ShowWingsModel) {}
};

}  // namespace

SCREEN(MountManagerNew::MountDevelopPanel, Mounts)
SCREEN(PetManager::PetDevelopPanel, Pets)
SCREEN(WingManager::WingDevelopPanel, Wings)
