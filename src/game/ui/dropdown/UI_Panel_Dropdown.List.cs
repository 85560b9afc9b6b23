/*
 * Opens the list when it receives focus and closes it when it loses it. Opening hooks the back
 * action, takes the input hold, fills the list and fades it in, then raises its canvas and lays a
 * cover one order beneath. A click on that cover and the back action both end in OnBackBtnPressed.
 * Closing undoes these steps, and destruction lets go of the hold and the cover once more.
 */
using Kx.Waiters;

// The open list: in front of everything, with a cover beneath that closes it when something else is clicked.
public partial class UI_Panel_Dropdown
{
    private const int OpenOrder = 3000;
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _dropdownCanvasGroup;
    [Authored] private Canvas _dropdownCanvas;

    private SceneObject? m_Blocker;
    private GameplayInputHold _inputHold;

    public override void OnReceiveFocus()
    {
        base.OnReceiveFocus();
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, OnBackBtnPressed);
        // Escape shall close the list, not the window that it is in.
        BackButtonHandler.Push(OnBackBtnPressed);
        _inputHold.Take();
        SetupItems(false, -1);
        _dropdownCanvasGroup.SceneObject.SetActive(true);
        FadeTo(1);
        AssignNavigation();
        if (GetInParents<Canvas>() is not { } canvas)
            return;
        _dropdownCanvas.OwnOrder = true;
        _dropdownCanvas.Order = OpenOrder;
        // The order has to be set before this call, since CreateBlocker derives its own from it:
        // 3000 here gives 2999 for the cover.
        m_Blocker = CreateBlocker(canvas.Outermost);
    }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, OnBackBtnPressed);
        // The key that closed the list is still down in this frame.
        WaitController.DoAfterFrames(1, () => BackButtonHandler.Pop(OnBackBtnPressed));
        _inputHold.Release();
        // The object stays active until the fade has ended, or nothing would be seen of it.
        FadeTo(0).OnComplete(() => _dropdownCanvasGroup.SceneObject.OrNull()?.SetActive(false));
        _dropdownCanvas.OwnOrder = false;
        DestroyBlocker(m_Blocker);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        _inputHold.Release();
        // The cover hangs under the outermost canvas and not under the list, so it would outlive a
        // list that is destroyed while open.
        DestroyBlocker(m_Blocker);
    }

    private Tween FadeTo(float alpha)
    {
        // Ends a fade that still runs, so that closing and quickly reopening do not leave two
        // tweens pulling at the same alpha.
        Tweens.Kill(_dropdownCanvasGroup);
        return _dropdownCanvasGroup.TweenAlpha(alpha, FadeSeconds).On(TweenTime.Unscaled);
    }

    /// <summary>Arrow keys stay on the chosen value: the list is for the pointer.</summary>
    public void AssignNavigation()
    {
        TamselInputManager.instance.OrNull()?.SetSelectedObject(_mainItem.Button.OrNull()?.SceneObject);
        if (_dropdownItems.Count == 0)
            return;
        var none = new Navigation { Mode = NavigationMode.None };
        if (_mainItem.Button.Exists())
            _mainItem.Button.Navigation = none;
        foreach (var item in _dropdownItems)
        {
            if (item.Button.Exists())
                item.Button.Navigation = none;
        }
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
        blocker.Add<HitArea>();
        blocker.Add<Button>(button =>
        {
            button.Navigation = new Navigation { Mode = NavigationMode.None };
            button.onClick.Add(OnBackBtnPressed);
        });
        return blocker;
    }

    public virtual void DestroyBlocker(SceneObject? blocker) => blocker.OrNull()?.Destroy();
}
