/// <summary>A level with a single quick game. When the game is over, the player goes back to where the game was offered.</summary>
public class QuickGameRoom : CasualGame<QuickGameRoom>
{
    /// <summary>After this many seconds without an answer of the server, the player asks for the old level like for any other.</summary>
    private const float LongestWaitForRoom = 10;

    /// <summary>The template of the game.</summary>
    [Authored] private QuickGamesBase _game;

    protected override void OnStart()
    {
        base.OnStart();
        StartRoutine(Play());
    }

    private IEnumerator Play()
    {
        bool plays = true;
        while (plays)
        {
            plays = false;
            var game = _game.SceneObject.Copy(SceneObject, active: true).Get<QuickGamesBase>()!;
            game.PlayAgain = () => plays = true;
            while (game.Exists())
                yield return null;
        }
        yield return Leave();
    }

    private static IEnumerator Leave()
    {
        var rooms = RoomManager.instance!;
        string lastLevel = rooms.PreviousLevelDefID;
        rooms.ShowLoadingScreen();
        RoomXtHandler.RequestJoinPreviousRoom();
        yield return Wait.Seconds(LongestWaitForRoom);
        rooms.LoadLevel(lastLevel);
    }
}
