public enum GameBoardState
{
    /// <summary>There is no board yet.</summary>
    Init = 0,

    /// <summary>The player can move.</summary>
    Ready = 1,
    Swapping = 2,

    /// <summary>Matches are looked for and removed.</summary>
    Matching = 3,
    Dropping = 4,

    /// <summary>The move is over. The game decides how it goes on.</summary>
    Waiting = 5,

    /// <summary>The game is over.</summary>
    Done = 6,

    /// <summary>The player can only let the dizzy bird shuffle the tiles.</summary>
    OutOfMoves = 7,
}
