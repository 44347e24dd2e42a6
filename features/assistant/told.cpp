/*
 * When a story may begin, calls CheckAddNewStoryDir for it, then ShowJumpBtnRedPoint unless its
 * kind is level or task.
 */
#include "core/Hears.h"
#include "features/assistant/GameAssisantManager.h"

namespace GameAssisantManager {

static const Hears stories{storyMayBegin, [](const Value& number) {
                             const auto story = static_cast<Story>(number.whole());
                             CheckAddNewStoryDir(story);
                             if (story != Story::level && story != Story::task) ShowJumpBtnRedPoint(story);
                           }};

}  // namespace GameAssisantManager
