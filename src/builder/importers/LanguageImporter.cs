namespace Tamsel.Builder;

/// <summary>Imports scenes, templates, windows and data assets that are written in XML.</summary>
internal sealed class LanguageImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];

    public override int Version => 4;

    public override void Import(ImportFile file) => new LanguageReader(file).Read();
}
