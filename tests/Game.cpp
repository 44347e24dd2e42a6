/*
 * Drives the headless game for tests: what the player does goes to the headless screens, server
 * records are encoded and fed to its network, and what the layer sends is decoded from there. If a
 * meddler is set, tables, records, presses and the passing of time involve it too, and steps run
 * by tried() give empty results instead of ending the test. The constructor starts a fresh layer,
 * InGame then logs a player in, and the destructor checks what the test has left behind.
 */
#include "tests/Game.h"

#include "config/Table.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/HostAnnouncements.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/Overlap.h"
#include "headless/PlayerPrefs.h"
#include "headless/Screens.h"
#include "headless/Texts.h"
#include "headless/Widgets.h"
#include "schema/DungeonManager.h"
#include "schema/GuideManager.h"
#include "schema/ItemBags.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "schema/PlayerInfo.h"
#include "screens/PanelScript.h"
#include "shared/bag/ItemBags/ItemBags.h"

// Runs f. With a meddler it may fail, as that may have taken away what f needs: then the result is empty.
template <class F>
static auto tried(F f) -> decltype(f()) {
  // Without a meddler an exception gets through, so a node that isn't found fails the test.
  if (!Game::meddler) return f();
  try {
    return f();
  } catch (const std::exception&) {
    // A value-initialised result: an empty string for read(), no rows for column(), nothing for a
    // void f.
    return decltype(f())();
  }
}

Game::Game() {
  headless::clock::setZone("UTC");
  headless::config::clearTables();
  headless::forgetPrefs();
  headless::startLayer();
  // Comes last, so that errors logged while the layer starts don't count in the destructor.
  headless::log::clear();
}

Game::~Game() {
  if (meddler) return;
  // Goes over a copy, as a redraw that closes a screen would change the list under the loop.
  for (PanelScript* panel : std::vector(PanelScript::showing())) {
    const auto& shown = PanelScript::showing();  // drawing a screen may close others
    if (std::ranges::find(shown, panel) == shown.end() || !panel->root()) continue;
    // This redraw takes in news that no frame has shown yet. Only the second one has to leave the
    // change count as it was.
    panel->redraw();
    const int64_t before = headless::changeCount();
    panel->redraw();
    if (headless::changeCount() != before && panel->root())
      ADD_FAILURE() << panel->root().name() << " sets something anew though nothing has changed";
  }
  // Has to come before the counts below, since a screen that is still open may hold cells and
  // models.
  headless::closeScreens();
  EXPECT_EQ(headless::handedOut().itemCells, 0)
      << "closed screens kept item cells: who puts them there takes them from placeCell()";
  EXPECT_EQ(headless::handedOut().models, 0) << "closed screens kept models";
  for (const auto& line : headless::log::lines())
    if (line.level == host::LogLevel::error && std::ranges::none_of(asked_, [&](const auto& text) {
          // Part of a message is enough: logged("no setting") also excuses "no setting of map 5".
          return line.text.find(text) != line.text.npos;
        }))
      ADD_FAILURE() << "the log holds an error that the test doesn't expect: " << line.text;
}

void Game::table(std::string_view name, std::string_view text) {
  // The name "Item" is looked up as "ItemData". An unknown name is refused even with a meddler.
  if (!AnyTable::named(str(name, "Data"))) throw std::invalid_argument(str("no schema has the table ", name));
  if (!meddler && headless::config::isRead(name))
    throw std::logic_error(
        str("the game has read the table ", name, " already: give it earlier, as InGame(level, give) does"));
  headless::config::setTable(name, meddler ? meddler->table(std::string(text)) : std::string(text));
}
void Game::text(std::string_view key, std::string_view value) { headless::setText(key, value); }

void Game::receive(const RecordType& type, const void* record) {
  // The record travels as bytes, so the layer has to decode it as it would one from the network.
  const std::string bytes = encode(type.shape, record);
  if (meddler) meddler->receive(type, bytes);
  else headless::net::receive(type.id, bytes);
}

void Game::sent(const RecordType& type, void* record, Line at) {
  lastStep = at;
  auto& sent = headless::net::sentRecords();
  std::vector<std::string> instead;
  for (auto one = sent.begin(); one != sent.end(); ++one) {
    // Erasing the match lets the next call for this type find the following record. Records of
    // other types stay queued, and their names go into the error message if nothing matches.
    if (one->id == type.id && decode(one->bytes, type.shape, record)) return void(sent.erase(one));
    if (auto other = findRecord(one->id)) instead.emplace_back(other->name());
  }
  // With a meddler a missing record is no failure: the queue is emptied and the caller goes on
  // with `record` unfilled.
  if (meddler) sent.clear();
  else
    throw std::logic_error(str(type.name(), " was not sent, but ", headless::closest(type.name(), instead)));
}

void Game::opens(std::initializer_list<int64_t> functionIds) {
  receive(msg::GS2U_sendCloseFuncIDList{.m_funcID_list = functionIds});
  tick();  // the main menu shows their buttons then
}

bool Game::sentNothing() const { return headless::net::sentRecords().empty(); }
void Game::forgetSent() { headless::net::sentRecords().clear(); }

