/*
 * Fits the HTTP library to a server on this machine: connections get threads of their own, the
 * port gets a longer queue, and post bodies are read here. A body is gathered up to a limit and a
 * form in it unpacked into the request's parameters before the handler runs. Shutting down waits
 * until the counted threads are done.
 */
#include "server/http.h"

#include <sys/socket.h>

#include <charconv>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "core/text/split.h"

namespace server {
namespace {

class GuestThreads : public httplib::TaskQueue {
 public:
  // Whether the task was accepted; void in older versions of the library.
  using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

  // The count rises before the thread starts, so that shutdown can't overlook a task that is just
  // beginning.
  Taken enqueue(std::function<void()> serve) override {
    {
      std::lock_guard lock(guests_->mutex);
      ++guests_->count;
    }
    // The thread shares ownership of the counters: it may still be notifying when shutdown has
    // returned and the queue is gone.
    std::thread([guests = guests_, serve = std::move(serve)] {
      serve();
      std::lock_guard lock(guests->mutex);
      --guests->count;
      guests->left.notify_all();
    }).detach();
    return Taken(true);
  }

  void shutdown() override {
    std::unique_lock lock(guests_->mutex);
    guests_->left.wait(lock, [this] { return guests_->count == 0; });
  }

 private:
  struct Guests {
    std::mutex mutex;
    std::condition_variable left;
    int count = 0;
  };
  std::shared_ptr<Guests> guests_ = std::make_shared<Guests>();
};

// Turns "%41+b" into "A b"; "%zz", or a "%4" at the very end, stays as it is.
std::string Decoded(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    int code = 0;
    const char* digits = text.data() + i + 1;
    if (text[i] == '%' && i + 2 < text.size() &&
        std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      plain += char(code);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

void ReadForm(httplib::Request& request) {
  for (std::string_view pair : game::SplitFilled(request.body, '&')) {
    // Without an equals sign the whole pair is the name, and the value is empty.
    size_t equals = std::min(pair.find('='), pair.size());
    std::string_view value = equals < pair.size() ? pair.substr(equals + 1) : "";
    request.params.emplace(Decoded(pair.substr(0, equals)), Decoded(value));
  }
}

}  // namespace

httplib::TaskQueue* MakeGuestThreads() {
  return new GuestThreads;
}

int Bind(httplib::Server& http, int port) {
  constexpr const char* kHere = "127.0.0.1";
  constexpr int kMayWait = 256;
  auto opened = std::make_shared<socket_t>();
  // This takes the place of the library's own socket options, so they are set by hand; the handle
  // is kept for the call of listen below.
  http.set_socket_options([opened](socket_t socket) {
    httplib::default_socket_options(socket);
    *opened = socket;
  });
  if (port == 0)
    port = http.bind_to_any_port(kHere);
  else if (!http.bind_to_port(kHere, port))
    return -1;
  // The socket is listening already; calling again only lengthens its queue.
  if (port > 0) listen(*opened, kMayWait);
  return port;
}

void AnswerPosts(httplib::Server& http, const std::string& path, HttpHandler handler) {
  constexpr size_t kLongest = 1 << 20;
  http.Post(path, [handler](const httplib::Request& asked, httplib::Response& response,
                            const httplib::ContentReader& read) {
    httplib::Request request = asked;
    bool fits = true;
    // Returning false ends the reading. A body of exactly 1048576 bytes still fits; a longer one
    // never reaches the handler.
    read([&](const char* data, size_t count) {
      fits = request.body.size() + count <= kLongest;
      if (fits) request.body.append(data, count);
      return fits;
    });
    if (!fits) {
      response.status = 413;
      return;
    }
    if (request.get_header_value("Content-Type").starts_with("application/x-www-form-urlencoded"))
      ReadForm(request);
    handler(request, response);
  });
}

}  // namespace server
