#!/usr/bin/env python3
"""Packs files of the built content into one bundle, and prints its line for the catalogue or the list of fixes.

    bundle.py build/content NAME.bundle [--name NAME] [--group fix] Art/UIKit/btn_primary.webp Audio/Sfx/sfx_click.ogg
"""
import argparse
import hashlib
import json
import pathlib

parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
parser.add_argument("content", type=pathlib.Path)
parser.add_argument("bundle", type=pathlib.Path)
parser.add_argument("files", nargs="+")
parser.add_argument("--name")
parser.add_argument("--group", default="fix")
given = parser.parse_args()

looks = {}
pictures = given.content / "pictures.idx"
if pictures.exists():
    for line in pictures.read_text().splitlines():
        path, rest = line.split(" ", 1)
        looks[path] = rest

index, data = ["veltrane bundle 1"], b""
for path in given.files:
    content = (given.content / path).read_bytes()
    picture = looks.get(path.rpartition(".")[0], "")
    index.append(f"{len(data)} {len(content)} {path.lower()} {picture}".rstrip())
    data += content
whole = ("\n".join(index) + "\n\n").encode() + data
given.bundle.write_bytes(whole)

print(json.dumps({
    "name": given.name or given.bundle.stem,
    "group": given.group,
    "file": given.bundle.name,
    "md5": hashlib.md5(whole).hexdigest(),
    "size": len(whole),
    "assets": given.files,
}))
