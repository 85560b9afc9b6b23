using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// The names of one file while it is read. Each use of a template has its own, so that its ids never meet those of the user.
/// </summary>
/// <param name="user">The file that uses this one as a template; none for the file that is built.</param>
/// <param name="usedAt">The <c>Use</c> element there.</param>
internal sealed class Scope(XmlFile file, Scope? user = null, XElement? usedAt = null)
{
    private readonly Dictionary<string, object> _ids = [];
    private readonly Dictionary<string, object?> _names = [];

    internal readonly XmlFile File = file;
    internal readonly Scope? User = user;
    internal readonly XElement? UsedAt = usedAt;

    /// <summary>Templates that stand in this file, by the object that each became.</summary>
    internal readonly Dictionary<SceneObject, Expansion> Uses = [];

    internal bool AddId(string id, object named) => _ids.TryAdd(id, named);

    /// <summary>Names serve as ids while only one object has them.</summary>
    internal void AddName(string name, object named)
    {
        if (name.Length > 0 && !_names.TryAdd(name, named))
            _names[name] = null;
    }

    internal object? Find(string id) => _ids.GetValueOrDefault(id) ?? _names.GetValueOrDefault(id);

    /// <summary>Why an id was not found.</summary>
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

/// <summary>A template where it is used: its root, its parameters and where further children go.</summary>
internal sealed class Expansion(string path, Scope scope, SceneObject root)
{
    internal readonly string Path = path;
    internal readonly Scope Scope = scope;
    internal readonly SceneObject Root = root;
    internal readonly Dictionary<string, Parameter> Parameters = [];
    internal SceneObject Slot = root;
}

/// <summary>A parameter of a template and what it sets.</summary>
internal sealed class Parameter(XElement element)
{
    internal readonly XElement Element = element;
    internal readonly List<Target> Targets = [];

    /// <summary>The user gave a value, or there is a default.</summary>
    internal bool IsSet;
}

/// <summary>A place that a parameter sets: a field, something of an object itself ("active"), or a parameter of an inner template.</summary>
internal readonly record struct Target(object? Owner = null, Field? Field = null, string ObjectAttribute = "", Expansion? Inner = null, string InnerName = "");
