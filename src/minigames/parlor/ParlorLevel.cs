/// <summary>The root of the parlor. The loading screen waits for the host of the room.</summary>
public class ParlorLevel : LevelBaseCasualGame
{
    [Authored] private ParlorHost _host;

    public override IEnumerator WaitForThingsToFinish() => _host.WaitUntilThere();
}
