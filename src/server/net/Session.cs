using System.Text;
using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;

namespace Tamsel.Server;

/// <summary>One connection of a client, with what waits to be sent to it.</summary>
internal sealed class Session(ConnectionContext connection)
{
    /// <summary>A client that lets more frames pile up does not read them any more.</summary>
    private const int MostWaiting = 10_000;

    private readonly Channel<string> _waiting = Channel.CreateBounded<string>(new BoundedChannelOptions(MostWaiting) { SingleReader = true });

    public string Id => connection.ConnectionId;

    /// <summary>Set by the login.</summary>
    public Player? Player { get; set; }

    public CancellationToken Closed => connection.ConnectionClosed;

    /// <summary>Never waits. In a turn, send through <see cref="Turns.Send"/>.</summary>
    public void Post(string frame)
    {
        if (!_waiting.Writer.TryWrite(frame))
            connection.Abort(new ConnectionAbortedException("Too many frames wait for it."));
    }

    /// <summary>Sends what is still waiting, then closes.</summary>
    public void Finish() => _waiting.Writer.TryComplete();

    internal async Task Write()
    {
        var output = connection.Transport.Output;
        while (await _waiting.Reader.WaitToReadAsync(Closed))
        {
            while (_waiting.Reader.TryRead(out string? frame))
            {
                int length = Encoding.UTF8.GetByteCount(frame);
                var room = output.GetSpan(length + 1);
                Encoding.UTF8.GetBytes(frame, room);
                room[length] = 0;
                output.Advance(length + 1);
            }
            await output.FlushAsync(Closed);
        }
        await output.CompleteAsync();
    }
}
