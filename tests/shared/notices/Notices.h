/*
 * Gives the notice tests one log of what happened and a way to read the host's announcements.
 */
#pragma once
#include "headless/Frame.h"
#include "headless/HostAnnouncements.h"
#include "headless/Screens.h"
#include "schema/Host.h"
#include "shared/notices/CommonNotice.h"
#include "tests/Game.h"

struct Notices : Game {
  // What the player or a dialog did, in its order.
  std::string did;
  // The returned call keeps only a view of the text and a pointer to the fixture, so both must
  // outlive it; literals do.
  auto does(std::string_view what) {
    return [this, what] { did += (did.empty() ? "" : " ") + std::string(what); };
  }
  auto tells(std::string_view what) {
    return [this, what](int64_t value) { did += str(did.empty() ? "" : " ", what, "=", value); };
  }
  // Joins the texts of one kind with "|" in the order they were announced, or gives "" if there
  // were none.
  std::string asked(headless::HostAnnouncement::Kind kind) {
    std::string all;
    for (const auto& asked : headless::announcements())
      if (asked.kind == kind) all += (all.empty() ? "" : "|") + asked.text;
    return all;
  }
};
