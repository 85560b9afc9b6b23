using System.Net;
using System.Reflection;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// The one server behind the game: web services, links and content, for this machine only. Its parts are found by
/// <see cref="ServerPartAttribute"/>.
/// </summary>
public sealed class LocalServer : IDisposable
{
    private readonly WebApplication _app;
    private readonly Dictionary<ServerLink, ListenOptions> _links = [];
    private ListenOptions? _web;

    private LocalServer(ServerOptions options, Action<LogLevel, string>? log)
    {
        PrivateFiles.MakeFolder(options.DataFolder);
        // Nothing of the folder that the program was started in, or of its environment, may change the server.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = options.DataFolder });
        builder.Services.AddRoutingCore();
        if (log is not null)
            builder.Logging.AddProvider(new LogForwarder(log)).SetMinimumLevel(LogLevel.Information).AddFilter("Microsoft", LogLevel.Warning);
        builder.Services.AddSingleton(options).AddSingleton(options.Time);
        foreach (var part in Parts)
        {
            builder.Services.AddSingleton(part);
            foreach (var role in new[] { typeof(IWebPart), typeof(ILinkPart) }.Where(role => role.IsAssignableFrom(part)))
                builder.Services.AddSingleton(role, services => services.GetRequiredService(part));
        }
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(Listen);

        _app = builder.Build();
        _app.UseRouting();
        foreach (var part in Parts)
            _app.Services.GetRequiredService(part);
        foreach (var part in _app.Services.GetServices<IWebPart>())
            part.Map(_app);
        _app.UseEndpoints(_ => { });
    }

    private static IEnumerable<Type> Parts => typeof(LocalServer).Assembly.GetTypes().Where(type => type.IsDefined(typeof(ServerPartAttribute)));

    /// <summary>Where its ports are. Each start has others, so that no second server is ever in the way.</summary>
    public ServerAddress Address { get; private set; } = new() { Web = 0 };

    /// <summary>Its parts, for tests that look at both sides.</summary>
    public IServiceProvider Services => _app.Services;

    /// <param name="log">Gets the server's lines, on any thread.</param>
    public static LocalServer Start(ServerOptions options, Action<LogLevel, string>? log = null)
    {
        var server = new LocalServer(options, log);
        // The host's own tasks must not wait for a main thread that waits here.
        Task.Run(() => server._app.StartAsync()).GetAwaiter().GetResult();
        server.Address = new ServerAddress
        {
            Web = PortOf(server._web),
            Game = PortOf(server._links.GetValueOrDefault(ServerLink.Game)),
            Chat = PortOf(server._links.GetValueOrDefault(ServerLink.Chat)),
            Voice = PortOf(server._links.GetValueOrDefault(ServerLink.Voice)),
            Certificate = server.Services.GetRequiredService<LinkCertificate>().Pem,
            ClientKey = server.Services.GetRequiredService<Settings>().ClientKey,
        };
        return server;
    }

    private void Listen(KestrelServerOptions kestrel)
    {
        kestrel.AddServerHeader = false;
        var former = kestrel.ApplicationServices.GetRequiredService<ServerOptions>().GoesOnAs;
        kestrel.Listen(IPAddress.Loopback, former?.Web ?? 0, options => _web = options);
        foreach (var part in kestrel.ApplicationServices.GetServices<ILinkPart>())
        {
            kestrel.Listen(IPAddress.Loopback, PortOf(former, part.Link), options =>
            {
                _links[part.Link] = options;
                part.Listen(options);
            });
        }
    }

    private static int PortOf(ServerAddress? former, ServerLink link) => link switch
    {
        ServerLink.Game => former?.Game ?? 0,
        ServerLink.Chat => former?.Chat ?? 0,
        ServerLink.Voice => former?.Voice ?? 0,
        _ => 0,
    };

    private static int PortOf(ListenOptions? link) => link?.IPEndPoint?.Port ?? 0;

    public void Dispose()
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(2));
        Task.Run(async () =>
        {
            await _app.StopAsync(patience.Token);
            await _app.DisposeAsync();
        }).GetAwaiter().GetResult();
    }
}
