using System.Buffers;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Tamsel.Server;

/// <summary>
/// Marks a method of a server part that handles one kind of request of a link. It takes the session and the request (JSON), and runs in
/// a turn of its own.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class LinkRequestAttribute(ServerLink link, string cmd) : Attribute
{
    public ServerLink Link { get; } = link;
    public string Cmd { get; } = cmd;

    /// <summary>How many ordinary requests this one counts as. Clients that send too much are read more slowly.</summary>
    public double Weight { get; init; } = 1;
}

/// <summary>One client's connection to a link.</summary>
internal sealed class LinkSession(Session session, Turns turns)
{
    public Session Session { get; } = session;

    /// <summary>The player's id; empty until the client has proved it with a token.</summary>
    public string Uuid { get; set; } = "";

    /// <summary>Sends a message when the turn ends well.</summary>
    public void Send(string eventId, JsonObject content) => Send(Write(eventId, content));

    /// <summary>Sends a message that is written already.</summary>
    public void Send(byte[] frame) => turns.Send(Session, frame);

    public static byte[] Write(string eventId, JsonObject content)
    {
        content["eventId"] = eventId;
        return Session.ToFrame(content.ToJsonString());
    }
}

/// <summary>A secure link for JSON messages. Each request is one line, and each answer ends with a NUL byte.</summary>
internal abstract class ServiceLink : ConnectionHandler, ILinkPart
{
    private const int MaxLineBytes = 64 << 10;

    /// <summary>How many requests a client may send; see <see cref="LinkRequestAttribute.Weight"/>.</summary>
    internal const double RequestsPerSecond = 20, RequestsAtOnce = 60;

    /// <summary>How many requests a second the server reads from all clients together that have not proved who they are.</summary>
    private const double StrangerRequestsPerSecond = 200;

    private static readonly TimeSpan _loginTimeout = TimeSpan.FromSeconds(30);

    private readonly string _startCmd;
    private readonly IServiceProvider _services;
    private readonly Turns _turns;
    private readonly Tokens _tokens;
    private readonly TimeProvider _time;
    private readonly ILogger _log;
    private readonly Door _strangers;
    private readonly Lazy<Dictionary<string, (double Weight, Action<LinkSession, JsonObject> Handle)>> _handlers;
    private readonly List<LinkSession> _sessions = [];

    /// <param name="startCmd">The request with which a client proves who it is.</param>
    protected ServiceLink(ServerLink link, string startCmd, IServiceProvider services)
    {
        (Link, _startCmd, _services) = (link, startCmd, services);
        _turns = services.GetRequiredService<Turns>();
        _tokens = services.GetRequiredService<Tokens>();
        _time = services.GetRequiredService<TimeProvider>();
        _log = services.GetRequiredService<ILoggerFactory>().CreateLogger($"{link} link");
        _handlers = new(FindHandlers);
        _strangers = new Door(_time, StrangerRequestsPerSecond);
        _tokens.Revoked += uuid => EndSessions(uuid, "The account's password has changed.");
    }

    public ServerLink Link { get; }

    /// <summary>The clients that have proved who they are. Read the list within a turn.</summary>
    public IReadOnlyList<LinkSession> Sessions => _sessions;

    public void Listen(ListenOptions options)
    {
        options.UseHttps(_services.GetRequiredService<LinkCertificate>().Certificate);
        options.Run(OnConnectedAsync);
    }

    private Dictionary<string, (double, Action<LinkSession, JsonObject>)> FindHandlers() => ServerParts.Methods<LinkRequestAttribute>()
        .Where(handler => handler.Mark.Link == Link)
        .ToDictionary(handler => handler.Mark.Cmd, handler => (handler.Mark.Weight,
            handler.Method.CreateDelegate<Action<LinkSession, JsonObject>>(_services.GetRequiredService(handler.Method.DeclaringType!))));

