/// <summary>
/// Lets content write a record in one line: the values of these fields, with spaces in between. An amount of an item is then
/// <c>Ingredient_Wool 10</c>. Values at the end can be left out.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ShortFormAttribute(params string[] fields) : Attribute
{
    public IReadOnlyList<string> Fields { get; } = fields;
}
