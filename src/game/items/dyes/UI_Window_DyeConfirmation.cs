/// <summary>Asks the player to confirm that dyes will be used up. Lists these dyes.</summary>
public class UI_Window_DyeConfirmation : UI_MessageWindow<bool>
{
    [Authored] private SceneObject _dyeCostItemParent;
    [Authored] private UI_DyeCostItem _dyeCostItemTemplate;

    private readonly List<SceneObject> _lines = [];

    protected override bool ClosesOnJourney => true;

    /// <param name="inDyeOperations">The dyed areas with their dyes. The dye is null if an area gets its original colour back.</param>
    /// <param name="inOnConfirmationResult">Called with true if the player has confirmed.</param>
    public static void OpenWindow(List<(Item? Dye, int Channel)> inDyeOperations, Action<bool> inOnConfirmationResult) =>
        CoreWindowManager.OpenWindow<UI_Window_DyeConfirmation>(window => window.Setup(inDyeOperations, inOnConfirmationResult));

    public static void QueueWindow(List<(Item? Dye, int Channel)> inDyeOperations, Action<bool> inOnConfirmationResult) =>
        CoreWindowManager.QueueWindow<UI_Window_DyeConfirmation>(CoreWindowManager.QueuePriority.Lowest,
            window => window.Setup(inDyeOperations, inOnConfirmationResult));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_DyeConfirmation>();

    public void Setup(List<(Item? Dye, int Channel)> inDyeOperations, Action<bool> inOnConfirmationResult)
    {
        Expect(inOnConfirmationResult, ifClosed: false);
        _lines.ForEach(static line => line.Destroy());
        _lines.Clear();
        foreach (var group in inDyeOperations.GroupBy(static operation => operation.Dye))
        {
            var line = _dyeCostItemTemplate.SceneObject.Copy(_dyeCostItemParent, active: true);
            line.Get<UI_DyeCostItem>()!.Setup(group.Key, group.Count());
            _lines.Add(line);
        }
    }

    [Callable]
    public void BtnClicked_Yes() => Answer(true);

    [Callable]
    public void BtnClicked_No() => Answer(false);
}
