#pragma once
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "core/List.h"
#include "core/QuestionMoment.h"
#include "host/Callback.h"
#include "host/Node.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// A question to the player. Each field may be left out.
struct ConfirmQuestion {
  struct Button {
    std::string text;
    Callback<bool> press = {};  // is handed whether the toggle is on
    std::string image = {};
  };
  struct Items {  // one cell, or a row of them
    Items() = default;
    Items(int64_t itemId);
    Items(ItemCellData cell);
    Items(List<ItemCellData> cells);
    List<ItemCellData> cells;
  };

  std::string title = {};
  std::string content = {};  // may hold <Item ...> and <Image ...>
  int64_t alignment = 1;
  Items items = {};
  std::string itemCount = {};
  bool showsToggle = false;
  std::string toggleText = {};
  bool toggleIsOn = false;
  Callback<bool> onToggle = {};
  std::optional<int64_t> countdown = {};  // seconds until the first button presses itself
  bool countdownIsOnButton = false;       // the first button's text then has a "{0}" for these seconds
  bool showsClose = false;
  bool canHide = true;    // by screens that cover others
  std::string hint = {};  // below the content
  List<Button> buttons = {};

  // For a question that nobody pressed for, such as a call to a battle. It waits until no other one shows. It
  // is dropped once its time is over, the player has left the map, or a newer one of its kind has come.
  struct News {
    std::string kind;
    double until = std::numeric_limits<double>::infinity();
    // Filled in by askOnceFree():
    int64_t map = 0;     // on which the question came up
    int64_t number = 0;  // counts the questions of its kind
  };
  std::optional<News> news = {};
  message::QuestionMoment askedAt = {};
};

// The two buttons of most questions, by the keys of their texts: the left one declines, the right one agrees.
List<ConfirmQuestion::Button> noOrYes(
    std::string_view no, std::string_view yes, Callback<bool> agreed = {}, Callback<bool> declined = {});

namespace msg {
struct GS2U_channelNotice;
}

// Where a notice can show.
enum SystemNoticeChannel : int64_t {
  worldSystemChannel = 1,
  marqueeChannel,
  playChannel,
  dropChannel,
  guildChannel,
  mapChannel,
  systemChannel,
  marryChannel,
  localChannel,
};

// How any feature tells or asks the player something. More of it stands in GotItems.h (what the player got),
// gates.h (whether a function is open, and why not) and SharedScreens.h (help, number pad and others).
namespace CommonNotice {

// Texts that rise over the game view and fade. For the text of a key, or a refusal of the server, take say.h.
void floatText(std::string_view text);
void floatLimitedText(std::string_view text);  // the host shows only a few of these at a time
void floatItems(const List<ItemCellData>& items);
// Others call it by name: floats the text of an error code, "red", "green" or as it is. 0 is no error.
void floatError(int64_t code, std::string_view colour = {});

// A bubble beside a widget.
void showBubble(std::string text, Node anchor, double seconds = 0);  // 0: until the player taps
void showBubbleFor(std::string text, Node anchor, double seconds);

void showMarquee(std::string_view text, int64_t times = 1);
void showPopup(std::string text);  // stays until the player taps it; the next text lies below
void announceWedding(std::string_view text);
void showLocalNotice(std::string_view text);
void showPlayNotice(std::string_view text);

// The table NoticeChannel lists the channels for each index. The first function leaves out those of the chat,
// which need the server's record.
void showChannelNotice(std::string_view noticeIndex, std::string_view text);
void GS2U_channelNotice(const msg::GS2U_channelNotice& notice);
void showInChannel(const msg::GS2U_channelNotice& notice);  // m_noticeIndex is the number of the channel here

// Replaces the question that shows. News waits instead, and is asked again if it was replaced.
void confirm(ConfirmQuestion question);
void askToConfirm(std::string content, Callback<> sure, Callback<> cancel = {});  // its words, not a key
// Runs `sure` at once if the player has ticked today that they want no more questions with this mark.
// Otherwise the question's last button runs it.
void confirmOnceADay(std::string dayMark, ConfirmQuestion question, Callback<> sure);
void confirmGoods(ConfirmQuestion question);
// These questions queue up: each shows once the one before it is answered. One closes unanswered once
// isOver() says so, and is declined after closeSeconds (0: never).
void askInTurn(
    std::string text, Callback<> sure = {}, Callback<> cancel = {}, std::string cancelText = {},
    std::string sureText = {}, int64_t closeSeconds = 0, Function<bool()> isOver = {});
void askWithImages(
    std::string text, Callback<> sure = {}, Callback<> cancel = {}, std::string cancelText = {},
    std::string sureText = {});
// The red question box of the marriage features. A side without a text has no button.
void showRedBox(
    std::string title, List<std::string> lines, std::string leftText, std::string rightText = {},
    Callback<> left = {}, Callback<> right = {}, std::string leftImage = {}, std::string rightImage = {});

// Asks whether diamonds may make up for the bound diamonds that are short (extraCost). Runs `sure` at once if
// the player has ticked today that they want no more of these questions; it hears whether they have.
void askToUseDiamonds(int64_t boundCost, int64_t extraCost, Callback<bool> cancel, Callback<bool> sure);
// Shops and quick purchases that cost diamonds pass through this, so a question could stand here. It runs
// `sure` at once, as the player has read the price.
void confirmDiamonds(int64_t amount, Callback<> sure, Callback<> leave = {}, Callback<> back = {});

void listenToServer();
void clearAll();  // drops the texts and queued questions that haven't shown yet

}  // namespace CommonNotice
}  // namespace layer
