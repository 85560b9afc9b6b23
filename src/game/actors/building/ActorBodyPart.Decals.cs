// Draws all decals of a body part into one texture, which lies over the part's own one.
public partial class ActorBodyPart
{
    private const float DepthStep = 0.01f;

    private static readonly int _decalTex = Names.Id("_DecalTex");
    private static readonly int _decalAreaId = Names.Id("_DecalArea");
    private static readonly int _inset = Names.Id("_Inset");

    /// <summary>Where two parts meet, skins without decals lie this far behind those with decals. Otherwise, they would tear the decals.</summary>
    private const float PlainInset = 0.012f;

    /// <summary>Decals are drawn far below every level, where no camera sees them.</summary>
    private static readonly Vector3 _studioPosition = new(0, -1000, 0);

    private List<ActorBodyPartInstantiatedDecal> _decalsInstantiated = [];
    private RenderTarget? _decalRenderTexture;
    private int _decalRenderTextureRatio = 1;

    /// <summary>Where the area for decals begins, and its width: 0 and 1 for most parts. Heads need more, for their cheeks and their back.</summary>
    private Vector2 _decalArea;
    private SceneObject? _decalParentGroup, _decalMainSpriteGroup;
    private Camera? _decalCamera;

    /// <summary>Creates the objects that draw the decals: a camera, and a group for the sprites in front of it.</summary>
    public void InitDecalSystem()
    {
        DestroyDecalSystem();
        var main = instanceMaterials.Count > 0 ? instanceMaterials[0].Texture : null;
        _decalRenderTextureRatio = main.Exists() ? Math.Max(1, main.Width / main.Height) : 1;
        _decalArea = Vector2.UnitY;
        if (instanceRenderer.OrNull()?.Mesh.OrNull()?.Data.Uv2 is { Length: > 0 } places)
        {
            float start = MathF.Min(0, MathF.Floor(places.Min(static place => place.X) * 4) / 4);
            float end = MathF.Max(1, MathF.Ceiling(places.Max(static place => place.X) * 4) / 4);
            _decalArea = new Vector2(start, end - start);
        }
        int size = ActorBase.DecalResolution;
        float width = _decalRenderTextureRatio * _decalArea.Y;
        _decalRenderTexture = new RenderTarget((int)(size * width), size, depth: false)
        {
            Name = $"{parentActorBase.ClassDef?.defName}_{bodyPartNode.defName}_ActorDecal", Wrap = TextureWrap.Repeat,
        };
        _decalParentGroup = new SceneObject("DecalGenerator - " + bodyPartNode.defName) { IsHidden = true };
        _decalParentGroup.Transform.Position = _studioPosition;
        _decalCamera = MakeCamera(_decalParentGroup);
        _decalCamera.Target = _decalRenderTexture;
        _decalMainSpriteGroup = new SceneObject("Main Sprites", _decalCamera.SceneObject);
        _decalMainSpriteGroup.Transform.LocalPosition = new Vector3(-_decalRenderTextureRatio * _decalArea.X - 0.5f * width, -0.5f, 1);
        _decalParentGroup.SetActive(false);
    }

    /// <summary>Destroys the objects that draw the decals. The list of decals stays, and their sprites are created again later.</summary>
    public void DestroyDecalSystem()
    {
        _decalParentGroup.OrNull()?.DestroyNow();
        _decalParentGroup = _decalMainSpriteGroup = null;
        _decalCamera = null;
        _decalRenderTexture.OrNull()?.Destroy();
        _decalRenderTexture = null;
    }

    /// <summary>First step: adds and removes decals as in the look, and takes over their order.</summary>
    public void RefreshDecalsPreRoutine()
    {
        var entries = DecalEntries;
        bool changed = false, removed = false;
        foreach (var known in _decalsInstantiated)
        {
            if (entries.Contains(known.decalEntry))
                continue;
            known.DestroySprites();
            removed = true;
        }
        var ordered = new List<ActorBodyPartInstantiatedDecal>();
        foreach (var entry in entries)
        {
            var known = _decalsInstantiated.Find(decal => ReferenceEquals(decal.decalEntry, entry));
            ordered.Add(known ?? new ActorBodyPartInstantiatedDecal(entry));
            changed |= known is null || !known.HasSprites;
        }
        _decalsInstantiated = ordered;
        if (removed)
            RefreshDecalsPostRoutine();
        if (changed)
            parentActorBase.Info?.SetDirty(ActorInfoDirtyType.DecalSprite, true);
    }

