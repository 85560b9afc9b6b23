/// <summary>Ids of the changes that events make to levels.</summary>
public static class LevelOverrideDefDefines
{
    /// <summary>
    /// Ids of overrides, not of levels: the city itself is 820 in LevelDefDefines, and its three
    /// overrides are 821, 980 and 981.
    /// </summary>
    [NotYetDefined] public const string CITYULMORA_GAME = "821";
    [NotYetDefined] public const string CITYULMORA_AUDIO = "980";
    [NotYetDefined] public const string CITYULMORA_WORLDOBJECTS = "981";
    [NotYetDefined] public const string TEST_THICKET_GAME = "214";
    [NotYetDefined] public const string TECHTEST_WORLD = "1692";
    [NotYetDefined] public const string S01E01_WORLDOBJECTS = "2373";
}
