/// <summary>A wheel with all gestures that the player's creature can make.</summary>
public class UI_Window_AvatarActionWheel : UI_Window
{
    [Authored] private UI_AvatarActionWheelItem[] _wheelItems = [];
    [Authored] private Vector2 _windowScale = Vector2.One;

    /// <summary>The distance of the items from the middle of the wheel.</summary>
    [Authored] private float _radius = 215;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_AvatarActionWheel>(static window => window.Setup());
    public static void QueueWindow() =>
        CoreWindowManager.QueueWindow<UI_Window_AvatarActionWheel>(CoreWindowManager.QueuePriority.Lowest, static window => window.Setup());
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_AvatarActionWheel>();

    public void Setup() => Transform.LocalScale = new Vector3(_windowScale, 1);

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<HideHUDCommand>(OnHideHUD);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        // Gestures that the content no longer has would take the places of newer ones.
        var actions = (UserManager.Me?.Inventory.GetAllOfType(ItemType.AvatarAction) ?? []).Where(static item => item.Def is not null)
            .OrderBy(static item => item.defID, StringComparer.Ordinal);
        int slot = 0;
        foreach (var action in actions.Take(_wheelItems.Length))
            _wheelItems[slot++].Setup(action.GetDefComponent<AvatarActionDefComponent>());
        Arrange();
    }

    /// <summary>Spreads the items with a gesture evenly. The first one is at the top, and the others follow clockwise.</summary>
    private void Arrange()
    {
        var shown = Array.FindAll(_wheelItems, static item => item.SceneObject.Active);
        for (int i = 0; i < shown.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / shown.Length);
            shown[i].Get<Rect>()!.AnchoredPosition = new Vector2(sin, cos) * _radius;
        }
    }

    /// <summary>Hides the wheel together with the HUD. It stays open and returns with the HUD.</summary>
    private void OnHideHUD(HideHUDCommand command)
    {
        if (!IsOpenOrOpening)
            return;
        if (HideHUDCommand.IsHidden(nameof(UI_Window_AvatarActionWheel)))
            Hide();
        else
            Show();
    }
}
