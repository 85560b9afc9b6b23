using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>A source file while it is imported.</summary>
public sealed class ImportFile
{
    internal ImportFile(string path, string fullPath) => (Path, FullPath) = (path, fullPath);

    /// <summary>Its path below "assets", without extension: what content calls it.</summary>
    public string Path { get; }

    public string FullPath { get; }

    public byte[] Read() => File.ReadAllBytes(FullPath);
    public string ReadText() => File.ReadAllText(FullPath);

    /// <summary>A file that this one names, relative to it; a change of it builds this file anew.</summary>
    public byte[] ReadBeside(string name) => throw new NotImplementedException();

    /// <summary>Fills a record from the settings beside the file, "tree.glb.xml" for "tree.glb"; without them it stays as it is.</summary>
    public T Settings<T>(T defaults) where T : class => throw new NotImplementedException();

    /// <summary>Adds an asset or the root of a template. The first one is the main asset; others are called "path#name".</summary>
    public void Add(EngineObject asset, string name = "") => throw new NotImplementedException();

    /// <summary>Another asset of the content, for fields that refer to it.</summary>
    public T Refer<T>(string path) where T : EngineObject => throw new NotImplementedException();

    /// <summary>Stops this file with a message that says what to do.</summary>
    public Exception Fail(string message, int line = 0) => throw new NotImplementedException();
}
