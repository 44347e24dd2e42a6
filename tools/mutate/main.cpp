// Feeds the layer tables and records, true to form and damaged, while a player presses everything; the same
// in every run. The sanitizers stop it at the first read past an end, and it stops by itself at a record that
// doesn't come back as it went.

#include <cstdio>
#include <random>

#include "CommonClass/PanelScript.h"
#include "Config/Table.h"
#include "core/codec.h"
#include "core/message.h"
#include "core/start.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "headless/Frame.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "headless/Show.h"
#include "host/GameStates.h"
#include "host/Screens.h"

namespace {

std::mt19937 random(20);
uint32_t below(size_t limit) { return static_cast<uint32_t>(random() % limit); }

std::string randomText() {
  std::string text(below(12), ' ');
  for (char& c : text) c = static_cast<char>(below(256));
  return text;
}

void fill(const Shape& shape, void* record);

void fill(const Field& field, void* to) {
  switch (field.kind) {
    default: *static_cast<int64_t*>(to) = below(128); return;
    case Kind::f32:
    case Kind::real: *static_cast<double*>(to) = below(1000) / 8.0; return;
    case Kind::flag: *static_cast<bool*>(to) = below(2); return;
    case Kind::text:
    case Kind::secret: *static_cast<std::string*>(to) = randomText(); return;
    case Kind::record: return fill(*field.record, to);
    case Kind::list: break;
  }
  int64_t count = below(4);
  auto item = static_cast<char*>(field.list->resize(to, count));
  for (; count; --count, item += field.list->stride) fill(*field.item, item);
}

void fill(const Shape& shape, void* record) {
  for (const Field& field : shape.fields) fill(field, static_cast<char*>(record) + field.offset);
}

std::string damaged(std::string bytes) {
  for (uint32_t times = 1 + below(3); times; --times) {
    size_t at = below(bytes.size() + 1);
    switch (below(4)) {
      case 0: bytes.resize(at); break;
      case 1: bytes.insert(at, randomText()); break;
      case 2: bytes.erase(at, below(8)); break;
      case 3:
        if (at < bytes.size()) bytes[at] = static_cast<char>(below(256));
    }
  }
  return bytes;
}

struct Sample {
  std::string bytes, text;
};

// What a record becomes once `fill` has filled it; empty when it refuses.
Sample sampleOf(const RecordType& type, auto fill) {
  auto record = type.make();
  if (!fill(type.shape, record.get())) return {};
  return {encode(type.shape, record.get()), show(type.shape, record.get())};
}

void check(const RecordType& type) {
  auto anything = [](const Shape& shape, void* record) { return fill(shape, record), true; };
  auto decoded = [](const std::string& bytes) {
    return [&](const Shape& shape, void* record) { return decode(bytes, shape, record); };
  };
  auto readFrom = [](const std::string& text) {
    return [&](const Shape& shape, void* record) {
      std::string error;
      return read(text, shape, record, error);
    };
  };
  const Sample sample = sampleOf(type, anything);
  if (sampleOf(type, decoded(sample.bytes)).bytes != sample.bytes ||
      sampleOf(type, readFrom(sample.text)).text != sample.text) {
    std::printf("comes back changed: %s\n", sample.text.c_str());
    std::exit(1);
  }
  sampleOf(type, readFrom(damaged(sample.text)));
  headless::net::receive(type.id, sample.bytes);
  headless::net::receive(type.id, damaged(sample.bytes));
}

void checkTables() {
  struct Sheet {
    std::string_view table;
    std::string columns, rows;
  };
  static const Sheet sheets[] = {
      {"ShengYiBase", "ID\tRefineExp\tAttrBase\n", "7\t-20\t[[1,100],[2,50]]\n8\t\t[]\n"},
      {"ShengYiUnlock", "SyType SyLevel Index SlotAct\n", "1 2 1_2 [1,2,3]\n1 3 \"1_3\" [4]\n"},
  };
  for (const auto& [name, columns, rows] : sheets) {
    headless::config::setTable(name, below(4) ? columns + damaged(rows) : damaged(columns + rows));
    AnyModuleState::renewAll();  // tables are read once in each run
    AnyTable::named(str(name, "Data"))->Load();
  }
}

// A player who opens everything and presses whatever there is.
void press(int times) {
  auto panels = panelClasses();
  std::erase_if(panels, [](auto panel) { return panel->takes; });  // opened only by the game
  while (times--) {
    auto screens = headless::openScreens();
    std::erase_if(screens, [](const auto& screen) { return !screen.shown; });
    if (screens.empty() || below(3) == 0) {
      auto path = panels[below(panels.size())]->modulePath;
      ScriptCallHost::TryOpenUIScene(path.substr(path.rfind('/') + 1), 100, path);
    } else {
      const auto& screen = screens[below(screens.size())].name;
      if (auto buttons = headless::pressable(screen); !buttons.empty())
        headless::press(screen, buttons[below(buttons.size())]);
      else ScriptCallHost::TryCloseUIScene(screen);
    }
    headless::pass(below(2));
  }
}

}  // namespace

int main(int count, char** arguments) {
  const int rounds = count > 1 ? std::atoi(arguments[1]) : 200;
  const auto types = recordTypes();

  for (int times = rounds * 500; times; --times) checkTables();
  headless::config::clearTables();

  init_script();
  GameStates::LoggedIn();  // from now on every feature listens
  for (int round = 0; round < rounds; ++round) {
    for (auto type : types) {
      check(*type);
      press(1);
    }
  }
  std::printf("%d tables and %zu records went in\n", rounds * 1000, rounds * types.size());
}
