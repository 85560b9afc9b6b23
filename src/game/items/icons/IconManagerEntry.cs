/// <summary>The icon that one image shows, and the objects that render it.</summary>
public sealed class IconManagerEntry
{
    public required TexturePicture ownerImage;
    public Icon3DAnimationType animationType;
    public Item? item;
    public BaseDef? def;
    public BaseInfo? info;
    public Icon3DTextureSize textureSize;
    public List<string>? focusNames;

    /// <summary>Whether the icon is no longer needed. It is removed when loading has ended.</summary>
    public bool released;
    public bool refresh;
    public bool finishedDownloadAndSetup;

    /// <summary>Whether loading has ended, successfully or not.</summary>
    public bool loadEnded;
    public TexturePicture? spiralImage;
    public SceneObject? bundleReferenceObject;

    public SceneObject? iconParent;
    public SceneObject? iconObject;
    public Camera? iconObjectRenderCamera;
    public RenderTarget? iconObjectRenderTex;
    public Icon3DDefComponent? icon3DDefComponent;

    /// <summary>The number of the model's place below the world; -1 if it has none.</summary>
    public int iconXPosition = -1;

    internal bool IsWanted => !released && ownerImage.Exists();

    /// <summary>Finds a component on the item's def or, without an item, on <see cref="def"/>.</summary>
    internal T? Component<T>() where T : class => item?.GetDefComponent<T>() ?? def?.GetComponent<T>();
}
