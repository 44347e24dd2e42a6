/*
 * Checks a text search that follows Lua's patterns, with classes, captures, %b and %f, and that
 * takes a malformed pattern literally.
 */
#include "features/testers/TextPattern.h"

#include <gtest/gtest.h>

using namespace layer;

namespace {

TEST(TextPattern, FindsWhatItSays) {
  struct Case {
    std::string_view pattern, text;
    bool isIn;
  };
  // The pattern may fit anywhere unless ^ or $ ties it down. In "^(.)(.-)%1$" the first letter
  // must return at the end: "xabx" fits, "xaby" doesn't.
  for (auto [pattern, text, isIn] : std::initializer_list<Case>{
           {"加友度", "加友度50", true},
           {"加友度", "减友度50", false},
           {"B.ss%d", "a Boss7", true},
           {"B.ss%d", "a Boss", false},
           {"^Boss", "a Boss", false},
           {"^Boss$", "Boss", true},
           {"a$", "ab", false},
           {"a$b", "a$b", true},
           {"%D+$", "12ab", true},
           {"^%D+$", "12ab", false},
           {"^[a-c%d]+$", "a1c9", true},
           {"^[^a-c%d]+$", "xay", false},
           {"^[]x]+$", "]x", true},
           {"^ab*c?d$", "abbbd", true},
           {"^ab*c?d$", "abccd", false},
           {"^a-b$", "aaab", true},
           {"^(.)(.-)%1$", "xabx", true},
           {"^(.)(.-)%1$", "xaby", false},
           {"^%b()$", "(a(b)c)", true},
           {"^%b()$", "(a)b)", false},
           {"%f[%a]sword", "iron sword", true},
           {"%f[%a]sword", "ironsword", false},
           {"100%%", "100%", true},
           // These aren't well formed: they are plain text.
           {"(a", "x(ay", true},
           {"(a", "a", false},
           {"[a", "[a", true},
           {"50%", "50%", true},
           {"%1", "a%1", true},
       })
    EXPECT_EQ(TextPattern(pattern).isIn(text), isIn) << pattern << " in " << text;
}

TEST(TextPattern, GivesUpWhenItTakesTooLong) {
  // There is no b in the text, so false is right in any case. The point is that the search stops
  // early instead of trying every way to share 200 letters among the wildcards.
  const std::string text(200, 'a');
  EXPECT_FALSE(TextPattern(".-.-.-.-.-.-.-.-.-.-b").isIn(text));
  EXPECT_FALSE(TextPattern(".*.*.*.*.*.*.*.*.*.*b").isIn(text));
}

}  // namespace
