// Plays the game as nobody would, against servers that lie: every record true to form, damaged and as long as
// it may be, while a player presses, holds, types, slides and chooses whatever shows, switches accounts and
// sets the clock. Every other round goes on from the end of a play, with the tables and numbers that belong
// to it; the others begin with every table filled from its schema. The sanitizers stop it at the first read
// past an end; it stops by itself when a step takes longer than a second, when an account sees what another
// one left, and when logins leave something behind.
//
//   mutate [SECONDS [SEED]]
//
// Every round depends on its seed alone, which is printed with what went wrong: that seed begins with that
// round.

#include <malloc.h>
#include <sys/time.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <limits>
#include <random>
#include <sstream>

#include "app/Commands.h"
#include "config/Table.h"
#include "core/Trail.h"
#include "core/codec.h"
#include "core/handler.h"
#include "core/helper.h"
#include "core/message.h"
#include "core/seed.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Asked.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/Downloads.h"
#include "headless/Frame.h"
#include "headless/GameStates.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/PlayerPrefs.h"
#include "headless/Screens.h"
#include "headless/Show.h"
#include "headless/Texts.h"
#include "headless/Widgets.h"
#include "host/GameStates.h"
#include "host/Screens.h"
#include "schema/FBManager.h"
#include "schema/GuideManager.h"
#include "schema/LoginState.h"
#include "schema/MSG_LS2User.h"
#include "schema/PlayerInfo.h"
#include "schema/VariantDataSetInfo.h"
#include "screens/PanelScript.h"
#include "tools/made.h"
#if defined(SANITIZED)
extern "C" size_t __sanitizer_get_current_allocated_bytes();
extern "C" void __sanitizer_print_stack_trace();
extern "C" void __sanitizer_set_death_callback(void (*)());
#endif

namespace {

namespace net = headless::net;
using std::chrono::steady_clock;

constexpr double today = 1772445600;  // Monday, 2 March 2026, at 10:00
constexpr double aFrame = 0.125;      // adds up without rounding

uint32_t seed = 0;  // of this round
std::mt19937 source;
uint32_t below(size_t limit) { return static_cast<uint32_t>(source() % limit); }
template <class List>
auto& anyOf(List& list) {
  return list[below(std::size(list))];
}

[[noreturn]] void fail(const std::string& what) {
  std::cout << what << "\nseed " << seed << std::endl;
  _exit(1);
}

// What goes on now; it has a second, and more under the sanitizers, which slow everything down.
#if defined(SANITIZED)
constexpr time_t longest = 5;
#else
constexpr time_t longest = 1;
#endif
class Step {
 public:
  Step(std::string_view doing, std::string_view what = {}) {
    now_ = str(doing, ' ', what);
    limit(longest);
  }
  ~Step() { limit(0); }
  Step(const Step&) = delete;
  Step& operator=(const Step&) = delete;

