/*
 * Keeps the news that the server sends after login and opens a popup for it once. The handler
 * stores the message first, then waits for the map and for its turn among the popups. The panel
 * reads the stored news whenever it draws, so it shows what came last, even if that arrived while
 * the popup was waiting.
 */
#include "core/message.h"
#include "features/promotions/ActivityPage.h"
#include "schema/loginNotices.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/onceOnMap.h"

namespace layer {

// News that the player reads once after each login.
namespace {

struct State {
  msg::GS2U_SwitchBaseType100Sync news;
  bool isRead = false;
};
AccountState<State> state;

constexpr Screen<> LoginNoticesPanel{.path = "ui/PromotionCenter/LoginActivityPopPanel", .chain = 1000};

void GS2U_SwitchBaseType100Sync(const msg::GS2U_SwitchBaseType100Sync& news) {
  state->news = news;
  // The order of the tests matters: an empty list returns before `isRead` is set, so a later list
  // with pages can still open the popup. After that, further news is stored but opens nothing.
  if (news.m_list.empty() || std::exchange(state->isRead, true)) return;
  onceOnMap("LoginNotices", [] {
    PopupManager::openInTurn([] {
      LoginNoticesPanel.Open();
      PopupManager::makeOthersWaitFor(LoginNoticesPanel.name);
    });
  });
}
const Handlers handlers{GS2U_SwitchBaseType100Sync};

auto lastPage() {
  // decltype doesn't evaluate pages[0], so an empty list is not accessed here and gives an empty
  // page.
  const auto& pages = state->news.m_list;
  return pages.empty() ? std::decay_t<decltype(pages[0])>() : pages[pages.size() - 1];
}

// Shows the text of the last page, and the pictures of all pages.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Close)},
        {"Title", says([] { return lastPage().m_title; })},
        {"Text", says([] { return lastPage().m_desribe; })},
        {"Picture", hidden()},
        {"Pictures",
         copies("Picture", pictures, [](Node node, const std::string& name) { node.setSprite(name); })},
        {"Rewards", itemCells(rewards)},
    };
  }

  static List<std::string> pictures() {
    List<std::string> all;
    // A picture named "a" becomes "PushAdvPic_a/PushAdvPic_a". Empty names are left out, or they
    // would make a row without a picture.
    for (const auto& page : state->news.m_list)
      for (const std::string& name : page.m_pic_list)
        if (!name.empty()) all.push_back(str("PushAdvPic_", name, "/PushAdvPic_", name));
    return all;
  }
  static List<ItemCellData> rewards() {
    List<ItemCellData> all;
    for (const auto& item : state->news.m_list_2) all.push_back(cellOf(item));
    return all;
  }
};

}  // namespace

SCREEN(LoginNoticesPanel, Panel)

}  // namespace layer
