/// <summary>Reasons for which the game server refuses a room, as they stand in its reply.</summary>
public static class RoomJoinError
{
    public const string RoomFull = "This room is currently full";

    /// <summary>The room is on another node. The next field names that node.</summary>
    public const string NodeHop = "N";

    /// <summary>The room has another language, which is in the next field.</summary>
    public const string LanguageChange = "LC";
    public const string AvatarNotAllowed = "A";
    public const string BuddyPartyFull = "BSJ";
    public const string BuddySocialExpanseFull = "BSXJ";
    public const string AlreadyInBestParty = "SSJ";
    public const string AlreadyInBestSocialExpanse = "SXSJ";
    public const string SocialExpanseJoinFailed = "SXJF";
    public const string DenFullFromMinigame = "DPFM";
    public const string HideoutWrongLanguage = "HWL";
    public const string DenBlocked = "DB";
}
