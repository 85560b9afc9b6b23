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

    private sealed record Runner(string Program, ServerAddress Address);

    private readonly Lock _gate = new();
    private readonly ServerOptions _options;
    private readonly Action<LogLevel, string>? _log;
    private readonly Timer? _watch;
    private FileStream? _claim;
    private LocalServer? _own;
    private bool _ended;

    private JoinedServer(ServerOptions options, Action<LogLevel, string>? log, ServerAddress address, LocalServer? own, FileStream? claim)
    {
        (_options, _log, Address, _own, _claim) = (options, log, address, own, claim);
        if (own is null)
            _watch = new Timer(_ => CarryOn(), null, _watchEvery, _watchEvery);
    }

    public ServerAddress Address { get; }

    /// <summary>True while another program runs the server.</summary>
    public bool IsForeign => _own is null;

    /// <summary>How many players are logged in. 0 while another program runs the server.</summary>
    public int PlayerCount =>
        _own?.Services is { } parts ? parts.GetRequiredService<Turns>().Take(() => parts.GetRequiredService<Players>().All.Count) : 0;

    public static JoinedServer Open(ServerOptions options, Action<LogLevel, string>? log = null)
    {
        string folder = options.DataFolder;
        for (int number = 2; ; number++)
        {
            if (TryOpen(options, log) is { } joined)
                return joined;
            options = options with { DataFolder = $"{folder}-{number}" };
        }
    }

    /// <summary>Returns null if another copy of the game uses the folder, because its content and messages may differ.</summary>
    private static JoinedServer? TryOpen(ServerOptions options, Action<LogLevel, string>? log)
    {
        PrivateFiles.MakeFolder(options.DataFolder);
        string file = Path.Combine(options.DataFolder, AddressFile), program = AppContext.BaseDirectory;
        for (int tries = 0; ; tries++)
        {
            if (Claim(options.DataFolder) is { } claim)
            {
                File.Delete(file);
                var server = LocalServer.Start(options, log);
                PrivateFiles.Write(file, JsonSerializer.Serialize(new Runner(program, server.Address)));
                return new JoinedServer(options, log, server.Address, server, claim);
            }
            if (Read(file) is { } runner && Answers(runner.Address))
                return runner.Program == program ? new JoinedServer(options, log, runner.Address, null, null) : null;
            // The other program's server is starting or ending.
            if (tries == 100)
                throw new IOException($"A server holds \"{options.DataFolder}\" but does not answer: end the program that runs it.");
            Thread.Sleep(100);
        }
    }

    /// <summary>Continues the server under the same address if the program that ran it has ended.</summary>
    private void CarryOn()
    {
        if (!_gate.TryEnter())
            return;
        try
        {
            if (_ended || _own is not null || Claim(_options.DataFolder) is not { } claim)
                return;
            try
            {
                _own = LocalServer.Start(_options with { GoesOnAs = Address }, _log);
                _claim = claim;
                _log?.Invoke(LogLevel.Information, "The server's program has ended; this one carries it on.");
            }
            catch (Exception problem) when (problem is IOException or InvalidDataException or System.Net.Sockets.SocketException)
            {
                // The system may need a moment to free the ports. The timer tries again.
                claim.Dispose();
                _log?.Invoke(LogLevel.Information, $"The server cannot be carried on yet: {problem.Message}");
            }
        }
        finally
        {
            _gate.Exit();
        }
    }

    /// <summary>Returns null if another program has claimed the folder. A claim ends with its program, even after a crash.</summary>
    private static FileStream? Claim(string folder)
    {
        try
        {
            return new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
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
            using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(2) };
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
