#pragma once

#include "client/ports/Port.h"

#include <QString>

namespace ulvar::ports {

/// Where pictures and other files of the platform lie.
class ContentServer : public Port<ContentServer> {
public:
    /// Ends in a slash.
    virtual QString BaseUrl() const { return {}; }
};

}  // namespace ulvar::ports
