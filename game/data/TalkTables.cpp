/*
 * Gives each row of a story scene its parameters as an object of the class that fits its command,
 * and checks them. CommandOf finds that class by the command's name; ReadTail and WriteTail use it
 * for the binary form, WhenColumnsRead for the JSON in a sheet. When a source is loaded,
 * Talk2Table goes over the finished rows once more for faults that a single cell cannot show, such
 * as an ID that nobody has set.
 */
#include "game/data/TalkTables.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/base/ColorText.h"
#include "engine/base/Text.h"

namespace {

template <class T>
MadeByName<Talk2ExBaseData> Command(std::string_view name) {
    return Entry<T, Talk2ExBaseData>(name);
}

// Looks the command up by the name of its enumerator, so each name in the list must match the
// enumeration letter for letter. None has no entry and gives null, which every caller has to
// check.
const MadeByName<Talk2ExBaseData>* CommandOf(eTalk2ActionType type) {
    static const NameTable<Talk2ExBaseData> commands{
        Command<Talk2ExSetBg>("SetBg"),
        Command<Talk2ExSetActor>("SetActor"),
        Command<Talk2ExFlipActor>("FlipActor"),
        Command<Talk2ExAnmActor>("AnmActor"),
        Command<Talk2ExTweenAlphaActor>("TweenAlphaActor"),
        Command<Talk2ExTweenMoveActor>("TweenMoveActor"),
        Command<Talk2ExTweenScaleActor>("TweenScaleActor"),
        Command<Talk2ExTweenRotateActor>("TweenRotateActor"),
        Command<Talk2ExShakeActor>("ShakeActor"),
        Command<Talk2ExShakeCamera>("ShakeCamera"),
        Command<Talk2ExMentActor>("MentActor"),
        Command<Talk2ExMentCloseActor>("MentCloseActor"),
        Command<Talk2ExNarration>("Narration"),
        Command<Talk2ExNarrationClose>("NarrationClose"),
        Command<Talk2ExDelay>("Delay"),
        Command<Talk2ExSetSubImage>("SetSubImage"),
        Command<Talk2ExTweenSubImage>("TweenSubImage"),
        Command<Talk2ExSetSubIllustImage>("SetSubIllustImage"),
        Command<Talk2ExPlaySfx>("PlaySfx"),
        Command<Talk2ExOpenTransition>("OpenTransition"),
        Command<Talk2ExCloseTransition>("CloseTransition"),
        Command<Talk2ExSetVisibleView>("SetVisibleView"),
        Command<Talk2ExFinishTransition>("FinishTransition"),
        Command<Talk2ExSetFx>("SetFx"),
        Command<Talk2ExPlayFx>("PlayFx"),
        Command<Talk2ExStopFx>("StopFx"),
        Command<Talk2ExTweenMoveFx>("TweenMoveFx"),
        Command<Talk2ExEmoticonActor>("EmoticonActor"),
        Command<Talk2ExTweenBgColor>("TweenBgColor"),
        Command<Talk2ExTweenStopBgColor>("TweenStopBgColor"),
        Command<Talk2ExSetObject>("SetObject"),
        Command<Talk2ExActiveObject>("ActiveObject"),
        Command<Talk2ExPlayBGM>("PlayBGM"),
    };
    return commands.Find(EnumName(type));
}

// What the ID of a command counts. Each kind has its own numbers.
std::string_view KindOfID(std::string_view command) {
    for (const std::string_view kind : {"Actor", "Image", "Fx"})
        if (command.ends_with(kind)) return kind;
    return "Object";
}

// Gives the first fault found, or an empty string. A dynamic_cast to another command's class
// yields null, so each check touches only its own kind.
std::string FaultOfValues(const Talk2Data& row) {
    const Talk2ExBaseData* data = row.ExtraData.get();
    if (row.IsEndless() && row.IsWaitForFinish) return "it never finishes, so nobody can wait for that";
    if (const auto* it = dynamic_cast<const Talk2ExAnmActor*>(data); it && it->Anm != "Idle" && it->Anm != "Run")
        return "an actor can only be Idle or Run";
    if (const auto* it = dynamic_cast<const Talk2ExMentActor*>(data); it && (it->MentType < 0 || it->MentType > 2))
        return "MentType is 0, 1 or 2";
    // From matters only if the change takes time; with a Duration of 0 it may be left empty, but
    // To must always be a colour.
    if (const auto* it = dynamic_cast<const Talk2ExTweenBgColor*>(data))
        if (!ReadColor(it->To) || (it->Duration > 0 && !ReadColor(it->From))) return "From or To is no colour";
    return {};
}

}  // namespace

