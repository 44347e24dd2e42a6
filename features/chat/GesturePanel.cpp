/*
 * Shows the gestures in pages of eight and lets the player perform one or learn how to unlock it.
 * The list comes anew from gestures() at each redraw, and page_ picks the part that is drawn.
 * Opening and closing are animated, with slides_ holding off a second close meanwhile. A tapped
 * gesture goes to the server, whose reply closes the panel.
 */
#include <ranges>

#include "core/textAndNumbers.h"
#include "features/chat/GestureManager.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "schema/GestureManager.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/screens/Effect.h"

namespace layer {

using namespace GestureManager;
using ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  static constexpr int64_t ofPage = 8;
  // The first number of a row's entry in active; the second is the level or the item that it
  // needs.
  enum Way { atLevel = 1, withItem };

  Controls controls() override {
    constexpr double travel = 200;
    const Trait swipes{.bind = [this](Node list) { onSwipe(list, travel, whileHere(&Panel::turnPage)); }};
    return {
        {"Background", quits(&Panel::slideOut)},
        {"Btn_Down", quits(&Panel::slideOut)},
        {"List", copies("Action", &Panel::shownGestures, &Panel::drawAction), swipes},
        {"Btn_Before", press([this] { turnPage(-1); }), showsWhile([this] { return page_ > 0; })},
        {"Btn_Next", press([this] { turnPage(1); }), showsWhile([this] { return page_ + 1 < pageCount(); })},
        {"Page", says([this] { return str(page_ + 1, "/", pageCount()); }),
         showsWhile([] { return pageCount() > 1; })},
        {"Dots", showsWhile([] { return pageCount() > 1; }),
         copies(
             "Dot", [] { return std::views::iota(int64_t{0}, pageCount()); },
             [this](Node dot, int64_t page) {
               constexpr Color cyan{0, 1, 1}, black{0, 0, 0};
               dot.setColor(page == page_ ? cyan : black);
             })},
        {"Wait", live(showsWhile([] { return pauseLeft() > 0; })),
         live(says([] { return math::ceil(pauseLeft()); }))},
    };
  }
  void enable() override {  // in start() it is still hidden, and nothing would slide
    if (isNewDay()) return;
    slides_ = true;
    root().play("EmojiTransOut", whileHere([this] { slides_ = false; }));
  }
  void disable() override {
    slides_ = false;  // hidden, it never gets to the end
    effects_.end();
  }
  // slides_ stays true from here until disable(), so more taps can't start the closing again.
  void slideOut() {
    // While it slides in, this may be a second tap on the button that opened it.
    if (std::exchange(slides_, true)) return;
    // The names run the other way round: EmojiTransOut plays on opening, EmojiTransIn on closing.
    root().play("EmojiTransIn", whileHere(&Panel::Close));
  }

  static int64_t pageCount() { return math::howMany(gestures().size(), ofPage); }
  void turnPage(int64_t by) {
    // A swipe gets here even when the button for that direction is hidden, so both ends are
    // checked.
    if (page_ + by < 0 || page_ + by >= pageCount()) return;
    page_ += by;
    redraw();
  }
  List<Gesture> shownGestures() const {
    List<Gesture> all = gestures(), page;
    // The last page may be short: of 17 gestures, page_ 2 runs from 16 up to 17 and shows one.
    for (int64_t i = page_ * ofPage; i < std::min(all.size(), (page_ + 1) * ofPage); ++i)
      page.push_back(all[i]);
    return page;
  }

  // Gives two zeros if the row is missing or has no entry. Zero is no Way, so the cell then has no
  // text and a tap on a locked one does nothing.
  static std::pair<int64_t, int64_t> wayOf(int64_t id) {
    const auto& active = EmojiData.Get(id).orEmpty().active;
    return active.empty() ? std::pair<int64_t, int64_t>() : std::pair(active[0][0], active[0][1]);
  }
  void drawAction(Node cell, const Gesture& action) {
    const auto [way, need] = wayOf(action.id);
    effects_.keep(
        cell.child("Effect"), "Prefabs/VFX/" + EmojiData.Get(action.id).orEmpty().Effect,
        GesturePanel.chain + 1);
    // One above the effect's depth, so that the lock isn't covered by it.
    VFXManager::SetDepth(cell.child("Locked"), GesturePanel.chain + 2);
    cell.child("Locked").setActive(!action.isUnlocked);
    cell.child("Locked/Text")
        .setText(
            way == atLevel    ? phrase("{0}级激活", need)
            : way == withItem ? phrase("道具激活")
                              : std::string());
    // Copies the gesture, since the list that it comes from doesn't outlive the drawing.
    cell.onPress([action] { show(action); });
  }
  static void show(const Gesture& action) {
    const auto [way, need] = wayOf(action.id);
    // The panel isn't closed here: GS2U_SendEmojiRet does it, and a refused gesture leaves it
    // open.
    if (action.isUnlocked) send(msg::U2GS_SendEmoji{action.id});
    else if (way == atLevel) say("表情需要{0}级激活!", need);
    else if (way == withItem && DungeonManager::isCity())
      ItemWayManager::show(need, {[] { GesturePanel.Close(); }});
    else if (way == withItem) say("未激活,可在主城查看获取途径!");
  }

  int64_t page_ = 0;
  bool slides_ = false;  // in or out
  Effects effects_;
};

}  // namespace

SCREEN(GesturePanel, Panel)

}  // namespace layer
