#pragma once

namespace ulvar {

class PlatformServer;

/// So many strangers, all online, in so many open lobbies, who have written so many lines to everybody.
struct Crowd {
    int People = 0;
    int Lobbies = 0;
    int Lines = 0;
    /// Some of the names and lobbies are such as nobody should meet, but may.
    bool IsOdd = false;
};
void Gather(PlatformServer& platform, const Crowd& crowd);

}  // namespace ulvar
