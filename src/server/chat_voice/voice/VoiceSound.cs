/*
 * Runs one WebSocket for each client that takes part in calls. Connect starts Write, which empties
 * the connection's queue, and stays in Read until the client goes or breaks a rule; then it stops
 * Write and takes the member out of the call. Signals, sent as text, are handled by Handle in a
 * turn, and the first must be a valid login. Sound, sent as binary, goes from Read straight to
 * VoiceMember.Speak without a turn, and from there into the queues of the others. Cancelling End
 * stops both loops.
 */
using System.Net.WebSockets;
using System.Threading.Channels;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.Hosting;

namespace Tamsel.Server;

/// <summary>Passes the sound of calls on to everybody in the call. It never looks into the sound.</summary>
[ServerPart]
internal sealed class VoiceSound : IWebPart
{
    // Per second and at once. Both leave room for sound that was held up on the way.
    private const double SoundsPerSecond = VoiceFormat.PacketsPerSecond * 1.2, SoundsAtOnce = 50, SignalsPerSecond = 5, SignalsAtOnce = 20;

    /// <summary>More waiting messages than this, and a client gets no sound for a moment: it would only hear it late.</summary>
    private const int MaxWaitingSounds = 100, MaxWaiting = 300;

    private static readonly TimeSpan _loginTimeout = TimeSpan.FromSeconds(30);

    private readonly Turns _turns;
    private readonly VoiceCalls _calls;
    private readonly VoiceLink _link;
    private readonly People _people;
    private readonly TimeProvider _time;
    private readonly CancellationToken _stopping;

    /// <summary>The connections that have proved who they are, by the ids of their players. Changes only in turns.</summary>
    private readonly Dictionary<string, Connection> _connections = [];

    public VoiceSound(Turns turns, VoiceCalls calls, VoiceLink link, People people, Tokens tokens, TimeProvider time, IHostApplicationLifetime life)
    {
        (_turns, _calls, _link, _people, _time, _stopping) = (turns, calls, link, people, time, life.ApplicationStopping);
        tokens.Revoked += uuid =>
        {
            link.Forget(uuid);
            _connections.GetValueOrDefault(uuid)?.End.CancelAsync();
        };
    }

    private sealed record Connection(WebSocket Socket, CancellationTokenSource End)
    {
        /// <summary>
        /// A WebSocket allows only one send at a time, but messages come from turns and from the
        /// reading loops of other members. They line up here, and Write alone sends them.
        /// </summary>
        public Channel<(byte[] Message, bool IsSound)> Waiting { get; } =
            Channel.CreateBounded<(byte[], bool)>(new BoundedChannelOptions(MaxWaiting) { SingleReader = true });

        /// <summary>Null until the client has proved who it is.</summary>
        public VoiceMember? Member { get; set; }

        public void Send(byte[] message, bool isSound)
        {
            // From 100 waiting messages on, sound is left out but signals still get in. At 300 a
            // signal finds no room, and the connection ends, because a client that misses a signal
            // no longer knows who is in the call.
            if (isSound && Waiting.Reader.Count >= MaxWaitingSounds)
                return;
            if (!Waiting.Writer.TryWrite((message, isSound)))
                End.CancelAsync();
        }

        public async Task Write()
        {
            await foreach (var (message, isSound) in Waiting.Reader.ReadAllAsync(End.Token))
                await Socket.SendAsync(message, isSound ? WebSocketMessageType.Binary : WebSocketMessageType.Text, true, End.Token);
        }
    }

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet(VoiceSignal.Path, Connect);

    private async Task Connect(HttpContext request)
    {
        if (!request.WebSockets.IsWebSocketRequest)
        {
            await request.Refuse("no_websocket");
            return;
        }
        using var socket = await request.WebSockets.AcceptWebSocketAsync();
        using var end = CancellationTokenSource.CreateLinkedTokenSource(request.RequestAborted, _stopping);
        var connection = new Connection(socket, end);
        end.CancelAfter(_loginTimeout);
        var writing = connection.Write();
        try
        {
            await Read(connection);
        }
        catch (Exception problem) when (problem is WebSocketException or OperationCanceledException)
        {
            // The client has gone, or the server ends.
        }
        await end.CancelAsync();
        // WhenAny waits for the end of Write without throwing its exception. The socket and the
        // token source are disposed when this method returns, so Write must be done with them.
        await Task.WhenAny(writing);
        Leave(connection);
    }

