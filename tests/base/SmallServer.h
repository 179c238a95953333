#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <functional>
#include <string>
#include <thread>

namespace Veltrane::Engine {

// Answers each request on a port of its own with what `answer` makes of its text.
class SmallServer {
public:
    explicit SmallServer(std::function<std::string(const std::string&)> answer)
        : _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        auto plain = reinterpret_cast<sockaddr*>(&address);
        socklen_t size = sizeof address;
        bind(_socket, plain, size);
        listen(_socket, 8);
        getsockname(_socket, plain, &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        _thread = std::thread([this, answer] { Serve(answer); });
    }
    ~SmallServer() {
        shutdown(_socket, SHUT_RDWR);
        close(_socket);
        _thread.join();
    }

    std::string url;

private:
    void Serve(const std::function<std::string(const std::string&)>& answer) const {
        for (int peer; (peer = accept(_socket, nullptr, nullptr)) >= 0; close(peer)) {
            std::string request(8192, 0);
            request.resize(size_t(std::max(ssize_t(0), recv(peer, request.data(), request.size(), 0))));
            std::string reply = answer(request);
            send(peer, reply.data(), reply.size(), MSG_NOSIGNAL);
        }
    }

    const int _socket;
    std::thread _thread;
};

}  // namespace Veltrane::Engine