    public override async Task OnConnectedAsync(ConnectionContext connection)
    {
        var session = new LinkSession(new Session(connection), _turns);
        var writing = session.Session.Write();
        using var loginTimer = _time.CreateTimer(_ =>
        {
            if (session.Uuid.Length == 0)
                session.Session.End("It did not log in.");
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
            if (session.Uuid.Length > 0 || _strangers.MayLog())
                _log.LogWarning("Connection {Id} ends: {Problem}", session.Session.Id, problem.Message);
        }
        finally
        {
            _turns.Take(() => _sessions.Remove(session));
            session.Session.Finish();
            await Task.WhenAny(writing, Task.Delay(1000));
        }
    }

    private async Task Read(ConnectionContext connection, LinkSession session)
    {
        var allowance = new Allowance(_time, RequestsPerSecond, RequestsAtOnce);
        var input = connection.Transport.Input;
        while (true)
        {
            var read = await input.ReadAsync(session.Session.Closed);
            var rest = read.Buffer;
            while (rest.PositionOf((byte)'\n') is { } end)
            {
                if (session.Uuid.Length == 0 && !await _strangers.Enter(session.Session.Closed))
                    return;
                double weight = Handle(session, Encoding.UTF8.GetString(rest.Slice(0, end)).TrimEnd('\r'));
                if (allowance.Take(weight) is { Ticks: > 0 } pause)
                    await Task.Delay(pause, _time, session.Session.Closed);
                rest = rest.Slice(rest.GetPosition(1, end));
            }
            if (rest.Length > MaxLineBytes)
                throw new InvalidDataException($"A line is longer than {MaxLineBytes} bytes.");
            input.AdvanceTo(rest.Start, read.Buffer.End);
            if (read.IsCompleted)
                return;
        }
    }

    /// <returns>The request's weight.</returns>
    private double Handle(LinkSession session, string line)
    {
        if (line.Length == 0)
            return 1;
        var request = WebRequests.ParseObject(line) ?? throw new JsonException("A request is no JSON object.");
        string cmd = request.Text("cmd");
        if (cmd == _startCmd)
        {
            _turns.Take(() => Start(session, request));
            return 1;
        }
        if (session.Uuid.Length == 0)
            throw new InvalidDataException("A request before the session's start.");
        if (!_handlers.Value.TryGetValue(cmd, out var handler))
        {
            _log.LogWarning("An unknown request: \"{Cmd}\"", PlayerText.Clean(cmd.Length <= 40 ? cmd : cmd[..40]));
            return 1;
        }
        _turns.Take(() =>
        {
            // The player may have connected again or changed the password meanwhile. The old connection must change nothing then.
            if (_sessions.Contains(session))
                _turns.Attempt(() => handler.Handle(session, request), () => $"The request \"{cmd}\" of {session.Uuid}");
        });
        return handler.Weight;
    }

    private void EndSessions(string uuid, string reason)
    {
        foreach (var session in _sessions.FindAll(session => session.Uuid == uuid))
        {
            _sessions.Remove(session);
            session.Session.End(reason);
        }
    }

    private void Start(LinkSession session, JsonObject request)
    {
        string uuid = request.Text("uuid");
        bool isKnown = uuid.Length > 0 && _tokens.AccountOf(TokenKind.Account, request.Text("auth_token")) == uuid;
        if (isKnown && session.Uuid.Length == 0)
        {
            // A client that comes back may be faster than the end of its lost connection.
            EndSessions(uuid, "The player has connected again.");
            session.Uuid = uuid;
            _sessions.Add(session);
        }
        var answer = new JsonObject { ["success"] = isKnown };
        if (isKnown)
            Welcome(session, answer);
        session.Send(_startCmd, answer);
    }

    /// <summary>A client has proved who it is.</summary>
    /// <param name="session">The client's connection.</param>
    /// <param name="answer">A link may add to it what its clients need.</param>
    protected virtual void Welcome(LinkSession session, JsonObject answer) { }
}

[ServerPart]
internal sealed class ChatLink(IServiceProvider services) : ServiceLink(ServerLink.Chat, "sessions.start", services);
