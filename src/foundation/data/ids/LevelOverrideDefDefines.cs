/// <summary>Ids of the changes that events make to levels.</summary>
public static class LevelOverrideDefDefines
{
    public const string CITYULMORA_GAME = "821";
    public const string CITYULMORA_AUDIO = "980";
    public const string CITYULMORA_WORLDOBJECTS = "981";
    public const string TEST_THICKET_GAME = "214";
    public const string TECHTEST_WORLD = "1692";
    public const string S01E01_WORLDOBJECTS = "2373";
}
