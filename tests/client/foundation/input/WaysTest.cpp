/*
 * Checks which place NextPlace leads to from another, with screens drawn as text. A Picture turns
 * each letter into a rectangle and adds the frames it lies in; Walk then follows a string of
 * arrows through them and writes down the letter reached after each. The one test runs this over a
 * table of small layouts and compares the walks.
 */
#include "client/foundation/input/Ways.h"

#include <gtest/gtest.h>

#include <QRect>
#include <map>
#include <string>

namespace ulvar {
namespace {

/// A scroll view, bar or map in a picture. It is as large as its places, or else fills the given columns and lines.
struct Frame {
    // The letters inside, which must all occur in the picture: for a frame without a Room, looking
    // up an unknown letter would add an empty place.
    std::string Places;
    QRect Room;
    bool IsMap = false;
};

/// Each letter fills a rectangle. There is a little room around it.
struct Picture {
    // The frames must outlive the picture, since its places keep their addresses. Names and Places
    // are filled in step, in the order of the map's keys, so the same index stands for the same
    // letter in both.
    Picture(const std::vector<std::string>& lines, const std::vector<Frame>& frames) {
        std::map<char, QRectF> rooms;
        const auto roomOf = [](int x, int y, int width, int height) {
            return QRectF(10 * x, 20 * y, 10 * width, 20 * height);
        };
        for (int y = 0; const std::string& line : lines) {
            for (int x = 0; const char letter : line) {
                if (letter != ' ') rooms[letter] |= roomOf(x, y, 1, 1);
                x++;
            }
            y++;
        }
        for (const auto& [letter, room] : rooms) {
            Names += letter;
            // Takes 1 from the left and right and 2 from above and below, so letters drawn side by
            // side have a gap of 2 and lines one of 4.
            Place& place = Places.emplace_back(room.adjusted(1, 2, -1, -2));
            for (const Frame& frame : frames) {
                if (frame.Places.find(letter) == std::string::npos) continue;
                QRectF whole = roomOf(frame.Room.x(), frame.Room.y(), frame.Room.width(), frame.Room.height());
                for (const char other : frame.Places) {
                    // A null rectangle doesn't count when rectangles are united, so the frame
                    // starts from its first letter and not from the corner (0, 0).
                    if (frame.Room.isNull()) whole |= rooms[other];
                }
                place.Frames.push_back({&frame, whole, frame.IsMap});
            }
        }
    }

    /// Where the arrows lead, one after the other.
    std::string Walk(char start, const std::string& arrows) const {
        // Y grows downwards. Another sign than these four makes at() throw.
        static const std::map<char, QPointF> directions{{'^', {0, -1}}, {'v', {0, 1}}, {'<', {-1, 0}}, {'>', {1, 0}}};
        std::string walked;
        for (const char arrow : arrows) {
            const int next = NextPlace(Places, Places[Names.find(start)], directions.at(arrow));
            if (next >= 0) start = Names[next];
            walked += next < 0 ? '-' : start;
        }
        return walked;
    }

