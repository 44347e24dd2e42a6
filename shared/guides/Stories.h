#pragma once
#include "core/eventHub.h"

namespace layer {

// What the player does may begin a story that the game assistant tells. Whoever sees it done says so.
enum class Story : int64_t { level, task, mount, pet, wing, dragon };
inline constexpr std::string_view storyMayBegin = "StoryMayBegin";
inline void offerStory(Story story) { eventHub::emit(storyMayBegin, static_cast<int64_t>(story)); }

}  // namespace layer
