/// <summary>A level with a single quick game. When the game is over, the player goes back to where the game was offered.</summary>
public class QuickGameRoom : CasualGame<QuickGameRoom>
{
    /// <summary>After this many seconds without an answer of the server, the player asks for the old level like for any other.</summary>
    private const float LongestWaitForRoom = 10;

    private const string SeenKey = "HowToPlay_";

    /// <summary>The template of the game.</summary>
    [Authored] private QuickGamesBase _game;

    /// <summary>Explains the game to players who are here for the first time.</summary>
    [Authored] private UI_CasualGameSlideshow? _howToPlay;

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(Play());
    }

    private IEnumerator Play()
    {
        bool knowsIt = _howToPlay.Exists() && !CoreLocalSaveManager.instance.GetBool(SeenKeyOfLevel, true);
        yield return Explain();
        bool plays = true;
        while (plays)
        {
            plays = false;
            var game = _game.SceneObject.Copy(SceneObject, active: true).Get<QuickGamesBase>()!;
            game.StartsAtOnce = knowsIt;
            game.PlayAgain = () => plays = knowsIt = true;
            while (game.Exists())
                yield return null;
        }
        yield return Leave();
    }

    private static string SeenKeyOfLevel => SeenKey + RoomManager.instance.OrNull()?.CurrentLevelDefID;

    private IEnumerator Explain()
    {
        if (!_howToPlay.Exists() || CoreLocalSaveManager.instance.GetBool(SeenKeyOfLevel, true))
            yield break;
        _howToPlay.Show(0);
        while (_howToPlay.SceneObject.Active)
            yield return null;
        CoreLocalSaveManager.instance.SetBool(SeenKeyOfLevel, true, true);
    }

    /// <summary>Brings the player back to where the game was offered.</summary>
    public static IEnumerator Leave()
    {
        var rooms = RoomManager.instance!;
        string game = rooms.CurrentLevelDefID, lastLevel = rooms.PreviousLevelDefID;
        rooms.ShowLoadingScreen();
        RoomXtHandler.RequestJoinPreviousRoom();
        yield return Wait.Seconds(LongestWaitForRoom);
        // On a slow machine, the way back may have begun without being over.
        if (rooms.CurrentLevelDefID == game)
            rooms.LoadLevel(lastLevel);
    }
}
