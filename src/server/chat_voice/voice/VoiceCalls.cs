using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Decides who may call whom, and knows who is in which call.</summary>
[ServerPart]
internal sealed class VoiceCalls(People people, Accounts accounts, Relations relations, Players players, Store store)
{
    /// <summary>The most players in a call. Clients may have a lower limit.</summary>
    private const int MaxMembers = 8;

    private const int LongestChannel = 100, MaxInvites = 20;

    /// <summary>How many seconds a client has to wait after each invitation. Otherwise it could call others again and again.</summary>
    private const double SecondsBetweenInvites = 2;

    /// <summary>Lets a player join the calls of the inviter.</summary>
    private sealed class Invite(string from, string to)
    {
        public string From { get; } = from;
        public string To { get; } = to;

        /// <summary>The invited player has heard of it.</summary>
        public bool IsKnown { get; set; }
    }

    private readonly Dictionary<string, VoiceCall> _calls = [];
    private readonly List<Invite> _invites = [];

    private VoiceMember? Find(string uuid) => _calls.Values.SelectMany(call => call.Members).FirstOrDefault(member => member.Uuid == uuid);

    /// <returns>The key of the reason why not; null if the player was invited.</returns>
    public string? TryInvite(string from, string to)
    {
        if (from == to || people.NameOf(to) is null)
            return "internal_error";
        if (relations.HasBlocked(to, from))
            return "blocked";
        if (accounts.ByUuid(to) is { } account && !(account.VoiceChat == "everybody"
            || account.VoiceChat == "following" && relations.IsFollowing(to, from)))
            return "not_allowed";
        _invites.RemoveAll(invite => invite.From == from && invite.To == to);
        var earlier = _invites.FindAll(invite => invite.From == from);
        if (earlier.Count == MaxInvites)
            _invites.Remove(earlier[0]);
        _invites.Add(new Invite(from, to));
        return null;
    }

    /// <summary>Whether a player in a call has invited another one into it.</summary>
    public bool HasInvited(string from, string to) => _invites.Exists(invite => invite.From == from && invite.To == to);

    /// <summary>Whether a player may ask another one to come into a call. Each invitation allows it once.</summary>
    public bool MayRing(string from, string to)
    {
        if (_invites.Find(invite => invite.From == from && invite.To == to) is not { IsKnown: false } found)
            return false;
        return found.IsKnown = true;
    }

    /// <summary>
    /// Everybody may open a call that begins with their own id. Into others they need an invitation from somebody in it, unless they have only
    /// lost the connection. Whoever has invited them may have left meanwhile, or another program may run the server now.
    /// </summary>
    private bool MayJoin(string uuid, string channel) => channel.Length <= LongestChannel
        && (channel.StartsWith(uuid + "=", StringComparison.Ordinal)
            || store.First("SELECT 1 FROM callers WHERE owner = ? AND channel = ?", static _ => true, uuid, channel)
            || _calls.GetValueOrDefault(channel)?.Members.Any(member => _invites.Exists(invite => invite.From == member.Uuid && invite.To == uuid))
                == true);

    /// <returns>False if the member isn't invited, or the call is full.</returns>
    public bool Join(VoiceMember member, string channel)
    {
        if (!MayJoin(member.Uuid, channel))
            return false;
        if (_calls.GetValueOrDefault(channel) is { } wanted && wanted != member.Call
            && (wanted.Members.Length >= MaxMembers || wanted.Members.Any(other => other.Uuid == member.Uuid)))
            return false;
        Leave(member);
        var call = _calls.GetValueOrDefault(channel) ?? new VoiceCall(channel);
        _calls[channel] = call;
        // Each silence is kept with the player who has blocked the other one. Only that player's client can end it during the call.
        member.Silenced = [.. call.Members.Select(static other => other.Uuid).Where(other => relations.HasBlocked(member.Uuid, other))];
        foreach (var other in call.Members.Where(other => relations.HasBlocked(other.Uuid, member.Uuid)))
            other.Silenced = [.. other.Silenced, member.Uuid];
        // Numbers begin again after 255, and nobody may speak with the number of another one.
        do
            member.Number = call.NextNumber++;
        while (call.Members.Any(other => other.Number == member.Number));
        (member.Call, member.OnlyListens) = (call, false);
        if (!member.IsResident)
            store.Run("INSERT OR REPLACE INTO callers (owner, channel) VALUES (?, ?)", member.Uuid, channel);
        call.Members = [.. call.Members, member];
        foreach (var other in call.Members)
        {
            member.Tell(Describe(other, channel));
            if (other.OnlyListens)
                member.Tell(DescribeSilence(other, channel));
            if (other != member)
                other.Tell(Describe(member, channel));
        }
        return true;
    }

