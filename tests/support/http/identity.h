#pragma once

#include <httplib.h>

#include "core/util/bytes.h"
#include "support/temp_folder.h"

namespace tarvex::test {

/// A certificate that signs itself.
struct Identity {
    explicit Identity(const char* host) {
        X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
        X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
        X509_NAME* name = X509_get_subject_name(certificate);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, AsBytes(host).data(), -1, -1, 0);
        X509_set_issuer_name(certificate, name);
        X509_set_pubkey(certificate, key);
        X509_sign(certificate, key, EVP_sha256());
    }
    ~Identity() { X509_free(certificate), EVP_PKEY_free(key); }

    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
};

/// One of the two roots of this process: the one for "localhost" or, if `elsewhere`, that for another host. The client
/// reads its roots once.
inline const Identity& Trusted(bool elsewhere = false) {
    static const TempFolder folder;
    static const Identity identities[] = {Identity("localhost"), Identity("elsewhere")};
    BIO* file = BIO_new_file(folder.Path("roots.pem").c_str(), "w");
    for (const Identity& each : identities) PEM_write_bio_X509(file, each.certificate);
    BIO_free(file);
    setenv("SSL_CERT_FILE", folder.Path("roots.pem").c_str(), true);
    return identities[elsewhere];
}

}  // namespace tarvex::test
