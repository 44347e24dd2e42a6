/*
 * Frames the quick input: tabs for three pages, and buttons for the player's place and for
 * gestures. Show keeps the request and turns to its page, and each tab passes that request on to
 * the page it opens. A pick on a page emits quickInputHides, which hides this panel, and gone then
 * turns the tabs off.
 */
#include "features/chat/ChatQuickInputPages.h"
#include "features/chat/GestureManager.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/Host.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/say.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

class QuickInputPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Background", press(&QuickInputPanel::Hide)},
        {"Btn_Place", press(&QuickInputPanel::pickPlace)},
        {"Btn_Place/Text", label("AutoExport634")},
        {"Btn_Actions", press([this] {
           Hide();
           GestureManager::GesturePanel.onLayer(isInRoom() ? aboveRoom : 0).Open();
         }),
         // Gestures aren't offered in a line for all: their screen would open beneath that one.
         showsWhile([this] { return !input_.toAll; })},
        {"Btn_Actions/Text", label("Chat_Actions")},
    };
  }
  void awake() override {
    // The order must match the page numbers in QuickInputPage (1 emoji, 2 items, 3 phrases), since
    // Show switches by that number.
    for (const auto& [name, page] :
         {std::pair("AutoExport631", ChatEmojiPanel),
          {"Synthetic1", ChatItemsPanel},
          {"AutoExport633", ChatPhrasesPanel}})
      tabs_.addTab(
          {.name = phrase(name),
           .turned = tabs::opensOrHides(page, ChatQuickInputPanel.name, [this] { return input_; })});
  }
  void enable() override { on(ChatManager::quickInputHides, &QuickInputPanel::Hide); }
  void gone() override { tabs_.turnAllOff(); }

  void pickPlace() {
    const auto rule = MainMenuManager::mapRules();
    // A map without rules allows sending the place.
    if (rule && !rule->SendPosition) return say("该地图不能发送坐标信息");
    const auto at = LocalPlayer::place();
    // Copied before hiding, so that the call below doesn't depend on what the panel still holds by
    // then.
    auto receiver = input_.place;
    Hide();
    receiver(placeLink(DungeonManager::map().id, at.x, at.z, DungeonManager::marks().borderServer));
  }

  QuickInput input_;
  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const QuickInput& input) {
    // Must come before switchTo, because the tab's page gets input_ as it is when the tab turns.
    input_ = input;
    tabs_.switchTo(input.page);
  }
};

}  // namespace

SCREEN(ChatQuickInputPanel, QuickInputPanel)

}  // namespace layer
