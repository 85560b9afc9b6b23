/// <summary>A tab: its button and its contents.</summary>
[Authored]
public class UI_Tab
{
    private const float FadeSeconds = 0.25f;

    public TamselButton button;
    /// <summary>The contents, shown while the tab is selected.</summary>
    public SceneObject? gameObject;

    /// <summary>The title that the group shows while this tab is selected.</summary>
    [ChartDef("Localization")] public string localizedHeaderDefId = "";

    private AlphaGroup? _canvasGroup;
    /// <summary>
    /// Set by Setup, which must run before SetActive, because the other methods use the group
    /// without a null check.
    /// </summary>
    private UI_TabGroup? _group;
    private bool _active;

    /// <summary>
    /// Kept so that a repeated Setup can remove the old handler; otherwise one click would count
    /// twice.
    /// </summary>
    private Action? _click;

    public void Setup(bool inActive, UI_TabGroup inGroup)
    {
        _group = inGroup;
        _active = inActive;
        _canvasGroup = gameObject.OrNull()?.Get<AlphaGroup>();
        if (_canvasGroup.Exists())
        {
            // The first state is set without a fade.
            _canvasGroup.Alpha = inActive ? 1 : 0;
            _canvasGroup.BlocksPointer = true;
        }
        button.IsOn = inActive;
        EnableButton();
        if (_click is not null)
            button.onClick.Remove(_click);
        button.onClick.Add(_click = () => inGroup.OnTabClicked(this));
        // If the group doesn't control activity, the contents of unselected tabs are active too,
        // and only their alpha hides them.
        Activate(inActive || !inGroup.ControlActive);
        if (inActive)
            ShowHeader();
    }

    private void EnableButton()
    {
        if (button.CanvasGroup is var group && group.Exists())
            group.BlocksPointer = group.Interactable = true;
        else
            button.Interactable = true;
    }

    public void SetActive(bool inActive)
    {
        // The button is compared too, because a click changes it before the group decides. If a
        // click switches off the button of a tab that must stay selected, the states differ, and
        // the code below switches it on again.
        if (_active == inActive && button.IsOn == inActive)
            return;
        _active = inActive;
        // With an alpha group, Fade also takes care of the activation. Without one, the contents
        // appear or disappear at once.
        if (_canvasGroup.Exists())
            Fade(_canvasGroup, inActive);
        else if (_group!.ControlActive)
            Activate(inActive);
        button.IsOn = inActive;
        EnableButton();
        if (!inActive)
            return;
        _group!.RootSmoothLayout.OrNull()?.ScrollToItem(button.Rect);
        ShowHeader();
    }

    private void Activate(bool shown)
    {
        // Contents that belong to the smooth layout are switched through it, so that their twin
        // changes too and the room for them appears or closes.
        if (gameObject.Exists() && _group!.SmoothLayout.OrNull() is { } layout && layout.GetRectPair((Rect)gameObject.Transform) is not null)
            layout.SetChildActive((Rect)gameObject.Transform, shown, inSnapPosition: true);
        else
            CoreSharedUtils.SetActive(gameObject, shown);
    }

    private void Fade(AlphaGroup group, bool shown)
    {
        // The contents must be active before the fade in, or it couldn't be seen. When hiding,
        // they are deactivated only after the fade.
        if (shown && _group!.ControlActive)
            Activate(true);
        Tweens.Kill(group);
        // Settings can open in a game whose time stands still.
        group.TweenAlpha(shown ? 1 : 0, FadeSeconds).On(TweenTime.Unscaled).OnComplete(() =>
        {
            // Asks for the state at the end of the fade, not at its start, so a tab that has been
            // selected again stays active.
            if (!_active && _group!.ControlActive)
                Activate(false);
        });
    }

    private void ShowHeader()
    {
        // Without a valid id, the header keeps its previous text.
        if (_group!.HeaderText is var header && header.Exists() && BaseDef.isValidDefID(localizedHeaderDefId))
            header.Text = LocalizationChartData.GetString(localizedHeaderDefId);
    }
}
