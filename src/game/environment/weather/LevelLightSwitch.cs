/// <summary>
/// Belongs in a level whose weather is the same everywhere, or in a scene that only holds the lighting of a level. While it is loaded,
/// the light and fog of that scene are used, and teleports do not reset the weather.
/// </summary>
public class LevelLightSwitch : ManagedBehaviour
{
    private static LevelLightSwitch? _current;

    /// <summary>The next level may begin before the last one has ended, so this asks for the newest switch.</summary>
    public static bool IsLightSwitched => _current.Exists();

    protected override void MStart()
    {
        base.MStart();
        _current = this;
        if (SceneObject.Scene is { } own)
            Scenes.SetActive(own);
    }
}
