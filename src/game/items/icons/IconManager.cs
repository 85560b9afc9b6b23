/// <summary>Whether and how a model moves in its icon.</summary>
public enum Icon3DAnimationType { None = 0, Updating = 1, Rotate = 2, TouchSpinner = 3 }

public enum Icon3DTextureSize { Enormous = 0, Large = 1, Medium = 2, Small = 3 }

/// <summary>
/// Shows items and defs as icons in the interface. An icon is the def's own picture or, if it has none, a rendering of its
/// model. A spinner shows while it loads.
/// </summary>
public partial class IconManager : SingletonManagerBase<IconManager>
{
    private const float TurnsPerSecond = 1 / 6f;
    private const float ClearAssetsPause = 3;

    /// <summary>All frames of the spinner's animation in one texture, as a grid of 8 × 8.</summary>
    [Authored] private Texture _spiralTexture;

    private readonly List<IconManagerEntry> _iconEntries = [];
    private readonly SpinnerFrame _spinnerFrame = new();
    private float _iconRotationDegrees;
    private double _lastClearAssetsTime;

    public override void Init()
    {
        base.Init();
        FreeAllRigs();
    }

    /// <summary>Shows an icon in an image, in place of the one that was there.</summary>
    /// <param name="inItem">The item to show. If null, the def is shown.</param>
    /// <param name="inDef">The def to show if there is no item.</param>
    /// <param name="inInfo">The look of a creature, if the model is one.</param>
    /// <param name="inImage">The image that shows the icon.</param>
    /// <param name="inIcon3DTextureSize">The resolution, if a model is rendered.</param>
    /// <param name="in3DAnimationType">Whether and how the model moves.</param>
    /// <param name="inForce3D">Shows the model even if the def has a picture.</param>
    /// <param name="inFocusNames">The camera shows only the model's parts whose names contain one of these texts.</param>
    public void AssignIconToRawImage(Item? inItem, BaseDef? inDef, BaseInfo? inInfo, TexturePicture inImage,
        Icon3DTextureSize inIcon3DTextureSize = Icon3DTextureSize.Medium, Icon3DAnimationType in3DAnimationType = Icon3DAnimationType.None,
        bool inForce3D = false, List<string>? inFocusNames = null)
    {
        ReleaseIconFromRawImage(inImage);
        inImage.Enabled = false;
        var entry = new IconManagerEntry
        {
            ownerImage = inImage,
            animationType = in3DAnimationType,
            item = inItem,
            def = inDef,
            info = inInfo,
            textureSize = inIcon3DTextureSize,
            focusNames = inFocusNames,
        };
        _iconEntries.Add(entry);
        ShowSpinner(entry);
        // Pictures show the original colours. Dyed items are rendered in their own.
        if (inItem?.GetComponent<ColorableItemComponent>() is { IsDyed: true } && StartModel(entry))
            return;
        if (!inForce3D && StartPicture(entry) || StartModel(entry))
            return;
        LogError($"AssignIconToRawImage failed on def: {inItem?.Def?.defName ?? inDef?.defName}");
        EndWithoutIcon(entry);
    }

    /// <summary>The entry of the icon that an image shows now.</summary>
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

    /// <summary>Renders the model again, in its first position.</summary>
    [NotYetUsed("For icons whose thing changes while it is shown.")]
    public void RefreshIconFromRawImage(TexturePicture? inImage) => RefreshIconEntry(EntryOf(inImage));

    [NotYetUsed("For icons whose thing changes while it is shown.")]
    public static void RefreshIconEntry(IconManagerEntry? inEntry) => inEntry?.refresh = true;

    /// <summary>The model that an image shows, for example to let players rotate it.</summary>
    public SceneObject? GetIconTargetFromRawImage(TexturePicture? inImage) => EntryOf(inImage)?.iconObject.OrNull();

    public Camera? GetRenderCameraFromRawImage(TexturePicture? inImage) => EntryOf(inImage)?.iconObjectRenderCamera.OrNull();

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
                if (!StartModel(entry))
                    EndWithoutIcon(entry);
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

    private static void EndWithoutIcon(IconManagerEntry entry)
    {
        entry.loadEnded = true;
        HideSpinner(entry);
    }

    /// <summary>
    /// Creates the object that keeps the icon's bundle loaded. The bundle is released when the object is destroyed.
    /// </summary>
    private void HoldBundle(IconManagerEntry entry, DefComponent component)
    {
        entry.bundleReferenceObject.OrNull()?.Destroy();
        entry.bundleReferenceObject = new SceneObject($"IconManager_BundleReferenceObject_{component.defName}", SceneObject);
    }

    public override void MUpdate()
    {
        ShowLoadedModels();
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
            UpdateModel(entry);
    }

    private void Destroy(IconManagerEntry entry)
    {
        entry.bundleReferenceObject.OrNull()?.Destroy();
        entry.spiralImage.OrNull()?.SceneObject.Parent.OrNull()?.Destroy();
        DestroyRig(entry);
    }
}
