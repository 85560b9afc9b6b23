using System.Diagnostics;
using System.Text.Json;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// The server that a program plays on: the one that runs already for the same folder, else its own. So two players can meet on
/// one machine. When the program that runs the server ends, one of the other programs continues it.
/// </summary>
public sealed class JoinedServer : IDisposable
{
    private const string AddressFile = "address.json";
    private static readonly TimeSpan _watchEvery = TimeSpan.FromSeconds(0.1);

    /// <summary>After this time without its old ports, the server takes free ones.</summary>
    private static readonly TimeSpan _portsTimeout = TimeSpan.FromSeconds(3);

    /// <summary>How long a start waits for the server of another program.</summary>
    private static readonly TimeSpan _longestWait = TimeSpan.FromSeconds(10);

    /// <param name="Program">The folder and the build of the program. Only the same one has the same messages.</param>
    /// <param name="Content">The date of the content that the server has read. It doesn't know what was added later.</param>
    private sealed record Runner(string Program, DateTime Content, ServerAddress Address);

    private static readonly string _program =
        $"{AppContext.BaseDirectory} {typeof(JoinedServer).Module.ModuleVersionId} {typeof(ServerAddress).Module.ModuleVersionId}";

    private readonly Lock _gate = new();
    private readonly ServerOptions _options;
    private readonly Action<LogLevel, string>? _log;
    private readonly Timer? _watch;
    private FileStream? _claim;
    private LocalServer? _own;
    private bool _ended;

    /// <summary>When the first attempt to carry the server on has failed; null if none has.</summary>
    private long? _firstFailure;

    /// <summary>When the latest known file with the address was written. The server writes a new one if its ports change.</summary>
    private DateTime _addressWritten;

    private JoinedServer(ServerOptions options, Action<LogLevel, string>? log, ServerAddress address, LocalServer? own, FileStream? claim)
    {
        (_options, _log, Address, _own, _claim) = (options, log, address, own, claim);
        if (own is null)
            _watch = new Timer(_ => CarryOn(), null, _watchEvery, _watchEvery);
    }

    public ServerAddress Address { get; private set; }

    /// <summary>The server has got new ports, because another program uses one of the old ones. Called on any thread.</summary>
    public event Action<ServerAddress>? Moved;

    /// <summary>True while another program runs the server.</summary>
    public bool IsForeign => _own is null;

    /// <summary>How many players are logged in. 0 while another program runs the server.</summary>
    public int PlayerCount =>
        _own?.Services is { } parts ? parts.GetRequiredService<Turns>().Take(() => parts.GetRequiredService<Players>().All.Count) : 0;

    /// <summary>Takes a scripted player to a later objective of a quest. Fails while another program runs the server.</summary>
    public bool SkipTo(string player, string quest, int objective) => _own?.Services is { } parts && parts.GetRequiredService<Turns>().Take(() =>
    {
        if (parts.GetRequiredService<Players>().Find(player) is not { } found)
            return false;
        parts.GetRequiredService<PlayerQuests>().Give(found, quest, RecievedQuestCommandMessage.PrimaryKey, objective);
        return true;
    });

    /// <summary>
    /// Lets a scripted player come so near to a new level and to a tier of the season that some berries are enough. Fails while another program
    /// runs the server.
    /// </summary>
    public bool BringNearReward(string player) => _own?.Services is { } parts && parts.GetRequiredService<Turns>().Take(() =>
    {
        if (parts.GetRequiredService<Players>().Find(player) is not { } found)
            return false;
        parts.GetRequiredService<Experience>().BringNearLevel(found);
        parts.GetRequiredService<Season>().BringNearTier(found);
        return true;
    });

    /// <summary>True once a start has found another program that runs the server, or is about to.</summary>
    public static bool AwaitsOther { get; private set; }

    /// <exception cref="OtherCopyException">Another copy or version of the game uses the folder.</exception>
    public static JoinedServer Open(ServerOptions options, Action<LogLevel, string>? log = null)
    {
        PrivateFiles.MakeFolder(options.DataFolder);
        string file = Path.Combine(options.DataFolder, AddressFile);
        for (long start = Stopwatch.GetTimestamp(); ;)
        {
            if (Claim(options.DataFolder) is { } claim)
            {
                try
                {
                    File.Delete(file);
                    var server = LocalServer.Start(options, log);
                    Publish(file, options, server.Address);
                    return new JoinedServer(options, log, server.Address, server, claim);
                }
                catch
                {
                    // The player may choose to begin anew in this folder.
                    claim.Dispose();
                    throw;
                }
            }
            AwaitsOther = true;
            if (Read(file) is { } runner && Answers(runner.Address))
            {
                return runner.Program == _program && runner.Content == DateOfContent(options)
                    ? new JoinedServer(options, log, runner.Address, null, null) : throw new OtherCopyException(options.DataFolder);
            }
            // The other program's server is starting or ending. Or the program stands still.
            if (Stopwatch.GetElapsedTime(start) > _longestWait)
                throw new OtherCopyException(options.DataFolder);
            Thread.Sleep(100);
        }
    }

