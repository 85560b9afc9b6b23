/*
 * Builds a tree of sleeping scene objects from XML elements. ReadObject links an object to its
 * parent, sets its attributes and hands its children to ReadPart, which leads back to ReadObject
 * or on to ReadPlace or ReadComponent. For a template, ReadUse lets Expand build the objects in a
 * new scope and then applies the attributes and children of the <Use> on top. Component fields and
 * parameter values wait in _fills, so that they are set after the objects around them exist.
 * _claimed and _requiredByOthers track which components have an element of their own.
 */
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reads scene objects, their components, and the templates that they use.</summary>
internal sealed partial class LanguageReader
{
    // The order in which attributes are set. Positions and sizes are relative to anchor and pivot, so these come first.
    private static readonly string[] _attributeOrder =
        ["name", "layer", "tag", "active", "static", "hidden", "rotation", "scale", "anchor", "pivot", "size", "margin", "position"];

    private SceneObject? ReadObject(XElement element, SceneObject? parent, Scope scope)
    {
        string kind = element.Name.LocalName;
        if (kind == "Use")
            return ReadUse(element, parent, scope);
        if (kind is not ("Object" or "Rect"))
        {
            Error(element, scope, $"<{kind}> cannot stand here: an Object, a Rect or the Use of a template is expected.");
            return null;
        }
        // The name falls back to the id and then to the element: <Object id="door"/> is called
        // "door", and a bare <Rect/> is called "Rect".
        var made = SceneObject.Asleep(element.Attribute("name")?.Value ?? element.Attribute("id")?.Value ?? kind, kind == "Rect");
        // Linked before the attributes are set, because Link copies the parent's layer and a
        // "layer" attribute must be able to replace it.
        Link(made, parent);
        // This pass just reports unknown attributes. SetAttributes goes through its own fixed list
        // and would pass over them without a word.
        foreach (var attribute in element.Attributes())
        {
            if (!ObjectAttributes.IsKnown(made, attribute.Name.LocalName))
                Error(attribute, scope,
                    $"{Article(kind)} has no \"{attribute.Name.LocalName}\"."
                        + Hints.For(attribute.Name.LocalName, ObjectAttributes.NamesFor(made), "It has:"));
        }
        // Must come before the children, which take over the layer of this object when they are
        // linked.
        SetAttributes(made, element, scope);
        foreach (var child in Elements(element, scope))
            ReadPart(child, made, made, scope, merges: false);
        return made;
    }

    private static string Article(string kind) => kind == "Object" ? "An Object" : $"A {kind}";

    private static void Link(SceneObject made, SceneObject? parent)
    {
        if (!parent.Exists())
            return;
        // Appending at the end keeps the children in the order of the file.
        made.LinkTo(parent, parent.ChildCount);
        made.Layer = parent.Layer;
    }

    private void SetAttributes(SceneObject made, XElement element, Scope scope)
    {
        // Follows _attributeOrder and not the order in the file, so position="…" before anchor="…"
        // gives the same result as after it.
        foreach (string name in _attributeOrder)
        {
            if (element.Attribute(name) is not { } attribute || !ObjectAttributes.IsKnown(made, name))
                continue;
            // Set returns null on success. A new layer is also passed down, which matters for a
            // <Use>: the objects of its template exist already and had taken over the former
            // layer.
            if (ObjectAttributes.Set(made, name, attribute.Value, file.Tags) is { } problem)
                Error(attribute, scope, problem);
            else if (name == "layer")
                made.SetLayerBelow(made.Layer);
        }
        if (element.Attribute("id") is { } id)
            AddId(id, made, scope);
        // Comes after the loop, because "name" may just have changed. An object without a name is
        // registered under its fallback. The root of a template is registered again here in the
        // scope that uses it.
        scope.AddName(made.Name, made);
    }

