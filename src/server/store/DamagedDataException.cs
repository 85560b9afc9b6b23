namespace Tamsel.Server;

/// <summary>The server can't start: its data is damaged, and there is no good copy of it.</summary>
public sealed class DamagedDataException : Exception
{
    private readonly SpareCopy _files;

    internal DamagedDataException(string file, SpareCopy files, Exception cause)
        : base($"The server's data in \"{file}\" is damaged, and there is no good copy of it. Move its folder away to begin anew.", cause) =>
        (_files, Folder) = (files, Path.GetDirectoryName(file)!);

    public string Folder { get; }

    /// <summary>Keeps the damaged files in a folder of their own. The next start of the server begins anew.</summary>
    public void SetAside() => _files.SetAside();
}
