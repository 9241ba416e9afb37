// A real server on the loopback; handlers run on its own threads.
#pragma once

#include <httplib.h>

#include <thread>

class HttpServer : public httplib::Server {
public:
    // Connections that stay open hold up the server's end, so they are few.
    explicit HttpServer(size_t requestsPerConnection = 1)
        : m_port((set_keep_alive_max_count(requestsPerConnection), bind_to_any_port("127.0.0.1"))),
          m_thread([this] { listen_after_bind(); }) {
        while (!is_running()) std::this_thread::yield();
    }
    ~HttpServer() {
        stop();
        m_thread.join();
    }
    std::string Url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(m_port) + path; }

private:
    const int m_port;
    std::thread m_thread;
};
