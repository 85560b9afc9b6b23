using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Tamsel.Engine;

/// <summary>A field of a class or struct that content can set.</summary>
public sealed class Field
{
    internal readonly FieldKind Kind;
    internal readonly nint Offset;
    internal readonly JsonEncodedText JsonName;
    internal readonly byte[] NameBytes;

    internal Field(FieldInfo info, nint offset)
    {
        Info = info;
        Offset = offset;
        Kind = FieldKind.Of(info.FieldType)!;
        // The fields behind the parameters of a record have names like "<Time>k__BackingField". Content calls this one "time".
        Name = info.Name is ['<', var first, ..] ? char.ToLowerInvariant(first) + info.Name[2..info.Name.IndexOf('>')] : info.Name;
        FormerNames = [.. info.GetCustomAttributes<FormerlyAttribute>().Select(former => former.Name)];
        JsonName = JsonEncodedText.Encode(Name);
        NameBytes = Encoding.UTF8.GetBytes(Name);
    }

    public string Name { get; }
    public Type Type => Info.FieldType;
    public IReadOnlyList<string> FormerNames { get; }
    public FieldInfo Info { get; }

    public object? Get(object instance) => Kind.Get(ref In(instance));

    /// <param name="instance">A component, an asset, a record or a boxed struct.</param>
    public void Set(object instance, object? value) => Kind.Set(ref In(instance), value);

    /// <summary>The memory of this field in an object.</summary>
    internal ref byte In(object instance) =>
        ref System.Runtime.CompilerServices.Unsafe.AddByteOffset(ref RawData.Of(instance), Offset);

    public override string ToString() => $"{Info.DeclaringType!.Name}.{Name}";
}
