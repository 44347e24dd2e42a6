/*
 * Checks iochandler, uicallback and the functions that a host calls by path. What runs is noted in
 * the shared ran, and fire() returns the notes of one emit of "changed". The fixture starts the
 * layer anew before each test, which takes away handlers bound with reg(), so nothing is left over
 * from the test before; Hears objects outlast such a start.
 */
#include <gtest/gtest.h>

#include "core/Call.h"
#include "core/Hears.h"
#include "core/Module.h"
#include "core/handler.h"
#include "core/start.h"
#include "core/uicallback.h"

using namespace layer;

namespace {

std::vector<std::string> ran;

void a(const Value&) { ran.push_back("a"); }
// The note comes ahead of the throw: a missing "b" would mean that it was not called at all.
void b(const Value&) {
  ran.push_back("b");
  throw std::runtime_error("b fails");
}
void c(const Value&) { ran.push_back("c"); }
void removesCAddsA(const Value&) {
  iochandler::unreg("changed", c);
  iochandler::reg("changed", a);
}

struct Events : testing::Test {
  // Initialized before the constructor's body runs, so ran is emptied after the start of the layer
  // and holds nothing noted during it.
  const Layer layer = init_script();
  Events() { ran.clear(); }
  std::vector<std::string> fire() {
    ran.clear();
    iochandler::emit("changed", 5);
    return ran;
  }
};

using Ran = std::vector<std::string>;

TEST_F(Events, AFailingHandlerStopsNoOther) {
  for (auto handler : {a, b, c, a}) iochandler::reg("changed", handler);
  EXPECT_EQ(fire(), (Ran{"a", "b", "c", "a"}));
  // Takes away both entries of a, the first and the last, not just one of them.
  iochandler::unreg("changed", a);
  EXPECT_EQ(fire(), (Ran{"b", "c"}));
}

TEST_F(Events, ARunCallsTheHandlersThatStoodWhenItBegan) {
  // Bound ahead of c, so that c is taken away while its own turn is still to come. It is called in
  // this run all the same, and a from the next run on.
  iochandler::reg("changed", removesCAddsA);
  iochandler::reg("changed", c);
  EXPECT_EQ(fire(), (Ran{"c"}));
  EXPECT_EQ(fire(), (Ran{"a"}));
}

TEST_F(Events, ASubscriptionThatEndsDuringARunIsPassedOver) {
  Subscription later;
  // Ends later before its turn. Unlike a handler that is removed with unreg(), an ended
  // subscription isn't called even in the run that is under way.
  auto first = iochandler::subscribe("changed", [&] { later.end(); });
  later = iochandler::subscribe("changed", [] { ran.push_back("later"); });
  EXPECT_EQ(fire(), Ran{});

  Subscription itself;
  itself = iochandler::subscribe("changed", [&, text = std::string(100, 'x')] {
    // The handler ends its own subscription and then still uses what it captured, so that must
    // stay alive until the call returns.
    itself.end();
    ran.push_back(text.substr(0, 1));
  });
  EXPECT_EQ(fire(), Ran{"x"});
  EXPECT_EQ(fire(), Ran{});
}

TEST_F(Events, TheLayerStartsAnewOnlyFromOutside) {
  // init_script() throws while an event is being emitted, as it would take away the handlers that
  // are just being run.
  auto subscription = iochandler::subscribe("changed", [] { EXPECT_THROW(init_script(), std::logic_error); });
  iochandler::reg("changed", c);
  EXPECT_EQ(fire(), Ran{"c"});
}

const Hears word{"said", [](const Value& what) { ran.push_back(what.text()); }};
const Hears anyWord{"said", [] { ran.push_back("heard"); }};

TEST_F(Events, AHearsLivesThroughEachNewStart) {
  // Both rounds expect one note from each object. A handler bound again on top of the old one
  // would note itself twice.
  for (auto what : {"one", "two"}) {
    init_script();
    ran.clear();
    iochandler::emit("said", what);
    EXPECT_EQ(ran, (Ran{what, "heard"}));
  }
}

TEST_F(Events, OneShotCallbacksRunOnceAndAFailureDropsTheRest) {
  uicallback::reg("closed", [](const Value&) { uicallback::onmsg("closed"); });
  // Registers for the same name while its callbacks run. The new entry is gone after the run, so
  // the next onmsg() finds nothing.
  uicallback::reg("closed", [](const Value&) { uicallback::reg("closed", a); });
  uicallback::reg("closed", c);
  callFeature("uicallback.onmsg", {"closed"});
  uicallback::onmsg("closed");
  EXPECT_EQ(ran, Ran{"c"});

  uicallback::reg("closed", b);
  uicallback::reg("closed", c);
  // b's error reaches the caller, and c, which stood behind it, is dropped: the onmsg() that
  // follows adds no note.
  EXPECT_THROW(uicallback::onmsg("closed"), std::runtime_error);
  uicallback::onmsg("closed");
  EXPECT_EQ(ran, (Ran{"c", "b"}));
}

TEST_F(Events, AStoredValueIsReadOnceAndFalseReplacesNothing) {
  iochandler::set("jump", 7);
  // A false is not stored over the 7. The first get() takes the 7 away, and the second finds
  // nothing.
  iochandler::set("jump", false);
  EXPECT_EQ(iochandler::get("jump"), Value(7));
  EXPECT_EQ(iochandler::get("jump"), Value());
}

}  // namespace

