/*
 * Names the console colours and declares two functions that print text in a pair of them, white on
 * black by default.
 */
#pragma once

#include "rules/base/Record.h"

namespace ulvar {

// The order matters: ConsoleWriter.cpp works out the terminal's code from the number, with bright
// colours starting at DarkGray.
ULVAR_ENUM(ConsoleColor, Black, DarkBlue, DarkGreen, DarkCyan, DarkRed, DarkMagenta, DarkYellow, Gray, DarkGray, Blue,
           Green, Cyan, Red, Magenta, Yellow, White)

/// Coloured output for developers. The colours stay set.
namespace ConsoleWriter {

void Write(std::string_view text, ConsoleColor backgroundColor = ConsoleColor::Black,
           ConsoleColor foregroundColor = ConsoleColor::White);
void WriteLine(std::string_view text, ConsoleColor backgroundColor = ConsoleColor::Black,
               ConsoleColor foregroundColor = ConsoleColor::White);

}  // namespace ConsoleWriter
}  // namespace ulvar
