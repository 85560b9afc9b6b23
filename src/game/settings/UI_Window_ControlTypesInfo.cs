/// <summary>Explains the way of steering that the player has chosen.</summary>
public class UI_Window_ControlTypesInfo : UI_Window
{
    /// <summary>One for each way, in their order.</summary>
    [Authored] private List<SceneObject> _panels = [];

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_ControlTypesInfo>(static window => window.Setup());
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_ControlTypesInfo>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ControlTypesInfo>();

    public void Setup()
    {
        int chosen = Array.IndexOf(Enum.GetValues<GameSettingsManager.ControlSetting>(), GameSettingsManager.instance!.ControlMode);
        if (chosen >= 0 && chosen < _panels.Count)
            CoreSharedUtils.SetActive(_panels[chosen], true);
    }
}
