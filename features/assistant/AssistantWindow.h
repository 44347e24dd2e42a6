#pragma once
#include "features/assistant/AssistantManager.h"
#include "shared/dungeons/sweepTicket.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/TabbedScreen.h"

// The assistant's window. Each page tells its tab in its own source.
namespace layer::AssistantManager {

enum WindowPage : int64_t { chorePage = 1, daySweepPage, dungeonSweepPage, jobPage };
inline constinit TabbedScreen window{
    .name = "AiFridayBase",
    .chain = 1000,
    .closingEvent = "AiFridayBase_Close",
    .title = "AssistantPlay_Text001",
    .countsMoney = true,
    .countsItem = usualSweepTicket,
    .shown = openPreview};

inline constexpr ServerValue rewardTaken{valueOfToday, 26, 3, 3};  // 1 once today's is taken

// A list in which the player ticks rows. Once they confirm it, `sure` gets the places of the ticked
// rows, from 0 on.
struct TickList {
  struct Row {
    std::string text = {};
    bool isTicked = false;
  };
  std::string_view title = {};  // a text's key
  List<Row> rows = {};
  Callback<const List<int64_t>&> sure = {};
};
inline const Screen<TickList> TickListPanel{
    .path = "ui/AiFriday/AiFridayLogicCSelect", .chain = 2000, .layer = 1};

}  // namespace layer::AssistantManager
