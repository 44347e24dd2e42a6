/*
 * Plays by chance: a call to actAtRandom() draws one deed, from using a control to setting a
 * clock, and passTime() lets the game run on. The game itself holds the state; only the list of
 * panels is kept here. logIn() delivers the servers' records without waiting for requests and ends
 * with openAll().
 */
#include "tools/mutate/player.h"

#include "core/str.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "headless/Widgets.h"
#include "host/GameStates.h"
#include "host/Screens.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "schema/PlayerInfo.h"
#include "tools/mutate/Step.h"
#include "tools/mutate/randomValues.h"

namespace layer::mutate {

namespace net = headless::net;

std::vector<const PanelClass*> screens() {
  auto panels = panelClasses();
  std::erase_if(
      panels, [](auto panel) { return panel->takesArgument || panel->modulePath.starts_with("tests/"); });
  // Sorted, so that the same draw picks the same panel whatever order panelClasses() gives.
  std::ranges::sort(panels, {}, &PanelClass::modulePath);
  return panels;
}

std::string_view nameOf(const PanelClass& panel) {
  // A path without a slash is returned whole: rfind() gives npos, and npos + 1 is 0.
  return panel.modulePath.substr(panel.modulePath.rfind('/') + 1);
}
void openPanel(const PanelClass& panel) {
  Step step("opening", panel.modulePath);
  ScriptCallHost::TryOpenUIScene(nameOf(panel), 100, panel.modulePath);
  headless::runFrame(aFrame);
}

namespace {

void collectControls(headless::Widget& from, std::vector<Node>& reached) {
  // An inactive widget hides all below it, so its children aren't searched either.
  if (!from.active) return;
  if ((from.press && from.pressable) || from.toggle || from.slider || from.dropdown || from.input)
    reached.push_back(from.node);
  for (auto child : from.children) collectControls(*child, reached);
}

std::string pathOf(const headless::Widget& widget) {
  return widget.parent ? str(pathOf(*widget.parent), '/', widget.name) : widget.name;
}

void useControl(headless::Widget& widget) {
  // The frame below may take the widget away, so its node is kept, and tested before the release.
  const Node node = widget.node;
  Step step("using", pathOf(widget));
  if (widget.hold && randomBelow(2)) {
    headless::hold(widget, true);
    if (randomBelow(2)) return;  // it stays pressed
    headless::runFrame(aFrame);
    if (node) headless::hold(headless::widget(node), false);
    return;
  }
  if (widget.input) {
    headless::type(widget, anyText());
    return;
  }
  if (widget.slider) return node.setValue(anyFraction());
  // Without options it falls through to a tap, since randomBelow(0) would divide by zero.
  if (widget.dropdown && !widget.dropdown->options.empty())
    return node.setChoice(randomBelow(widget.dropdown->options.size()));
  headless::tap(widget, pathOf(widget));
}

void useAny() {
  std::vector<Node> reached;
  auto open = headless::openScreens();
  std::erase_if(open, [](const auto& screen) { return !screen.shown; });
  if (!open.empty()) collectControls(headless::widget(anyOf(open).scene), reached);
  if (!reached.empty()) useControl(headless::widget(anyOf(reached)));
}

void setClock() {
  constexpr double jumps[] = {1, 3600, 86400, 31 * 86400, -86400, -1e9, 1e12, 1e300};
  Step step("setting the clock");
  // Three times in four the jump starts from the fixed day, so that jumps don't pile up; otherwise
  // it starts from the time reached so far.
  const double now = randomBelow(4) ? today : timer::time();
  // The server's time takes any jump, while the device's clock stays between 0 and 1e11: today +
  // 1e12 becomes 1e11, and today - 1e9 is 772445600.
  if (randomBelow(2)) timer::set_cur_ser_time(now + anyOf(jumps));
  else headless::clock::set(std::clamp(now + anyOf(jumps), 0.0, 1e11));
}

}  // namespace

void actAtRandom() {
  static const auto panels = screens();
  // Ten of the sixteen numbers use a control, three open a panel, and closing, going back and
  // setting a clock have one each.
  switch (randomBelow(16)) {
    default: return useAny();
    case 0:
    case 1:
    case 2: return openPanel(*anyOf(panels));
    case 3:
      if (auto shown = headless::openScreens(); !shown.empty())
        ScriptCallHost::TryCloseUIScene(anyOf(shown).name);
      return;
    case 4: headless::pressBack(); return;
    case 5: return setClock();
  }
}

void passTime() {
  Step step("letting time pass");
  // One time in sixteen a single frame lasts 0 to 99 whole seconds.
  headless::runFrame(randomBelow(16) ? aFrame : randomBelow(100));
}

bool reaches(std::string_view screen, std::string_view node) {
  return headless::sees(screen, node) && headless::screenAbove(headless::findScreen(screen)).empty();
}

void openAll() {
  msg::GS2U_sendCloseFuncIDList open;
  for (const auto& function : OpenactionData.rows()) open.m_funcID_list.push_back(function.ID);
  net::receive(open);
  headless::runFrame(aFrame);
}

void logIn(int64_t account) {
  Step step("logging in");
  net::receive(msg::LS2U_LoginResult{.m_account = str(account), .m_identity = account});
  net::receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.1"});
  net::receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = account, .m_name = "Mira", .m_level = 80}}});
  // If another screen covers the character, nothing is pressed, but the records below come all the
  // same.
  if (reaches("SelectPlayerPanel", "Players/0")) headless::press("SelectPlayerPanel", "Players/0");
  net::receive(msg::PlayerBaseInfo{.m_id = account, .m_name = "Mira", .m_career = 1004, .m_level = 80});
  net::receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  openAll();
}

void logOut() {
  Step step("logging out");
  GameStates::BackToLogin();
  headless::passSeconds(0.5);
}

}  // namespace layer::mutate
