// The smallest engine that the game runs in. Its screens are trees in memory, and it answers as the servers would.
// It starts the layer, logs in and enters the main city, as host/README.md tells; what it doesn't define is left to
// what ships with the layer.
//   engine FOLDER_OF_TEXTS
#include <deque>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <list>
#include <map>

#include "core/Tap.h"
#include "core/callFeature.h"
#include "core/codec.h"
#include "core/records.h"
#include "core/start.h"
#include "core/timer.h"
#include "host/Clock.h"
#include "host/ConfigManager.h"
#include "host/GameSceneManager.h"
#include "host/GameStates.h"
#include "host/ItemCells.h"
#include "host/Log.h"
#include "host/Networker.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/UIManager.h"

namespace layer {

// Nodes. A real engine has prefabs; here a node is there as soon as somebody asks for it.

namespace {  // the layer may have a Widget of its own, which the linker would take for this one
// parent and children tell the same link from both ends, and setParent() is the one place that
// changes them. Were one set without the other, child() and destroy() would miss nodes or meet
// some that are gone.
struct Widget {
  std::string name = {}, text = {};
  Node parent = {};
  std::vector<Node> children = {};
  bool active = true;
  Callback<> press = {};
  bool isDated = true;  // it has to be drawn anew
};
}  // namespace
// A map leaves references to its other elements valid while widgets are made and erased, which
// callers of widget() rely on.
std::map<uint64_t, Widget> widgets;  // by the keys of their nodes

// Reading an empty node gives an inactive widget without text. Whatever is written to it is lost,
// because the next call for an empty node resets it.
Widget& widget(Node node) {
  static Widget none;                                                     // what an empty node stands for
  return node.key() ? widgets.at(node.key()) : none = {.active = false};  // throws when it is gone
}

// Keys start at 1 and are never used again, so the key of a destroyed node can't come to mean a
// newer one, and 0 stays free for the empty node.
Node make(std::string_view name, Node parent = {}) {
  static uint64_t made = 0;
  Node node(++made);
  widgets[made].name = name;
  if (parent) node.setParent(parent);
  return node;
}

Node::operator bool() const { return widgets.contains(key_); }
// Walks the path name by name and makes each node that is missing, so asking for a path also
// creates it. For "Servers/0" it takes or makes "Servers", then "0" below it. If several children
// share a name, the last one counts.
Node Node::child(std::string_view path) const {
  Node node = *this;
  while (node && !path.empty()) {
    const auto name = path.substr(0, path.find('/'));
    // The last name has no slash after it, so the min keeps the cut within the path: with "0"
    // left, it removes 1 character, not 2.
    path.remove_prefix(std::min(name.size() + 1, path.size()));
    Node next;
    for (Node child : widget(node).children)
      if (widget(child).name == name) next = child;
    node = next ? next : make(name, node);
  }
  return node;
}
std::vector<Node> Node::children() const { return widget(*this).children; }
Node Node::parent() const { return widget(*this).parent; }
std::string Node::name() const { return widget(*this).name; }
void Node::setName(std::string_view name) const { widget(*this).name = name; }
// An empty parent only detaches the node, which then is the root of a tree of its own.
void Node::setParent(Node parent) const {
  if (!*this) return;
  if (Node before = widget(*this).parent) std::erase(widget(before).children, *this);
  widget(*this).parent = parent;
  if (parent) widget(parent).children.push_back(*this);
}
// Copies names, texts and the active state of the nodes below, but no press handlers: the caller
// has to set those on the copy. The copy itself starts active, even if its template is hidden.
Node Node::clone(Node parent, std::string_view name) const {
  Node copy = make(name.empty() ? widget(*this).name : name, parent);
  widget(copy).text = widget(*this).text;
  for (Node child : children()) child.clone(copy).setActive(child.isActiveSelf());
  return copy;
}
void Node::destroy() const {
  if (!*this) return;
  // children() returns a copy of the list. That matters here, since each child takes itself out of
  // the real list through setParent() while the loop runs.
  for (Node child : children()) child.destroy();
  setParent({});
  widgets.erase(key_);
}
// Most of what the layer sets is there already, and costs nothing then.
template <class T>
void set(Node node, T Widget::* part, const T& value) {
  Widget& its = widget(node);
  if (its.*part == value) return;
  its.*part = value;
  its.isDated = true;
}
void Node::setActive(bool active) const { set(*this, &Widget::active, active); }
bool Node::isActiveSelf() const { return widget(*this).active; }
void Node::setText(const Piece& text) const { set(*this, &Widget::text, std::string(text.text())); }
std::string Node::textAsTyped() const { return widget(*this).text; }
void Node::onPress(Callback<> handler) const { widget(*this).press = handler; }
// Each row is the child named by its index, made when it is first asked for. So main() can press
// "Servers/0".
void Node::setRows(int64_t count, Callback<Node, int64_t> fill) const {
  for (int64_t i = 0; i < count; ++i) fill(child(std::to_string(i)), i);
}
Node ScriptCallHost::SyncLoadUIPrefab(std::string_view prefab, Node parent) {
  // Without a slash rfind() gives npos, and npos + 1 is 0, so the whole text is the name.
  return make(prefab.substr(prefab.rfind('/') + 1), parent);
}
Node ScriptCallHost::GetItem(Node parent) { return make("UIItem", parent); }
void ScriptCallHost::ReleaseItem(Node cell) { cell.destroy(); }

// Screens

namespace {
// A closed screen is out of reach of find() at once, but stays in the list until the end of
// frame(). So a script can close its own screen from within run() without being deleted under its
// own feet.
struct Screen {
  UIScene scene;
  int64_t chain;
  std::unique_ptr<SceneScript> script = {};
  bool shown = false, closed = false;
  double second = 0;

