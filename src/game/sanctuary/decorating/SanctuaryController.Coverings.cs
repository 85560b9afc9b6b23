// The coverings of the rooms: wallpapers, floors, trims and ceilings.
public partial class SanctuaryController
{
    // Parts of the names of objects and materials. Objects must have all of the included ones and none of the excluded ones.
    private static readonly string[] _includedTransformNames = ["object"], _excludedTransformNames = ["trim"];
    private static readonly string[] _includedMaterialNames = [], _excludedMaterialNames = ["fader", "black", "trim"];

    private static readonly SanctuaryItemCategory[] _coverings =
        [SanctuaryItemCategory.Wallpaper, SanctuaryItemCategory.Ceiling, SanctuaryItemCategory.Flooring, SanctuaryItemCategory.Trim];

    public IEnumerator AssignDefaultMatToLayoutData(string inDefId, Action<Material?> inMaterial) =>
        GetSanctuaryMaterial(SceneObject, CraftableItemChartData.GetDefWithDefID(inDefId), inMaterial);

    /// <param name="holder">The material is kept in memory as long as this object exists.</param>
    /// <param name="def">The covering.</param>
    /// <param name="result">Called with null if there is no such material.</param>
    public static IEnumerator GetSanctuaryMaterial(SceneObject holder, BaseDef? def, Action<Material?> result)
    {
        Material? material = null;
        if (def?.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } path && CoreBundleManager2.BundleExists(path))
            yield return CoreBundleManager2.LoadBundledAssetAndWait<Material>(path, holder, loaded => material = loaded);
        result(material);
    }

    /// <summary>Covers a room with an item.</summary>
    public void SetIndoorMaterials(SanctuaryItemCategory inCategory, Item inItem, SanctuaryObjectBase inSanctuaryObjectBase, int inRoomId) =>
        StartRoutine(Cover(inCategory, inItem, inSanctuaryObjectBase, inRoomId));

    private IEnumerator Cover(SanctuaryItemCategory category, Item item, SanctuaryObjectBase covering, int roomId)
    {
        Material? material = null;
        yield return GetSanctuaryMaterial(SceneObject, item.Def, loaded => material = loaded);
        if (!material.Exists() || !covering.Exists())
            yield break;
        var own = material.Copy();
        ModelLoader.Dye(own, item, item.Def);
        SetIndoorMaterial(category, own, covering, roomId);
    }

    public void SetIndoorMaterial(SanctuaryItemCategory inCategory, Material? inMaterial, SanctuaryObjectBase? inSanctuaryObjectBase, int inRoomId)
    {
        string? prior = GetRoomIndex(inRoomId).OrNull()?.GetCovering(inCategory).OrNull()?.Id;
        CoreMessageManager.SendMessage(new SanctuaryRemoveMessage(prior ?? "-1", inRoomId, inCategory));
        foreach (var room in sanctuaryInterior!.indoorRooms)
        {
            if (inRoomId == -1 || room.roomIndex == inRoomId)
                room.SetMaterial(inCategory, inMaterial, inSanctuaryObjectBase);
        }
        CoreMessageManager.SendMessage(new SanctuaryAddMessage(inSanctuaryObjectBase.OrNull()?.Id ?? "-1", inRoomId, inCategory));
    }

    /// <summary>Gives a room the coverings that it had at first.</summary>
    /// <param name="inSanctuaryIndoorRoom">The room.</param>
    /// <param name="inCategory">The covering to replace. Null or None for all.</param>
    public void SetDefaultMaterials(SanctuaryIndoorRoom? inSanctuaryIndoorRoom, SanctuaryItemCategory? inCategory = null)
    {
        if (!inSanctuaryIndoorRoom.Exists())
            return;
        foreach (var category in _coverings)
        {
            if (inCategory is null or SanctuaryItemCategory.None || inCategory == category)
                SetDefaultMaterial(category, DefaultMaterial(category), inSanctuaryIndoorRoom);
        }
    }

    /// <summary>
    /// The server has taken a covering away. Its room gets back the one that it had at first, unless the owner has chosen another one, which may
    /// still be loading.
    /// </summary>
    internal void Uncover(SanctuaryObjectBase covering)
    {
        if (covering.isRoomMaterial
            && ReferenceEquals(GetRoomIndex(covering.sanctuaryMaterialRoomIndex).OrNull()?.GetCovering(covering.itemCategory!.Value), covering)
            && !Objects.All<SanctuaryObjectBase>().Exists(other => !ReferenceEquals(other, covering)
            && other.itemCategory == covering.itemCategory && other.sanctuaryMaterialRoomIndex == covering.sanctuaryMaterialRoomIndex))
            RevertMaterialToDefault(covering);
    }

    private Material? DefaultMaterial(SanctuaryItemCategory category) => category switch
    {
        SanctuaryItemCategory.Wallpaper => _layoutData!.defaultWallpaperMat,
        SanctuaryItemCategory.Ceiling => _layoutData!.defaultCeilingMat,
        SanctuaryItemCategory.Flooring => _layoutData!.defaultFlooringMat,
        _ => _layoutData!.defaultTrimMat,
    };

    public void SetDefaultMaterial(SanctuaryItemCategory inCategory, Material? inMaterial, SanctuaryIndoorRoom inSanctuaryIndoorRoom)
    {
        var covering = new SceneObject($"*Default{inCategory}_{inSanctuaryIndoorRoom.roomIndex}", materialParent);
        covering.Transform.ResetLocal();
        var made = covering.Add<SanctuaryObjectBase>();
        made.SetAsDefault();
        covering.Transform.Position = inSanctuaryIndoorRoom.Transform.Position;
        SetIndoorMaterial(inCategory, inMaterial, made, inSanctuaryIndoorRoom.roomIndex);
    }

    // The parts of the house through which the entry room can be seen from outside.
    public void SetExteriorInteriorFlooring(Material? inMaterial) => CoverHouse(HouseDef?.houseNaming.exteriorInteriorFloor, inMaterial);
    public void SetExteriorInteriorWallpaper(Material? inMaterial) => CoverHouse(HouseDef?.houseNaming.exteriorInteriorWall, inMaterial);

    private void CoverHouse(List<string>? names, Material? material)
    {
        if (names is { Count: > 0 })
            SetMaterial(activeSanctuaryObjectBaseHouse!.Transform.FindChildrenByName([.. names]), material, true);
    }

    /// <param name="inTransforms">The objects to cover. Those without a visual of their own stay as they are.</param>
    /// <param name="inMaterial">The covering.</param>
    /// <param name="bAllowSkip">Keeps materials whose names say that they are no coverings, such as black gaps.</param>
    public static void SetMaterial(List<Transform>? inTransforms, Material? inMaterial, bool bAllowSkip)
    {
        foreach (var transform in inTransforms ?? [])
            SetMaterial(transform, inMaterial, bAllowSkip);
    }

    public static void SetMaterial(Transform? inTransform, Material? inMaterial, bool bAllowSkip) =>
        SetMaterial(inTransform.OrNull()?.Get<MeshVisual>(), inMaterial, bAllowSkip);

    [NotYetUsed("Use the overload with a Transform.")]
    public static void SetMaterial(SceneObject? inObject, Material? inMaterial, bool bAllowSkip) =>
        SetMaterial(inObject.OrNull()?.Get<MeshVisual>(), inMaterial, bAllowSkip);

    public static void SetMaterial(MeshVisual? inMeshRenderer, Material? inMaterial, bool bAllowSkip)
    {
        if (!inMeshRenderer.Exists() || !inMaterial.Exists())
            return;
        for (int slot = 0; slot < inMeshRenderer.MaterialCount; slot++)
        {
            // The first material is the covering before this one. Authors may have called it "Trim", too.
            if (slot == 0 || !bAllowSkip || !SkipMaterialPerName(inMeshRenderer.GetMaterial(slot)?.Name ?? ""))
                inMeshRenderer.SetMaterial(slot, inMaterial);
        }
    }

    [NotYetUsed("The rooms know their parts by their names.")]
    public static bool SkipTransformPerName(string inName) => IsSkipped(inName, _includedTransformNames, _excludedTransformNames);
    public static bool SkipMaterialPerName(string inName) => IsSkipped(inName, _includedMaterialNames, _excludedMaterialNames);

    private static bool IsSkipped(string name, string[] included, string[] excluded) =>
        !Array.TrueForAll(included, part => CoreSharedUtils.CaseInsensitiveContains(name, part))
        || Array.Exists(excluded, part => CoreSharedUtils.CaseInsensitiveContains(name, part));

    /// <summary>Gives all visuals below an object their own materials. So changes in one room don't show in others.</summary>
    public static void SplitMaterials(Transform? inTransform) => inTransform.OrNull()?.SplitAllMaterialsTracked();
}
