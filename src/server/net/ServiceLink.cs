using System.Buffers;
using System.Reflection;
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
/// Marks a method of a server part, <c>(LinkSession session, JsonObject request)</c>: it handles the requests of a link with
/// this name, in a turn of its own.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class LinkRequestAttribute(ServerLink link, string cmd) : Attribute
{
    public ServerLink Link { get; } = link;
    public string Cmd { get; } = cmd;
}

/// <summary>One client on a link.</summary>
internal sealed class LinkSession(Session session, Turns turns)
{
    public Session Session { get; } = session;

    /// <summary>Empty until the client has proved who it is.</summary>
    public string Uuid { get; set; } = "";

    /// <summary>Leaves when the turn ends well.</summary>
    public void Send(string eventId, JsonObject content)
    {
        content["eventId"] = eventId;
        turns.Send(Session, content.ToJsonString());
    }
}

/// <summary>A secure link that talks JSON: a request a line, and answers that end with NUL.</summary>
internal abstract class ServiceLink(ServerLink link, string startCmd, IServiceProvider services) : ConnectionHandler, ILinkPart
{
    private const int LongestLine = 64 << 10;

    private readonly Turns _turns = services.GetRequiredService<Turns>();
    private readonly ILogger _log = services.GetRequiredService<ILoggerFactory>().CreateLogger($"{link} link");
    private readonly Lazy<Dictionary<string, Action<LinkSession, JsonObject>>> _handlers = new(() => Find(link, services));
    private readonly List<LinkSession> _sessions = [];

    public ServerLink Link => link;

    /// <summary>Who is connected and known. Read within a turn.</summary>
    public IEnumerable<LinkSession> Sessions => _sessions;

    public void Listen(ListenOptions options)
    {
        options.UseHttps(services.GetRequiredService<LinkCertificate>().Certificate);
        options.Run(OnConnectedAsync);
    }

    private static Dictionary<string, Action<LinkSession, JsonObject>> Find(ServerLink link, IServiceProvider services) =>
        typeof(ServiceLink).Assembly.GetTypes().Where(type => type.IsDefined(typeof(ServerPartAttribute)))
            .SelectMany(type => type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(method => method.GetCustomAttribute<LinkRequestAttribute>()?.Link == link)
            .ToDictionary(method => method.GetCustomAttribute<LinkRequestAttribute>()!.Cmd,
                method => method.CreateDelegate<Action<LinkSession, JsonObject>>(services.GetRequiredService(method.DeclaringType!)));

    public override async Task OnConnectedAsync(ConnectionContext connection)
    {
        var session = new LinkSession(new Session(connection), _turns);
        var writing = session.Session.Write();
        try
        {
            var input = connection.Transport.Input;
            while (true)
            {
                var read = await input.ReadAsync(session.Session.Closed);
                var rest = read.Buffer;
                while (rest.PositionOf((byte)'\n') is { } end)
                {
                    Handle(session, Encoding.UTF8.GetString(rest.Slice(0, end)).TrimEnd('\r'));
                    rest = rest.Slice(rest.GetPosition(1, end));
                }
                if (rest.Length > LongestLine)
                    throw new InvalidDataException($"A line is longer than {LongestLine} bytes.");
                input.AdvanceTo(rest.Start, read.Buffer.End);
                if (read.IsCompleted)
                    return;
            }
        }
        catch (Exception problem) when (problem is ConnectionResetException or ConnectionAbortedException or OperationCanceledException) { }
        catch (Exception problem)
        {
            _log.LogWarning("Connection {Id} ends: {Problem}", session.Session.Id, problem.Message);
        }
        finally
        {
            _turns.Take(() => _sessions.Remove(session));
            session.Session.Finish();
            await Task.WhenAny(writing, Task.Delay(1000));
        }
    }

    private void Handle(LinkSession session, string line)
    {
        if (line.Length == 0)
            return;
        var request = JsonNode.Parse(line) as JsonObject ?? throw new JsonException("A request is no JSON object.");
        string cmd = request.Text("cmd");
        if (cmd == startCmd)
            _turns.Take(() => Start(session, request));
        else if (session.Uuid.Length == 0)
            throw new InvalidDataException($"\"{cmd}\" before the session's start.");
        else if (_handlers.Value.TryGetValue(cmd, out var handler))
            _turns.Take(() => handler(session, request));
        else
            _log.LogWarning("A request that nobody handles: \"{Cmd}\"", cmd);
    }

    private void Start(LinkSession session, JsonObject request)
    {
        string uuid = request.Text("uuid");
        bool known = uuid.Length > 0 && services.GetRequiredService<Tokens>().AccountOf(TokenKind.Account, request.Text("auth_token")) == uuid;
        if (known && session.Uuid.Length == 0)
        {
            session.Uuid = uuid;
            _sessions.Add(session);
        }
        session.Send(startCmd, new JsonObject { ["success"] = known });
    }
}

[ServerPart]
internal sealed class ChatLink(IServiceProvider services) : ServiceLink(ServerLink.Chat, "sessions.start", services);

[ServerPart]
internal sealed class VoiceLink(IServiceProvider services) : ServiceLink(ServerLink.Voice, "session.start", services);
