/// <summary>A room in the plan of the player's house.</summary>
public class UI_SanctuaryExpansionRoomButton : BehaviourBase
{
    private const float OffAlpha = 0.4f;

    /// <summary>0 for the room at the entrance.</summary>
    public int roomIndex;

    [Authored] private TamselButton _button;
    [Authored] private KxTextLabel _roomName;
    [Authored] private SceneObject _groupUnderConstruction;
    [Authored] private SceneObject _groupNotBuilt;
    [Authored] private Graphic _imageNotBuilt;
    [Authored] private Color _colorCanBeBuilt = Color.White;
    [Authored] private Color _colorCannotBeBuilt = Color.White;
    [Authored] private SceneObject _groupBuilt;

    /// <summary>Makes a room pale that is switched off.</summary>
    [Authored] private AlphaGroup _roomOffEffect;
    [Authored] private SceneObject _groupExpanded;
    [Authored] private Graphic _imageExpansion;
    [Authored] private Color _colorExpansionOn = Color.White;
    [Authored] private Color _colorExpansionOff = Color.White;

    private static SanctuaryController? Home => SanctuaryController.instance;
    /// <summary>
    /// The window is looked up anew at each use, and each caller goes through OrNull, so a button
    /// without the window simply does nothing there.
    /// </summary>
    private static UI_Window_Shop_SanctuaryExpansions? ExpansionShopUI => CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>();

    public string RoomName => Home.OrNull()?.GetRoomIdForUI(roomIndex) ?? "";

    public static bool IsVazozorAvailable => VazozorController.instance.GetAllVazozorsAvailable() > 0;
    /// <summary>
    /// Rooms are bought in order: room 3 is connected once room 2 is purchased, and room 0 needs no
    /// neighbour. Without a controller the lookup gives null, and null == true is false, so other
    /// rooms count as unconnected.
    /// </summary>
    public bool IsRoomConnected => roomIndex == 0 || Home.OrNull()?.GetRoomPurchased(roomIndex - 1) == true;
    public bool IsRoomOwned => Home.OrNull()?.GetRoomPurchased(roomIndex) == true;
    public bool IsExpansionOwned => Home.OrNull()?.GetRoomUpgradePurchased(roomIndex) == true;
    public bool IsRoomOn => Home.OrNull()?.GetRoomEnabled(roomIndex) == true;
    public bool IsExpansionOn => Home.OrNull()?.GetRoomUpgraded(roomIndex) == true;

    /// <summary>
    /// Passes the button's own IsOn back in, so that a change in the plan redraws the room without
    /// moving the selection.
    /// </summary>
    protected override void OnCreate() => this.Listen<SanctuaryBuildStateChangedMessage>(_ => UpdateButtonState(_button.IsOn));

    protected override void OnEnable()
    {
        // Registers before the first redraw. The window finds rooms only among registered buttons,
        // and its opening routine waits until at least one is there.
        ExpansionShopUI.OrNull()?.SetButtonActive(this, true);
        _roomName.Text = Markup.Literal(RoomName);
        UpdateButtonState(_button.IsOn);
    }

    /// <summary>
    /// Hiding a floor disables its buttons, so this keeps rooms of hidden floors out of the
    /// window's selection.
    /// </summary>
    protected override void OnDisable() => ExpansionShopUI.OrNull()?.SetButtonActive(this, false);

    public void SetButtonSelected(bool inSelected) => UpdateButtonState(inSelected);

    public void UpdateButtonState(bool inHighlighted)
    {
        // Set before the controller check, so the highlight follows the selection even when there
        // is no house data to draw.
        _button.IsOn = inHighlighted;
        if (Home.OrNull() is not { } home)
            return;
        _groupUnderConstruction.SetActive(home.IsPurchasingRoomOrRoomUpgrade(roomIndex, VazozorController.instance.GetJobAt(roomIndex)));
        _groupNotBuilt.SetActive(!IsRoomOwned);
        // Only the colour depends on the connection. An unconnected room can still be clicked, and
        // the control panel then explains why it can't be built.
        _imageNotBuilt.Color = IsRoomConnected ? _colorCanBeBuilt : _colorCannotBeBuilt;
        _groupBuilt.SetActive(IsRoomOwned);
        _roomOffEffect.Alpha = IsRoomOn ? 1 : OffAlpha;
        _groupExpanded.SetActive(IsExpansionOwned);
        _imageExpansion.Color = IsExpansionOn ? _colorExpansionOn : _colorExpansionOff;
    }

    [Callable]
    public void BtnClicked_OnRoomSelected() => ExpansionShopUI.OrNull()?.SetRoomSelection(roomIndex);
}