    private static VoiceSignal Describe(VoiceMember member, string channel) =>
        new(VoiceSignalKind.Came) { Channel = channel, Player = member.Uuid, Name = member.Name, Number = member.Number };

    private static VoiceSignal DescribeSilence(VoiceMember member, string channel) =>
        new(VoiceSignalKind.OnlyListens) { Channel = channel, Number = member.Number };

    /// <summary>Tells the others in the call that a member has no microphone. Those who come later hear it, too.</summary>
    public static void NoteSilence(VoiceMember member)
    {
        if (member.OnlyListens || member.Call is not { } call)
            return;
        member.OnlyListens = true;
        foreach (var other in call.Members.Where(other => other != member))
            other.Tell(DescribeSilence(member, call.Channel));
    }

    /// <summary>The member wants to leave. Others have lost their connection, and can come back.</summary>
    public void HangUp(VoiceMember member)
    {
        if (member.Call is null)
            return;
        Leave(member);
        store.Run("DELETE FROM callers WHERE owner = ?", member.Uuid);
    }

    public void Leave(VoiceMember member)
    {
        if (member.Call is not { } call)
            return;
        foreach (var other in call.Members)
            other.Tell(new VoiceSignal(VoiceSignalKind.Left) { Channel = call.Channel, Number = member.Number });
        member.Call = null;
        call.Members = [.. call.Members.Where(other => other != member)];
        if (call.Members.Length == 0)
            _calls.Remove(call.Channel);
        if (member.IsResident)
            return;
        var ended = _invites.FindAll(invite => invite.From == member.Uuid);
        _invites.RemoveAll(ended.Contains);
        // Clients whose program or connection has ended can't say this by themselves.
        foreach (var invite in ended.Where(invite => invite.IsKnown && call.Members.All(other => other.Uuid != invite.To)))
        {
            if (players.Find(invite.To) is { } invited)
                Say(invited, member.Uuid, call.Channel, EChatMessage.CANJOINNO_CHANNELCLOSED);
        }
    }

    /// <summary>Tells a player's client something that the client of another player or of a resident would say.</summary>
    public void Say(Player to, string from, string channel, EChatMessage message) =>
        to.Send(XtCmd.DirectGenericMessage, new ReceivedDirectGenericMessageMessage(from,
            XtText.JsonToField(new TempChatMessage(to.Uuid, people.NameOf(from)!, channel, message).Write())));

    private static JsonObject Answer(string? error) =>
        error is null ? new JsonObject { ["success"] = true } : new JsonObject { ["success"] = false, ["error"] = error };

    [LinkRequest(ServerLink.Voice, "call.add", Weight = ServiceLink.RequestsPerSecond * SecondsBetweenInvites)]
    public void Add(LinkSession session, JsonObject request) =>
        session.Send("call.add", Answer(TryInvite(session.Uuid, request.Text("attendee"))));

    /// <summary>Invites a player into a new call, and names the call.</summary>
    [LinkRequest(ServerLink.Voice, "call.start", Weight = ServiceLink.RequestsPerSecond * SecondsBetweenInvites)]
    public void Start(LinkSession session, JsonObject request)
    {
        var answer = Answer(TryInvite(session.Uuid, request.Text("uuid")));
        if (!answer.ContainsKey("error"))
            answer["call_id"] = $"{session.Uuid}={Guid.NewGuid()}";
        session.Send("call.start", answer);
    }

    [LinkRequest(ServerLink.Voice, "call.leave")]
    public void Leave(LinkSession session, JsonObject request)
    {
        var member = Find(session.Uuid);
        if (member is not null)
            HangUp(member);
        session.Send("call.leave", Answer(member is null ? "no_call" : null));
    }

    [LinkRequest(ServerLink.Voice, "call.attendees")]
    public void List(LinkSession session, JsonObject request)
    {
        var call = Find(session.Uuid)?.Call;
        var answer = Answer(call is null ? "no_call" : null);
        if (call is not null)
            answer["attendees"] = new JsonArray([.. call.Members.Select(member => (JsonNode)member.Uuid)]);
        session.Send("call.attendees", answer);
    }

    /// <summary>Clients send this now and then to keep the link open.</summary>
    [LinkRequest(ServerLink.Voice, "ping")]
    public void Ping(LinkSession session, JsonObject request) { }
}
