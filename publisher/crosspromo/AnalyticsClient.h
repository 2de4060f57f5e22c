#pragma once

#include <QVariantMap>

namespace ulvar {

/// The base for a service that records the events of `AnalyticsManager`. This class itself records nothing.
class AnalyticsClient {
public:
    virtual ~AnalyticsClient() = default;
    virtual void Init(const QString& key) {}
    virtual void LogEvent(const QString& metricName, const QVariantMap& event) {}
};

}  // namespace ulvar
