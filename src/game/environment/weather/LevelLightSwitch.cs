/// <summary>In the lighting scene of a level: its light and fog count, and teleports leave the weather alone.</summary>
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
