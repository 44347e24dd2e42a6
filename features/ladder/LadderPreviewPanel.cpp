/*
 * Introduces the season in three pages, with page_ holding the one that shows. Tabs, arrows and
 * swipes all lead to turnTo(), which stores the number, moves the tabs and redraws, and the
 * controls then show or hide themselves by comparing with it. On the last page a button that
 * closes this screen and opens the ladder takes the place of the tabs and the forward arrow.
 */
#include "features/achievements/PlayerTitleManager.h"
#include "features/ladder/LadderManagerPrivate.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "schema/RingFights.h"
#include "screens/PanelScript.h"
#include "shared/notices/PopupManager.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace LadderManager;
using ScriptCallHost::phrase;

namespace {

// Tells what a season is about, in three pages. The last one leads to the ladder.
class PreviewPanel final : public PanelScript {
  // Tabs, arrows and swipes take their upper bound from here, but controls() writes out the
  // contents page by page, so a further page needs its own block there.
  static constexpr int64_t last = 3;

  Controls controls() override {
    auto on = [this](int64_t page) { return showsWhile([=, this] { return page_ == page; }); };
    Controls all{
        {"Title", label("NEW_1v1_Des132")},
        {"Btn_Quit", press(&PreviewPanel::Close)},
        {"Tabs", showsWhile([this] { return page_ < last; })},
        {"Btn_Left", label("King1V1PreviewPanel_Back"), showsWhile([this] { return page_ > 1; }),
         press([this] { turnTo(page_ - 1); })},
        {"Btn_Right", label("King1V1PreviewPanel_On"), showsWhile([this] { return page_ < last; }),
         press([this] { turnTo(page_ + 1); })}};
    auto add = [&](std::string_view path, auto... traits) { all.push_back({path, traits...}); };
    add("1", on(1), sprite("zhuxianfengyin4/zhuxianfengyin4"));
    add("1/Title", label("NEW_1v1_Des71"));
    add("1/Text", label("NEW_1v1_Des72"));
    // Icon 0 goes to 1/Icons/1 with text 80, icon 5 to 1/Icons/6 with text 85. The number is
    // captured by value because the text is built after the loop has ended.
    for (int64_t icon = 0; icon < 6; ++icon)
      add(str("1/Icons/", icon + 1), says([icon] { return phrase(str("NEW_1v1_Des", 80 + icon)); }));

    add("2", on(2), sprite("zhuxianfengyin2/zhuxianfengyin2"));
    for (int64_t text = 0; text < 4; ++text)
      add(str("2/Texts/", text + 1), says([text] { return phrase(str("NEW_1v1_Des", 73 + text)); }));
    add("2/Award", titleOf(1));

    add("3", on(3), sprite("zhuxianfengyin2/zhuxianfengyin2"));
    add("3/Text", label("NEW_1v1_Des77"));
    for (int64_t rank = 1; rank <= 3; ++rank) {
      add(str("3/Kings/", rank), label("NEW_1v1_Des20"));
      add(str("3/Kings/", rank, "/Award"), titleOf(rank));
    }
    add("3/Btn_Go", label("NEW_1v1_Des78"), press([this] {
          Close();
          openLadder();
        }));
    return all;
  }
  void awake() override {
    for (int64_t page = 1; page <= last; ++page)
      tabs_.addTab({.name = str(page), .turned = [this, page](bool on) {
                      if (on) turnTo(page);
                    }});
    constexpr double travel = 200;
    onSwipe(
        root(), travel, whileHere([this](int64_t by) { turnTo(std::clamp<int64_t>(page_ + by, 1, last)); }));
  }
  void start() override { turnTo(1); }
  void enable() override { PopupManager::makeOthersWaitBehind(scene()); }
  void disable() override { Close(); }  // it never waits behind other screens

  // The title's id is the second number of the rank's first entry. The node is hidden if there is
  // no such number, which is checked before it is read, or if showTitle() returns false.
  static Trait titleOf(int64_t rank) {
    return {.draw = [rank](Node node) {
      const auto& titles = Fight1V1RankingData.Get(rank).orEmpty().TitleID;
      const bool has = !titles.empty() && titles[0].size() > 1;
      node.setActive(has && PlayerTitleManager::showTitle(node, titles[0][1]));
    }};
  }
  void turnTo(int64_t page) {
    // Turning to the present page does nothing, so a swipe past either end, clamped to 1 or 3,
    // costs no redraw. page_ starts at 0, which lets the first turnTo(1) through.
    if (std::exchange(page_, page) == page) return;
    tabs_.switchTo(page);
    redraw();
  }

  int64_t page_ = 0;
  TabStrip tabs_{*this, "Tabs"};
};

}  // namespace

SCREEN(LadderPreviewPanel, PreviewPanel)

}  // namespace layer
