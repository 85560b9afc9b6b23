// Materials and shaders of everything below a node.
public static partial class CoreTransformExtensions
{
    private const string NoGlobalAmbientColor = "_Disable_Vk_Global_Ambient_Color";
    private static readonly List<Transform> _splitNodes = [];

    /// <summary>The first shared material of each node that has one.</summary>
    /// <param name="ignoreName">Children whose names contain it are left out, with all below them.</param>
    private static void EachMaterial(Transform node, string? ignoreName, Action<Material> change)
    {
        var material = node.Get<Visual>().OrNull()?.Material;
        if (material.Exists())
            change(material);
        foreach (var child in node.SceneObject.Children)
        {
            if (ignoreName is null || !child.Name.Contains(ignoreName))
                EachMaterial(child.Transform, ignoreName, change);
        }
    }

    // --- Shaders ------------------------------------------------------------------------------------------------

    public static void SetAllChildShaders(this Transform node, Shader shader, string? ignoreName = null) =>
        EachMaterial(node, ignoreName, material => material.Shader = shader);

    public static void SetAllChildShaders(this Transform node, string shaderName)
    {
        if (FindShader(shaderName) is var shader && shader.Exists())
            node.SetAllChildShaders(shader);
    }

    private static Shader? FindShader(string name)
    {
        var shader = Shader.Find(name);
        if (!shader.Exists())
            Dbg.LogError($"There is no shader \"{name}\"; the materials keep theirs");
        return shader;
    }

    /// <summary>The level counts for all that is drawn, as shaders share it.</summary>
    public static void SetAllChildShaderLODs(this Transform node, int level, string? ignoreName = null) =>
        EachMaterial(node, ignoreName, _ => Shader.MaxDetail = level);

    /// <summary>Below a material that has the new shader already, nothing is looked at any more.</summary>
    public static void ReplaceAllChildShaders(this Transform node, string oldShaderName, string newShaderName)
    {
        var material = node.Get<Visual>().OrNull()?.Material;
        if (material.Exists())
        {
            if (material.Shader.Name == newShaderName)
                return;
            if (material.Shader.Name == oldShaderName && FindShader(newShaderName) is var shader && shader.Exists())
                material.Shader = shader;
        }
        foreach (var child in node.SceneObject.Children)
            child.Transform.ReplaceAllChildShaders(oldShaderName, newShaderName);
    }

    public static void SetAllChildShaderKeywords(this Transform node, string[] enable, string[] disable, string? ignoreName = null) =>
        EachMaterial(node, ignoreName, material =>
        {
            foreach (string keyword in enable)
                material.SetKeyword(keyword, true);
            foreach (string keyword in disable)
                material.SetKeyword(keyword, false);
        });

    public static void SetAllChildMultiShaderKeyword(this Transform node, string enable, string disable, string? ignoreName = null) =>
        node.SetAllChildShaderKeywords([enable], [disable], ignoreName);

    public static void SetAllChildMultiShaderQuality(this Transform node, AssetQualityLevel quality)
    {
        bool high = quality == AssetQualityLevel.High;
        node.SetAllChildMultiShaderKeyword(high ? "HQ_ON" : "HQ_OFF", high ? "HQ_OFF" : "HQ_ON", EffectNode);
    }

    public static void SetAllChildMultiShaderDirty(this Transform node, bool enabled) =>
        node.SetAllChildMultiShaderKeyword(enabled ? "DIRTY_ON" : "DIRTY_OFF", enabled ? "DIRTY_OFF" : "DIRTY_ON", EffectNode);

    // --- Values -------------------------------------------------------------------------------------------------

    public static void SetAllChildShaderColor(this Transform node, string property, Color color, string? ignoreName = null) =>
        EachMaterial(node, ignoreName, material => material.SetColor(property, color));

    public static void SetAllChildTextures(this Transform node, string property, Texture? texture) =>
        EachMaterial(node, null, material => material.SetTexture(property, texture));

    /// <summary>Changes only this node's material, and only if its shader knows the texture.</summary>
    public static void SetTexture(this Transform node, string property, Texture? texture)
    {
        var material = node.Get<Visual>().OrNull()?.Material;
        if (material.Exists() && material.Has(property) && !ReferenceEquals(material.GetTexture(property), texture))
            material.SetTexture(property, texture);
    }

    /// <param name="shared">Changes the material of everybody who uses it, not a copy of the node's own.</param>
    public static void SetAllChildColors(this Transform node, string property, Color color, bool shared = true)
    {
        foreach (var visual in node.GetAllComponentsOfType<Visual>())
        {
            var material = shared ? visual.Material : visual.OwnMaterial();
            if (!material.Exists())
                Dbg.LogError($"{visual.Name} has a null {(shared ? "shared " : "")}material!", visual);
            else if (material.Has(property) && material.GetColor(property) != color)
                material.SetColor(property, color);
        }
    }

    // --- Own copies ---------------------------------------------------------------------------------------------

    private static IEnumerable<Material> OwnMaterials(Visual visual)
    {
        for (int slot = 0; slot < visual.MaterialCount; slot++)
        {
            var material = visual.OwnMaterial(slot);
            if (material.Exists())
                yield return material;
        }
    }

    /// <summary>Every material below the node, made the node's own.</summary>
    /// <param name="shaderName">Only those whose shader's name contains it, whatever the letter case.</param>
    public static List<Material> GetAllMaterials(this Transform node, string shaderName = "") => [.. node.GetAllComponentsOfType<Visual>()
        .SelectMany(OwnMaterials)
        .Where(material => material.Shader.Name.Contains(shaderName, StringComparison.OrdinalIgnoreCase))];

    /// <summary>Gives every node its own materials, with the global shader values.</summary>
    public static void SplitAllMaterials(this Transform node)
    {
        foreach (var visual in node.GetAllComponentsOfType<Visual>())
        {
            foreach (var material in OwnMaterials(visual))
                GlobalShaderManager.instance.OrNull()?.ApplyToMaterial(material);
            visual.Transform.DisableGlobalAmbientColor();
        }
    }

    /// <summary>The same, once for each node that it is asked for; that node itself keeps its values.</summary>
    public static void SplitAllMaterialsTracked(this Transform node)
    {
        if (_splitNodes.Contains(node))
            return;
        var visual = node.Get<Visual>();
        if (visual.Exists())
        {
            _ = OwnMaterials(visual).Count();
            node.DisableGlobalAmbientColor();
        }
        foreach (var child in node.SceneObject.Children)
            child.Transform.SplitAllMaterials();
        _splitNodes.Add(node);
        _splitNodes.RemoveAll(static split => !split.Exists());
    }

    /// <summary>Takes the global ambient colour off everything below a node that is marked for it, or below any node if forced.</summary>
    public static void DisableGlobalAmbientColor(this Transform? node, bool forceDisable = false)
    {
        if (!node.Exists() || (!forceDisable && !node.GetInParents<global::DisableGlobalAmbientColor>(inactive: true).Exists()))
            return;
        foreach (var visual in node.GetAllInChildren<Visual>())
        {
            for (int slot = 0; slot < visual.MaterialCount; slot++)
            {
                var material = visual.GetMaterial(slot);
                if (material.Exists() && material.Has(NoGlobalAmbientColor))
                    material.SetFloat(NoGlobalAmbientColor, 1);
            }
        }
    }
}