std::vector<std::string> Talk2Table::LoadSource(std::string_view file, std::string_view text) {
    std::vector<std::string> faults = GroupTable::LoadSource(file, text);
    // The checks below need rows that were read in full, so they wait until the reading itself
    // gives no fault.
    if (!faults.empty()) return faults;
    std::set<std::tuple<int32_t, std::string_view, int32_t>> onStage;  // by scene, kind and ID
    for (const Talk2Data& row : Values()) {
        const std::string command = EnumName(row.TalkActionType);
        std::string fault = FaultOfValues(row);
        if (const auto* thing = dynamic_cast<const Talk2ExWithID*>(row.ExtraData.get())) {
            const std::tuple key(row.Group, KindOfID(command), thing->ID);
            // A Set command enters its ID before the test, so it passes by itself. IDs are never
            // taken out, and since the scene is part of the key, actor 1 set in scene 5 does not
            // count for scene 6.
            if (command.starts_with("Set")) onStage.insert(key);
            // Replaces a fault of the values, if there was one, so a row gives one line at most.
            if (!onStage.contains(key)) fault = Format("no earlier row of the scene sets the ID {0}", thing->ID);
        }
        if (!fault.empty()) faults.push_back(Format("{0}: row {1}, {2}: {3}", file, row.Index, command, fault));
    }
    return faults;
}

// Only these two commands have a Loop, and a negative one means without end. With a Duration of 0
// a tween is not endless whatever its Loop says.
bool Talk2Data::IsEndless() const {
    const auto loops = [](const auto* tween) { return tween && tween->Duration > 0 && tween->Loop < 0; };
    return loops(dynamic_cast<const Talk2ExTweenRotateActor*>(ExtraData.get())) ||
           loops(dynamic_cast<const Talk2ExTweenBgColor*>(ExtraData.get()));
}

void Talk2Data::ReadTail(ByteReader& from) {
    // Relies on TalkActionType being read already, since the tail itself does not say which class
    // it holds.
    const auto* command = CommandOf(TalkActionType);
    if (!command) throw BadData("a talk has no command " + EnumName(TalkActionType));
    ExtraData = command->Make();
    command->Class().Read(ExtraData.get(), from);
}

void Talk2Data::WriteTail(ByteWriter& to) const {
    const auto* command = CommandOf(TalkActionType);
    // A row whose parameters were never made cannot be written either, because reading it back
    // would expect them.
    if (!command || !ExtraData) throw BadData("a talk has no command " + EnumName(TalkActionType));
    command->Class().Write(ExtraData.get(), to);
}

std::string Talk2Data::WhenColumnsRead() {
    const auto* command = CommandOf(TalkActionType);
    if (!command) return "a talk has no command " + EnumName(TalkActionType);
    ExtraData = command->Make();
    // Sheets may write the quotes of JSON as backquotes, and guard a cell with apostrophes.
    std::string text = Param.empty() ? "{}" : std::exchange(Param, {});
    // Every apostrophe goes, also one inside a value. A cell '{`ID`:3}' thus becomes {"ID":3}.
    std::erase(text, '\'');
    std::ranges::replace(text, '`', '"');
    std::string fault;
    FieldReader reader("Param", FieldReader::Unknown::Fault);
    if (const auto json = Json::Parse(text, &fault)) command->Class().Read(ExtraData.get(), *json, reader);
    // If the JSON cannot be parsed, the reader has seen nothing and is still Ok, so the parser's
    // fault is given. Otherwise it is the reader's first fault, or an empty string for success.
    return reader.Ok() ? fault : reader.Faults().front();
}
