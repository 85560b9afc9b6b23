/// <summary>Snails race to a line. Whoever gets there first has won.</summary>
public class RaceController : QuickGamesBase
{
    private const string BestKey = "SnailRace_Best";

    /// <summary>Times in seconds. Players who are quicker get silver or gold.</summary>
    private const float SilverTime = 13, GoldTime = 10;

    /// <summary>How the player's racer looks in each of its steps.</summary>
    public List<Sprite> playerSprites = [];
    public List<Sprite> enemySprites = [];

    [Authored] private RaceTrack _track;

    protected override IEnumerator ShowIntro()
    {
        if (_quickGamesHUD.Exists())
            yield return _quickGamesHUD.ShowStart();
        yield return _track.CountDown();
        yield return base.ShowIntro();
    }

    /// <param name="isFirst">Whether the player's racer has reached the line before all others.</param>
    /// <param name="seconds">How long the race has taken.</param>
    public void Finish(bool isFirst, float seconds)
    {
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        QuickGamesResults = isFirst ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        if (isFirst)
        {
            QuickGameRewardTier = seconds < GoldTime ? EQuickGameRewardTier.GOLD
                : seconds < SilverTime ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
            ShowBest(seconds);
        }
        QuickGameResults();
    }

    private void ShowBest(float seconds)
    {
        var saved = CoreLocalSaveManager.instance;
        float best = MathF.Min(seconds, saved.GetFloat(BestKey, float.MaxValue, true));
        saved.SetFloat(BestKey, best, true);
        string time = best.ToString("0.0", LocalizationChartData.CurrentCulture);
        _quickGamesHUD.OrNull()?.SetResult(LocalizationChartData.Format(LocalizationDefDefines.RACE_BEST, time));
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
