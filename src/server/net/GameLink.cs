using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Takes the connections of the game. A client that sends something forbidden or unreadable loses its own connection; nobody
/// else notices.
/// </summary>
[ServerPart]
internal sealed class GameLink(Turns turns, Greeting greeting, Commands commands, Players players, TimeProvider time, ILogger<GameLink> log)
    : ConnectionHandler, ILinkPart
{
    /// <summary>The longest message will be that of a furnished home.</summary>
    private const int MaxFrameBytes = 256 << 10;
    private const int MaxUnpackedBytes = 1 << 20;

    // A player sends five moves a second and little else. The login asks for some forty things at once.
    private const double MessagesPerSecond = 30, MessagesAtOnce = 100;

    /// <summary>A message counts once more for each of these.</summary>
    private const double BytesOfMessage = 4096;

    private static readonly TimeSpan _loginTimeout = TimeSpan.FromSeconds(30);

    public ServerLink Link => ServerLink.Game;

    public void Listen(ListenOptions options) => options.Run(OnConnectedAsync);

    public override async Task OnConnectedAsync(ConnectionContext connection)
    {
        var session = new Session(connection);
        var writing = session.Write();
        using var loginTimer = time.CreateTimer(_ =>
        {
            if (session.Player is null)
                session.End("It did not log in.");
        }, null, _loginTimeout, Timeout.InfiniteTimeSpan);
        try
        {
            await Read(connection, session);
        }
        catch (Exception problem) when (problem is ConnectionResetException or ConnectionAbortedException or OperationCanceledException)
        {
            // The client has closed the connection, or the server has.
        }
        catch (Exception problem)
        {
            log.LogWarning("The connection of {Player} ends: {Problem}", session.Player?.Name ?? "a stranger", problem.Message);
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
        var allowance = new Allowance(time, MessagesPerSecond, MessagesAtOnce);
        var frames = new FrameBuffer(MaxFrameBytes);
        var received = new List<string>();
        while (true)
        {
            var read = await connection.Transport.Input.ReadAsync(session.Closed);
            foreach (var part in read.Buffer)
                frames.Add(part.Span, received.Add);
            connection.Transport.Input.AdvanceTo(read.Buffer.End);
            foreach (string frame in received)
            {
                // Clients that send too much are not refused, only read more slowly.
                if (allowance.Take(1 + frame.Length / BytesOfMessage) is { Ticks: > 0 } pause)
                    await Task.Delay(pause, time, session.Closed);
                if (!await Handle(session, frame))
                    return;
            }
            received.Clear();
            if (read.IsCompleted)
                return;
        }
    }

    /// <returns>False if the connection must end.</returns>
    private async Task<bool> Handle(Session session, string frame)
    {
        if (frame.StartsWith('<'))
            return await greeting.Handle(session, frame);
        var command = XtFrame.ReadRequest(frame, MaxUnpackedBytes, out bool isAutomatic)
            ?? throw new FormatException($"{frame.Length} characters that are no command.");
        // Clients name the host that they want to reach before they log in. There is only one.
        if (session.Player is null && command.Cmd == XtCmdEx.Cmd(XtCmd.ThrennServerIP))
            return true;
        if (!isAutomatic)
            session.LastActivity = time.GetTimestamp();
        var player = session.Player ?? throw new FormatException("A command before the login.");
        try
        {
            if (!turns.Take(() => commands.Handle(player, command)))
                log.LogWarning("{Player} sent an unknown command: \"{Command}\"", player.Name, Shorten(command.Cmd));
        }
        catch (Exception problem)
        {
            throw new FormatException($"The command \"{Shorten(command.Cmd)}\" failed: {problem.Message}", problem);
        }
        return true;
    }

    /// <summary>A client could fill the log with long names.</summary>
    private static string Shorten(string command) => PlayerText.Clean(command.Length <= 20 ? command : command[..20]);
}
