namespace Tamsel.Protocol;

/// <summary>
/// Reads and writes the databases with definitions. The server doesn't know the classes of definitions, so the program that starts it
/// passes this. Can be called on any thread.
/// </summary>
public interface IDefinitionFiles
{
    /// <summary>Changes with the program, which may check and write definitions in another way then.</summary>
    string Version { get; }

    /// <param name="content">The folder with the built content.</param>
    IReadOnlyList<BuiltChart> Read(string content);

    /// <returns>What is wrong with the definitions as they are with the changes. Empty if nothing is.</returns>
    IReadOnlyList<DefinitionProblem> Check(string content, IReadOnlyList<AuthoredDefinition> changes);

    /// <summary>Writes the databases for clients and the facts for the server, as they are with the changes, into an empty folder.</summary>
    /// <returns>The same as <see cref="Check"/>. Changes that the game can't use were left out, and all others were written.</returns>
    IReadOnlyList<DefinitionProblem> Write(string content, string folder, IReadOnlyList<AuthoredDefinition> changes);
}