    private void AddId(XAttribute id, object named, Scope scope)
    {
        // Letters and digits of any script are allowed. Spaces and commas are not, since they
        // separate the ids in a list: "door-2" is fine, "door 2" is refused.
        if (id.Value.Length == 0 || id.Value.Any(letter => !char.IsLetterOrDigit(letter) && letter is not ('_' or '-')))
            Error(id, scope, $"The id \"{id.Value}\" may only have letters, digits, _ and -.");
        else if (!scope.AddId(id.Value, named))
            Error(id, scope, $"The id \"{id.Value}\" is given twice in this file.");
    }

    /// <summary>Reads an element inside an object: a child or a component.</summary>
    /// <param name="slot">The object that gets the children. Templates can name an inner object for that.</param>
    /// <param name="merges">Changes a component that the object already has, instead of adding a second one.</param>
    private void ReadPart(XElement element, SceneObject owner, SceneObject slot, Scope scope, bool merges)
    {
        // Children go into slot but components go to owner, so a component written in a <Use>
        // lands on the template's root even if its children go deeper.
        string name = element.Name.LocalName;
        if (name is "Object" or "Rect" or "Use")
            ReadObject(element, slot, scope);
        else if (name == "UseAll")
            ReadPlace(element, slot, scope);
        else if (FindClass(element, typeof(Component), scope, " An Object holds components and further Objects, Rects and Uses.") is { } type)
            ReadComponent(element, type, owner, scope, merges);
    }

    private void ReadComponent(XElement element, Type type, SceneObject owner, Scope scope, bool merges)
    {
        if (type.IsAssignableTo(typeof(Transform)))
        {
            Error(element, scope,
                $"Every object has its {type.Name} already: write its values on the <{(owner.Transform is Rect ? "Rect" : "Object")}>.");
            return;
        }
        // The engine may have added this component already, because another one requires it. Then the element describes that one.
        var component = owner.Components.FirstOrDefault(known => known.GetType() == type && (merges || !_claimed.Contains(known)));
        // The search wants the exact type. Without merges it skips claimed components: of two
        // equal elements, the first describes the component that the engine added, and the second
        // adds another.
        if (!component.Exists())
        {
            if (Make(type, element, scope) is not Component made)
                return;
            owner.AddAsleep(component = made);
            // Adding a component can bring in others that it requires. Those without an element so
            // far are noted with this element as the cause, and TryAdd keeps the earliest cause.
            foreach (var other in owner.Components)
            {
                if (other != component && other is not Transform && !_claimed.Contains(other))
                    _requiredByOthers.TryAdd(other, (element, scope));
            }
        }
        _claimed.Add(component);
        // The component now has its own element, so it no longer counts as present just because of
        // another one.
        _requiredByOthers.Remove(component);
        _made.Add((component, element, scope));
        var table = FieldTable.Of(type);
        if (element.Attribute("id") is { } id && table.FindLoosely("id") is null)
            AddId(id, component, scope);
        // Read at once and not with the fields, unless the class has its own field called
        // "enabled".
        if (element.Attribute("enabled") is { } enabled && table.FindLoosely("enabled") is null)
        {
            if (ObjectAttributes.Read(enabled.Value, out bool on) is { } problem)
                Error(enabled, scope, problem);
            component.SetEnabledQuietly(on);
        }
        // Fills keep the order in which they were added. The components of a template are queued
        // while it is expanded, so values from the <Use> come later and win.
        _fills.Add(() => Fill(component, element, scope));
    }

