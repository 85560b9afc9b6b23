/// <summary>
/// Draws an object with another shader on some platforms.
/// </summary>
[NotYetUsed("For objects that need another shader on some systems. The game's own shaders run on all of them.")]
public class OSShaderSwap : ManagedBehaviour
{
    [Authored]
    public class ShaderSwap
    {
        public string shaderName = "Standard";
        public SimplePlatform[] platforms = [];
    }

    [Authored] private ShaderSwap[] _shaderSwap = [];

    /// <summary>The first entry for this platform counts. An entry without platforms ends the list.</summary>
    protected override void MStart()
    {
        base.MStart();
        var platform = CorePlatformManager.GetSimplePlatformFromRunTime();
        var entries = _shaderSwap.TakeWhile(static entry => entry.platforms.Length > 0);
        if (entries.FirstOrDefault(entry => entry.platforms.Contains(platform)) is { } swap)
            AssignShader(swap);
    }

    public void AssignShader(ShaderSwap inShaderSwap)
    {
        if (Get<MeshVisual>().OrNull() is not { } visual)
            return;
        Transform.SplitAllMaterials();
        if (Shader.Find(inShaderSwap.shaderName) is not { } shader)
            return;
        for (int slot = 0; slot < visual.MaterialCount; slot++)
            visual.GetMaterial(slot).OrNull()?.Shader = shader;
    }
}
