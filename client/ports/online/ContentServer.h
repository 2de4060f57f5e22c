#pragma once

#include "client/ports/Port.h"

#include <QString>

namespace ulvar::ports {

/// The server from which pictures and other files of the platform are downloaded.
class ContentServer : public Port<ContentServer> {
public:
    /// The server's address. Ends in a slash.
    virtual QString BaseUrl() const { return {}; }
};

}  // namespace ulvar::ports
