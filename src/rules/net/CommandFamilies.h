#pragma once

#include "net/TxCommands.h"

namespace Veltrane::Net::TxCommands {

CommandTable BattleCommands();
CommandTable FriendCommands();
CommandTable GearCommands();
CommandTable GrowthCommands();
CommandTable MailCommands();
CommandTable MarketCommands();
CommandTable ProfileCommands();
CommandTable QuestCommands();
CommandTable RoundCommands();
CommandTable SectCommands();
CommandTable ShopCommands();
CommandTable StageCommands();
CommandTable SuDoCommands();
CommandTable WorldCommands();

inline constexpr CommandTable (*Families[])() = {
    BattleCommands, StageCommands,   GearCommands,   GrowthCommands, QuestCommands, ShopCommands, RoundCommands,
    MailCommands,   ProfileCommands, FriendCommands, MarketCommands, SectCommands,  SuDoCommands, WorldCommands,
};

}  // namespace Veltrane::Net::TxCommands
