namespace Tamsel.Protocol;

/// <summary>
/// Reads and writes the databases with definitions. The server doesn't know the classes of definitions, so the program that starts it
/// passes this. Can be called on any thread.
/// </summary>
public interface IDefinitionFiles
{
    /// <param name="content">The folder with the built content.</param>
    IReadOnlyList<BuiltChart> Read(string content);

    /// <summary>Writes the databases for clients and the facts for the server, as they are with the changes, into an empty folder.</summary>
    /// <returns>What is wrong with the changed definitions. If there is anything, nothing was written.</returns>
    IReadOnlyList<string> Write(string content, string folder, IReadOnlyList<AuthoredDefinition> changes);
}
