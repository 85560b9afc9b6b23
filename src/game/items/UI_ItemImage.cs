using Kx.Waiters;

/// <summary>
/// Shows the icon of an item or a definition. The icon loads after a short delay, so that fast scrolling doesn't load many icons in
/// vain.
/// </summary>
public class UI_ItemImage : BehaviourBase
{
    private const float ItemDelay = 0.25f;
    private const float DefDelay = 0.15f;

    [Authored] private TexturePicture _iconImage;

    private Item? _item;
    private BaseDef? _def;
    private BaseInfo? _info;
    private Icon3DAnimationType _animationType;
    private Waiter? _iconLoadWaiter;

    public TexturePicture iconImage => _iconImage;

    protected override void OnCreate() => this.Listen<ItemDyeResponse>(OnItemDyed);

    protected override void OnDestroy()
    {
        _iconLoadWaiter?.Cancel();
    }

    protected override void OnDisable() => Release();

    private void Release()
    {
        _iconLoadWaiter?.Cancel();
        if (_item is null && _def is null)
            return;
        (_item, _def) = (null, null);
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_iconImage);
    }

    /// <summary>Shows the icon of an item.</summary>
    /// <param name="inItem">The item.</param>
    /// <param name="inTextureSize">The resolution, if a model is rendered.</param>
    /// <param name="inAnimationType">Whether and how the model moves.</param>
    /// <param name="aAssigned">Called when the icon has started to load.</param>
    /// <param name="inForce3D">Shows the model even if there is a picture.</param>
    public void Setup(Item? inItem, Icon3DTextureSize inTextureSize = Icon3DTextureSize.Medium,
        Icon3DAnimationType inAnimationType = Icon3DAnimationType.None, Action? aAssigned = null, bool inForce3D = false) =>
        Setup(inItem, null, ItemDelay, inTextureSize, inAnimationType, aAssigned, inForce3D);

    /// <summary>Shows the icon of a definition.</summary>
    /// <param name="inDef">The definition.</param>
    /// <param name="inTextureSize">The resolution, if a model is rendered.</param>
    /// <param name="inAnimationType">Whether and how the model moves.</param>
    /// <param name="aAssigned">Called when the icon has started to load.</param>
    /// <param name="inForce3D">Shows the model even if there is a picture.</param>
    /// <param name="inInfo">The look from which a body part gets its colours.</param>
    public void Setup(BaseDef? inDef, Icon3DTextureSize inTextureSize = Icon3DTextureSize.Medium,
        Icon3DAnimationType inAnimationType = Icon3DAnimationType.None, Action? aAssigned = null, bool inForce3D = false,
        BaseInfo? inInfo = null)
    {
        Setup(null, inDef, DefDelay, inTextureSize, inAnimationType, aAssigned, inForce3D);
        _info = inInfo;
    }

    private void Setup(Item? item, BaseDef? def, float delay, Icon3DTextureSize size, Icon3DAnimationType animation, Action? assigned, bool force3D)
    {
        _iconImage.Enabled = false;
        Release();
        (_item, _def, _info, _animationType) = (item, def, null, animation);
        AssignAfter(delay, size, force3D, assigned);
    }

    private void AssignAfter(float delay, Icon3DTextureSize size, bool force3D, Action? assigned = null) =>
        _iconLoadWaiter = WaitController.DoAfterWait(delay, () =>
    {
        if (!_iconImage.Exists() || _item is null && _def is null || !IconManager.instance.Exists())
            return;
        IconManager.instance.AssignIconToRawImage(_item, _def, _info, _iconImage, size, _animationType, force3D);
        assigned?.Invoke();
    });

    /// <summary>Renders the icon again after the item was dyed.</summary>
    private void OnItemDyed(ItemDyeResponse message)
    {
        if (_item is null || message.ItemId != _item.Id)
            return;
        _iconLoadWaiter?.Cancel();
        AssignAfter(DefDelay, Icon3DTextureSize.Medium, force3D: false);
    }
}
