/*
 * Checks the event hub, its stored values, one-shot callbacks and the calls that a host makes by
 * path. Handlers note themselves in ran, which fire() empties before it emits "changed". A new
 * init_script() drops the handlers of the test before, while EventHandler objects stay bound, so
 * each fixture starts the layer first.
 */
#include <gtest/gtest.h>

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/StoredCall.h"
#include "core/eventHub.h"
#include "core/namedCallbacks.h"
#include "core/start.h"

using namespace layer;

namespace {

std::vector<std::string> ran;

void a(const Value&) { ran.push_back("a"); }
// Notes itself before it throws, so that ran shows both that it was called and that the run went
// on.
void b(const Value&) {
  ran.push_back("b");
  throw std::runtime_error("b fails");
}
void c(const Value&) { ran.push_back("c"); }
void removesCAddsA(const Value&) {
  eventHub::unreg("changed", c);
  eventHub::reg("changed", a);
}

struct Events : testing::Test {
  const Layer layer = init_script();
  Events() { ran.clear(); }
  std::vector<std::string> fire() {
    ran.clear();
    eventHub::emit("changed", 5);
    return ran;
  }
};

using Ran = std::vector<std::string>;

TEST_F(Events, AFailingHandlerStopsNoOther) {
  for (auto handler : {a, b, c, a}) eventHub::reg("changed", handler);
  EXPECT_EQ(fire(), (Ran{"a", "b", "c", "a"}));
  eventHub::unreg("changed", a);
  EXPECT_EQ(fire(), (Ran{"b", "c"}));
}

TEST_F(Events, ARunCallsTheHandlersThatStoodWhenItBegan) {
  eventHub::reg("changed", removesCAddsA);
  eventHub::reg("changed", c);
  EXPECT_EQ(fire(), (Ran{"c"}));
  // The first run left one a behind. This run adds a second one, which has to wait for the next,
  // so a is noted once.
  EXPECT_EQ(fire(), (Ran{"a"}));
}

TEST_F(Events, ASubscriptionThatEndsDuringARunIsPassedOver) {
  // Declared ahead of first, whose handler holds a reference to it, and filled afterwards, so that
  // first runs ahead of it.
  Subscription later;
  auto first = eventHub::subscribe("changed", [&] { later.end(); });
  later = eventHub::subscribe("changed", [] { ran.push_back("later"); });
  EXPECT_EQ(fire(), Ran{});

  Subscription itself;
  // A text of 100 characters lives in memory of its own. Reading it after itself.end() shows
  // whether the running handler is kept until it returns.
  itself = eventHub::subscribe("changed", [&, text = std::string(100, 'x')] {
    itself.end();
    ran.push_back(text.substr(0, 1));
  });
  EXPECT_EQ(fire(), Ran{"x"});
  EXPECT_EQ(fire(), Ran{});
}

TEST_F(Events, TheLayerStartsAnewOnlyFromOutside) {
  // The error is caught inside the handler, so the run goes on to c. The subscription has to be
  // held in a variable to last until fire().
  auto subscription = eventHub::subscribe("changed", [] { EXPECT_THROW(init_script(), std::logic_error); });
  eventHub::reg("changed", c);
  EXPECT_EQ(fire(), Ran{"c"});
}

const EventHandler word{"said", [](const Value& what) { ran.push_back(what.text()); }};
const EventHandler anyWord{"said", [] { ran.push_back("heard"); }};

TEST_F(Events, AnEventHandlerLivesThroughEachNewStart) {
  // Two starts, and each word is still heard once: a start neither loses these handlers nor binds
  // them twice.
  for (auto what : {"one", "two"}) {
    init_script();
    ran.clear();
    eventHub::emit("said", what);
    EXPECT_EQ(ran, (Ran{what, "heard"}));
  }
}

TEST_F(Events, OneShotCallbacksRunOnceAndAFailureDropsTheRest) {
  // onmsg() within a run calls nothing a second time, and the a that is registered during the run
  // is dropped with it. So c is noted once and a not at all.
  namedCallbacks::reg("closed", [](const Value&) { namedCallbacks::onmsg("closed"); });
  namedCallbacks::reg("closed", [](const Value&) { namedCallbacks::reg("closed", a); });
  namedCallbacks::reg("closed", c);
  callFeature("uicallback.onmsg", {"closed"});
  namedCallbacks::onmsg("closed");
  EXPECT_EQ(ran, Ran{"c"});

  namedCallbacks::reg("closed", b);
  namedCallbacks::reg("closed", c);
  EXPECT_THROW(namedCallbacks::onmsg("closed"), std::runtime_error);
  namedCallbacks::onmsg("closed");
  EXPECT_EQ(ran, (Ran{"c", "b"}));
}

TEST_F(Events, AStoredValueIsReadOnceAndFalseReplacesNothing) {
  eventHub::set("jump", 7);
  eventHub::set("jump", false);
  EXPECT_EQ(eventHub::get("jump"), Value(7));
  EXPECT_EQ(eventHub::get("jump"), Value());
}

}  // namespace

namespace Counter {
namespace {
// 3, 4.5 and "abc" give 3 + 4 + 3 = 10, as the fraction is cut off. The host's values behind the
// third are ignored.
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
  EXPECT_EQ(callByPath("Counter.Add"), Value(0));  // missing arguments count as 0
  EXPECT_EQ(callByPath("Counter.Not"), Value(true));
  // add is found with a small first letter, too, but opposite, which has a name of its own,
  // answers to Not alone.
  EXPECT_EQ(callByPath("Counter.add"), Value(0));
  EXPECT_EQ(callByPath("Counter.Sub", given), Value());
  EXPECT_EQ(callByPath("Counter.opposite"), Value());
  EXPECT_EQ(callByPath("Counter."), Value());
  EXPECT_EQ(callByPath("Nobody.Add", given), Value());
  EXPECT_EQ(callByPath("Counter.Add.More", given), Value());
  const Value wrong[] = {"three"};
  EXPECT_THROW(callByPath("Counter.Add", wrong), std::invalid_argument);
  // callByPath() lets the error through to callers within the layer. The function handed to the
  // host gives an empty Value instead.
  EXPECT_EQ(layer.call("Counter.Add", std::span(wrong)), Value());  // the failure doesn't reach the host
}

TEST(Values, CompareAsTheHostExpects) {
  auto [status, call, equal, started] = init_script();
  EXPECT_EQ(status, 1);
  EXPECT_TRUE(started);
  Value::Values items{1, 2};
  Value list(items);
  EXPECT_TRUE(equal("a", "a"));
  EXPECT_TRUE(equal({}, {}));
  // A copied Value refers to the same list, and lists are compared by identity. Numbers are
  // compared by value, whole or not.
  EXPECT_TRUE(equal(list, Value(list)));
  EXPECT_FALSE(equal(list, Value(items)));  // equal contents in another list
  EXPECT_TRUE(equal(1, 1.0));
  EXPECT_FALSE(equal(1, "1"));
}

}  // namespace
