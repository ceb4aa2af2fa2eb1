#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/data/base/GroupTable.h"
#include "game/data/base/TailedRow.h"

// A story scene is the rows of one Group in table order; each row is one command with its own parameters.
// Positions and sizes are those of the stage, times are seconds, texts and names are text keys. An ID is the
// number under which the stage keeps an actor, a picture, an effect or an object for later rows.

ENUM(eTalk2ActionType, int32_t, None = 0, SetBg, SetActor, FlipActor, AnmActor, TweenAlphaActor, TweenMoveActor,
     TweenScaleActor, TweenRotateActor, ShakeActor, ShakeCamera, MentActor, MentCloseActor, Narration,
     NarrationClose, Delay, SetSubImage, TweenSubImage, SetSubIllustImage, PlaySfx, OpenTransition,
     CloseTransition, SetVisibleView, FinishTransition, SetFx, PlayFx, StopFx, TweenMoveFx, EmoticonActor,
     TweenBgColor, TweenStopBgColor, SetObject, ActiveObject, PlayBGM)

// The parameters of a command: the class named "Talk2Ex" and the name of the command.
struct Talk2ExBaseData {
    virtual ~Talk2ExBaseData() = default;
};
// Of a command that sets an actor, a picture, an effect or an object, or that needs one to be set.
struct Talk2ExWithID : Talk2ExBaseData {
    int32_t ID = 0;
};

struct Talk2ExSetBg : Talk2ExBaseData {
    std::string Atlas, Sprite;
    int32_t Width = 720, Height = 350;
    FIELDS(Atlas, Sprite, Width, Height)
};
struct Talk2ExSetActor : Talk2ExWithID {
    std::string Address;
    float X = 0, Y = 0;
    FIELDS(ID, Address, X, Y)
};
struct Talk2ExFlipActor : Talk2ExWithID {
    bool FlipX = false;
    FIELDS(ID, FlipX)
};
struct Talk2ExAnmActor : Talk2ExWithID {
    std::string Anm;
    FIELDS(ID, Anm)
};
struct Talk2ExTweenAlphaActor : Talk2ExWithID {
    float From = 0, To = 0, Duration = 0;
    FIELDS(ID, From, To, Duration)
};
struct Talk2ExTweenMoveActor : Talk2ExWithID {
    float FromX = 0, FromY = 0, ToX = 0, ToY = 0, Duration = 0;
    FIELDS(ID, FromX, FromY, ToX, ToY, Duration)
};
struct Talk2ExTweenScaleActor : Talk2ExWithID {
    float From = 0, To = 0, Duration = 0;
    FIELDS(ID, From, To, Duration)
};
struct Talk2ExTweenRotateActor : Talk2ExWithID {
    float From = 0, To = 0, Duration = 0;
    int32_t Loop = 1;
    FIELDS(ID, From, To, Duration, Loop)
};
struct Talk2ExShakeActor : Talk2ExWithID {
    float Strength = 0, Duration = 0;
    int32_t Vibrato = 0;
    FIELDS(ID, Strength, Duration, Vibrato)
};
struct Talk2ExShakeCamera : Talk2ExBaseData {
    float Strength = 0, Duration = 0;
    int32_t Vibrato = 0;
    FIELDS(Strength, Duration, Vibrato)
};
struct Talk2ExMentActor : Talk2ExWithID {
    float Y = 0;
    std::string Ment, Name;
    float Duration = 0;
    int32_t MentType = 0;
    FIELDS(ID, Y, Ment, Name, Duration, MentType)
};
struct Talk2ExMentCloseActor : Talk2ExWithID {
    FIELDS(ID)
};
struct Talk2ExNarration : Talk2ExBaseData {
    float X = 0, Y = 0;
    std::string Ment;
    float Duration = 0;
    FIELDS(X, Y, Ment, Duration)
};
struct Talk2ExNarrationClose : Talk2ExBaseData {
    FIELDS()
};
struct Talk2ExDelay : Talk2ExBaseData {
    float Duration = 0;
    FIELDS(Duration)
};
struct Talk2ExSetSubImage : Talk2ExWithID {
    float X = 0, Y = 0;
    std::string Atlas, Sprite;
    int32_t Width = 100, Height = 100;
    FIELDS(ID, X, Y, Atlas, Sprite, Width, Height)
};
struct Talk2ExTweenSubImage : Talk2ExWithID {
    float From = 0, To = 0, Duration = 0;
    FIELDS(ID, From, To, Duration)
};
struct Talk2ExSetSubIllustImage : Talk2ExWithID {
    float X = 0, Y = 0;
    std::string Address;
    int32_t Width = 100, Height = 100;
    FIELDS(ID, X, Y, Address, Width, Height)
};
struct Talk2ExPlaySfx : Talk2ExBaseData {
    std::string Address;
    FIELDS(Address)
};
struct Talk2ExOpenTransition : Talk2ExBaseData {
    FIELDS()
};
struct Talk2ExCloseTransition : Talk2ExBaseData {
    FIELDS()
};
struct Talk2ExSetVisibleView : Talk2ExBaseData {
    bool Visible = false;
    FIELDS(Visible)
};
struct Talk2ExFinishTransition : Talk2ExBaseData {
    FIELDS()
};
struct Talk2ExSetFx : Talk2ExWithID {
    std::string Address;
    FIELDS(ID, Address)
};
struct Talk2ExPlayFx : Talk2ExWithID {
    float X = 0, Y = 0;
    FIELDS(ID, X, Y)
};
struct Talk2ExStopFx : Talk2ExWithID {
    FIELDS(ID)
};
struct Talk2ExTweenMoveFx : Talk2ExWithID {
    float FromX = 0, FromY = 0, ToX = 0, ToY = 0, Duration = 0;
    FIELDS(ID, FromX, FromY, ToX, ToY, Duration)
};
struct Talk2ExEmoticonActor : Talk2ExWithID {
    float Y = 0, Duration = 0;
    std::string Sprite;
    int32_t Width = 100, Height = 100;
    FIELDS(ID, Y, Duration, Sprite, Width, Height)
};
struct Talk2ExTweenBgColor : Talk2ExBaseData {
    std::string From, To;
    float Duration = 0;
    int32_t Loop = 0;
    FIELDS(From, To, Duration, Loop)
};
struct Talk2ExTweenStopBgColor : Talk2ExBaseData {
    FIELDS()
};
struct Talk2ExSetObject : Talk2ExWithID {
    float X = 0, Y = 0;
    std::string Address;
    FIELDS(ID, X, Y, Address)
};
struct Talk2ExActiveObject : Talk2ExWithID {
    bool Active = false;
    FIELDS(ID, Active)
};
struct Talk2ExPlayBGM : Talk2ExBaseData {
    std::string Address;
    bool KeepClosed = false;
    FIELDS(Address, KeepClosed)
};

