#include "Catalogue.h"

#include "Backdrop.h"
#include "Battlefield.h"
#include "Diorama.h"
#include "Effects.h"
#include "Logo.h"
#include "Map.h"
#include "Skin.h"
#include "Stills.h"

namespace Veltrane::Scenery {

namespace {

using Maker = std::function<Image()>;

std::string TwoDigits(size_t n) {
    return std::to_string(n + 100).substr(1);
}

struct OmenName {
    Omen omen;
    const char* ending;
};
constexpr OmenName Omens[] = {{Omen::None, ""}, {Omen::BloodMoon, "_nm"}};

// A region from its sky to the ground that the hero walks on, as it is seen through the window of the home scroll.
Image ScrollWindow(const Region& r) {
    Image whole = PaintBackdrop(r, 1200, 1300);
    if (r.ground.soil == Soil::Water) PaintTerrace(whole, Cursed(RegionNamed("bamboo"), r.omen), 600, 830, 700, 95, 60);
    return CutOut(whole, 0, 20, 1200, 840, 1000, 700);
}
constexpr const char* ScrollLayout =
    "{\"frameW\": 1440, \"frameH\": 1160, \"windowX\": 120, \"windowY\": 140, \"windowW\": 1200, \"windowH\": 840, "
    "\"sealX\": 1230, \"sealY\": 985, \"sealSize\": 190, \"feet\": 0.07}\n";

class Book {
public:
    Paint::Works all;
    std::string source;

    void Picture(const std::string& name, int w, int h, Maker paint) { Add(name, source, w, h, 0, paint); }
    void Add(const std::string& name, const std::string& from, int w, int h, int margin, Maker paint) {
        all.push_back(Paint::Single(
            "Art/" + name, from, {.margin = margin},
            [=] {
                return Paint::Size{w, h};
            },
            [=] { return Finished(paint()); }));
    }
    void Text(const std::string& name, const std::string& words) {
        all.push_back({name, words, [=](Paint::Output& out) { out.Text(words); }});
    }
};

void AddRegions(Book& book) {
    for (size_t i = 0; i < Regions().size(); i++)
        for (const OmenName& o : Omens) {
            std::string number = TwoDigits(i + 1) + o.ending;
            auto place = [i, omen = o.omen] { return Cursed(Regions()[i], omen); };
            book.Picture("Backgrounds/bg_region_" + number, Battlefield::Width, Battlefield::Height,
                         [=] { return PaintBattlefield(place()); });
            book.Picture("Backgrounds/map_" + number, 1080, 1620, [=] { return PaintMap(place()); });
            book.Picture("Dioramas/diorama_" + number, 1000, 1000, [=] { return PaintDiorama(place()); });
            book.Picture("Scrolls/scroll_" + number, 1000, 700, [=] { return ScrollWindow(place()); });
        }
}

// Icons do not depend on how mountains are painted.
bool ShapesIcons(std::string_view file) {
    for (const char* part : {"Icons", "Relief", "Vector", "Canvas", "Noise", "Text"})
        if (file.starts_with(std::string("scenery/") + part)) return true;
    return false;
}

// Nor do mountains depend on buttons.
bool ShapesSkin(std::string_view file) {
    return file.starts_with("scenery/Skin");
}

}  // namespace

Paint::Works Catalogue(const IconBook& icons, const std::vector<Scene>& scenes, const Paint::ProgramState& program) {
    Book book;
    std::string drawn = program(ShapesIcons);
    for (const IconDesign& d : icons.icons)
        book.Add(d.folder + "/" + d.name, drawn + Recipe(icons, d), d.w, d.h, d.slice,
                 [&] { return PaintIcon(icons, d); });
    for (const SkinPiece& piece : SkinPieces())
        book.Add("UIKit/" + piece.name, drawn + program(ShapesSkin), piece.w, piece.h, piece.slice, piece.paint);
    book.source = program([](std::string_view file) { return file.starts_with("scenery/") && !ShapesSkin(file); });
    for (const Still& s : Stills())
        book.Picture(std::string(s.name).find('/') == std::string::npos ? std::string("VFX/") + s.name : s.name, s.w,
                     s.h, [&s] { return s.paint(s.w, s.h); });
    book.Picture("VFX/rune_circle", 512, 512, [] { return RuneCircle(512); });
    book.Picture("UIKit/fx_brush", 1180, 420, [] { return BrushStroke(1180, 420); });
    book.Picture("UI/logo", 920, 600, PaintLogo);
    std::string cast = program([](std::string_view file) { return file.starts_with("figures/"); });
    for (const Scene& s : scenes) {
        if (s.Helper()) continue;
        std::string source = book.source + Recipe(scenes, s, icons);
        if (source.find("\nfigure ") != std::string::npos) source += cast;
        book.Add(s.name, source, s.w, s.h, 0, [&] { return PaintScene(scenes, s, icons); });
    }
    AddRegions(book);
    book.Text("Art/Scrolls/scroll_layout", ScrollLayout);
    book.Text("Data/map_layout", MapLayoutJson());
    return std::move(book.all);
}

}  // namespace Veltrane::Scenery
