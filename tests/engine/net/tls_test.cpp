/*
 * Checks that the HTTP client turns away a TLS server whose certificate is signed by nobody but
 * itself. A small server on the loopback address makes its own key and certificate, is already
 * listening when its constructor returns, and greets one connection on a thread. The test sends a
 * request there and runs frames until the error arrives as text.
 */
#include <csignal>
#include <memory>
#include <string>
#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <openssl/bio.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>

#include "engine/net/http_client.h"
#include "support/frames.h"

namespace OrvikGames::Tamsic {
namespace {

template <auto destroy>
struct Destroy {
  template <class T>
  void operator()(T* object) const {
    destroy(object);
  }
};
template <class T, auto destroy>
using Owned = std::unique_ptr<T, Destroy<destroy>>;

// Greets one client over TLS, with a certificate that nobody but itself vouches for.
class SelfSignedServer {
 public:
  SelfSignedServer() {
    std::signal(SIGPIPE, SIG_IGN);  // the client may hang up while it is greeted
    const Owned<EVP_PKEY, EVP_PKEY_free> key(EVP_EC_gen("P-256"));
    const Owned<X509, X509_free> certificate(X509_new());
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    // The context takes its own references to the certificate and the key, so the local owners may
    // free theirs when the constructor ends.
    SSL_CTX_use_certificate(context_.get(), certificate.get());
    SSL_CTX_use_PrivateKey(context_.get(), key.get());

    BIO_set_accept_bios(listener_.get(), BIO_new_ssl(context_.get(), 0));
    BIO_do_accept(listener_.get());  // the first call only starts to listen
    // Port 0 leaves the choice to the system, so the real number can be read only once the
    // listener is bound.
    address_ += BIO_get_accept_port(listener_.get());
    thread_ = std::thread([this] {
      BIO_do_accept(listener_.get());
      const Owned<BIO, BIO_free_all> connection(BIO_pop(listener_.get()));
      BIO_do_handshake(connection.get());
    });
  }
  // The thread blocks until a client has connected, so this join would not return if nobody ever
  // did.
  ~SelfSignedServer() { thread_.join(); }

  const std::string& Address() const { return address_; }

 private:
  const Owned<SSL_CTX, SSL_CTX_free> context_{SSL_CTX_new(TLS_server_method())};
  const Owned<BIO, BIO_free_all> listener_{BIO_new_accept("127.0.0.1:0")};
  std::string address_ = "https://127.0.0.1:";
  std::thread thread_;
};

TEST(Tls, RefusesAServerThatNobodyVouchesFor) {
  MainLoop loop;
  const SelfSignedServer server;
  HttpClient client;
  std::string problem;
  const Subscription subscription =
      client.Send({.address = server.Address()})
          .Subscribe([&] { problem = "none"; }, [&](const std::exception_ptr& error) { problem = ToText(error); });
  ASSERT_TRUE(RunFramesUntil(loop, [&] { return !problem.empty(); }));
  EXPECT_THAT(problem, testing::HasSubstr("signed certificate"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
