// Materials of eyes and decals. Each creature copies them.
public partial class ActorBase
{
    private const string DecalMaterialID = "ActorDecals/SharedMaterial";
    private const string EyeShapeMaterialID = "ActorDecals/SharedEyeShapeMaterial";
    private const string EyePupilMaterialID = "ActorDecals/SharedEyePupilMaterial";

    /// <summary>
    /// Static, so one load serves all creatures.
    /// </summary>
    private static Material? _decalSharedMaterial, _eyeShapeSharedMaterial, _eyePupilSharedMaterial;

    /// <summary>Width and height of the textures for eyes and decals.</summary>
    public static int DecalResolution => (int)CorePlatformManager.DeviceQuality < 11 ? 256 : 512;

    /// <summary>
    /// Null until RefreshSharedInstances has loaded the material, so callers have to expect null.
    /// </summary>
    public static Material? DecalSharedMaterial => _decalSharedMaterial.OrNull();
    public static Material? EyeShapeSharedMaterial => _eyeShapeSharedMaterial.OrNull();
    public static Material? EyePupilSharedMaterial => _eyePupilSharedMaterial.OrNull();

    /// <summary>
    /// One missing material is enough. RefreshDirtyRoutine asks this before each update, so a
    /// material that is still missing then is requested again.
    /// </summary>
    public static bool NeedsRefreshSharedInstances =>
        !_decalSharedMaterial.Exists() || !_eyeShapeSharedMaterial.Exists() || !_eyePupilSharedMaterial.Exists();

    public IEnumerator RefreshSharedInstances()
    {
        var loads = new BundleDownloadCollection(SceneObject);
        // Only missing materials are requested. If just the one for pupils is gone, the collection
        // gets a single load and the other two stay as they are.
        if (!_decalSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(DecalMaterialID, static it => _decalSharedMaterial = it, inPriority: BundlePriority.High);
        if (!_eyeShapeSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(EyeShapeMaterialID, static it => _eyeShapeSharedMaterial = it, inPriority: BundlePriority.High);
        if (!_eyePupilSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(EyePupilMaterialID, static it => _eyePupilSharedMaterial = it, inPriority: BundlePriority.High);
        // Waits for all requested loads together. The callbacks above fill the static fields, so
        // this routine has no result of its own.
        yield return loads.WaitForQRoutines();
    }
}
