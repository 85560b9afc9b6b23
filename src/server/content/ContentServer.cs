using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Hands out what the asset builder has made: definition databases with their hashes, bundles, content packs and shared pictures.
/// A request only ever chooses among files that are there; its path leads nowhere.
/// </summary>
[ServerPart]
public sealed class ContentServer(ServerOptions options) : IWebPart
{
    /// <summary>Builds in development lie below the project's name, with everything in clear.</summary>
    private const string DevelopmentProject = "Tamsel";

    private readonly BundleFiles _bundles = new(options.ContentFolder);

    /// <summary>Decides about a request before anything else does: for tests of a server in trouble.</summary>
    public Func<string, HttpContext, IResult?>? Trouble { get; set; }

    /// <summary>The names of the files that were asked for and found.</summary>
    public event Action<string>? Served;

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("content/{**path}",
        (string path, HttpContext context) => Trouble?.Invoke(path, context) ?? Answer(path.Split('/', StringSplitOptions.RemoveEmptyEntries), context));

    private IResult Answer(string[] path, HttpContext context)
    {
        string? file = path switch
        {
            [.., "charts", var name] => Find(path[0] == DevelopmentProject ? "charts/plain" : "charts/scrambled", name),
            [.., "assetBundles" or "Bundles", var platform, var name] => _bundles.Find(platform, name),
            ["shared", _, var name] => Find("shared", name),
            _ => null,
        };
        if (file is null)
            return Results.NotFound();
        Served?.Invoke(path[^1]);
        string type = Path.GetExtension(file) switch
        {
            ".txt" => "text/plain",
            ".png" => "image/png",
            _ => "application/octet-stream",
        };
        // Opened here: the builder may replace it meanwhile, and the client must get one version of it.
        var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        context.Response.ContentLength = stream.Length;
        return Results.Stream(stream, type);
    }

    private string? Find(string folder, string name)
    {
        folder = Path.Combine(options.ContentFolder, folder);
        return Directory.Exists(folder) ? Directory.EnumerateFiles(folder).FirstOrDefault(file => Path.GetFileName(file) == name) : null;
    }
}
