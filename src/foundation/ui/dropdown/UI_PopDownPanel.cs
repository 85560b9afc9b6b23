/// <summary>
/// Base of panels with a list that opens while the panel has the focus, in front of everything else. An invisible cover behind
/// the list catches clicks outside of it and closes the list.
/// </summary>
[ManagedBehaviourManager("WindowManager")]
public abstract class UI_PopDownPanel : UI_Panel
{
    private const int OpenOrder = 3000;
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _dropdownCanvasGroup;
    [Authored] private Canvas _dropdownCanvas;

    private SceneObject? m_Blocker;

    public override void OnReceiveFocus()
    {
        base.OnReceiveFocus();
        // Escape should close the list, not the window around it.
        BackButtonHandler.Push(OnBackBtnPressed);
        FillList();
        _dropdownCanvasGroup.SceneObject.SetActive(true);
        FadeTo(1);
        if (GetInParents<Canvas>() is not { } canvas)
            return;
        _dropdownCanvas.OwnOrder = true;
        _dropdownCanvas.Order = OpenOrder;
        m_Blocker = CreateBlocker(canvas.Outermost);
    }

    /// <summary>Called before the list opens.</summary>
    protected virtual void FillList() { }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        BackButtonHandler.Pop(OnBackBtnPressed);
        FadeTo(0).OnComplete(() => _dropdownCanvasGroup.SceneObject.OrNull()?.SetActive(false));
        _dropdownCanvas.OwnOrder = false;
        DestroyBlocker(m_Blocker);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        DestroyBlocker(m_Blocker);
    }

    private Tween FadeTo(float alpha)
    {
        Tweens.Kill(_dropdownCanvasGroup);
        return _dropdownCanvasGroup.TweenAlpha(alpha, FadeSeconds).On(TweenTime.Unscaled);
    }

    public void OnBackBtnPressed()
    {
        if (IsFocused)
            CoreWindowManager.DefocusPanel(this);
    }

    public virtual SceneObject CreateBlocker(Canvas rootCanvas)
    {
        var blocker = new SceneObject("Blocker", rootCanvas.SceneObject, rect: true);
        ((Rect)blocker.Transform).Fill();
        blocker.Layer = rootCanvas.SceneObject.Layer;
        blocker.Add<Canvas>(canvas =>
        {
            canvas.OwnOrder = true;
            canvas.Order = _dropdownCanvas.Order - 1;
        });
        blocker.Add<NonDrawingGraphic>();
        blocker.Add<Button>(button =>
        {
            button.Navigation = new Navigation { Mode = NavigationMode.None };
            button.onClick.Add(OnBackBtnPressed);
        });
        return blocker;
    }

    public virtual void DestroyBlocker(SceneObject? blocker) => blocker.OrNull()?.Destroy();
}
