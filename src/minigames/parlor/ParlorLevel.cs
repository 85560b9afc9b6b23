/// <summary>The root of the parlor. The loading screen waits for the host of the room.</summary>
public class ParlorLevel : LevelBaseCasualGame
{
    /// <summary>In seconds.</summary>
    private const float LongestWait = 8;

    [Authored] private ParlorHost _host;

    public override IEnumerator WaitForThingsToFinish()
    {
        for (float left = LongestWait; left > 0 && !_host.IsThere; left -= Clock.DeltaTime)
            yield return null;
    }
}
