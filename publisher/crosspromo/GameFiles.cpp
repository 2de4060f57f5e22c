#include "publisher/crosspromo/GameFiles.h"

#include "client/core/Options.h"
#include "client/stage/Workers.h"
#include "publisher/core/PublisherLog.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QStandardPaths>

namespace ulvar {

namespace {

/// Whether the file is at most a day old. A file from the future counts as old: the device's clock was wrong.
bool IsOfToday(const QString& path) {
    constexpr qint64 Day = 24 * 3600;
    const QFileInfo file(path);
    const qint64 age = file.lastModified().secsTo(QDateTime::currentDateTime());
    return file.exists() && age >= 0 && age <= Day;
}

}  // namespace

QString GameFiles::Folder() {
    return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) + "/VorleskDigital/CrossPromo/Cache";
}

/// The file's name is a hash of the whole address: different addresses may have the same ending, and none can lead out
/// of the folder.
QString GameFiles::Pictures::PathOf(const QString& address) const {
    const QString scheme = QUrl(address).scheme();
    if (scheme != "https" && scheme != "http") return {};
    return Folder() + '/' + QCryptographicHash::hash(address.toUtf8(), QCryptographicHash::Sha256).toHex();
}

QString GameFiles::Pictures::AddressOf(const QString& address) const {
    QUrl url(address);
    if (!IsSafeForSecrets(url)) url.setScheme("https");
    return url.toString(QUrl::FullyEncoded);
}

bool GameFiles::Pictures::IsFresh(const QString& path) const { return IsOfToday(path); }

Promise<QImage> GameFiles::GetPicture(const QString& address) {
    const Promise<QImage> picture = pictures_.Get(address);
    // The picture isn't kept in memory here, because the item that shows it keeps it.
    picture.Done(&pictures_, [=, this] { pictures_.Unload(address); });
    return picture;
}

void GameFiles::Save(const std::vector<rest::ShowcaseProduct>& products) {
    std::vector<std::pair<QString, std::string>> files;
    for (const rest::ShowcaseProduct& product : products)
        files.emplace_back(QString("/Product/%1/product_%1.json").arg(product.id), ToJson(product));
    Write(std::move(files));
}

void GameFiles::SaveBanner(const rest::ShowcaseProduct& product) { Write({{"/banner.json", ToJson(product)}}); }

void GameFiles::Write(std::vector<std::pair<QString, std::string>> files) {
    Workers::Instance().Run(
        &pictures_,
        [folder = folder_, files = std::move(files)](std::stop_token) {
            bool isWritten = true;
            for (const auto& [file, text] : files) {
                const QString path = folder + file;
                isWritten &= IsOfToday(path) || PictureCache::WriteFile(path, QByteArray::fromStdString(text));
            }
            return isWritten;
        },
        [](bool isWritten) {
            if (!isWritten) PublisherLog::Write(Severity::Debug, "GameFiles", "The list of games cannot be kept");
        });
}

}  // namespace ulvar
