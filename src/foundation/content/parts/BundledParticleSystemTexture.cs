/// <summary>
/// For those who build effects: logs whether a texture for particles can be loaded.
/// </summary>
[NotYetUsed("For those who build effects. Finished effects bring their textures with them.")]
public class BundledParticleSystemTexture : ManagedBehaviour
{
    public string bundledTexturePath = "";

    public IEnumerator LoadParticleTexture()
    {
        // An empty path or a missing bundle manager ends the routine without a log entry.
        if (bundledTexturePath.Length == 0 || !CoreBundleManager.coreInstance.Exists())
            yield break;
        Texture? texture = null;
        // The callback fills the local variable while this routine waits. The texture is only
        // checked afterwards and not assigned to anything.
        yield return GCR.instance.OrNull()?.StartRoutine(CoreBundleManager.coreInstance.LoadBundledAsset<Texture>(bundledTexturePath,
            loaded => texture = loaded));
        // This component may have been destroyed during the wait, so it is checked before Name is
        // read.
        if (!this.Exists())
            Dbg.LogError("*** BundledParticleSystemTexture no longer exists.");
        else if (!texture.Exists())
            Dbg.LogError($"*** BundledParticleSystemTexture Texture is NULL for {Name} [{bundledTexturePath}]");
    }
}
