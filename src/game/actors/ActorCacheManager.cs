/// <summary>Keeps what creatures share: the pictures of eyes and decals, loaded at the start, and pools of ready objects.</summary>
public partial class ActorCacheManager : SingletonManagerBase<ActorCacheManager>
{
    public const string ClipSuffix = "_Clip";

    public const string OutlineSuffix = "_Outline";
    private const string DecalBundle = "/ActorDecals/:";

    private readonly Dictionary<string, Material> _materials = [];

    /// <summary>By bundle path, some with the ending of a mask or an outline.</summary>
    private readonly Dictionary<string, Sprite> _decals = [];

    public override bool HasInitRoutine() => true;

    public override void Init()
    {
        CreateGroups();
        CoreMessageManager.AddListener(CoreEventID.OnDeviceQualityChanged, _ => ApplyMaterialKeywords());
    }

    /// <summary>A quality tier may switch effects of the creatures' materials on or off.</summary>
    private static void ApplyMaterialKeywords()
    {
        foreach (var actor in Objects.All<ActorBase>())
            actor.ApplyMaterialKeywords();
    }

    public override void MUpdate() => UpdateGroups(Clock.DeltaTime);

    /// <summary>Loads every picture that a look can ask for, so that no creature waits for its eyes.</summary>
    public override IEnumerator InitRoutine()
    {
        if (BaseDef.GetDefComponent<ListDefComponent>(ListDefDefines.DECALS_ALL_PUPIL) is null)
            yield break;
        var loads = new BundleDownloadCollection(SceneObject) { UseProgressScreen = true, ProgressLabel = "Downloading Bundles..." };
        AddLoads(loads, ListDefDefines.DECALS_ALL_PUPIL, "");
        AddLoads(loads, ListDefDefines.DECALS_ALL_EYESHAPE, ClipSuffix);
        AddLoads(loads, ListDefDefines.DECALS_ALL_BODY, OutlineSuffix);
        yield return loads.WaitForQRoutines();
        foreach (var sprite in _decals.Values)
        {
            ActorBodyPart.PrepareShaders(sprite);
            break;
        }
    }

    private void AddLoads(BundleDownloadCollection loads, string listDefID, string suffix)
    {
        foreach (var def in BaseDef.GetDefComponent<ListDefComponent>(listDefID)?.Defs ?? [])
        {
            if (def.GetComponent<BundleIDDefComponent>() is not { BundleID: var id })
                continue;
            Load(id);
            if (suffix.Length > 0)
                Load(id + suffix);
        }

        void Load(string key) => loads.AddBundleGlobalLoad<Sprite>(DecalBundle + key, sprite =>
        {
            if (sprite.Exists())
                _decals[key] = sprite;
        });
    }

    public Sprite? GetDecalSpriteByBundlePath(string inBundlePath)
    {
        if (_decals.TryGetValue(inBundlePath, out var sprite) && sprite.Exists())
            return sprite;
        Dbg.LogError($"#DECAL# {inBundlePath} not found in cache!");
        return null;
    }

    public Material? GetMaterialByBundlePath(string inBundlePath) => _materials.GetValueOrDefault(inBundlePath).OrNull();
}
