// Answers questions of the interface about rooms and what is in them.
public partial class SanctuaryController
{
    private const int RoomsWithLetter = 10;

    /// <summary>The number of the room in which the player is; -1 outside.</summary>
    public int GetCurrentRoomIndex() => currentRoom.OrNull()?.roomIndex ?? -1;

    /// <summary>Whether an item is in the home.</summary>
    public bool ItemIsEquipped(Item inItem) => _furniture.Find(inItem.Id).Exists();

    public bool GetIsInCurrentRoom(Item inItem) =>
        _furniture.Find(inItem.Id).OrNull() is { } placed && placed.GetRoomIndex() == GetCurrentRoomIndex();

    /// <summary>The name of the room with an item. Empty if it isn't in the home.</summary>
    public string GetRoomIdForUI(Item inItem) => _furniture.Find(inItem.Id).OrNull() is { } placed ? GetRoomIdForUI(placed.GetRoomIndex()) : "";

    /// <summary>The name of a room. Without one from the owner, it is "Room A" and so on, in the language of the reader.</summary>
    public string GetRoomIdForUI(int inRoomIndex) =>
        GetOwnName(inRoomIndex) is { Length: > 0 } name ? name : GetLocallySavedRoomIdFromRoomIndex(inRoomIndex);

    /// <summary>The name of the room in which the player is.</summary>
    public string GetRoomIdForUI() => GetRoomIdForUI(GetCurrentRoomIndex());

    /// <summary>The name that the owner has given to a room. Empty if it still has its first one.</summary>
    public string GetOwnName(int inRoomIndex) =>
        GetServerRoomData(inRoomIndex).roomName is { Length: > 0 } name && !IsFirstName(name, inRoomIndex) ? name : "";

    public void SetRoomIdFromUI(int inRoomIndex, string inName) => GetServerRoomData(inRoomIndex).roomName = inName;

    /// <summary>Names the room in which the player is.</summary>
    public void SetRoomIdFromUI(string inName) => SetRoomIdFromUI(GetCurrentRoomIndex(), inName);

    /// <summary>The light and the name of a room. The name is empty if the owner hasn't named it.</summary>
    public RoomData GetServerRoomData(int inRoomIndex)
    {
        if (Changes.FindRoom(inRoomIndex) is { } room)
            return room;
        room = new RoomData
        {
            roomIndex = inRoomIndex,
            brightness = 1,
            color = inRoomIndex == -1 ? SanctuaryLightDefComponent.DEFID_DEFAULT_EXTERIOR : SanctuaryLightDefComponent.DEFID_DEFAULT_INTERIOR,
        };
        Changes.AddRoom(room);
        return room;
    }

    /// <summary>The name of a room that the owner hasn't named.</summary>
    public string GetLocallySavedRoomIdFromRoomIndex(int inRoomIndex) => inRoomIndex is >= 0 and < RoomsWithLetter
        ? LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_ROOM, (char)('A' + inRoomIndex))
        : LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_OUTSIDE);

    /// <summary>Whether a room has its first name in any language: owners who leave the field for the name also store that.</summary>
    internal static bool IsFirstName(string name, int roomIndex) =>
        BaseDef.GetDefComponent<LocalizationDefComponent>(LocalizationDefDefines.SANCTUARY_ROOM) is { } text
        && LocalizationChartData.systemLanguageToAbbreviationMap.Keys.Any(language =>
            string.Format(text.GetLocalizedStringWithLanguage(language), (char)('A' + roomIndex)) == name);

    /// <summary>The name of the floor on which the player is. Empty outside.</summary>
    public string GetFloorName()
    {
        if (currentRoom.OrNull() is not { } room || sanctuaryInterior.OrNull()?.entryRoom.OrNull() is not { } entry || !layoutData.Exists())
            return "";
        int level = (int)MathF.Round((room.Transform.Position.Y - entry.Transform.Position.Y) / layoutData.worldSpacing);
        return level switch
        {
            -1 => LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_BASEMENT),
            0 => LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_MAINFLOOR),
            < -1 => LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_LOWERBASEMENT, level, AddOrdinal(level)),
            _ => LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_UPPERFLOOR, level, AddOrdinal(level)),
        };
    }

    /// <summary>The ending that makes an English number an ordinal, as in "2nd".</summary>
    public static string AddOrdinal(int inNumber) => (Math.Abs(inNumber) % 10) switch { 1 => "st", 2 => "nd", 3 => "rd", _ => "th" };
}
