namespace Tamsel.Server;

/// <summary>The files with the definitions that developers have delivered. Clients get these instead of the built ones.</summary>
[ServerPart]
public sealed class DeliveredFiles
{
    private const string None = "none";

    private volatile string _folder = None;

    /// <summary>A folder that may not exist: then nothing was delivered.</summary>
    public string Folder
    {
        get => _folder;
        set => _folder = value;
    }
}
