/// <summary>A room of a house. It finds the parts of its model by their names, and opens the doors and stairs that lead somewhere.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public partial class SanctuaryIndoorRoom : ManagedBehaviour
{
    /// <summary>Stairs don't lead so far up or down before they end in a doorway, and the ceiling is higher. In metres.</summary>
    private const float FarthestFromFloor = 3.5f;

    // The rooms on each side. Null where there is none. Forward is -z, towards the front of the house.
    [Runtime] public SanctuaryIndoorRoom? toUpstairs, toDownstairs, toRoomL, toRoomR, toRoomF, toRoomB;

    /// <summary>The place outside the house's door. Only the entry room has it.</summary>
    [Runtime] public Transform? toExterior;

    // The wallpaper, flooring, trim and ceiling that the room has now.
    [Runtime] public SanctuaryObjectBase? wallpaperBase, flooringBase, trimBase, ceilingBase;

    public SanctuaryLayoutData.RoomData roomData { get; private set; } = new();

    /// <summary>The number by which the server and the owner's plans know the room. -1 until it is set.</summary>
    public int roomIndex { get; private set; } = -1;

    /// <summary>0 for the usual size, else the number of the enlargement.</summary>
    public int roomSizeIndex { get; private set; } = -1;

    /// <summary>The space around the room, which reaches nearly to the next rooms. It tells whether a creature is in the room.</summary>
    public BoxCollider? roomBoxCollider { get; private set; }

    /// <summary>True as long as the house has not grown as far as this room.</summary>
    public bool locked => SanctuaryController.instance.OrNull() is { } home && home.expansionIdx < roomData.stageOpen;
    public bool entry => roomData.roomType == SanctuaryLayoutData.ERoomType.ENTRY;

    // Where players arrive who come from another room. They enter a room to the left through its right door.
    public Transform? GetSpawnToEntry => entryData.spawn.OrNull();
    public Transform? GetSpawnToRoomL => rightData.spawn.OrNull();
    public Transform? GetSpawnToRoomR => leftData.spawn.OrNull();
    public Transform? GetSpawnToRoomF => backData.spawn.OrNull();
    public Transform? GetSpawnToRoomB => frontData.spawn.OrNull();
    public Transform? GetSpawnToUpstairs => entryData.stairsSpawnR.OrNull();
    public Transform? GetSpawnToDownstairs => entryData.stairsSpawnL.OrNull();

    public void SetRoomData(SanctuaryLayoutData.RoomData inRoomData) => roomData = inRoomData;
    public void SetRoomIndex(int inRoomIndex) => roomIndex = inRoomIndex;
    public void SetRoomSize(int inRoomSizeIndex) => roomSizeIndex = inRoomSizeIndex;
    public void SetRoomBoxCollider(BoxCollider inRoomBoxCollider) => roomBoxCollider = inRoomBoxCollider;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<SanctuaryStateChangeMessage>(message =>
            CoreSharedUtils.SetActive(editline, entry && message.state == SanctuaryController.EState.Edit));
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.GetInParents<Avatar_Local>().Exists())
            CoreMessageManager.SendMessage(new SanctuaryIndoorRoomMessage(this));
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.GetInParents<Avatar_Local>().Exists())
            CoreMessageManager.SendMessage(new SanctuaryIndoorRoomMessage(null));
    }

    /// <summary>
    /// Whether a creature in the space around the room can be in the room itself. Whoever falls out of a room comes to the ceiling of the one below.
    /// </summary>
    internal bool Holds(Vector3 place) => !locked && MathF.Abs(place.Y - Transform.Position.Y) < FarthestFromFloor;

    /// <summary>The item that covers the walls, floors and so on. Null for other categories.</summary>
    public SanctuaryObjectBase? GetCovering(SanctuaryItemCategory category) => category switch
    {
        SanctuaryItemCategory.Wallpaper => wallpaperBase,
        SanctuaryItemCategory.Flooring => flooringBase,
        SanctuaryItemCategory.Trim => trimBase,
        SanctuaryItemCategory.Ceiling => ceilingBase,
        _ => null,
    };

    /// <summary>Covers the walls, floors and so on. The item that covered them before disappears.</summary>
    public void SetMaterial(SanctuaryItemCategory inCategory, Material? inMaterial, SanctuaryObjectBase? inSanctuaryObjectBase)
    {
        switch (inCategory)
        {
            case SanctuaryItemCategory.Wallpaper:
                Replace(ref wallpaperBase, inSanctuaryObjectBase);
                if (entry)
                    SanctuaryController.instance.OrNull()?.SetExteriorInteriorWallpaper(inMaterial);
                SanctuaryController.SetMaterial(allWalls, inMaterial, true);
                break;
            case SanctuaryItemCategory.Flooring:
                Replace(ref flooringBase, inSanctuaryObjectBase);
                if (entry)
                    SanctuaryController.instance.OrNull()?.SetExteriorInteriorFlooring(inMaterial);
                SanctuaryController.SetMaterial(allFloors, inMaterial, true);
                break;
            case SanctuaryItemCategory.Trim:
                Replace(ref trimBase, inSanctuaryObjectBase);
                SanctuaryController.SetMaterial(allTrims, inMaterial, true);
                break;
            case SanctuaryItemCategory.Ceiling:
                Replace(ref ceilingBase, inSanctuaryObjectBase);
                SanctuaryController.SetMaterial(allCeilings, inMaterial, true);
                break;
        }
    }

    private static void Replace(ref SanctuaryObjectBase? covering, SanctuaryObjectBase? next)
    {
        // An item that is set up again covers the room already.
        if (covering.Exists() && !ReferenceEquals(covering, next))
            covering.SceneObject.Destroy();
        covering = next;
    }

    /// <summary>Places in the room where nobody stands in furniture: in front of its open doors and stairs.</summary>
    public List<Transform> GetSafeSpawns()
    {
        var spawns = new List<Transform>();
        Add(entry, entryData.spawn);
        Add(IsOpen(toRoomF), frontData.spawn);
        Add(IsOpen(toRoomL), leftData.spawn);
        Add(IsOpen(toRoomR), rightData.spawn);
        Add(IsOpen(toRoomB), backData.spawn);
        Add(IsOpen(toUpstairs), entryData.stairsSpawnL);
        Add(IsOpen(toDownstairs), entryData.stairsSpawnR);
        return spawns;

        void Add(bool isOpen, Transform? spawn)
        {
            if (isOpen && spawn.Exists() && spawn.SceneObject.Active)
                spawns.Add(spawn);
        }
    }

    private static bool IsOpen(SanctuaryIndoorRoom? neighbour) => neighbour.OrNull() is { locked: false };
}
