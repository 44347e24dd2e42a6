#include "shared/guides/Stories.h"
#include "core/EventHandler.h"
#include "core/Module.h"

namespace layer {

// GameAssisantManager, which tells stories, isn't in this tree: it is called if somebody brings it along.
static const EventHandler stories{storyMayBegin, [](const Value& number) {
                                    callFeature("GameAssisantManager.CheckAddNewStoryDir", {number});
                                    const auto story = static_cast<Story>(number.whole());
                                    if (story != Story::level && story != Story::task)
                                      callFeature("GameAssisantManager.ShowJumpBtnRedPoint", {number});
                                  }};

}  // namespace layer
