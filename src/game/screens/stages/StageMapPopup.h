#pragma once

#include <map>
#include <memory>
#include <vector>

#include "data/WorldDefs.h"
#include "ui/Pin.h"
#include "ui/Popup.h"
#include "ui/UIFrameAnim.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The campaign as painted landscapes, chapter 1 lowest, each with a road of stages. The hero stands at the frontier,
// the first stage not yet cleared; the ground ahead of him lies under ink.
class StageMapPopup : public Popup {
public:
    struct MapRegion {
        int id = 0;
        std::vector<float> road;  // x and y in turn, in pixels of the painting from its upper left
    };
    struct MapLayout {
        int w = 1024, h = 1536;
        std::vector<MapRegion> regions;
    };

    static constexpr float PaintW = 1080, PaintH = 1620;       // a painting
    static constexpr float Wide = PaintW + 2 * UIKit::Beyond;  // of the land
    static constexpr float Step = 1680;                        // from the foot of one to the next
    static constexpr float FootPad = 430, HeadPad = 330;       // below the first and above the last
    static constexpr float InkAhead = 0.5f, InkLocked = 0.72f;
    static constexpr float HeroPx = 196;
    static constexpr float StopsFoot = 372, StopsHead = 196;  // room for the card and the header

    static inline int Style = 1;  // any other: the plain list
    static std::unique_ptr<Popup> Create(int chapter);
    static void ResetStatics();

    explicit StageMapPopup(int chapter) : _openChapter(chapter) {}

    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return true; }
    Vec2 Size() const override { return {PaintW, CanvasH()}; }
    bool Instant() const override { return true; }
    void Build(RectNode* window) override;
    void Tick(float dt) override;

    static float Bottom(int c) { return float(c - 1) * Step + FootPad; }
    static Sprite Painting(int chapter);

    // --- Roads (StageMapRoad.cpp). Points are on the map: x from its middle, y from its foot.

    using Line = std::vector<Vec2>;

    // A line measured by its length.
    struct Way {
        explicit Way(Line l);
        float Length() const { return reached.back(); }
        size_t Segment(float s) const;
        Vec2 At(float s) const;

        Line line;
        std::vector<float> reached;  // the length up to each point
    };

    static const MapLayout& Layout();
    static int RegionOf(int chapter);
    static const MapRegion* Road(int region);
    static bool Has(int region);
    static Vec2 ToContent(int c, float px, float py);
    static Line CatmullRom(const Line& p, int n);
    static Line Along(const Line& line, int count);
    static size_t Nearest(const Line& line, Vec2 q);

private:
    static int Shown(int chapter);

    // The map and what stands around it (StageMapPopup.cpp)
    void BuildScroll(RectNode* window);
    void BuildPainting(int c);
    void BuildSeam(int c);
    void BuildPlate(int c, float y);
    void BuildCap();
    void BuildHero();
    void BuildHeader(RectNode* window);
    void Mist(const char* name, float y, float h, const Color& top, const Color& bottom);
    void Cloud(const char* art, float x, float y, float w);
    void ShowChapter(int c);
    void ShowPaintings();
    void SyncStops();
    float FocusY(int id);
    void Enter();

    // The chosen stage (StageMapCard.cpp)
    void BuildCard(RectNode* window);
    void ShowCard(int id);
    void ShowChosen(const StageDef& st);
    void Fight();
    void Sweep();

    // Stops, and the hero's way from one to the next (StageMapStops.cpp)
    void EnsureStops(int c);
    void BuildStops(int c);
    RectNode* Stop(const StageDef& st, Vec2 at);
    Image* BossStop(RectNode* node, const StageDef& st, const BossDef& boss);
    Image* FrontierStop(RectNode* node, const StageDef& st);
    Image* PlainStop(RectNode* node, const StageDef& st);
    void Trail(int c, int a, int b);
    Line Between(int c, int a, int b) const;
    Vec2 StopOf(int id);
    float RevealAt(int id);
    void PlaceHero(int id);
    void SetReveal(int id);
    void Walk(int from, int to);
    void Arrive();
    void Tap(const StageDef& st);

    static inline int _seenFrontier = -1;  // when the map was last open

    int _openChapter, _shown = 0;  // the map holds chapters 1 to `_shown`
    int _frontier = 0, _frontierChapter = 0;
    int _titleChapter = -1;
    int _cardStage = 0;
    float _head = 0;  // how far a notch pushes the header down
    bool _walking = false;

    Ref<ScrollView> _scroll;
    Ref<RectNode> _content, _layer;  // paintings, and what stands on them
    Ref<RectNode> _hero, _selRing, _card, _chestDot;
    Ref<Image> _heroImg;
    Ref<UIFrameAnim> _heroAnim;
    std::string _heroClip;
    Ref<Label> _title, _sub, _chestCount;

    std::vector<std::pair<Ref<Image>, Ref<Image>>> _beside;  // a painting and its mirror image
    std::map<int, Ref<Image>> _paint;                        // by chapter, as the next two
    std::map<int, Line> _path, _stops;
    std::map<int, Ref<RectNode>> _node;  // by stage
};

}  // namespace Veltrane::UI
