#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

namespace ulvar {

/// The pictures of the content server, as PNG: any name below /profilepics/ and /assets/ has one of its own.
std::optional<QByteArray> DrawPicture(const QString& path);

}  // namespace ulvar