    /// <summary>Second step: creates sprites that are missing or no longer right.</summary>
    public void RefreshDecalsRoutine()
    {
        if (!EnsureDecalSystem())
            return;
        if (IsDirty(ActorInfoDirtyType.DecalSprite))
        {
            foreach (var decal in _decalsInstantiated)
            {
                if (decal.IsUpToDate)
                    continue;
                decal.DestroySprites();
                InstantiateDecalSprite(decal, ActorBase.DecalSharedMaterial);
            }
            parentActorBase.Info?.SetDirty(ActorInfoDirtyType.DecalColor, true);
            parentActorBase.Info?.SetDirty(ActorInfoDirtyType.DecalPosition, true);
        }
        RefreshDecalsPostRoutine();
    }

    /// <summary>Last step: places and colours the decals, and draws the texture.</summary>
    public void RefreshDecalsPostRoutine()
    {
        if (!EnsureDecalSystem() || parentActorBase.Info is not { } look)
            return;
        for (int i = 0; i < _decalsInstantiated.Count; i++)
        {
            var decal = _decalsInstantiated[i];
            if (IsDirty(ActorInfoDirtyType.DecalColor))
                ApplyColors(decal, look);
            if (IsDirty(ActorInfoDirtyType.DecalPosition))
                decal.Place(_decalRenderTextureRatio);
            decal.SetDepth((_decalsInstantiated.Count - i) * DepthStep);
            bool shown = !decal.decalEntry.disabled;
            decal.Show(shown, shown && ReferenceEquals(decal.decalEntry, look.SelectedDecalEntry));
        }
        _decalParentGroup!.SetActive(true);
        _decalCamera!.Render(_decalRenderTexture);
        _decalParentGroup.SetActive(false);
        foreach (var material in instanceMaterials)
        {
            material.SetKeyword("USEDECAL", true);
            material.SetTexture(_decalTex, _decalRenderTexture);
            material.SetVector(_decalAreaId, new Vector4(_decalArea, 0, 0));
            material.SetFloat(_inset, _decalsInstantiated.Count > 0 ? 0 : PlainInset);
        }
    }

    private bool EnsureDecalSystem()
    {
        if (_decalParentGroup.Exists() && _decalCamera.Exists())
            return true;
        if (DecalEntries.Count == 0)
            return false;
        InitDecalSystem();
        return true;
    }

    private static void ApplyColors(ActorBodyPartInstantiatedDecal decal, ActorInfo look)
    {
        decal.sprite.OrNull()?.OwnMaterial()?.SetVector(_mainTexHSV, decal.decalEntry.color1HSV.ToVector4());
        decal.mirrorSprite.OrNull()?.OwnMaterial()?.SetVector(_mainTexHSV, decal.decalEntry.color1HSV.ToVector4());
        decal.outlineSprite.OrNull()?.Material.OrNull()?.SetVector(_mainTexHSV, look.SelectedDecalEntryOutlineColor.ToVector4());
    }

    public void InstantiateDecalSprite(ActorBodyPartInstantiatedDecal decal, Material? material)
    {
        decal.lastRefreshedDefID = decal.decalEntry.defID;
        var def = CraftableItemChartData.GetDefWithDefID(decal.decalEntry.defID, true);
        if (def?.GetComponent<BundleIDDefComponent>() is not { BundleID: var id })
            return;
        var cache = ActorCacheManager.instance.OrFail();
        (decal.sprite, decal.mirrorSprite) = MakeBoth(cache.GetDecalSpriteByBundlePath(id));
        // On a stage, the decal that is being edited has an outline.
        if (parentActorBase.IsCustomizerAvatar && CoreBundleManager2.BundleExists(id + ActorCacheManager.OutlineSuffix))
            (decal.outlineSprite, decal.mirrorOutlineSprite) = MakeBoth(cache.GetDecalSpriteByBundlePath(id + ActorCacheManager.OutlineSuffix));

        (SpriteVisual?, SpriteVisual?) MakeBoth(Sprite? picture) => (MakeSprite(def.defName, picture, material, _decalMainSpriteGroup),
            decal.decalEntry.mirror ? MakeSprite(def.defName, picture, material, _decalMainSpriteGroup) : null);
    }
}
