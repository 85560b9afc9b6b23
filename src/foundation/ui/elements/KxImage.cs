/// <summary>Raised when a bundled picture starts or ends loading.</summary>
[Authored]
public class KxLoadingImageEvent : WiredEvent;

/// <summary>
/// The game's standard image. It can load its sprite from a bundle, given the id of an image def, and set the scale of its
/// borders.
/// </summary>
public class KxImage : Picture
{
    private const float DefaultPixelsPerUnit = 100;

    [Authored] private bool m_useOverridePixelsPerUnit;
    [Authored] private float m_overridePixelsPerUnit = DefaultPixelsPerUnit;
    [Authored] private bool m_UseBundledImage;
    [Authored, ChartDef("Image")] private string m_BundledImageDefID = "";
    [Authored] private CoreSharedUtils.EImageQuality m_BundledImageQuality = CoreSharedUtils.EImageQuality.LQ;

    /// <summary>An object that shows while the image loads.</summary>
    [Authored] private SceneObject? m_LoadingGroup;
    [Authored] private KxLoadingImageEvent m_OnLoadingStarted = new();
    [Authored] private KxLoadingImageEvent m_OnLoadingCompleted = new();

    public bool useBundledImage => m_UseBundledImage;
    public CoreSharedUtils.EImageQuality bundledImageQuality => m_BundledImageQuality;
    public SceneObject? loadingGroup => m_LoadingGroup.OrNull();

    public bool useOverridePixelsPerUnit { get => m_useOverridePixelsPerUnit; set => Change(ref m_useOverridePixelsPerUnit, value); }

    /// <summary>Replaces the sprite's own value. Larger values make borders thinner.</summary>
    public float overridePixelsPerUnit { get => m_overridePixelsPerUnit; set => Change(ref m_overridePixelsPerUnit, value); }

    public override float PixelsPerUnit =>
        (m_useOverridePixelsPerUnit ? m_overridePixelsPerUnit : ShownSprite.OrNull()?.PixelsPerUnit ?? DefaultPixelsPerUnit)
        / (Canvas.OrNull()?.ReferencePixelsPerUnit ?? DefaultPixelsPerUnit);

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkMesh();
    }

    protected override void OnCreate()
    {
        if (m_UseBundledImage && m_BundledImageDefID.Length > 0)
            DownloadAndAssignBundledImage();
    }

    public void DownloadAndAssignBundledImage()
    {
        var image = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(m_BundledImageDefID);
        if (image is null)
        {
            Dbg.LogError("Unable to load Bundled Image! Could not find ImageDef", this);
            return;
        }
        m_OnLoadingStarted.Invoke();
        CoreSharedUtils.SetIconUsingImageDefComponent(image, this, m_BundledImageQuality, _ => m_OnLoadingCompleted.Invoke());
    }

    /// <summary>Draws nothing until a bundled sprite is loaded. The engine would draw a plain box.</summary>
    protected override void Build(MeshWriter mesh)
    {
        if (!m_UseBundledImage || ShownSprite.Exists())
            base.Build(mesh);
    }
}
