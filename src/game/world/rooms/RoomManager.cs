using System.Collections;
using Kx.Debug;

/// <summary>Brings the player into levels: asks the server for a room, loads the level and waits for the player's creature.</summary>
public partial class RoomManager : SingletonManagerBase<RoomManager>
{
    /// <summary>The level type when a developer starts the game in a scene that has no level definition.</summary>
    public ELevelType debugFakeServerLevelType = ELevelType.MINIGAME;

    [Runtime] public LevelDefComponent.WorldMapInfo? worldMapInfo;

    private bool _requestedRoomJoinFromServer;
    private bool _ignoreNextRJ;
    private int _roomJoinAttempts;

    /// <summary>Counts the requests for a room, and the answers to them.</summary>
    private int _roomRequests;
    private RoomJoinMessage? _joinSuccessMessage;

    /// <summary>The owner of the last home into which the server has let the player. It stays when they leave the home.</summary>
    private string? _homeOwner;

    /// <summary>True until the level that is being loaded has taken the server's answer. Later answers belong to another room.</summary>
    private bool _takesAnswer;
    private Routine? _loadLevelRoutine;
    private Routine? _progressBarRoutine;
    private LevelPreload? _preload;

    /// <summary>The level that is visible or being loaded.</summary>
    public LevelDefComponent? CurrentLevelDef { get; private set; }

    public LevelDefComponent? PreviousLevelDef { get; private set; }

    /// <summary>The id of the level that is visible or being loaded. Empty if there is none.</summary>
    public string CurrentLevelDefID
    {
        get => CurrentLevelDef?.defID ?? "";
        set => CurrentLevelDef = FindLevel(value);
    }

    public string PreviousLevelDefID
    {
        get => PreviousLevelDef?.defID ?? "";
        set => PreviousLevelDef = FindLevel(value);
    }

    public bool IsLevelFinishedLoading { get; private set; }

    /// <summary>Where the player enters the world. New players first choose a creature and shape it.</summary>
    public static string FirstLevel =>
        UserManager.Me is { HasCompletedCustomization: false } ? LevelDefDefines.TUTORIALCITYULMORA : LevelDefDefines.CITYULMORA;

    /// <summary>Whether this is the level in which new players shape their first creature. They are alone there, and don't walk yet.</summary>
    public bool IsFirstLevel => CurrentLevelDef is { levelType: ELevelType.TUTORIAL };

    public bool IsWorld =>
        CurrentLevelDef?.levelType is ELevelType.WORLD or ELevelType.DEN or ELevelType.PARTY or ELevelType.HIDEOUT or ELevelType.SOCIAL_EXPANSE;

    private static LevelDefComponent? FindLevel(string defId) =>
        string.IsNullOrEmpty(defId) ? null : LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(defId);

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        yield return null;
        while (!CoreBundleManager2.coreInstance.Exists())
            yield return null;
        string scene = FirstScene;
        if (StartedInLevel(scene))
        {
            CurrentLevelDef = LevelChartData.GetLevelDefWithLevelSceneName(scene)
                ?? new LevelDefComponent
                {
                    def = new BaseDef { defID = "" }, levelType = scene.Contains("Editor") ? ELevelType.EDITOR : debugFakeServerLevelType,
                };
        }
        this.Listen<RoomJoinSuccessMessage>(OnRoomJoinSuccessResponse);
        this.Listen<RoomJoinFailedMessage>(OnRoomJoinFailedResponse);
        this.Listen<MinigameJoinMessage>(Server_OnMinigameJoin);
        this.Listen<Server.ServerConnectionLostMessage>(OnConnectionLost);
        DebugConsole.AddDebugButtons(this);
        yield return null;
    }

    private static string FirstScene => Runtime_FakeServer.Level ?? Scenes.Active.Name;

    private static bool StartedInLevel(string scene) => scene is not ("Main" or "Splash");

    public override void MStart()
    {
        string scene = FirstScene;
        if (scene.Contains("Editor"))
            return;
        if (StartedInLevel(scene))
            DoDebugLogin();
        else
            LoadLevel(LevelDefDefines.MAIN_MENU);
        if (GlobalChartData.GetBoolWithDefID(GlobalDefDefines.CLOSEDBETAPOPUP))
        {
            CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_BETATITLE),
                LocalizationChartData.GetString(LocalizationDefDefines.LOGIN_BETAMESSAGE));
        }
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }
}