  static void watch() {
#if defined(SANITIZED)
    __sanitizer_set_death_callback([] { std::cout << now_ << "\nseed " << seed << std::endl; });
    std::signal(SIGABRT, [](int) {  // an assertion of the standard library
      __sanitizer_print_stack_trace();
      fail(str("aborted: ", now_, "\n", Trail::text()));
    });
#else
    static char stack[64 * 1024];  // the usual one may be what has ended
    const stack_t other{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
    sigaltstack(&other, nullptr);
    struct sigaction crash {};
    crash.sa_handler = [](int) { fail(str("crashed: ", now_, "\n", Trail::text())); };
    crash.sa_flags = SA_ONSTACK;
    sigaction(SIGSEGV, &crash, nullptr);
#endif
    std::signal(SIGPROF, [](int) {
#if defined(SANITIZED)
      __sanitizer_print_stack_trace();
#endif
      fail(str("longer than ", longest, " s: ", now_, "\n", Trail::text()));
    });
  }

 private:
  static void limit(time_t seconds) {  // of the processor's time: other programs may be busy
    itimerval timer{{0, 0}, {seconds, 0}};
    setitimer(ITIMER_PROF, &timer, nullptr);
  }
  static inline std::string now_;
};

// Values. Most are small, so that what records and tables tell belongs together.

constexpr uint32_t ids = 8;

std::string contentOf(const std::filesystem::path& path) {
  std::stringstream file;
  file << std::ifstream(path).rdbuf();
  return file.str();
}

void addNumbers(std::string_view text, std::set<int64_t>& numbers) {
  for (const char *at = text.data(), *end = at + text.size(); at < end; ++at) {
    if (*at < '0' || *at > '9') continue;
    int64_t number = 0;
    at = std::from_chars(at, end, number).ptr;
    numbers.insert(number);
  }
}

// The whole numbers that stand in the sources: types, codes, limits.
const std::vector<int64_t>& knownNumbers() {
  static const std::vector<int64_t> all = [] {
    std::set<int64_t> numbers;
    for (auto folder : {"config", "core", "features", "screens", "shared", "states"})
      for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) addNumbers(contentOf(entry.path()), numbers);
    return std::vector(numbers.begin(), numbers.end());
  }();
  return all;
}

std::vector<int64_t> played;  // the numbers of the play that this round goes on from

int64_t anyNumber() {
  constexpr int64_t extremes[] = {
      -1, std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max(),
      std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()};
  switch (below(16)) {
    default: return played.empty() || below(4) == 0 ? below(ids) : anyOf(played);
    case 0: return below(128);
    case 1:
    case 2: return anyOf(knownNumbers());
    case 3: return anyOf(extremes);
  }
}

template <class T>
int64_t cut(int64_t number) {
  return static_cast<int64_t>(static_cast<T>(number));
}
int64_t anyNumber(Kind kind) {
  const int64_t number = anyNumber();
  switch (kind) {
    case Kind::i8: return cut<int8_t>(number);
    case Kind::u8: return cut<uint8_t>(number);
    case Kind::i16: return cut<int16_t>(number);
    case Kind::u16: return cut<uint16_t>(number);
    case Kind::i32: return cut<int32_t>(number);
    case Kind::u32: return cut<uint32_t>(number);
    default: return number;
  }
}

double anyFraction() {
  constexpr double extremes[] = {-1, 1e30, -1e30};  // no record holds what is no number
  return below(16) ? below(1000) / 8.0 : anyOf(extremes);
}

// What takes long to read or to show when somebody reads it again and again.
std::string longText() {
  constexpr std::string_view parts[] = {"\n", "<", "<color=red>", "{0}", "|", "界"};
  const auto part = below(4) ? anyOf(parts) : std::string_view();
  std::string text = part.empty() ? "return {m_rand_prop={" : "";
  for (uint32_t i = 1, times = 1u << below(17); i <= times; ++i)
    text += part.empty() ? str('[', i, "000]=1,") : part;
  return text;
}

std::string brokenText() {
  constexpr std::string_view known[] = {"",        "1_2",     "1,2;3,4", "[[1,2]]", "{0}{1}{9}",     "{",
                                        "<item=1", "<color=", "%s%n",    "\n",      "2026-02-30 25", "ÿ界"};
  return std::string(anyOf(known));
}

std::string anyText() {
  if (below(256) == 0) return longText();
  if (below(3) == 0) return brokenText();
  if (below(3) == 0) return str(anyNumber());
  std::string text(below(12), ' ');
  for (char& c : text) c = static_cast<char>(below(256));
  return text;
}

struct AnyValues final : made::Values {
  int64_t number(Kind kind) override { return anyNumber(kind); }
  double fraction() override { return anyFraction(); }
  std::string text() override { return anyText(); }
  int64_t count(int) override { return below(5); }
} anyValues;

void fill(const Shape& shape, void* record) { made::fill(shape, record, anyValues); }

// As much as a record may hold: in its lists, or else in its texts.
void fillUp(const Shape& shape, void* record) {
  constexpr size_t most = headless::Socket::longest;
  size_t lists = 0, texts = 0;
  for (const Field& field : shape.fields) {
    lists += field.kind == Kind::list;
    texts += field.kind == Kind::text;
  }
  for (const Field& field : shape.fields) {
    void* to = static_cast<char*>(record) + field.offset;
    if (field.kind == Kind::text && !lists) static_cast<std::string*>(to)->assign(most / texts - 100, 'x');
    if (field.kind != Kind::list) continue;
    const Field& item = *field.item;
    const size_t size = item.kind == Kind::record ? std::max(item.record->least, 1u) : 8;
    const auto count = static_cast<int64_t>(most / lists / size * 3 / 4);
    auto next = static_cast<char*>(field.list->resize(to, count));
    const Field* id =
        item.kind == Kind::record && !item.record->fields.empty() ? item.record->fields.data() : &item;
    for (int64_t i = 0; i < count; ++i, next += field.list->stride) {
      made::fill(item, next, anyValues, 1);
      if (id->kind == Kind::i64 || id->kind == Kind::u64) *reinterpret_cast<int64_t*>(next + id->offset) = i;
    }
  }
}

std::string damaged(std::string bytes) {
  for (uint32_t times = 1 + below(3); times; --times) {
    size_t at = below(bytes.size() + 1);
    switch (below(4)) {
      case 0: bytes.resize(at); break;
      case 1: bytes.insert(at, anyText()); break;
      case 2: bytes.erase(at, below(8)); break;
      case 3:
        if (at < bytes.size()) bytes[at] = static_cast<char>(below(256));
    }
  }
  return bytes;
}

// Records

struct Sample {
  std::string bytes, text;
};

// What a record becomes once `fill` has filled it; empty when it refuses.
Sample sampleOf(const RecordType& type, auto fill) {
  auto record = type.make();
  if (!fill(type.shape, record.get())) return {};
  return {encode(type.shape, record.get()), show(type.shape, record.get())};
}

Sample anyRecord(const RecordType& type) {
  return sampleOf(type, [](const Shape& shape, void* record) { return fill(shape, record), true; });
}

void readBack(const RecordType& type, const Sample& sample) {
  auto decoded = [&](const Shape& shape, void* record) { return decode(sample.bytes, shape, record); };
  auto readFrom = [](const std::string& text) {
    return [&](const Shape& shape, void* record) {
      std::string error;
      return read(text, shape, record, error);
    };
  };
  if (sampleOf(type, decoded).bytes != sample.bytes ||
      sampleOf(type, readFrom(sample.text)).text != sample.text)
    fail(str("comes back changed: ", sample.text));
  sampleOf(type, readFrom(damaged(sample.text)));
}

const std::vector<const RecordType*>& fromServers() {
  static const auto types = [] {
    auto types = recordTypes();
    std::erase_if(types, [](auto type) { return type->name().starts_with("U2"); });
    return types;
  }();
  return types;
}

int64_t received = 0;
void receive(const RecordType& type, std::string_view bytes) {
  ++received;
  net::receive(type.id, bytes);
}

void receiveAny() {
  const RecordType& type = *anyOf(fromServers());
  Step step("receiving", type.name());
  const Sample sample = anyRecord(type);
  if (below(8) == 0) readBack(type, sample);
  receive(type, below(8) ? sample.bytes : damaged(sample.bytes));
}

// Some answers come late: after others, twice, or when somebody else plays.
std::vector<std::pair<const RecordType*, std::string>> late;

// An answer names what one of the latest requests has named, and mostly says that it went well.
void answerTo(const headless::Record& request, const Shape& shape, void* answer) {
  const RecordType* type = findRecord(request.id);
  auto asked = type->make();
  decode(request.bytes, type->shape, asked.get());
  for (const Field& field : shape.fields) {
    if (field.kind >= Kind::f32) continue;
    auto& value = *reinterpret_cast<int64_t*>(static_cast<char*>(answer) + field.offset);
    if (const Field* same = type->shape.find(field.name); same && same->kind == field.kind)
      value = *reinterpret_cast<const int64_t*>(static_cast<char*>(asked.get()) + same->offset);
    else if (
        (field.name.find("rr") != field.name.npos || field.name.find("esult") != field.name.npos) && below(4))
      value = 0;
  }
}

void answerAny() {
  if (!late.empty() && below(8) == 0) {
    const auto [type, bytes] = anyOf(late);
    if (below(4)) std::erase(late, std::pair(type, bytes));
    Step step("receiving late", type->name());
    return receive(*type, bytes);
  }
  std::vector<const RecordType*> due;
  for (auto type : fromServers())
    if (message::wait(type->id)) due.push_back(type);
  if (due.empty() || net::sent().empty()) return;
  const RecordType& type = *anyOf(due);
  Step step("answering with", type.name());
  const auto requests = std::span(net::sent()).last(std::min<size_t>(net::sent().size(), 4));
  const Sample sample = sampleOf(type, [&](const Shape& shape, void* record) {
    fill(shape, record);
    answerTo(anyOf(requests), shape, record);
    return true;
  });
  if (below(8) == 0) late.emplace_back(&type, sample.bytes);
  if (below(8)) receive(type, sample.bytes);
}

void receiveFull(const RecordType& type) {
  const Sample sample = [&] {
    auto record = type.make();
    fillUp(type.shape, record.get());
    return Sample{encode(type.shape, record.get()), {}};
  }();
  Step step(str("receiving ", sample.bytes.size(), " bytes of"), type.name());
  receive(type, sample.bytes);
  headless::frame(aFrame);
}

// Tables

void fillTables() {
  headless::config::clearTables();
  for (const made::Sheet& sheet : made::sheets()) {
    if (below(8) == 0 || (sheet.name == "Mapsetting" && below(2))) continue;  // as in the file, or missing
    const int64_t each = sheet.keys == 1 ? 2 * ids : sheet.keys == 2 ? ids / 2 : 3;
    const std::string text = made::table(sheet, each, anyValues);
    headless::config::setTable(sheet.name, below(16) ? text : damaged(text));
  }
}

// Some of the game's own texts are broken as well, the same ones throughout a round.
void breakTexts() {
  const auto before = std::exchange(source, std::mt19937(seed));
  for (const std::string& key : headless::textKeys())
    if (below(16) == 0) headless::setText(key, brokenText());
  source = before;
}

// The player

std::vector<const PanelClass*> screens() {  // that need nothing handed to them
  auto panels = panelClasses();
  std::erase_if(panels, [](auto panel) { return panel->takes; });
  std::ranges::sort(panels, {}, &PanelClass::modulePath);
  return panels;
}

std::string_view nameOf(const PanelClass& panel) {
  return panel.modulePath.substr(panel.modulePath.rfind('/') + 1);
}
void open(const PanelClass& panel) {
  Step step("opening", panel.modulePath);
  ScriptCallHost::TryOpenUIScene(nameOf(panel), 100, panel.modulePath);
  headless::frame(aFrame);
}

void collect(headless::Widget& from, std::vector<Node>& reached) {
  if (!from.active) return;
  if ((from.press && from.pressable) || from.toggle || from.slider || from.dropdown || from.input)
    reached.push_back(from.node);
  for (auto child : from.children) collect(*child, reached);
}

std::string pathOf(const headless::Widget& widget) {
  return widget.parent ? str(pathOf(*widget.parent), '/', widget.name) : widget.name;
}

void use(headless::Widget& widget) {
  const Node node = widget.node;
  Step step("using", pathOf(widget));
  if (widget.hold && below(2)) {
    headless::hold(widget, true);
    if (below(2)) return;  // whatever happens meanwhile
    headless::frame(aFrame);
    if (node) headless::hold(headless::widget(node), false);
    return;
  }
  if (widget.input) return headless::type(widget, anyText());
  if (widget.slider) return node.setValue(anyFraction());
  if (widget.dropdown && !widget.dropdown->options.empty())
    return node.setChoice(below(widget.dropdown->options.size()));
  auto handler = widget.press;
  if (widget.toggle) headless::tapToggle(widget);
  handler();
}

void useAny() {
  std::vector<Node> reached;
  auto open = headless::openScreens();
  std::erase_if(open, [](const auto& screen) { return !screen.shown; });
  if (!open.empty()) collect(headless::widget(anyOf(open).scene), reached);
  if (!reached.empty()) use(headless::widget(anyOf(reached)));
}

void setClock() {
  constexpr double jumps[] = {1, 3600, 86400, 31 * 86400, -86400, -1e9, 1e12, 1e300};
  Step step("setting the clock");
  const double now = below(4) ? today : timer::time();
  if (below(2)) timer::set_cur_ser_time(now + anyOf(jumps));
  else headless::clock::set(std::clamp(now + anyOf(jumps), 0.0, 1e11));
}

void act() {
  static const auto panels = screens();
  switch (below(16)) {
    default: return useAny();
    case 0:
    case 1:
    case 2: return open(*anyOf(panels));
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
  headless::frame(below(16) ? aFrame : below(100));
}

// Accounts

bool reaches(std::string_view screen, std::string_view node) {
  return headless::sees(screen, node) && headless::coveredBy(headless::findScreen(screen)).empty();
}

// Functions are locked until the server opens them.
void openAll() {
  msg::GS2U_sendCloseFuncIDList open;
  for (const auto& function : OpenactionData.rows()) open.m_funcID_list.push_back(function.ID);
  net::receive(open);
  headless::frame(aFrame);
}

void logIn(int64_t account) {
  Step step("logging in");
  net::receive(msg::LS2U_LoginResult{.m_account = str(account), .m_identity = account});
  net::receive(msg::LS2U_Request_SelGameServer{.m_ip = "10.0.0.1"});
  net::receive(msg::GS2U_LoginResult{.m_info = {{.m_playerID = account, .m_name = "Mira", .m_level = 80}}});
  if (reaches("SelectPlayerPanel", "Players/0")) headless::press("SelectPlayerPanel", "Players/0");
  net::receive(msg::PlayerBaseInfo{.m_id = account, .m_name = "Mira", .m_career = 1004, .m_level = 80});
  net::receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = 2000000});
  openAll();
}

