/*
 * Reads the Param elements of a template and passes values on to what they name. ReadParameter
 * registers a Parameter and resolves its targets with FindTarget, either at once or in an action
 * queued in _fills. The default is queued behind those actions, so its targets are resolved before
 * Assign runs. Assign gives one value to each target and calls itself where a target is the
 * parameter of an inner template.
 */
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reads the parameters of templates: <c>&lt;Param name="label" to="#caption.text" default="OK"/&gt;</c>.</summary>
internal sealed partial class LanguageReader
{
    /// <summary>
    /// Must run before Run starts on _fills: the list is walked with foreach, and adding to it
    /// meanwhile would throw.
    /// </summary>
    private void ReadParameter(XElement element, Expansion template)
    {
        var scope = template.Scope;
        CheckAttributes(element, scope, ["name", "to", "default"]);
        string name = element.Attribute("name")?.Value ?? "";
        var parameter = new Parameter(element);
        if (name.Length == 0 || element.Attribute("to") is not { } to)
        {
            Error(element, scope, "A <Param> needs name=\"…\" and to=\"#id.field\".");
            return;
        }
        // Registered only once name and to are present. On a duplicate the first declaration stays
        // and the second one gets no targets.
        if (!template.Parameters.TryAdd(name, parameter))
        {
            Error(element, scope, $"The parameter \"{name}\" is declared twice.");
            return;
        }
        // White space separates targets, so "#a.text #b.text" sets two fields with one value.
        foreach (string target in to.Value.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (scope.Find(target.TrimStart('#').Split('.')[0]) is not null)
                AddTarget(target);
            else
                // Steps of graphs and other inner records are made together with the fields of their owners.
                _fills.Add(() => AddTarget(target));
        }
        void AddTarget(string target)
        {
            if (FindTarget(target, to, scope) is { } found)
                parameter.Targets.Add(found);
        }

        // IsSet is read when the action runs, not here, so a value that arrives in between keeps
        // the default out.
        if (element.Attribute("default") is { } value)
            _fills.Add(() =>
            {
                if (!parameter.IsSet)
                    Assign(parameter, value.Value, value, scope);
            });
    }

    /// <summary>
    /// Finds what a parameter sets. "#caption.text" is a field of a component, "#caption.KxText.text" the same where two components
    /// have such a field, and "#icon.active" an attribute of the object. It can also be a parameter of an inner template.
    /// </summary>
    private Target? FindTarget(string text, XObject at, Scope scope)
    {
        // "#caption.KxText.text" gives caption, KxText and text. The first step is the id and the
        // last the field; a bare "#caption" has one step and is refused.
        string[] steps = text.TrimStart('#').Split('.');
        if (text[0] != '#' || steps.Length is < 2 or > 3)
        {
            Error(at, scope, $"\"{text}\" names no target: write #id.field.");
            return null;
        }
        object? found = scope.Find(steps[0]);
        if (found is null)
        {
            Error(at, scope, scope.WhyNot(steps[0]));
            return null;
        }
        string name = steps[^1];
        if (found is not SceneObject owner)
            return FieldTable.Of(found.GetType()).FindLoosely(name) is { } own ? new Target(found, own) : NoField(found.GetType(), name, at, scope);

        // The order decides who wins when a name fits several things: a parameter of the inner
        // template, then an attribute of the object, then a field of a component. Three steps name
        // a component and so skip the first two.
        if (steps.Length == 2 && scope.Uses.TryGetValue(owner, out var inner) && inner.Parameters.ContainsKey(name))
            return new Target(Inner: inner, InnerName: name);
        if (steps.Length == 2 && ObjectAttributes.IsKnown(owner, name) && name != "id")
            return new Target(owner, ObjectAttribute: name);

        var components = owner.Components.Where(component => component is not Transform
            && (steps.Length == 2 || IsCalled(component.GetType(), steps[1]))).ToList();
        var matches = components.Where(component => FieldTable.Of(component.GetType()).FindLoosely(name) is not null).ToList();
        // Exactly one component may match. With several, the author has to choose, because taking
        // the first would make the result depend on the order of components.
        if (matches.Count == 1)
            return new Target(matches[0], FieldTable.Of(matches[0].GetType()).FindLoosely(name));
        if (matches.Count > 1)
            Error(at, scope, $"Several components of \"{steps[0]}\" have a field \"{name}\": write #{steps[0]}.{matches[0].GetType().Name}.{name}.");
        else if (components.Count == 0)
            Error(at, scope, steps.Length == 3 ? $"\"{steps[0]}\" has no {steps[1]}."
                : $"\"{steps[0]}\" has no components whose fields could be set.");
        else
        {
            var fields = components.SelectMany(component => FieldTable.Of(component.GetType()).Fields).Select(field => field.Name);
            Error(at, scope, $"No component of \"{steps[0]}\" has a field \"{name}\".{Hints.For(name, fields, "There are:")}");
        }
        return null;
    }

    /// <summary>
    /// Returns null in the type of a target, so that FindTarget can report and return in one
    /// expression.
    /// </summary>
    private Target? NoField(Type type, string name, XObject at, Scope scope)
    {
        Error(at, scope, NoFieldMessage(type, name));
        return null;
    }

    private void Assign(Parameter parameter, string text, XObject at, Scope scope)
    {
        foreach (var target in parameter.Targets)
        {
            // The key exists because FindTarget makes such a target only after ContainsKey. The
            // cast further down holds for a similar reason: ObjectAttribute is set only together
            // with a SceneObject as owner.
            if (target.Inner is not null)
                Assign(target.Inner.Parameters[target.InnerName], text, at, scope);
            else if (target.Field is not null)
                Assign(target.Owner!, target.Field, text, at, scope);
            else if (ObjectAttributes.Set((SceneObject)target.Owner!, target.ObjectAttribute, text, file.Tags) is { } problem)
                Error(at, scope, problem);
        }
    }

    /// <summary>
    /// The same walk for a value written as an element. Attributes of an object are parsed from
    /// text only, so such a target is an error here.
    /// </summary>
    private void Assign(Parameter parameter, XElement value, Scope scope)
    {
        foreach (var target in parameter.Targets)
        {
            if (target.Inner is not null)
                Assign(target.Inner.Parameters[target.InnerName], value, scope);
            else if (target.Field is not null)
                Assign(target.Owner!, target.Field, value, scope);
            else
                Error(value, scope, $"\"{value.Name.LocalName}\" is written as an attribute.");
        }
    }
}
