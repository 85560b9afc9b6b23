// What players put on their creature: stars, stripes, hearts. All decals of a part become one picture that lies on it.
public partial class ActorBodyPart
{
    private const float DepthStep = 0.01f;

    private static readonly int _decalTex = Names.Id("_DecalTex");
    private static readonly Vector3 _decalPlace = new(0, -1000, 0);

    private List<ActorBodyPartInstantiatedDecal> _decalsInstantiated = [];
    private RenderTarget? _decalRenderTexture;
    private int _decalRenderTextureRatio = 1;
    private SceneObject? _decalParentGroup, _decalMainSpriteGroup;
    private Camera? _decalCamera;

    // --- The small studio where the picture is taken ------------------------------------------------------------

    public void InitDecalSystem()
    {
        DestroyDecalSystem();
        var main = instanceMaterials.Count > 0 ? instanceMaterials[0].Texture : null;
        _decalRenderTextureRatio = main.Exists() ? Math.Max(1, main.Width / main.Height) : 1;
        int size = ActorBase.DecalResolution;
        _decalRenderTexture = new RenderTarget(size * _decalRenderTextureRatio, size, depth: false)
        {
            Name = $"{parentActorBase.ClassDef?.defName}_{bodyPartNode.defName}_ActorDecal", Wrap = TextureWrap.Repeat,
        };
        _decalParentGroup = new SceneObject("DecalGenerator - " + bodyPartNode.defName) { IsHidden = true };
        _decalParentGroup.Transform.Position = _decalPlace;
        _decalCamera = MakeCamera(_decalParentGroup);
        _decalCamera.Target = _decalRenderTexture;
        _decalMainSpriteGroup = new SceneObject("Main Sprites", _decalCamera.SceneObject);
        _decalMainSpriteGroup.Transform.LocalPosition = new Vector3(-0.5f * _decalRenderTextureRatio, -0.5f, 1);
        _decalParentGroup.SetActive(false);
    }

    /// <summary>The decals stay known; their pictures are made anew when there is a studio again.</summary>
    public void DestroyDecalSystem()
    {
        _decalParentGroup.OrNull()?.DestroyNow();
        _decalParentGroup = _decalMainSpriteGroup = null;
        _decalCamera = null;
        _decalRenderTexture.OrNull()?.Destroy();
        _decalRenderTexture = null;
    }

    // --- What has changed ---------------------------------------------------------------------------------------

    /// <summary>Brings the decals in line with the look's list and its order.</summary>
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

    /// <summary>Makes the pictures that are missing or show something else by now.</summary>
    public void RefreshDecalsRoutine()
    {
        if (!HasDecalStudio())
            return;
        if (Is(ActorInfoDirtyType.DecalSprite))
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

    /// <summary>Places and dyes the decals and takes the picture.</summary>
    public void RefreshDecalsPostRoutine()
    {
        if (!HasDecalStudio() || parentActorBase.Info is not { } look)
            return;
        for (int i = 0; i < _decalsInstantiated.Count; i++)
        {
            var decal = _decalsInstantiated[i];
            if (Is(ActorInfoDirtyType.DecalColor))
                Dye(decal, look);
            if (Is(ActorInfoDirtyType.DecalPosition))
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
        }
    }

    private bool HasDecalStudio()
    {
        if (_decalParentGroup.Exists() && _decalCamera.Exists())
            return true;
        if (DecalEntries.Count == 0)
            return false;
        InitDecalSystem();
        return true;
    }

    private static void Dye(ActorBodyPartInstantiatedDecal decal, ActorInfo look)
    {
        decal.sprite.OrNull()?.OwnMaterial()?.SetVector(_mainTexHSV, decal.decalEntry.color1HSV.ToVector4());
        decal.mirrorSprite.OrNull()?.OwnMaterial()?.SetVector(_mainTexHSV, decal.decalEntry.color1HSV.ToVector4());
        decal.outlineSprite.OrNull()?.Material.OrNull()?.SetVector(_mainTexHSV, look.SelectedDecalEntryOutlineColor.ToVector4());
    }

    public void InstantiateDecalSprite(ActorBodyPartInstantiatedDecal decal, Material? material)
    {
        decal.lastRefreshedDefID = decal.decalEntry.defID;
        var def = CraftableItemChartData.GetDefWithDefID(decal.decalEntry.defID, true);
        if (def?.GetComponent<BundleIDDefComponent>() is not { BundleID: var id } || ActorCacheManager.instance.OrNull() is not { } cache)
            return;
        (decal.sprite, decal.mirrorSprite) = MakeBoth(cache.GetDecalSpriteByBundlePath(id));
        // On a stage the one that is being edited shows its rim.
        if (parentActorBase.IsCustomizerAvatar && CoreBundleManager2.BundleExists(id + ActorCacheManager.OutlineSuffix))
            (decal.outlineSprite, decal.mirrorOutlineSprite) = MakeBoth(cache.GetDecalSpriteByBundlePath(id + ActorCacheManager.OutlineSuffix));

        (SpriteVisual?, SpriteVisual?) MakeBoth(Sprite? picture) => (MakeSprite(def.defName, picture, material, _decalMainSpriteGroup),
            decal.decalEntry.mirror ? MakeSprite(def.defName, picture, material, _decalMainSpriteGroup) : null);
    }
}
