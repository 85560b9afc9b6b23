/// <summary>How a rendered model stays up to date in its picture.</summary>
public enum Icon3DAnimationType { None = 0, Updating = 1, Rotate = 2, TouchSpinner = 3 }

public enum Icon3DTextureSize { Enormous = 0, Large = 1, Medium = 2, Small = 3 }

/// <summary>
/// Fills pictures of the interface with what items and defs look like: the def's own picture, or its model, rendered by a
/// small camera far below the world. While it loads, a spinner turns in its place.
/// </summary>
public partial class IconManager : SingletonManagerBase<IconManager>
{
    private const float TurnsPerSecond = 1 / 6f;
    private const float ClearAssetsPause = 3;

    /// <summary>The spinner's pictures, 8 in a row of an 8 × 8 sheet.</summary>
    [Authored] private Texture _spiralTexture;

    private readonly List<IconManagerEntry> _iconEntries = [];
    private readonly SpinnerFrame _spinnerFrame = new();
    private float _iconRotationDegrees;
    private float _lastClearAssetsTime;

    public override void Init()
    {
        base.Init();
        FreeAllRigs();
    }

    // --- Assigning ----------------------------------------------------------------------------------------------

    /// <summary>Shows an item or, without one, a def. What the picture showed before goes.</summary>
    /// <param name="inInfo">A look that the model takes.</param>
    /// <param name="inForce3D">The model, even if there is a picture.</param>
    /// <param name="inFocusNames">Only the parts of these names have to be seen whole.</param>
    public void AssignIconToRawImage(Item? inItem, BaseDef? inDef, BaseInfo? inInfo, TexturePicture inImage,
        Icon3DTextureSize inIcon3DTextureSize = Icon3DTextureSize.Medium, Icon3DAnimationType in3DAnimationType = Icon3DAnimationType.None,
        bool inForce3D = false, List<string>? inFocusNames = null)
    {
        ReleaseIconFromRawImage(inImage);
        inImage.Enabled = false;
        var entry = new IconManagerEntry
        {
            ownerImage = inImage, animationType = in3DAnimationType, item = inItem, def = inDef, info = inInfo,
            textureSize = inIcon3DTextureSize, focusNames = inFocusNames,
        };
        _iconEntries.Add(entry);
        ShowSpinner(entry);
        if (!inForce3D && StartPicture(entry) || StartModel(entry))
            return;
        LogError($"AssignIconToRawImage failed on def: {inItem?.Def?.defName ?? inDef?.defName}");
        entry.loadEnded = true;
        HideSpinner(entry);
    }

    /// <summary>The current entry of a picture.</summary>
    private IconManagerEntry? EntryOf(TexturePicture? image)
    {
        foreach (var entry in _iconEntries)
        {
            if (!entry.released && entry.ownerImage == image)
                return entry;
        }
        return null;
    }

    public void ReleaseIconFromRawImage(TexturePicture? inImage) => ReleaseIconEntry(EntryOf(inImage));

    public static void ReleaseIconEntry(IconManagerEntry? inEntry) => inEntry?.released = true;

    /// <summary>Renders the model once more, as it stood at first.</summary>
    public void RefreshIconFromRawImage(TexturePicture? inImage) => RefreshIconEntry(EntryOf(inImage));

    public static void RefreshIconEntry(IconManagerEntry? inEntry) => inEntry?.refresh = true;

    /// <summary>The model in a picture, for turning it by hand.</summary>
    public SceneObject? GetIconTargetFromRawImage(TexturePicture? inImage) => EntryOf(inImage)?.iconObject.OrNull();

    public Camera? GetRenderCameraFromRawImage(TexturePicture? inImage) => EntryOf(inImage)?.iconObjectRenderCamera.OrNull();

    // --- The def's own picture ----------------------------------------------------------------------------------

    private bool StartPicture(IconManagerEntry entry)
    {
        if (entry.Component<Icon2DDefComponent>() is not { } icon)
            return false;
        HoldBundle(entry, icon);
        icon.Get2DIconTexture(entry.bundleReferenceObject!, texture =>
        {
            if (!texture.Exists())
            {
                LogError($"Failed to assign 2D icon from def {icon.defName}");
                entry.loadEnded = !StartModel(entry);
                return;
            }
            entry.finishedDownloadAndSetup = entry.loadEnded = true;
            if (!entry.IsWanted)
                return;
            entry.ownerImage.Texture = texture;
            FadeIn(entry.ownerImage);
        });
        return true;
    }

    /// <summary>The bundle stays loaded for as long as this object lives.</summary>
    private void HoldBundle(IconManagerEntry entry, DefComponent component)
    {
        entry.bundleReferenceObject.OrNull()?.Destroy();
        entry.bundleReferenceObject = new SceneObject($"IconManager_BundleReferenceObject_{component.defName}", SceneObject);
    }

    // --- Each frame ---------------------------------------------------------------------------------------------

    public override void MUpdate()
    {
        bool hasDestroyed = false;
        for (int i = 0; i < _iconEntries.Count; i++)
        {
            var entry = _iconEntries[i];
            if (entry.IsWanted)
                Update(entry);
            else if (entry.loadEnded)
            {
                Destroy(entry);
                _iconEntries.RemoveAt(i--);
                hasDestroyed = true;
            }
        }
        if (hasDestroyed && Clock.RealTime - _lastClearAssetsTime > ClearAssetsPause)
        {
            _lastClearAssetsTime = Clock.RealTime;
            CoreSharedUtils.ClearAssets();
        }
        _spinnerFrame.Advance();
        _iconRotationDegrees = (_iconRotationDegrees + 360 * TurnsPerSecond * Clock.DeltaTime) % 360;
    }

    private void Update(IconManagerEntry entry)
    {
        if (!entry.finishedDownloadAndSetup)
        {
            if (entry.spiralImage.Exists())
                _spinnerFrame.ShowOn(entry.spiralImage);
            return;
        }
        HideSpinner(entry);
        if (entry.iconParent.Exists())
            KeepCurrent(entry);
    }

    private void Destroy(IconManagerEntry entry)
    {
        entry.bundleReferenceObject.OrNull()?.Destroy();
        entry.spiralImage.OrNull()?.SceneObject.Destroy();
        DestroyRig(entry);
    }
}
