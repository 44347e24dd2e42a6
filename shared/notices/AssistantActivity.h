#pragma once
#include "host/Callback.h"

// What the assistant, which plays for the player, is doing now. It sets these marks; other features read
// them.
namespace layer::AssistantManager {

struct AssistantActivity {
  bool playsNow = false;
  bool sweeps = false;    // it sweeps one dungeon after another: lists of gains close by themselves
  bool collects = false;  // its page of chores is open: gains fly into the bag, and no popup opens
  bool acts = false;      // one of its own steps runs: the player isn't asked whether to stop it
};
AssistantActivity& assistantActivity();

inline bool assistantIsPlaying() { return assistantActivity().playsNow; }
inline bool isSweeping() { return assistantActivity().sweeps; }
inline bool isCollecting() { return assistantActivity().collects; }

// For what the player does by hand. While the assistant plays, `act` doesn't run: the player is asked whether
// to stop the assistant, and can do it again after that.
void askToStopFor(Callback<> act);
inline Callback<> unlessAssistantIsPlaying(Callback<> act) {
  return [act] { askToStopFor(act); };
}

}  // namespace layer::AssistantManager
