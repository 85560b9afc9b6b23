using System.Text;
using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Server;

namespace Tamsel.Server;

/// <summary>One connection of a client, with the messages that wait to be sent to it.</summary>
internal sealed class Session
{
    // A client with more waiting messages, or more waiting bytes, no longer reads them.
    private const int MaxMessages = 10_000;
    private const int MaxBytes = 16 << 20;

    private readonly ConnectionContext _connection;
    private readonly Channel<byte[]> _messages = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MaxMessages) { SingleReader = true });
    private int _waitingBytes;
    private volatile bool _isFinished;

    public Session(ConnectionContext connection)
    {
        _connection = connection;
        // Without this, a server that stops would wait for its clients.
        connection.Features.Get<IConnectionLifetimeNotificationFeature>()?.ConnectionClosedRequested.Register(() => End("The server stops."));
    }

    public string Id => _connection.ConnectionId;

    /// <summary>Null until the client has logged in.</summary>
    public Player? Player { get; set; }

    /// <summary>Timestamp of the last message that shows a person at the keyboard.</summary>
    public long LastActivity { get; set; }

    /// <summary>The write that this client's messages wait for; null if none do. Belongs to <see cref="Turns"/>.</summary>
    public Turns.Write? PendingWrite { get; set; }

    public CancellationToken Closed => _connection.ConnectionClosed;

    /// <summary>A text as it travels: in UTF-8, with a NUL byte at its end.</summary>
    public static byte[] ToFrame(string text)
    {
        byte[] frame = new byte[Encoding.UTF8.GetByteCount(text) + 1];
        Encoding.UTF8.GetBytes(text, frame);
        return frame;
    }

    /// <summary>Sends a message at once. Within a turn, use <see cref="Turns.Send"/>.</summary>
    public void Post(byte[] frame)
    {
        if (!_isFinished && (Interlocked.Add(ref _waitingBytes, frame.Length) > MaxBytes || !_messages.Writer.TryWrite(frame)))
            End("It does not read its messages.");
    }

    public void Post(string text) => Post(ToFrame(text));

    /// <summary>Closes the connection at once.</summary>
    public void End(string reason) => _connection.Abort(new ConnectionAbortedException(reason));

    /// <summary>
    /// Tells the game why its connection ends, and closes it after that message. Without a reason, the game would connect again. A second call
    /// closes the connection at once, in case that the game doesn't read the message.
    /// </summary>
    /// <param name="reason">One of the words of <see cref="SystemAnnouncementMessage"/> that stand in place of a text.</param>
    public void Dismiss(string reason)
    {
        if (_isFinished)
            End(reason);
        Post(XtFrame.Reply(XtFrame.Write(XtCmd.Announcement, new SystemAnnouncementMessage(reason)), -1));
        Finish();
    }

    /// <summary>Closes the connection after the messages that still wait.</summary>
    public void Finish()
    {
        _isFinished = true;
        _messages.Writer.TryComplete();
    }

    internal async Task Write()
    {
        var output = _connection.Transport.Output;
        while (await _messages.Reader.WaitToReadAsync(Closed))
        {
            while (_messages.Reader.TryRead(out byte[]? frame))
            {
                frame.CopyTo(output.GetSpan(frame.Length));
                output.Advance(frame.Length);
                Interlocked.Add(ref _waitingBytes, -frame.Length);
            }
            await output.FlushAsync(Closed);
        }
        await output.CompleteAsync();
    }
}
