#pragma once

#include <QVariantMap>

namespace ulvar {

/// Hands what `AnalyticsManager` tells on to a service that keeps it. This one keeps nothing; derive from it for one
/// that does.
class AnalyticsClient {
public:
    virtual ~AnalyticsClient() = default;
    virtual void Init(const QString& key) {}
    virtual void LogEvent(const QString& metricName, const QVariantMap& event) {}
};

}  // namespace ulvar
