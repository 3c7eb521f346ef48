/*
 * Checks three ways to hold data: a JSON tree, structs read and written through their field lists,
 * and an SQLite wrapper. They fail differently: a bad JSON text gives no tree, a bad model text
 * throws ModelError, and a database call returns zero or an empty row and sets a flag. Gaps in
 * what was read fall back to defaults, either the caller's or the struct's own. The database tests
 * work on files in a temporary folder.
 */
#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"
#include "engine/data/Model.h"
#include "tests/engine/TemporaryFolder.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace engine;

TEST(Json, KeepsOrderAndAllBits)
{
    // The key z stands twice on purpose. Writing gives both back in place, while looking it up
    // finds the first, the largest signed 64-bit number.
    const std::string text =
        R"({"z":9223372036854775807,"a":[-9223372036854775808,18446744073709551615,)"
        R"(1.5,true,null,{}],"z":"A\"\\\u0001"})";
    const auto json = Json::parse(" " + text + "\n");
    ASSERT_TRUE(json);
    EXPECT_EQ(json->write(), text);
    const Json& a = (*json)["a"];
    EXPECT_EQ((*json)["z"].asInt64(), 9223372036854775807);
    // A number that doesn't fit gives the caller's default, not a cut value.
    EXPECT_EQ((*json)["z"].asInt(7), 7) << "too big for an int";
    EXPECT_EQ(a[2].asInt(), 1);
    // An index past the end and a chain of missing keys both lead to the default, so callers can
    // look deep without checking each step.
    EXPECT_EQ(a[9].asInt(3), 3);
    EXPECT_EQ((*json)["none"]["none"][1].asString("x"), "x");
}

TEST(Json, RefusesWhatIsNoJson)
{
    for (const char* text : {"", "{", "{\"a\":1}x", "[1,]", "nul", "{a:1}"})
        EXPECT_FALSE(Json::parse(text)) << text;
    // A million open brackets must be refused and not use up the stack.
    EXPECT_FALSE(Json::parse(std::string(1000000, '[')));
    // JSON has no way to write infinity, so nothing is written.
    EXPECT_EQ(Json(INFINITY).write(), "");
}

TEST(Json, IsBuiltByHand)
{
    Json json;
    // Setting b again replaces its value and keeps its first place. An empty Json turns into an
    // array with its first add.
    json.set("b", 1).set("a", Json::array()).set("b", "two").set("c", Json().add(false).add(2u));
    EXPECT_EQ(json.write(), R"({"b":"two","a":[],"c":[false,2]})");
}

namespace {
enum class Mode { one = 1, five = 5 };
struct Inner {
    int ID = 0;
    std::string name = "none";
    MODEL_FIELDS(ID, name)
};
struct Outer {
    // The defaults differ from zero where it matters: a count of 4 after reading means that the
    // key was absent, while 0 means that it was there without a usable number.
    int count = 4;
    std::int64_t big = 0;
    bool flag = false;
    float speed = 0;
    std::string text;
    Mode mode = Mode::one;
    std::vector<Inner> rows;
    std::map<std::string, bool> map;
    // Names and fields are matched by position, so both lists need the same order. Here count goes
    // by the name ID.
    MODEL_FIELDS_AS("ID, big, flag, speed, text, mode, rows, map", count, big, flag, speed, text,
                    mode, rows, map)
};
struct Texts {
    std::string text;
    float number = 0;
    MODEL_FIELDS(text, number)
};
} // namespace

TEST(Model, WritesWhatTheServerChecks)
{
    Outer outer;
    // Flags are written as 0 or 1 and enums as their number.
    EXPECT_EQ(writeModel(outer),
              R"({"ID":4,"big":0,"flag":0,"speed":0,"text":"","mode":1,"rows":[],"map":{}})");
    outer = {-3,
             9007199254740993,
             true,
             7.6f,
             "x",
             Mode::five,
             {{1, "a"}, {2, "b"}},
             {{"b", true}, {"a", false}, {"B", true}, {"\u00e9", true}}};
    // The speed 7.6 is rounded to 8. Map keys come in byte order, capitals first: B, a, b, then
    // the accented letter. The big number is 2 to the 53rd plus 1, which a double couldn't hold.
    EXPECT_EQ(writeModel(outer),
              R"({"ID":-3,"big":9007199254740993,"flag":1,"speed":8,"text":"x","mode":5,)"
              R"("rows":[{"ID":1,"name":"a"},{"ID":2,"name":"b"}],"map":{"B":1,"a":0,"b":1,)"
              "\"\u00e9\":1}}");
}

