using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Threading.Channels;
using Tamsel.Protocol;

/// <summary>
/// The connection that carries the sound of calls. Sound comes and goes on threads of its own: if it waited for the next frame, it would
/// be late. Signals wait for <see cref="TryRead"/>.
/// </summary>
internal sealed class VoiceConnection : IDisposable
{
    /// <summary>If the network takes no more, newer sound is dropped.</summary>
    private const int MaxWaiting = 50;

    private readonly CancellationTokenSource _end = new();
    private readonly ConcurrentQueue<VoiceSignal> _signals = [];
    private readonly Channel<(byte[] Message, WebSocketMessageType Type)> _waiting =
        Channel.CreateBounded<(byte[], WebSocketMessageType)>(new BoundedChannelOptions(MaxWaiting) { SingleReader = true });

    /// <summary>Who speaks, by their numbers in the call.</summary>
    private readonly LiveSound?[] _speakers = new LiveSound?[byte.MaxValue + 1];
    private volatile bool _isLost;

    public VoiceConnection(string address) => Task.Run(() => Run(new Uri(address)));

    public bool IsLost => _isLost;

    private async Task Run(Uri address)
    {
        try
        {
            using var socket = new ClientWebSocket();
            using var road = new HttpMessageInvoker(
                new SocketsHttpHandler { Proxy = ServerAddress.Proxy, ConnectCallback = ServerAddress.Connect });
            await socket.ConnectAsync(address, road, _end.Token);
            var writing = Write(socket);
            await Read(socket);
            await _end.CancelAsync();
            await writing;
        }
        catch (Exception problem) when (problem is WebSocketException or OperationCanceledException)
        {
            if (!_end.IsCancellationRequested)
                Dbg.LogWarning($"The connection for the sound of calls was lost: {problem.Message}");
        }
        finally
        {
            await _end.CancelAsync();
            _isLost = true;
        }
    }

    private async Task Write(ClientWebSocket socket)
    {
        try
        {
            await foreach (var (message, type) in _waiting.Reader.ReadAllAsync(_end.Token))
                await socket.SendAsync(message, type, true, _end.Token);
        }
        catch (Exception problem) when (problem is WebSocketException or ObjectDisposedException)
        {
            // The connection is lost. That also ends the reading, which reports it.
        }
    }

    private async Task Read(ClientWebSocket socket)
    {
        byte[] buffer = new byte[VoiceSignal.LongestMessage];
        while (true)
        {
            var read = await socket.ReceiveAsync(buffer, _end.Token);
            if (read.MessageType == WebSocketMessageType.Close || !read.EndOfMessage)
                return;
            var message = buffer.AsSpan(0, read.Count);
            if (read.MessageType == WebSocketMessageType.Text)
            {
                if (VoiceSignal.Read(message) is { } signal)
                    _signals.Enqueue(signal);
            }
            else if (read.Count > VoiceSignal.HeaderLength)
                _speakers[message[0]]?.Add((ushort)(message[1] | message[2] << 8), message[VoiceSignal.HeaderLength..].ToArray());
        }
    }

    public void Send(VoiceSignal signal) => _waiting.Writer.TryWrite((signal.Write(), WebSocketMessageType.Text));

    /// <summary>Sends a packet of the player's voice, on any thread.</summary>
    public void Send(ushort number, ReadOnlySpan<byte> packet) =>
        _waiting.Writer.TryWrite(([0, (byte)number, (byte)(number >> 8), .. packet], WebSocketMessageType.Binary));

    public bool TryRead([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out VoiceSignal? signal) => _signals.TryDequeue(out signal);

    /// <param name="number">A number in the call.</param>
    /// <param name="sound">Plays what arrives with this number. Null for nobody.</param>
    public void SetSpeaker(byte number, LiveSound? sound) => Volatile.Write(ref _speakers[number], sound);

    public void Dispose() => _end.CancelAsync();
}
