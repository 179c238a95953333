#pragma once

#include <functional>
#include <string>

#include "data/WorldDefs.h"
#include "ui/UIKit.h"

// What the hub, the list and the map all say of a stage, and do with it.
namespace Veltrane::UI::StageParts {

std::string Number(const StageDef& st);  // "3-7"
std::string Name(const StageDef& st);    // with its number
std::string ChapterTitle(int chapter);
std::string Advice(const StageDef& st);  // the power it asks for, coloured by the hero's
int Lotus(int stageId);
bool ChestWaits(int chapter);

const BossDef* BossOf(const StageDef& st);  // none in other modes
Sprite BossArt(const StageDef& st, const BossDef& boss);
Image* ThumbGlow(RectOf parent, int kind);  // red for a boss (2), orange for an elite enemy (1)

bool CheckUnlocked(const StageDef& st);  // tells the player when it is not
void Choose(const StageDef& st);
void Sweep(const StageDef& st, std::function<void()> swept = nullptr);

}  // namespace Veltrane::UI::StageParts
