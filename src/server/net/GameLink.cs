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
internal sealed class GameLink(Turns turns, Greeting greeting, Commands commands, Upkeep upkeep, Players players, TimeProvider time,
    ILogger<GameLink> log)
    : ConnectionHandler, ILinkPart
{
    /// <summary>The longest message will be that of a furnished home.</summary>
    private const int MaxFrameBytes = 256 << 10;
    private const int MaxUnpackedBytes = 1 << 20;

    /// <summary>The limit for messages before the login. The login itself, the longest of them, has about 400 bytes.</summary>
    private const int MaxStrangerBytes = 4 << 10;

    // A player sends five moves a second and little else. The login asks for some forty things at once.
    private const double MessagesPerSecond = 30, MessagesAtOnce = 100;

    /// <summary>Long messages count as several: as one more for each time that they have this number of characters.</summary>
    private const double LengthOfMessage = 4096;

    /// <summary>How many messages a second the server reads from all clients together that have not logged in.</summary>
    private const double StrangerMessagesPerSecond = 500;

    private static readonly TimeSpan _loginTimeout = TimeSpan.FromSeconds(30);

    private readonly Door _strangers = new(time, StrangerMessagesPerSecond);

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
            if (session.Player is not null || _strangers.MayLog())
                log.LogWarning("The connection of {Player} ends: {Problem}", session.Player?.Name ?? "a stranger", problem.Message);
            log.LogDebug(problem, "Where connection {Id} failed", session.Id);
            // Otherwise the client would connect again and again.
            if (problem is IOException && turns.FailsAgain)
                session.Dismiss(SystemAnnouncementMessage.DiskFull);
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
        var frames = new FrameBuffer(MaxStrangerBytes);
        var received = new List<string>();
        while (true)
        {
            var read = await connection.Transport.Input.ReadAsync(session.Closed);
            foreach (var part in read.Buffer)
                frames.Add(part.Span, received.Add);
            connection.Transport.Input.AdvanceTo(read.Buffer.End);
            foreach (string frame in received)
            {
                if (session.Player is null && !await _strangers.Enter(session.Closed) || !await Handle(session, frame, allowance))
                    return;
            }
            received.Clear();
            if (session.Player is not null)
                frames.Limit = MaxFrameBytes;
            if (read.IsCompleted)
                return;
        }
    }

    /// <returns>False if the connection must end.</returns>
    private async Task<bool> Handle(Session session, string frame, Allowance allowance)
    {
        session.Player?.Clock.Hear();
        if (frame.StartsWith('<'))
            return await greeting.Handle(session, frame);
        string text = XtFrame.Unpack(frame, session.Player is null ? MaxStrangerBytes : MaxUnpackedBytes);
        await Slow(session, allowance.Take(text.Length / LengthOfMessage));
        var command = XtFrame.ReadRequest(text, out bool isAutomatic) ?? throw new FormatException($"{frame.Length} characters that are no command.");
        // Clients name the host that they want to reach before they log in. There is only one.
        if (session.Player is null && command.Cmd == XtCmdEx.Cmd(XtCmd.ThrennServerIP))
            return true;
        if (!isAutomatic)
            session.LastActivity = time.GetTimestamp();
        var player = session.Player ?? throw new FormatException($"The command \"{Shorten(command.Cmd)}\" before the login.");
        var handler = commands.Find(command.Cmd);
        await Slow(session, allowance.Take(handler?.Mark.Weight ?? 1));
        // Clients test a silent connection in this way. The answer doesn't wait for the disk, as all others do.
        if (isAutomatic && command.Cmd == XtCmdEx.Cmd(XtCmd.SyncClock))
        {
            session.Post(Session.ToFrame(XtFrame.Reply(XtFrame.Write(XtCmd.SyncClock, upkeep.Time), player.Room?.Number ?? -1)));
            return true;
        }
        if (handler is null)
        {
            log.LogWarning("{Player} sent an unknown command: \"{Command}\"", player.Name, Shorten(command.Cmd));
            return true;
        }
        if (text.Length > handler.Mark.MaxLength)
            throw new FormatException($"The command \"{command.Cmd}\" with {text.Length} characters.");
        var handle = Read(handler, command);
        return turns.Take(() =>
        {
            // The player has logged in again elsewhere, or may no longer play. Messages of the old session must change nothing.
            if (players.Find(player.Uuid) != player)
                return false;
            turns.Attempt(() => handle(player), () => $"The command \"{command.Cmd}\" of {player.Name}");
            return true;
        });
    }

    private static Action<Player> Read(Commands.Handler handler, XtReader command)
    {
        try
        {
            return handler.Read(command);
        }
        catch (Exception problem)
        {
            throw new DamagedMessageException($"The command \"{command.Cmd}\" can't be read: {(problem.InnerException ?? problem).Message}");
        }
    }

    /// <summary>Clients that send too much are not refused, only read more slowly.</summary>
    private Task Slow(Session session, TimeSpan pause) => pause > TimeSpan.Zero ? Task.Delay(pause, time, session.Closed) : Task.CompletedTask;

    /// <summary>A client could fill the log with long names.</summary>
    private static string Shorten(string command) => PlayerText.Clean(command.Length <= 20 ? command : command[..20]);
}
