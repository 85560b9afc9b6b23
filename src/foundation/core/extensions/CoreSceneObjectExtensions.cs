public static class CoreSceneObjectExtensions
{
    public static T GetOrAddComponent<T>(this SceneObject target) where T : Component, new() => target.GetOrAdd<T>();

    public static bool HasComponent<T>(this SceneObject target) where T : class => target.TryGet<T>(out _);

    /// <summary>Puts an object below another; it stays where it is in the world.</summary>
    public static void SetParent(this SceneObject target, SceneObject parent) => target.SetParent(parent, keepWorld: true);

    /// <summary>Destroys an object that may be missing.</summary>
    public static void SafeDestroy(this SceneObject? target) => target.OrNull()?.Destroy();

    public static void SetLayerRecursively(this SceneObject target, int layer) => target.SetLayerBelow(layer);

    /// <param name="excludeInLayer">Those that are not on the layer instead.</param>
    public static List<SceneObject> GetSceneObjectsWithLayer(this SceneObject target, int layer, bool excludeInLayer = false) =>
        [.. target.Transform.GetAllChildTransforms().Select(node => node.SceneObject).Where(found => found.Layer == layer != excludeInLayer)];

    /// <summary>It is what others are copied from, and lives in no scene.</summary>
    public static bool IsTemplateObject(this SceneObject target) => target.Scene is null;
}
