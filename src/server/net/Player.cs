using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Somebody who is logged in to the game.</summary>
internal sealed class Player(Session session, Turns turns, Account account, int sessionId) : IInhabitant
{
    /// <summary>What clients build the figures of other players from.</summary>
    internal const string AvatarDefId = "852";

    public Session Session { get; } = session;
    public string Uuid { get; } = account.Uuid;
    public string Name { get; set; } = account.Name;

    /// <summary>Of their client: "en", "fr", "de", "es" or "pt".</summary>
    public string Language { get; init; } = "en";

    /// <summary>Lets the same player take this one's place.</summary>
    public int SessionId { get; } = sessionId;

    /// <summary>What keeps the player from answering others.</summary>
    public NotificationStatus Busy { get; set; }

    /// <summary>Sends a message when the turn ends well.</summary>
    public void Send(XtCmd command, ServerMessage message) => Send(XtFrame.Write(command, message));

    /// <summary>Sends a command when the turn ends well.</summary>
    public void Send(INetMessageWriter command) => turns.Send(Session, XtFrame.Reply((XtWriter)command, Room?.Number ?? -1));

    // --- In the world -------------------------------------------------------------------------------------------

    public string ObjectId { get; } = $"player{account.Number}";
    public JsonObject Look { get; set; } = [];
    public Room? Room { get; set; }
    public string PreviousLevel { get; set; } = "820";

    /// <summary>The client has loaded the room's level: from now on it hears of the others there.</summary>
    public bool IsReady { get; set; }

    /// <summary>Since then. In the first moments the loading screen still hides the room.</summary>
    public float SecondsHere { get; set; }
    public Spot Place { get; set; } = Spot.Origin;

    /// <summary>The last firm ground.</summary>
    public Spot Respawn { get; set; } = Spot.Origin;
    public string? Updraft { get; set; }

    public WorldObjectInfoMessage Describe() => Describe(ObjectId, Uuid, Place, Look, Name);

    internal static WorldObjectInfoMessage Describe(string id, string owner, Spot place, JsonObject look, string name) =>
        new(id, AvatarDefId, owner, new Move(WorldObjectMoverNodeType.InitPosition, place).At(0), new AvatarDetails(XtText.ToText(look), name, IsHostingGroupTeam: false));
}