void logOut() {
  Step step("logging out");
  GameStates::BackToLogin();
  headless::pass(0.5);
}

// A device without a past.
void begin() {
  Step step("starting");
  headless::forgetPrefs();
  headless::clock::set(today);
  headless::start();
  breakTexts();
}

// What stands on one screen.
std::string shown(std::string_view screen) {
  const std::string all = str('\n', headless::show());
  size_t at = all.find(str('\n', screen, '\n')), end = at;
  if (at == all.npos) return {};
  do end = all.find('\n', end + 1);
  while (end != all.npos && end + 1 < all.size() && all[end + 1] == ' ');
  return all.substr(at + 1, end - at);
}

// What a player sees of every screen, after the server has told the same things.
std::map<std::string_view, std::string> seenBy(int64_t account) {
  std::mt19937 before = source;
  source.seed(seed);
  math::seed(seed);
  headless::clock::set(today);
  // No minute has begun, and none is left to catch up on.
  headless::frame(60 - std::fmod(headless::elapsed(), 60));
  for (double minutes = headless::elapsed() / 60; minutes > 0; --minutes) headless::frame(0);
  headless::frame(aFrame);  // fractions of a second may have been lost
  timer::set_cur_ser_time(today + 1);
  timer::set_cur_ser_time(today);
  logIn(account);
  // The server tells these at each login; until then the last one's hold.
  net::receive(msg::GS2U_VipInfoSync::id, encode(msg::GS2U_VipInfoSync{}));
  for (int64_t kind = 0; kind <= 4; ++kind) {
    msg::GS2U_VariantDataSetAll all{.m_variant_type = kind};
    for (int64_t i = 0; i < 256; ++i) all.m_info_list.push_back({i, 0});
    all.m_big_list = all.m_info_list;
    net::receive(all.id, encode(all));
  }
  for (int i = 0; i < 100; ++i) {
    const RecordType& type = *anyOf(fromServers());
    Step step("receiving", type.name());
    if (!type.name().starts_with("LS2U")) receive(type, anyRecord(type).bytes);
  }
  std::map<std::string_view, std::string> seen;
  for (auto panel : screens()) {
    headless::leaveScene();
    headless::frame(0);
    open(*panel);
    seen[panel->modulePath] = shown(nameOf(*panel));
  }
  source = before;
  return seen;
}

