/// <summary>Marks its object on the maps.</summary>
public class MinimapBlip : ManagedBehaviour
{
    public EBlipType blipType;

    /// <summary>Shows the mark on the large map even if marks of its type are hidden there.</summary>
    public bool forceDisplayOnExpandedMap;

    /// <summary>False if no arrow on the screen points to this mark, although its type has one.</summary>
    public bool hasArrow = true;

    /// <summary>Null until it has loaded, and for types without a look.</summary>
    [Runtime] public MinimapBlipData? minimapBlipData;
    [Runtime] public UI_MinimapBlip? uiMinimapBlip;

    /// <summary>Null for types without an arrow on the screen.</summary>
    [Runtime] public UI_MinimapIndicator? uiMinimapIndicator;

    public Transform cachedTransform { get; private set; } = null!;

    /// <summary>Knows the way to the object. Null if the arrow points straight there.</summary>
    public MinimapBlipMainQuestNavIndicator? navIndicator { get; private set; }

    protected override void UAwake()
    {
        base.UAwake();
        cachedTransform = Transform;
        navIndicator = Get<MinimapBlipMainQuestNavIndicator>();
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        MinimapManager.instance.OrNull()?.Add(this);
        if (blipType == EBlipType.Area && this is not MinimapBlipArea)
            Dbg.LogError($"**** MinimapBlipArea is missing from {Name}. Remove the MinimapBlip and add MinimapBlipArea instead.", this);
        ShowGiver(true);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        MinimapManager.instance.OrNull()?.Remove(this);
        ShowGiver(false);
        uiMinimapBlip.OrNull()?.SceneObject.Destroy();
        uiMinimapIndicator.OrNull()?.SceneObject.Destroy();
        (uiMinimapBlip, uiMinimapIndicator, minimapBlipData) = (null, null, null);
    }

    /// <summary>Changes the look of the mark. The maps read the type only when a mark appears, so this one is switched off and on again.</summary>
    public void ChangeType(EBlipType type)
    {
        if (blipType == type)
            return;
        bool wasEnabled = Enabled;
        Enabled = false;
        blipType = type;
        Enabled = wasEnabled;
    }

    /// <summary>Characters with quests also have a sign in the world.</summary>
    private void ShowGiver(bool isOn)
    {
        if (blipType is EBlipType.QuestGiver or EBlipType.DailyQuestGiver && QuestManager.instance.OrNull() is { } manager)
            manager.StartRoutine(manager.SetQuestGiverIconography(this, isOn));
    }

    /// <summary>The type of mark for an entrance to a level.</summary>
    public static EBlipType GetBlipType(string? levelDefID) => levelDefID switch
    {
        LevelDefDefines.CITYULMORA => EBlipType.CityUlmora,
        LevelDefDefines.CU_CLOTHINGSTORE => EBlipType.Clothing,
        LevelDefDefines.CU_DYESHOP => EBlipType.Dye,
        LevelDefDefines.CU_LOUNGE => EBlipType.Lounge,
        LevelDefDefines.MARKETPORT => EBlipType.TradingPost,
        LevelDefDefines.TP_FURNITURESTORE => EBlipType.Furniture,
        LevelDefDefines.CASUALGAME_RUNES or LevelDefDefines.CASUALGAME_BUILDERSFOLLY => EBlipType.CasualGame,
        LevelDefDefines.DROWNEDGROVE => EBlipType.DrownedGrove,
        LevelDefDefines.ST_UNCRAFTINGINTERIOR => EBlipType.Uncrafting,
        _ => EBlipType.None,
    };

    public static void AddBlip(SceneObject? marked, string? levelDefID) => AddBlip(marked, GetBlipType(levelDefID));

    public static void AddBlip(SceneObject? marked, EBlipType type) => marked.OrNull()?.Add<MinimapBlip>(blip => blip.blipType = type);

    [NotYetUsed("Marks go with the object that they mark.")]
    public static void RemoveBlip(SceneObject? marked) => marked.OrNull()?.Get<MinimapBlip>().OrNull()?.Destroy();
}
