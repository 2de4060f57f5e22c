#pragma once

#include <exception>
#include <functional>

namespace ulvar {

/// Runs `work` and logs any exception that it throws. Returns whether there was none.
///
/// Qt ends the program when an exception passes through its event loop or through QML. So every callback of Qt runs its
/// work in a guard. Steps of the FrameLoop, delayed calls and a Manager's own slots are guarded already.
///
///     connect(reply, &QNetworkReply::finished, this, [this] { Guard("download", [this] { TakePicture(); }); });
bool Guard(const char* what, const std::function<void()>& work) noexcept;

/// Sets what happens after a guard has logged an exception: the game brings the user back to a screen that works.
void SetGuardHandler(std::function<void(const std::exception_ptr&)> handler);

}  // namespace ulvar
