/*
 * Turns an XML chart file into one JSON data file, which ChartSet later reads back as a ChartFile.
 */
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Imports files with definitions.</summary>
internal sealed class ChartImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    /// <summary>
    /// Since this isn't empty, ContentIndex registers the importer by root element and ignores its
    /// extensions.
    /// </summary>
    public override IReadOnlyList<string> Roots => ["Chart"];
    public override int Version => 5;

    public override void Import(ImportFile file)
    {
        if (new LanguageReader(file).ReadChart() is { } chart)
            file.Add(new DataFile(new Media(System.Text.Encoding.UTF8.GetBytes(FieldJson.Write(chart)), ".json")));
    }
}
