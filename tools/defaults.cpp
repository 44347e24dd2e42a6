// Tests the functions in defaults/, which replace what an engine lacks, with the smallest engine:
// host/example.
#define main enterTheCity
#include "../host/example/engine.cpp"
#undef main

#ifdef MODULE
#error "an engine may have a macro of that name"
#endif

using namespace layer;

namespace {

int failures = 0;
void expect(bool holds, std::string_view what) {
  if (holds) return;
  std::cout << "not so: " << what << "\n";
  ++failures;
}
void pass(double seconds) {
  for (; seconds > 0; seconds -= 0.1) frame(0.1);
}

void checkCountdowns() {
  const Node clock = make("Clock"), other = make("Other");
  std::string ended;
  clock.countDown("{0}", 1, Node::Timer::seconds, [&] { ended += "early "; });
  clock.countDown("{0}", 2, Node::Timer::seconds, [&] { ended += "late "; });
  other.countDown("{0}", 1, Node::Timer::seconds, [&] { ended += "stopped "; });
  other.stopCountDown();
  pass(3);
  expect(ended == "late ", "a node counts down once, until it is stopped: " + ended);
}

void checkInlineTexts() {
  const Node line = make("Line");
  for (const auto& [text, shown] : {std::pair("<3 you", "<3 you"), {"<Image path=a>5 <b", "5 <b"}}) {
    line.setInLineText(text);
    expect(line.text() == shown, "a text without pictures reads: " + line.text());
  }
}

void checkCells() {
  const Node place = make("Icon");
  ScriptCallHost::GetItem(place);
  place.child("Frame");
  ScriptCallHost::ReleaseAllItemChild(place);
  expect(place.children().size() == 1 && place.children()[0].name() == "Frame", "only cells are given back");
}

void checkScreensThatLoad() {
  using namespace ScriptCallHost;
  for (auto name : {"Stays", "Closes", "Hides"}) TryAsyncOpenUIScene(name, "", 1);
  TryCloseUIScene("Closes");
  TryHideUIScene("Hides");
  pass(0.2);
  expect(UIIsOpenByName("Stays"), "a screen opens once it has loaded");
  for (auto name : {"Closes", "Hides"})
    expect(!FindUISceneByName(name), "a screen that is taken back while it loads doesn't open");
}

}  // namespace

int main() {
  init_script();
  checkCountdowns();
  checkInlineTexts();
  checkCells();
  checkScreensThatLoad();
  screens.clear();
  return failures;
}
