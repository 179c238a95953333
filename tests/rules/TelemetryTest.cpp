#include "core/Telemetry.h"

#include <cmath>

#include "core/TimeUtil.h"
#include "save/SaveFixture.h"

namespace Veltrane::Core {

struct EventLog : Save::SaveFolder {
    EventLog() { TimeUtil::FrozenUnix = 1741545000; }
    ~EventLog() override {
        Telemetry::Stop();
        TimeUtil::FrozenUnix = 0;
    }
    static std::string Written() { return Files::Read(Telemetry::FilePath()).value_or(""); }
};

TEST_F(EventLog, WritesLinesInBatches) {
    Telemetry::Log("too early");
    Telemetry::Init();
    for (int i = 2; i < 40; ++i) Telemetry::Log("filler");
    EXPECT_EQ(Written(), "");
    Telemetry::Log("stage_end", {{"id", 12},
                                 {"won", true},
                                 {"gold", 9007199254740993},
                                 {"time", 1.23456f},
                                 {"bad", NAN},
                                 {"note", "a\"b\n\r"},
                                 {"none", nullptr}});
    auto lines = Telemetry::ReadAll();
    ASSERT_EQ(lines.size(), 40u);
    EXPECT_EQ(lines.back(),
              "{\"t\":1741545000,\"s\":\"" + Telemetry::SessionId() +
                  "\",\"p\":\"\",\"e\":\"stage_end\",\"d\":{\"id\":12,\"won\":true,\"gold\":9007199254740993,"
                  "\"time\":1.235,\"bad\":0,\"note\":\"a\\\"b\\n\",\"none\":null}}");
}

TEST_F(EventLog, NotesErrorsButNotItsOwn) {
    Telemetry::Init();
    Log::Error("[Telemetry] own");
    Log::Warning("a warning");
    Log::Error("first");
    Log::Error("too soon after");
    auto lines = Telemetry::ReadAll();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_NE(lines[1].find("\"type\":\"Error\",\"msg\":\"first\""), std::string::npos);
}

TEST_F(EventLog, DropsTheOlderHalf) {
    std::string text;
    for (int i = 0; i < 1001; ++i) (text += std::to_string(i) + std::string(5000, 'x')) += '\n';
    Files::Write(Telemetry::FilePath(), text);
    Telemetry::Init();
    auto lines = Telemetry::ReadAll();
    ASSERT_EQ(lines.size(), 502u);
    EXPECT_EQ(lines[0].substr(0, 4), "500x");
}

}  // namespace Veltrane::Core
