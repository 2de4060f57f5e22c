#include "client/foundation/input/Ways.h"

#include <gtest/gtest.h>

#include <map>
#include <string>

namespace ulvar {
namespace {

/// Part of a picture: a scroll view shows only some of its lines.
struct Frame {
    std::string Places;
    int FirstLine = 0;
    int Lines = 0;
    bool IsMap = false;
};

/// Each letter fills a rectangle. Capital ones stand aside.
struct Picture {
    Picture(const std::vector<std::string>& lines, const std::vector<Frame>& frames) {
        std::map<char, QRectF> rooms;
        for (int y = 0; const std::string& line : lines) {
            for (int x = 0; const char letter : line) {
                if (letter != ' ') rooms[letter] |= QRectF(10 * x, 20 * y, 10, 20);
                x++;
            }
            y++;
        }
        for (const auto& [letter, room] : rooms) {
            Names += letter;
            Place& place = Places.emplace_back(room);
            place.IsAside = letter < 'a';
            for (const Frame& frame : frames) {
                if (frame.Places.find(letter) == std::string::npos) continue;
                const QRectF window(0, 20.0 * frame.FirstLine, 1000, 20.0 * frame.Lines);
                place.Frames.push_back({&frame, frame.Lines > 0 ? window : QRectF(), frame.IsMap});
            }
        }
    }

    /// Where the arrows lead, one after the other.
    std::string Walk(char start, const std::string& arrows) const {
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
         ">v<v>^^",
         "bdcefdb"},
        {"a button that stands a little lower",
         {"    bb",  //
          "aaa   ",  //
          "aaa cc",  //
          "    cc",  //
          "    cc"},
         {},
         'a',
         "v^",
         "cb"},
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
        {"hexes above a bar",
         {"   bbb            ",  //
          "aaabbbccc         ",  //
          "aaadddccc      eee",  //
          "fffddd         eee",  //
          "fff   ggg         ",  //
          "      ggg         ",  //
          "hhhh iiii jjjjjjjj"},
         {{"abcdefg", 0, 6, true}, {"hij"}},
         'a',
         ">>>v^<v^v<v^>^",
         "bcejecgcgfhfdb"},
        {"a question over hexes",
         {"aa          bb",  //
          "aa  cc dd   bb",  //
          "ee          ff",  //
          "  gggg hhhh   "},
         {{"cd"}, {"abef", 0, 3, true}, {"gh"}},
         'a',
         ">>><<<>v",
         "cdbdcacg"},
        {"panels over the empty edge of a map",
         {"aaa      ccc",  //
          "aaa         ",  //
          "      bbb   ",  //
          "      bbb   ",  //
          "            ",  //
          "            ",  //
          "         ddd"},
         {{"c"}, {"d"}, {"ab", 0, 7, true}},
         'c',
         "v",
         "d"},
        {"hexes that lie a little more beside than below",
         {"aaa          ",  //
          "aaa      bbb ",  //
          "ccc      bbb ",  //
          "ccc  ddd     ",  //
          "     ddd     ",  //
          "eeeeeeeeeeeee"},
         {{"abcd", 0, 5, true}},
         'b',
         "vv^^",
         "dedb"},
        {"a page between rails",
         {"  ddd ee c",  //
          "  fff ee c",  //
          "a     ee  ",  //
          "a        g"},
         {{"def"}, {"a"}, {"cg"}},
         'f',
         "v<^>>v>",
         "-a-fe-c"},
        {"a button on a row that can be chosen itself",
         {"aaaaabb aaa",  //
          "ccccccccccc",  //
          "cccccddcccc"},
         {},
         'a',
         ">v^",
         "bdc"},
        {"a page between the menu and a notice",
         {"aa bb cc dd   ",  //
          "   eeeee      ",  //
          "   fff   gg   ",  //
          "           hhh"},
         {{"efg"}},
         'd',
         "vv>v^^^",
         "efghgeb"},
        {"rails beside a page",
         {"a       c",  //
          "a  ddd  c",  //
          "b       e",  //
          "b       e"},
         {{"d"}},
         'd',
         "<v>>^<",
         "abe-cd"},
        {"a list beside a button",
         {"aaa    ",  //
          "bbb ccc",  //
          "ddd    "},
         {{"abd"}},
         'a',
         ">",
         "c"},
        {"switches at the end of their lines",
         {"        aa",  //
          "        bb",  //
          "ccc     dd"},
         {{"ab", 0, 2}},
         'a',
         "<v<v",
         "-b-d"},
        {"explanations beside settings, of which one is locked",
         {"   bbbb",  //
          "a  I cc",  //
          "   J   ",  //
          "   K dd"},
         {},
         'b',
         "vvvv^^<",
         "cJd-JcI"},
        {"cards, a board and what lies beyond it",
         {"aaa         ddd",  //
          "eee         fff",  //
          "               ",  //
          "      b        ",  //
          "     c         "},
         {{"bc", 0, 5, true}},
         'a',
         "v>",
         "eb"},
        {"a button at the foot, below another and beside a column",
         {"aa          ",  //
          "         bbb",  //
          "            ",  //
          "cc          "},
         {{"b"}},
         'c',
         "^",
         "a"},
        {"rows that have been scrolled away",
         {"aa   ",  //
          "bb   ",  //
          "cc ff",  //
          "dd   "},
         {{"abcd", 0, 2}},
         'f',
         "^vv",
         "bcd"},
    };
    for (const auto& [about, lines, frames, start, arrows, walked] : cases) {
        EXPECT_EQ(Picture(lines, frames).Walk(start, arrows), walked) << about;
    }
}

}  // namespace
}  // namespace ulvar