    private SceneObject? ReadUse(XElement element, SceneObject? parent, Scope scope)
    {
        if (element.Attribute("template") is not { } path)
        {
            Error(element, scope, "A <Use> needs template=\"…\", the path of the template.");
            return null;
        }
        if (file.TemplateAt(path.Value, scope.File.Source) is not { } xml)
        {
            Error(path, scope, $"There is no template \"{path.Value}\".{Hints.For(path.Value, file.TemplatePaths)}");
            return null;
        }
        // Must be tested before Expand, or a template that uses itself, directly or through
        // another, would be expanded without end.
        if (scope.UsesItself(xml.Source))
        {
            Error(path, scope, $"The template \"{path.Value}\" would be inside itself without end.");
            return null;
        }
        if (Expand(new Scope(xml, scope, element), parent) is not { } use)
            return null;
        scope.Uses[use.Root] = use;
        // The root has the attributes from the template already; those of the <Use> are set over
        // them.
        SetAttributes(use.Root, element, scope);

        foreach (var attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            // Skips what SetAttributes has handled. If a parameter has the same name as an object
            // attribute, it still gets the value below.
            if (name == "template" || ObjectAttributes.IsKnown(use.Root, name) && !use.Parameters.ContainsKey(name))
                continue;
            if (use.Parameters.TryGetValue(name, out var parameter))
            {
                // Marked at once, while the value itself is assigned later from _fills.
                parameter.IsSet = true;
                _fills.Add(() => Assign(parameter, attribute.Value, attribute, scope));
            }
            else
                Error(attribute, scope,
                    $"The template {path.Value} has no parameter \"{name}\"."
                        + Hints.For(name, use.Parameters.Keys.Concat(ObjectAttributes.NamesFor(use.Root)), "It has:"));
        }
        foreach (var child in Elements(element, scope))
        {
            // Parameters go before classes: a child with the name of a parameter sets it, and any
            // other child is a part of the object.
            if (use.Parameters.TryGetValue(child.Name.LocalName, out var parameter))
            {
                parameter.IsSet = true;
                _fills.Add(() => Assign(parameter, child, scope));
            }
            else
                ReadPart(child, use.Root, use.Slot, scope, merges: true);
        }
        return use.Root;
    }

    /// <summary>Uses every template that asks for this place, so that a feature can add to it without changing this file.</summary>
    private void ReadPlace(XElement element, SceneObject parent, Scope scope)
    {
        // Reports attributes other than "place".
        CheckAttributes(element, scope, ["place"]);
        if (element.Attribute("place") is not { } place)
        {
            Error(element, scope, "A <UseAll> needs place=\"…\", the name that templates ask for.");
            return;
        }
        // A <Use> made here takes the same path and checks as a written one. It carries just the
        // template path, so no parameters are set.
        foreach (string path in file.TemplatesFor(place.Value))
            ReadUse(new XElement("Use", new XAttribute("template", path)), parent, scope);
    }

    /// <summary>Makes the objects of a template. Without a parent they are the roots of the file.</summary>
    private Expansion? Expand(Scope scope, SceneObject? parent)
    {
        var root = scope.File.Root;
        CheckAttributes(root, scope, ["bundle", "children", "place", "order"]);
        SceneObject? made = null;
        var parameters = new List<XElement>();
        foreach (var element in Elements(root, scope))
        {
            // Parameters are collected first and read at the end, so they may stand before or
            // after the root object.
            if (element.Name.LocalName == "Param")
                parameters.Add(element);
            else if (made.Exists())
                Error(element, scope, "A template has one root object: put this one inside it.");
            else
                made = ReadObject(element, parent, scope);
        }
        if (!made.Exists())
        {
            // An empty template is reported here. If ReadObject gave up on an element, it has
            // reported that itself.
            if (!root.Elements().Any())
                Error(root, scope, "A template needs a root: an Object, a Rect or a Use.");
            return null;
        }
        var use = new Expansion(Path.ChangeExtension(scope.File.Source, null), scope, made);
        // Names the inner object that receives the children of a <Use>, with or without "#". It
        // can be looked up now because ReadObject has registered the ids of the template.
        if (root.Attribute("children") is { } children)
        {
            if (scope.Find(children.Value.TrimStart('#')) is SceneObject slot)
                use.Slot = slot;
            else
                Error(children, scope, scope.WhyNot(children.Value.TrimStart('#')));
        }
        foreach (var element in parameters)
            ReadParameter(element, use);
        return use;
    }
}
