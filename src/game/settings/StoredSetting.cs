/// <summary>
/// A setting that the server keeps for the player. A choice counts at once, and <see cref="GameSettingsManager"/> stores those of all its fields
/// later.
/// </summary>
[Authored]
public class StoredSetting : CachedUserVar
{
    /// <summary>What the player has chosen here, and who that was: another player may log in later.</summary>
    private (MyUserInfo? Player, long Value)? _choice;

    public long Now
    {
        get => _choice is { } choice && choice.Player == UserManager.Me ? choice.Value : Value;
        set => _choice = (UserManager.Me, value);
    }

    public bool IsOn
    {
        get => Now != 0;
        set => Now = value ? 1 : 0;
    }

    public bool IsChanged => Now != Value;

    public void Store() => Value = Now;
}
