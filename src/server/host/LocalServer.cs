using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// The server behind the game: web services, links and content. Only programs on this machine can reach it. Its parts are the classes
/// marked with <see cref="ServerPartAttribute"/>.
/// </summary>
public sealed class LocalServer : IDisposable
{
    // Limits for the web requests of one connection, and of one client with many connections.
    private const int RequestsPerSecond = 50, RequestsAtOnce = 100, MaxWaitingRequests = 1000;

    /// <summary>
    /// The most data of one connection that waits to be read. With the usual limit of a megabyte, thousands of connections could fill the
    /// memory.
    /// </summary>
    private const int MaxUnreadBytes = 64 << 10;

    /// <summary>How many new connections each port accepts in a second.</summary>
    private const double ConnectionsPerSecond = 500;

    private readonly WebApplication _app;
    private readonly Dictionary<ServerLink, ListenOptions> _links = [];
    private readonly LogForwarder? _log;

    /// <summary>See <see cref="ServerAddress.SocketFolder"/>.</summary>
    private readonly string _socketFolder;
    private ListenOptions? _web;

    private LocalServer(ServerOptions options, Action<LogLevel, string>? log)
    {
        PrivateFiles.MakeFolder(options.DataFolder);
        _socketFolder = FindSocketFolder(options);
        // An empty builder reads no settings from the working folder or the environment.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = options.DataFolder });
        builder.Services.AddRoutingCore();
        builder.Services.AddRateLimiter(limits => limits.GlobalLimiter = PartitionedRateLimiter.CreateChained(
            PartitionedRateLimiter.Create<HttpContext, string>(static request => LimitOf(request, request.Connection.Id)),
            PartitionedRateLimiter.Create<HttpContext, string>(static request => LimitOf(request, request.Token()))));
        if (log is not null)
            builder.Logging.AddProvider(_log = new LogForwarder(log, options.Time)).SetMinimumLevel(LogLevel.Information)
                .AddFilter("Microsoft", LogLevel.Warning)
                // This category only repeats what Start throws. The caller reports that, and may start the server again many times.
                .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.Services.AddSingleton(options).AddSingleton(options.Time);
        foreach (var part in ServerParts.All)
        {
            builder.Services.AddSingleton(part);
            foreach (var role in new[] { typeof(IWebPart), typeof(ILinkPart) }.Where(role => role.IsAssignableFrom(part)))
                builder.Services.AddSingleton(role, services => services.GetRequiredService(part));
        }
        builder.Services.Configure<SocketTransportOptions>(sockets => sockets.MaxReadBufferSize = MaxUnreadBytes);
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(Listen);

        _app = builder.Build();
    }

    /// <summary>The server's ports. Each start uses free ones, so several servers can run at once.</summary>
    public ServerAddress Address { get; private set; } = new() { Web = 0 };

    /// <summary>The server's parts, for tests that look at both sides.</summary>
    public IServiceProvider Services => _app.Services;

    /// <param name="log">Gets the server's log lines, on any thread.</param>
    public static LocalServer Start(ServerOptions options, Action<LogLevel, string>? log = null)
    {
        var server = new LocalServer(options, log);
        try
        {
            server.Begin();
            return server;
        }
        catch
        {
            // The parts that have started hold threads, timers and the database.
            server.Dispose();
            throw;
        }
    }

    private void Begin()
    {
        _app.UseRouting();
        _app.UseRateLimiter();
        _app.UseWebSockets();
        foreach (var part in ServerParts.All)
            _app.Services.GetRequiredService(part);
        foreach (var part in _app.Services.GetServices<IWebPart>())
            part.Map(_app);
        _app.UseEndpoints(_ => { });
        // On a thread of its own: the host's tasks could otherwise wait for the calling thread, which waits here.
        Task.Run(() => _app.StartAsync()).GetAwaiter().GetResult();
        Address = new ServerAddress
        {
            Web = PortOf(_web),
            Game = PortOf(_links.GetValueOrDefault(ServerLink.Game)),
            Chat = PortOf(_links.GetValueOrDefault(ServerLink.Chat)),
            Voice = PortOf(_links.GetValueOrDefault(ServerLink.Voice)),
            Certificate = Services.GetRequiredService<LinkCertificate>().Pem,
            ClientKey = Services.GetRequiredService<Settings>().ClientKey,
            MailFolder = Services.GetRequiredService<Emails>().Folder,
            SocketFolder = _socketFolder,
        };
    }

