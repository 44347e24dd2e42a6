#include "tests/Game.h"

#include "headless/Asked.h"
#include "headless/ConfigManager.h"
#include "headless/Frame.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/PlayerPrefs.h"
#include "headless/Screens.h"
#include "headless/Texts.h"

Game::Game() {
  headless::config::clearTables();
  headless::forgetPrefs();
  headless::startLayer();
  headless::log::clear();
}

Game::~Game() {
  headless::closeScreens();
  EXPECT_EQ(headless::held().itemCells, 0) << "closed screens kept item cells";
  EXPECT_EQ(headless::held().models, 0) << "closed screens kept models";
}

void Game::table(std::string_view name, std::string_view text) {
  headless::config::setTable(name, std::string(text));
}
void Game::text(std::string_view key, std::string_view value) { headless::setText(key, value); }

void Game::receive(const RecordType& type, const void* record) {
  headless::net::receive(type.id, encode(type.shape, record));
}

void Game::sent(const RecordType& type, void* record) {
  auto& sent = headless::net::sent();
  std::vector<std::string> instead;
  for (auto one = sent.begin(); one != sent.end(); ++one) {
    if (one->id == type.id && decode(one->bytes, type.shape, record)) return void(sent.erase(one));
    if (auto other = findRecord(one->id)) instead.emplace_back(other->name());
  }
  throw std::logic_error(str(type.name(), " was not sent, but ", headless::closest(type.name(), instead)));
}

bool Game::sentNothing() const { return headless::net::sent().empty(); }

void Game::press(std::string_view screen, std::string_view node) { headless::press(screen, node); }
void Game::type(std::string_view screen, std::string_view node, std::string_view text) {
  headless::type(screen, node, text);
}
void Game::slide(std::string_view screen, std::string_view node, double value) {
  headless::slide(screen, node, value);
}
void Game::choose(std::string_view screen, std::string_view node, std::string_view option) {
  headless::choose(screen, node, option);
}
std::string Game::read(std::string_view screen, std::string_view node) {
  return headless::read(screen, node);
}
bool Game::sees(std::string_view screen, std::string_view node) { return headless::sees(screen, node); }
bool Game::isOpen(std::string_view screen) { return headless::sees(screen, ""); }

std::string Game::floatTexts() {
  std::string all;
  for (const auto& asked : std::exchange(headless::asked(), {}))
    if (asked.kind == headless::Asked::floatText) all += (all.empty() ? "" : "|") + asked.text;
  return all;
}

void Game::tick(double seconds) { headless::pass(seconds); }
bool Game::logged(std::string_view text) { return headless::log::holds(text); }