void Game::press(std::string_view screen, std::string_view node, Line at) {
  lastStep = at;
  if (meddler) meddler->press(screen, node);
  else headless::press(screen, node);
}
void Game::Meddler::press(std::string_view screen, std::string_view node) {
  // The meddler gets its turn before the press, and a press that throws is then passed over.
  goesOn();
  tried([&] { headless::press(screen, node); });
}
void Game::back() {
  if (meddler) return meddler->back();
  EXPECT_TRUE(headless::pressBack()) << "no screen has a use for the back key";
}
void Game::Meddler::back() { headless::pressBack(); }
void Game::type(std::string_view screen, std::string_view node, std::string_view text, Line at) {
  lastStep = at;
  tried([&] { headless::type(screen, node, text); });
}
void Game::slide(std::string_view screen, std::string_view node, double value, Line at) {
  lastStep = at;
  tried([&] { headless::slide(screen, node, value); });
}
void Game::choose(std::string_view screen, std::string_view node, std::string_view option, Line at) {
  lastStep = at;
  tried([&] { headless::choose(screen, node, option); });
}
std::string Game::read(std::string_view screen, std::string_view node, Line at) {
  lastStep = at;
  return tried([&] { return headless::read(screen, node); });
}
bool Game::sees(std::string_view screen, std::string_view node) { return headless::sees(screen, node); }
bool Game::isOpen(std::string_view screen) { return headless::sees(screen, ""); }

std::string Game::column(std::string_view screen, std::string_view list, std::string_view node, Line at) {
  lastStep = at;
  std::string all;
  // A flag instead of all.empty(), because the first row may be blank: "" and "5" give "|5".
  bool first = true;
  for (const auto& text : tried([&] { return headless::columnTexts(screen, list, node); }))
    all += (std::exchange(first, false) ? "" : "|") + text;
  return all;
}

std::string Game::floatTexts() {
  std::string all;
  // Empties the whole queue, so announcements of other kinds are dropped along with the float
  // texts read here.
  for (const auto& asked : std::exchange(headless::announcements(), {}))
    if (asked.kind == headless::HostAnnouncement::floatText) all += (all.empty() ? "" : "|") + asked.text;
  return all;
}
std::string Game::askedOfScene(std::string_view beginning) {
  std::string all;
  // Takes out all requests: those that don't start with `beginning` are gone for later calls as
  // well.
  for (const auto& what : std::exchange(headless::scene().hostRequests, {}))
    if (what.starts_with(beginning)) all += what + "|";
  return all;
}
void Game::goForItemAndBack() {
  press("ItemTips", "Btn_Get");
  tick();
  press("GainWayPanel", "Btn_Go");
  tick();
  press("PlayerBasePanel", "Btn_Quit");
  tick();
}

void Game::tick(double seconds) {
  headless::passSeconds(seconds);
  if (meddler) meddler->goesOn();
}
bool Game::logged(std::string_view text) {
  // Noted even if the log doesn't hold the text yet, so the destructor also accepts such an error
  // when it comes later.
  asked_.emplace_back(text);
  return headless::log::holds(text);
}

InGame::InGame(int64_t level, void (*give)()) {
  // Has to run after Game's constructor, which clears the tables, and before start().
  give();
  const auto after = std::exchange(meddler, nullptr);  // no meddler changes the login
  headless::start();
  receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.1"});
  receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = 1, .m_name = "Mira", .m_level = level}}});
  press("SelectPlayerPanel", "Players/0");
  receive(msg::PlayerBaseInfo{.m_id = 1, .m_name = "Mira", .m_career = 1004, .m_level = level});
  receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  tick();
  // Drops what the login itself has caused, so that sentNothing() and floatTexts() tell only of
  // the test's own steps.
  headless::net::sentRecords().clear();
  headless::announcements().clear();
  meddler = after;
}

void InGame::money(int64_t type, int64_t amount) {
  receive(msg::GS2U_currency_update{.m_currency = {.m_id = type, .m_value = amount}});
}

int64_t InGame::own(int64_t itemId, int64_t count, int64_t bag) {
  // The same item in the same bag gets the same id, so a later call changes that stack instead of
  // adding another. Bag 1 and item 2001 give 1000002001. Item ids have to stay below
  // 1'000'000'000, or those of two bags could collide.
  const int64_t id = bag * 1'000'000'000 + itemId;
  msg::GS2U_item_bag_change change{.m_bag_type = bag, .m_capacity = 200};
  // A count of 0 or less takes the stack away.
  if (count > 0) change.m_update_item_list = {{.m_id = id, .m_cfg_id = itemId, .m_amount = count}};
  else change.m_delete_item_list = {id};
  receive(change);
  return id;
}

TEST_F(InGame, ThePlayerHasWhatTheServerGave) {
  EXPECT_TRUE(isOpen("NewMainMenuPanel"));
  money(1, 500);
  own(2001, 3);
  // Currency 1 is counted as item 1001.
  EXPECT_EQ(ItemBags::countOf(1001), 500);
  EXPECT_EQ(ItemBags::countOf(2001), 3);
  // Finds the stack from above again because its id is derived from bag and item, not handed out
  // anew.
  own(2001, 0);
  EXPECT_EQ(ItemBags::countOf(2001), 0);
}