    private void Leave(Connection connection)
    {
        try
        {
            _turns.Take(() =>
            {
                if (connection.Member is not { } member)
                    return;
                // Not HangUp: that would delete the entry in "callers" with which the player can
                // come back into the call without a new invitation.
                _calls.Leave(member);
                // After a new login the entry belongs to the newer connection and must stay.
                // Records compare by value, but each connection has its own socket, so only the
                // same one is equal.
                if (_connections.GetValueOrDefault(member.Uuid) == connection)
                    _connections.Remove(member.Uuid);
            });
        }
        catch (ObjectDisposedException)
        {
            // The server has ended meanwhile.
        }
    }

    private async Task Read(Connection connection)
    {
        var sounds = new Allowance(_time, SoundsPerSecond, SoundsAtOnce);
        var signals = new Allowance(_time, SignalsPerSecond, SignalsAtOnce);
        byte[] buffer = new byte[VoiceSignal.LongestMessage];
        while (true)
        {
            var read = await connection.Socket.ReceiveAsync(buffer, connection.End.Token);
            if (read.MessageType == WebSocketMessageType.Close || !read.EndOfMessage)
                return;
            if (read.MessageType == WebSocketMessageType.Binary)
            {
                // Sound of a wrong length or beyond the allowance is dropped, and the connection
                // stays; a bad signal ends it. The range makes a copy, which is needed because the
                // message waits in other queues while the buffer is filled again.
                if (read.Count is > VoiceSignal.HeaderLength and <= VoiceSignal.HeaderLength + VoiceFormat.LongestPacket && sounds.TryTake())
                    connection.Member?.Speak(buffer[..read.Count]);
            }
            else if (!signals.TryTake() || VoiceSignal.Read(buffer.AsSpan(0, read.Count)) is not { } signal
                || !_turns.Take(() => Handle(connection, signal)))
                return;
        }
    }

    /// <returns>False if the connection must end.</returns>
    private bool Handle(Connection connection, VoiceSignal signal)
    {
        if (connection.Member is not { } member)
            return signal.Kind == VoiceSignalKind.Login && LogIn(connection, signal.Token ?? "");
        string channel = signal.Channel ?? "", other = signal.Player ?? "";
        switch (signal.Kind)
        {
            case VoiceSignalKind.Join:
                if (!IsValid(signal.Token ?? "", member.Uuid, channel) || !_calls.Join(member, channel))
                    member.Tell(new VoiceSignal(VoiceSignalKind.Refused) { Channel = channel });
                break;
            case VoiceSignalKind.Leave:
                _calls.HangUp(member);
                break;
            // Without somebody of that id in the same call no case fits, and the signal is
            // ignored. The set is replaced, not changed, since Speak reads it outside of turns.
            case VoiceSignalKind.Silence when member.Call?.Members.Any(someone => someone.Uuid == other) == true:
                member.Silenced = [.. member.Silenced, other];
                break;
            case VoiceSignalKind.OnlyListens when member.Call?.Channel == channel:
                VoiceCalls.NoteSilence(member);
                break;
            case VoiceSignalKind.Hear:
                // Lifts only this member's own silence. Speak checks both sides, so no sound
                // passes while the other one still silences this member.
                member.Silenced = [.. member.Silenced.Where(someone => someone != other)];
                break;
        }
        return true;
    }

    /// <summary>
    /// Looks the key up each time, so once VoiceLink has made a new one, tokens are checked against
    /// that.
    /// </summary>
    private bool IsValid(string token, string uuid, string channel) =>
        VoiceToken.IsValid(token, _link.KeyOf(uuid), uuid, channel, _time.GetUtcNow());

    private bool LogIn(Connection connection, string token)
    {
        // Only a claim until IsValid has checked the token with this player's key.
        string uuid = VoiceToken.PlayerOf(token);
        if (!IsValid(token, uuid, "") || _people.NameOf(uuid) is not { } name)
            return false;
        // A client that comes back may be faster than the end of its lost connection.
        if (_connections.GetValueOrDefault(uuid) is { Member: { } former } old)
        {
            // Join refuses a call that already has a member with the same id, so the former one
            // must be out before the client joins again. When the old connection ends later, its
            // own Leave finds nothing left to do.
            _calls.Leave(former);
            old.End.CancelAsync();
        }
        _connections[uuid] = connection;
        connection.Member = new VoiceMember(uuid, name, connection.Send);
        // Lifts the login timeout. The end of the request or of the server still cancels the
        // source.
        connection.End.CancelAfter(Timeout.InfiniteTimeSpan);
        connection.Member.Tell(new VoiceSignal(VoiceSignalKind.Login));
        return true;
    }
}
