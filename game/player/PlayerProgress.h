#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/data/TutorialType.h"
#include "game/player/PlayerDataManager.h"

class AuthService;
enum class eCurriculumType : int32_t;
enum class eWeaponType : uint8_t;
struct AbilityTestServerInfo;
struct AbilityTestStageInfo;
struct AbilityTestStageServerInfo;
struct AcademyExpData;
struct ClassInfo;
struct ClassServerInfo;
struct ComicsData;
struct CurriculumData;
struct CurriculumInfo;
struct CurriculumServerInfo;
struct IntensiveMajorData;
struct IntensiveMajorServerInfo;
struct LeaderboardInfo;
struct LeaderboardOlympiadServerInfo;
struct LeaderboardServerInfo;
struct OlympiadData;
struct OlympiadLeaderboardWrapInfo;
struct StageInfo;
struct StageServerInfo;

// Who the player is and how far they have come, in stages and in the academy.
class PlayerProgress {
public:
    explicit PlayerProgress(PlayerDataManager& player) : _player(player), _data(player.Data) {}

    std::string GetNickName() const;  // empty until one is chosen
    // What is shown: the chosen one, else one made of the id of who is signed in.
    std::string GetNickName(const AuthService& auth) const;
    static std::string GetNickName(std::string_view userId) { return "USER_" + std::string(userId.substr(0, 4)); }
    // The teacher on a profile picture, and which of the teacher's pictures it is.
    std::pair<int32_t, int32_t> GetPortrait() const;
    static std::pair<int32_t, int32_t> GetPortrait(int32_t portrait);

    const AcademyExpData* GetCurrentAcadamyRankData() const;
    int32_t GetAcademyRank() const;
    std::string GetAcademyRankText() const;
    float GetCurrentAcadamyRankRate() const;  // the way to the next one

    // Also answers for tutorials that the device keeps.
    bool IsClearTutorial(eTutorialType tutorial) const;

    // Nothing for a stage that was never played.
    std::shared_ptr<StageInfo> GetStageInfo(int32_t stage) const;
    bool IsClearStage(int32_t stage) const;
    bool IsClearStageMission(int32_t stage, int32_t mission) const;
    std::shared_ptr<StageInfo> GetLastClearStageInfo() const;
    int32_t GetFarmingStageMaxLevel() const;

    // Every class of the table has a record, also one that was never raised.
    std::shared_ptr<ClassInfo> GetClassInfo(int32_t index) const;

    std::shared_ptr<CurriculumInfo> GetCurriculumInfo(int32_t curriculum) const;
    std::vector<std::shared_ptr<CurriculumInfo>> GetBattleCurriculumInfos() const;
    std::vector<std::shared_ptr<CurriculumInfo>> GetSupportCurriculumInfos() const;
    int32_t GetCurriculumLevel(int32_t curriculum) const;
    // 0 is no curriculum, which is open to everybody.
    bool IsOpenCurriculum(int32_t curriculum) const;
    bool IsCurriculumMaxLevel(const CurriculumData& row) const;

    std::shared_ptr<AbilityTestStageInfo> GetStageAbilityTestInfo(int32_t stage) const;
    bool IsClearStageAbilityTest(int32_t stage) const;
    bool IsClearAbilityTest() const;  // all stages of the present season
    bool IsGetedStageAbilityTestReward(int32_t stage) const;
    uint32_t GetStageAbilityTestBestScore(int32_t stage) const;
    // The season of today.
    const OlympiadData* GetActiveOlympiadData() const;

    // Rankings as they were fetched within the last hour; nothing when they have to be fetched again.
    const std::vector<LeaderboardInfo>* GetLeaderboardInfo(int32_t stage) const;
    const OlympiadLeaderboardWrapInfo* GetLeaderboardOlympiadInfo(int32_t stage) const;

    static std::vector<const IntensiveMajorData*> GetIntensiveMajorDatas(eWeaponType weapon);
    static int32_t GetIntensiveMajorEnchantMaterialItemIndex(eWeaponType weapon);
    bool IsIntensiveMajorMaxLevel(eWeaponType weapon) const;  // in all of its slots
    // When the teacher's time is over and the reward can be had.
    std::optional<DateTime> IntensiveMajorEnd() const;
    // Teachers open with the total level. Whether one has since the player last looked at them, or logged in.
    bool IsIntensiveMajorTeacherNew() const;
    void SetLastIntensiveMajorTeacherOpenLevel();  // the player looks at them

    bool IsActiveComicsData(const ComicsData& comic) const;

    // For screens, once the server has accepted them: its reply doesn't bring them back.
    void SetupNickName(const std::string& nickName);
    void SetupBirthDay(const std::string& day);

    // What replies call.
    void SetupPortrait(int32_t portrait);
    void SetupTutorial(int32_t tutorial);
    void SetupTutorial2(const std::vector<int32_t>& bits);
    void SetupStageInfo(const std::map<int32_t, StageServerInfo>& infos);
    void SetupStageInfo(int32_t stage, uint32_t bestScore, uint32_t clearCount);
    void SetupStageInfo(int32_t stage, uint8_t fixReward);
    void SetupStageMissionInfo(int32_t stage, int32_t mission);
    void ResetClassInfos();
    void SetupClassInfo(const std::map<int32_t, ClassServerInfo>& infos);
    void SetupCurriculumInfos(const std::map<int32_t, CurriculumServerInfo>& infos);
    void SetupAbilityTestInfo(const AbilityTestServerInfo& info);
    void SetupAbilityTestStageInfos(const std::map<int32_t, AbilityTestStageServerInfo>& infos);
    void SetupLeaderboard(int32_t stage, const std::optional<std::vector<LeaderboardServerInfo>>& infos);
    void SetupLeaderboardOlympiad(int32_t stage,
                                  const std::optional<std::vector<LeaderboardOlympiadServerInfo>>& infos,
                                  const LeaderboardOlympiadServerInfo& owner);
    void SetupIntensiveMajorInfo(const IntensiveMajorServerInfo& info);
    void SetupIntensiveMajorEnchant(int32_t weapon, const std::vector<int32_t>& success);

private:
    std::vector<std::shared_ptr<CurriculumInfo>> OpenCurriculums(eCurriculumType type) const;
    StageInfo* NeedStageInfo(int32_t stage);
    int32_t LastOpenTeacher() const;

    PlayerDataManager& _player;
    PlayerData& _data;
    int32_t _lastIntensiveMajorTeacher = 0;
};
