/// <summary>Keeps the materials of a creature up to date: colours, graphics quality and lighting.</summary>
internal sealed class ActorMaterials(ActorBase actor)
{
    private static readonly int _mainTexTintFloor = Names.Id("_MainTexTintFloor");
    private static readonly int _fadesNear = Names.Id("_FadesNear");
    private static readonly int _fakeMultColor = Names.Id("_FakeMultColor");
    private static readonly int _fakeAddColor = Names.Id("_FakeAddColor");

    private static readonly ActorInfoDirtyType[] _builtWithMaterial =
    [
        ActorInfoDirtyType.BodyMaterialBaseTexture, ActorInfoDirtyType.BodyMaterialColors, ActorInfoDirtyType.BodyMaterialShader,
        ActorInfoDirtyType.WingMaterialColors, ActorInfoDirtyType.HornMaterialColors,
    ];

    private float _lastWorldY;
    private Color _lastMultiplied = Color.White, _lastAdded = Color.Black;

    internal void Build()
    {
        foreach (var type in _builtWithMaterial)
            actor.Info?.SetDirty(type, true);
        Refresh();
        foreach (var type in _builtWithMaterial)
            actor.Info?.SetDirty(type, false);
        // New materials don't have the height of the ground yet.
        _lastWorldY = float.NaN;
        UpdateGround();
    }

    /// <summary>Updates the materials for all changes of the look that concern them.</summary>
    internal void Refresh()
    {
        if (actor.IsDirty(ActorInfoDirtyType.BodyMaterialBaseTexture) || actor.IsDirty(ActorInfoDirtyType.BodyMaterialColors)
            || actor.IsDirty(ActorInfoDirtyType.HornMaterialColors) || actor.IsDirty(ActorInfoDirtyType.WingMaterialColors)
            || actor.IsDirty(ActorInfoDirtyType.SparkMaterialColors))
        {
            actor.ApplyMaterialBodyPartColors();
        }
        if (actor.IsDirty(ActorInfoDirtyType.ClothingItemsMaterialColors))
        {
            foreach (var item in actor.AttachedClothingItems)
                item.ApplyMaterialColors();
        }
        if (actor.IsDirty(ActorInfoDirtyType.BodyMaterialShader))
            ApplyKeywords();
    }

    internal void ApplyKeywords()
    {
        foreach (var material in actor.AllBodyPartMaterials)
        {
            ApplyKeywords(material);
            material.SetKeyword("REALTIMEDECALS", true);
            material.SetKeyword("REALTIMEEYES", true);
        }
        foreach (var item in actor.AttachedClothingItems)
            item.ApplyMaterialKeywords();
    }

    /// <summary>Sets the shader keywords that body parts and clothing share.</summary>
    internal void ApplyKeywords(Material material)
    {
        material.SetKeyword("USEOUTLINE", false);
        material.SetKeyword("USEHQ", actor.ShaderQuality.QualityLevel == AssetQualityLevel.High);
        // 1 lets the creature fade near the camera. 2 does the same, and tells the shader that it is the player's own. With -1, it stays whole.
        material.SetFloat(_fadesNear, !actor.FadesNearCamera ? -1 : actor.IsLocal ? 2 : 1);
    }

    /// <summary>Passes the height of the ground to the shader, which makes creatures darker near the ground.</summary>
    internal void UpdateGround()
    {
        float height = actor.Transform.Position.Y;
        if (MathF.Abs(height - _lastWorldY) < 0.0005f)
            return;
        _lastWorldY = height;
        var parts = actor.AttachedBodyParts;
        for (int i = 0; i < parts.Count; i++)
        {
            foreach (var material in parts[i].instanceMaterials)
                material.SetFloat(_mainTexTintFloor, height);
        }
    }

    /// <summary>Applies the colours of the level's light volumes.</summary>
    internal void UpdateLighting(bool isForced)
    {
        var (multiplied, added) = FakeLight.GetColorsForPosition(actor.Transform.Position);
        if (!isForced && multiplied == _lastMultiplied && added == _lastAdded)
            return;
        SetLight(multiplied, added);
        (_lastMultiplied, _lastAdded) = (multiplied, added);
    }

    internal void SetLight(Color multiplied, Color added)
    {
        foreach (var visual in actor.CachedChildRenderers)
        {
            for (int slot = 0; visual.Exists() && slot < visual.MaterialCount; slot++)
            {
                if (visual.GetMaterial(slot) is not { } material)
                    continue;
                material.SetColor(_fakeMultColor, multiplied);
                material.SetColor(_fakeAddColor, added);
            }
        }
    }
}
