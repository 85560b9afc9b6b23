/// <summary>
/// Shows the player an item that they have got. Up to three buttons call different functions. Closing the popup in another way counts as the
/// plain one: B if it is there, otherwise A.
/// </summary>
public class UI_Window_ItemPopup : UI_MessageWindow<Action?>, IItemPopupStylable
{
    [Authored] private Shape? _bodyRectangle;
    [Authored] private SceneObject? _shinyEffect;
    [Authored] private List<ItemPopupStyleData> _styleData = [];
    [Authored] private KxTextLabel _headerText;
    [Authored] private KxTextLabel _messageTitleText;
    [Authored] private KxTextLabel _messageText;
    [Authored] private SceneObject _btnB;
    [Authored] private SceneObject _btnBotRight;
    [Authored] private KxTextLabel _btnAText;
    [Authored] private KxTextLabel _btnBText;
    [Authored] private KxTextLabel _btnBotRightText;
    [Authored] private TexturePicture _iconImage;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private TamselButton _btnInfo;
    [Authored] private SceneObject _shade;

    /// <summary>What stays free around the popup while the player goes on: half of the creature, the HUD above, the stick of touch screens.</summary>
    private const float WidthOfCreature = 140, HeightOfHud = 180, HeightOfStick = 360;

    /// <summary>The size of the panel with a long text, and a little room around it.</summary>
    private static readonly Vector2 _largestPanel = new(660, 700);

    private BaseDef? _craftableItem;
    private Action? _buttonACallback, _buttonBCallback, _buttonBotRightCallback;

    /// <summary>How much room the popup has beside the creature.</summary>
    private Vector2 _room;

    protected override bool HoldsInput => !StandsAside;

    public Shape? BodyRectangle => _bodyRectangle;
    public SceneObject? ShinyEffect => _shinyEffect;

    public static void OpenWindow(string inHeader, string inBtnAText, BaseDef? inCraftableItem, int inQuantity = 1, Action? inButtonACallback = null,
        string inBtnBText = "", Action? inButtonBCallback = null, ItemPopupStyle inStyle = ItemPopupStyle.Normal) =>
        CoreWindowManager.OpenWindow<UI_Window_ItemPopup>(popup =>
            popup.Setup(inHeader, inBtnAText, inCraftableItem, inQuantity, inButtonACallback, inBtnBText, inButtonBCallback, inStyle),
            failed: inButtonBCallback ?? inButtonACallback);

    /// <summary>Opens the popup when all windows that were queued before have closed.</summary>
    /// <param name="isAside">Whether players may leave the popup open, and go on beside it.</param>
    public static void QueueWindow(string inHeader, string inBtnAText, BaseDef? inCraftableItem, int inQuantity = 1, Action? inButtonACallback = null,
        string inBtnBText = "", Action? inButtonBCallback = null, ItemPopupStyle inStyle = ItemPopupStyle.Normal, int reason = 0,
        bool isAside = false) =>
        CoreWindowManager.QueueWindow<UI_Window_ItemPopup>(
            isAside ? CoreWindowManager.QueuePriority.Aside : CoreWindowManager.QueuePriority.Low, popup =>
        {
            popup.Setup(inHeader, inBtnAText, inCraftableItem, inQuantity, inButtonACallback, inBtnBText, inButtonBCallback, inStyle);
            popup.ShowReason(reason);
        }, failed: inButtonBCallback ?? inButtonACallback);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_ItemPopup>();

    public void Setup(string inHeader, string inBtnAText, BaseDef? inCraftableItem, int inQuantity, Action? inButtonACallback,
        string inBtnBText, Action? inButtonBCallback, ItemPopupStyle inStyle)
    {
        if (inCraftableItem is null)
        {
            Dbg.LogError("Can't open an Item Popup with no item!!!");
            Close(true);
            return;
        }
        _craftableItem = inCraftableItem;
        _headerText.Text = inHeader;
        string? name = inCraftableItem.GetComponent<LocalizedNameDefComponent>()?.LocalizedName;
        _messageTitleText.Text = name is null ? "Error: Missing Name" : inQuantity > 1 ? $"{name} x{NumberText.Write(inQuantity)}" : name;
        _messageText.Text = inCraftableItem.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "Error: Missing Description";
        (_btnAText.Text, _buttonACallback) = (inBtnAText, inButtonACallback);
        (_btnBText.Text, _buttonBCallback) = (inBtnBText, inButtonBCallback);
        _btnB.SetActive(inBtnBText.Length > 0 || inButtonBCallback is not null);
        Expect(static chosen => chosen?.Invoke(), ifClosed: _btnB.ActiveSelf ? inButtonBCallback : inButtonACallback);
        _btnBotRight.SetActive(false);
        _buttonBotRightCallback = null;
        IconManager.instance.OrFail().AssignIconToRawImage(null, inCraftableItem, null, _iconImage, Icon3DTextureSize.Large,
            Icon3DAnimationType.TouchSpinner);
        ShowRarity(inCraftableItem);
        _styleData.Find(data => data.style == inStyle).ApplyStyleTo(this);
    }

