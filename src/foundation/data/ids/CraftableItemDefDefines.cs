/// <summary>Ids of items that the code refers to.</summary>
public static class CraftableItemDefDefines
{
    public const string CURRENCY_LIKE = "2327";
    public const string EXTERIOR_DEFAULT = "12553";
    public const string INTERIOR_WARM = "12555";
}
