// The HTTP client of the publisher's services: files by GET, records by POST. Each request is answered once,
// on the main thread, and outlives the scene in which it began.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace game::publisher {

// The usual numbers, but for success, which is 0.
enum class HttpResult {
  NetworkError = -1,  // no answer, or one of 400 and above
  OK = 0,
  Continue = 100,
  SwitchingProtocols = 101,
  Created = 201,
  Accepted = 202,
  NonAuthoritativeInformation = 203,
  NoContent = 204,
  ResetContent = 205,
  PartialContent = 206,
  MultipleChoices = 300,
  Ambiguous = 300,
  MovedPermanently = 301,
  Moved = 301,
  Found = 302,
  Redirect = 302,
  SeeOther = 303,
  RedirectMethod = 303,
  NotModified = 304,
  UseProxy = 305,
  Unused = 306,
  TemporaryRedirect = 307,
  RedirectKeepVerb = 307,
  BadRequest = 400,
  Unauthorized = 401,
  PaymentRequired = 402,
  Forbidden = 403,
  NotFound = 404,
  MethodNotAllowed = 405,
  NotAcceptable = 406,
  ProxyAuthenticationRequired = 407,
  RequestTimeout = 408,
  Conflict = 409,
  Gone = 410,
  LengthRequired = 411,
  PreconditionFailed = 412,
  RequestEntityTooLarge = 413,
  RequestUriTooLong = 414,
  UnsupportedMediaType = 415,
  RequestedRangeNotSatisfiable = 416,
  ExpectationFailed = 417,
  UpgradeRequired = 426,
  InternalServerError = 500,
  NotImplemented = 501,
  BadGateway = 502,
  ServiceUnavailable = 503,
  GatewayTimeout = 504,
  HttpVersionNotSupported = 505,
  Exception = 600,  // for callers
};
std::string NameOf(HttpResult result);  // the number of one without a name

struct WebClientHelper {
  // The text is the body, or the transport's words for a NetworkError.
  using Callback = std::function<void(HttpResult, const std::string& text)>;

  static void Get(const std::string& address, Callback callback);  // never from a cache
  static void Post(const std::string& address, std::string body, Callback callback);
};

}  // namespace game::publisher
