/*
 * Calls the functions of a small module by their paths, through stored rows of arguments and
 * through callFeature(), and checks which arguments arrive and what comes back. MODULE offers the
 * functions with a capital first letter, so mayEnter is reached as Shop.MayEnter. The layer has to
 * be started with init_script() before LoadScript() takes the module in; the last test turns this
 * order round to see the complaint.
 */
#include "core/StoredCall.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/start.h"
#include "screens/detours.h"
#include "tests/Game.h"

namespace Shop {
namespace {

std::string asked;
void Open(int64_t page, const std::string& good, Callback<> back) {
  asked = std::to_string(page) + good;
  back();
}
void onLoad() {}

enum Verdict : int64_t { isShut = 2 };
Verdict mayEnter() { return isShut; }
int64_t firstGood() { return 0; }
// way takes up two of the caller's values, leave and back, so paper is the fourth: {7, 8}, leave,
// back, 5 gives "57 58 ". With nothing given the list and the text are empty, and both callbacks
// can still be called.
std::string wrap(const List<int64_t>& goods, const WayBack& way, const std::string& paper) {
  std::string wrapped;
  for (int64_t good : goods) wrapped += paper + std::to_string(good) + " ";
  way.leave();
  way.back();
  return wrapped;
}

}  // namespace
}  // namespace Shop

MODULE("tests/Shop", Shop, Open, onLoad, mayEnter, knownAs("FirstGood", orNothing<firstGood>), wrap)

namespace {

TEST(Calls, TakeTheirArgumentsFromTheRowAndFromTheCaller) {
  init_script();
  LoadScript("tests/Shop");
  // Places count from 0 among the values given to the call. Two are given, so missing points past
  // them: Open() then gets page 0, an empty text and a callback that does nothing, which is why
  // returned stays at 2.
  constexpr ArgumentPlace page{0}, back{1}, missing{2};
  const StoredCall calls[] = {
      {"Shop.Open", {page, "hat", back}}, {"Shop.Open", {4, none, back}}, {"Shop.Open", {missing}}};
  int64_t returned = 0;
  const Value given[] = {7, asValue([&] { ++returned; })};
  std::string asked;
  for (const StoredCall& call : calls) {
    EXPECT_TRUE(call.isThere());
    call(given);
    asked += Shop::asked + " ";
  }
  EXPECT_EQ(asked, "7hat 4 0 ");
  EXPECT_EQ(returned, 2);
  EXPECT_FALSE(StoredCall("Shop.Close").isThere());
  EXPECT_TRUE(StoredCall("Nobody.Open")().empty());
  EXPECT_TRUE(asValue({}).empty());
}

TEST(Calls, TakeAndReturnPlainValues) {
  init_script();
  LoadScript("tests/Shop");
  std::string heard;
  const Value leave = asValue([&] { heard += "leave "; }), back = asValue([&] { heard += "back "; });
  const std::tuple<const char*, List<Value>, Value> cases[] = {
      {"Shop.MayEnter", {}, 2},
      {"Shop.FirstGood", {}, {}},
      {"Shop.Wrap", {Value::Values{7, 8}, leave, back, 5}, "57 58 "},
      {"Shop.Wrap", {}, ""}};
  for (const auto& [function, given, answer] : cases) EXPECT_EQ(callFeature(function, given), answer);
  EXPECT_EQ(heard, "leave back ");
}

using Start = Game;
TEST_F(Start, ComesAheadOfAllElse) {
  AnyModuleState::renewAll();  // as before the first init_script()
  LoadScript("tests/Shop");
  EXPECT_TRUE(logged("init_script() has to be called before tests/Shop"));
  init_script();
  LoadScript("tests/Shop");
}

}  // namespace
