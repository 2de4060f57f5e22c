#pragma once

#include "client/core/Promise.h"

#include <QImage>
#include <map>

namespace ulvar {

/// Pictures below one path of the content server, by the names of their files. They come from memory, from a folder on
/// the disk, or from the server. Derived classes keep their files elsewhere.
class PictureCache : public QObject {
public:
    PictureCache(QString folder, QString path) : folder_(std::move(folder)), path_(std::move(path)) {}

    /// The picture of a file. Resolves at once when it is in memory; rejected when it can't be loaded.
    Promise<QImage> Get(const QString& file);
    bool IsLoaded(const QString& file) const { return loaded_.contains(file); }
    void Unload(const QString& file);
    void Unload(const QImage& picture);

    const QString& Folder() const { return folder_; }
    /// The address of the pictures on the server, without a slash at its end.
    QString Url() const;

    static bool WriteFile(const QString& path, const QByteArray& bytes);

protected:
    /// The path of a file on the disk. Empty for a name that must not be requested.
    virtual QString PathOf(const QString& file) const;
    virtual QString AddressOf(const QString& file) const;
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
