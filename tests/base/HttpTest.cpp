#include "engine/io/Http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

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

static void Finish(HttpCall& call) {
    while (!call.Done()) HttpCall::StepAll(50);
}

TEST(Http, AsksAndHearsTheWholeAnswer) {
    std::string heard;
    SmallServer server([&](const std::string& request) {
        heard = request;
        return "HTTP/1.1 206 Partial\r\nContent-Length: 4\r\nX-DATA:  set 7 \r\nConnection: close\r\n\r\n" +
               std::string(request.starts_with("HEAD") ? "" : "body");
    });

    HttpCall get({.url = server.url + "f", .headers = {{"Range", "bytes=2-5"}}, .seconds = 5});
    EXPECT_FALSE(get.Done()) << "the call itself never waits";
    Finish(get);
    EXPECT_TRUE(get.Succeeded()) << get.Error();
    EXPECT_EQ(get.Status(), 206);
    EXPECT_EQ(get.Text(), "body");
    EXPECT_EQ(get.Length(), 4);
    EXPECT_EQ(get.Header("x-data"), "set 7");
    EXPECT_NE(heard.find("Range: bytes=2-5\r\n"), heard.npos);

    HttpCall head({.url = server.url, .method = "HEAD"});
    Finish(head);
    EXPECT_TRUE(head.Succeeded());
    EXPECT_EQ(head.Header("X-Data"), "set 7");

    HttpCall post({.url = server.url + "tx", .method = "POST", .body = "{\"a\":1}"});
    Finish(post);
    EXPECT_TRUE(heard.starts_with("POST /tx ") && heard.ends_with("{\"a\":1}")) << heard;

    bool statusKnown = false;
    HttpCall refused;
    refused = HttpCall({.url = server.url, .receive = [&](std::string_view piece) {
                            statusKnown = refused.Status() == 206;
                            return piece.empty();
                        }});
    Finish(refused);
    EXPECT_FALSE(refused.Succeeded());
    EXPECT_FALSE(refused.Error().empty());
    EXPECT_TRUE(statusKnown);
}

TEST(Http, FailuresAreToldApart) {
    SmallServer wrong(
        [](const std::string&) { return "HTTP/1.1 503 No\r\nContent-Length: 2\r\nRetry-After: 9\r\n\r\nno"; });
    HttpCall failed({.url = wrong.url});
    Finish(failed);
    EXPECT_FALSE(failed.Succeeded());
    EXPECT_EQ(failed.Status(), 503);
    EXPECT_EQ(failed.Text(), "no");
    EXPECT_EQ(failed.Error(), "") << "there was an answer";

    SmallServer silent([](const std::string&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(400));
        return std::string();
    });
    HttpCall late({.url = silent.url, .seconds = 0.1});
    Finish(late);
    EXPECT_EQ(late.Status(), 0);
    EXPECT_NE(late.Error(), "");

    HttpCall aborted({.url = silent.url});
    aborted.Abort();
    EXPECT_TRUE(aborted.Done() && !aborted.Succeeded());
}

TEST(Http, OnlyThisMachineIsAskedWithoutEncryption) {
    for (const char* url : {"http://example.com/", "http://127.0.0.1.example.com/", "http://localhost@example.com/",
                            "file:///etc/passwd", "ftp://127.0.0.1/", "nonsense"}) {
        HttpCall call({.url = url});
        EXPECT_TRUE(call.Done() && !call.Succeeded() && call.Status() == 0) << url;
    }
}

}  // namespace Veltrane::Engine
