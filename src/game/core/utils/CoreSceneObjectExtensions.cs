public static class CoreSceneObjectExtensions
{
    /// <summary>Destroys an object that may be missing.</summary>
    public static void SafeDestroy(this SceneObject? target) => target.OrNull()?.Destroy();
}
