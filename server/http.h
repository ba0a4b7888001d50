// What the HTTP library leaves to us: slow clients, and forms of any sensible length.
#pragma once

#include <functional>

#include <httplib.h>

namespace server {

// A thread for each connection, so that slow clients keep nobody waiting.
httplib::TaskQueue* MakeGuestThreads();

// Listens on this machine's port, on a free one when it is 0. Returns the port; none is below 1. A map's
// sixty tiles may be asked for at once; the library queues five connections, and the others try again a
// second later.
int Bind(httplib::Server& http, int port);

using HttpHandler = std::function<void(const httplib::Request&, httplib::Response&)>;

// Answers posts to `path`. The library itself refuses forms above 8 KB; here all requests have one limit,
// which the longest voice message keeps to. The handler finds the form in `params` and the whole text in
// `body`.
void AnswerPosts(httplib::Server& http, const std::string& path, HttpHandler handler);

}  // namespace server
