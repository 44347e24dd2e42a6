#pragma once
#include "core/eventHub.h"

namespace layer {

// The game assistant tells a story when the player reaches something, such as a level or a new pet. The
// feature in which that happens calls offerStory.
enum class Story : int64_t { level, task, mount, pet, wing, dragon };
inline constexpr std::string_view storyMayBegin = "StoryMayBegin";
inline void offerStory(Story story) { eventHub::emit(storyMayBegin, static_cast<int64_t>(story)); }

}  // namespace layer
