using System.Text.Json;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// The server that a program plays on: the one that runs already for the same folder, else its own. So two players can meet on
/// one machine. When the program that owns it ends, another one that plays on it carries it on.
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

    /// <summary>Another program runs it.</summary>
    public bool IsForeign => _own is null;

    /// <summary>Those who play on it now; 0 while another program runs it.</summary>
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

    /// <summary>None if another copy of the game uses the folder: its server has other content and may speak otherwise.</summary>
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
            // It is just starting, or ending.
            if (tries == 100)
                throw new IOException($"A server holds \"{options.DataFolder}\" but does not answer: end the program that runs it.");
            Thread.Sleep(100);
        }
    }

    /// <summary>The program that ran the server has ended: the players who are left go on under the same address.</summary>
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
            catch (Exception problem) when (problem is IOException or System.Net.Sockets.SocketException)
            {
                // Its ports are not free yet.
                claim.Dispose();
                _log?.Invoke(LogLevel.Information, $"The server cannot be carried on yet: {problem.Message}");
            }
        }
        finally
        {
            _gate.Exit();
        }
    }

    /// <summary>The system takes the claim back when its owner ends in any way.</summary>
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
