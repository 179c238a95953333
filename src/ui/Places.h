#pragma once

#include <functional>
#include <string>

#include "core/Names.h"

// Where bars, cards and shortcuts lead the player. Whoever brings a screen into the game fills its line at start.
namespace Veltrane::UI::Places {

// Tabs
inline std::function<void()> Shop = [] {}, Equipment = [] {}, Home = [] {}, Artifacts = [] {}, Cultivation = [] {};
inline std::function<void()> ReadyOffer = [] {};              // in the shop, once it is shown
inline std::function<int()> GearUpgrades = [] { return 0; };  // pieces that would improve on what is worn
inline std::function<void()> Alchemy = [] {};                 // the pill room, in the cultivation tab
// Screens that can be left again
inline std::function<void()> Dungeons = [] {}, MiniGames = [] {}, Arena = [] {}, Veins = [] {}, Sect = [] {},
                             DongPhu = [] {}, Friends = [] {}, Mentors = [] {}, Auction = [] {}, Pets = [] {},
                             Codex = [] {};
inline std::function<void(const std::string& channel)> Chat = [](auto&) {};
inline std::function<bool()> UnreadChat = [] { return false; };  // from one person to another
// Popups
inline std::function<void()> PauseMenu = [] {};  // of the running battle
inline std::function<void()> Profile = [] {}, Energy = [] {}, Idle = [] {}, Quests = [] {}, Dismantle = [] {},
                             Mail = [] {}, Privilege = [] {}, CheckIn = [] {}, Journey = [] {}, Pass = [] {},
                             Ranks = [] {}, Gender = [] {}, Outfits = [] {};
inline std::function<void()> Ceremony = [] {};  // between master and disciple, when one is due
inline std::function<void(int chapter)> Stages = [](int) {}, StarChests = [](int) {};
// Fetches the art that `ready` asks for, then goes on.
inline std::function<void(std::function<bool()> ready, std::function<void()> then)> FetchPacks = [](auto, auto) {};

}  // namespace Veltrane::UI::Places
