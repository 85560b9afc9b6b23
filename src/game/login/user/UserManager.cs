using Kx.Debug;

/// <summary>Manages the player and the other users that the client knows.</summary>
public partial class UserManager : SingletonManagerBase<UserManager>
{
    /// <summary>All users that the client has met since the start.</summary>
    public class UserCollection
    {
        private readonly Dictionary<string, UserInfo> _usersByUUID = [];

        public UserInfo? GetByUUID(string uuid) => _usersByUUID.GetValueOrDefault(uuid);

        [NotYetUsed("Use AddOrReplace.")]
        public void Add(UserInfo u) => _usersByUUID.Add(u.UUID, u);

        /// <summary>Adds a user. If the user is known already, nothing changes.</summary>
        public UserInfo AddOrReplace(string uuid, string displayName)
        {
            if (!_usersByUUID.TryGetValue(uuid, out var user))
                _usersByUUID[uuid] = user = new UserInfo(uuid, displayName);
            return user;
        }
    }

    private const string Unknown = "-1";

    private readonly UserCollection _users = new();
    private MyUserInfo? _me;

    /// <summary>The player who is logged in. Null before the login.</summary>
    public static MyUserInfo? Me
    {
        get => instance.OrNull()?._me;
        set
        {
            if (instance.Exists())
                instance._me = value;
        }
    }

    [DebugField("", "User", inReadonly: true, inPersistent: true)] public static string PlayerID => Me?.UUID ?? Unknown;
    [DebugField("", "User", inReadonly: true, inPersistent: true)] public static string Email => Me?.EmailAddress ?? Unknown;
    [DebugField("", "User", inReadonly: true, inPersistent: true)] public static string DisplayName => Me?.Name ?? Unknown;

    /// <summary>Finds a user. Requests the name if the user isn't known yet.</summary>
    /// <returns>Null if there is no user with this id, or no answer.</returns>
    public static async Task<UserInfo?> GetUserInfoAsync(string uuid)
    {
        if (GetUserInfoImmediate(uuid) is { } known || !instance.Exists())
            return GetUserInfoImmediate(uuid);
        string? name = await instance.GetDisplayNameBatched(uuid);
        return name is null ? null : AddOrReplaceUserInfo(uuid, name);
    }

    /// <summary>Finds a user that the client already knows.</summary>
    public static UserInfo? GetUserInfoImmediate(string uuid) => Me is { } me && me.UUID == uuid ? me : instance.OrNull()?._users.GetByUUID(uuid);

    public static UserInfo? AddOrReplaceUserInfo(string uuid, string displayName) => instance.OrNull()?._users.AddOrReplace(uuid, displayName);

    [DebugField("Skip Tutorial", "QA/Onboarding", inPersistent: true)]
    public static bool SkipTutorial { get => Switch("SkipTutorial"); set => Set("SkipTutorial", value); }

    [DebugField("Force Tutorial", "QA/Onboarding", inPersistent: true)]
    public static bool ForceTutorial { get => Switch("ForceTutorial"); set => Set("ForceTutorial", value); }

    [DebugField("Force Tutorial Outro", "QA/Onboarding", inPersistent: true)]
    public static bool ForceTutorialOutro { get => Switch("ForceTutorialOutro"); set => Set("ForceTutorialOutro", value); }

    private static bool Switch(string key) => LocalSaveManager.instance.GetInt(key) == 1;
    private static void Set(string key, bool on) => LocalSaveManager.instance.SetInt(key, on ? 1 : 0);

    public override void Init() => DebugConsole.AddDebugButtons(this);

    public override void Deinit() => DebugConsole.RemoveDebugButtons(this);
}
