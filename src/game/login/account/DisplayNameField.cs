/// <summary>Prepares fields for a display name.</summary>
public static class DisplayNameField
{
    /// <summary>Names are stored in small letters, so the field shows small letters while the player types.</summary>
    public static void ShowSmallLetters(InputField field) => field.Check = static (_, _, typed) => char.ToLowerInvariant(typed);
}
