using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Gives ids to the objects of a scene that the server knows, and writes what it runs for them.</summary>
internal sealed partial class LanguageReader
{
    private void ExportObjects()
    {
        var roots = file.Exports.Select(static export => export.Object).OfType<SceneObject>().ToList();
        var exporter = new NetworkedObjectExporter(file.Scene, roots, Report);
        exporter.GiveIds();
        file.Script = exporter.GetData(out string objects) ?? "";
        file.ScriptOwner = objects;

        void Report(object culprit, string message)
        {
            var (_, element, scope) = _made.Find(made => ReferenceEquals(made.Made, culprit));
            Error(element ?? file.Xml.Root, scope ?? new Scope(file.Xml), message);
        }
    }
}
