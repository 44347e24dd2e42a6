/*
 * Reads the program's own sources as plain text and holds the quoted texts in them against the
 * tables, the translations and the functions that modules offer. quotedIn cuts a file into texts
 * with the code ahead of them, quotedInAll gathers these once, and the tests tell by that code
 * what a text is used for. No compiler is involved, so the way a call is written matters. All
 * paths are relative: the tests have to run in the folder that holds config, core, data and the
 * others.
 */
#include <filesystem>
#include <fstream>
#include <regex>

#include "config/Table.h"
#include "core/Module.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Texts.h"
#include "schema/Host.h"
#include "shared/dungeons/hub/DungeonHubManager/DungeonHubManager.h"
#include "tests/Game.h"

namespace {

using Data = Game;  // uses the tables of data/, whatever other tests have given

// A text in quotes in a source. `before` is the code ahead of it, without blanks: "phrase(str(".
struct Quoted {
  // In `before`, each earlier text is left as a bare pair of quotes; `where` is file and line,
  // "core/a.cpp:12".
  std::string before, name, where;
};

// Bytes of UTF-8 can be negative as char, which isalnum doesn't allow, hence the cast.
bool isNamePart(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

std::vector<Quoted> quotedIn(const std::filesystem::path& file) {
  std::vector<Quoted> all;
  std::ifstream lines(file);
  // Lives on from line to line, so that a call still counts as the code ahead when its text stands
  // in the next line.
  std::string before;
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    for (size_t at = 0; at < line.size(); ++at) {
      if (line.compare(at, 2, "//") == 0) break;
      if (line[at] != '"') {
        if (line[at] != ' ') before += line[at];
        continue;
      }
      // A backslash takes the character after it along, so an escaped quote doesn't end the text.
      // This can step past the end of the line, hence the min below.
      size_t end = at + 1;
      while (end < line.size() && line[end] != '"') end += line[end] == '\\' ? 2 : 1;
      const std::string name = line.substr(at + 1, std::min(end, line.size()) - at - 1);
      // Two quotes at the end mean that no code came since the last text. Nothing is added to
      // `before` here, so a third piece joins as well, and `where` stays at the first one.
      if (before.ends_with("\"\"")) {
        all.back().name += name;  // a long text goes on in the next line
      } else {
        all.push_back({before, name, str(file.string(), ":", number)});
        before += "\"\"";
      }
      at = end;
    }
    // The tail is enough to see whether a text goes on, as the pair of quotes stands at its very
    // end.
    if (before.size() > 400) before.erase(0, before.size() - 100);
  }
  return all;
}

std::vector<std::filesystem::path> sources() {
  std::vector<std::filesystem::path> all;
  for (auto folder : {"config", "core", "features", "screens", "shared", "states"})
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h") all.push_back(entry.path());
  return all;
}

// The sources are read at the first call only; later tests get the same list.
const std::vector<Quoted>& quotedInAll() {
  static const std::vector<Quoted> all = [] {
    std::vector<Quoted> all;
    for (const auto& source : sources())
      for (Quoted& quoted : quotedIn(source)) all.push_back(std::move(quoted));
    return all;
  }();
  return all;
}

std::set<std::string> namespaces() {
  constexpr std::string_view start = "namespace ";
  std::set<std::string> all;
  for (const auto& source : sources()) {
    std::ifstream lines(source);
    // Takes what is between the keyword and the last blank: "namespace layer {" gives "layer".
    // Indented namespaces don't count.
    for (std::string line; std::getline(lines, line);)
      if (line.starts_with(start)) all.insert(line.substr(start.size(), line.rfind(' ') - start.size()));
  }
  return all;
}

// The module, if the text is a call by name, "Module.Function". Empty for other texts.
std::string moduleOf(const std::string& text) {
  // The whole text has to match, so a sentence with such a call in it, or a name with two dots,
  // gives nothing.
  static const std::regex call("([A-Z]\\w*)\\.\\w+");
  std::smatch found;
  return std::regex_match(text, found, call) ? found[1].str() : "";
}

// The calls that features/others.md lists, each between backticks: features that others bring along offer
// them.
std::set<std::string> callsOfOthers() {
  std::set<std::string> calls;
  std::ifstream list("features/others.md");
  // Splitting at backticks also yields the prose between them, which moduleOf turns down.
  for (std::string text; std::getline(list, text, '`');)
    if (!moduleOf(text).empty()) calls.insert(text);
  return calls;
}

// The end has to be a whole name: "phrase(" fits "x=phrase(" but not "paraphrase(".
bool endsWithAny(std::string_view text, std::initializer_list<std::string_view> ends) {
  return std::ranges::any_of(ends, [&](auto end) {
    return text.ends_with(end) &&
           (text.size() == end.size() || !isNamePart(text[text.size() - end.size() - 1]));
  });
}

// The call in whose parentheses the text stands: "setText" in `setText(isOpen ? "`.
std::string_view callAround(std::string_view before) {
  // Counts brackets that were closed on the way back, to skip their partners. In `setText(f(x)+`
  // the bracket of f is skipped and "setText" found. A bracket without a name ahead of it gives an
  // empty result, as does a semicolon.
  int64_t closed = 0;
  for (size_t at = before.size(); at-- > 0;) {
    if (before[at] == ';') return {};
    if (before[at] == ')' || before[at] == '}') ++closed;
    if ((before[at] != '(' && before[at] != '{') || closed-- > 0) continue;
    size_t start = at;
    while (start > 0 && isNamePart(before[start - 1])) --start;
    return before.substr(start, at - start);
  }
  return {};
}

// Looks at lead bytes of UTF-8: from 0xE3 on they start characters from U+3000 upwards, while
// continuation bytes stay below 0xC0. Dashes and curly quotes start with 0xE2 and don't count.
bool isChinese(std::string_view text) {  // whether it is written in the language of the code's own texts
  constexpr std::string_view wideBlank = "\u3000";
  for (size_t at = 0; at < text.size(); ++at)
    if (static_cast<unsigned char>(text[at]) >= 0xE3 && !text.substr(at).starts_with(wideBlank)) return true;
  return false;
}

// "Text4" gives "Text"; a key of digits alone gives an empty text, since npos + 1 is 0.
std::string_view withoutNumber(std::string_view key) {
  return key.substr(0, key.find_last_not_of("0123456789") + 1);
}

// Whether a longer key begins with that text.
bool anyBeginsWith(const std::set<std::string>& keys, const std::string& start) {
  // Keys that begin with the text are sorted right behind it, so looking at one is enough. The
  // text itself doesn't count.
  auto next = keys.upper_bound(start);
  return next != keys.end() && next->starts_with(start);
}

// Checks both ways: what the code calls has to be offered or listed, and what is listed has to be
// called and not yet offered.
TEST_F(Game, EachCallByNameLeadsToAFunctionOrToAFeatureOfOthers) {
  const auto listed = callsOfOthers();
  std::set<std::string> modules, called;
  for (const std::string& call : listed) modules.insert(moduleOf(call));
  const auto ours = namespaces();
  for (const std::string& module : modules)
    EXPECT_FALSE(ours.contains(module))
        << module << " is in the tree: its MODULE(...) has to offer what is called";

  for (const auto& [before, name, where] : quotedInAll()) {
    const std::string module = moduleOf(name);
    if (module.empty()) continue;
    called.insert(name);
    // In this source it is enough that the module is listed, even if the function isn't.
    const bool bindsHandlers =
        where.starts_with("shared/start/SessionManager.cpp") && modules.contains(module);
    EXPECT_TRUE(findFunction(name) || listed.contains(name) || bindsHandlers)
        << where << ": no module offers " << name << ", and features/others.md doesn't list it";
    // Outside core and shared, a call by name is left to listed features and to marks.
    const bool isMark = before.ends_with("Mark=");
    EXPECT_TRUE(listed.contains(name) || isMark || where.starts_with("core/") || where.starts_with("shared/"))
        << where << ": " << name << " lies beside or below: include its header";
  }
  // Guards against a scan that finds next to nothing, with which the loop above would pass.
  EXPECT_GT(called.size(), 200u);
  for (const std::string& call : listed) {
    EXPECT_TRUE(called.contains(call)) << "nobody calls " << call;
    EXPECT_FALSE(findFunction(call)) << call << " is there: features/others.md needn't list it any more";
  }
}

TEST_F(Data, HasATextForEveryKeyThatTheCodeNames) {
  const auto keys = headless::textKeys();
  // The views point into `keys`, which therefore has to outlive this set.
  std::set<std::string_view> numbered;  // names to which keys add numbers
  for (std::string_view key : keys)
    if (withoutNumber(key).size() < key.size()) numbered.insert(withoutNumber(key));
  ASSERT_GT(numbered.size(), 100u);

  for (const auto& [before, name, where] : quotedInAll()) {
    // A key put together by str( is known only by its beginning, so some longer key has to start
    // with it. Other texts count as keys by the call around them, or because they end in a number
    // and their stem, longer than 3 characters, is known from numbered keys.
    const bool isBuilt = endsWithAny(before, {"phrase(str(", "label(str(", "say(str("});
    const bool isKey = endsWithAny(before, {"phrase(", "label(", "say(", "textKey="}) ||
                       (withoutNumber(name).size() > 3 && withoutNumber(name) != name &&
                        numbered.contains(withoutNumber(name)));
    if (isBuilt || isKey) {
      EXPECT_TRUE((!isBuilt && keys.contains(name)) || anyBeginsWith(keys, name))
          << where << ": " << name << (isBuilt ? " and a number" : "");
    }
  }
}

TEST_F(Data, HasOneTextForEachKey) {
  std::map<std::string, std::string> files;
  for (const auto& file : std::filesystem::directory_iterator("data/texts")) {
    std::ifstream lines(file.path());
    for (std::string line; std::getline(lines, line);) {
      const std::string key = line.substr(0, line.find('\t'));
      // emplace keeps the first file, so `before` names the place where the key stood already.
      const auto [before, isNew] = files.emplace(key, file.path().string());
      EXPECT_TRUE(isNew) << key << " stands in " << before->second << " and in " << file.path().string();
    }
  }
  EXPECT_GT(files.size(), 1000u);
}

TEST_F(Data, TranslatesEachTextOfTheCode) {
  constexpr std::string_view forTheLog[] = {"print(",      "printError(",    "printWarning(",
                                            "refuseJump(", "runtime_error(", "invalid_argument(",
                                            ".unknown="};
  constexpr std::string_view shownAsTheyAre[] = {
      "str",       "string",        "append",    "setText",  "says", "GetStringWithParams",
      "floatText", "ShowFloatText", "showPopup", "askInTurn"};
  const auto keys = headless::textKeys();
  int64_t told = 0;
  for (const auto& [before, name, where] : quotedInAll()) {
    // The statement so far, from the last semicolon on; without one, npos + 1 is 0 and all of it
    // is taken.
    const auto line = std::string_view(before).substr(before.find_last_of(';') + 1);
    // The wide "＜" starts with 0xEF and would pass for Chinese.
    if (!isChinese(name) || name == "＜" ||
        std::ranges::any_of(forTheLog, [&](auto log) { return line.find(log) != line.npos; }))
      continue;
    ++told;
    EXPECT_TRUE(keys.contains(name)) << where << ": no translation of " << name;
    // These calls and fields take the text as it is, so even a text with a translation must not go
    // straight into them.
    const bool isShownAsItIs =
        std::ranges::count(shownAsTheyAre, callAround(before)) ||
        endsWithAny(before, {"leftText=", "rightText=", "m_title=", "m_content=", "m_tips=", "m_name="});
    EXPECT_FALSE(isShownAsItIs) << where << ": nobody looks up the translation of " << name;
  }
  EXPECT_GT(told, 300);

  for (const auto& entry : std::filesystem::directory_iterator("app/plays")) {
    std::ifstream lines(entry.path());
    for (std::string line; std::getline(lines, line);)
      EXPECT_FALSE(isChinese(line)) << entry.path() << " shows " << line;
  }
}

TEST_F(Data, HasARowForEverySetupThatTheCodeNames) {
  std::set<std::string> numbers, texts;
  for (const auto& row : globalSetupData.rows()) numbers.insert(row.ID);
  for (const auto& row : globalSetupTextData.rows()) texts.insert(row.ID);
  ASSERT_GT(numbers.size(), 100u);

  for (const auto& [before, name, where] : quotedInAll()) {
    const bool isBuilt = before.ends_with("str(");
    // Cuts off "str(", so that `GetGlobalSetupParam(str(` is recognised by the function's name,
    // too.
    const std::string_view by = std::string_view(before).substr(0, before.size() - (isBuilt ? 4 : 0));
    for (auto [function, keys] :
         {std::pair("GetGlobalSetupParam(", &numbers), std::pair("GetGlobalSetupTextParam(", &texts),
          std::pair("GetGlobalSetupTextParam2(", &texts)})
      if (by.ends_with(function)) {
        EXPECT_TRUE(isBuilt ? anyBeginsWith(*keys, name) : keys->contains(name)) << where << ": " << name;
      }
  }
  // Keys in the entries of the tabs are checked by their values; an empty one is left out.
  for (const auto* tab : DungeonHubManager::HubTab::all())
    EXPECT_TRUE(tab->entry.runPriceKey.empty() || numbers.contains(std::string(tab->entry.runPriceKey)))
        << "what further runs cost: " << tab->entry.runPriceKey;
}

}  // namespace