std::string firstDifference(const std::string& a, const std::string& b) {
  std::istringstream first(a), second(b);
  std::string one, other;
  do {
    if (!std::getline(first, one)) one = "(nothing)";
    if (!std::getline(second, other)) other = "(nothing)";
  } while (one == other && one != "(nothing)");
  return str("  alone: ", one, "\n  after: ", other, "\n");
}

void compareAccounts() {
  headless::forgetPrefs();  // what belongs to the device, both find
  headless::downloads() = {};
  logOut();
  const auto after = seenBy(ids + 2);
  begin();
  const auto alone = seenBy(ids + 2);
  std::string differences;
  for (const auto& [screen, text] : alone)
    if (const auto& other = after.at(screen); other != text)
      differences += str(screen, "\n", firstDifference(text, other));
  if (!differences.empty()) fail(str("an account sees what another one left:\n", differences));
}

const std::vector<std::filesystem::path>& plays() {
  static const auto all = [] {
    std::set<std::filesystem::path> all;
    for (const auto& entry : std::filesystem::directory_iterator("app/plays"))
      if (entry.path().extension() == ".play") all.insert(entry.path());
    return std::vector(all.begin(), all.end());
  }();
  return all;
}

// From there the servers lie.
void playFirst() {
  const auto& play = anyOf(plays());
  headless::config::clearTables();
  std::ostringstream told;
  {
    Commands game(told);
    game.play(play.string());
    net::cut();
  }
  headless::clock::set(today);
  std::set<int64_t> numbers;
  addNumbers(contentOf(play), numbers);
  played = {numbers.begin(), numbers.end()};
  breakTexts();
  openAll();
}

