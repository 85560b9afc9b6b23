/// <summary>The rooms of a kind of house, and what they look and sound like at first.</summary>
public class SanctuaryLayoutData : Asset
{
    public enum ERoomType
    {
        NOTUSED = 0, BASIC = 1,

        /// <summary>The room behind the house's door. Each house has one.</summary>
        ENTRY = 2,
    }

    [Authored]
    public class RoomData
    {
        public ERoomType roomType;

        /// <summary>How far the house must have grown before the room is open.</summary>
        public int stageOpen;

        /// <summary>The index of the room's template.</summary>
        public int roomTemplateIdx;
    }

    [Authored]
    public class RoomZ
    {
        public RoomData roomData = new();
    }

    /// <summary>The rooms of a floor from the front to the back.</summary>
    [Authored]
    public class RoomX
    {
        public List<RoomZ> roomsZ = [];
    }

    /// <summary>The rooms of a floor from the left to the right.</summary>
    [Authored]
    public class Floor
    {
        public List<RoomX> roomsX = [];
    }

    [Authored]
    public class SkyboxInfo
    {
        public SceneObject? skybox;
        public Vector3 offset;
        public float scale = 1;
    }

    [Authored]
    public class BaseMaterialInfo
    {
        public Material? blackMaterial;

        /// <summary>Darkens the way into the next room.</summary>
        public Material? fadeMaterial;
        public Material? editLineMaterial;

        /// <summary>For the ground on which owners can place objects. It is shown while they decorate.</summary>
        public Material? borderMaterial;
    }

    /// <summary>The sizes of the grounds outside.</summary>
    public class RoomScaleInfo
    {
        public Vector3 decorateSize => new(45, 0.02f, 45);
        public Vector3 islandSize => new(45, 0.01f, 45);
        public Vector3 houseSize => new(18, 0.025f, 12);
        public Vector3 greenhouseDecorateSize => new(22, 0.02f, 22);
        public Vector3 greenhouseIslandSize => new(22, 0.01f, 22);
        public Vector3 greenhouseSize => new(13, 0.01f, 7.5f);
    }

    [Authored]
    public class InteriorInfo
    {
        public SceneObject[] rooms = [];

        /// <summary>The enlarged rooms, with the same indexes. Their surfaces must come in the same order as those of the usual rooms.</summary>
        public SceneObject[] roomsUpgraded = [];
        public SkyboxInfo skybox = new();
    }

    [Authored]
    public class ExteriorInfo
    {
        public SkyboxInfo skybox = new();
    }

    /// <summary>The surfaces of a room have numbers that begin at a multiple of this one.</summary>
    [field: Authored] public int safeBeginningGridIndexMultiplier { get; private set; } = 1000;

    /// <summary>The distance between neighbouring rooms, on all axes.</summary>
    [field: Authored] public int worldSpacing { get; private set; } = 200;

    // The coverings of rooms in which the owner has placed none.
    [ChartDef("CraftableItem")] public string defaultFlooring = "";
    [ChartDef("CraftableItem")] public string defaultWallpaper = "";
    [ChartDef("CraftableItem")] public string defaultTrim = "";
    [ChartDef("CraftableItem")] public string defaultCeiling = "";
    [Runtime] public Material? defaultFlooringMat;
    [Runtime] public Material? defaultWallpaperMat;
    [Runtime] public Material? defaultTrimMat;
    [Runtime] public Material? defaultCeilingMat;

    [field: Authored] public TamselAudioInfo[] interiorAudio { get; private set; } = [];
    [field: Authored] public TamselAudioInfo[] exteriorAudio { get; private set; } = [];
    [field: Authored] public TamselAudioInfo audioSelectObject { get; private set; } = new();
    [field: Authored] public TamselAudioInfo audioRotateItem { get; private set; } = new();
    [field: Authored] public TamselAudioInfo audioDoorOpen { get; private set; } = new();
    [field: Authored] public TamselAudioInfo audioDoorClose { get; private set; } = new();

    public BaseMaterialInfo baseMaterialInfo = new();
    public InteriorInfo interiorInfo = new();
    public ExteriorInfo exteriorInfo = new();

    /// <summary>The floors of the house, from the lowest to the highest.</summary>
    public List<Floor> floors = [];

    /// <summary>Shown below the selected object.</summary>
    [field: Authored] public SceneObject? editHighlightTemplate { get; private set; }
    [field: Authored] public SceneObject? indoorLightsTemplate { get; private set; }
    [field: Authored] public SceneObject? exteriorLightsTemplate { get; private set; }

    /// <summary>The gate back to the world.</summary>
    [field: Authored] public SceneObject? portal { get; private set; }

    // The game doesn't use these values. Other programs that read the asset may.
    [field: Authored] public Color colorDay { get; private set; } = new(1, 1, 1);
    [field: Authored] public Color colorNight { get; private set; } = new(0.65f, 0.65f, 0.65f);
    [field: Authored] public int maxExpansions { get; private set; } = 10;

    /// <summary>How far the pointer finds surfaces and objects.</summary>
    [field: Authored] public float rayDistance { get; private set; } = 200;

    public RoomScaleInfo roomScaleInfo { get; } = new();
}
