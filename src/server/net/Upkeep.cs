using Server;

namespace Tamsel.Server;

/// <summary>Small talk between client and server.</summary>
[ServerPart]
internal sealed class Upkeep(TimeProvider time)
{
    [Command(XtCmd.KeepAlive)]
    public void KeepAlive(Player player, XtReader fields) { }

    [Command(XtCmd.ThrennServerIP)]
    public void ServerHost(Player player, XtReader fields) { }

    [Command(XtCmd.SyncClock)]
    public void SyncClock(Player player, XtReader fields) =>
        player.Send(new XtWriter(XtCmd.SyncClock).WriteLong(time.GetUtcNow().ToUnixTimeMilliseconds()));

    /// <summary>There is one node: the player comes back to it under the same address.</summary>
    [Command(XtCmd.NodeHopDrain)]
    public void Hop(Player player, XtReader fields) => player.Send(new XtWriter(XtCmd.NodeHopDrainGo).WriteString(Tamsel.Protocol.ServerAddress.Host));
}
