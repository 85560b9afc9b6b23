/// <summary>Explains the buttons of the HUD, each in its place.</summary>
public class UI_Window_HUDTutorialOverlay : UI_Window
{
    /// <summary>The chat window covers the buttons that this explains.</summary>
    [Authored] private SceneObject _chatTutorialItem;

    /// <summary>Homes have no map.</summary>
    [Authored] private SceneObject _mapTutorialItem;

    protected override bool HoldsInput => true;

    /// <param name="hasMap">Whether there is a small map to explain.</param>
    public static void OpenWindow(bool hasMap = true) =>
        CoreWindowManager.OpenWindow<UI_Window_HUDTutorialOverlay>(help => help._mapTutorialItem.SetActive(hasMap));
    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_HUDTutorialOverlay>(CoreWindowManager.QueuePriority.Lowest);
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_HUDTutorialOverlay>();

    [Callable]
    public void BtnClicked_Close() => CloseWindow();

    public override void OnOpen()
    {
        base.OnOpen();
        _chatTutorialItem.SetActive(CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is not { IsOpenOrOpening: true });
    }
}
