"""Fills numbers into the texts that players read, in every language alike."""
import re

PLACE = re.compile(r"\{(?:(\d)\.)?([A-Za-z]\w*)(%?)\}")
COMMA = ("vi",)
# A written number beside one of these words repeats or contradicts one of these fields: the text has to name it.
WRITTEN = re.compile(r"\d+(?:,\d+)?(%| giây| đòn| kẻ| nhát| tia| đợt| lần)")
FIELDS = {" giây": ("dur", "interval", "cd"), "%": ()}
COUNTS = ("n", "count", "stacks")
NUMBERS = "một hai ba bốn năm sáu bảy tám chín mười".split()
COUNTED = re.compile(rf"\b({'|'.join(NUMBERS)}) (?:đợt|mảnh|luồng|thanh|viên|nhát|sao|tia|mũi|đóa)\b", re.I)


def told_count(text):
    """The count that a text tells in a word: 4 for "bốn mảnh"."""
    told = COUNTED.search(text)
    return told and NUMBERS.index(told[1].lower()) + 1


def number(amount, percent, language):
    """The larger, the fewer decimals; without its minus sign, as the words say which way it goes."""
    amount = abs(amount) * (100 if percent else 1)
    text = f"{amount:.{2 if amount < 1 else 1 if amount < 20 else 0}f}"
    text = text.rstrip("0").rstrip(".") if "." in text else text
    return (text.replace(".", ",") if language in COMMA else text) + ("%" if percent else "")


class Texts:
    """Remembers how each text was made, so that its translations can be made the same way."""

    def __init__(self):
        self.made = {}  # finished Vietnamese text -> (pattern, values)

    def fill(self, pattern, values):
        """`values(effect, field)` gives the number of "{field}" (effect 1) or "{2.field}"."""
        found = {}
        for place in PLACE.finditer(pattern):
            amount = values(int(place[1] or 1), place[2])
            if amount is None:
                raise SystemExit(f'no number for {place[0]} in "{pattern}"')
            found[place[0]] = (amount, bool(place[3]))
        for written in WRITTEN.finditer(PLACE.sub("", pattern)):
            for field in FIELDS.get(written[1], COUNTS):
                if values(1, field) is not None and not re.search(rf"\{{(1\.)?{field}%?\}}", pattern):
                    raise SystemExit(f'"{written[0]}" is {{{field}}} of the data: name it, in "{pattern}"')
        told, count = told_count(pattern), values(1, "count")
        if told and count and "{count}" not in pattern and told != count:
            raise SystemExit(f'{told} is {count:g} in the data, in "{pattern}"')
        text = self.put(pattern, found, "vi")
        self.made[text] = (pattern, found)
        return text

    @staticmethod
    def put(pattern, found, language):
        return PLACE.sub(lambda place: number(*found[place[0]], language) if place[0] in found else place[0], pattern)

    def translated(self, text, patterns, language):
        """The text in another language, or nothing when its pattern has no translation."""
        pattern, found = self.made.get(text, (text, {}))
        return self.put(patterns[pattern], found, language) if pattern in patterns else None
