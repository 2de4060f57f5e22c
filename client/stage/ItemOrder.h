#pragma once

class QQuickItem;

namespace ulvar {

/// Whether `front` is drawn over `back`. A child lies over its parent, and a later sibling over an earlier one. False
/// when both are the same item.
bool IsInFrontOf(const QQuickItem* front, const QQuickItem* back);

}  // namespace ulvar
