/// <summary>
/// Loads what a level shows first while the old level is still being removed. What the level then asks for is in memory already.
/// </summary>
internal sealed class LevelPreload
{
    /// <summary>
    /// Parent of the bundle loads that this object starts. It hangs below the given parent, and End
    /// destroys it.
    /// </summary>
    private readonly SceneObject _user;

    /// <summary>Keeps the loaded assets in memory until the level uses them.</summary>
    private readonly List<EngineObject> _assets = [];

    /// <summary>
    /// Only starts the loads and returns without waiting for them. RoomManager ends the previous
    /// preload before it makes a new one. A MINIGAME level matches no branch and loads nothing.
    /// </summary>
    internal LevelPreload(SceneObject parent, LevelDefComponent level)
    {
        _user = new SceneObject("LevelPreload", parent);
        if (level.levelType == ELevelType.MAIN_MENU)
            LoadWindow(nameof(UI_Window_Login));
        else if (level.levelType == ELevelType.TUTORIAL)
        {
            LoadWindow(nameof(UI_Window_SelectStartingAvatar));
            foreach (string starter in UI_LoginAndRegistrationStage.Starters)
                LoadCreature(UI_LoginAndRegistrationStage.LookOf(starter));
        }
        else if (level.levelType != ELevelType.MINIGAME)
        {
            LoadWindow(nameof(UI_Window_HUD));
            LoadWindow(nameof(UI_Window_Minimap));
            if (BaseDef.isValidDefID(level.minimapBundleIdRef))
                Load(BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(level.minimapBundleIdRef)?.BundleID ?? "");
            LoadCreature(UserManager.Me?.ActiveAvatarAppearance);
        }
        // Not part of the chain above, because a DEN needs both: the windows and creature from the
        // last branch, and then the home.
        if (level.levelType == ELevelType.DEN && SanctuaryManager.mySanctuary)
            LoadHome(UserManager.Me?.ActiveSanctuaryLookItem);
    }

    private void LoadWindow(string name) => Load(CoreWindowManager.WindowBundles + name);

    /// <summary>Everything that a creature with this look is built from.</summary>
    private void LoadCreature(ActorInfo? look)
    {
        if (look is null)
            return;
        if (BaseDef.GetDefComponent<ActorClassDefComponent>(look.actorClassDefID) is { } creature)
        {
            Load(creature.DataBundleID);
            Load(creature.SkeletonBundleID);
            Load(creature.WingSkeletonBundleID);
        }
        // Parts and clothes without a definition or a bundle give null here, which LoadModel
        // skips, so one gap doesn't stop the rest.
        foreach (var part in look.AttachedBodyParts)
            LoadModel(part.BodyPartDefComponent?.BundleIDDefComponent?.BundleID);
        foreach (var item in look.clothingItems)
            LoadModel(item.ClothingDefComponent?.BundleIDDefComponent?.BundleID);
    }

    private void LoadHome(SanctuaryLookItemComponent? look)
    {
        // The parts depend on the stage of the owned house, so the pieces for that stage are
        // loaded along with the layout.
        if (look?.GetHouseItem() is { } owned && owned.item.GetDefComponent<SanctuaryHouseDefComponent>() is { } house)
        {
            Load(house.layoutData.bundlePath);
            foreach (var part in SanctuaryHouseGetModelDefComponent.PartsOf(house, owned.stage))
                LoadModel(part.BundleID);
        }
        if (look?.GetIslandItem()?.item.GetDefComponent<SanctuaryIslandGetModelDefComponent>() is { } land)
            LoadModel(land.BundleID);
    }

    /// <summary>
    /// A model's assets lie in one folder under fixed names: "x" leads to "x/Model",
    /// "x/Default_Material" and so on. Load checks each path by itself, so a model without a mask
    /// still gets the others.
    /// </summary>
    private void LoadModel(string? folder)
    {
        if (folder is null)
            return;
        Load(folder + "/Model");
        Load(folder + "/Default_Material");
        Load(folder + "/Default_Texture");
        Load(folder + "/Default_Texture_Mask");
    }

    /// <summary>
    /// Paths without a bundle are skipped silently. What does load arrives later, through the
    /// callback that puts it into _assets.
    /// </summary>
    private void Load(string bundle)
    {
        if (CoreBundleManager2.BundleExists(bundle))
            _user.LoadBundledAsset<EngineObject>(bundle, _assets.Add);
    }

    /// <summary>From now on only what the level itself uses stays in memory.</summary>
    internal void End()
    {
        _assets.Clear();
        // RoomManager calls End when the level is ready and again before the next preload, so the
        // object may be gone already.
        _user.OrNull()?.Destroy();
    }
}
