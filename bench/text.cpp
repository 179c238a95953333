#include <benchmark/benchmark.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb.h>

#include <functional>

#include "engine/text/DistanceField.h"
#include "engine/text/Typesetter.h"

using namespace Veltrane::Engine;

namespace {

const Font& Body() {
    static const Font font = [] {
        Font f(FontFace::Load("/usr/share/fonts/truetype/noto/NotoSerif-Bold.ttf"));
        f.AddFallback(FontFace::Load("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, 72));
        f.AddFallback(FontFace::Load("/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf"));
        return f;
    }();
    return font;
}

TextFormat Format(float size, float width = 0) {
    TextFormat format;
    format.font = &Body();
    format.size = size;
    format.width = width;
    return format;
}

// Forty letters, and another text for each number.
std::string Line(int number) {
    static const char* words[] = {"kiếm", "khí", "tung", "hoành", "vạn",  "dặm", "mây",   "bay",
                                  "đột",  "phá", "cảnh", "giới",  "tông", "môn", "luyện", "đan"};
    std::string line;
    for (int i = 0, n = number; i < 8; i++, n /= 3) line += std::string(words[size_t(n * 7 + i * 5) % 16]) + ' ';
    return line + std::to_string(number);
}

void SetNew(benchmark::State& state, const TextFormat& format, const std::function<std::string(int)>& text) {
    Typesetter typesetter;
    std::vector<std::string> texts;
    for (int i = 0; i < 100000; i++) texts.push_back(text(i));
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(typesetter.Set(format, texts[i++ % texts.size()]));
}

void NewLine(benchmark::State& state) {
    SetNew(state, Format(30), Line);
}
BENCHMARK(NewLine)->Unit(benchmark::kMicrosecond);

void NewFittedParagraph(benchmark::State& state) {
    TextFormat format = Format(36, 420);
    format.leastSize = 18;
    format.height = 90;
    SetNew(state, format, [](int i) { return Line(i) + Line(i + 1) + Line(i + 2); });
}
BENCHMARK(NewFittedParagraph)->Unit(benchmark::kMicrosecond);

void NewChineseLine(benchmark::State& state) {
    SetNew(state, Format(30, 400),
           [](int i) { return "剑气纵横三万里，一剑光寒十九洲。突破境界" + std::to_string(i); });
}
BENCHMARK(NewChineseLine)->Unit(benchmark::kMicrosecond);

void NewThaiLine(benchmark::State& state) {
    SetNew(state, Format(30, 400), [](int i) { return "กระบี่เหินฟ้าทะลวงขอบเขตบ่มเพาะผู้ฝึกตน" + std::to_string(i); });
}
BENCHMARK(NewThaiLine)->Unit(benchmark::kMicrosecond);

void CachedMeasure(benchmark::State& state) {
    Typesetter typesetter;
    std::vector<std::string> lines;
    for (int i = 0; i < 500; i++) lines.push_back(Line(i));
    size_t i = 0;
    for (auto _ : state) benchmark::DoNotOptimize(typesetter.Measure(Format(30), lines[i++ % lines.size()]));
}
BENCHMARK(CachedMeasure)->Unit(benchmark::kNanosecond);

void DistanceFieldOf(benchmark::State& state, size_t face, const char32_t* text) {
    const FontFace& font = *(*Body().Faces())[face];
    unsigned bytes = 0;
    const char* file = hb_blob_get_data(font.File().get(), &bytes);
    FT_Library library;
    FT_Face opened;
    FT_Init_FreeType(&library);
    FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(file), long(bytes), font.index, &opened);
    size_t count = std::char_traits<char32_t>::length(text), i = 0;
    for (auto _ : state) {
        unsigned glyph = FT_Get_Char_Index(opened, text[i++ % count]);
        benchmark::DoNotOptimize(MakeDistanceField(opened, glyph, font.fieldSize));
    }
    FT_Done_FreeType(library);
}
BENCHMARK_CAPTURE(DistanceFieldOf, Latin, 0, U"Kiếmkhítunghoànhvạndặm")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DistanceFieldOf, Chinese, 1, U"剑气纵横三万里一剑光寒")->Unit(benchmark::kMicrosecond);

}  // namespace
