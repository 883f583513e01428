// Checks the client's hand-written marshalling against the code that slice2cpp makes of the server's definitions.
#include <regex>

#include <Ice/Ice.h>
#include <campaign_records.h>
#include <gmock/gmock.h>

#include "core/io/file.h"
#include "core/reflection/convert.h"
#include "core/reflection/reflection_util.h"
#include "core/text/number_text.h"
#include "game/protocol/register.h"
#include "support/memory_reply.h"

namespace {

using namespace com::Tarvex::Protocol;
using tarvex::Value;
using Texts = std::vector<std::string>;

/// The field names of each structure, which the generated code does not keep.
const std::map<std::string, Texts>& Structures() {
    // Read once, at the first call, and kept for the later ones.
    static const auto structures = [] {
        // Both patterns must match a whole line: a line such as "struct RoleView {" opens a
        // structure, and an indented type and name with a semicolon is a field. Other lines are
        // passed over. A field type must be one word, or its field would be missing from the list.
        const std::regex head(R"(struct (\w+) \{)"), field(R"( +\w+ (\w+);)");
        std::map<std::string, Texts> found;
        for (const std::string file : {"role", "duel", "pvp", "campaign"}) {
            std::istringstream lines(tarvex::File::ReadAllText(SLICE_FOLDER "/" + file + "_records.ice"));
            std::string line, name;
            // The name outlives the line, so fields go to the structure that was opened last, in
            // the order of their declaration.
            for (std::smatch match; std::getline(lines, line);) {
                if (std::regex_match(line, match, head)) name = match[1];
                if (std::regex_match(line, match, field)) found[name].push_back(match[1]);
            }
        }
        return found;
    }();
    return structures;
}

/// Gives every field of a generated structure a value that no other has, and lists the values.
struct Filler {
    // Walks the structure depth first and notes each simple value as text, in the order in which
    // it is marshalled. The branch for strings must come before the last one, which would
    // otherwise resize a string like any other sequence.
    template <class T>
    void Fill(T& value) {
        if constexpr (requires { value.ice_tuple(); }) {
            // The tuple hands out constant references to the fields. Casting that away is allowed
            // because the structure itself is not constant.
            std::apply(
                [this](const auto&... field) { (Fill(const_cast<std::remove_cvref_t<decltype(field)>&>(field)), ...); },
                value.ice_tuple());
        } else if constexpr (std::is_same_v<T, std::string>) {
            // The number makes the text unique, and the Chinese character takes several bytes in
            // UTF-8, so a length counted in characters would show up.
            values.push_back(value = "字" + std::to_string(values.size()));
        } else if constexpr (std::is_enum_v<T>) {
            // The highest value the enumeration allows. Two fields of one enumeration get the
            // same, so they are told apart by their place in the list only.
            value = static_cast<T>(Ice::StreamableTraits<T>::maxValue);
            values.push_back(std::to_string(static_cast<int>(value)));
        } else if constexpr (std::is_arithmetic_v<T>) {
            // Negative, so that a field which is widened shows whether it keeps its sign.
            value = std::is_same_v<T, bool> ? flags++ % flagPeriod == 0 : static_cast<T>(-1 - std::ssize(values));
            // Numbers, flags and enumerations are listed in the same form that List gives them, a
            // true flag as "1". After four values the next number is -5.
            values.push_back(tarvex::NumberText(static_cast<double>(value)));
        } else {
            // The length itself is not listed, but a wrong one shows as missing or extra values.
            value.resize(sequenceLength);
            for (auto& item : value) Fill(item);
        }
    }

