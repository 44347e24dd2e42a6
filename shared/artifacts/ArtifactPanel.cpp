/*
 * Shows one artifact and keeps its three pages in step. Show() stores the visit, hands the
 * artifact's id to the pages and picks a tab; from then on the controls look the artifact up
 * through shown_.id, so no copy of the record is kept here. The server's answers arrive in the
 * GS2U methods, which drop those that carry an error or concern another artifact. The rest either
 * start the pages afresh or let the gem page go on.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/guides/GuideManager.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace ArtifactManager;
using ScriptCallHost::phrase;

namespace {

// All that an artifact adds, on the screen for any list of texts.
void openSummary(const ArtifactRecord& artifact) {
  CommonUI::RecordsShown shown{.title = nameOf(artifact)};
  for (const Section& section : summaryOf(artifact)) {
    shown.lines.push_back(section.title);
    for (const Section::Line& line : section.lines)
      shown.lines.push_back(line.value.empty() ? line.text : str(line.text, ": ", line.value));
  }
  CommonUI::CommonRecordPanel.Close();  // a double tap would list all twice
  CommonUI::CommonRecordPanel.onChain(Chains::artifactScreens + 1).Open(std::move(shown));
}

// Shows an artifact: what it adds, and pages for its potencies, gems and emblems.
class Panel final : public PanelScript {
  enum Tab { properties = 1, potencies, gems, emblems };
  enum Function { emblemsFunction = 19, gemsFunction = 25 };

  Controls controls() override {
    // Both helpers copy the tab into the inner lambda, which runs after controls() has returned.
    auto tab = [this](Tab tab) { return press([=, this] { switchPage(tab); }); };
    auto isOn = [this](Tab tab) { return onWhile([=, this] { return tab_ == tab; }); };
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Icon", itemIcon([this] { return artifact().m_cfgID; })},
        {"Name", says([this] { return nameOf(artifact()); })},
        {"Level", says([this] { return phrase("Equip_Text34", artifact().m_level); })},
        {"Grade", says([this] { return phrase("品阶:{0}", gradeOf(artifact())); })},
        {"Attributes",
         Trait{.draw = [this](Node node) { showSections(node, {{.lines = attributesOf(artifact())}}); }}},
        {"Suit", showsWhile([this] { return artifact().m_prefixNum != 0; }),
         Trait{
             .draw =
                 [this](Node node) {
                   if (auto suit = suitOf(artifact(), false)) showSections(node, {*suit});
                 }}},
        {"Btn_Properties", tab(properties), isOn(properties)},
        {"Btn_Properties/Text", label("ArtifactPanel_Properties")},
        {"Btn_Potencies", tab(potencies), isOn(potencies)},
        {"Btn_Potencies/Text", label("ArtifactPanel_Potencies")},
        {"Btn_Gems", tab(gems), isOn(gems)},
        {"Btn_Gems/Text", label("ArtifactPanel_Gems")},
        {"Btn_Emblems", tab(emblems), isOn(emblems)},
        {"Btn_Emblems/Text", label("ArtifactPanel_Emblems")},
        {"Btn_All", press([this] { openSummary(artifact()); })},
        {"Btn_All/Text", label("XMText012")},
        {"Btn_Change", press([this] { choose(place().value(), whileHere(&Panel::Close)); }),
         showsWhile(&Panel::canChange)},
        {"Btn_Change/Text", label("ArtifactPanel_Replace")},
        {"Btn_TakeOff", press([this] {
           // value() throws if there is no place. The button shows only while canChange() holds,
           // and that includes having one.
           takeOff(place().value());
           Close();
         }),
         showsWhile(&Panel::canChange)},
        {"Btn_TakeOff/Text", label("Talisman_TakeOff")},
    };
  }
  void awake() override {
    // Once the player no longer has the artifact, find() gives nothing and there is nothing left
    // to show.
    on(changed, [this] {
      if (find(shown_.id)) redraw();
      else Close();
    });
    on(&Panel::GS2U_ArtiReplacePote);
    on(&Panel::GS2U_ChangeArtiGem);
    on(&Panel::GS2U_GemAddExp);
    on(&Panel::GS2U_ChangeArtiArms);
  }
  void disable() override { effect_.end(); }

  const ArtifactRecord& artifact() const { return find(shown_.id).orEmpty(); }
  std::optional<Place> place() const { return placeOf(shown_.id); }
  // The visit must allow changes and the artifact must be worn. The Change and Take off buttons
  // rely on the second part.
  bool canChange() const { return shown_.canChange && place(); }

  // Each show() also runs the page's renew(), so this clears, for example, the material of a
  // refinement that has just been done.
  void showPages() {
    for (ArtifactPage* page :
         {static_cast<ArtifactPage*>(&potencies_), static_cast<ArtifactPage*>(&gems_),
          static_cast<ArtifactPage*>(&emblems_)})
      page->show(shown_.id);
    redraw();
  }
  void switchPage(Tab tab) {
    // A locked function leaves tab_ and the pages as they were.
    if (tab == emblems && GuideManager::showLocked(emblemsFunction)) return redraw();
    if (tab == gems && GuideManager::showLocked(gemsFunction)) return redraw();
    tab_ = tab;
    potencies_.turnOn(tab == potencies);
    gems_.turnOn(tab == gems);
    emblems_.turnOn(tab == emblems);
    // The gem and emblem pages are renewed on each visit to their tab. The potency page isn't, so
    // its chosen slot and material outlast a look at another tab.
    if (tab == gems) gems_.show(shown_.id);
    if (tab == emblems) emblems_.show(shown_.id);
    redraw();
  }

  // The server's answers to the pages' requests. The player has already read a refusal.
  void GS2U_ArtiReplacePote(const msg::GS2U_ArtiReplacePote& reply) {
    if (reply.m_errorCode || reply.m_equipmentID != shown_.id) return;
    // This hides the Change and Take off buttons until the next Show().
    shown_.canChange = false;
    showPages();
    effect_.play("Prefabs/VFX/UI/UI_shenqishengji", child("Icon"));
  }
  void GS2U_ChangeArtiGem(const msg::GS2U_ChangeArtiGem& reply) {
    if (!reply.m_errorCode && reply.m_artiEquipmentID == shown_.id) showPages();
  }
  void GS2U_GemAddExp(const msg::GS2U_GemAddExp& reply) {
    // showPages() would renew the pages; here the gem page carries on from its present state
    // instead.
    if (!reply.m_errorCode && reply.m_equipmentID == shown_.id) gems_.goOnFeeding();
  }
  void GS2U_ChangeArtiArms(const msg::GS2U_ChangeArtiArms& reply) {
    if (reply.m_errorCode || reply.m_equipmentID != shown_.id) return;
    shown_.canChange = false;
    showPages();
    switchPage(emblems);
  }

  ArtifactVisit shown_;
  Tab tab_ = properties;
  Effect effect_;
  ArtifactPotencyPage potencies_{*this, "PotencyPage"};
  ArtifactGemPage gems_{*this, "GemPage"};
  ArtifactEmblemPage emblems_{*this, "EmblemPage"};

 public:
  void Show(const ArtifactVisit& shown) {
    shown_ = shown;
    // This must come before switchPage(), which passes the id to the gem and emblem pages but not
    // to the potency page.
    showPages();
    // A visit that allows changes opens at the potencies. Another stays on the tab used last,
    // which is the properties at first.
    switchPage(shown.canChange ? potencies : tab_);
  }
};

}  // namespace

SCREEN(ArtifactPanel, Panel)

}  // namespace layer
