/*
 * Checks that a secure connection opens only when the server's certificate is known and names the
 * host that was asked for. Two servers, each on its own thread, present self-made certificates
 * with the same name, and the test lists just one of them in the file that SSL_CERT_FILE names,
 * before the first connection. Each server counts the clients that send something after the
 * handshake, so the outcome is checked from both ends.
 */
#include "engine/Runtime.h"
#include "engine/net/LocalHub.h"
#include "engine/net/WebRequest.h"
#include "engine/net/WebSocket.h"
#include "engine/platform/TemporaryRoot.h"

#include <gtest/gtest.h>

#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>

namespace Engine {

// A server with a certificate of its own making, valid for "localhost". Over the secured line it accepts
// WebSockets.
class SelfSignedServer {
public:
    SelfSignedServer()
    {
        X509* certificate = X509_new();
        EVP_PKEY* key = EVP_EC_gen("P-256");
        // Reaches 1000 seconds to either side of now, so the certificate is already valid when a
        // client looks at it.
        X509_gmtime_adj(X509_getm_notBefore(certificate), -1000);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 1000);
        X509_set_version(certificate, X509_VERSION_3);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(
            name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("localhost"), -1, -1, 0);
        // Issuer and subject are the same and the key signs its own certificate, so no other
        // authority can vouch for it.
        X509_set_issuer_name(certificate, name);
        X509_set_pubkey(certificate, key);
        X509_sign(certificate, key, EVP_sha256());
        SSL_CTX_use_certificate(_context.get(), certificate);
        SSL_CTX_use_PrivateKey(_context.get(), key);

        BIO* text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, certificate);
        char* start = nullptr;
        // The pointer leads into the memory of the BIO, so the text has to be copied before
        // BIO_free.
        long size = BIO_get_mem_data(text, &start);
        certificateText.assign(start, size);
        BIO_free(text);
        X509_free(certificate);
        EVP_PKEY_free(key);
        // Starts only now because Run hands out sessions of the context that was filled above.
        _thread = std::thread([this] { Run(); });
    }
    ~SelfSignedServer()
    {
        _socket.ShutDown();
        _thread.join();
    }

    uint16_t Port() const { return _socket.Port(); }

    std::string certificateText;
    std::atomic<int> trustingClients = 0; // who went on talking after they had seen the certificate

private:
    void Run()
    {
        while (true) {
            LocalSocket client = _socket.Accept();
            if (!client.IsOpen())
                return;
            std::unique_ptr<SSL, decltype(&SSL_free)> line(SSL_new(_context.get()), &SSL_free);
            SSL_set_fd(line.get(), client.Handle());
            char request[4096];
            // A client that rejects the certificate makes the handshake or the first read fail and
            // is not counted.
            int size = SSL_accept(line.get()) == 1 ? SSL_read(line.get(), request, sizeof(request)) : 0;
            if (size <= 0)
                continue;
            // Counted before the answer leaves, so a client whose socket has opened is sure to be
            // in the number.
            ++trustingClients;
            std::string text(request, size);
            // 19 is the length of the searched text, so the key starts right behind it and ends
            // before the carriage return.
            size_t key = text.find("Sec-WebSocket-Key: ") + 19;
            std::string answer = LocalHub::AnswerTo(text.substr(key, text.find('\r', key) - key));
            SSL_write(line.get(), answer.data(), int(answer.size()));
        }
    }

    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> _context{
        SSL_CTX_new(TLS_server_method()), &SSL_CTX_free};
    LocalSocket _socket = LocalSocket::Bind(SOCK_STREAM);
    std::thread _thread;
};

TEST(CertificateTest, OnlyKnownOnesForTheRightHostAreAccepted)
{
    ExpectError("certificate verify failed");
    TemporaryRoot root;
    Runtime runtime({.root = root.path});
    SelfSignedServer known, stranger;
    Files::Write(root.path + "/certificate", known.certificateText);
    setenv(
        "SSL_CERT_FILE", (root.path + "/certificate").c_str(), true); // read at the first secure connection

    auto opens = [&](const std::string& host, const SelfSignedServer& server) {
        WebSocket socket(*Url::Parse(fmt::format("wss://{}:{}/", host, server.Port())), {});
        Task<void> opening = socket.Open();
        while (!opening.IsDone())
            runtime.Step();
        return opening.GetOutcome() == Outcome::Done;
    };
    EXPECT_TRUE(opens("localhost", known));
    EXPECT_FALSE(opens("127.0.0.1", known));
    // Same host name as the known one but another key and certificate, so only the missing entry
    // in the file can make the difference.
    EXPECT_FALSE(opens("localhost", stranger));

    WebRequest request("GET", fmt::format("https://localhost:{}/", stranger.Port()));
    request.Start();
    while (request.Result() == WebResult::InProgress)
        runtime.Step();
    EXPECT_EQ(request.Result(), WebResult::ConnectionError);

    EXPECT_EQ(known.trustingClients, 1);
    EXPECT_EQ(stranger.trustingClients, 0);
}

}
