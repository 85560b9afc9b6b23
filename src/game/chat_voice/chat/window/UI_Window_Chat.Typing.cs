// Writing, and moving through the window by keyboard or gamepad. Meanwhile the keys don't move the player's creature.
public partial class UI_Window_Chat
{
    private GameplayInputHold _inputHold;

    /// <summary>Whether the next update selects the text field.</summary>
    private bool _beginsToWrite;

    /// <summary>Whether the player is writing a message.</summary>
    public static bool isChatting { get; private set; }

    /// <summary>Whether something in this window is selected.</summary>
    private bool HasSelection => Focus.Selected.OrNull() is { } selected && selected.IsBelowOrSame(SceneObject);

    /// <summary>On touch screens, the window covers half of the view. A gift waits behind it, also while nobody writes.</summary>
    private bool IsInUse => CorePlatformManager.IsMobilePlatform() && IsOpenOrOpening && !HideHUDCommand.IsHidden(nameof(UI_Window_Chat));

    [AtStart(StartMoment.Earliest), CoreResetTarget]
    private static void StartSilent() => isChatting = false;

    /// <summary>Begins to write. If the open tab has no text field, the first one opens.</summary>
    public void SelectInputField()
    {
        if (CorePlatformManager.IsMobilePlatform())
            return;
        if (_inputField.Exists() && !_inputField.SceneObject.Active)
            _tabGroup.ClickTab(0);
        BeginToWriteSoon();
    }

    /// <summary>
    /// Selects the text field in the next update. That is after the press that leads here, which the field must not get, but before the player's
    /// next key, which would otherwise open another window. Does nothing if the open tab has no text field.
    /// </summary>
    public void BeginToWriteSoon() => _beginsToWrite = !CorePlatformManager.IsMobilePlatform();

    private void BeginToWrite()
    {
        if (isChatting || !_inputField.Exists() || !_inputField.SceneObject.Active || !IsOpenOrOpening
            || HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            return;
        _inputField.Activate();
        // Otherwise the next letter would replace what the player has written before.
        _inputField.MoveCaretToEnd();
    }

    /// <summary>Called when the text field is selected, by key or by click.</summary>
    private void OnSelect(string text)
    {
        isChatting = true;
        TakeKeys();
        ShowHint();
    }

    /// <summary>The field goes on writing after each message. So the empty line says which key leads back, except on touch screens.</summary>
    private void ShowHint()
    {
        if (_inputField.OrNull()?.Placeholder is not Label hint)
            return;
        hint.Text = isChatting && !CorePlatformManager.IsMobilePlatform()
            ? LocalizationChartData.Format(LocalizationDefDefines.CHAT_SAYSOMETHINGORLEAVE, ControlHint.NameOf(InputMapConsts.UIBack))
            : LocalizationChartData.GetString(LocalizationDefDefines.CHAT_SAYSOMETHING);
    }

    /// <summary>
    /// Players often write several messages in a row, so the field stays active, also after a click on the send button. Enter on a line without
    /// words sends nothing, and leads back to the world.
    /// </summary>
    private void OnSubmit(string text)
    {
        if (!isChatting)
            BeginToWriteSoon();
        else if (string.IsNullOrWhiteSpace(text))
            DeselectWindow();
        else if (!CorePlatformManager.IsMobilePlatform())
            _inputField.OrNull()?.Activate();
    }

    private void OnDeSelect(string text)
    {
        isChatting = false;
        ShowHint();
        if (!HasSelection)
            Release();
        // Players who click on something else in the chat, such as its emojis, go on writing. Their letters would otherwise open windows.
        if (Mouse.WasPressed(MouseButton.Left) && Pointers.Find(PointerEvent.MouseId)?.Hovered.OrNull()?.IsBelowOrSame(SceneObject) == true)
            BeginToWriteSoon();
    }

    private void TakeKeys()
    {
        _inputHold.Take();
        CoreWindowManager.FocusPanel(this);
    }

    public override void OnReceiveFocus() => BeginToWriteSoon();

    public override void OnLoseFocus()
    {
        if (!HasSelection || Focus.IsChanging)
            return;
        bool isInterrupted = isChatting && CoreWindowManager.IsPopupInFront;
        Focus.Select(null);
        // Whoever was writing goes on after somebody else's question, such as a call. Otherwise, the rest would move the player's creature.
        if (isInterrupted)
            CoreWindowManager.FocusPanel(this);
    }

    public override void OnShow()
    {
        base.OnShow();
        if (IsInUse)
            CoreWindowManager.FocusPanel(this);
    }

    /// <summary>
    /// Whatever hides the chat, such as a game that has just loaded, needs the keys. What the player has written stays in the field.
    /// </summary>
    public override void OnHide()
    {
        base.OnHide();
        if (HasSelection && !Focus.IsChanging)
            Focus.Select(null);
        Release();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_beginsToWrite)
            BeginToWrite();
        _beginsToWrite = false;
        if (IsFocused && !HasSelection)
            Release();
    }

    /// <summary>
    /// The back button. The first press stops writing, the next one closes the window. Everything else that is open gets a press before it.
    /// On touch screens, the chat ignores it.
    /// </summary>
    public void DeselectWindow()
    {
        if (CorePlatformManager.IsMobilePlatform())
            return;
        if (_inputHold.IsTaken)
        {
            if (HasSelection)
                Focus.Select(null);
            Release();
        }
        else if (IsOpen && !HideHUDCommand.IsHidden(nameof(UI_Window_Chat)))
            Close();
    }

    /// <summary>Gives the keys back to the player's creature.</summary>
    private void Release()
    {
        isChatting = false;
        _inputHold.Release();
        if (!IsInUse)
            CoreWindowManager.DefocusPanel(this);
        _inputField.OrNull()?.Deactivate();
    }
}
