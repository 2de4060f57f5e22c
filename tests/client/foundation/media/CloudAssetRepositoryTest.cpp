/*
 * Runs a cache of downloaded pictures against a real HTTP server on the loopback interface. A name
 * goes through the repository to the server, the picture lands in a temporary folder and comes
 * back through a promise, for which the fixture waits while it runs frames. The tests read the
 * outcome from three places: the colour of one pixel, the paths that the server was asked for, and
 * the files left in the folder. Building the repository anew over the same folder plays a restart
 * of the client. The last tests look at the same pictures through the elements that show them.
 */
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/online/web/WebClient.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/ContentServer.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

#include <QBuffer>
#include <QDirIterator>
#include <QFile>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTest>

namespace ulvar {
namespace {

// One plain colour fills the picture, so a single pixel is enough to tell which picture came back.
QByteArray Picture(const QColor& color, const char* format) {
    QImage image(4, 4, QImage::Format_RGB32);
    image.fill(color);
    QBuffer buffer;
    buffer.open(QBuffer::WriteOnly);
    image.save(&buffer, format);
    return buffer.data();
}

/// Answers with these files.
class FakeContentServer : public QTcpServer, public ports::ContentServer {
public:
    FakeContentServer() {
        // Without a port given, the system picks a free one, so BaseUrl has to ask for it after
        // this call.
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket* socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] {
                // The second word of the request is the path: "GET /assets/cut.png HTTP/1.1" gives
                // "/assets/cut.png".
                const QString path = QString(socket->readAll()).section(' ', 1, 1);
                asked += path;
                // A path that no test has registered gets a 404 with an empty body.
                const auto [status, body] = files.value(path, {"404 Not Found", {}});
                socket->write("HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " +
                              QByteArray::number(body.size()) + "\r\n\r\n" + body);
                // Qt sends what is still waiting to be written before it closes, so the body
                // arrives whole. Each connection carries one answer, as the header says.
                socket->disconnectFromHost();
            });
        });
    }
    QString BaseUrl() const override { return QString("http://127.0.0.1:%1/").arg(serverPort()); }

    // From the path, with its leading slash, to the status and the body. It is read at each
    // request, so a test may change an answer midway.
    QMap<QString, std::pair<QByteArray, QByteArray>> files;
    // Paths in the order of arrival, also those that got a 404. Its size shows whether a picture
    // came from the server or from the cache.
    QStringList asked;
};

class CloudAssetRepositoryTest : public ClientTest {
protected:
    /// The colour of the picture, or "none".
    std::string Get(const QString& name, bool compressed = false) {
        const Promise<QImage> picture = pictures->GetTexture2D(name, compressed);
        // Server and client share this thread, so waiting must process Qt's events as well as run
        // frames. IsFulfilled is also true for a rejected promise, or pictures that can't be had
        // would fail here; IsResolved stands for success alone.
        EXPECT_TRUE(QTest::qWaitFor([&] {
            loop.RunFrame();
            return picture.IsFulfilled();
        }));
        std::string color = "none";
        // The callback runs only if there is a picture; after a rejection "none" stays.
        picture.Done([&](const QImage& image) { color = image.pixelColor(1, 1).name().toStdString(); });
        return color;
    }