TEST(Model, RoundsHalvesToEvenAndEscapes)
{
    // A half goes to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. The sign survives
    // rounding: -0.4 is written as -0.
    const std::pair<float, const char*> numbers[] = {
        {1.1f, "1"}, {2.5f, "2"}, {3.5f, "4"}, {7.4f, "7"}, {-0.4f, "-0"}, {1e10f, "10000000000"}};
    for (const auto& [number, written] : numbers)
        EXPECT_EQ(writeModel(Texts{"", number}),
                  std::string(R"({"text":"","number":)") + written + "}");

    // The slash and the byte 7F stay as they are, other control characters are escaped with
    // capital hex digits, and a text ends at its first zero byte, so "cut\0off" gives "cut".
    const std::pair<std::string, const char*> texts[] = {
        {"a\t\"b\"\\/", R"(a\t\"b\"\\/)"},
        {"\b\f\n\r\x1f\x7f\u20ac", "\\b\\f\\n\\r\\u001F\x7f\u20ac"},
        {std::string("cut\0off", 7), "cut"},
    };
    for (const auto& [text, written] : texts)
        EXPECT_EQ(writeModel(Texts{text, 0}),
                  std::string("{\"text\":\"") + written + "\",\"number\":0}");
}

TEST(Model, ReadsNumbersInAnyDress)
{
    // A text is read as far as its digits go, so "7up" gives 7. Fractions are cut toward zero, and
    // too large a number stops at the int limit. Keys are case sensitive: "id" is unknown and
    // leaves the 4.
    const std::pair<const char*, int> cases[] = {
        {R"({"ID":12})", 12},
        {R"({"ID":"12"})", 12},
        {R"({"ID":2.9})", 2},
        {R"({"ID":-2.9})", -2},
        {R"({"ID":true})", 1},
        {R"({"ID":"TRUE"})", 1},
        {R"({"ID":x})", 0},
        {R"({"ID":"7up"})", 7},
        {R"({"ID":null})", 0},
        {R"({"ID":1e3})", 1000},
        {R"({"id":1})", 4},
        {R"({})", 4},
        {R"({"ID":99999999999999999999})", 2147483647},
    };
    for (const auto& [text, count] : cases)
        EXPECT_EQ(readModel<Outer>(text).count, count) << text;

    // The unknown key skip holds a brace inside a string and an ID of its own. Skipping has to
    // respect quotes and nesting, or the fields after it would be misread.
    const Outer outer = readModel<Outer>(
        R"( { "skip" : {"ID":[1,{"a":"}"}]} , "flag":"True", "speed":3, "text":"\ud83c\udff8\u00e9\n",
            "big":-9007199254740993, "mode":5, "rows":[{"ID":3},{"name":null}], "map":{"a":1,"b":0.5,"c":"yes"} })");
    EXPECT_TRUE(outer.flag);
    EXPECT_EQ(outer.speed, 3);
    EXPECT_EQ(outer.text, "\U0001F3F8\u00e9\n");
    EXPECT_EQ(outer.big, -9007199254740993);
    EXPECT_EQ(outer.mode, Mode::five);
    ASSERT_EQ(outer.rows.size(), 2u);
    EXPECT_EQ(outer.rows[0].name, "none");
    // A null for a text gives the word "null", whereas the row without a name keeps its default.
    EXPECT_EQ(outer.rows[1].name, "null");
    // Any number but zero is true, even 0.5, while the text "yes" is not.
    EXPECT_EQ(outer.map, (std::map<std::string, bool>{{"a", true}, {"b", true}, {"c", false}}));
}

