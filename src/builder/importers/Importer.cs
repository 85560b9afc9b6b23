namespace Tamsel.Builder;

/// <summary>
/// Turns one kind of source file into assets. A class without constructor arguments is all it takes: the builder finds it.
/// Importers run side by side, one object for all files, so they keep no state.
/// </summary>
public abstract class Importer
{
    /// <summary>The files it takes, such as ".png".</summary>
    public abstract IReadOnlyList<string> Extensions { get; }

    /// <summary>For importers of ".xml": the root elements that are theirs. All others are read as scenes, templates and data.</summary>
    public virtual IReadOnlyList<string> Roots => [];

    /// <summary>Raise it when its results change: every file of the kind is then built anew.</summary>
    public virtual int Version => 1;

    /// <summary>Makes the assets with <c>new</c>, sets their fields and adds them to the file, the main one first.</summary>
    public abstract void Import(ImportFile file);
}