// News that comes again and again, each time of something else.
void flood() {
  const RecordType& type = *anyOf(fromServers());
  Step step("receiving thousands of", type.name());
  auto record = type.make();
  fill(type.shape, record.get());
  const auto size = std::ssize(encode(type.shape, record.get()));
  constexpr int64_t most = 16 << 20;  // bytes: what's longer takes its time on the way
  for (int64_t id = 1, count = std::min<int64_t>(10'000, most / std::max(size, int64_t{1})); id <= count;
       ++id) {
    for (const Field& field : type.shape.fields)
      if (field.kind == Kind::i64 || field.kind == Kind::u64) {
        *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + field.offset) = id;
        break;
      }
    receive(type, encode(type.shape, record.get()));
    if (id % 100 == 0) headless::frame(aFrame);
  }
}

std::set<std::string> shownScreens;  // their modules

void round() {
  source.seed(seed);
  math::seed(seed);
  late.clear();
  if (seed % 2) {
    played.clear();
    fillTables();
    begin();
    logIn(1);
  } else {
    playFirst();
  }
  for (int i = 0; i < 500; ++i) {
    receiveAny();
    act();
    answerAny();
    passTime();
    if (below(200) == 0) headless::loseConnection();
    if (below(100) == 0) {
      logOut();
      logIn(1 + below(ids));
    }
  }
  flood();
  for (int i = 0; i < 4; ++i) receiveFull(*fromServers()[(seed * 4 + i) % fromServers().size()]);
  shownScreens.insert(headless::screensSeen().begin(), headless::screensSeen().end());
  compareAccounts();
}