TEST(Model, RefusesWhatHasNoReading)
{
    // The first two cases pin the position too: the 5 is on the second line after one space, so
    // column 2. The others ask only for a telling part of the message.
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "error at line :1 col :1 msg:read object must start with {!"},
        {"{\n 5:1}", "error at line :2 col :2 msg:object key must be string"},
        {R"({"rows":{}})", "must start with ["},
        {R"({"text":5})", "number"},
        {R"({"ID":{}})", "need a value"},
        {R"({"text":"\x"})", "escape"},
        {R"({"text":"\u12)", "escape"},
        {R"({"text":"abc)", "without end"},
        {R"({"ID":1)", "need , or }"},
        {"", "must start with {"},
    };
    for (const auto& [text, message] : cases) {
        try {
            readModel<Outer>(text);
            // Reached only when the read didn't throw.
            ADD_FAILURE() << text;
        } catch (const ModelError& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
    // The depth limit has to hold for skipped values too, not just for known fields.
    EXPECT_THROW(readModel<Outer>("{\"x\":" + std::string(1000000, '[')), ModelError);
}

TEST(Database, ReadsTypedColumnsWithDefaults)
{
    TemporaryFolder folder;
    CppSQLite3DB db;
    ASSERT_TRUE(db.open(folder.path + "a.db"));
    EXPECT_EQ(db.execDML("CREATE TABLE t (id INTEGER, big INTEGER, f REAL, s TEXT, n TEXT)"), 0);
    // The return value is the number of rows changed, here 2. The apostrophe would end the SQL
    // text early if sqlText didn't quote it.
    EXPECT_EQ(db.execDML("INSERT INTO t VALUES (1, 9007199254740993, 0.5, " + sqlText("it's") +
                         ", NULL), (2, 0, 1, '', NULL)"),
              2);
    CppSQLite3Query row = db.execQuery("SELECT * FROM t ORDER BY id");
    EXPECT_EQ(row.getIntField("id"), 1);
    EXPECT_EQ(row.getInt64Field(1), 9007199254740993);
    EXPECT_EQ(row.getFloatField("f"), 0.5);
    EXPECT_EQ(row.getStringField("s"), "it's");
    // A NULL, an unknown column and a row past the end all give the default.
    EXPECT_EQ(row.getStringField("n", "default"), "default");
    EXPECT_EQ(row.getIntField("missing", 9), 9);
    row.nextRow();
    EXPECT_EQ(row.getIntField(0), 2);
    row.nextRow();
    EXPECT_TRUE(row.eof());
    EXPECT_EQ(row.getIntField("id", 3), 3);
    // A NULL and a missing row both read as 0. Only lastCallFailed tells them apart: the first has
    // a row, the second has none.
    EXPECT_EQ(db.execScalar("SELECT n FROM t"), 0);
    EXPECT_FALSE(db.lastCallFailed());
    EXPECT_EQ(db.execScalar("SELECT id FROM t WHERE id > 5"), 0);
    EXPECT_TRUE(db.lastCallFailed());
}

TEST(Database, ErrorsGiveNothingAndAreTold)
{
    TemporaryFolder folder;
    CppSQLite3DB db;
    // The 0 is the same as for a CREATE that works, so success can't be read from it.
    EXPECT_EQ(db.execDML("CREATE TABLE t (a)"), 0);
    EXPECT_TRUE(db.lastCallFailed()) << "no file is open";
    // SQLite creates a missing file but not a missing folder.
    EXPECT_FALSE(db.open(folder.path + "none/a.db"));
    ASSERT_TRUE(db.open(folder.path + "a.db"));
    EXPECT_TRUE(db.execQuery("SELECT * FROM none").eof());
    EXPECT_TRUE(db.lastCallFailed());
    EXPECT_EQ(db.execDML("CREATE TABLE t (a)"), 0);
    // A call that works clears the failure of the one before.
    EXPECT_FALSE(db.lastCallFailed());
    db.close();
    db.close();
    EXPECT_EQ(db.execScalar("SELECT 1"), 0);
}

TEST(Database, OpeningAnotherFileLeavesTheFirst)
{
    TemporaryFolder folder;
    CppSQLite3DB db;
    db.open(folder.path + "a.db");
    db.execDML("CREATE TABLE a (x)");
    db.open(folder.path + "b.db");
    // The new file has no tables, so the count shows that queries now go to b.db.
    EXPECT_EQ(db.execScalar("SELECT count(*) FROM sqlite_master"), 0);

    // A cursor that outlives its connection still ends well.
    CppSQLite3Query open = db.execQuery("SELECT 1 UNION SELECT 2");
    // The open cursor belongs to b.db and still has a row to give when its connection is replaced.
    db.open(folder.path + "a.db");
    EXPECT_EQ(db.execScalar("SELECT count(*) FROM sqlite_master"), 1);
    open.nextRow();
    // The cursor stood on 1, and stepping on gives 2 although another file is open.
    EXPECT_EQ(open.getIntField(0), 2);
}
