using Kx.Waiters;

/// <summary>
/// Shows a creature with a certain look as an icon. The icon loads after a short delay, so that fast scrolling doesn't load many
/// icons in vain.
/// </summary>
public class UI_AvatarLookImage : BehaviourBase
{
    private const float Delay = 0.25f;

    [Authored] private TexturePicture _iconImage;
    [Authored] private Graphic? _emptyLookImage;
    [Authored] private bool _useEmptyLookImage = true;

    private Waiter? _iconLoadWaiter;
    private AvatarLookItemComponent? _look;

    public void Setup(AvatarLookItemComponent? inLook)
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
        if (isEmpty)
            return;
        IconManager.instance.OrNull()?.AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_HUD), look.info, _iconImage,
            Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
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
