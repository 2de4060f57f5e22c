#pragma once

#include <QString>

/// What the robot leaves behind when the program dies under it: who it was, its last steps, and where each function
/// that ran was called.
namespace ulvar::Trace {

/// From now on. A sanitizer that watches already says more.
void LeaveWhenItDies(const QString& name);
/// Something that was clicked or told, or passed a frame.
void Note(const QString& step);
/// Also while the program still lives.
void Write(const char* why);

}  // namespace ulvar::Trace
