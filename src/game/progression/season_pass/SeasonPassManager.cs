/// <summary>Not built yet: will manage the season pass.</summary>
public class SeasonPassManager : SingletonManagerBase<SeasonPassManager>
{
    /// <summary>The pass of the current season. Null between seasons.</summary>
    public SeasonPass? SeasonPass => null;

    public bool HasSeasonPassBeenVisitedSinceNewPass() => true;
}
