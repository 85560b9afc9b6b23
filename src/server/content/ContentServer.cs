using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Sends clients what the asset builder has made: definition databases with their hashes, bundles, content packs and shared pictures.
/// A request is only compared with the names of files. It never becomes part of a path, so it cannot reach other folders.
/// </summary>
[ServerPart]
public sealed class ContentServer(ServerOptions options, DeliveredFiles delivered) : IWebPart
{
    /// <summary>Clients in development ask below the project's name, and get definitions as readable text.</summary>
    private const string DevelopmentProject = "Tamsel";

    private readonly BundleFiles _bundles = new(options.ContentFolder);

    /// <summary>Lets tests answer a request themselves, such as with a failure. Null leaves the request to the server.</summary>
    public Func<string, HttpContext, IResult?>? Interception { get; set; }

    /// <summary>A file was sent. Tests listen to its name.</summary>
    public event Action<string>? Served;

    public void Map(IEndpointRouteBuilder routes) => routes.MapGet("content/{**path}",
        (string path, HttpContext context) => Interception?.Invoke(path, context)
            ?? Answer(path.Split('/', StringSplitOptions.RemoveEmptyEntries), context));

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
        // An open file stays the same while the builder replaces it, so the client never gets parts of two versions.
        var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        context.Response.ContentLength = stream.Length;
        return Results.Stream(stream, type);
    }

    private string? Find(string folder, string name)
    {
        return FindIn(Path.Combine(delivered.Folder, folder)) ?? FindIn(Path.Combine(options.ContentFolder, folder));

        string? FindIn(string folder) =>
            Directory.Exists(folder) ? Directory.EnumerateFiles(folder).FirstOrDefault(file => Path.GetFileName(file) == name) : null;
    }
}
