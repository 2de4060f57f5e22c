#pragma once

#include <exception>
#include <functional>

namespace ulvar {

/// Keeps exceptions in. Qt ends the program when one passes through its event loop or through QML, so whatever Qt
/// calls runs its work in here, unless it comes through a frame step, a delayed call or a Manager's own slot, which
/// are guarded already. Returns whether the work came to its end.
///
///     connect(reply, &QNetworkReply::finished, this, [this] { Guard("download", [this] { TakePicture(); }); });
bool Guard(const char* what, const std::function<void()>& work) noexcept;

/// What happens after a guard has logged an exception: the game brings the user back to a screen that works.
void SetGuardHandler(std::function<void(const std::exception_ptr&)> handler);

}  // namespace ulvar
