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

// A question to the player. Everything may be left out.
struct ConfirmQuestion {
  struct Button {
    std::string text;
    Callback<bool> press = {};  // told whether the toggle is on, if it asks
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
  std::string content = {};  // with inline items and images
  int64_t alignment = 1;
  Items items = {};
  std::string itemCount = {};
  bool showsToggle = false;
  std::string toggleText = {};  // beside the toggle
  bool toggleIsOn = false;
  Callback<bool> onToggle = {};
  std::optional<int64_t> countdown = {};  // seconds until the first button presses itself
  bool countdownIsOnButton = false;       // its text then has a "{0}" for them
  bool showsClose = false;
  bool canHide = true;
  std::string hint = {};  // below the content
  List<Button> buttons = {};

  // For what nobody pressed for, such as a call to a battle: it waits until no question shows, and is dropped once its
  // time is over, or the player has left the map. Of one kind the latest counts.
  struct News {
    std::string kind;
    double until = std::numeric_limits<double>::infinity();
    int64_t map = 0;     // where it was asked, and
    int64_t number = 0;  // the later of its kind, the higher: askOnceFree() fills in both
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
  MapChannel,
  systemChannel,
  marryChannel,
  localChannel,
};

// How any feature tells or asks the player something. More of it stands in GotItems.h (what the player got),
// FunctionGates.h (what isn't open or affordable yet) and SharedScreens.h (help, number pad and others).
namespace CommonNotice {

// Texts that rise over the game view and fade; say.h says those that have a key, and why the server refused.
void floatText(std::string_view text);
void floatLimitedText(std::string_view text);  // only so many at a time
void floatItems(const List<ItemCellData>& items);
// By name: the text of an error code, "red", "green" or plain; 0 is no error and shows nothing.
void floatError(int64_t code, std::string_view colour = {});

// A bubble beside a widget.
void showBubble(std::string text, Node anchor, double seconds = 0);  // 0: until the player taps
void showBubbleFor(std::string text, Node anchor, double seconds);

void showMarquee(std::string_view text, int64_t times = 1);
void showPopup(std::string text);  // one after the other, until the player taps
void announceWedding(std::string_view text);
void showLocalNotice(std::string_view text);
void showPlayNotice(std::string_view text);

// The table of notice channels says where the notices of an index show. Those of the chat need a record.
void showChannelNotice(std::string_view noticeIndex, std::string_view text);
void GS2U_channelNotice(const msg::GS2U_channelNotice& notice);
void showInChannel(const msg::GS2U_channelNotice& notice);  // its index is the channel itself

void confirm(ConfirmQuestion question);  // takes the place of the one that shows, but for news
void askToConfirm(std::string content, Callback<> sure, Callback<> cancel = {});
// Goes on at once when the player asked not to be asked again today. Of its own buttons the last one agrees.
void confirmOnceADay(std::string dayMark, ConfirmQuestion question, Callback<> sure);
void confirmGoods(ConfirmQuestion question);
// Each waits for its answer, whatever else is asked meanwhile, or until what it asks about is over.
void askInTurn(
    std::string text, Callback<> sure = {}, Callback<> cancel = {}, std::string cancelText = {},
    std::string sureText = {}, int64_t closeSeconds = 0, Function<bool()> isOver = {});
void askWithImages(
    std::string text, Callback<> sure = {}, Callback<> cancel = {}, std::string cancelText = {},
    std::string sureText = {});
// The red box of the marriage features. With one of the two texts it has one button.
void showRedBox(
    std::string title, List<std::string> lines, std::string leftText, std::string rightText = {},
    Callback<> left = {}, Callback<> right = {}, std::string leftImage = {}, std::string rightImage = {});

// Diamonds make up for bound diamonds that are short: asks once a day. Sure hears whether to ask no more.
void askToUseDiamonds(int64_t boundCost, int64_t extraCost, Callback<bool> cancel, Callback<bool> sure);
void confirmDiamonds(int64_t amount, Callback<> sure, Callback<> leave = {}, Callback<> back = {});

void listenToServer();  // listens to the server's notices
void clearAll();        // drops what waits to be shown

}  // namespace CommonNotice
}  // namespace layer