    /// <summary>
    /// Shows the rarity of the item or, for a pack with one item, of that item. Packs with several items have a button instead that lists
    /// them.
    /// </summary>
    private void ShowRarity(BaseDef def)
    {
        var pack = def.GetComponent<BundlePackDefComponent>();
        var only = pack?.GetOnlyItem();
        bool isMixed = pack is not null && only is null;
        _btnInfo.SceneObject.SetActive(isMixed);
        _rarityBadge.Setup(isMixed ? null : only is null ? def : CraftableItemChartData.GetDefWithDefID(only.itemDefID, true));
    }

    /// <summary>Says why the player gets the item, in place of its description. Call this after <see cref="Setup"/>.</summary>
    /// <param name="textId">The text. Without one, or if an author has removed it, the description stays.</param>
    public void ShowReason(int textId)
    {
        if (textId > 0 && LocalizationChartData.Get($"{textId}", "") is { Length: > 0 } reason)
            _messageText.Text = reason;
    }

    /// <summary>Shows a third button. Call this after <see cref="Setup"/>.</summary>
    public void SetupBotRightBtn(Action? inCallback, string inText)
    {
        _btnBotRight.SetActive(true);
        (_btnBotRightText.Text, _buttonBotRightCallback) = (inText, inCallback);
    }

    public override void OnOpen()
    {
        _focusOnOpen = !StandsAside;
        _shade.SetActive(!StandsAside);
        if (StandsAside)
            MoveAside();
        base.OnOpen();
        AskForKeys();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        AskForKeys();
    }

    /// <summary>
    /// Beside the creature, the popup is seen only while it has the keys. Games and films need them, too, and hide the HUD. Other windows get them
    /// when they have opened, but the popup already makes way when they begin to.
    /// </summary>
    private void AskForKeys()
    {
        if (!StandsAside || !IsOpenOrOpening)
            return;
        if (HideHUDCommand.Hidden || TamselInputManager.instance.OrFail().IsBehindWindow || !MoveAside())
            CoreWindowManager.DefocusPanel(this);
        else
            CoreWindowManager.FocusPanel(this);
        canvas!.Enabled = IsFocused;
    }

    /// <summary>
    /// Moves the popup to the left of the creature, which is always in the middle of the screen, and above the chat. Where it has too little room, it
    /// is smaller.
    /// </summary>
    /// <returns>False if the chat leaves no room. The popup then waits until the chat is closed.</returns>
    private bool MoveAside()
    {
        var screen = Rect.ParentRect!;
        float below = CorePlatformManager.IsMobilePlatform() ? HeightOfStick : HeightOfHud;
        var room = new Vector2(screen.Size.X / 2 - WidthOfCreature, screen.Size.Y - HeightOfHud - below);
        if (HudObstacles.Chat.OrNull() is { } shown && screen.AreaOf(shown) is var chat && chat.Left < screen.Area.Left + room.X)
        {
            below = Math.Max(below, chat.Top - screen.Area.Bottom);
            room.Y = screen.Size.Y - HeightOfHud - below;
            if (room.Y < _largestPanel.Y / 2)
                return false;
        }
        if (room == _room)
            return true;
        _room = room;
        Rect.SetInset(Edge.Left, 0, room.X);
        Rect.SetInset(Edge.Bottom, below, room.Y);
        var scale = room / _largestPanel;
        Rect.LocalScale = new(MathF.Min(1, MathF.Min(scale.X, scale.Y)));
        return true;
    }

    /// <summary>
    /// If the popup asks something, the player has to choose a button. A hasty second press was for the window that the popup had made way for.
    /// </summary>
    public override void OnBackButton()
    {
        if (!canvas!.Enabled)
            BackButtonHandler.PassOn(BackButtonPressed);
        else if (!_btnB.ActiveSelf && !(StandsAside && KxButton.IgnoresKeys))
            BtnClicked_A();
    }

    [Callable]
    public void BtnClicked_A() => Answer(_buttonACallback);

    [Callable]
    public void BtnClicked_B() => Answer(_buttonBCallback);

    [Callable]
    public void BtnClicked_BotRight() => Answer(_buttonBotRightCallback);

    [Callable]
    public void BtnClicked_Info()
    {
        if (_craftableItem?.GetComponent<BundlePackDefComponent>() is { } pack)
        {
            string title = _craftableItem.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
            UI_Window_SimpleItemList.OpenWindow(title, pack.GenerateItemList());
        }
    }

    public override void OnClose(bool inAnimate)
    {
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_iconImage);
        base.OnClose(inAnimate);
    }
}
