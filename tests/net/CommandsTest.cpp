#include "net/Cases.h"

namespace Veltrane {
namespace {

TEST_F(Commands, DoWhatTheyShould) {
    for (const auto* steps : lives)
        for (const Step& step : *steps) Play(step);
    for (std::string_view name : TxCommands::Names()) EXPECT_TRUE(tried.contains(name)) << name;

    TxCommands::HostChecked = true;
    for (const Step& step : giftCodes) Play(step);
    TxCommands::HostChecked = false;
}

}  // namespace
}  // namespace Veltrane
