/// <summary>Keeps what the current level asks for, and counts how far the player is.</summary>
public class Match3LevelObjectiveTracker : BehaviourBase
{
    /// <summary>
    /// This is the very list that was passed in, and its items are changed in place, so whoever
    /// else holds them sees the counts move.
    /// </summary>
    private List<Match3LevelObjectiveTrackingInfo> _tracking = [];

    private static Match3Game Game => Match3Game.instance!;

    public IReadOnlyList<Match3LevelObjectiveTrackingInfo> Tracking => _tracking;
    public Match3LevelObjectiveTrackingInfo? ScoreTrackingInfo => GetTrackingInfoByType(Match3LevelObjectiveType.Score);
    public bool AllObjectivesComplete => Match3Rules.AreComplete(_tracking);

    /// <summary>
    /// Finds the first objective of the type, or null if the level has none.
    /// </summary>
    public Match3LevelObjectiveTrackingInfo? GetTrackingInfoByType(Match3LevelObjectiveType inObjectiveType) =>
        _tracking.Find(tracked => tracked.objective.objectiveType == inObjectiveType);

    /// <param name="doObjectiveBoardEffects">Places the eggs and things of the level on the board.</param>
    public void SetLevelObjectives(List<Match3LevelObjectiveTrackingInfo> inTrackedObjectives, bool doObjectiveBoardEffects,
        bool forceVisualEffectUpdate)
    {
        // Counts that the new items already carry are kept, so progress goes on from there.
        _tracking = inTrackedObjectives;
        var orders = new List<SpecialOrderType>();
        foreach (var (type, value) in _tracking.Select(static tracked => tracked.objective))
        {
            // Score objectives get no entry among the orders and put nothing on the board.
            if (type is Match3LevelObjectiveType.Score)
                continue;
            // A Moves objective is listed here too, though nothing is placed for it below.
            orders.Add(type.ToSpecialOrderType());
            // Without board effects the loop still gathers the orders, because the UI call after
            // it needs them all.
            if (!doObjectiveBoardEffects)
                continue;
            if (type == Match3LevelObjectiveType.RemoveBlockers)
                Game.gameBoard.Board.CreateEggTiles(value);
            else if (type == Match3LevelObjectiveType.SpecialOrder)
                Game.gameBoard.Board.CreateSpecialOrderTiles(value);
        }
        Game.ui.SetLevelObjectiveUI(orders, _tracking, forceVisualEffectUpdate || doObjectiveBoardEffects);
    }

    public void OnObjectiveUpdated_Score(int inAddScore)
    {
        // Adds to each score objective, while CountOne changes just the first of its type. The UI
        // is not told here.
        foreach (var tracked in _tracking)
        {
            if (tracked.objective.objectiveType == Match3LevelObjectiveType.Score)
                tracked.currentValue += inAddScore;
        }
    }

    /// <summary>An egg has hatched.</summary>
    public void OnObjectiveUpdated_BlockerRemoved() => CountOne(Match3LevelObjectiveType.RemoveBlockers);

    /// <summary>A thing has reached the ground.</summary>
    public void OnObjectiveUpdated_SpecialOrderRemoved() => CountOne(Match3LevelObjectiveType.SpecialOrder);

    public void OnObjectiveUpdated_Move() => CountOne(Match3LevelObjectiveType.Moves);

    private void CountOne(Match3LevelObjectiveType type)
    {
        // Events of a type that the level doesn't ask for are ignored.
        if (GetTrackingInfoByType(type) is not { } tracked)
            return;
        // Count before the UI call, which is handed this same object: with 2 eggs counted, the
        // next makes it 3.
        tracked.currentValue++;
        Game.ui.UpdateSpecialOrderObjectiveUI(tracked);
    }
}
