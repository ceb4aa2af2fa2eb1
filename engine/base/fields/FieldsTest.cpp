/*
 * Checks enum names, reading records from JSON, the wording of faults, the depth limit and the
 * round trip through bytes. Small structs declare their fields, one of them on top of the fields
 * of its base, and are then filled by a reader and compared. Expected texts are mostly exact, so a
 * changed message, field order or enum value shows up here.
 */
#include "engine/base/fields/Fields.h"

#include <gtest/gtest.h>

namespace {

// Pear follows Apple and so is 5, Both is 4 | 16 = 20 and Big is 32; the tests below count on
// these numbers.
ENUM(eFruit, uint8_t, None, Apple = 4, Pear, Both = Apple | 16, Big = 1 << 5)

struct Seed {
    int32_t Weight = 7;
    std::string Name;
    FIELDS(Weight, Name)
};

struct Fruit : Seed {
    eFruit Kind = eFruit::Pear;
    // Two seeds from the start, so that a test can tell a replaced list from one that was added
    // to.
    std::vector<Seed> Seeds{{}, {}};
    std::array<float, 3> Sizes{1, 2, 3};
    Vec2 Place;
    std::optional<int64_t> Price;
    std::map<int32_t, std::string> Notes;
    FIELDS_OF(Seed, Kind, Seeds, Sizes, Column(Place, "Position"), Price, Notes)
};

struct Stored {
    std::vector<Seed> Seeds;
    std::map<int32_t, std::string> Notes;
    eFruit Kind = eFruit::None;
    Vec3 Place;
    FIELDS(Seeds, Notes, Kind, Place)
};

Json Parsed(std::string_view text) { return Json::Parse(text).value(); }

}  // namespace

TEST(Enum, KnowsItsNames) {
    EXPECT_EQ(EnumName(eFruit::Pear), "Pear");
    EXPECT_EQ(EnumName(eFruit(99)), "99");
    EXPECT_EQ(EnumFromName<eFruit>("Both"), eFruit(20));
    EXPECT_EQ(EnumFromName<eFruit>("Big"), eFruit(32));
    EXPECT_EQ(EnumFromName<eFruit>("pear"), std::nullopt);
}

TEST(Fields, ReadWhatIsThereAndKeepTheRest) {
    Fruit fruit;
    FieldReader reader;
    // One weight comes as text and one as 1.0, and both must still give whole numbers. "Stranger"
    // is no field, which a reader made without arguments lets pass.
    ReadJson(fruit, Parsed(R"({"Name":"n","Weight":"12","Kind":"Apple|Big","Seeds":[{"Weight":1.0}],"Sizes":[9],
        "Place":[1,2],"Price":9007199254740993,"Notes":{"5":"five"},"Stranger":{}})"),
             reader);
    EXPECT_TRUE(reader.Ok());
    EXPECT_EQ(fruit.Weight, 12);
    // Names joined by '|' are combined bit by bit: 4 | 32 = 36.
    EXPECT_EQ(int(fruit.Kind), 36);
    ASSERT_EQ(fruit.Seeds.size(), 1u);
    EXPECT_EQ(fruit.Seeds[0].Weight, 1);
    // The text gives one size of three; the other two keep their defaults.
    EXPECT_EQ(fruit.Sizes, (std::array<float, 3>{9, 2, 3}));
    EXPECT_EQ(fruit.Place, (Vec2{1, 2}));
    // This is 2^53 + 1, which a double cannot hold, so the digits must not pass through one.
    EXPECT_EQ(fruit.Price, 9007199254740993);
    EXPECT_EQ(fruit.Notes[5], "five");
}

TEST(Fields, NameEveryFaultWithItsPlace) {
    Fruit fruit;
    FieldReader reader("Fruit.json", FieldReader::Unknown::Fault);
    // Faults come in the order of the text, and a bad value doesn't end the reading: the second
    // Kind is reported after Place, although the first had already failed.
    ReadJson(fruit, Parsed(R"({"Seeds":[{},{"Weight":"x"}],"Kind":"Plum","Wieght":1,
        "Place":[0,"inf"],"Kind":"Pear","Notes":{"5":"a","5":"b"}})"),
             reader);
    ASSERT_EQ(reader.Faults().size(), 6u);
    EXPECT_EQ(reader.Faults()[0], "Fruit.json: Seeds[1].Weight: '\"x\"' is no whole number that fits here");
    EXPECT_EQ(reader.Faults()[1],
              "Fruit.json: Kind: '\"Plum\"' is no eFruit; there are: None, Apple, Pear, Both, Big");
    EXPECT_TRUE(
        reader.Faults()[2].starts_with("Fruit.json: there is no field 'Wieght'; there are: Weight, Name,"));
    EXPECT_EQ(reader.Faults()[3], "Fruit.json: Place[1]: '\"inf\"' is no number");
    EXPECT_EQ(reader.Faults()[4], "Fruit.json: 'Kind' stands here twice");
    EXPECT_EQ(reader.Faults()[5], "Fruit.json: Notes: '5' stands here twice");
}

TEST(Json, RefusesWhatIsNestedTooDeep) {
    const auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
    std::string fault;
    EXPECT_TRUE(Json::Parse(nested(200)));
    EXPECT_FALSE(Json::Parse(nested(1'000'000), &fault));
    EXPECT_EQ(fault, "it is nested more than 200 deep");
}

TEST(Fields, BytesComeBackAsTheyWent) {
    const Stored one{{{3, std::string(200, 'x')}}, {{1, "a"}}, eFruit::Apple, {1, 2, 3}};
    Stored other;
    ByteWriter writer;
    WriteBytes(one, writer);
    ByteReader reader(writer.Bytes());
    ReadBytes(other, reader);
    EXPECT_EQ(reader.Left(), 0u);
    EXPECT_EQ(ToJson(other).Write(), R"({"Seeds":[{"Weight":3,"Name":")" + std::string(200, 'x') +
                                         R"("}],"Notes":{"1":"a"},"Kind":4,"Place":[1,2,3]})");

    // Cut anywhere, it fails instead of reading past the end.
    for (size_t length = 0; length < writer.Bytes().size(); length++) {
        ByteReader cut(std::span(writer.Bytes()).first(length));
        EXPECT_THROW(ReadBytes(other, cut), BadData) << length;
    }
}
