using Server;

namespace Tamsel.Server;

/// <summary>Small talk between client and server.</summary>
[ServerPart]
internal sealed class Upkeep(TimeProvider time)
{
    [Command(XtCmd.KeepAlive)]
    public void KeepAlive(Player player, ServerMessage request) { }

    [Command(XtCmd.ThrennServerIP)]
    public void ServerHost(Player player, ServerMessage request) { }

    [Command(XtCmd.SyncClock)]
    public void SyncClock(Player player, ServerMessage request) =>
        player.Send(XtCmd.SyncClock, new ClockMessage(time.GetUtcNow().ToUnixTimeMilliseconds()));

    /// <summary>There is one node: the player comes back to it under the same address.</summary>
    [Command(XtCmd.NodeHopDrain)]
    public void Hop(Player player, ServerMessage request) => player.Send(XtCmd.NodeHopDrainGo, new NodeHopDrainGoResponse(Tamsel.Protocol.ServerAddress.Host));
}
