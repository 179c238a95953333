#pragma once

#include <string>
#include <vector>

#include "core/Names.h"

// What is said in the auction room. "{p}" is the price, "{w}" who bids.
namespace Veltrane::Meta::AuctionLines {

using Lines = std::vector<std::string>;

const Lines& Booths();
const Lines& Guests();

// The auctioneer
const Lines& Opens();
const Lines& Nudges();
const Lines& BidLines();
const Lines& JumpLines();
const Lines& MineLines();

// The crowd
const Lines& Asides();
const Lines& JumpAsides();
const Lines& Outbid();
const Lines& TeasePlayer();
const Lines& WinLines();
const Lines& LoseLines();

}  // namespace Veltrane::Meta::AuctionLines
