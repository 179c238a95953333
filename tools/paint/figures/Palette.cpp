#include "Palette.h"

#include <array>

namespace Veltrane::Figures {

namespace {

// Premultiplied colour: what is nearly transparent hardly counts.
struct Tone {
    std::array<float, 4> v{};
    float n = 0;
};

uint32_t KeyOf(const uint8_t* p) {
    uint32_t a = p[3], r = p[0] * a / 255, g = p[1] * a / 255, b = p[2] * a / 255;
    return (r >> 3) << 15 | (g >> 3) << 10 | (b >> 3) << 5 | a >> 3;
}

float Gap(const std::array<float, 4>& a, const std::array<float, 4>& b) {
    float s = 0;
    for (int k = 0; k < 4; k++) s += (a[k] - b[k]) * (a[k] - b[k]);
    return s;
}

struct Group {
    int from, to, axis = 0;
    float spread = 0;  // squared error along that axis, summed over all pixels
};

Group GroupOf(const std::vector<Tone>& t, int from, int to) {
    Group g{from, to};
    for (int k = 0; k < 4; k++) {
        double n = 0, s = 0, q = 0;
        for (int i = from; i < to; i++) {
            n += t[i].n;
            s += t[i].n * t[i].v[k];
            q += (double)t[i].n * t[i].v[k] * t[i].v[k];
        }
        float e = (float)(q - s * s / std::max(n, 1.0));
        if (e > g.spread) {
            g.spread = e;
            g.axis = k;
        }
    }
    return g;
}

// Splits the group with the largest error at its mean until there are enough.
std::vector<std::array<float, 4>> Chosen(std::vector<Tone>& t, size_t count) {
    std::vector<Group> groups{GroupOf(t, 0, (int)t.size())};
    while (groups.size() < count) {
        auto worst =
            std::max_element(groups.begin(), groups.end(), [](auto& a, auto& b) { return a.spread < b.spread; });
        if (worst->spread <= 0) break;
        Group g = *worst;
        double n = 0, s = 0;
        for (int i = g.from; i < g.to; i++) {
            n += t[i].n;
            s += t[i].n * t[i].v[g.axis];
        }
        float mean = (float)(s / n);
        int cut = (int)(std::stable_partition(t.begin() + g.from, t.begin() + g.to,
                                              [&](const Tone& x) { return x.v[g.axis] < mean; }) -
                        t.begin());
        if (cut == g.from || cut == g.to) {
            worst->spread = 0;
            continue;
        }
        *worst = GroupOf(t, g.from, cut), groups.push_back(GroupOf(t, cut, g.to));
    }
    std::vector<std::array<float, 4>> out;
    for (const Group& g : groups) {
        Tone m;
        for (int i = g.from; i < g.to; i++) {
            m.n += t[i].n;
            for (int k = 0; k < 4; k++) m.v[k] += t[i].n * t[i].v[k];
        }
        for (float& v : m.v) v /= m.n;
        out.push_back(m.v);
    }
    return out;
}

uint8_t Nearest(const std::vector<std::array<float, 4>>& colours, const std::array<float, 4>& v) {
    size_t best = 0;
    float least = 1e12f;
    for (size_t i = 0; i < colours.size(); i++)
        if (float d = Gap(colours[i], v); d < least) {
            least = d;
            best = i;
        }
    return (uint8_t)best;
}

// From premultiplied colour, in steps of 0 to 255, to what files hold.
std::array<uint8_t, 4> Straight(const std::array<float, 4>& v) {
    float k = v[3] > 0.5f ? 255 / v[3] : 0;
    auto byte = [](float x) { return (uint8_t)std::clamp(x + 0.5f, 0.f, 255.f); };
    return {byte(v[0] * k), byte(v[1] * k), byte(v[2] * k), byte(v[3])};
}

}  // namespace

Image Paletted(const Image& i) {
    static thread_local std::vector<int> slot(1 << 20, -1);  // from key to tone
    std::vector<uint32_t> keys{0};
    std::vector<Tone> tones(1);  // the first is for what cannot be seen
    slot[0] = 0;
    for (size_t p = 0; p < i.rgba.size(); p += 4) {
        const uint8_t* c = &i.rgba[p];
        if (c[3] == 0) {
            tones[0].n++;
            continue;
        }
        uint32_t k = KeyOf(c);
        if (slot[k] < 0) {
            slot[k] = (int)tones.size();
            tones.emplace_back();
            keys.push_back(k);
        }
        Tone& t = tones[slot[k]];
        float a = c[3] / 255.f;
        t.v[0] += c[0] * a, t.v[1] += c[1] * a, t.v[2] += c[2] * a, t.v[3] += c[3], t.n++;
    }
    for (Tone& t : tones)
        for (float& v : t.v) v /= std::max(t.n, 1.f);
    std::vector<Tone> sorted = tones;
    for (Tone& t : sorted) t.n = t.v[3] < 1 ? 1 : std::sqrt(t.n);  // small details keep their colours
    auto colours = Chosen(sorted, 255);
    colours.insert(colours.begin(), {0, 0, 0, 0});
    std::vector<std::array<uint8_t, 4>> looks(tones.size());
    for (size_t k = 0; k < tones.size(); k++) looks[k] = Straight(colours[Nearest(colours, tones[k].v)]);
    Image out(i.w, i.h);
    for (size_t p = 0; p < i.rgba.size(); p += 4)
        if (i.rgba[p + 3]) std::copy_n(looks[slot[KeyOf(&i.rgba[p])]].data(), 4, &out.rgba[p]);
    for (uint32_t k : keys) slot[k] = -1;
    return out;
}

}  // namespace Veltrane::Figures
