using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// The ids and names of one file while it is read. Each use of a template has a scope of its own, so that its ids cannot clash
/// with those of the file around it.
/// </summary>
/// <param name="user">The scope of the file that uses this one as a template. Null for the file that is built.</param>
/// <param name="usedAt">The <c>Use</c> element in that file.</param>
internal sealed class Scope(XmlFile file, Scope? user = null, XElement? usedAt = null)
{
    private readonly Dictionary<string, object> _ids = [];
    private readonly Dictionary<string, object?> _names = [];

    internal readonly XmlFile File = file;
    internal readonly Scope? User = user;
    internal readonly XElement? UsedAt = usedAt;

    /// <summary>The templates that this file uses, by their root objects.</summary>
    internal readonly Dictionary<SceneObject, Expansion> Uses = [];

    internal bool AddId(string id, object named) => _ids.TryAdd(id, named);

    /// <summary>Lets an object be found by its name. This works only while no other object has the same name.</summary>
    internal void AddName(string name, object named)
    {
        if (name.Length > 0 && !_names.TryAdd(name, named))
            _names[name] = null;
    }

    internal object? Find(string id) => _ids.GetValueOrDefault(id) ?? _names.GetValueOrDefault(id);

    /// <summary>An error message that says why an id was not found.</summary>
    internal string WhyNot(string id) => _names.ContainsKey(id)
        ? $"Several objects are called \"{id}\": give the one that is meant an id."
        : $"Nothing in this file has the id or name \"{id}\".{Hints.For(id, _ids.Keys.Concat(_names.Keys))}";

    internal bool UsesItself(string source)
    {
        for (var at = this; at is not null; at = at.User)
        {
            if (at.File.Source == source)
                return true;
        }
        return false;
    }
}

/// <summary>One use of a template: the objects that were made, and its parameters.</summary>
internal sealed class Expansion(string path, Scope scope, SceneObject root)
{
    internal readonly string Path = path;
    internal readonly Scope Scope = scope;
    internal readonly SceneObject Root = root;
    internal readonly Dictionary<string, Parameter> Parameters = [];
    internal SceneObject Slot = root;
}

/// <summary>A parameter of a template and the fields that it sets.</summary>
internal sealed class Parameter(XElement element)
{
    internal readonly XElement Element = element;
    internal readonly List<Target> Targets = [];

    /// <summary>True if the file that uses the template gives a value. Otherwise the default applies.</summary>
    internal bool IsSet;
}

/// <summary>What a parameter sets: a field, an attribute of an object such as "active", or a parameter of an inner template.</summary>
internal readonly record struct Target(object? Owner = null, Field? Field = null, string ObjectAttribute = "",
    Expansion? Inner = null, string InnerName = "");
