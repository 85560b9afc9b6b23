namespace Tamsel.Builder;

/// <summary>Kinds of definitions. They become nothing themselves: files with definitions read them.</summary>
internal sealed class KindImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["Kinds"];

    public override void Import(ImportFile file) => _ = file.Xml;
}
