/// <summary>
/// Base of all parts of the interface that can have the focus. When a panel gets the focus back, it selects the same control as
/// before.
/// </summary>
public class UI_Panel : ManagedBehaviour
{
    private const string CloseButton = "CloseButton";

    /// <summary>
    /// The control to select when the panel gets the focus for the first time. Without one, the panel selects its first control.
    /// </summary>
    [Authored] protected SceneObject? _selectOnFocus;

    private SceneObject? _previouslySelectedObject;

    public bool IsFocused => ReferenceEquals(CoreWindowManager.GetFocusedWindow(), this);

    public virtual void OnReceiveFocus()
    {
        if (CorePlatformManager.IsMobilePlatform() || Focus.IsChanging || Typing.IsOn && HasSelection)
            return;
        if (FindControlToSelect().OrNull() is not { } control)
            return;
        SelectVisibly(control);
        // Whoever was writing goes on. In a field that has just been selected, the next letter would replace the whole text. That is right only
        // for a text that nobody has touched, and for passwords that were refused.
        if (control.Get<InputField>() is { Kind: not InputKind.Password } field
            && (field.WasEdited || ReferenceEquals(control, _previouslySelectedObject.OrNull())))
            field.MoveCaretToEnd();
    }

    /// <summary>
    /// Selects a control, and highlights it for players without a mouse. Games turn their keys into clicks, which hide the selection.
    /// </summary>
    public static void SelectVisibly(SceneObject control)
    {
        if (ControlHint.IsWithoutMouse)
            Focus.SelectByKeys(control);
        else
            Focus.Select(control);
    }

    /// <summary>
    /// The control that was selected last, the authored one, or the first one in the hierarchy, beginning with the chosen entries of
    /// lists. Text fields and the close button are taken only if there is nothing else: keys should neither type nor close the
    /// panel at once.
    /// </summary>
    internal SceneObject? FindControlToSelect()
    {
        var previous = _previouslySelectedObject.OrNull() is { Active: true } last ? last : null;
        if (previous.Exists() && previous.Get<Widget>().OrNull()?.CanBeUsed != false)
            return previous;
        if (_selectOnFocus.OrNull() is { Active: true } authored)
            return authored;
        return FindFirstControl(SceneObject).OrNull() ?? previous;
    }

    /// <summary>The control that players who use keys expect to be selected in a part of a panel, for example on a new page.</summary>
    public static SceneObject? FindFirstControl(SceneObject parent)
    {
        using var lease = ListPool<Widget>.Take(out var widgets);
        CoreWindowManager.GetSelectableControls(parent, widgets);
        return widgets.MinBy(Rank).OrNull()?.SceneObject;
    }

    /// <summary>
    /// The same for screens that are not panels. Their main button comes first. Buttons without words are left out: they close or explain a game.
    /// </summary>
    public static SceneObject? FindFirstVisibleControl(SceneObject parent)
    {
        using var lease = ListPool<Widget>.Take(out var widgets);
        CoreWindowManager.GetSelectableControls(parent, widgets);
        widgets.RemoveAll(static widget => AlphaGroup.Hides(widget.SceneObject) || !widget.GetInChildren<Label>().Exists());
        return (widgets.Find(static widget => IsMainButton(widget.SceneObject)).OrNull() ?? widgets.MinBy(Rank).OrNull())?.SceneObject;
    }

    /// <summary>Whether this is the button for what most players want to do next.</summary>
    public static bool IsMainButton(SceneObject control) => control.Get<UI_ButtonThemeApplier>().OrNull()?.IsPrimary == true;

    /// <summary>The main button of a part of a panel, even if it can't be used yet. Null if there is none.</summary>
    public static SceneObject? FindMainButton(SceneObject parent) =>
        parent.GetAllInChildren<UI_ButtonThemeApplier>().FindLast(static style => style.IsPrimary).OrNull()?.SceneObject;

    private static int Rank(Widget widget)
    {
        if (widget.Name == CloseButton)
            return 4;
        if (widget is InputField)
            return 3;
        if (widget.Get<IListEntry>() is null)
            return 2;
        return widget is TamselButton { IsOn: true } ? 0 : 1;
    }

    public virtual void OnLoseFocus()
    {
        _previouslySelectedObject = HasSelection ? Focus.Selected : null;
        // Players can write beside help, and go on when it closes.
        if (!Focus.IsChanging && (HasSelection || !Typing.IsOn))
            Focus.Select(null);
    }

    /// <summary>
    /// Panels call this in each frame if keys should always reach one of their controls. A click beside the controls would otherwise select nothing.
    /// </summary>
    protected void KeepSelection()
    {
        if (!Focus.Selected.Exists())
            OnReceiveFocus();
        // Remembers the selected control, so that a click beside the controls selects it again. Enter would otherwise press another button, or a
        // disabled one.
        else if (HasSelection)
            _previouslySelectedObject = Focus.Selected;
    }

    private bool HasSelection => Focus.Selected.OrNull()?.IsBelowOrSame(SceneObject) == true;

    /// <summary>Selects a control of the panel unless the player has chosen another one. Behind a message, it is selected when that closes.</summary>
    public void SelectAgain(SceneObject control)
    {
        if (!IsFocused)
            _previouslySelectedObject = _previouslySelectedObject.OrNull() ?? control;
        else if (!Focus.Selected.Exists())
            Focus.Select(control);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // A destroyed panel must not get the focus back when a later one closes. The keys would then select nothing.
        CoreWindowManager.DefocusPanel(this);
    }
}
