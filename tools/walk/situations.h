#pragma once
#include <string>
#include <vector>

// Situations in which a feature easily goes wrong. They know none of them: they compare what the player sees with
// what they see without the detour, the refusal or the midnight.
//
//   refused   a press that the server refuses, and the player can't go on from there as before, or press it again
//   offer     the same, and the entry of the main menu that led there is gone, which the server's yes takes away
//   jump      a way to another screen that the server refuses, and the player isn't led back
//   detour    something looks otherwise once the player has gone to where an item is found, and come back
//   covered   the same once a question, a vote or a guide has covered all that shows for a moment
//   connection  something is bought, missing beside the other screens or counted anew once the connection was lost,
//             and the server has let the player into the same map again
//   midnight  a screen that has been open over midnight looks otherwise than one that is opened afterwards
//   hours     the same after three hours of the same day
//   spending  something that costs goes out by itself once the server has refused or said nothing or the connection was
//             lost, or another press of its kind was under way; or it can't be pressed again afterwards
//   late      an answer brings something to whoever has gone elsewhere meanwhile, or another row's text to the chosen one
//   held      a purchase that news holds back, though nothing reads otherwise
//   order     a screen that looks otherwise once news has overtaken an answer, or come a second behind it, or more is spent
//   news      a refusal that nobody waits for changes a screen, or news changes it only once it is drawn anew
namespace layer::walk {

// From the places and presses that a walk through these plays has found.
void trySituations(const std::vector<std::string>& plays);

}  // namespace layer::walk
