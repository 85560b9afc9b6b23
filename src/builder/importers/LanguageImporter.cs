namespace Tamsel.Builder;

/// <summary>Scenes, templates, windows and data assets in the language of the content.</summary>
internal sealed class LanguageImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];

    public override int Version => 2;

    public override void Import(ImportFile file) => new LanguageReader(file).Read();
}
