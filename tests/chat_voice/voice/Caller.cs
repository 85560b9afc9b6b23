/*
 * Takes part in voice calls as a second player for the tests, over three connections: the Guest
 * carries chat messages, a service link fetches the key, and a WebSocket carries voice signals and
 * sound. The constructor connects the link and asks for a session once it stands. IsReady stores
 * the key that Token passes on, so poll it before LogIn and Join. LogIn opens the socket and
 * starts Listen in the background, which fills the lists that Knows and TakeSounds read.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;
using Tamsel.Protocol;

namespace Tamsel.ChatVoice.Tests;

/// <summary>Another player who takes part in voice calls, without a game.</summary>
public sealed class Caller : IDisposable
{
    private readonly PersistentServiceClient _link = new(false, isSecured: true) { extraRoot = NetworkManager.Environment!.ExtraRoot };
    private readonly ClientWebSocket _socket = new();
    private readonly Guest _guest;
    /// <summary>
    /// Shared between Listen and the test's thread. The lock on _signals guards this list as well.
    /// </summary>
    private readonly List<byte[]> _sounds = [];
    private readonly List<VoiceSignal> _signals = [];
    private ushort _number;
    private string _key = "";

    /// <param name="guest">The player's connection to the game.</param>
    /// <param name="uuid">The player's id.</param>
    /// <param name="token">The player's token.</param>
    public Caller(Guest guest, string uuid, string token)
    {
        (_guest, Uuid) = (guest, uuid);
        _link.onMessageReceived += text => Heard.Add((JsonObject)JsonNode.Parse(text)!);
        _link.onConnection += (_, _) => Ask(new { cmd = "session.start", uuid, auth_token = token });
        _link.Connect(NetworkManager.Environment!.voiceChatHost, NetworkManager.Environment.voiceChatPort);
    }

    public string Uuid { get; }
    public List<JsonObject> Heard { get; } = [];

    public void Ask(object request) => _link.SendString(System.Text.Json.JsonSerializer.Serialize(request));

    /// <summary>The last answer of the service with this name, or null.</summary>
    public JsonObject? Last(string eventId)
    {
        // Works off the link's queue first, so that an answer still waiting there can count.
        _link.ProcessEventQueue();
        return Heard.FindLast(heard => (string?)heard["eventId"] == eventId);
    }

    /// <summary>
    /// Reading this has an effect: it processes the queue and replaces the key with that of the
    /// latest session answer.
    /// </summary>
    public bool IsReady => (_key = (string?)Last("session.start")?["token_key"] ?? "").Length > 0;

    public void Write(string to, string channel, EChatMessage message) =>
        _guest.Send(XtCmd.DirectGenericMessage, to, new TempChatMessage(to, "Somebody else", channel, message).Write());

    /// <summary>The next message from another client, or null.</summary>
    public TempChatMessage? Read() => _guest.Take(XtCmd.DirectGenericMessage) is { } data
        ? TempChatMessage.Read(new ReceivedDirectGenericMessageMessage(data).message) : null;

    /// <summary>
    /// A test can pass another player's id to get a token that does not match this caller. The time
    /// lies 90 seconds ahead of the call.
    /// </summary>
    public string Token(string channel, string? player = null) =>
        VoiceToken.Write(_key, "test", player ?? Uuid, channel, DateTimeOffset.UtcNow.AddSeconds(90));

    public void LogIn(string? token = null)
    {
        // Replacing "http" also turns "https" into "wss". The socket must be connected before the
        // login can be sent, hence the wait.
        _socket.ConnectAsync(new Uri(ServerAddress.Current!.WebURL.Replace("http", "ws") + VoiceSignal.Path[1..]), default).Wait();
        Send(new VoiceSignal(VoiceSignalKind.Login) { Token = token ?? Token("") });
        _ = Task.Run(Listen);
    }

    public void Join(string channel) => Send(new VoiceSignal(VoiceSignalKind.Join) { Channel = channel, Token = Token(channel) });

    public void Send(VoiceSignal signal) => _socket.SendAsync(signal.Write(), WebSocketMessageType.Text, true, default).Wait();

    public void Speak(byte[] packet)
    {
        // The number goes low byte first: 258 becomes 2, 1 after the leading 0.
        _socket.SendAsync((byte[])[0, (byte)_number, (byte)(_number >> 8), .. packet], WebSocketMessageType.Binary, true, default).Wait();
        _number++;
    }

    private async Task Listen()
    {
        byte[] buffer = new byte[VoiceSignal.LongestMessage];
        while (_socket.State == WebSocketState.Open)
        {
            var read = await _socket.ReceiveAsync(buffer, default);
            lock (_signals)
            {
                // A range on an array copies, so the stored sound survives the next use of the
                // buffer.
                if (read.MessageType == WebSocketMessageType.Binary)
                    _sounds.Add(buffer[VoiceSignal.HeaderLength..read.Count]);
                else if (read.MessageType == WebSocketMessageType.Text)
                    _signals.Add(VoiceSignal.Read(buffer.AsSpan(0, read.Count))!);
            }
        }
    }

    /// <summary>
    /// Signals stay in the list, so one that came long ago still counts.
    /// </summary>
    public bool Knows(VoiceSignalKind kind, string? player = null)
    {
        lock (_signals)
            return _signals.Exists(signal => signal.Kind == kind && (player is null || signal.Player == player));
    }

    /// <summary>Takes all packets that have arrived.</summary>
    public byte[][] TakeSounds()
    {
        lock (_signals)
        {
            // Copying and clearing under one lock loses no packet that arrives in between.
            byte[][] all = [.. _sounds];
            _sounds.Clear();
            return all;
        }
    }

    /// <summary>
    /// Also true before LogIn, because a new socket is not open yet.
    /// </summary>
    public bool IsCutOff => _socket.State != WebSocketState.Open;

    public void Dispose()
    {
        _link.Disconnect();
        _socket.Dispose();
    }
}