    /// Everything that lies in the folder and below.
    QStringList Files() {
        QStringList files;
        for (QDirIterator entries(folder.path(), QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
            // Cuts off the folder and the slash behind it, which leaves a path such as
            // "CloudAssets/cut.png".
            files += entries.next().mid(folder.path().size() + 1);
        }
        files.sort();
        return files;
    }

    // Members are destroyed in reverse order, so the repository goes first and the folder is
    // removed last.
    QTemporaryDir folder;
    FakeContentServer server;
    WebClient web;
    // Optional so that a test can replace it by one that has nothing in memory but finds the same
    // folder.
    std::optional<CloudAssetRepository> pictures{folder.path()};
};

// Follows one picture through its three sources: the server, the memory and the disk. The capital
// in "Ulvar" is gone in the server's path and in the file's name, and the compressed form is a JPG
// beside the PNG.
TEST_F(CloudAssetRepositoryTest, PicturesAreDownloadedOnce) {
    server.files["/assets/products/ulvar/badge.png"] = {"200 OK", Picture("#ff0000", "PNG")};
    server.files["/assets/products/ulvar/badge.jpg"] = {"200 OK", Picture("#ffffff", "JPG")};
    EXPECT_EQ(Get("products/Ulvar/badge"), "#ff0000");
    EXPECT_EQ(Get("products/Ulvar/badge", true), "#ffffff");
    // It is resolved without any frame having run, so it comes from memory.
    EXPECT_TRUE(pictures->GetTexture2D("products/Ulvar/badge", false).IsResolved());

    pictures.emplace(folder.path());
    EXPECT_FALSE(pictures->IsTextureLoaded("products/ulvar/badge", false));
    EXPECT_EQ(Get("products/ulvar/badge"), "#ff0000") << "from the disk";
    EXPECT_TRUE(pictures->IsTextureLoaded("products/ulvar/badge", false));
    // One request for the PNG and one for the JPG: neither the repeated call nor the new
    // repository asked again.
    EXPECT_EQ(server.asked.size(), 2);
    EXPECT_EQ(Files(), (QStringList{"CloudAssets/products/ulvar/badge.jpg", "CloudAssets/products/ulvar/badge.png"}));

    pictures->UnloadTexture2D("products/ulvar/badge", false);
    EXPECT_FALSE(pictures->IsTextureLoaded("products/ulvar/badge", false));
}

// Four answers that hold no usable picture: a web page with status 200, half a PNG, a 304 without
// a body and a 404. None may leave a file, or later starts would read it instead of asking the
// server.
TEST_F(CloudAssetRepositoryTest, WhatIsNoPictureIsNotKept) {
    const QByteArray whole = Picture("#00ff00", "PNG");
    server.files["/assets/login.png"] = {"200 OK", "<html>Welcome to our hotel</html>"};
    // The first half still begins like a proper PNG, so looking at the beginning of the data isn't
    // enough to refuse it.
    server.files["/assets/cut.png"] = {"200 OK", whole.left(whole.size() / 2)};
    server.files["/assets/unchanged.png"] = {"304 Not Modified", {}};
    for (const char* name : {"login", "cut", "unchanged", "missing"}) EXPECT_EQ(Get(name), "none") << name;
    EXPECT_EQ(Files(), QStringList());

    // A failure must not be remembered: the same repository asks for the same name again.
    server.files["/assets/cut.png"] = {"200 OK", whole};
    EXPECT_EQ(Get("cut"), "#00ff00");
    QFile file(folder.filePath("CloudAssets/cut.png"));
    // Opening for writing alone empties the file. The repository is then replaced, since the old
    // one has the picture in memory and wouldn't look at the disk.
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.close();
    pictures.emplace(folder.path());
    EXPECT_EQ(Get("cut"), "#00ff00") << "a damaged file is downloaded anew";
}

TEST_F(CloudAssetRepositoryTest, NoNameLeadsOutOfTheCache) {
    for (const char* name : {"../a", "a/../../b", "/a", "..\\a", "C:a", "a//b"}) EXPECT_EQ(Get(name), "none") << name;
    // The server knows no files here, so "none" alone would prove little. That it was never asked
    // shows that the names were refused beforehand.
    EXPECT_TRUE(server.asked.empty());
}

TEST_F(CloudAssetRepositoryTest, TheServerNamesWhatIsOutOfDate) {
    struct Hub : PlatformStandIn {
        Hub() {
            // The answer is built when the call comes, so the test can fill the list after it has
            // made the hub.
            On(GameCalls::GetChangedFiles, [this](const ListSignal<FileAndTime>& files) {
                sent = *files.Values;
                return Resolved(ListSignal(changed));
            });
        }
        std::vector<FileAndTime> sent;
        std::vector<Text> changed;
    } hub;
    // It lies beside the CloudAssets folder, just where "/../secrets.json" leads from within it.
    QFile secret(folder.filePath("secrets.json"));
    ASSERT_TRUE(secret.open(QFile::WriteOnly));
    for (const char* name : {"old", "new"}) {
        server.files[QString("/assets/badges/%1.png").arg(name)] = {"200 OK", Picture("#0000ff", "PNG")};
        Get(QString("badges/") + name);
    }

    const std::string assets = server.BaseUrl().toStdString() + "assets";
    // One file that is cached, one address that climbs out of the cache, and one that was never
    // downloaded. Only the first may cost a file.
    hub.changed = {assets + "/badges/old.png", assets + "/../secrets.json", assets + "/badges/gone.png"};
    pictures->ValidateCache();
    // Both downloaded pictures are reported, the changed and the unchanged one.
    EXPECT_EQ(hub.sent.size(), 2u);
    EXPECT_EQ(Files(), (QStringList{"CloudAssets/badges/new.png", "CloudAssets/timeStamps.json", "secrets.json"}));
    QFile index(folder.filePath("CloudAssets/timeStamps.json"));
    ASSERT_TRUE(index.open(QFile::ReadOnly));
    EXPECT_TRUE(index.readAll().startsWith("[{\"Item1\":\"http://127.0.0.1:"));
}

TEST_F(CloudAssetRepositoryTest, PeopleHavePicturesOfTheirOwn) {
    struct People : ports::ProfilePicsRepo {
        // The id is itself a colour, so the picture shows which id arrived: "avatars/#123456" has
        // to reach this as "#123456".
        Promise<QImage> GetProfilePic(const QString& id) override {
            QImage image(2, 2, QImage::Format_RGB32);
            image.fill(QColor(id));
            return Resolved(image);
        }
    } people;
    EXPECT_EQ(Get("avatars/#123456"), "#123456");
}

class CloudImageTest : public ScreenTest {};

TEST_F(CloudImageTest, ShowsThePictureWhenItArrives) {
    // Nobody is handed this object; that it exists is enough for it to be found. Its promise stays
    // open until the test resolves it.
    struct People : ports::ProfilePicsRepo {
        Promise<QImage> GetProfilePic(const QString&) override { return picture; }
        Deferred<QImage> picture;
    } people;
    CloudAssetRepository pictures("/nowhere");
    Show("Ulvar.Foundation", "CloudImage", {{"path", "avatars/me"}, {"width", 40}, {"height", 40}});
    const auto red = [&] { return SavePicture("cloud-image").pixelColor(20, 20).red(); };
    EXPECT_LT(red(), 90);
    // Its palette has no colour between black and white.
    QImage image(100, 100, QImage::Format_Mono);
    // A chessboard of single pixels. Scaled from 100 down to 40, it gives a grey near 128 only if
    // neighbours are blended; picking single pixels would give 0 or 255.
    for (int x = 0; x < 100; x++)
        for (int y = 0; y < 100; y++) image.setPixel(x, y, (x + y) % 2);
    people.picture.Resolve(image);
    EXPECT_NEAR(red(), 128, 30);
}

TEST_F(CloudImageTest, AScenarioWithoutAPictureHasItsPlanetsAlsoAfterAnother) {
    struct People : ports::ProfilePicsRepo {
        Promise<QImage> GetProfilePic(const QString& id) override {
            return id == "there" ? Resolved(QImage(2, 2, QImage::Format_RGB32)) : Rejected(QImage());
        }
    } people;
    CloudAssetRepository pictures("/nowhere");
    QQuickItem& scenario = Show("Ulvar.Elements", "ScenarioPicture",
                                {{"planets", QVariantList{0, 1, 2}}, {"width", 400}, {"height", 200}});
    // The order matters: the picture comes first, so the three planets have to return after it had
    // taken their place.
    for (const auto& [painted, planets] : {std::pair("avatars/there", 0), {"avatars/missing", 3}}) {
        scenario.setProperty("painted", painted);
        loop.RunFor(0.2);
        EXPECT_EQ(std::ranges::count_if(scenario.childItems(),
                                        [](const QQuickItem* item) {
                                            // The class name of a QML type carries a suffix made
                                            // at run time, so only its beginning can be compared.
                                            return QString(item->metaObject()->className()).startsWith("Planet");
                                        }),
                  planets)
            << painted;
    }
}

}  // namespace
}  // namespace ulvar
