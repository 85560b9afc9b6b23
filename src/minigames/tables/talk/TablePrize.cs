/// <summary>Tells the server of the games at a table, and shows what it gives for a win.</summary>
public class TablePrize : BehaviourBase
{
    private const float SecondsToRead = 3.5f;

    [Authored] private SceneObject _prize;
    [Authored] private Label _count;

    /// <summary>Shown instead of the prize if the player has reached the day's limit.</summary>
    [Authored] private SceneObject _noPrize;

    private string _game = "";
    private bool _isDue;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<MinigamePrizeGiven>(prize =>
        {
            if (_isDue)
                StartRoutine(Show(prize.ItemCount));
            _isDue = false;
        });
        // The server may have been started again.
        this.Listen<RoomJoinSuccessMessage>(message =>
        {
            if (message.IsReturn && _game.Length > 0)
                Begin(_game);
        });
    }

    /// <param name="game">One of the <see cref="TableGames"/>. Games without prizes have no name.</param>
    public void Begin(string game)
    {
        (_game, _isDue) = (game, false);
        if (game.Length > 0)
            MinigameXtHandler.RequestMinigameStart(game);
    }

    /// <param name="tier">The tier of the win. 0 if the player has lost.</param>
    public void End(int tier)
    {
        _isDue = tier > 0 && _game.Length > 0;
        if (_isDue)
            WinReport.Send(_game, tier, 0).FireAndForget();
        _game = "";
    }

    private IEnumerator Show(int likes)
    {
        _count.Text = $"+{likes}";
        var shown = likes > 0 ? _prize : _noPrize;
        shown.SetActive(true);
        yield return Wait.Seconds(SecondsToRead);
        shown.SetActive(false);
    }
}
