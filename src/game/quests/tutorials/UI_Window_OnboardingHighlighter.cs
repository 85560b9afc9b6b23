/// <summary>Lifts one part of the HUD above everything else, so that new players see it.</summary>
public class UI_Window_OnboardingHighlighter : UI_Window
{
    private OnboardingHighlightTargetId _currentTarget;

    /// <summary>The former parent of the lifted part. The part returns there at the end.</summary>
    private SceneObject? _previousTargetParent;
    private int _previousSiblingIndex;

    /// <summary>
    /// The difference between the part's place in its former parent and its place in this window. Both are relative to anchors, so the part
    /// returns exactly, even if the player has changed the size of the game's window meanwhile.
    /// </summary>
    private Vector2 _wayBack;

    /// <summary>Stands where the lifted part was, so that its neighbours don't move.</summary>
    private SceneObject? _placeholder;

    protected override void MAwake()
    {
        base.MAwake();
        // The level that began the highlight can't end it any more.
        this.Listen<Message>(CoreEventID.LevelLoading, _ => DoHighlight(OnboardingHighlightTargetId.NONE));
        this.Listen<HideHUDCommand>(_ => HideWithHud());
    }

    /// <summary>Hides the highlighted part of the HUD when the HUD is hidden. During talks it stays, because they may be about it.</summary>
    private void HideWithHud() => canvas.OrNull()?.Enabled = !HideHUDCommand.Hidden || UI_Window_Dialog.IsInstantiatedAndOpen;

    /// <param name="inTarget"><see cref="OnboardingHighlightTargetId.NONE"/> ends the highlight.</param>
    public static void Highlight(OnboardingHighlightTargetId inTarget)
    {
        if (CoreWindowManager.GetWindow<UI_Window_OnboardingHighlighter>().OrNull() is { IsOpenOrOpening: true } open)
            open.DoHighlight(inTarget);
        else if (inTarget != OnboardingHighlightTargetId.NONE)
            CoreWindowManager.OpenQuietly<UI_Window_OnboardingHighlighter>(window => window.DoHighlight(inTarget));
    }

    private void DoHighlight(OnboardingHighlightTargetId target)
    {
        Release();
        _currentTarget = target;
        if (target == OnboardingHighlightTargetId.NONE)
            Close();
        else
            Capture();
    }

    private static OnboardingHighlightTarget? Find(OnboardingHighlightTargetId target) =>
        OnboardingHighlightTarget.HighlightTargetLookup.GetValueOrDefault(target).OrNull();

    private void Capture()
    {
        if (Find(_currentTarget).OrNull() is not { } target)
            return;
        (_previousTargetParent, _previousSiblingIndex) = (target.SceneObject.Parent, target.SceneObject.SiblingIndex);
        _placeholder = new SceneObject("Placeholder", _previousTargetParent, rect: true) { SiblingIndex = _previousSiblingIndex };
        var size = target.Rect.Size;
        _placeholder.Add<LayoutItem>(room => (room.PreferredWidth, room.PreferredHeight) = (size.X, size.Y));
        var place = target.Rect.AnchoredPosition;
        Move(target, SceneObject);
        _wayBack = place - target.Rect.AnchoredPosition;
        target.OnCaptured();
    }

    /// <summary>
    /// Keeps the part's place on the screen, but not its depth. Windows change theirs when others open and close, and a part with the depth of its
    /// old parent could get behind everything that the camera sees.
    /// </summary>
    private static void Move(OnboardingHighlightTarget target, SceneObject parent)
    {
        target.SceneObject.SetParent(parent);
        target.Rect.LocalPosition = target.Rect.LocalPosition with { Z = 0 };
    }

    private void Release()
    {
        if (_currentTarget == OnboardingHighlightTargetId.NONE || !_previousTargetParent.Exists() || Find(_currentTarget).OrNull() is not { } target)
            return;
        _placeholder.OrNull()?.Destroy();
        var place = target.Rect.AnchoredPosition + _wayBack;
        Move(target, _previousTargetParent);
        target.Rect.AnchoredPosition = place;
        target.SceneObject.SiblingIndex = _previousSiblingIndex;
        target.OnReleased();
        _previousTargetParent = null;
    }

    public override void OnOpen()
    {
        base.OnOpen();
        HideWithHud();
        CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull()?.SceneObject.MoveLast();
    }

    /// <summary>However the highlight ends, the HUD gets its part back.</summary>
    public override void OnClose(bool inAnimate)
    {
        Release();
        _currentTarget = OnboardingHighlightTargetId.NONE;
        base.OnClose(inAnimate);
    }
}
