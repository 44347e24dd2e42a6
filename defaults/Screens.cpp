#include "host/Screens.h"

#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "host/Holding.h"
#include "host/ItemCells.h"
#include "host/Items.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "host/UIManager.h"
#include "schema/Host.h"

namespace layer {

// These functions follow from others of the engine: screens by name from those of UIManager. What would move
// or play is over at once.
namespace ScriptCallHost {

// How often a screen was hidden or closed by its name. If that happens while it loads, it doesn't open.
static int64_t& timesTakenBack(std::string_view name) {
  static std::map<std::string, int64_t, std::less<>> times;
  return times.try_emplace(std::string(name)).first->second;
}

[[gnu::weak]] UIScene TryOpenUIScene(
    std::string_view name, int64_t chain, std::string_view modulePath, int64_t layer) {
  UIScene scene = FindUISceneByName(name);
  if (!scene) return UIManager::OpenSceneInScript(name, chain, modulePath, layer);
  UIManager::ShowUIScene(scene);
  return scene;
}
[[gnu::weak]] void TryAsyncOpenUIScene(
    std::string_view name, std::string_view modulePath, int64_t chain, Callback<UIScene> opened,
    int64_t layer) {
  PostCallScriptFunction(
      [=, name = std::string(name), modulePath = std::string(modulePath), before = timesTakenBack(name)] {
        if (timesTakenBack(name) != before) return;
        if (UIScene scene = TryOpenUIScene(name, chain, modulePath, layer)) opened(scene);
      });
}
[[gnu::weak]] void TryShowUIScene(std::string_view name) {
  if (UIScene scene = FindUISceneByName(name)) UIManager::ShowUIScene(scene);
}
[[gnu::weak]] void TryHideUIScene(std::string_view name) {
  ++timesTakenBack(name);
  if (UIScene scene = FindUISceneByName(name)) UIManager::HideUIScene(scene);
}
[[gnu::weak]] void TryCloseUIScene(std::string_view name) {
  ++timesTakenBack(name);
  if (UIScene scene = FindUISceneByName(name)) UIManager::CloseScene(scene);
}
[[gnu::weak]] UIScene OnlyFindActiveUIScene(std::string_view name) {
  UIScene scene = FindUISceneByName(name);
  return scene && scene.isActiveSelf() ? scene : UIScene();
}
[[gnu::weak]] bool UIIsOpenByName(std::string_view name) { return bool(OnlyFindActiveUIScene(name)); }

[[gnu::weak]] void ReleaseAllItemChild(Node parent) {
  for (Node child : parent.children())
    if (child.name().starts_with("UIItem")) ReleaseItem(child);
}

[[gnu::weak]] void ShowGoLogin(std::string_view text) {
  ShowFloatText(text);
  GameStates::BackToLogin();
}
// The server has ended the game, or wants a newer one.
static void leaveGame(int64_t reason) {
  const std::string text = ErrorMessageData.Get(reason).orEmpty().ErrorString;
  ShowGoLogin(text.empty() ? str("code:", reason) : text);
}
[[gnu::weak]] void BeginUpdateResource(int64_t reason) { leaveGame(reason); }

[[gnu::weak]] void PlayCinematic(std::string_view, Callback<> end) { PostCallScriptFunction(end); }
[[gnu::weak]] void PlayCinematicIn(std::string_view, std::string_view name, Callback<> end) {
  PlayCinematic(name, end);
}
[[gnu::weak]] void RunBar(Node, double, double to, double, Callback<double> shows) { shows(to); }
[[gnu::weak]] void RunNumber(Node text, int64_t, int64_t to) { text.setText(to); }

}  // namespace ScriptCallHost
[[gnu::weak]] void GameSceneManager::ExitGame(int64_t reason) { ScriptCallHost::leaveGame(reason); }

// Doesn't ask child(), as an engine may make the node there.
[[gnu::weak]] bool Node::hasChild(std::string_view path) const {
  const auto name = path.substr(0, path.find('/'));
  for (Node child : children())
    if (child.name() == name)
      return name.size() == path.size() || child.hasChild(path.substr(name.size() + 1));
  return false;
}
[[gnu::weak]] bool Node::isActive() const {
  for (Node node = *this; node; node = node.parent())
    if (!node.isActiveSelf()) return false;
  return bool(*this);
}
// A press counts as a finger that comes down and leaves at once.
[[gnu::weak]] void onHold(Node button, Callback<bool> listener) {
  button.onPress([listener] {
    listener(true);
    listener(false);
  });
}
// An item's name stands in place of its picture, and a link's words in place of the link.
[[gnu::weak]] void Node::setInLineText(std::string_view text) const {
  std::string plain;
  for (size_t end; (end = text.find('>')) != text.npos; text.remove_prefix(end + 1)) {
    const size_t open = std::min(text.rfind('<', end), end);  // none opens: it is a mere ">"
    const auto tag = text.substr(open, end + 1 - open);
    plain.append(text, 0, open);
    if (const size_t id = tag.find("cfgid="); tag.starts_with("<Item ") && id != tag.npos) {
      plain += ScriptCallHost::GetItemName(toWhole(tag.substr(id + 6, tag.size() - id - 7)));
      if (end + 1 < text.size() && text[end + 1] != ' ') plain += ' ';
    } else if (!tag.starts_with("<Image ") && !tag.starts_with("<item=") && tag != "</item>") {
      plain += tag;
    }
  }
  setText(plain.append(text));
}
[[gnu::weak]] void Node::typewrite(std::string_view text, double) const { setText(text); }
static std::string countdownTag(Node node) { return str("countdown ", node.key()); }
static std::string writingTag(Node node) { return str("time left ", node.key()); }
// Writes it now, and again with each full second.
static void writeTimeLeft(Node node, const std::string& format, double ends, Node::Timer unit) {
  if (!node) return;
  const double exactly = std::max(ends - timer::time(), 0.0);
  const int64_t left = math::ceil(exactly);
  auto write = [&](const auto&... parts) {
    node.setText(ScriptCallHost::GetStringWithParams(format, parts...));
  };
  const std::string seconds = twoDigits(left % 60);
  switch (unit) {
    case Node::Timer::seconds: write(left); break;
    case Node::Timer::minutes: write(twoDigits(left / 60), seconds); break;
    case Node::Timer::hours: write(twoDigits(left / 3600), twoDigits(left / 60 % 60), seconds);
  }
  if (left > 0)
    timer::delay(
        exactly - double(left - 1), [=] { writeTimeLeft(node, format, ends, unit); }, writingTag(node));
}
[[gnu::weak]] void Node::countDown(
    std::string_view format, double seconds, Timer unit, Callback<> end) const {
  stopCountDown();
  writeTimeLeft(*this, std::string(format), timer::time() + seconds, unit);
  auto ended = [node = *this, format = std::string(format), unit, end] {
    if (node.key() && !node) return;  // it was destroyed, as its screen has closed
    node.stopCountDown();
    writeTimeLeft(node, format, 0, unit);
    end();
  };
  timer::delay(seconds, ended, countdownTag(*this));
}
[[gnu::weak]] void Node::stopCountDown() const {
  for (const auto& tag : {countdownTag(*this), writingTag(*this)}) timer::cancelDelay(tag);
}
[[gnu::weak]] void Node::play(std::string_view, Callback<> end, bool) const {
  ScriptCallHost::PostCallScriptFunction(end);
}

}  // namespace layer
