// Whoever sits between the player and the server can't pass for the server.
#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/x509.h>

#include <chrono>
#include <thread>

#include "engine/base/posted_jobs.h"
#include "engine/net/net.h"

namespace engine {
namespace {

// Made once and shared: the certificate carries this key and is signed with it, and the server
// must hold the same one.
EVP_PKEY* Key() {
  static EVP_PKEY* const key = EVP_EC_gen("P-256");
  return key;
}

// Says that it is this machine, and nobody vouches for it.
X509* OwnCertificate() {
  X509* const certificate = X509_new();
  ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
  // Valid from a minute ago for an hour, so the dates give no reason to refuse it.
  X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, Key());
  X509_NAME* const name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"),
                             -1, -1, 0);
  // Issuer and subject are the same, which makes it self-signed. The signature covers the fields,
  // so signing comes last.
  X509_set_issuer_name(certificate, name);
  X509_sign(certificate, Key(), EVP_sha256());
  return certificate;
}

TEST(Https, IsRefusedWithACertificateThatNobodyVouchesFor) {
  httplib::SSLServer server(OwnCertificate(), Key());
  server.Get("/login", [](const httplib::Request&, httplib::Response& response) {
    response.set_content("token", "text/plain");
  });
  const int port = server.bind_to_any_port("127.0.0.1");
  std::thread thread([&server] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));

  // A client that checks nothing gets the token, so the refusal below can't come from a dead
  // server.
  httplib::SSLClient careless("localhost", port);
  careless.enable_server_certificate_verification(false);
  const auto got = careless.Get("/login");
  EXPECT_TRUE(got && got->body == "token") << "the server works";

  WebRequest request;
  // The host equals the certificate's name, so a mismatch can't be the cause either.
  request.address = "https://localhost:" + std::to_string(port) + "/login";
  WebAnswer answer;
  Net::Send(request, [&answer](const WebAnswer& given) { answer = given; });
  Net::KeepPace(10);
  RunPostedJobs();
  EXPECT_TRUE(answer.body.empty());
  // An empty body alone would also fit a lost connection; the error has to name the certificate.
  EXPECT_NE(answer.error.find("certificate"), answer.error.npos) << answer.error;

  Net::SetBackend(nullptr);
  // stop lets listen_after_bind return; without it join would wait forever.
  server.stop();
  thread.join();
}

}  // namespace
}  // namespace engine
