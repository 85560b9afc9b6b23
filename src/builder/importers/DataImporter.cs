using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Files that reach the game as they are.</summary>
internal sealed class DataImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".txt", ".json", ".csv", ".bytes"];

    public override void Import(ImportFile file) => file.Add(new DataFile(new Media(file.Read(), Path.GetExtension(file.FullPath).ToLowerInvariant())));
}
