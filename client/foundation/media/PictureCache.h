#pragma once

#include "client/core/Promise.h"

#include <QImage>
#include <map>

namespace ulvar {

/// The pictures below one path of the content server, by file: from memory, else from a folder on disk, else downloaded
/// into it. Derived caches have their files elsewhere.
class PictureCache : public QObject {
public:
    PictureCache(QString folder, QString path) : folder_(std::move(folder)), path_(std::move(path)) {}

    /// Resolves at once when the picture is in memory; rejected when it cannot be had.
    Promise<QImage> Get(const QString& file);
    bool IsLoaded(const QString& file) const { return loaded_.contains(file); }
    void Unload(const QString& file);
    void Unload(const QImage& picture);

    const QString& Folder() const { return folder_; }
    /// Where the pictures lie on the server, without a slash at the end.
    QString Url() const;

    static bool WriteFile(const QString& path, const QByteArray& bytes);

protected:
    /// Where it lies on the disk; empty for what must not be asked for.
    virtual QString PathOf(const QString& file) const;
    virtual QString AddressOf(const QString& file) const;
    /// Whether what lies on the disk may still be shown.
    virtual bool IsFresh(const QString& path) const;

private:
    void Read(const QString& file, const Deferred<QImage>& picture);
    void Download(const QString& file, const Deferred<QImage>& picture);
    void Keep(const QString& file, const QImage& image, const Deferred<QImage>& picture);

    QString folder_;
    QString path_;
    std::map<QString, QImage> loaded_;
};

}  // namespace ulvar