    std::string Names;
    std::vector<Place> Places;
};

TEST(Ways, LeadToWhatLooksNext) {
    // Walked is as long as Arrows. For the button far below, ">v<^" from a gives "-b-a": b lies
    // three lines down and a little to the right, which is reached by going down but not by going
    // right.
    const struct {
        const char* About;
        std::vector<std::string> Lines;
        std::vector<Frame> Frames;
        char Start;
        std::string Arrows;
        std::string Walked;
    } cases[] = {
        {"wide ones beside narrow ones",
         {"             aa",  //
          "bbbbbbbbbbbbbbb",  //
          "c         ddddd",  //
          "eeeeee        f"},
         {},
         'a',
         "vvv^>^^",
         "bdfd-ba"},
        {"two columns whose rows don't meet",
         {"aaa bbb",  //
          "aaa    ",  //
          "ccc ddd",  //
          "    ddd",  //
          "eee fff"},
         {},
         'a',
         ">v<v>^",
         "bdcefd"},
        {"a button that stands a little lower",
         {"    bb",  //
          "aaa   ",  //
          "aaa cc",  //
          "    cc",  //
          "    cc"},
         {},
         'a',
         ">^<v",
         "cbac"},
        {"a button far below and a little beside",
         {"aa   ",  //
          "     ",  //
          "     ",  //
          "   bb"},
         {},
         'a',
         ">v<^",
         "-b-a"},
        {"rows that stand too close",
         {"aaa",  //
          "aaa",  //
          "baa",  //
          "bbb",  //
          "cbb",  //
          "ccc",  //
          "ccc"},
         {},
         'a',
         "vv^^",
         "bcba"},
        {"a table whose rows stand close",
         {"aa        bb cc",  //
          "dd    ee    ff "},
         {},
         'a',
         ">>v<<^",
         "bcfeda"},
        {"hexes above a bar, two of them equally near",
         {"   bbb            ",  //
          "aaabbbccc         ",  //
          "aaadddccc      eee",  //
          "fffddd         eee",  //
          "fff   ggg         ",  //
          "      ggg         ",  //
          "                  ",  //
          "hhhh iiii jjjjjjjj"},
         {{"abcdefg", {0, 0, 18, 7}, true}, {"hij"}},
         'a',
         ">>><v<v^",
         "dcecgfhg"},
        {"a question over hexes",
         {"aa          bb",  //
          "aa  cc dd   bb",  //
          "ee          ff",  //
          "              ",  //
          "  gggg hhhh   "},
         {{"abef", {0, 0, 14, 3}, true}, {"gh"}},
         'a',
         ">>><<<>v",
         "cdbdcacg"},
        {"planets between cards and a panel",
         {"aaa       ddd",  //
          "aaa       ddd",  //
          "eee  b    fff",  //
          "eee c     fff",  //
          "             ",  //
          "ggg     h hhh"},
         {{"bc", {4, 0, 5, 6}, true}},
         'a',
         ">>v<^",
         "bfhge"},
        {"hexes that lie a little more beside than below",
         {"aaa          ",  //
          "aaa      bbb ",  //
          "ccc      bbb ",  //
          "ccc  ddd     ",  //
          "     ddd     ",  //
          "eeeeeeeeeeeee"},
         {{"abcd", {0, 0, 13, 5}, true}},
         'b',
         "vv^^",
         "dedb"},
        {"a page between rails",
         {"  ddd ee c",  //
          "  fff ee c",  //
          "a     ee  ",  //
          "a        g"},
         {{"a", {0, 0, 1, 4}}, {"cg", {9, 0, 1, 4}}},
         'f',
         "v<^>>v>",
         "-afecg-"},
        {"a button on a row that can be chosen itself",
         {"aaaaabb aaa",  //
          "ccccccccccc",  //
          "cccccddcccc"},
         {},
         'a',
         ">v>^",
         "bc-a"},
        {"a page below the menu",
         {"aa bb cc dd   ",  //
          "              ",  //
          "   eeeee      ",  //
          "   fff   gg   ",  //
          "           hhh"},
         {{"abcd", {0, 0, 14, 1}}},
         'd',
         "vv>^^",
         "gh-gd"},
        {"a list beside a button",
         {"aaa    ",  //
          "bbb ccc",  //
          "ddd    "},
         {{"abd"}},
         'a',
         ">",
         "c"},
        {"a button at the foot, below another and beside a column",
         {"aa          ",  //
          "         bbb",  //
          "            ",  //
          "cc          "},
         {{"b"}},
         'c',
         "^",
         "a"},
        {"a list whose first rows have been scrolled away",
         {"aa ff",  //
          "bb   ",  //
          "     ",  //
          "cc   ",  //
          "dd   "},
         {{"abcd", {0, 3, 2, 2}}},
         'f',
         "v",
         "c"},
        {"rows that have been scrolled away",
         {"aa   ",  //
          "bb   ",  //
          "cc ff",  //
          "dd   "},
         {{"abcd", {0, 0, 2, 2}}},
         'f',
         "^vv",
         "bcd"},
    };
    // Binds references into cases, so the frames live longer than the pictures that point to them.
    for (const auto& [about, lines, frames, start, arrows, walked] : cases) {
        EXPECT_EQ(Picture(lines, frames).Walk(start, arrows), walked) << about;
    }
}

}  // namespace
}  // namespace ulvar
