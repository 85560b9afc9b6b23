// Changes the materials and shaders of a node and everything below it.
public static partial class CoreTransformExtensions
{
    private const string NoGlobalAmbientColor = "_Disable_Vk_Global_Ambient_Color";
    private static readonly List<Transform> _splitNodes = [];

    /// <summary>Calls the action with the first shared material of the node and of each node below it.</summary>
    /// <param name="ignoreName">Children whose names contain this text are left out, with everything below them.</param>
    private static void ForEachMaterial(Transform node, string? ignoreName, Action<Material> change)
    {
        var material = node.Get<Visual>().OrNull()?.Material;
        if (material.Exists())
            change(material);
        foreach (var child in node.SceneObject.Children)
        {
            if (ignoreName is null || !child.Name.Contains(ignoreName))
                ForEachMaterial(child.Transform, ignoreName, change);
        }
    }

    [NotYetUsed(Reason)]
    public static void SetAllChildShaders(this Transform node, Shader shader, string? ignoreName = null) =>
        ForEachMaterial(node, ignoreName, material => material.Shader = shader);

    [NotYetUsed(Reason)]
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

    /// <summary>The level applies to everything that is drawn, because all shaders share it.</summary>
    [NotYetUsed(Reason)]
    public static void SetAllChildShaderLODs(this Transform node, int level, string? ignoreName = null) =>
        ForEachMaterial(node, ignoreName, _ => Shader.MaxDetail = level);

    /// <summary>Stops at a material that already has the new shader: the nodes below it stay as they are.</summary>
    [NotYetUsed(Reason)]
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
        ForEachMaterial(node, ignoreName, material =>
        {
            foreach (string keyword in enable)
                material.SetKeyword(keyword, true);
            foreach (string keyword in disable)
                material.SetKeyword(keyword, false);
        });

    [NotYetUsed(Reason)]
    public static void SetAllChildMultiShaderKeyword(this Transform node, string enable, string disable, string? ignoreName = null) =>
        node.SetAllChildShaderKeywords([enable], [disable], ignoreName);

    [NotYetUsed(Reason)]
    public static void SetAllChildMultiShaderQuality(this Transform node, AssetQualityLevel quality)
    {
        bool high = quality == AssetQualityLevel.High;
        node.SetAllChildMultiShaderKeyword(high ? "HQ_ON" : "HQ_OFF", high ? "HQ_OFF" : "HQ_ON", EffectNode);
    }

    [NotYetUsed(Reason)]
    public static void SetAllChildMultiShaderDirty(this Transform node, bool enabled) =>
        node.SetAllChildMultiShaderKeyword(enabled ? "DIRTY_ON" : "DIRTY_OFF", enabled ? "DIRTY_OFF" : "DIRTY_ON", EffectNode);

    [NotYetUsed(Reason)]
    public static void SetAllChildShaderColor(this Transform node, string property, Color color, string? ignoreName = null) =>
        ForEachMaterial(node, ignoreName, material => material.SetColor(property, color));

    [NotYetUsed(Reason)]
    public static void SetAllChildTextures(this Transform node, string property, Texture? texture) =>
        ForEachMaterial(node, null, material => material.SetTexture(property, texture));

    /// <summary>Changes the material of this node only, and only if its shader has the property.</summary>
    [NotYetUsed(Reason)]
    public static void SetTexture(this Transform node, string property, Texture? texture)
    {
        var material = node.Get<Visual>().OrNull()?.Material;
        if (material.Exists() && material.Has(property) && !ReferenceEquals(material.GetTexture(property), texture))
            material.SetTexture(property, texture);
    }

    /// <param name="shared">True changes the material for all objects that use it. False gives each visual a copy of its own first.</param>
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

    private static IEnumerable<Material> OwnMaterials(Visual visual)
    {
        for (int slot = 0; slot < visual.MaterialCount; slot++)
        {
            var material = visual.OwnMaterial(slot);
            if (material.Exists())
                yield return material;
        }
    }

    /// <summary>All materials of the node and everything below it. Each visual gets copies of its own first.</summary>
    /// <param name="shaderName">Only materials whose shader's name contains this text, ignoring upper and lower case.</param>
    public static List<Material> GetAllMaterials(this Transform node, string shaderName = "") => [.. node.GetAllComponentsOfType<Visual>()
        .SelectMany(OwnMaterials)
        .Where(material => material.Shader.Name.Contains(shaderName, StringComparison.OrdinalIgnoreCase))];

    /// <summary>Gives every visual copies of its materials for itself, and applies the global shader values to them.</summary>
    public static void SplitAllMaterials(this Transform node)
    {
        foreach (var visual in node.GetAllComponentsOfType<Visual>())
        {
            foreach (var material in OwnMaterials(visual))
                GlobalShaderManager.instance.OrNull()?.ApplyToMaterial(material);
            visual.Transform.DisableGlobalAmbientColor();
        }
    }

    /// <summary>Does the same, but only once for each node. The node's own materials don't get the global shader values.</summary>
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

    /// <summary>
    /// Turns off the global ambient colour for everything below a node. Without <paramref name="forceDisable"/>, only if the
    /// node or a parent has the component of the same name.
    /// </summary>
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
