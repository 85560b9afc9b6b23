/// <summary>The season pass.</summary>
public class SeasonPassManager : SingletonManagerBase<SeasonPassManager>
{
    /// <summary>None outside the seasons.</summary>
    public SeasonPass? SeasonPass => null;

    public bool HasSeasonPassBeenVisitedSinceNewPass() => true;
}
