/*
 * Keeps headers in a plain list in the order in which their names were first set, and searches it
 * from the front. The constructor goes through Set() too, so a name is there once at most.
 */
#include "engine/net/http.h"

#include <algorithm>

#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {
namespace {

auto Named(std::string_view name) {
  return [name](const HttpHeaders::Header& header) { return EqualsInAnyCase(header.name, name); };
}

}  // namespace

HttpHeaders::HttpHeaders(std::initializer_list<Header> headers) {
  for (const Header& header : headers) Set(header.name, header.value);
}

// A known name keeps its place and its spelling: setting "accept" after "Accept" leaves one
// header, still written "Accept".
void HttpHeaders::Set(std::string name, std::string value) {
  const auto place = std::find_if(headers_.begin(), headers_.end(), Named(name));
  if (place == headers_.end()) {
    headers_.push_back({std::move(name), std::move(value)});
  } else {
    place->value = std::move(value);
  }
}

// The pointer leads into the list, so a later Set() may invalidate it.
const std::string* HttpHeaders::Find(std::string_view name) const {
  const auto place = std::find_if(headers_.begin(), headers_.end(), Named(name));
  return place == headers_.end() ? nullptr : &place->value;
}

HttpError::HttpError(HttpFailure failure, const std::string& problem, std::string method, std::string address,
                     HttpResponse response)
    : std::runtime_error(problem),
      failure(failure),
      method(std::move(method)),
      address(std::move(address)),
      response(std::move(response)) {}

}  // namespace OrvikGames::Tamsic
