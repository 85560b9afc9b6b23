/// <summary>Ids of pictures that code shows.</summary>
public static class ImageDefDefines
{
    public const string DIALOG_NOPORTRAIT = "178";
    /// <summary>
    /// This id and the two below carry NotYetDefined, so callers must cope with finding no def.
    /// </summary>
    [NotYetDefined] public const string ICON_JUMP = "3437";
    [NotYetDefined] public const string ICON_SPREADWINGS = "28208";
    [NotYetDefined] public const string ICON_FOLDWINGS = "28209";
}
