using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

/// <summary>All lines between the player and the server. They stand still together, as when the server's machine is busy.</summary>
internal sealed class HeldLines : IDisposable
{
    private readonly SlowLink[] _lines;

    public HeldLines(ServerAddress server, TimeSpan delay, TimeProvider time)
    {
        _lines = [new(server.Game, delay, time), new(server.Web, TimeSpan.Zero, time), new(server.Chat, delay, time), new(server.Voice, delay, time)];
        Address = server with { Game = _lines[0].Port, Web = _lines[1].Port, Chat = _lines[2].Port, Voice = _lines[3].Port };
    }

    public ServerAddress Address { get; }

    public bool AreHeld
    {
        set => Array.ForEach(_lines, line => line.IsHeld = value);
    }

    public void Dispose() => Array.ForEach(_lines, static line => line.Dispose());
}
