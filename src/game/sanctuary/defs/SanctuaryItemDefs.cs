public enum SanctuaryItemCategory
{
    None = 0,
    Furniture = 2,
    Decor = 3,
    Lighting = 4,
    Misc = 5,
    Wallpaper = 10,
    Flooring = 15,
    Trim = 20,
    Ceiling = 25,
    GreenHouse = 30,
    Seed = 35,
}

/// <summary>The category in which players find an object for their home.</summary>
[ChartComponent("Sanctuary Item Category")]
public class SanctuaryItemCategoryDefComponent : DefComponent
{
    [ChartEnum] public SanctuaryItemCategory category;
}

public enum ESanctuaryItemType { NONE = 0, GARDEN = 1, WATER = 2, HOUSE = 3 }

/// <summary>Who may switch an object between its states.</summary>
public enum ESanctuaryStateInteract { NONE = 0, OWNER = 1, VISITOR = 2, OWNERORVISITOR = 3 }

/// <summary>A state of an object, such as a lamp that is on.</summary>
[Authored]
public class SanctuaryItemState
{
    [ChartDef("Localization")] public string stateName = "";
    [ChartBundle] public ChartBundle stateIcon = new();

    /// <summary>Models that are shown in this state.</summary>
    [ChartList, ChartBundle] public List<ChartBundle> behaviours = [];
}

/// <summary>How players can place an object in their home.</summary>
[ChartComponent("Sanctuary Item")]
public class SanctuaryItemDefComponent : DefComponent, IItemDefComponent
{
    [ChartBool] public bool isWallObject;
    [ChartBool] public bool collideWithPlayer = true;

    /// <summary>The object can't be moved once it is placed.</summary>
    [ChartBool] public bool isStatic;

    /// <summary>The object can stand on others.</summary>
    [ChartBool] public bool canStack;

    /// <summary>Others can stand on the object.</summary>
    [ChartBool] public bool canStackOn;
    [ChartEnum] public ESanctuaryItemType objectType;
    [ChartEnum] public ESanctuaryStateInteract stateInteractType;

    // Where the object stands in the home of a new player.
    [ChartBool] public bool isPreplacedForNewAccounts;
    [ChartVector3] public Vector3 preplacedPosition;
    [ChartVector3] public Vector3 preplacedRotation;
    [ChartList] public List<SanctuaryItemState> availableStates = [];

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<PlaceableItemComponent>(false);
}

/// <summary>A light for a room or for the garden.</summary>
[ChartComponent("Sanctuary Light")]
public class SanctuaryLightDefComponent : DefComponent
{
    public const string DEFID_DEFAULT_EXTERIOR = CraftableItemDefDefines.EXTERIOR_DEFAULT;
    public const string DEFID_DEFAULT_INTERIOR = CraftableItemDefDefines.INTERIOR_WARM;

    [ChartColor] public Color color;
    [Authored, ChartMinMax(0.5f, 1.5f)] private Vector2 _minMaxBrightness = new(0.5f, 1.5f);

    /// <summary>The choice to have no light.</summary>
    [ChartBool] public bool isBlank;

    public float MinBrightness => _minMaxBrightness.X;
    public float MaxBrightness => _minMaxBrightness.Y;
}

/// <summary>Something that grows in the greenhouse.</summary>
[ChartComponent("Seed Item Def")]
public class SeedItemDefComponent : ItemDefComponent
{
    /// <summary>In seconds.</summary>
    [ChartInt] public int growTime = 30;
}
