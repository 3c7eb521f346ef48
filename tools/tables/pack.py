#!/usr/bin/env python3
"""Makes the game's databases and dictionaries from package/tables and package/texts.

pack.py TABLES TEXTS OUTPUT VERSION

VERSION, the data version of the save, is stored in the databases.
"""

import os
import re
import shutil
import sqlite3
import sys
import zlib
from pathlib import Path
from xml.sax.saxutils import escape

from rules import NAME_WORDS, expand
from tabletext import TableError, read_tables

GAME_DATABASE = "razoruvor.ur"
VERSUS_DATABASE = "netversusbadmintonV300.db"
VERSUS_TABLES = ("animation", "hitAreaRect_fixedPoint")
# The design of the last old layout, for saves from before it.
OLD_DATABASE, OLD_VERSION = "badminton_v212.db", 212
# Whole rows of the player's tables are replaced, which needs a key to find the old row by.
PLAYER_TABLE = re.compile(r"User|task$|TournamentInfo$")
SQL_TYPES = {"int": "INTEGER", "fixed": "INTEGER", "real": "REAL", "text": "TEXT"}


def replace_file(path, write):
    """A killed or failed run leaves the old file."""
    new = path.with_name(path.name + ".new")
    new.unlink(missing_ok=True)
    write(new)
    os.replace(new, path)


def write_database(path, tables, version):
    def write(new):
        connection = sqlite3.connect(new)
        with connection:
            connection.execute(f"PRAGMA user_version = {version}")
            for table in tables:
                columns = [(name, kind) for name, kind in table.columns if kind not in ("name", "note")]
                key = columns[0][0] if PLAYER_TABLE.match(table.name) else None
                declared = ", ".join(
                    f'"{name}" {SQL_TYPES[kind]}{" PRIMARY KEY" if name == key else ""}'
                    for name, kind in columns)
                connection.execute(f'CREATE TABLE "{table.name}" ({declared})')
                connection.executemany(
                    f'INSERT INTO "{table.name}" VALUES ({", ".join("?" * len(columns))})',
                    [[row[name] for name, _ in columns] for row in table.rows])
            # By this number an existing save notices that the tables have changed.
            content = zlib.crc32("\n".join(connection.iterdump()).encode()) & 0x7FFFFFFF
            connection.execute(f"PRAGMA application_id = {content or 1}")
        connection.close()
    replace_file(path, write)


def write_dictionary(path, texts):
    lines = ['<?xml version="1.0" encoding="UTF-8"?>', '<plist version="1.0">', "<dict>"]
    for key, text in texts.items():
        lines.append(f"<key>{escape(str(key))}</key><string>{escape(text)}</string>")
    lines += ["</dict>", "</plist>", ""]
    replace_file(path, lambda new: new.write_text("\n".join(lines), encoding="utf-8"))


def placeholders(text):
    return re.findall(r"%[^%a-zA-Z]*[a-zA-Z]", text)


def columns_of(block, kind):
    return [name for name, of in block.columns if of == kind]


def find_languages(blocks):
    """A language is a column that all texts have."""
    languages = columns_of(blocks[0], "text")
    for block in blocks:
        if different := set(columns_of(block, "text")) ^ set(languages):
            raise TableError(f"{block.where}: other texts have other languages: {sorted(different)}")
    return languages


def check_texts(texts, languages):
    seen = set()
    for row in texts:
        if row["ID"] in seen:
            raise TableError(f'{row.where}: text {row["ID"]} stands there twice')
        seen.add(row["ID"])
        for language in languages:
            if not row[language]:
                raise TableError(f'{row.where}: text {row["ID"]} has no words in "{language}"')
            if placeholders(row[language]) != placeholders(row["en"]):
                raise TableError(f'{row.where}: text {row["ID"]} takes other values in "{language}"')


def check_names(named, languages):
    """Every item has a name of its own, shown in every language."""
    seen = set()
    for word, block in named:
        if unknown := set(columns_of(block, "name")) - set(languages):
            raise TableError(f"{block.where}: the texts have no {sorted(unknown)}")
        for row in block.rows:
            if word + row["Name"] in seen:
                raise TableError(f'{row.where}: another item has the pictures and name of "{row["Name"]}"')
            seen.add(word + row["Name"])
            for language in languages:
                if not row[language]:
                    raise TableError(f'{row.where}: "{row["Name"]}" has no name in "{language}"')


def pack(tables_folder, texts_folder, output, version):
    output.mkdir(parents=True, exist_ok=True)
    wording = [block for path in sorted(texts_folder.glob("*.table")) for block in read_tables(path)]
    for block in wording:
        if block.kind not in ("texts", "names"):
            raise TableError(f'{block.where}: nothing is done with "{block.kind}"')
    text_blocks = [block for block in wording if block.kind == "texts"]
    languages = find_languages(text_blocks)
    texts = [row for block in text_blocks for row in block.rows]
    names = [row for block in wording if block.kind == "names" for row in block.rows]
    check_texts(texts, languages)
    old = tables_folder / "old" / "v212.table"
    blocks = [block for path in sorted(tables_folder.rglob("*.table")) if path != old
              for block in read_tables(path)]

    tables = list(expand(blocks, names))
    write_database(output / GAME_DATABASE, tables, version)
    write_database(output / VERSUS_DATABASE, [t for t in tables if t.name in VERSUS_TABLES], version)

    write_database(output / OLD_DATABASE, read_tables(old), OLD_VERSION)

    named = [(word, block) for kind, word in NAME_WORDS.items()
             for block in blocks if block.kind == "table" and block.name == f"{kind}Info"]
    check_names(named, languages)
    for language in languages:
        write_dictionary(output / f"language_{language}.xml",
                         {row["ID"]: row[language] for row in texts})
        write_dictionary(output / f"language_name_{language}.xml",
                         {word + row["Name"]: row[language] for word, block in named
                          for row in block.rows})
    for sex in ("male", "female"):
        write_dictionary(output / f"{sex} nameCn.xml",
                         {row["key"]: row[sex] for row in names})
    for path in (tables_folder / "files").iterdir():
        replace_file(output / path.name, lambda new, path=path: shutil.copyfile(path, new))


if __name__ == "__main__":
    if len(sys.argv) != 5:
        sys.exit(__doc__)
    try:
        pack(*map(Path, sys.argv[1:4]), int(sys.argv[4]))
    except TableError as error:
        sys.exit(str(error))
