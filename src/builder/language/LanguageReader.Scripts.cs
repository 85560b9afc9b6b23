using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Prepares a scene for the server: gives ids to the objects that the server controls, and exports their scripts.</summary>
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
