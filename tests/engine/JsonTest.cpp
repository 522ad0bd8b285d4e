/*
 * Converts C++ values to Json and back and compares the results. One path leads from a class
 * through toJson and BSON bytes back to the class; the other starts from JSON text and ends in
 * fields or in a JsonError. Service gathers many kinds of field, so that one round trip covers
 * them together. The later tests give the parsers awkward input: missing or wrong members,
 * repeated names, deep nesting and several forms of dates.
 */
#include "engine/Json.h"

#include <gtest/gtest.h>

#include <cstring>
#include <optional>

namespace
{
ENUM(Market, int32_t, AppStore = 1, PlayStore)

struct Point
{
    std::string ip = "127.0.0.1";
    int port = 15000;
    FIELDS(ip, port)
};
struct Service
{
    Market store = Market::AppStore;
    std::vector<uint8_t> flag;
    std::array<float, 2> rates{};
    // The number 2 cannot become a Point, so the braces make two default points. That is why the
    // first test may write to points[0].
    std::vector<Point> points{2};
    std::map<std::string, int> counts;
    std::optional<bool> set;
    std::shared_ptr<Point> held;
    FixedText<5> tag;
    int nClass = 0;
    // The last entry pairs a field with a name of its own, as "class" is a keyword and cannot name
    // a C++ field.
    FIELDS(store, flag, rates, points, counts, set, held, tag, (nClass, "class"))
};
} // namespace

TEST(Json, MapsClassesBothWaysAlsoThroughBson)
{
    Service service;
    service.store = Market::PlayStore;
    service.flag = {0, 1, 0};
    service.rates = {0.5f, 2};
    service.points[0].ip = "한\"\n";
    service.counts = {{"a", -1}};
    // A stored false must stay distinct from an optional without a value.
    service.set = false;
    service.held = std::make_shared<Point>();
    service.tag = "abc";
    service.nClass = 7;

    const Json json = toJson(service);
    EXPECT_EQ(json["class"].toInt(), 7);
    const Json again = Json::parseBson(json.bson());
    EXPECT_EQ(again, json);
    // Comparing the Json of the restored object checks its fields without an equality operator for
    // Service.
    EXPECT_EQ(toJson(fromJson<Service>(again)), json);
    EXPECT_EQ(toJson(service.points).text(), R"([{"ip":"한\"\n","port":15000},{"ip":"127.0.0.1","port":15000}])");
}

TEST(Json, ToleratesMissingMembersAndReportsInvalidOnes)
{
    // The port is a text here and still becomes 7. The list replaces the two default points
    // instead of merging with them, while the absent ip keeps its initial value.
    auto service = fromJson<Service>(Json::parse(R"({"store": "PlayStore", "new": 1, "points": [{"port": "7"}]})"));
    EXPECT_EQ(service.store, Market::PlayStore);
    ASSERT_EQ(service.points.size(), 1u);
    EXPECT_EQ(service.points[0].port, 7);
    EXPECT_EQ(service.points[0].ip, "127.0.0.1");

    // Each path joins member names and positions counted from 0, so "points.1.port" is the port of
    // the second point. 1e39 fits a double but exceeds the largest float, about 3.4e38.
    const std::pair<const char*, const char*> failures[] = {
        {R"({"points": [{}, {"port": []}]})", "points.1.port: expected a number, not []"},
        {R"({"points": 3})", "points: expected an array, not 3"},
        {R"({"tag": {}})", "tag: expected a text, not {}"},
        {R"({"store": 77777})", "store: expected a value that there is, not 77777"},
        {R"({"rates": [1, 1e39]})", "rates.1: expected a smaller number, not 1e+39"},
        {"[", "parse error"},
    };
    for (auto [text, message] : failures) {
        try {
            fromJson<Service>(Json::parse(text));
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_NE(std::string(error.what()).find(message), std::string::npos) << error.what();
        }
    }
    const Json reply = Json::parse(R"({"list": [1, 2.5, "3", null, true]})");
    EXPECT_EQ(reply["list"][2].toInt(), 3);
    // Position 9 is past the end. The lookup continues through the missing value, and toText
    // returns its fallback.
    EXPECT_EQ(reply["list"][9]["x"].toText("none"), "none");
    EXPECT_EQ(reply["other"].size(), 0u);
}

TEST(Json, LastOfDuplicateMembersCounts)
{
    std::string text = "{";
    // The first 100,000 names occur twice: n1 gets 1 and later 200,001, while n150000 occurs once.
    // With "end", this leaves 200,001 members.
    for (int i = 0; i < 300'000; ++i) text += "\"n" + std::to_string(i % 200'000) + "\":" + std::to_string(i) + ",";
    const Json json = Json::parse(text + "\"end\":0}");
    ASSERT_EQ(json.size(), 200'001u);
    // A repeated member keeps the position of its first occurrence but takes the last value.
    EXPECT_EQ(json.members()[1], std::pair(std::string("n1"), Json(200'001)));
    EXPECT_EQ(json.members()[150'000].second, Json(150'000));
}

TEST(Json, RejectsExcessiveNesting)
{
    const auto nested = [](size_t levels) { return std::string(levels, '[') + std::string(levels, ']'); };
    EXPECT_EQ(Json::parse(nested(100)).text(), nested(100));
    EXPECT_THROW(Json::parse(nested(10'000)), JsonError);

    // A BSON document consists of its size, its members and 0. Each document contains the previous one as member "a".
    std::vector<uint8_t> document{5, 0, 0, 0, 0};
    for (int level = 0; level < 10'000; ++level) {
        std::vector<uint8_t> around(4);
        // The 8 added bytes are 4 for the size, 1 for the type, 2 for the name with its closing 0,
        // and 1 for the final 0. The first round thus turns 5 bytes into 13.
        const auto size = static_cast<uint32_t>(document.size() + 8);
        std::memcpy(around.data(), &size, 4);
        around.insert(around.end(), {3, 'a', 0});
        around.insert(around.end(), document.begin(), document.end());
        around.push_back(0);
        document = std::move(around);
    }
    EXPECT_THROW(Json::parseBson(document), JsonError);
}

TEST(Json, DatesAreTicksOrTexts)
{
    const DateTime date(2030, 1, 31, 23, 59);
    const Json ticks = toJson(date);
    // The same moment is accepted as a number of ticks, as that number in a text, and as a written
    // date with "T" or a space. The half second is dropped, "Z" leads to a conversion to local
    // time, and null gives a default DateTime.
    const std::pair<Json, DateTime> dates[] = {
        {ticks, date},
        {ticks.toText(), date},
        {"2030-01-31T23:59:00", date},
        {"2030-01-31 23:59:00.5", date},
        {"2030-01-31T23:59:00Z", date.toLocal()},
        {"2030-01-31", date.date()},
        {nullptr, DateTime()},
    };
    for (const auto& [json, expected] : dates) EXPECT_EQ(fromJson<DateTime>(json), expected) << json.text();
    // The first text has the right form but names a day that does not exist; the second puts the
    // day first.
    for (const char* wrong : {"2030-02-31", "31-01-2030"})
        EXPECT_THROW(fromJson<DateTime>(Json(wrong)), JsonError) << wrong;
}
