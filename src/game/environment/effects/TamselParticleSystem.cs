/// <summary>Loads the picture of the particles on its object from a bundle. Nothing is emitted before it is there.</summary>
public class TamselParticleSystem : ManagedBehaviour
{
    public enum EEmit { AfterLoaded = 0 }

    /// <summary>A definition of the bundle chart.</summary>
    [ChartDef("BundleID")] public string bundleId = "";
    [Authored] private EEmit _emit = EEmit.AfterLoaded;

    protected override void MStart()
    {
        base.MStart();
        if (Get<ParticleEffect>().OrNull() is not { } effect)
            return;
        effect.SetEmissionEnabled(false);
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleId, true) is not { } bundle)
            return;
        SceneObject.LoadBundledAsset<Texture>(bundle.BundleID, texture =>
        {
            if (!texture.Exists())
            {
                Dbg.LogError($"Texture is null for {SceneObject.Name} {bundleId}");
                return;
            }
            if (effect.OwnMaterial() is { } material)
                material.Texture = texture;
            if (_emit == EEmit.AfterLoaded)
                effect.SetEmissionEnabled(true);
        });
    }
}
