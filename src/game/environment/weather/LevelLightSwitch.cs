/// <summary>
/// Belongs in a scene that only holds the lighting of a level. While it is loaded, the light and fog of that scene are used, and
/// teleports do not reset the weather.
/// </summary>
public class LevelLightSwitch : ManagedBehaviour
{
    public static bool IsLightSwitched { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        IsLightSwitched = true;
        if (SceneObject.Scene is { } own)
            Scenes.SetActive(own);
    }

    protected override void MOnDestroy()
    {
        IsLightSwitched = false;
        base.MOnDestroy();
    }
}
