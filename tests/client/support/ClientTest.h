#pragma once

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Workers.h"

#include <gtest/gtest.h>

namespace ulvar {

/// A client whose time stands still until the test turns it: `loop.RunFor(0.5)`. Work for other threads is done at
/// once, so that a test comes out the same every time.
class ClientTest : public testing::Test {
protected:
    explicit ClientTest(int threads = 0) : workers(threads) {}
    ~ClientTest() override { ParameterHolder::GUIMovementDuration = movement_; }

    FrameLoop loop;
    Workers workers;

private:
    /// Whoever chooses a speed in the options changes it for all that come later.
    const double movement_ = ParameterHolder::GUIMovementDuration;
};

}  // namespace ulvar
