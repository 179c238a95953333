#include "Catalogue.h"

#include "Backdrop.h"
#include "Diorama.h"
#include "Effects.h"
#include "Logo.h"
#include "Map.h"
#include "Skin.h"
#include "Stills.h"

namespace Veltrane::Scenery {

namespace {

using Maker = std::function<Image()>;

std::string twoDigits(size_t n) { return std::to_string(n + 100).substr(1); }

struct OmenName {
    Omen omen;
    const char* ending;
};
constexpr OmenName kOmens[] = {{Omen::None, ""}, {Omen::BloodMoon, "_nm"}};

// The middle of a backdrop, as it is seen through the window of the home scroll.
Image scrollWindow(const Region& r) {
    Image whole = flatten(paintBackdrop(r));
    return cutOut(whole, 20, 460, 1040, 728, 1000, 700);
}
constexpr const char* kScrollLayout =
    "{\"frameW\": 1440, \"frameH\": 1160, \"windowX\": 120, \"windowY\": 140, \"windowW\": 1200, \"windowH\": 840, "
    "\"sealX\": 1230, \"sealY\": 985, \"sealSize\": 190, \"feet\": 0.07}\n";

class Book {
  public:
    Paint::Works all;
    std::string source;

    void picture(const std::string& name, Maker paint) {
        all.push_back({"Art/" + name, source, [=](Paint::Output& out) { out.Picture(finished(paint())); }});
    }
    void text(const std::string& name, const std::string& words) {
        all.push_back({name, words, [=](Paint::Output& out) { out.Text(words); }});
    }
};

void addRegions(Book& book) {
    for (size_t i = 0; i < regions().size(); i++)
        for (const OmenName& o : kOmens) {
            std::string number = twoDigits(i + 1) + o.ending;
            auto place = [i, omen = o.omen] { return cursed(regions()[i], omen); };
            book.picture("Backgrounds/bg_region_" + number, [=] { return flatten(paintBackdrop(place())); });
            book.picture("Backgrounds/map_" + number, [=] { return paintMap(place()); });
            book.picture("Dioramas/diorama_" + number, [=] { return paintDiorama(place()); });
            book.picture("Scrolls/scroll_" + number, [=] { return scrollWindow(place()); });
        }
}

// Icons do not depend on how mountains are painted.
bool shapesIcons(std::string_view file) {
    for (const char* part : {"Icons", "Relief", "Vector", "Canvas", "Noise", "Text"})
        if (file.starts_with(std::string("scenery/") + part)) return true;
    return false;
}

}  // namespace

Paint::Works catalogue(const IconBook& icons, const std::vector<Scene>& scenes, const Paint::ProgramState& program) {
    Book book;
    std::string drawn = program(shapesIcons);
    for (const IconDesign& d : icons.icons)
        book.all.push_back({"Art/" + d.folder + "/" + d.name, drawn + recipe(icons, d), [&icons, &d](Paint::Output& out) {
                                out.Picture(finished(paintIcon(icons, d)), {.margin = d.slice});
                            }});
    book.source = program([](std::string_view file) { return file.starts_with("scenery/"); });
    for (const SkinPainter& s : skinPainters())
        book.all.push_back({"Art/UIKit/" + s.name, book.source, [s](Paint::Output& out) {
                                Sprite sprite = s.paint();
                                out.Picture(finished(sprite.picture), {.margin = sprite.slice});
                            }});
    for (const Still& s : stills())
        book.picture(std::string(s.name).find('/') == std::string::npos ? std::string("VFX/") + s.name : s.name,
                     [&s] { return s.paint(s.w, s.h); });
    book.picture("VFX/rune_circle", [] { return runeCircle(512); });
    book.picture("UIKit/fx_brush", [] { return brushStroke(1180, 420); });
    book.picture("UI/logo", paintLogo);
    for (const Scene& s : scenes)
        if (!s.helper())
            book.all.push_back({"Art/" + s.name, book.source + recipe(scenes, s, icons), [&](Paint::Output& out) {
                                    out.Picture(finished(paintScene(scenes, s, icons)));
                                }});
    addRegions(book);
    book.text("Art/Scrolls/scroll_layout", kScrollLayout);
    book.text("Data/map_layout", mapLayoutJson());
    return std::move(book.all);
}

}  // namespace Veltrane::Scenery
