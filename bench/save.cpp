#include <benchmark/benchmark.h>

#include "core/Loc.h"
#include "save/SaveJson.h"
#include "save/SaveManager.h"

using namespace Veltrane;

namespace {

// A player of many months: full bag, mailbox and chat.
PlayerSave LongGame() {
    PlayerSave save;
    for (int i = 0; i < 900; ++i)
        save.items.push_back(std::make_shared<GearItem>(GearItem{i, "s_tuyetanh_pendant", 4, 60, 3}));
    for (int i = 0; i < 300; ++i) {
        auto line = std::make_shared<ChatMsg>();
        line->channel = "world";
        line->fromId = "P0123456789";
        line->fromName = "Thanh Phong Kiếm Khách";
        line->text = "Đạo hữu nào cùng vào Bí Cảnh đêm nay không? Thiếu một người trấn trận.";
        line->time = 1800000000 + i;
        save.chat.push_back(line);
    }
    for (int i = 0; i < 60; ++i)
        save.wallet.push_back(std::make_shared<WalletEntry>(WalletEntry{"gold" + std::to_string(i), 1234567890}));
    for (int i = 0; i < 100; ++i) {
        auto mail = std::make_shared<MailItem>();
        mail->title = "Tỷ Võ Nội Môn · Hạng 3";
        mail->body = "Tỷ Võ tuần qua khép lại. Đạo hữu đứng hạng 3/40 với 1.240 điểm (12 trận thắng).";
        mail->rewards = {std::make_shared<CurrencyEntry>(CurrencyEntry{"gem", 80})};
        save.mail.push_back(mail);
    }
    return save;
}

void SerialiseAndSeal(benchmark::State& state) {
    Loc::UseForTests("vi");
    PlayerSave save = LongGame();
    size_t size = 0;
    for (auto _ : state) benchmark::DoNotOptimize(size = SaveManager::Seal(SaveToJson(save)).size());
    state.counters["kB"] = double(size) / 1000;
}

void ReadAndCheck(benchmark::State& state) {
    std::string json, sealed = SaveManager::Seal(SaveToJson(LongGame()));
    for (auto _ : state) {
        SaveManager::Unseal(sealed, json);
        benchmark::DoNotOptimize(SaveFromJson(json));
    }
}

}  // namespace

BENCHMARK(SerialiseAndSeal)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadAndCheck)->Unit(benchmark::kMillisecond);
