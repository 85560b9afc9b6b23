/// <summary>Ids of the packs that the star shop sells. A pack holds one or more items.</summary>
public static class BundlePackDefDefines
{
    public const string PACK_LOOKSLOT = "30198";

    /// <summary>The store page gives it. Its list of products uses this name.</summary>
    public const string PACK_STARFRAGMENTS = "53540";
}
