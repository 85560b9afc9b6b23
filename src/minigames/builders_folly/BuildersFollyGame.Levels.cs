using LevelGoal = BuildersFollyLevel_Scriptable.BuildersFollyGoal;
using static BuildersFollyResource;

// The levels: which of them are open, and what they ask for.
public partial class BuildersFollyGame
{
    /// <summary>The points that open the next level.</summary>
    public const int PointsToPass = 10;

    /// <summary>True once the player has passed all normal levels, if there are expert levels.</summary>
    public bool ExpertModeUnlocked => buildersFollyData.ExpertLevels.Length > 0 && BuildersFollyRules.IsExpertOpen(
        buildersFollyData.FurnitureLevels[^1].highScore, i => expertLevelScoresUserVar.userVarDefId.Length > 0 ? expertLevelScoresUserVar[i] : 0);

    /// <summary>The levels of the present mode.</summary>
    public BuildersFollyLevel_Scriptable[] Levels =>
        gameMode == EGameMode.Expert ? buildersFollyData.ExpertLevels : buildersFollyData.FurnitureLevels;

    public int SelectedIndex
    {
        get => gameMode == EGameMode.Expert ? selectedExpertLevelIndex : selectedLevelIndex;
        set
        {
            if (gameMode == EGameMode.Expert)
                selectedExpertLevelIndex = value;
            else
                selectedLevelIndex = value;
        }
    }

    /// <summary>Reads the player's results, and opens the levels up to the first one that isn't passed.</summary>
    public void InitLevels(BuildersFollyLevel_Scriptable[] levels, EGameMode mode)
    {
        var scores = mode == EGameMode.Expert ? expertLevelScoresUserVar : levelScoresUserVar;
        int[] known = [.. levels.Select((_, i) => scores.userVarDefId.Length > 0 ? (int)scores[i] : 0)];
        InitLevels(levels, known);
        // Authors can add levels before those that the player has passed. These stay open, and so do the next ones.
        for (int i = 0; i < levels.Length; i++)
        {
            if (BuildersFollyRules.IsOpen(i, place => known[place]))
                (levels[i].isUnlocked, levels[i].highScore) = (true, known[i]);
        }
    }

    public static void InitLevels(BuildersFollyLevel_Scriptable[] levels, int[] scores)
    {
        bool isLocked = false;
        for (int i = 0; i < levels.Length; i++)
        {
            (levels[i].levelIndex, levels[i].highScore) = (i, scores[i]);
            levels[i].isUnlocked = !isLocked && (i == 0 || scores[i - 1] >= PointsToPass);
            // A result behind a locked level can't be the player's own. It is dropped when the level after it is looked at.
            if (isLocked && levels[i - 1].highScore >= PointsToPass)
                levels[i - 1].highScore = 0;
            isLocked |= !levels[i].isUnlocked;
        }
    }

    public void SetCurrentLevel() => currentLevelData = Levels[SelectedIndex];

    public bool HasNextLevel => SelectedIndex + 1 < Levels.Length;

    /// <returns>False after the last level.</returns>
    public bool UnlockNextLevel() => HasNextLevel && (Levels[SelectedIndex + 1].isUnlocked = true);

    /// <summary>Selects the last level that is open: the first one that the player hasn't passed, if there is one.</summary>
    public void SelectOpenLevel()
    {
        SelectedIndex = Math.Max(0, Array.FindLastIndex(Levels, static level => level.isUnlocked));
        SetCurrentLevel();
    }

    /// <returns>False after the last level.</returns>
    public bool NextLevel()
    {
        if (!HasNextLevel)
            return false;
        SelectedIndex++;
        SetCurrentLevel();
        return true;
    }

    /// <summary>Counts the points for what arrives at the delivery tiles. Each delivery counts for one goal.</summary>
    /// <param name="delivered">The product and the colour at the end of each path. Null where nothing arrives.</param>
    /// <returns>The points of all goals.</returns>
    public static int CountGoals(LevelGoal[] goals, IEnumerable<(BuildersFollyResource Product, EResourceColor Color)?> delivered)
    {
        var left = delivered.ToList();
        foreach (var goal in goals)
        {
            int match = left.FindIndex(one => one is { } found && ReferenceEquals(found.Product, goal.goalResource) && found.Color == goal.dyeColor);
            goal.newpoints = match < 0 ? 0 : goal.goalPoints;
            if (match >= 0)
                left.RemoveAt(match);
        }
        return goals.Sum(static goal => goal.newpoints);
    }

    /// <summary>The message that tells the server which goals the board fulfils. The last goal comes first.</summary>
    public BuildersFollyResultsRequest ResultsOf(LevelGoal[] goals) =>
        new(goals.Reverse().Where(static goal => goal.newpoints != 0).Select(ProductOf));

    private BuildersFollyRules.Product ProductOf(LevelGoal levelGoal)
    {
        var goal = new BuildersFollyGoal();
        buildersFollyData.SetGoal(ref goal, levelGoal);
        return new BuildersFollyRules.Product(goal.resourceIndex, goal.stationIndex, goal.dyeIndex);
    }
}
