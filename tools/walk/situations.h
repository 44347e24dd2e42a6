#pragma once
#include <string>
#include <vector>

// Tries situations in which features easily go wrong. It knows nothing of the features: it compares what the
// player sees with what they see when there was no refusal, detour or midnight. The findings:
//
//   refused     After a press that the server refuses, the player can't go on as before, or press it again.
//   offer       The entry of the main menu that led there is gone after a refusal, as if it were a yes.
//   jump        The server refuses a way to another screen, and the player isn't led back.
//   detour      A screen looks otherwise after the player has gone to where an item is found, and come back.
//   covered     A screen looks otherwise after a question, a vote or a guide has covered all for a moment.
//   connection  After a lost connection, when the server has let the player into the same map again,
//               something is bought, counted anew, or missing beside the other screens.
//   midnight    A screen that was open over midnight looks otherwise than one that is opened afterwards.
//   hours       The same after three hours of one day.
//   spending    A request that costs something goes out by itself, or can't be made again, after the server
//               has refused or said nothing, the connection was lost, or another one was under way.
//   late        An answer opens something for a player who has gone elsewhere meanwhile, or puts another
//               row's text beside the chosen one.
//   held        After some news the same press no longer buys, though nothing reads otherwise.
//   order       News has overtaken an answer, or come a second behind it: a screen looks otherwise, or more
//               is spent.
//   news        A refusal that nobody waits for changes a screen, or news shows only once it is drawn anew.
namespace layer::walk {

// Uses the places and presses that the walk through these plays has found before.
void trySituations(const std::vector<std::string>& plays);

}  // namespace layer::walk
