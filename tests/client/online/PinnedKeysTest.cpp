/*
 * Checks that a client with pinned keys sends its request only to a server that holds one of them,
 * even when the certificate is otherwise accepted. Identity makes a certificate and its key,
 * SafeServer serves with them on this machine and records what arrives, and the fixture makes Qt
 * accept the certificate so that the pins alone decide.
 */
#include "client/online/web/WebClient.h"
#include "tests/client/support/ClientTest.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <QSslSocket>
#include <QTest>

namespace ulvar {
namespace {

/// What a server on this machine needs to be trusted, made anew for each test.
struct Identity {
    Identity() {
        EVP_PKEY* const pair = EVP_EC_gen("P-256");
        X509* const made = X509_new();
        X509_set_version(made, X509_VERSION_3);
        X509_gmtime_adj(X509_getm_notBefore(made), -3600);
        X509_gmtime_adj(X509_getm_notAfter(made), 3600);
        X509_set_pubkey(made, pair);
        X509_NAME* const name = X509_get_subject_name(made);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1,
                                   -1, 0);
        // Issuer and subject are the same, so the certificate is self-signed and can be added as
        // its own authority below.
        X509_set_issuer_name(made, name);
        X509_EXTENSION* const host = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
        X509_add_ext(made, host, -1);
        // The signature covers what was set before, so a change to the certificate belongs above
        // this line.
        X509_sign(made, pair, EVP_sha256());
        certificate = QSslCertificate(Written([&](BIO* out) { PEM_write_bio_X509(out, made); }));
        key = QSslKey(
            Written([&](BIO* out) { PEM_write_bio_PrivateKey(out, pair, nullptr, nullptr, 0, nullptr, nullptr); }),
            QSsl::Ec);
        // The certificate holds its own copy of the extension and its own reference to the key
        // pair, so both are released here. The name belongs to the certificate and is not freed.
        X509_EXTENSION_free(host);
        X509_free(made);
        EVP_PKEY_free(pair);
    }
    static QByteArray Written(const std::function<void(BIO*)>& write) {
        BIO* const out = BIO_new(BIO_s_mem());
        write(out);
        char* text = nullptr;
        const auto size = BIO_get_mem_data(out, &text);
        // Copies the text, which lies in the BIO's own memory and goes with it in the next line.
        const QByteArray written(text, size);
        BIO_free(out);
        return written;
    }

    QSslCertificate certificate;
    QSslKey key;
};

/// Answers every request, and keeps what it was sent.
class SafeServer : public QSslServer {
public:
    explicit SafeServer(const Identity& identity) {
        QSslConfiguration configuration = QSslConfiguration::defaultConfiguration();
        configuration.setLocalCertificate(identity.certificate);
        configuration.setPrivateKey(identity.key);
        setSslConfiguration(configuration);
        // No port is given, so the system picks a free one, and StatusWith asks the server for it.
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::pendingConnectionAvailable, this, [this] {
            QTcpSocket* const socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [=, this] {
                received += socket->readAll();
                socket->write("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
            });
        });
    }
    QByteArray received;
};

class PinnedKeysTest : public ClientTest {
protected:
    PinnedKeysTest() {
        // The default configuration holds for the whole process, so the destructor puts the usual
        // one back.
        QSslConfiguration trusting = usual;
        trusting.addCaCertificate(identity.certificate);
        QSslConfiguration::setDefaultConfiguration(trusting);
    }
    ~PinnedKeysTest() override { QSslConfiguration::setDefaultConfiguration(usual); }

    int StatusWith(const QStringList& keys) {
        const Promise<WebReply> end = web.Send({.Url = "https://localhost:" + QString::number(server.serverPort()),
                                                .Verb = "POST",
                                                .Body = "s3cret",
                                                .PinnedKeys = keys});
        EXPECT_TRUE(QTest::qWaitFor([&] { return end.IsFulfilled(); }));
        // Stays -1 if no reply comes; the test expects 0 for a refused server.
        int status = -1;
        end.Always([&](const WebReply& reply) { status = reply.Status; });
        return status;
    }

    const QSslConfiguration usual = QSslConfiguration::defaultConfiguration();
    Identity identity;
    SafeServer server{identity};
    WebClient web;
};

TEST_F(PinnedKeysTest, OtherServersGetNothing) {
    const QString key = identity.certificate.publicKey().toDer().toBase64();
    const QString another = Identity().certificate.publicKey().toDer().toBase64();
    // An open line from an earlier request changes nothing.
    EXPECT_EQ(StatusWith({}), 200);
    // The first request has delivered the same body, so the record must be empty before the
    // refused attempts can be judged.
    server.received.clear();
    for (int attempt = 0; attempt < 2; attempt++) EXPECT_EQ(StatusWith({another}), 0);
    EXPECT_EQ(server.received, "");
    // One matching key in the list is enough.
    EXPECT_EQ(StatusWith({another, key}), 200);
    EXPECT_TRUE(server.received.contains("s3cret"));
}

}  // namespace
}  // namespace ulvar