  void run(SceneStep step, double dt = 0) {
    if (script) script->run(step, dt);
  }
};
}  // namespace
// A list, because scripts open screens while frame() loops over it or run() holds a reference to
// one: adding to a list moves nothing.
std::list<Screen> screens;

Screen* find(auto fits) {
  for (Screen& screen : screens)
    if (!screen.closed && screen.scene && fits(screen)) return &screen;
  return nullptr;
}
Screen* find(UIScene scene) {
  return find([=](const Screen& screen) { return screen.scene == scene; });
}

UIScene UIManager::OpenSceneInScript(
    std::string_view prefab, int64_t chain, std::string_view modulePath, int64_t) {
  Screen& screen = screens.emplace_back(UIScene(make(prefab.substr(prefab.rfind('/') + 1)).key()), chain);
  // The screen is in the list before its script is made, so the script can already be found by its
  // scene during awake and start. If it closes itself there, ShowUIScene() no longer finds it, and
  // enable doesn't run.
  screen.script = makeSceneScript(modulePath, screen.scene);
  screen.run(SceneStep::awake);
  screen.run(SceneStep::start);
  ShowUIScene(screen.scene);
  return screen.scene;
}
void UIManager::ShowUIScene(UIScene scene) {
  Screen* screen = find(scene);
  // The exchange sets the flag before the script hears of it, so showing a shown screen, even from
  // within enable, doesn't run the step twice.
  if (!screen || std::exchange(screen->shown, true)) return;
  scene.setActive(true);
  screen->run(SceneStep::enable);
}
void UIManager::HideUIScene(UIScene scene) {
  Screen* screen = find(scene);
  if (!screen || !std::exchange(screen->shown, false)) return;
  scene.setActive(false);
  screen->run(SceneStep::disable);
}
void UIManager::CloseScene(UIScene scene) {
  // Hiding comes first, because HideUIScene() can't find a screen that is marked closed, and
  // disable would not run in time. The screen is then looked up anew, as its script may have
  // closed it during disable.
  HideUIScene(scene);
  if (Screen* screen = find(scene)) screen->closed = true;
}
UIScene ScriptCallHost::FindUISceneByName(std::string_view name) {
  const Screen* found = find([=](const Screen& screen) { return screen.scene.name() == name; });
  return found ? found->scene : UIScene();
}
int64_t UIScene::chain() const { return find(*this)->chain; }
SceneScript* UIScene::script() const { return find(*this) ? find(*this)->script.get() : nullptr; }

// Calls for later; those of a screen end with it.
namespace {
// A call is due once both its frames and its seconds are used up. One that waits for seconds keeps
// the default of 1 frame, and one that waits for frames keeps 0 seconds.
struct Later {
  Callback<> call;
  double seconds = 0;
  int64_t frames = 1;
  std::optional<UIScene> of = {};
  std::string tag = {};
};
}  // namespace
std::list<Later> later;

void ScriptCallHost::PostCallScriptFunction(Callback<> call, int64_t frames) {
  later.push_back({.call = call, .frames = frames});
}
void UIScene::delayCall(double seconds, Callback<> call, std::string_view tag) const {
  later.push_back({.call = call, .seconds = seconds, .of = *this, .tag = std::string(tag)});
}
void UIScene::postCall(int64_t frames, Callback<> call, std::string_view tag) const {
  later.push_back({.call = call, .frames = frames, .of = *this, .tag = std::string(tag)});
}
void UIScene::cancelCall(std::string_view tag) const {
  // An empty tag cancels nothing, or else it would drop all untagged calls of the screen.
  later.remove_if([&](const Later& one) { return one.of == *this && !tag.empty() && one.tag == tag; });
}

// The servers, which always give the same answers

const std::map<std::string_view, std::vector<std::string_view>> answers = {
    {"U2LS_Login", {"LS2U_LoginResult(m_account \"mira\")"}},
    {"U2LS_Request_GameServerList",
     {"LS2U_GameServerList(m_gameServers [(m_serverID 1, m_name \"Dawn Harbour\")])"}},
    {"U2LS_Request_SelGameServer", {"LS2U_Request_SelGameServer(m_serverID 1, m_ip \"here\")"}},
    {"U2GS_RequestLogin", {"GS2U_LoginResult(m_info [(m_playerID 1, m_name \"Mira\", m_level 1)])"}},
    {"U2GS_SelPlayerEnterGame",
     {"GS2U_SelPlayerResult()", "PlayerBaseInfo(m_id 1, m_name \"Mira\", m_level 1)",
      "GS2U_RequestEnterMapResult(m_mapDataID 2000000)"}},
};
struct {
  std::deque<std::string_view> underWay;
  std::string arrived;
  bool talks = false;  // the game server, which has said something
} servers;

// The answer depends on the record's name alone, not on its content. It is queued, not handled
// here, so the layer's handlers don't run in the middle of its own sending.
void Networker::Send(uint16_t id, std::string_view) {
  std::cout << "sent " << findRecord(id)->name() << "\n";
  if (auto found = answers.find(findRecord(id)->name()); found != answers.end())
    servers.underWay.insert(servers.underWay.end(), found->second.begin(), found->second.end());
}
// Turns the readable text into the bytes that a server would send: the name before "(" picks the
// type, read() fills a record of it, and encode() packs that.
void receive(std::string_view text) {
  const RecordType* type = findRecord(text.substr(0, text.find('(')));
  auto record = type->make();
  std::string error;
  read(text, type->shape, record.get(), error);
  // Has to be set before hook(), whose handlers get the bytes from Arrived(). That view stays good
  // while they send, as Send() only queues.
  servers.arrived = encode(type->shape, record.get());
  if (!servers.talks && !text.starts_with("LS2U_")) {
    // Set before the call below, so that m_gameSeverMsgInited() is already true for whatever asks
    // during it. With the answers above, GS2U_LoginResult is the first record to get here.
    servers.talks = true;
    message::sendcachemsg();
  }
  message::hook(type->id);
}
std::string_view Networker::Arrived() { return servers.arrived; }
bool Networker::m_gameSeverMsgInited() { return servers.talks; }
void Networker::SetLoginServer(std::string_view, int64_t) {}
void Networker::ConnectGameServer(std::string_view, int64_t) {}

// The game's states, and what else it can't do without

std::string_view state;  // "LoginState"
int64_t map = 0;

// Order matters: the old state is released while its screens are still open, and run() reads
// `state` at the moment of the call, so "release" goes to the old state and the later steps to the
// new one. `next` is kept as a view, so pass a literal.
void enter(std::string_view next) {
  auto run = [](std::string_view step) {  // a state has only the steps that it needs
    const std::string function = std::string(state) + "." + std::string(step);
    if (findFunction(function)) callFeature(function);
  };
  if (!state.empty()) run("release");
  for (Screen& screen : screens) UIManager::CloseScene(screen.scene);
  state = next;
  LoadScript("gamestate/" + std::string(state));
  for (auto step : {"init_script", "init", "start"}) run(step);
}

void GameStates::LoggedIn() {
  for (auto function :
       {"MsgManager.initGlobalMsg", "FBManager.FBInit", "PropertiesManager.initmsg",
        "BattlePropertiesManager.init"})
    callFeature(function);
}
void GameStates::BackToLogin() {
  // Posted, so that the handler that asks for it finishes before its state and screens are taken
  // away.
  ScriptCallHost::PostCallScriptFunction([] {
    callFeature("MsgManager.releaseGlobalMsg");
    callFeature("FBManager.SwitchAccount");
    message::clearcache();
    // The next record from the game server then counts as its first again, and sends what was held
    // back.
    servers.talks = false;
    map = 0;
    enter("LoginState");
  });
}
void GameSceneManager::LoadScene(int64_t mapId, bool, double, double) {
  ScriptCallHost::PostCallScriptFunction([mapId] {
    // Set before the state starts, whose steps may ask for mapId().
    map = mapId;
    enter("MainCityState");  // other maps: BattleSceneState
  });
}
int64_t GameSceneManager::mapId() { return map; }

double Clock::Now() { return 1772445600; }
std::optional<std::string> ConfigManager::LoadConfig(std::string_view) { return {}; }
void host::Log(LogLevel, std::string_view line) { std::cout << line << "\n"; }

std::map<std::string, std::string, std::less<>> texts;
std::string ScriptCallHost::GetStringByName(std::string_view key) {
  auto found = texts.find(key);
  return found == texts.end() ? "" : found->second;
}

// One step of the game: records first, then timers, calls that are due, screens, and last the
// removal of closed screens.
void frame(double dt) {
  // The queue is taken out whole, so answers to what the handlers send now arrive in the next
  // frame and don't disturb this loop.
  for (auto records = std::exchange(servers.underWay, {}); auto record : records) receive(record);
  timer::update(dt);
  std::list<Later> due;
  for (auto one = later.begin(); one != later.end();) {
    // Taken before the splice, after which `one` belongs to the other list.
    auto next = std::next(one);
    // Seconds count only once the frames are used up. A delay of 0.05 set between frames of 0.02
    // leaves 0.03, 0.01 and then -0.01, so it runs in the third.
    if (--one->frames <= 0 && (one->seconds -= dt) <= 0) due.splice(due.end(), later, one);
    one = next;
  }
  // The due calls have left `later`, so they can post new ones freely. A call whose screen has
  // lost its nodes is dropped.
  for (const Later& one : due)
    if (!one.of || *one.of) one.call();
  for (Screen& screen : screens) {
    if (screen.shown) screen.run(SceneStep::update, dt);
    // Time while hidden doesn't count. The rest over a second is dropped below, so a frame of 2.5
    // seconds brings one secondUpdate, not two.
    if (!screen.shown || (screen.second += dt) < 1) continue;
    screen.second = 0;
    screen.run(SceneStep::secondUpdate);
  }
  // A loop of its own, so that each lateUpdate comes after the update of all screens.
  for (Screen& screen : screens)
    if (screen.shown) screen.run(SceneStep::lateUpdate);
  screens.remove_if([](Screen& screen) {
    if (!screen.closed && screen.scene) return false;
    if (screen.shown) screen.run(SceneStep::disable);  // its tree died with another one
    screen.run(SceneStep::destroy);
    // The script goes before the nodes, so it can still use them in `destroy` and in its
    // destructor.
    screen.script.reset();
    screen.scene.destroy();
    return true;
  });
}

}  // namespace layer

