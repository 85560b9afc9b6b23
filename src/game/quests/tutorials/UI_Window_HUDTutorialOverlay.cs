/// <summary>Explains the buttons of the HUD, each in its place.</summary>
public class UI_Window_HUDTutorialOverlay : UI_Window
{
    /// <summary>The chat window covers the buttons that this explains.</summary>
    [Authored] private SceneObject _chatTutorialItem;

    /// <summary>Homes have no map.</summary>
    [Authored] private SceneObject _mapTutorialItem;

    protected override bool HoldsInput => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HUDTutorialOverlay>();
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_HUDTutorialOverlay>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_HUDTutorialOverlay>();

    [Callable]
    public void BtnClicked_Close() => CloseWindow();

    public override void OnOpen()
    {
        base.OnOpen();
        _chatTutorialItem.SetActive(CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is not { IsOpenOrOpening: true });
        _mapTutorialItem.SetActive(UI_Window_Minimap.IsShowingMap);
    }
}
