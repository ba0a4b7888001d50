// What the HTTP library leaves to us: guests that take their time, and forms of any sensible length.
#pragma once

#include <functional>

#include <httplib.h>

namespace server {

// A thread for each guest, so that slow ones keep nobody waiting.
httplib::TaskQueue* MakeGuestThreads();

using HttpHandler = std::function<void(const httplib::Request&, httplib::Response&)>;

// Answers posts to `path`. The library itself refuses forms above 8 KB; here all requests have one limit,
// which the longest voice message keeps to. The handler finds the form in `params` and the whole text in
// `body`.
void AnswerPosts(httplib::Server& http, const std::string& path, HttpHandler handler);

}  // namespace server
