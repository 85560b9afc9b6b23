using Kx.Waiters;

/// <summary>
/// Shows the house of a look. The icon loads after a short delay, so that fast scrolling doesn't load many icons in vain.
/// </summary>
public class UI_SanctuaryLookImage : BehaviourBase
{
    private const float Delay = 0.25f;

    [Authored] private TexturePicture _iconImage;
    [Authored] private Graphic? _emptyLookImage;
    [Authored] private bool _useEmptyLookImage = true;

    private Waiter? _iconLoadWaiter;
    private SanctuaryLookItemComponent? _look;

    public void Setup(SanctuaryLookItemComponent? inLook)
    {
        Release();
        _iconImage.Enabled = false;
        _look = inLook;
        _iconLoadWaiter = WaitController.DoAfterWait(Delay, Show);
    }

    private void Show()
    {
        if (!_iconImage.Exists() || _look is not { } look)
            return;
        bool isEmpty = look is { IsPrimaryLook: false, IsEmpty: true } && _useEmptyLookImage;
        _emptyLookImage.OrNull()?.SceneObject.SetActive(isEmpty);
        if (!isEmpty && look.GetHouseItem()?.item is { } house)
            IconManager.instance.OrNull()?.AssignIconToRawImage(house, null, look.info, _iconImage);
    }

    protected override void OnDisable() => Release();

    private void Release()
    {
        _iconLoadWaiter?.Cancel();
        if (_look is null)
            return;
        _look = null;
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_iconImage);
    }
}
