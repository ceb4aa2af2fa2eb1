/*
 * Fills the cells for rewards, passes and missions from their rows. What is lit, locked or can be
 * pressed follows from the claim, which is worked out per reward, and both larger cells leave the
 * reward itself to UIRewardSlotCell.
 */
#include "game/ui/framework/cells/ClaimCells.h"

eUIStateType StateOf(eClaim claim) {
    if (claim == eClaim::Open) return eUIStateType::Normal;
    // What is neither Open nor Geted can be claimed and gets the Active look.
    return claim == eClaim::Geted ? eUIStateType::Disable : eUIStateType::Active;
}

void UIRewardSlotCell::Setup(const ItemInfo* reward, eClaim claim, bool isLocked) {
    // Without a reward the whole cell goes dark; a later one switches it on again.
    Object().SetActive(reward);
    if (!reward) return;
    ItemSlotCell->Setup(*reward);
    Getable->SetActive(claim == eClaim::Getable);
    Geted->SetActive(claim == eClaim::Geted);
    Lock->SetActive(isLocked);
}

void UIPassSlotCell::Show(PassRow& row) {
    TextIndex->Set(row.Label);
    if (ImageActorPortrait) ImageActorPortrait->ShowIcon("ActorPortraitAtlas", row.Portrait);
    if (PostionUIHeroView) PostionUIHeroView->Show(row.Figure, Life());
    // In a pass a reward that is still Open shows the lock; mission rewards leave that argument
    // out.
    Item1SlotCell->Setup(row.Reward1, row.Claim1, row.Claim1 == eClaim::Open);
    Item2SlotCell->Setup(row.Reward2, row.Claim2, row.Claim2 == eClaim::Open);
    GetedMark->SetActive(row.IsGeted());
    GetedLineTop->SetActive(row.IsGeted());
    GetedLineBottom->SetActive(row.IsNextGeted);
}

void UIMissionSlotCell::Show(MissionRow& row) {
    const eClaim claim = row.Claim();
    State->Setup(StateOf(claim));
    RewardSlotCell->Setup(row.Reward.get(), claim);
    TextFlavor->Set(row.Flavor);
    TextFlavor->Object().SetActive(!row.Flavor.empty());
    TextExplain->Set(row.Explain);
    TextProgress->Set(row.ProgressText());
    // Once the reward can be claimed there is nowhere left to go, so the button shows only while
    // Open.
    ButtonGoto->SetActive(row.CanGo && claim == eClaim::Open);
}
