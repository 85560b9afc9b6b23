using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>A player who is logged in to the game.</summary>
internal sealed class Player(Session session, Turns turns, Account account, int sessionId) : IInhabitant
{
    /// <summary>Definition of the creatures of other players.</summary>
    internal const string AvatarDefId = WorldObjectDefDefines.ACTOR_NETWORK;

    public Session Session { get; } = session;
    public string Uuid { get; } = account.Uuid;
    public string Name { get; set; } = account.Name;

    /// <summary>The client's language: "en", "fr", "de", "es" or "pt".</summary>
    public string Language { get; init; } = "en";

    /// <summary>The player may change what only developers should.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>A client that knows this number may replace the connection by a new one.</summary>
    public int SessionId { get; } = sessionId;

    /// <summary>The same as <see cref="SessionId"/> if this connection replaces a lost one. 0 if the game has just been started.</summary>
    public int FormerSessionId { get; init; }

    /// <summary>The player has only lost the connection, and isn't back in a room yet. For them, the game goes on where it was.</summary>
    public bool IsReturning => FormerSessionId != 0 && Moves.LastHeard == 0;

    /// <summary>
    /// The content that the player's client knows. Authors may have changed it since the login, but the client names levels of games by their old
    /// places.
    /// </summary>
    public required WorldFacts Content { get; set; }

    /// <summary>What keeps the player from answering others.</summary>
    public NotificationStatus Busy { get; set; }

    /// <summary>The player is in a talk or watches a film. What would change the world around them waits for its end.</summary>
    public bool IsInStory => Busy == NotificationStatus.Watching_Video;

    /// <summary>A new day has begun, and the player's client hasn't heard of it yet. Belongs to <see cref="Rooms"/>.</summary>
    public bool MissesNewDay { get; set; }

    public string ObjectId { get; } = $"player{account.Number}";
    public JsonObject Look { get; set; } = [];
    public Room? Room { get; set; }

    /// <summary>The level that the player was in before the current one.</summary>
    public string PreviousLevel { get; set; } = LevelDefDefines.CITYULMORA;

    /// <summary>The client has loaded the room's level and hears of the others there.</summary>
    public bool IsReady { get; set; }

    /// <summary>Seconds since <see cref="IsReady"/>. In the first moments a loading screen still hides the room.</summary>
    public float SecondsInRoom { get; set; }

    /// <summary>The player goes on in their room after a lost connection, and has not just arrived there. Belongs to <see cref="Moves"/>.</summary>
    public bool IsBack { get; set; }

    public Spot Place { get; set; } = Spot.Origin;
    public Pastime Pastime { get; set; }

    /// <summary>Where the creature returns after an accident.</summary>
    public Spot RespawnPlace { get; set; } = Spot.Origin;

    /// <summary>The updraft that carries the player; null outside of one.</summary>
    public string? Updraft { get; set; }

    /// <summary>The landmark at which the player is; null if they are at none. Belongs to <see cref="Landmarks"/>.</summary>
    public string? Landmark { get; set; }

    /// <summary>Where the player was last outside of all areas that can be closed. Belongs to <see cref="ExclusiveAreas"/>.</summary>
    public (Room Room, Spot Place)? Outside { get; set; }

    /// <summary>When the player was brought out of a closed area. Belongs to <see cref="ExclusiveAreas"/>.</summary>
    public long BroughtOut { get; set; }

    /// <summary>How the player has moved so far. Belongs to <see cref="Moves"/>.</summary>
    public required MoveHistory Moves { get; init; }

    /// <summary>The quest that the client shows in this room. Belongs to <see cref="PlayerQuests"/>.</summary>
    public string Quest { get; set; } = "";

    /// <summary>The season and the week that the player's client shows. Belongs to <see cref="Server.Season"/>.</summary>
    public (int Number, int Week)? Season { get; set; }

    /// <summary>The player may have gifts that the server hasn't tried to open yet. Belongs to <see cref="StoredGifts"/>.</summary>
    public bool HasClosedGifts { get; set; } = true;

    /// <summary>The quest for which the player looks for others; null if they don't. Belongs to <see cref="Parties"/>.</summary>
    public string? HostedQuest { get; set; }

    /// <summary>Tells when the player has done what their client reports.</summary>
    public required ClientClock Clock { get; init; }

    /// <summary>The thing that the player has begun to use, and when. Belongs to <see cref="Interactions"/>.</summary>
    public (string Id, Moment Start)? Interaction { get; set; }

    /// <summary>The quick game that the player has begun. Set by <see cref="BegunGames"/>.</summary>
    public BegunGame? Game { get; set; }

    /// <summary>Sends a message when the turn ends well.</summary>
    public void Send(XtCmd command, ServerMessage message) =>
        Send(Session.ToFrame(XtFrame.Reply(XtFrame.Write(command, message), Room?.Number ?? -1)));

    /// <summary>Sends a message that is written already.</summary>
    public void Send(byte[] frame) => turns.Send(Session, frame);

    /// <summary>Everything that a client needs to show the creature as it is now.</summary>
    public WorldObjectInfoMessage Describe() => Describe(ObjectId, Uuid, Place, Pastime, Look, Name, HostedQuest);

    /// <summary>Describes the player to those who see them arrive. Clients tell the player's friends of it.</summary>
    public WorldObjectInfoMessage DescribeArrival() => IsBack ? Describe()
        : Describe(ObjectId, Uuid, new Move(WorldObjectMoverNodeType.InitPosition, Place), Look, Name, HostedQuest);

    /// <param name="hostedQuest">The quest for which the player or resident looks for others.</param>
    internal static WorldObjectInfoMessage Describe(
        string id, string owner, Spot place, Pastime pastime, JsonObject look, string name, string? hostedQuest)
    {
        var kind = pastime.Action == ActorActionType.None ? WorldObjectMoverNodeType.Move : WorldObjectMoverNodeType.Action;
        return Describe(id, owner, new Move(kind, place, Action: pastime.Action), look, name, hostedQuest);
    }

    private static WorldObjectInfoMessage Describe(string id, string owner, Move last, JsonObject look, string name, string? hostedQuest) =>
        new(id, AvatarDefId, owner, last.At(0),
            new AvatarDetails(XtText.ToText(look), name, IsHostingGroupTeam: hostedQuest is not null, hostedQuest));
}
