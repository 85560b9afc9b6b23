/// <summary>
/// A setting that the server keeps for the player. A choice counts at once, and <see cref="GameSettingsManager"/> stores those of all its fields
/// later.
/// </summary>
[Authored]
public class StoredSetting : CachedUserVar
{
    /// <summary>What the player has chosen here, and who that was: another player may log in later.</summary>
    private (MyUserInfo? Player, long Value)? _choice;

    /// <summary>The value that the game sent last. On a bad connection, it may reach the server much later.</summary>
    private long? _sent;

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

    /// <summary>Whether the server has another value, or may still get an earlier choice.</summary>
    public bool IsChanged => Now != Value || _sent is { } sent && sent != Now;

    public void Store()
    {
        _sent = Now;
        Value = Now;
    }
}
