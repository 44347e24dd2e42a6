/*
 * Builds one tab for each career that the setup offers, keeps the id of the one turned on, and
 * hands it to CareerChangeManager before the confirming screen takes over.
 */
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/careers/CareerChangeManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace CareerChangeManager;
using ScriptCallHost::phrase;

namespace {

// For cards that don't name a career: the player chooses the new one.
class Panel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Title", label("ChangRoles5")},
        {"Text", label("ChangRoles6")},
        {"Btn_Sure", label("RotaryNewText9"), press(&Panel::choose)},
        {"Btn_Cancel", label("RotaryNewText8"), press(&Panel::Close)},
    };
  }
  void awake() override {
    const auto& offered = ScriptCallHost::GetGlobalSetupTextParam2("ChangeProLimit");
    if (offered.empty()) return;
    // Only the first group of the setup is read, and ids that findCareer doesn't know get no tab.
    for (int64_t id : offered[0])
      if (const Career* career = findCareer(id)) addCareer(*career);
  }
  void addCareer(const Career& career) {
    careers_.addTab(
        {.name = phrase(career.name),
         .turned =
             [this, id = career.id](bool on) {
               // A tab being turned off is ignored, so it can't wipe the new choice, whichever of
               // the two calls comes first.
               if (on) chosen_ = id;
             },
         .decorate =
             [&career](Node entry) {
               const bool isMine = career.id == PlayerInfo::me().career;
               entry.child("Image").setSprite(career.sprite);
               entry.child("Mine").setText(isMine ? phrase("ChangRoles7") : "");
               for (auto mark : {"Back", "Checkmark"}) entry.child(mark).setActive(!isMine);
             }});
  }
  void choose() {
    if (!chosen_) return say("ChangRoles8");
    // This must come before Open, because the confirming screen reads chosenCareer() for its text.
    chooseCareer(chosen_);
    CareerConfirmPanel.Open();
    Close();
  }

  // 0 means nothing is chosen yet; no career has that id.
  int64_t chosen_ = 0;
  TabStrip careers_{*this, "Careers"};
};

}  // namespace

SCREEN(CareerSelectPanel, Panel)

}  // namespace layer
