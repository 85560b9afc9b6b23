/// <summary>
/// Knows which pieces of the puzzles the player has earned. The server keeps the counts, and sends them when a move has ended.
/// </summary>
public class Match3AchievementTracker : BehaviourBase
{
    private const float CheckPause = 0.5f;

    /// <summary>The player has earned a piece. Passes puzzle and piece.</summary>
    [Runtime] public readonly NumberPairEvent achievementUnlocked = new();

    private readonly HashSet<(int Puzzle, int Piece)> _completed = [];
    private CachedUserVar? _counts;
    private bool _knowsCompleted;
    private float _checkIn;

    private static Match3DefComponent? Data => Match3Game.instance.OrNull()?.GameData;

    public IReadOnlyList<Match3AchievementPuzzle> Puzzles => Data?.achievementPuzzles ?? [];

    public long ProgressOf(Match3Achievement achievement) =>
        (_counts ??= new CachedUserVar(Data?.persistentAchievementDataUserVarDefId ?? "")).GetValue(Data?.IndexOf(achievement.achievementType) ?? 0);

    public bool IsCompleted(Match3Achievement achievement) => ProgressOf(achievement) >= achievement.threshold;

    /// <summary>What the player has to do for a piece, and how far that is.</summary>
    public string TextOf(Match3Achievement achievement)
    {
        var count = achievement.achievementType;
        string text = LocalizationChartData.Format(Data?.FindTypeData(count)?.text ?? "", Math.Min(ProgressOf(achievement), achievement.threshold),
            achievement.threshold);
        return count == count.OfAllGames() ? text : LocalizationChartData.Format(LocalizationDefDefines.ORCHARD_INONEGAME, text);
    }

    protected override void OnUpdate()
    {
        _checkIn -= Clock.DeltaTime;
        if (_checkIn > 0 || Data is null)
            return;
        _checkIn = CheckPause;
        for (int puzzle = 0; puzzle < Puzzles.Count; puzzle++)
        {
            for (int piece = 0; piece < Puzzles[puzzle].achievements.Count; piece++)
            {
                if (!_completed.Contains((puzzle, piece)) && IsCompleted(Puzzles[puzzle].achievements[piece]))
                {
                    _completed.Add((puzzle, piece));
                    if (_knowsCompleted)
                        achievementUnlocked.Raise(puzzle, piece);
                }
            }
        }
        _knowsCompleted = true;
    }
}