    private static void Publish(string file, ServerOptions options, ServerAddress address) =>
        PrivateFiles.Write(file, JsonSerializer.Serialize(new Runner(_program, DateOfContent(options), address)));

    private static DateTime DateOfContent(ServerOptions options) => File.GetLastWriteTimeUtc(WorldFacts.FileIn(options.ContentFolder));

    /// <summary>Continues the server under the same address if the program that ran it has ended.</summary>
    private void CarryOn()
    {
        if (!_gate.TryEnter())
            return;
        try
        {
            if (_ended || _own is not null)
                return;
            if (Claim(_options.DataFolder) is { } claim)
                Start(claim);
            else
                Follow();
        }
        catch (Exception problem)
        {
            // Nobody else handles the errors of a timer: they would end the game.
            _log?.Invoke(LogLevel.Warning, $"The server cannot be watched: {problem.Message}");
        }
        finally
        {
            _gate.Exit();
        }
    }

    private void Start(FileStream claim)
    {
        bool takesFreePorts = _firstFailure is { } first && Stopwatch.GetElapsedTime(first) > _portsTimeout;
        LocalServer? server = null;
        try
        {
            server = LocalServer.Start(_options with { GoesOnAs = takesFreePorts ? null : Address }, _log);
            // The ports may be new, and the content may have changed since the last start.
            Publish(Path.Combine(_options.DataFolder, AddressFile), _options, server.Address);
        }
        catch (Exception problem)
        {
            // The system may need a moment to free the ports. The timer tries again.
            server?.Dispose();
            claim.Dispose();
            if (_firstFailure is null)
                _log?.Invoke(LogLevel.Information, $"The server cannot be carried on yet: {problem.Message}");
            _firstFailure ??= Stopwatch.GetTimestamp();
            return;
        }
        (_own, _claim) = (server, claim);
        _log?.Invoke(LogLevel.Information, "The server's program has ended; this one carries it on.");
        Move(server.Address);
    }

    /// <summary>Finds out whether the program that carries the server on had to change its ports.</summary>
    private void Follow()
    {
        string file = Path.Combine(_options.DataFolder, AddressFile);
        var written = File.GetLastWriteTimeUtc(file);
        if (written == _addressWritten || Read(file) is not { } runner)
            return;
        _addressWritten = written;
        if (runner.Program == _program)
            Move(runner.Address);
    }

    private void Move(ServerAddress address)
    {
        if (address == Address)
            return;
        Address = address;
        Moved?.Invoke(address);
    }

    /// <summary>Returns null if another program has claimed the folder. A claim ends with its program, even after a crash.</summary>
    private static FileStream? Claim(string folder)
    {
        try
        {
            return new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        // These codes of Windows, Linux and macOS mean that another program holds the file. Other failures have other reasons.
        catch (IOException problem) when ((problem.HResult & 0xFFFF) is 32 or 11 or 35)
        {
            return null;
        }
    }

    private static Runner? Read(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<Runner>(File.ReadAllText(file));
        }
        catch (Exception problem) when (problem is IOException or JsonException)
        {
            return null;
        }
    }

    private static bool Answers(ServerAddress address)
    {
        try
        {
            using var client = new HttpClient(new SocketsHttpHandler
            {
                Proxy = ServerAddress.Proxy, ConnectCallback = (request, cancel) => ServerAddress.Connect(address, request, cancel),
            })
            { Timeout = TimeSpan.FromSeconds(2) };
            using var response = client.Send(new HttpRequestMessage(HttpMethod.Get, address.WebURL + ConnectionPage.Path));
            return response.IsSuccessStatusCode;
        }
        catch (Exception problem) when (problem is HttpRequestException or TaskCanceledException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _ended = true;
            _watch?.Dispose();
            _own?.Dispose();
            _claim?.Dispose();
        }
    }
}
