/// <summary>Ids of creatures.</summary>
public static class AvatarDefDefines
{
    /// <summary>
    /// CLASS00_REDFOXDEMO, 365, and CLASS00_REDFOX, 121, are separate ids; comparing with one
    /// misses the other.
    /// </summary>
    public const string CLASS00_REDFOXDEMO = "365";
    public const string CLASS00_FOX = "270";
    public const string BIPED = "243";
    public const string FAMILIAR00 = "163";
    public const string CLASS00_REDFOX = "121";
}
