using System.Text;
using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;

namespace Tamsel.Server;

/// <summary>One connection of a client, with what waits to be sent to it.</summary>
internal sealed class Session
{
    /// <summary>A client that lets more frames pile up does not read them any more.</summary>
    private const int MostWaiting = 10_000;

    private readonly ConnectionContext _connection;
    private readonly Channel<string> _waiting = Channel.CreateBounded<string>(new BoundedChannelOptions(MostWaiting) { SingleReader = true });

    public Session(ConnectionContext connection)
    {
        _connection = connection;
        // A server that ends waits for nobody.
        connection.Features.Get<IConnectionLifetimeNotificationFeature>()?.ConnectionClosedRequested.Register(() => End("The server ends."));
    }

    public string Id => _connection.ConnectionId;

    /// <summary>Set by the login.</summary>
    public Player? Player { get; set; }

    /// <summary>When the client last did something that a person does.</summary>
    public long LastSign { get; set; }

    public CancellationToken Closed => _connection.ConnectionClosed;

    /// <summary>Never waits. In a turn, send through <see cref="Turns.Send"/>.</summary>
    public void Post(string frame)
    {
        if (!_waiting.Writer.TryWrite(frame))
            End("Too many frames wait for it.");
    }

    public void End(string reason) => _connection.Abort(new ConnectionAbortedException(reason));

    /// <summary>Sends what is still waiting, then closes.</summary>
    public void Finish() => _waiting.Writer.TryComplete();

    internal async Task Write()
    {
        var output = _connection.Transport.Output;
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
