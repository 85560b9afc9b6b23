// The materials of a creature: colours, graphics quality and lighting.
public partial class ActorBase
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
    private Color _lastFakeLightMultColor = Color.White, _lastFakeLightAddColor = Color.Black;

    /// <summary>Whether the creature becomes see-through right before the camera, where it would hide the player's own.</summary>
    protected virtual bool FadesNearCamera => false;

    public void BuildMaterial()
    {
        foreach (var type in _builtWithMaterial)
            Info?.SetDirty(type, true);
        RefreshMaterial();
        foreach (var type in _builtWithMaterial)
            Info?.SetDirty(type, false);
        // New materials don't have the height of the ground yet.
        _lastWorldY = float.NaN;
        MUpdateMaterial();
    }

    /// <summary>Updates the materials for all changes of the look that concern them.</summary>
    public void RefreshMaterial()
    {
        if (_refresh.HasAnyOf([ActorInfoDirtyType.BodyMaterialBaseTexture, ActorInfoDirtyType.BodyMaterialColors,
            ActorInfoDirtyType.HornMaterialColors, ActorInfoDirtyType.WingMaterialColors, ActorInfoDirtyType.SparkMaterialColors]))
        {
            ApplyMaterialBodyPartColors();
        }
        if (IsDirty(ActorInfoDirtyType.ClothingItemsMaterialColors))
            _attachedClothingItems.ForEach(static item => item.ApplyMaterialColors());
        if (IsDirty(ActorInfoDirtyType.BodyMaterialShader))
            ApplyMaterialKeywords();
    }

    public void ApplyMaterialKeywords()
    {
        foreach (var material in AllBodyPartMaterials)
        {
            material.SetKeyword("USEOUTLINE", false);
            material.SetKeyword("USEHQ", ShaderQuality.QualityLevel == AssetQualityLevel.High);
            material.SetKeyword("REALTIMEDECALS", true);
            material.SetKeyword("REALTIMEEYES", true);
            material.SetFloat(_fadesNear, FadesNearCamera ? 1 : 0);
        }
        _attachedClothingItems.ForEach(static item => item.ApplyMaterialKeywords());
    }

    /// <summary>Passes the height of the ground to the shader, which makes creatures darker near the ground.</summary>
    private void MUpdateMaterial()
    {
        float height = transform.Position.Y;
        if (MathF.Abs(height - _lastWorldY) < 0.0005f)
            return;
        _lastWorldY = height;
        foreach (var part in _attachedBodyParts)
        {
            foreach (var material in part.instanceMaterials)
                material.SetFloat(_mainTexTintFloor, height);
        }
    }

    private void InitFakeLighting() => UpdateLighting(true);

    /// <summary>Applies the colours of the level's light volumes.</summary>
    private void UpdateLighting(bool inForced)
    {
        var (multiplied, added) = FakeLight.GetColorsForPosition(transform.Position);
        if (!inForced && multiplied == _lastFakeLightMultColor && added == _lastFakeLightAddColor)
            return;
        SetFakeLightColors(multiplied, added);
        (_lastFakeLightMultColor, _lastFakeLightAddColor) = (multiplied, added);
    }

    public void SetFakeLightColors(Color inMultColor, Color inAddColor)
    {
        foreach (var visual in CachedChildRenderers)
        {
            for (int slot = 0; visual.Exists() && slot < visual.MaterialCount; slot++)
            {
                if (visual.GetMaterial(slot) is not { } material)
                    continue;
                material.SetColor(_fakeMultColor, inMultColor);
                material.SetColor(_fakeAddColor, inAddColor);
            }
        }
    }
}