struct Talk2Data {
    int32_t Index = 0;
    int32_t Group = 0;
    eTalk2ActionType TalkActionType = eTalk2ActionType::None;
    bool IsWaitForFinish = false;  // go on when the stage has done it
    bool IsWaitForClick = false;   // and the player has tapped
    std::shared_ptr<Talk2ExBaseData> ExtraData;
    std::string Param;  // the parameters as a table source writes them

    template <class Payload>
    const Payload& As() const {
        return dynamic_cast<const Payload&>(*ExtraData);
    }
    bool IsEndless() const;  // a tween that loops for ever: nobody can wait for it

    void ReadTail(ByteReader& from);
    void WriteTail(ByteWriter& to) const;
    std::string WhenColumnsRead();

    FIELDS(Index, Group, TalkActionType, IsWaitForFinish, IsWaitForClick, OnlyColumns(Param))
};
class Talk2Table : public GroupTable<Talk2Data> {
public:
    // Also names the rows that no stage could perform.
    std::vector<std::string> LoadSource(std::string_view file, std::string_view text) override;
};

ENUM(eTalkActionType, int32_t, None = 0, Ment, Shake, ShakeRelease)

// A row of the short talks: somebody says a line, or the picture shakes.
struct TalkData {
    int32_t Index = 0;
    int32_t Group = 0;
    eTalkActionType TalkActionType = eTalkActionType::None;
    std::string TParam1;  // the speaker's name
    std::string TParam2;  // the line
    float FParam1 = 0;    // the speaker's group; how many seconds to shake
    float FParam2 = 0;    // how strongly

    FIELDS(Index, Group, TalkActionType, TParam1, TParam2, FParam1, FParam2)
};
class TalkTable : public GroupTable<TalkData> {};
