#pragma once

class QQuickItem;

namespace ulvar {

/// Whether one item is drawn over the other. A child lies over its parent, a later sibling over an earlier one; nothing
/// lies over itself.
bool IsInFrontOf(const QQuickItem* front, const QQuickItem* back);

}  // namespace ulvar
