namespace Tamsel.Builder;

/// <summary>
/// Turns one kind of source file into assets. The builder finds every subclass that has a constructor without arguments. One
/// object imports many files at the same time, so importers must not keep state.
/// </summary>
public abstract class Importer
{
    /// <summary>The extensions of its files, such as ".png".</summary>
    public abstract IReadOnlyList<string> Extensions { get; }

    /// <summary>For importers of ".xml": the names of their root elements. The language importer reads all other XML files.</summary>
    public virtual IReadOnlyList<string> Roots => [];

    /// <summary>Raise this number when the results change. Then all files of this importer are built again.</summary>
    public virtual int Version => 1;

    /// <summary>Makes the assets with <c>new</c>, sets their fields and adds them to the file. The main asset comes first.</summary>
    public abstract void Import(ImportFile file);
}
