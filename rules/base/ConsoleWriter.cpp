#include "rules/base/ConsoleWriter.h"

#include <iostream>

namespace ulvar::ConsoleWriter {
namespace {

/// The terminal's number for a text colour. It counts the three basic colours the other way round, and the bright ones
/// from 90.
int TerminalCode(ConsoleColor color) {
    const int basic = +color % 8;
    const int swapped = (basic & 1) << 2 | (basic & 2) | basic >> 2;
    return (+color < 8 ? 30 : 90) + swapped;
}

}  // namespace

void Write(std::string_view text, ConsoleColor backgroundColor, ConsoleColor foregroundColor) {
    std::cout << "\x1b[" << TerminalCode(backgroundColor) + 10 << ';' << TerminalCode(foregroundColor) << 'm' << text;
}

void WriteLine(std::string_view text, ConsoleColor backgroundColor, ConsoleColor foregroundColor) {
    Write(text, backgroundColor, foregroundColor);
    std::cout << '\n';
}

}  // namespace ulvar::ConsoleWriter
