/// <summary>Gives the mesh on its object another shader on some platforms.</summary>
public class OSShaderSwap : ManagedBehaviour
{
    [Authored]
    public class ShaderSwap
    {
        public string shaderName = "Standard";
        public SimplePlatform[] platforms = [];
    }

    [Authored] private ShaderSwap[] _shaderSwap = [];

    protected override void MStart()
    {
        base.MStart();
        var platform = CorePlatformManager.GetSimplePlatformFromRunTime();
        // An entry without platforms ends the list.
        foreach (var swap in _shaderSwap.TakeWhile(static swap => swap.platforms.Length > 0))
        {
            if (!swap.platforms.Contains(platform))
                continue;
            AssignShader(swap);
            return;
        }
    }

    public void AssignShader(ShaderSwap inShaderSwap)
    {
        if (Get<MeshVisual>().OrNull() is not { } visual)
            return;
        Transform.SplitAllMaterials();
        if (Shader.Find(inShaderSwap.shaderName) is not { } shader)
            return;
        for (int slot = 0; slot < visual.MaterialCount; slot++)
        {
            if (visual.GetMaterial(slot) is { } material)
                material.Shader = shader;
        }
    }
}