namespace Counter {
namespace {
// y loses its fraction and text counts by its length, so the given 3, 4.5 and "abc" make 3 + 4 + 3
// = 10.
int64_t add(int64_t x, double y, const std::string& text) { return x + int64_t(y) + int64_t(text.size()); }
bool opposite(bool truth) { return !truth; }
}  // namespace
}  // namespace Counter
MODULE("tests/Counter", Counter, add, knownAs("Not", opposite))

namespace {

TEST_F(Events, TheHostReachesOfferedFunctionsByPath) {
  LoadScript("tests/Counter");
  const Value given[] = {3, 4.5, "abc", 1, 2, 3, 4};
  EXPECT_EQ(callByPath("Counter.Add", given), Value(10));
  EXPECT_EQ(callByPath("Counter.Add"), Value(0));  // what isn't given is nothing
  EXPECT_EQ(callByPath("Counter.Not"), Value(true));
  EXPECT_EQ(callByPath("Counter.add"), Value(0));
  // From here on, paths that lead to no function give an empty Value, not an error: an unknown
  // name, an empty one, an unknown module, or a step beyond a function.
  EXPECT_EQ(callByPath("Counter.Sub", given), Value());
  EXPECT_EQ(callByPath("Counter.opposite"), Value());
  EXPECT_EQ(callByPath("Counter."), Value());
  EXPECT_EQ(callByPath("Nobody.Add", given), Value());
  EXPECT_EQ(callByPath("Counter.Add.More", given), Value());
  const Value wrong[] = {"three"};
  // A text that is no number is an error, unlike a missing argument, which counts as 0.
  EXPECT_THROW(callByPath("Counter.Add", wrong), std::invalid_argument);
  EXPECT_EQ(layer.call("Counter.Add", std::span(wrong)), Value());  // no failure reaches the host
}

TEST(Values, CompareAsTheHostExpects) {
  auto [status, call, equal, started] = init_script();
  EXPECT_EQ(status, 1);
  EXPECT_TRUE(started);
  Value::Values items{1, 2};
  Value list(items);
  EXPECT_TRUE(equal("a", "a"));
  EXPECT_TRUE(equal({}, {}));
  // The copy shares its list with the original and is therefore equal to it.
  EXPECT_TRUE(equal(list, Value(list)));
  EXPECT_FALSE(equal(list, Value(items)));  // equal contents in another list
  EXPECT_TRUE(equal(1, 1.0));
  EXPECT_FALSE(equal(1, "1"));
}

}  // namespace
