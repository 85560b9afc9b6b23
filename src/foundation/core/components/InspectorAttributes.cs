// Marks authored fields for editing tools. The game itself does not read these attributes.

/// <summary>The field holds a set of flags.</summary>
[NotYetUsed("For editing tools that show fields of scenes.")]
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumFlagAttribute(string enumName = "") : Attribute
{
    public readonly string enumName = enumName;
}

/// <summary>The field is read-only, or hidden, while a bool of the same object has a certain value.</summary>
[NotYetUsed("For editing tools that show fields of scenes.")]
[AttributeUsage(AttributeTargets.Field)]
public sealed class InspectorDisableOrHideByValueAttribute(string valueName, bool whenValueIs, bool hide = false) : Attribute
{
    public readonly string valueName = valueName;
    public readonly bool whenValueIs = whenValueIs;
    public readonly bool hide = hide;
}

/// <summary>A method of the object draws the field in the editing tool.</summary>
[NotYetUsed("For editing tools that show fields of scenes.")]
[AttributeUsage(AttributeTargets.Field)]
public sealed class InspectorCustomDrawAttribute(string methodBaseName) : Attribute
{
    public readonly string methodBaseName = methodBaseName;
}

/// <summary>The editing tool names the entries of the list by a base name and their index.</summary>
[NotYetUsed("For editing tools that show fields of scenes.")]
[AttributeUsage(AttributeTargets.Field)]
public sealed class NameIndexerAttribute(string baseName, bool zeroBasedIndex = true) : Attribute
{
    public readonly string baseName = baseName;
    public readonly bool zeroBasedIndex = zeroBasedIndex;
}

/// <summary>A lower or upper limit for a number.</summary>
[NotYetUsed("For editing tools that show fields of scenes.")]
[AttributeUsage(AttributeTargets.Field)]
public abstract class SingleBound : Attribute
{
    private int m_intBound;
    private float m_floatBound;

    protected SingleBound(int bound) => IntBound = bound;
    protected SingleBound(float bound) => FloatBound = bound;

    /// <summary>The type of the given limit: int or float.</summary>
    public Type FixedType { get; private set; } = typeof(int);

    public int IntBound
    {
        get => FixedType == typeof(int) ? m_intBound : throw Mismatch("int");
        set => (m_intBound, FixedType) = (value, typeof(int));
    }

    public float FloatBound
    {
        get => FixedType == typeof(float) ? m_floatBound : throw Mismatch("float");
        set => (m_floatBound, FixedType) = (value, typeof(float));
    }

    private InvalidOperationException Mismatch(string asked) => new($"{FixedType.Name} is set, asked for {asked} in {GetType().Name}");
}

[NotYetUsed("For editing tools that show fields of scenes.")]
public sealed class NotLessThan : SingleBound
{
    public NotLessThan(int bound) : base(bound) { }
    public NotLessThan(float bound) : base(bound) { }
}

[NotYetUsed("For editing tools that show fields of scenes.")]
public sealed class NotMoreThan : SingleBound
{
    public NotMoreThan(int bound) : base(bound) { }
    public NotMoreThan(float bound) : base(bound) { }
}
