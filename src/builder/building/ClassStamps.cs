using System.Collections.Concurrent;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Hashes of the parts of a class that content depends on: fields with their defaults, names of enumerations, and callable
/// methods. A file is built again when such a hash changes, not each time the program is compiled.
/// </summary>
internal static class ClassStamps
{
    private static readonly ConcurrentDictionary<string, string> _known = new();

    /// <summary>Changes with every new compilation of one of our assemblies.</summary>
    internal static string OfCode { get; } = StampCode();

    private static string StampCode()
    {
        var found = new HashSet<Assembly>();
        // Assemblies are loaded when they are first needed. Follow the references too, so that the result doesn't depend on the moment.
        var open = new Stack<Assembly>(AppDomain.CurrentDomain.GetAssemblies().Where(assembly => IsOurs(assembly.GetName())));
        while (open.TryPop(out var assembly))
        {
            if (!found.Add(assembly))
                continue;
            foreach (var reference in assembly.GetReferencedAssemblies().Where(IsOurs))
                open.Push(Assembly.Load(reference));
        }
        return Hash(string.Join(' ', found.Select(static assembly => $"{assembly.ManifestModule.ModuleVersionId}").Order(StringComparer.Ordinal)));

        static bool IsOurs(AssemblyName name) => name.Name!.StartsWith("Tamsel", StringComparison.Ordinal);
    }

    internal static string Of(string name) => _known.GetOrAdd(name, static name => TypeRegistry.Find(name) is { } type ? Hash(Describe(type)) : "");

    private static string Describe(Type type)
    {
        var text = new StringBuilder(type.FullName);
        foreach (var field in FieldTable.Of(type).Fields)
        {
            var of = field.Kind is ISequenceKind list ? list.Item : field.Kind;
            text.Append($"\n{field.Name} {field.Kind.Form} {of.Type.FullName} {(field.Kind is IReferenceKind ? Required.Is(field.Info) : "")}");
            if (field.Info.GetCustomAttribute<ChartDefAttribute>()?.Needs is { } needed)
                text.Append($" {needed.Name}");
            if (of.Type.IsEnum)
                text.AppendJoin(' ', Enum.GetNames(of.Type).Select(name => $"{name}={Enum.Format(of.Type, Enum.Parse(of.Type, name), "D")}"));
        }
        foreach (var method in CallableMethod.Of(type))
            text.Append($"\n{method.Name}({method.Parameter})");
        // Files store only values that differ from the defaults, so they depend on the defaults too.
        text.Append('\n').Append(FieldJson.Write(FieldTable.Of(type).Prototype));
        return text.ToString();
    }

    internal static string Hash(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text))[..12]);
}
