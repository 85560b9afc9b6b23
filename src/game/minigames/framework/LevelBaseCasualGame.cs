/// <summary>The root of a level that consists of a game.</summary>
public class LevelBaseCasualGame : CoreLevelBase
{
    public override IEnumerator InitFromManager()
    {
        (Cursor.IsLocked, Cursor.IsVisible) = (false, true);
        yield break;
    }
}
