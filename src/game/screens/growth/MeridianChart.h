#pragma once

#include <array>
#include <string>

#include "net/TxReply.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The page of the meridians: ten channels of points over the picture of a body, opened one after another for gold.
class MeridianChart : public Referable {
public:
    static constexpr int PerChannel = 20, Channels = 10;

    void Build(RectNode* page);
    void Refresh();
    void Tick(float dt);
    Button* OpenButton() const { return _open.Get(); }

    // Of a channel, as fractions of the picture from its upper left corner.
    static const std::array<Vec2, PerChannel>& Points(int channel);

private:
    static constexpr float ViewTop = 0.045f, ViewBottom = 0.87f;  // the part of the picture that is in view
    static constexpr Color CGold = Color::Rgb(0xFFD447), CCyan = Color::Rgb(0x78F0FF), CThread{0.62f, 0.86f, 1, 0.22f},
                           CUnder{0.03f, 0.05f, 0.13f, 0.72f};
    static constexpr const char* Roman[Channels] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};

    // --- What the points bring, by their number from 0
    struct Bonus {
        std::string name;
        float value;
    };
    static Bonus NodeStat(int node);
    static std::string Totals(int opened);
    static std::string SpecialText(int number);  // from 1
    static int Affordable(int cap);
    static std::string ChannelName(int c);

    int ProgressCh() const;
    int ViewCh() const { return _viewCh >= 0 ? _viewCh : ProgressCh(); }
    float Scale() const;
    Vec2 Local(Vec2 point) const;  // from the middle of the picture's upper edge
    Vec2 Place(int node) const;

    // --- The page: MeridianChart.cpp
    void BuildView(RectNode* page);
    void BuildMedals(RectNode* page);
    void BuildCard(RectNode* page);
    void BuildButtons(RectNode* page);
    void Layout();
    void ShowTexts(int opened);
    void ShowButtons(int opened);
    void Medal(int c, int opened);
    void View(int channel);

    // --- What is drawn on the body: MeridianChartNet.cpp
    void BuildNetwork();
    void DrawThin(int c, int opened);
    void DrawBold(int c, int opened);
    void Segment(bool soft, Vec2 a, Vec2 b, float width, const Color& color);
    void Pearl(Vec2 p, bool open, bool next, bool special);
    static Sprite PearlSprite(bool open, bool next, bool special);
    Image* Mark(RectOf parent, std::string name, const Sprite& sprite, const Color& color, Vec2 at, float size);

    // --- Opening points: MeridianChartNet.cpp
    void Open(int count);
    void Answered(int from, const TxReply& reply);
    void Opening(int from, int n);
    void Spark(int node);
    void Arrive(int node);
    void Burst(Vec2 at, bool big);
    void Float(Vec2 at, const std::string& text, bool big);

    Ref<RectNode> _view, _art, _net, _fx;
    Ref<Label> _title, _sub, _next, _special, _totals;
    Ref<Button> _open, _open10;
    Ref<RectNode> _openCost;
    std::array<Ref<Image>, Channels> _medals;
    Ref<Image> _nextRing;
    int _viewCh = -1;                   // the channel looked at; below 0: the one in progress
    int _builtFor = -1, _builtCh = -1;  // what the drawn network shows
    Vec2 _laidOut{-1, -1};
    float _t = 0;
    bool _busy = false;  // from the command to the end of its show
};

}  // namespace Veltrane::UI
