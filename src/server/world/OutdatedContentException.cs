namespace Tamsel.Server;

/// <summary>The server can't start: the content was built for another version of the program.</summary>
public sealed class OutdatedContentException : Exception
{
    internal OutdatedContentException(string file, Exception cause)
        : base($"The content in \"{Path.GetDirectoryName(file)}\" was built for another version of Tamsel. Build it again with ./play.", cause) { }
}
