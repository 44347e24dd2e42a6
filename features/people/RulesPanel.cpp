/*
 * Shows a text of rules under a title chosen by the kind of rules, both read from the copy that
 * Show() keeps.
 */
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/screens/CommonUI/Screens.h"

namespace layer {
namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([this] {
           // Every kind other than the guild's gets the general title.
           return ScriptCallHost::phrase(
               rules_.kind == rules_.guild ? "PKRulePanel_Guild" : "PKRulePanel_Title");
         })},
        {"Scroll View/Text", saysInLine([this] { return rules_.text; })},
    };
  }
  CommonUI::Rules rules_;

 public:
  void Show(const CommonUI::Rules& rules) { rules_ = rules; }
};

}  // namespace

SCREEN(CommonUI::RulesPanel, Panel)

}  // namespace layer
