/// <summary>Explains the chosen way to control the creature.</summary>
public class UI_Window_ControlTypesInfo : UI_Window
{
    /// <summary>The explanations, in the order of <see cref="GameSettingsManager.ControlSetting"/>.</summary>
    [Authored] private List<SceneObject> _panels = [];

    public override bool ClosesForTrade => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_ControlTypesInfo>(static window => window.Setup());
    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_ControlTypesInfo>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ControlTypesInfo>();

    /// <summary>
    /// Turns on the panel at the position of the current mode among the enum's values, which
    /// GetValues sorts by number. Values 0, 2 and 5 would use panels 0, 1 and 2. It turns no panel
    /// off, so all must start inactive.
    /// </summary>
    public void Setup()
    {
        int chosen = Array.IndexOf(Enum.GetValues<GameSettingsManager.ControlSetting>(), GameSettingsManager.instance!.ControlMode);
        // Without a matching panel, none is shown.
        if (chosen >= 0 && chosen < _panels.Count)
            CoreSharedUtils.SetActive(_panels[chosen], true);
    }
}
