"""Reads tables written as text.

A file holds blocks. A block opens with a line of two or more words, what it is and its name ("table
UserInfo"), then a line of column names, then rows, and ends at an empty line. Columns stand two or
more blanks apart, so that a text may hold single ones. A column is a whole number unless its name ends
in ":text", ":real", ":fixed" (stored in 1/65536), ":name" (for the dictionary of that language) or ":note"
(for people and picture recipes); the last two aren't stored. "" is the empty text, \\n a new line, \\_ a blank that stands at an end. A line that starts with "#" and the rest of a row from
two blanks and "# " on are comments.
"""

import re
from dataclasses import dataclass, field


class TableError(Exception):
    pass


@dataclass
class Block:
    kind: str
    names: list
    where: str
    columns: list = field(default_factory=list)  # (name, type)
    rows: list = field(default_factory=list)  # one Row each

    @property
    def name(self):
        return self.names[0]


KINDS = ("int", "text", "real", "fixed", "name", "note")


class Row(dict):
    """One line of a table, by its columns."""

    def __init__(self, cells, where):
        super().__init__(cells)
        self.where = where

    def __missing__(self, column):
        raise TableError(f'{self.where}: the table lacks the column "{column}"')


def _value(text, kind, where):
    if kind in ("text", "name", "note"):
        return "" if text == '""' else text.replace("\\n", "\n").replace("\\_", " ")
    try:
        if kind == "int":
            return int(text)
        if kind == "real":
            return float(text)
        if kind == "fixed":
            return round(float(text) * 65536)
    except ValueError:
        raise TableError(f'{where}: "{text}" is not a number') from None


def read_tables(path):
    blocks, block = [], None
    with open(path, encoding="utf-8") as file:
        for number, line in enumerate(file, 1):
            where = f"{path}:{number}"
            line = line.strip()
            if line.startswith("#"):
                continue
            if not line:
                block = None
                continue
            cells = re.split(r"\s{2,}|\t+", re.sub(r"\s{2,}# .*$", "", line))
            if block is None:
                words = line.split()
                if len(words) < 2:
                    raise TableError(f'{where}: expected a block\'s opening, such as "table NAME"')
                block = Block(words[0], words[1:], where)
                blocks.append(block)
            elif not block.columns:
                for cell in cells:
                    name, _, kind = cell.partition(":")
                    if (kind or "int") not in KINDS:
                        raise TableError(f'{where}: no such type as "{kind}"')
                    block.columns.append((name, kind or "int"))
            else:
                if len(cells) != len(block.columns):
                    raise TableError(
                        f"{where}: {len(cells)} cells for {len(block.columns)} columns")
                block.rows.append(Row({
                    name: _value(cell, kind, where)
                    for cell, (name, kind) in zip(cells, block.columns)
                }, where))
    for block in blocks:
        if not block.columns:
            raise TableError(f"{block.where}: {block.name} has no columns")
    return blocks
