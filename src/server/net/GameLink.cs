using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Takes the connections of the game. Whatever a client sends that it may not, or that cannot be read, ends its own
/// connection and nothing else.
/// </summary>
[ServerPart]
internal sealed class GameLink(Turns turns, Greeting greeting, Commands commands, Players players, TimeProvider time, ILogger<GameLink> log) : ConnectionHandler, ILinkPart
{
    /// <summary>The longest that a client has to send is a furnished home.</summary>
    private const int LongestFrame = 1 << 20;
    private const int LongestUnpacked = 8 << 20;

    /// <summary>Strangers must come to the point.</summary>
    private static readonly TimeSpan _timeToLogIn = TimeSpan.FromSeconds(30);

    public ServerLink Link => ServerLink.Game;

    public void Listen(ListenOptions options) => options.Run(OnConnectedAsync);

    public override async Task OnConnectedAsync(ConnectionContext connection)
    {
        var session = new Session(connection);
        var writing = session.Write();
        using var patience = new Timer(_ =>
        {
            if (session.Player is null)
                session.End("It did not log in.");
        }, null, _timeToLogIn, Timeout.InfiniteTimeSpan);
        try
        {
            await Read(connection, session);
        }
        catch (Exception problem) when (problem is ConnectionResetException or ConnectionAbortedException or OperationCanceledException)
        {
            // It is gone; who it was does not matter any more.
        }
        catch (Exception problem)
        {
            log.LogWarning("Connection {Id} of {Who} ends: {Problem}", session.Id, session.Player?.Name ?? "nobody", problem.Message);
            log.LogDebug(problem, "Where connection {Id} failed", session.Id);
        }
        finally
        {
            if (session.Player is { } player)
                turns.Take(() => players.Leave(player));
            session.Finish();
            await Task.WhenAny(writing, Task.Delay(1000));
        }
    }

    private async Task Read(ConnectionContext connection, Session session)
    {
        var frames = new FrameBuffer(LongestFrame);
        var arrived = new List<string>();
        while (true)
        {
            var read = await connection.Transport.Input.ReadAsync(session.Closed);
            foreach (var part in read.Buffer)
                frames.Add(part.Span, arrived.Add);
            connection.Transport.Input.AdvanceTo(read.Buffer.End);
            foreach (string frame in arrived)
            {
                if (!await Handle(session, frame))
                    return;
            }
            arrived.Clear();
            if (read.IsCompleted)
                return;
        }
    }

    /// <returns>Whether the connection goes on.</returns>
    private async Task<bool> Handle(Session session, string frame)
    {
        if (frame.StartsWith('<'))
            return await greeting.Handle(session, frame);
        var command = XtFrame.ReadRequest(frame, LongestUnpacked, out bool byItself)
            ?? throw new FormatException($"{frame.Length} characters that are no command.");
        // The host that it wants to be led to; it has arrived.
        if (session.Player is null && command.Cmd == XtCmdEx.Cmd(XtCmd.ThrennServerIP))
            return true;
        if (!byItself)
            session.LastSign = time.GetTimestamp();
        var player = session.Player ?? throw new FormatException($"\"{command.Cmd}\" before the login.");
        try
        {
            if (!turns.Take(() => commands.Handle(player, command)))
                log.LogWarning("{Who} sent a command that nobody handles: \"{Command}\"", player.Name, command.Cmd);
        }
        catch (Exception problem)
        {
            throw new FormatException($"\"{command.Cmd}\" cannot be carried out: {problem.Message}", problem);
        }
        return true;
    }
}
