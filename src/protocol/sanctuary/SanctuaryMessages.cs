/// <summary>Limits of homes that client and server must know.</summary>
public static class SanctuaryLimits
{
    /// <summary>The server cuts longer names of rooms and looks.</summary>
    public const int LongestName = 24;

    /// <summary>The most rooms of a house, also if the content sells fewer. Lists with one entry for each room have this length.</summary>
    public const int MostRooms = 10;

    /// <summary>The most changes that the client can save at once.</summary>
    public const int MostChanges = 1500;

    /// <summary>The most characters of one saving. A record of a placed object has about 200.</summary>
    public const int LongestUpdate = 500_000;

    /// <summary>The numbers of a room's surfaces begin at this number, times 1 for the first room, times 2 for the second, and so on.</summary>
    public const int SurfacesPerRoom = 1000;

    /// <summary>How far from the middle things can stand: in rooms, in enlarged rooms, and in the garden.</summary>
    public const float RoomReach = 5.5f, LargeRoomReach = 7.5f, GardenReach = 23;

    /// <summary>The greatest height at which players can place things, in metres.</summary>
    public const float RoomHeight = 4.5f, GardenHeight = 15;

    /// <summary>The ground around the house, which belongs to no room.</summary>
    public const int Garden = -1;

    /// <summary>The index of the room to which a surface belongs.</summary>
    public static int RoomOfSurface(int surface) => surface < SurfacesPerRoom ? Garden : surface / SurfacesPerRoom - 1;
}

/// <summary>Names an item of the player's home, or the definition of a new one.</summary>
public class SanctuaryItemRequest : ServerMessage
{
    public SanctuaryItemRequest(string id) => Id = id;

    public SanctuaryItemRequest(INetMessageReader data) : base(data) => Id = data.ReadString();

    public string Id { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Id);
}

/// <summary>Tells whether the server has done something for the owner of a home.</summary>
public abstract class SanctuaryStatusMessage : ServerMessage
{
    protected SanctuaryStatusMessage(bool isDone) => status = isDone;

    protected SanctuaryStatusMessage(INetMessageReader data) : base(data) => status = data.ReadBool();

    public bool status { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(status);
}
