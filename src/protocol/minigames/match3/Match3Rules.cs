/// <summary>How a game of match-3 goes on when the board has settled.</summary>
public enum Match3Outcome
{
    NextMove,
    LevelComplete,

    /// <summary>No move is left, but the dizzy bird can help.</summary>
    NeedsPowerup,
    GameOver,
}

/// <summary>What client and server must decide alike.</summary>
public static class Match3Rules
{
    /// <summary>The points on its meter at which the dizzy bird is ready.</summary>
    public const int PowerupMax = 100;

    /// <summary>Moves that a player gets for another try.</summary>
    public const int MovesForRetry = 5;

    /// <summary>Pieces of a puzzle. The variables of the player count the pieces of all puzzles in a row.</summary>
    public const int PiecesOfPuzzle = 16;

    /// <summary>Prizes for levels have this first index, and prizes for puzzles the second.</summary>
    public const int LEVEL_PRIZE_LIST_INDEX = 0, PUZZLE_PRIZE_LIST_INDEX = 1;

    /// <param name="powerup">The points on the dizzy bird's meter.</param>
    public static Match3Outcome Decide(IReadOnlyCollection<Match3LevelObjectiveTrackingInfo> objectives, bool isOutOfMoves, int powerup)
    {
        if (AreComplete(objectives))
            return Match3Outcome.LevelComplete;
        if (objectives.Any(static tracked => tracked.objective.objectiveType == Match3LevelObjectiveType.Moves && tracked.IsComplete))
            return Match3Outcome.GameOver;
        return !isOutOfMoves ? Match3Outcome.NextMove : powerup < PowerupMax ? Match3Outcome.GameOver : Match3Outcome.NeedsPowerup;
    }

    /// <summary>Moves are a limit, and not a task.</summary>
    public static bool AreComplete(IReadOnlyCollection<Match3LevelObjectiveTrackingInfo> objectives) =>
        objectives.All(static tracked => tracked.objective.objectiveType == Match3LevelObjectiveType.Moves || tracked.IsComplete);
}
