/// <summary>The screens of the match-3 game.</summary>
public class Match3UI : BehaviourBase
{
    public UI_CasualGameSlideshow? tutorialSlideshow;

    public void HideSplashScreen() { }
    public void ShowHUD() { }
    public void ClearMeters() { }
    public void ClearScoreMeter() { }
    public void OnLevelScoreMeterUpdated(Match3LevelObjectiveTrackingInfo? scoreTrackedObjective) { }
    public void SetLevelText(int inLevelNumber) { }
    public void SetLevelObjectiveUI(
        List<SpecialOrderType> inSpecialOrders, IReadOnlyList<Match3LevelObjectiveTrackingInfo> inTrackingInfo, bool doLevelObjectiveTween) { }
    public void UpdateSpecialOrderObjectiveUI(Match3LevelObjectiveTrackingInfo inTrackingInfo) { }
    public void OnPowerupUsed() { }
    public void OnBoosterComboActivated_DoublePeacock() { }
    public void PlayLevelCompleteFx() { }
    public void DisableLevelCompleteFx() { }
    public void ShowSyncingPopup() { }
    public void HideSyncingPopup() { }
    public void ShowScoreFlashup(int inScore, Color inColor, bool doMovement, Vector3 inPosition) { }
    public void ShowResultsScreen(
        int inLevel, float inLevelProgress, int inScore, IReadOnlyDictionary<Match3Reward, int> rewardCounts, bool isGameProgress) { }
}
