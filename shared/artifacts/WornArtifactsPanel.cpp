/*
 * Lists the wearers with their artifact slots, and the artifacts that are in no slot. Nothing is
 * stored here: the lists are built from ArtifactManager when the panel is drawn, and enable() has
 * it redraw on changed, which also renews the ids that the press handlers hold. A tap on an
 * artifact opens ArtifactPanel; a tap on an empty slot starts a choice for that place.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/player/Me.h"

namespace layer {

using namespace ArtifactManager;
using ScriptCallHost::phrase;

namespace {

// Shows which artifacts the player and the heroes wear, and those that nobody wears.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", label("ArtifactPanel_Title")},
        {"Wearers", copies("Wearer", wearers, &Panel::drawWearer)},
        {"LooseTitle", label("ArtifactPanel_Loose"), showsWhile([] { return !looseArtifacts().empty(); })},
        {"Loose", copies("Artifact", looseArtifacts, &Panel::drawLoose)},
    };
  }
  void enable() override { redrawsOn(changed); }

  static List<int64_t> wearers() {  // heroes only show once the player owns an artifact
    List<int64_t> all{player};
    // The local list hides ArtifactManager::all() here, hence the qualified name.
    for (int64_t hero = 0; hero < heroes && !ArtifactManager::all().empty(); ++hero) all.push_back(hero);
    return all;
  }
  static List<int64_t> looseArtifacts() {
    List<int64_t> ids;
    for (const auto& [id, artifact] : all())
      if (!placeOf(id)) ids.push_back(id);
    return ids;
  }

  void drawWearer(Node row, int64_t wearer) {
    row.child("Name").setText(
        wearer == player ? PlayerInfo::me().name : phrase("ArtifactPanel_Hero", wearer + 1));
    for (int64_t slot = 0; slot < slots; ++slot) {
      const Place place{wearer, slot};
      const int64_t id = wornAt(place);
      Node cell = row.child(str("Slot", slot + 1));
      cell.child("Icon").setActive(id != 0);
      cell.child("Icon").setItemIcon(find(id).orEmpty().m_cfgID);
      // An empty slot tells what it takes, attack in even slots and defence in odd ones, numbered
      // in pairs: slots 0 to 3 read attack 1, defence 1, attack 2, defence 2.
      cell.child("Name").setText(
          id ? nameOf(find(id).orEmpty())
             : phrase(slot % 2 ? "ArtifactPanel_Defence" : "ArtifactPanel_Attack", slot / 2 + 1));
      cell.onPress([=] {
        if (id) ArtifactPanel.Open({.id = id, .canChange = true});
        else choose(place);
      });
    }
  }
  // With no place, ArtifactPanel hides its Change and Take off buttons whatever the visit allows.
  static void drawLoose(Node cell, int64_t id) {
    cell.child("Icon").setItemIcon(find(id).orEmpty().m_cfgID);
    cell.child("Name").setText(nameOf(find(id).orEmpty()));
    cell.onPress([=] { ArtifactPanel.Open({.id = id}); });
  }
};

}  // namespace

SCREEN(WornArtifactsPanel, Panel)

}  // namespace layer