// What stays when everybody has left.

struct Left {
  int64_t handlers, widgets, bytes;
};
Left left() {
  headless::asked().clear();
  headless::scene().asked.clear();
  headless::textless() = {};
  headless::log::clear();
#if defined(SANITIZED)
  const auto bytes = static_cast<int64_t>(__sanitizer_get_current_allocated_bytes());
#else
  const auto bytes = static_cast<int64_t>(mallinfo2().uordblks);
#endif
  return {message::handlers() + iochandler::handlers(), headless::widgets(), bytes};
}

void leaveNothing() {
  source.seed(seed);
  fillTables();
  begin();
  auto comeAndGo = [](int times) {
    const auto panels = screens();
    for (int i = 0; i < times; ++i) {
      logIn(1 + i % 2);
      source.seed(seed + i % 10);
      for (int record = 0; record < 50; ++record) receiveAny();
      for (size_t panel = i % 10; panel < panels.size(); panel += 10) open(*panels[panel]), act();
      logOut();
      net::sent().clear();
    }
    return left();
  };
  comeAndGo(100);  // everybody has been everywhere
  // As many logins before as after: what the host notes of them has its room by then.
  const Left before = comeAndGo(200), after = comeAndGo(200);
  constexpr int64_t slack = 16 * 1024;
  if (after.handlers != before.handlers || after.widgets != before.widgets ||
      after.bytes > before.bytes + slack)
    fail(
        str("200 logins leave ", after.handlers - before.handlers, " handlers, ",
            after.widgets - before.widgets, " widgets and ", after.bytes - before.bytes, " bytes"));
}

