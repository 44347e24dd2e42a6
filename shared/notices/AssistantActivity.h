#pragma once
#include "host/Callback.h"

// The assistant, which plays for the player. It writes these marks, and others ask.
namespace layer::AssistantManager {

struct AssistantActivity {
  bool playsNow = false;  // it plays now
  bool sweeps = false;    // one dungeon after another: popups close by themselves
  bool collects = false;  // its page of chores shows: gains go to the get-goods panel
  bool acts = false;      // a step of its own runs: what that opens isn't asked about
};
AssistantActivity& assistantActivity();

inline bool assistantIsPlaying() { return assistantActivity().playsNow; }
inline bool isSweeping() { return assistantActivity().sweeps; }
inline bool isCollecting() { return assistantActivity().collects; }

// What the player does by hand. While the assistant plays, they are asked first whether it shall stop.
void askToStopFor(Callback<> act);
inline Callback<> unlessAssistantIsPlaying(Callback<> act) {
  return [act] { askToStopFor(act); };
}

}  // namespace layer::AssistantManager
