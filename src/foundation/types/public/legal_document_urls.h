#pragma once

#include <string>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Where the legal documents are published: the section "/legal" of the configuration.
struct LegalDocumentUrls {
  std::string privacy_policy, terms_of_services;

  static void Describe(Fields<LegalDocumentUrls>& fields) {
    fields("privacyPolicy", &LegalDocumentUrls::privacy_policy);
    fields("termsOfServices", &LegalDocumentUrls::terms_of_services);
  }
};

}  // namespace OrvikGames::Tamsic
