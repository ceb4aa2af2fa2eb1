#include "game/data/TalkTables.h"

#include <algorithm>
#include <utility>

namespace {

template <class T>
MadeByName<Talk2ExBaseData> Command(std::string_view name) {
    return Entry<T, Talk2ExBaseData>(name);
}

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

}  // namespace

void Talk2Data::ReadTail(ByteReader& from) {
    const auto* command = CommandOf(TalkActionType);
    if (!command) throw BadData("a talk has no command " + EnumName(TalkActionType));
    ExtraData = command->Make();
    command->Class().Read(ExtraData.get(), from);
}

void Talk2Data::WriteTail(ByteWriter& to) const {
    const auto* command = CommandOf(TalkActionType);
    if (!command || !ExtraData) throw BadData("a talk has no command " + EnumName(TalkActionType));
    command->Class().Write(ExtraData.get(), to);
}

std::string Talk2Data::WhenColumnsRead() {
    const auto* command = CommandOf(TalkActionType);
    if (!command) return "a talk has no command " + EnumName(TalkActionType);
    ExtraData = command->Make();
    // Sheets may write the quotes of JSON as backquotes.
    std::string text = Param.empty() ? "{}" : std::exchange(Param, {});
    std::ranges::replace(text, '`', '"');
    std::string fault;
    FieldReader reader("Param", FieldReader::Unknown::Fault);
    if (const auto json = Json::Parse(text, &fault)) command->Class().Read(ExtraData.get(), *json, reader);
    return reader.Ok() ? fault : reader.Faults().front();
}
