/*
 * Validates the children of a Kinds root and adds no asset, so reported mistakes are its whole
 * output. KindOf returns the kind registered under a name: if that kind came from another element,
 * this one is a duplicate, otherwise the kind checks itself.
 */
namespace Tamsel.Builder;

/// <summary>Checks files that declare kinds of definitions. They have no result of their own: files with definitions read them.</summary>
internal sealed class KindImporter : Importer
{
    public override IReadOnlyList<string> Extensions => [".xml"];
    public override IReadOnlyList<string> Roots => ["Kinds"];
    public override int Version => 2;

    public override void Import(ImportFile file)
    {
        foreach (var element in file.Xml.Root.Elements())
        {
            // A missing name becomes empty and is reported before KindOf is asked.
            string name = element.Attribute("name")?.Value ?? "";
            if (element.Name.LocalName != "Kind" || name.Length == 0)
                file.Report("A file of kinds holds <Kind name=\"…\"> only.", XmlFile.LineOf(element));
            else if (file.KindOf(name) is { } kind && kind.Element != element)
                file.Report($"There is a kind \"{name}\" already, in {kind.Source}:{XmlFile.LineOf(kind.Element)}.", XmlFile.LineOf(element));
            else
                file.KindOf(name)!.Check(file.Definitions, (at, message) => file.Report(message, XmlFile.LineOf(at)));
        }
    }
}
