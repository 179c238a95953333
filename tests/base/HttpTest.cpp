#include "engine/io/Http.h"

#include <gtest/gtest.h>

#include "base/SmallServer.h"

namespace Veltrane::Engine {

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