    private static string FindSocketFolder(ServerOptions options)
    {
        if (options.GoesOnAs is { } former)
        {
            if (former.SocketFolder.Length > 0)
                PrivateFiles.MakeFolder(former.SocketFolder);
            return former.SocketFolder;
        }
        // Not in the data folder: the names of sockets can't be longer than about a hundred characters.
        return options.UsesNetwork && HasNetwork() ? "" : Directory.CreateTempSubdirectory("tamsel-").FullName;
    }

    /// <summary>Tries a connection. Even the network of a machine with itself can be switched off, for example in a container.</summary>
    internal static bool HasNetwork()
    {
        try
        {
            using var listener = new TcpListener(IPAddress.Loopback, 0);
            listener.Start();
            using var client = new TcpClient();
            client.Connect((IPEndPoint)listener.LocalEndpoint);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }

    /// <param name="sender">Empty if unknown. Such requests have no limit.</param>
    private static RateLimitPartition<string> LimitOf(HttpContext request, string sender) =>
        sender.Length == 0 || request.Request.Path.StartsWithSegments("/content") ? RateLimitPartition.GetNoLimiter("")
        : RateLimitPartition.GetTokenBucketLimiter(sender, _ => new TokenBucketRateLimiterOptions
        {
            TokenLimit = RequestsAtOnce, TokensPerPeriod = RequestsPerSecond, ReplenishmentPeriod = TimeSpan.FromSeconds(1),
            QueueLimit = MaxWaitingRequests,
        });

    private void Listen(KestrelServerOptions kestrel)
    {
        kestrel.AddServerHeader = false;
        var (former, time) = (kestrel.ApplicationServices.GetRequiredService<ServerOptions>().GoesOnAs,
            kestrel.ApplicationServices.GetRequiredService<TimeProvider>());
        Listen(kestrel, ServerAddress.FirstSocket, former?.Web ?? 0, options =>
        {
            _web = options;
            Door.Guard(options, time, ConnectionsPerSecond);
        });
        foreach (var part in kestrel.ApplicationServices.GetServices<ILinkPart>())
        {
            Listen(kestrel, ServerAddress.FirstSocket + 1 + (int)part.Link, PortOf(former, part.Link), options =>
            {
                _links[part.Link] = options;
                Door.Guard(options, time, ConnectionsPerSecond);
                part.Listen(options);
            });
        }
    }

    /// <param name="file">The name of the socket, if there is no network.</param>
    private void Listen(KestrelServerOptions kestrel, int file, int port, Action<ListenOptions> configure)
    {
        if (_socketFolder.Length == 0)
        {
            kestrel.Listen(IPAddress.Loopback, port, configure);
            return;
        }
        string path = Path.Combine(_socketFolder, $"{file}");
        // A program that was killed leaves its sockets behind.
        File.Delete(path);
        kestrel.ListenUnixSocket(path, configure);
    }

    private static int PortOf(ServerAddress? former, ServerLink link) => link switch
    {
        ServerLink.Game => former?.Game ?? 0,
        ServerLink.Chat => former?.Chat ?? 0,
        ServerLink.Voice => former?.Voice ?? 0,
        _ => 0,
    };

    private static int PortOf(ListenOptions? link) =>
        link?.SocketPath is { } path ? int.Parse(Path.GetFileName(path), CultureInfo.InvariantCulture) : link?.IPEndPoint?.Port ?? 0;

    public void Dispose()
    {
        _log?.IsEnding = true;
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(2));
        Task.Run(async () =>
        {
            await _app.StopAsync(timeout.Token);
            await _app.DisposeAsync();
        }).GetAwaiter().GetResult();
        if (!Directory.Exists(_socketFolder))
            return;
        foreach (int socket in Enumerable.Range(ServerAddress.FirstSocket, 1 + _links.Count))
            File.Delete(Path.Combine(_socketFolder, $"{socket}"));
        Directory.Delete(_socketFolder);
    }
}
