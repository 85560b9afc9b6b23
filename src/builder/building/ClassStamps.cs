using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// The state of a class as far as content sees it: its fields with their defaults, the names of enumerations, the methods
/// that can be called. Files are rebuilt when this changes, not each time the program is compiled.
/// </summary>
internal static class ClassStamps
{
    private static readonly ConcurrentDictionary<string, string> _known = new();

    /// <summary>Changes whenever one of our assemblies has changed at all.</summary>
    internal static string OfCode { get; } = Hash(string.Join(' ', AppDomain.CurrentDomain.GetAssemblies()
        .Where(assembly => assembly.GetName().Name!.StartsWith("Tamsel", StringComparison.Ordinal))
        .Select(assembly => assembly.ManifestModule.ModuleVersionId.ToString()).Order(StringComparer.Ordinal)));

    internal static string Of(string name) => _known.GetOrAdd(name, static name => TypeRegistry.Find(name) is { } type ? Hash(Describe(type)) : "");

    private static string Describe(Type type)
    {
        var text = new StringBuilder(type.FullName);
        foreach (var field in FieldTable.Of(type).Fields)
        {
            var of = field.Kind is ISequenceKind list ? list.Item : field.Kind;
            text.Append($"\n{field.Name} {field.Kind.Form} {of.Type.FullName} {(field.Kind is IReferenceKind ? Required.Is(field.Info) : "")}");
            if (of.Type.IsEnum)
                text.AppendJoin(' ', Enum.GetNames(of.Type).Select(name => $"{name}={Enum.Format(of.Type, Enum.Parse(of.Type, name), "D")}"));
        }
        foreach (var method in CallableMethod.Of(type))
            text.Append($"\n{method.Name}({method.Parameter})");
        // Values equal to the defaults are not stored.
        text.Append('\n').Append(FieldJson.Write(FieldTable.Of(type).Prototype));
        return text.ToString();
    }

    internal static string Hash(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text))[..12]);
}
