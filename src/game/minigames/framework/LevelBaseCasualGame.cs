/// <summary>The root of a level that consists of a game.</summary>
public class LevelBaseCasualGame : CoreLevelBase
{
    /// <summary>The game goes on after a lost connection: the server has stored it, or the game tells the server about itself again.</summary>
    public bool goesOnAfterLoss;

    public override bool GoesOnAfterLoss => goesOnAfterLoss;

    public override IEnumerator InitFromManager()
    {
        (Cursor.IsLocked, Cursor.IsVisible) = (false, true);
        yield break;
    }
}
