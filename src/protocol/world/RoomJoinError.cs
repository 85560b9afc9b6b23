/// <summary>Why the game server refuses a room: what stands in its reply.</summary>
public static class RoomJoinError
{
    public const string RoomFull = "This room is currently full";

    /// <summary>Another node has it; its host follows.</summary>
    public const string NodeHop = "N";

    /// <summary>The room speaks another language, which follows.</summary>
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
