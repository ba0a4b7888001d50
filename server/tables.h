// The design tables, read from text files:
//
//   pet.txt            the rows of the table "pet"
//   Gem.Item.txt       the rows of the list "Item" in the table "Gem"
//   PetMoney.json      a table that is one record; its lists may have files of their own
//   boards/421.txt     the board of a treasure map, see treasure/boards.h
//
// The first line of a .txt names the fields, each further line is one row. Columns are two or more spaces
// apart, so that a text may hold single ones; "-" leaves a field out; [...], {...} and "50", a number that is
// a text, are JSON; lines that begin with "#" are remarks. "map by id" as the very first line makes a map of
// the rows by that field.
#pragma once

#include <filesystem>

#include "core/bon/bon.h"

namespace server {

// Throws a std::runtime_error that names file and line when one cannot be read.
game::BonDocument ReadTables(const std::filesystem::path& folder);

}  // namespace server
