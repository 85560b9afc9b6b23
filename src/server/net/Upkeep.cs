using Server;

namespace Tamsel.Server;

/// <summary>Commands that keep a client's connection and clock right.</summary>
[ServerPart]
internal sealed class Upkeep(ListedValues lists, TimeProvider time)
{
    [Command(XtCmd.KeepAlive)]
    public void KeepAlive(Player player, ServerMessage request) { }

    [Command(XtCmd.ClientTime)]
    public void NoteTime(Player player, ClientTimeMessage request) => player.Clock.Tell(request.Time);

    [Command(XtCmd.ThrennServerIP)]
    public void NameServerHost(Player player, ServerMessage request) { }

    [Command(XtCmd.SyncClock)]
    public void SyncClock(Player player, ServerMessage request) => player.Send(XtCmd.SyncClock, Time);

    internal ClockMessage Time => new(time.GetUtcNow().ToUnixTimeMilliseconds());

    /// <summary>There is only one node, so the player is sent back to it. The game starts over for that, but the session goes on.</summary>
    [Command(XtCmd.NodeHopDrain)]
    public void LeaveNode(Player player, ServerMessage request)
    {
        lists.Renew(player);
        player.Send(XtCmd.NodeHopDrainGo, new NodeHopDrainGoResponse(Tamsel.Protocol.ServerAddress.Host));
    }
}
