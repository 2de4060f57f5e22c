#pragma once

#include "rules/protocol/ChatRecords.h"

/// How far the user has read the chats of online games. The platform doesn't keep it, so this device does.
namespace ulvar::ReadMarks {

/// Lines of others since the user has read or written something there.
int CountUnread(const Guid& account, const Guid& game, const ChatThread& thread);
/// All lines until then have been read.
void Keep(const Guid& account, const Guid& game, DateTime newest);
/// Other games of the account are over.
void KeepOnly(const Guid& account, const std::vector<Guid>& games);

}  // namespace ulvar::ReadMarks
