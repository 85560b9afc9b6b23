// Decorating. Not built yet.
public partial class SanctuaryController
{
    private readonly List<RoomData> _serverRoomData = [], _serverRoomDataInitialized = [], _changedServerRoomData = [];
    /// <summary>
    /// Null until the first update with a layout, so that the first comparison differs and the
    /// message is sent once even if the player starts outside.
    /// </summary>
    private bool? _wasInterior;

    /// <summary>
    /// SanctuaryObjectBase.HasFreePlace searches this list for objects that enclose another one, so
    /// it can't notice an enclosing object that is missing here.
    /// </summary>
    [Runtime] public List<SanctuaryObjectBase> sanctuaryObjectsInScene = [];

    public SanctuaryObjectBase? currentSanctuaryObject { get; set; }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!layoutData.Exists())
            return;
        // Runs before the comparison, so that a change it makes to isInterior is announced in the
        // same update.
        UpdateState();
        if (_wasInterior == isInterior)
            return;
        _wasInterior = isInterior;
        // Sent only when the value changes, not at each update. The furniture list refreshes its
        // rows on it.
        CoreMessageManager.SendMessage(new SanctuaryInteriorExteriorChange(isInterior));
    }

    /// <summary>
    /// Null, for an item without a category, gives false.
    /// </summary>
    public static bool IsRoomMaterial(SanctuaryItemCategory? inCategory) => inCategory is
        SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring or SanctuaryItemCategory.Trim or SanctuaryItemCategory.Ceiling;

    /// <summary>
    /// Gives -1 when there is no current room. Check for that before calling GetServerRoomData,
    /// which would create an entry for -1 too.
    /// </summary>
    public int GetCurrentRoomIndex() => currentRoom.OrNull()?.roomIndex ?? -1;

    public RoomData GetServerRoomData(int inRoomIndex)
    {
        // Returns the stored object itself, so what a caller changes in it stays changed for the
        // next caller.
        if (_serverRoomData.Find(room => room.roomIndex == inRoomIndex) is { } known)
            return known;
        // An unknown room starts with brightness 1 and the default interior light. It is added at
        // once, so that a second call with the same index finds it instead of making another.
        var made = new RoomData { roomIndex = inRoomIndex, brightness = 1, color = SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR };
        _serverRoomData.Add(made);
        return made;
    }

    /// <summary>
    /// Compares GetIndex, not the position in the list. Gives null if no surface has the index.
    /// </summary>
    public SanctuarySurface? GetSanctuarySurface(int inIndex) => data.sanctuarySurfaces.Find(surface => surface.GetIndex() == inIndex);

    /// <summary>
    /// Only the position is relative to the surface; the rotation is used as it is. With an
    /// unturned, unscaled surface at (10, 0, 0), the position (1, 0, 2) becomes (11, 0, 2). If no
    /// surface has the index, it counts as a world position and stays (1, 0, 2).
    /// </summary>
    public void SetPositionAndRotation(SanctuaryObjectBase inObject, int inIndex, Vector3 inLocalPosition, Quaternion inRotation) =>
        inObject.Transform.Pose = new Pose(GetSanctuarySurface(inIndex).OrNull()?.Transform.ToWorld(inLocalPosition) ?? inLocalPosition, inRotation);

    public void AddCursors() { }
    public void RemoveFromUI(Item? inItem) { }
    public void RemoveAllSanctuaryObjectsInRoom(int inRoom, bool inForceSave) { }
    public void SetCursor(ECursorMode inMode) { }
    public void UpdateSanctuarySurfaces() { }
    public void UpdateCurrentSanctuaryObject() { }
    public void UpdateActiveSanctuaryObject() { }
    public void UpdateActions() { }
    public void SaveMySanctuaryState() { }
    public void SaveChanges() { }
    public void UpdateItem(SanctuaryObjectBase inObject) { }
    public void RemoveItem(SanctuaryObjectBase inObject) { }
    public void ForgetSanctuaryObject(SanctuaryObjectBase inObject) => sanctuaryObjectsInScene.Remove(inObject);
    /// <summary>
    /// Adding an object twice leaves one entry, so a single ForgetSanctuaryObject is enough to take
    /// it out.
    /// </summary>
    public void AddSanctuaryObject(SanctuaryObjectBase inObject) => sanctuaryObjectsInScene.AddIfAbsent(inObject);
    public void AddActiveSanctuaryObject(SanctuaryObjectBase inObject) { }
    public void AddChildSanctuaryObject(SanctuaryObjectBase inObject) { }
    public void TeleportToSafeArea(bool inFade, bool inSkipUpdateItens) { }
    public IEnumerator CheckTeleportToSafeArea() { yield break; }
    private void OnNonOwnerUpdateMessage(DenStateUpdateResponse inReply) { }
    public static void OnSanctuaryObjectUpdateMessage(SanctuaryObjectUpdateMessage inMessage) { }
}

public partial class SanctuaryObjectBase
{
    public void AssumeGoodPlace() { }
}

public class SanctuaryObjectUpdateMessage : Message;

public class SanctuaryObjectSelectedMessage(SanctuaryObjectBase? sanctuaryObject) : Message
{
    /// <summary>
    /// Can be null, so receivers must check it before use.
    /// </summary>
    public readonly SanctuaryObjectBase? sanctuaryObject = sanctuaryObject;
}
