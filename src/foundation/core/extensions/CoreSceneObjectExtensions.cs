/// <summary>Helpers for scene objects.</summary>
public static class CoreSceneObjectExtensions
{
    private const string Reason = "The game uses the engine's own methods.";

    [NotYetUsed(Reason)]
    public static T GetOrAddComponent<T>(this SceneObject target) where T : Component, new() => target.GetOrAdd<T>();

    [NotYetUsed(Reason)]
    public static bool HasComponent<T>(this SceneObject target) where T : class => target.TryGet<T>(out _);

    /// <summary>Moves an object below a new parent. It keeps its place in the world.</summary>
    [NotYetUsed(Reason)]
    public static void SetParent(this SceneObject target, SceneObject parent) => target.SetParent(parent, keepWorld: true);

    /// <summary>Destroys an object that may be missing.</summary>
    public static void SafeDestroy(this SceneObject? target) => target.OrNull()?.Destroy();

    public static void SetLayerRecursively(this SceneObject target, int layer) => target.SetLayerBelow(layer);

    /// <summary>Finds this object and all objects below it that are on a layer.</summary>
    /// <param name="excludeInLayer">If true, finds those that are not on the layer instead.</param>
    [NotYetUsed(Reason)]
    public static List<SceneObject> GetSceneObjectsWithLayer(this SceneObject target, int layer, bool excludeInLayer = false) =>
        [.. target.Transform.GetAllChildTransforms().Select(node => node.SceneObject).Where(found => found.Layer == layer != excludeInLayer)];

    /// <summary>True for templates, which belong to no scene: other objects are copied from them.</summary>
    [NotYetUsed(Reason)]
    public static bool IsTemplateObject(this SceneObject target) => target.Scene is null;
}