using namespace layer;

int main(int, char** arguments) {
  std::cout << std::unitbuf;
  for (const auto& file : std::filesystem::directory_iterator(arguments[1])) {
    std::ifstream lines(file.path());
    // Each line is a key, a tab and the text. If a key comes twice, the later one wins.
    for (std::string key, text; std::getline(lines, key, '\t') && std::getline(lines, text);) {
      for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, 1, '\n');
      texts[key] = text;
    }
  }
  init_script();
  enter("LoginState");

  auto press = [](std::string_view screen, std::string_view button) {
    const Node node = ScriptCallHost::FindUISceneByName(screen).child(button);
    {
      // Lasts for the handler alone: the inner block ends it before the frames run.
      const Tap tap(node, str(screen, "/", button));
      widget(node).press();
    }
    // 100 frames of 0.02 make 2 seconds. Each exchange with the servers takes a frame, so a chain
    // of several has room to finish before the next press.
    for (int i = 0; i < 100; ++i) frame(0.02);
  };
  // textAsTyped() returns the same text, so this stands for the player's typing.
  ScriptCallHost::FindUISceneByName("LoginPanel").child("Account").setText("mira");
  press("LoginPanel", "Btn_Login");
  press("GameServerPanel", "Servers/0");
  press("SelectPlayerPanel", "Players/0");
  const bool inCity = ScriptCallHost::UIIsOpenByName("NewMainMenuPanel");
  std::cout << (inCity ? "Mira is in the city.\n" : "The login went wrong.\n");
  screens.clear();  // while their nodes are still there
  // The exit code is 0 when the city was reached and 1 otherwise, so a script can check the run.
  return !inCity;
}
