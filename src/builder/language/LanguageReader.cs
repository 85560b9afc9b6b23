using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Reads one XML file of the content, in three steps. First it makes all scene objects and components, so that every id is
/// known. Then it sets their fields. Last it sets references to records that were made during the second step.
/// </summary>
internal sealed partial class LanguageReader(ImportFile file)
{
    private readonly List<Action> _fills = [];
    private readonly List<Action> _lateReferences = [];
    private readonly List<(object Made, XElement Element, Scope Scope)> _made = [];
    private readonly HashSet<Component> _claimed = [];

    /// <summary>Components that the engine added because another component requires them, with the element of that one.</summary>
    private readonly Dictionary<Component, (XElement Element, Scope Scope)> _requiredByOthers = [];

    internal void Read()
    {
        var xml = file.Xml;
        var scope = new Scope(xml);
        switch (xml.Root.Name.LocalName)
        {
            case "Template":
                var template = Expand(scope, null);
                if (template is null)
                    return;
                file.Add(template.Root);
                Run();
                CheckReferences(template);
                break;
            case "Scene":
                file.Scene = Path.GetFileName(file.Path);
                CheckAttributes(xml.Root, scope, ["bundle"]);
                GroundText.Fill(xml.Root, file);
                foreach (var element in Elements(xml.Root, scope))
                {
                    if (ReadObject(element, null, scope) is var root && root.Exists())
                        file.Add(root);
                }
                Run();
                CheckReferences(null);
                ExportObjects();
                break;
            case "Bundle":
                CheckAttributes(xml.Root, scope, ["bundle", "assets"]);
                foreach (string path in (xml.Root.Attribute("assets")?.Value ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
                    file.List(path, XmlFile.LineOf(xml.Root));
                break;
            default:
                if (MakeAsset(xml.Root, typeof(Asset), scope) is var asset && asset.Exists())
                    file.Add(asset);
                Run();
                CheckReferences(null);
                break;
        }
        if (xml.Root.Attribute("bundle") is { } bundle)
            file.Bundle = bundle.Value;
    }

    /// <summary>Reads the settings of a file such as a picture. They are the attributes of the root element.</summary>
    internal void ReadSettings(object into, XmlFile settings)
    {
        Fill(into, settings.Root, new Scope(settings));
        Run();
    }

    /// <summary>Reads settings from the root of a foreign file, such as an SVG: the attributes that begin with the prefix.</summary>
    internal void ReadSettings(object into, XmlFile holder, string prefix)
    {
        var scope = new Scope(holder);
        foreach (var attribute in holder.Root.Attributes().Where(attribute => attribute.Name.LocalName.StartsWith(prefix, StringComparison.Ordinal)))
        {
            string name = attribute.Name.LocalName[prefix.Length..];
            if (FieldTable.Of(into.GetType()).FindLoosely(name) is { } field)
                Assign(into, field, attribute.Value, attribute, scope);
            else
                Error(attribute, scope, NoFieldMessage(into.GetType(), name));
        }
    }

    private void Run()
    {
        // The fields of inner records are filled together with their owner. Only references to later records wait.
        foreach (var fill in _fills)
            fill();
        foreach (var late in _lateReferences)
            late();
        // Some assets convert their authored values after reading. They must do so before they are stored.
        foreach (var asset in _made.Select(made => made.Made).OfType<Asset>())
            FieldTable.Of(asset.GetType()).AfterRead(asset);
    }

    /// <summary>Reports references that are not set although their types have no question mark.</summary>
    private void CheckReferences(Expansion? template)
    {
        foreach (var (made, element, scope)
            in _made.Concat(_requiredByOthers.Select(pair => ((object)pair.Key, pair.Value.Element, pair.Value.Scope))))
        {
            foreach (var field in FieldTable.Of(made.GetType()).Fields)
            {
                if (field.Kind is not IReferenceKind || !Required.Is(field.Info) || field.Get(made) is not null)
                    continue;
                if (template is not null && FindParameter(template, made, field) is not null)
                    continue;
                // If a parameter of a template sets this field, the mistake is in the file that uses the template without it.
                var (at, place) = (element, scope);
                string name = $"{made.GetType().Name}.{field.Name}";
                for (var inner = scope; inner.User is not null; inner = inner.User)
                {
                    var use = inner.User.Uses.Values.First(use => use.Scope == inner);
                    if (FindParameter(use, made, field) is not { } parameter)
                        break;
                    (at, place, name) = (inner.UsedAt!, inner.User, $"\"{parameter}\" of {use.Path}");
                }
                Error(at, place, $"{name} is not set, and it must be: it refers to a {field.Type.Name}.");
            }
        }
    }

    private static string? FindParameter(Expansion template, object owner, Field field)
    {
        foreach (var (name, parameter) in template.Parameters)
        {
            foreach (var target in parameter.Targets)
            {
                if (ReferenceEquals(target.Owner, owner) && target.Field == field
                    || target.Inner is not null && FindParameter(target.Inner, owner, field) == target.InnerName)
                    return name;
            }
        }
        return null;
    }

    private void Error(XObject at, Scope scope, string message) => file.Report(new Problem(scope.File.Source, XmlFile.LineOf(at), message));

    private void CheckAttributes(XElement element, Scope scope, string[] known)
    {
        foreach (var attribute in element.Attributes())
        {
            if (!known.Contains(attribute.Name.LocalName))
                Error(attribute, scope,
                    $"<{element.Name.LocalName}> has no \"{attribute.Name.LocalName}\".{Hints.For(attribute.Name.LocalName, known, "It has:")}");
        }
    }

    /// <summary>The elements inside another one. Text between them is reported as a mistake.</summary>
    private IEnumerable<XElement> Elements(XElement element, Scope scope)
    {
        foreach (var node in element.Nodes())
        {
            if (node is XElement child)
                yield return child;
            else if (node is XText text && text.Value.Trim() is { Length: > 0 } loose)
                Error(text, scope, $"The text \"{Short(loose)}\" stands between elements, where it means nothing.");
        }
    }

    private static string Short(string text) => text.Length > 40 ? text[..40] + "…" : text;
}