    size_t sequenceLength;
    // Every flag whose index is a multiple of this is set: 1 sets them all, 2 gives true, false,
    // true, and 3 gives true, false, false.
    int flagPeriod;
    int flags = 0;
    Texts values;
};

/// The same list for a record of the client, whose fields are found by the server's names for them.
void List(const Value& value, Texts& values) {
    const tarvex::Type& type = value.GetType();
    if (type.IsSequence()) {
        for (const Value& item : value.As<std::vector<Value>>()) List(item, values);
    } else if (type.Kind() == tarvex::TypeKind::Class) {
        for (const std::string& field : Structures().at(type.Name())) List(value.Get(field), values);
    } else {
        values.push_back(type.Kind() == tarvex::TypeKind::Text ? value.Text() : tarvex::NumberText(value.Real()));
    }
}

// One filled structure: its name without the namespace, the bytes that Ice makes of it and the
// values that went in.
struct Sample {
    std::string name;
    tarvex::Bytes bytes;
    Texts values;
};

// The filler is taken by value, so each structure counts its values from zero and does not depend
// on those before it.
template <class Structure>
Sample MakeSample(const Ice::CommunicatorHolder& runtime, Filler filler) {
    Structure structure{};
    filler.Fill(structure);
    // The encoding decides the layout of the bytes, so it must be the one that the client's
    // marshalling uses.
    Ice::OutputStream stream(runtime.communicator(), Ice::Encoding_1_1);
    stream.write(structure);
    Sample sample{.name = tarvex::TypeOf<Structure>().FullName(), .values = filler.values};
    // Cuts "a::b::RoleView" down to "RoleView". Without a colon, npos + 1 is zero and nothing is
    // cut.
    sample.name.erase(0, sample.name.rfind(':') + 1);
    stream.finished(sample.bytes);
    return sample;
}

template <class... All>
std::vector<Sample> MakeSamples(const Filler& filler) {
    // One communicator serves all the structures and may end here, since the samples hold bytes of
    // their own.
    const Ice::CommunicatorHolder runtime(Ice::initialize());
    return {MakeSample<All>(runtime, filler)...};
}

// The types have to be written out, as templates cannot be chosen by a name read from a file. The
// test compares their number with that of the definitions, so a structure added there must be
// added here too.
std::vector<Sample> Samples(const Filler& filler) {
    return MakeSamples<
        RoleView, HeroView, ItemView, Property, GrowableProperty, IntIntPair, IntString, AttendantView,
        HeroSkillPointView, HeroEquips, OtherRoleView, FormationView, FormationPosView, FormationBuffView,
        FormationSummaryView, EquipLevelEntity, ActivityAnnounceView, MajorUIRedPointNote, SceneDuelView,
        DuelReportView, DuelUnitView, DuelSkillTemplateView, DuelRoundReportView, ActionReportView, DuelBuffView,
        SoloReportN, ActionN, EffectN, DamageN, FloatIntPair, PvpOpponentFormationView, FightMovieView,
        FightMovieByteView, FightResultView, FightResult, FightFormations, OwnRank, RivalRank, ArenaReportView,
        ArenaMallSel, ArenaMall, LadderPvpView, MonthBattleMovieView, CastleNodeView, GvgChallengeView, CrossMovieView,
        ChallengeTaView, ChallengeTaResult, ChallengeTaAutoResult, LoadingRankList, LoadingRankSub, AuctionHouseView,
        AuctionHouseItemView, AuctionRoleView, AuctionBuyResView, BigCopyView, CopyDetail, SmallCopyView,
        SmallCopyViewWithWarmup, WarmupView, WarmupOpponentView, ChapterDetail, ChapterRewardView, ChapterReward,
        CopyChallengeResultView, CaptureView, EndChallengeResultView, LevelWealView, BuyMilitaryOrderView,
        BattleChallengeResultView, FactionCopyResultView, MonsterView>(filler);
}

TEST(Records, TravelAsTheGeneratedCodeExpects) {
    // Has to come first: the records are created below from their names alone.
    tarvex::protocol::RegisterProtocolTypes();
    // Flags are all set in the first round; the others tell neighbouring flags apart.
    for (const Filler& filler : {Filler{1, 1}, Filler{2, 2}, Filler{1, 3}}) {
        const std::vector<Sample> samples = Samples(filler);
        EXPECT_EQ(samples.size(), Structures().size());
        int written = 0;
        for (const Sample& sample : samples) {
            SCOPED_TRACE(sample.name);
            const Value record =
                tarvex::Require(tarvex::ReflectionUtil::GetType("com.Tarvex.Protocol." + sample.name)).Create();
            tarvex::test::MemoryReply stream(sample.bytes);
            record.To<tarvex::Ice::IReadable>()->__read(stream.in);
            Texts values;
            List(record, values);
            EXPECT_EQ(values, sample.values);

            // Of a longer sequence, a duel sends only the first element.
            auto* writeable = record.To<tarvex::Ice::IWriteable>();
            // Not every record can be written by the client, and those that cannot give a null
            // here.
            if (!writeable || filler.sequenceLength > 1) continue;
            writeable->__write(stream.out);
            // The record was read from this same stream, so a byte that reading left over would
            // appear before the written ones and fail the comparison too.
            EXPECT_EQ(stream.Unread(), sample.bytes);
            ++written;
        }
        // Keeps the writing check from silently passing over records. A new writeable record
        // changes the 16.
        EXPECT_EQ(written, filler.sequenceLength == 1 ? 16 : 0);
    }
}

}  // namespace
