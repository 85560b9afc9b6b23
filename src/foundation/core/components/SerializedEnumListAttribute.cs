/// <summary>Marks a list of <see cref="SerializedEnumListEntry{E, V}"/>, whose entries also store the names of their values.</summary>
[NotYetUsed("For lists that must survive when the numbers of an enumeration change. Others use EnumListAttribute.")]
public class SerializedEnumListAttribute(Type enumType, float labelWidthPercent = 0.5f) : EnumListAttribute(enumType, labelWidthPercent);

/// <summary>A value of an enumeration, by name, with the value that belongs to it.</summary>
[NotYetUsed("Belongs to SerializedEnumListAttribute.")]
[Authored]
public class SerializedEnumListEntry<E, V>
{
    public string enumName = "";
    public V? value;
}