// A server that floods, lies, falls silent or goes away, over sockets.
void faceLyingServers() {
  source.seed(seed);
  headless::Listener login, game, deaf;
  headless::Socket client, player;
  net::loginPort = login.port();
  begin();
  net::loginPort = 0;
  for (auto end = steady_clock::now() + std::chrono::seconds(3); steady_clock::now() < end;) {
    if (auto next = login.accept()) client = std::move(*next);
    if (auto next = game.accept()) player = std::move(*next);
    while (client.receive() || player.receive()) continue;
    auto& server = below(2) ? client : player;
    const headless::Listener& named = below(4) ? game : deaf;
    switch (below(12)) {
      default: {
        const RecordType& type = *anyOf(fromServers());
        for (int i = below(8) ? 1 : 2000; i; --i)
          if (const std::string bytes = anyRecord(type).bytes; bytes.size() <= headless::Socket::longest)
            server.send(type.id, bytes);
        break;
      }
      case 0:
        client.send(
            msg::LS2U_Request_SelGameServer::id,
            encode(msg::LS2U_Request_SelGameServer{
                .m_ip = "127.0.0.1", .m_port = static_cast<int16_t>(named.port())}));
        break;
      case 1:
        if (below(4) == 0) server.close("it goes away");
        break;
      case 2: server.send(msg::LS2U_GameServerList::id, std::string(headless::Socket::longest, '\1')); break;
      case 3:
        if (reaches("LoginPanel", "Account")) {
          headless::type("LoginPanel", "Account", "mira");
          headless::press("LoginPanel", "Btn_Login");
        }
        break;
      case 4: act();
    }
    const auto begun = steady_clock::now();
    passTime();
    if (steady_clock::now() - begun > std::chrono::seconds(3)) fail("a server made the game wait");
  }
}

}  // namespace

int main(int count, char** arguments) {
  const int seconds = count > 1 ? std::atoi(arguments[1]) : 30;
  seed = count > 2 ? static_cast<uint32_t>(std::atoll(arguments[2])) : std::random_device()();
  std::cout << "seed " << seed << std::endl;
  Step::watch();

  const auto end = steady_clock::now() + std::chrono::seconds(seconds);
  int rounds = 0;
  do {
    round();
    if (rounds++ == 0) {
      leaveNothing();
      faceLyingServers();
    }
    ++seed;
  } while (steady_clock::now() < end);
  std::cout << rounds << " rounds, " << received << " records, " << shownScreens.size() << " of "
            << panelClasses().size() << " screens" << std::endl;
}
