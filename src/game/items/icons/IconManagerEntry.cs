/// <summary>What one picture of the interface shows.</summary>
public sealed class IconManagerEntry
{
    public required TexturePicture ownerImage;
    public Icon3DAnimationType animationType;
    public Item? item;
    public BaseDef? def;
    public BaseInfo? info;
    public Icon3DTextureSize textureSize;
    public List<string>? focusNames;

    /// <summary>Goes as soon as its load has ended.</summary>
    public bool released;
    public bool refresh;
    public bool finishedDownloadAndSetup;

    /// <summary>Nothing more will come, whether there is something to show or not.</summary>
    public bool loadEnded;
    public TexturePicture? spiralImage;
    public SceneObject? bundleReferenceObject;

    // --- The rig of a model -------------------------------------------------------------------------------------

    public SceneObject? iconParent;
    public SceneObject? iconObject;
    public Camera? iconObjectRenderCamera;
    public RenderTarget? iconObjectRenderTex;
    public Icon3DDefComponent? icon3DDefComponent;

    /// <summary>Its place below the world; -1 without one.</summary>
    public int iconXPosition = -1;

    internal bool IsWanted => !released && ownerImage.Exists();

    /// <summary>Of the item's def, or else of the def that was given.</summary>
    internal T? Component<T>() where T : class => item?.GetDefComponent<T>() ?? def?.GetComponent<T>();
}
