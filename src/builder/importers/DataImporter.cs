using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Imports data files that the game reads itself. They are not changed.</summary>
internal sealed class DataImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".txt", ".json", ".csv", ".bytes"];

    public override void Import(ImportFile file) =>
        file.Add(new DataFile(new Media(file.Read(), Path.GetExtension(file.FullPath).ToLowerInvariant())));
}
