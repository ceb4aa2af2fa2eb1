#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

// The dormitory's clock comes along, as the lobby shows when its jar is full.
struct SC_Login : Reply<ePacketType::Login, AccountSnapshot, WithDormitoryMain> {};
// The server notes the sign-in, of which the account shows nothing.
struct CS_Login : Query<"Account/Login", SC_Login> {
    std::string DUID;
    int32_t AccountType = 0;
    FIELDS(DUID, AccountType)
};

struct SC_AccountCreate : Reply<ePacketType::AccountCreate> {};
struct CS_AccountCreate : Request<"Account/Create", SC_AccountCreate, eSend::Once> {
    std::string UserId;
    FIELDS(UserId)
};

struct SC_AccountGet : Reply<ePacketType::AccountGet, WithLastPID, AccountSnapshot, WithDormitoryMain> {};
struct CS_AccountGet : Query<"Account/Get", SC_AccountGet> {};

struct SC_AccountDelete : Reply<ePacketType::AccountDelete> {};
// It counts only as long as no later change was carried out: who plays on has heard that it failed. When its
// answer is lost, whoever asked looks whether there still is an account, and nobody else.
struct CS_AccountDelete : Request<"Account/Delete", SC_AccountDelete, eSend::Once> {
    static constexpr bool IsNumbered = true, LeavesDoubt = false;
};

struct SC_AccountBirthDay : Reply<ePacketType::AccountBirthDay> {};
struct CS_AccountBirthDay : Request<"Account/BirthDay", SC_AccountBirthDay> {
    std::string Day;
    FIELDS(Day)
};

struct SC_ChangeNickName : Reply<ePacketType::ChangeNickName> {};
struct CS_ChangeNickName : Request<"Account/ChangeNickName", SC_ChangeNickName, eSend::Once> {
    std::string NickName;
    FIELDS(NickName)
};

struct SC_ChangePortrait : Reply<ePacketType::ChangePortrait> {
    int32_t Portrait = 0;
    FIELDS_OF(Reply, Portrait)
};
struct CS_ChangePortrait : Request<"Account/ChangePortrait", SC_ChangePortrait, eSend::Once> {
    int32_t ItemIndex = 0;
    FIELDS(ItemIndex)
};

struct SC_ChangeAccountType : Reply<ePacketType::ChangeAccountType, WithPID, WithRewards> {};
struct CS_ChangeAccountType : Request<"Account/ChangeAccountType", SC_ChangeAccountType, eSend::Once> {};

struct SC_GetTime : Reply<ePacketType::GetTime> {
    int64_t Time = 0;
    FIELDS_OF(Reply, Time)
};
struct CS_GetTime : Query<"Account/GetTime", SC_GetTime> {};

struct SC_GetRemoteConfig : Reply<ePacketType::GetRemoteConfig> {
    std::string AOSVersion, IOSVersion;
    int32_t Discord = 0;
    bool Live = false;
    FIELDS_OF(Reply, AOSVersion, IOSVersion, Discord, Live)
};
struct CS_GetRemoteConfig : Query<"Remote/GetRemoteConfig", SC_GetRemoteConfig, eSend::Get> {};

// A mail can bring anything.
struct SC_MailOpen : Reply<ePacketType::MailOpen, WithPID, WithMailedStamina, WithCharacters, WithEquips, WithGems,
                           WithCards, WithCostumes, WithRewards> {
    int32_t DeleteMailIndex = 0;
    FIELDS_OF(Reply, DeleteMailIndex)
};
struct CS_MailOpen : Request<"Mail/Open", SC_MailOpen> {
    int32_t MailIndex = 0;
    FIELDS(MailIndex)
};

struct SC_MailOpens : Reply<ePacketType::MailOpens, WithPID, WithMailedStamina, WithCharacters, WithEquips,
                            WithGems, WithCards, WithCostumes, WithRewards> {
    std::vector<int32_t> DeleteMailIndexs;
    FIELDS_OF(Reply, DeleteMailIndexs)
};
struct CS_MailOpens : Request<"Mail/Opens", SC_MailOpens> {
    std::vector<int32_t> MailIndexs;
    FIELDS(MailIndexs)
};

struct SC_MailGetList : Reply<ePacketType::MailGetList, WithMails> {};
struct CS_MailGetList : Query<"Mail/GetList", SC_MailGetList> {};
