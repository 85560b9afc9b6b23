/// <summary>Numbers for developers who tune the levels. They are hidden until the developer console shows them.</summary>
public class Match3Statistics : BehaviourBase
{
    private const string HighScoreKey = "TempMatch3HighScore";

    public SceneObject panel;

    /// <summary>Shows one number in each line. Another label beside it shows their names.</summary>
    public KxTextLabel values;

    private readonly List<int> _allMoveCounts = [];
    private int _availableMoves, _highScore;
    private bool _isGameCounted;

    private static Match3Game? Game => Match3Game.instance;

    /// <summary>The moves of each finished game since the player has come to the orchard.</summary>
    public IReadOnlyList<int> AllMoveCounts => _allMoveCounts;

    public int MoveCountAverage => _allMoveCounts.Count == 0 ? 0 : (int)Math.Round(_allMoveCounts.Average());
    public int MoveCountMedian => _allMoveCounts.Count == 0 ? 0 : _allMoveCounts.Order().ElementAt(_allMoveCounts.Count / 2);

    /// <summary>The best score on this device. The server keeps the player's own.</summary>
    public int HighScore => _highScore;

    protected override void OnStart()
    {
        base.OnStart();
        _highScore = CoreLocalSaveManager.instance.GetInt(HighScoreKey);
        Game.OrNull()?.startLevelEvent.Listen(this, level => _isGameCounted &= level > 0);
    }

    protected override void OnUpdate()
    {
        if (Game.OrNull() is not { } game)
            return;
        _highScore = Math.Max(_highScore, game.playerScore.Value);
        var board = game.gameBoard.Board;
        if (board.BoardState == GameBoardState.Done)
            CountGame(board.MoveCount);
        if (board.BoardState == GameBoardState.Ready)
            _availableMoves = board.AvailableMoves.Count;
        if (!panel.ActiveSelf)
            return;
        int least = _allMoveCounts.Count == 0 ? 0 : _allMoveCounts.Min(), most = _allMoveCounts.Count == 0 ? 0 : _allMoveCounts.Max();
        values.Text = string.Join(
            '\n', _allMoveCounts.Count, MoveCountAverage, MoveCountMedian, least, most, board.MoveCount, _availableMoves, _highScore);
    }

    protected override void OnDestroy()
    {
        SaveHighScore();
        base.OnDestroy();
    }

    private void CountGame(int moves)
    {
        // After the end, the player can buy another try. The game then goes on, and ends with more moves.
        if (!_isGameCounted)
        {
            _allMoveCounts.Add(moves);
            SaveHighScore();
        }
        (_allMoveCounts[^1], _isGameCounted) = (moves, true);
    }

    public void ResetHighScore()
    {
        _highScore = 0;
        SaveHighScore();
    }

    private void SaveHighScore() => CoreLocalSaveManager.instance.SetInt(HighScoreKey, _highScore);
}
