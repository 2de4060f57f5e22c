/*
 * Sends each request for a picture to one of two sources: names that begin with the prefix for
 * people go to the profile pictures, all others become file names in a PictureCache. The cache on
 * the disk is checked separately, by sending the platform the address and time of each file and
 * deleting those it names in its answer.
 */
#include "client/foundation/media/CloudAssetRepository.h"

#include "client/core/DeviceClock.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "rules/model/Json.h"

#include <QDirIterator>
#include <QStandardPaths>

namespace ulvar {

namespace {

const QString People = QStringLiteral("avatars/");

// The two forms of a picture are separate files: "products/ulvar/badge" becomes
// "products/ulvar/badge.jpg" or "products/ulvar/badge.png". Whoever asks for or unloads one must
// pass the same flag.
QString FileOf(const QString& name, bool compressed) { return name + (compressed ? ".jpg" : ".png"); }

}  // namespace

CloudAssetRepository::CloudAssetRepository(const QString& dataFolder)
    : files_(dataFolder + "/CloudAssets", QStringLiteral("assets")) {}

// Qt builds this path from the names of the organization and the application, so they must be set
// before the default folder is used.
QString CloudAssetRepository::DataFolder() { return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation); }

Promise<QImage> CloudAssetRepository::GetTexture2D(const QString& name, bool compressed) {
    // Only the part after the prefix is passed on: "avatars/42" asks for "42".
    if (name.startsWith(People)) return ports::ProfilePicsRepo::Instance().GetProfilePic(name.mid(People.size()));
    return files_.Get(FileOf(name, compressed));
}

bool CloudAssetRepository::IsTextureLoaded(const QString& name, bool compressed) const {
    if (name.startsWith(People)) return ports::ProfilePicsRepo::Instance().IsTextureLoaded(name);
    return files_.IsLoaded(FileOf(name, compressed));
}

void CloudAssetRepository::UnloadTexture2D(const QString& name, bool compressed) {
    const QString file = FileOf(name, compressed);
    files_.Unload(file);
    ports::ProfilePicsRepo::Instance().UnloadTexture2D(file);
}

void CloudAssetRepository::UnloadTexture2D(const QImage& picture) {
    // The picture doesn't tell which of the two holds it, so both are asked.
    files_.Unload(picture);
    ports::ProfilePicsRepo::Instance().UnloadTexture2D(picture);
}

void CloudAssetRepository::ValidateCache() {
    std::vector<FileAndTime> files;
    // Leads from an address back to its file. The answer comes after this method has returned, so
    // the callback keeps its own copy.
    std::map<std::string, QString> paths;
    for (QDirIterator entries(files_.Folder(), QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
        const QString path = entries.next();
        // The rest of the path keeps its leading slash, so "/products/ulvar/badge.png" is appended
        // to the server's URL.
        const std::string address = (files_.Url() + path.mid(files_.Folder().size())).toStdString();
        files.push_back({address, UtcTimeOf(entries.fileInfo().lastModified().toMSecsSinceEpoch())});
        paths[address] = path;
    }
    PictureCache::WriteFile(files_.Folder() + "/timeStamps.json", QByteArray::fromStdString(ToJson(files)));

    ports::Platform::Instance()
        .Call(GameCalls::GetChangedFiles, ListSignal(files))
        .Done(this,
              [paths](const ListSignal<Text>& changed) {
                  // An answer without a list deletes nothing, and neither does a failed call.
                  for (const Text& address : changed.Values.value_or(std::vector<Text>())) {
                      // Looking the address up, instead of turning it into a path, means that the
                      // answer can delete only files found above.
                      if (const auto path = paths.find(address.value_or("")); path != paths.end())
                          QFile::remove(path->second);
                  }
              })
        .Fail(this, [] { Db::LogError("Cannot ask which pictures have changed"); });
}

}  // namespace ulvar
