/// <summary>Ids of packs.</summary>
public static class BundlePackDefDefines
{
    public const string PACK_LOOKSLOT = "30198";
}
