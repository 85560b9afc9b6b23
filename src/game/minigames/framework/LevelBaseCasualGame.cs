/// <summary>The root of a level that consists of a game.</summary>
public class LevelBaseCasualGame : CoreLevelBase
{
    /// <summary>The server stores the game after each move, and sends it again after a lost connection.</summary>
    public bool isStoredByServer;

    public override bool GoesOnAfterLoss => isStoredByServer;

    public override IEnumerator InitFromManager()
    {
        (Cursor.IsLocked, Cursor.IsVisible) = (false, true);
        yield break;
    }
}
