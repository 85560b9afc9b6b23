/// <summary>Knows what the player's workers are doing, and tells the player when they have finished.</summary>
/// <remarks>Without the id of a home, questions are about the home in which the player lives. The type -1 stands for every kind of work.</remarks>
public class VazozorController : BehaviourBase
{
    public enum EVazozorState { None = 0, WorkingSanctuary = 1, WorkingOtherSanctuary = 2, FinishedSanctuary = 3, FinishedOtherSanctuary = 4 }

    private static readonly HashSet<ItemComponent> _nobody = [];
    private static VazozorController? _instance;

    private EVazozorState _desiredVazozorState;

    public static VazozorController instance => _instance.OrNull() ?? (_instance = Make());

    private static VazozorController Make()
    {
        var holder = new SceneObject("VazozorController");
        holder.Add<CoreDoNotDestroyOnLoad>();
        return holder.Add<VazozorController>();
    }

    public EVazozorState currentVazozorState { get; private set; }

    /// <summary>The game's managers bring a controller, so that players hear of finished work everywhere.</summary>
    protected override void OnCreate() => _instance = this;

    private static HashSet<ItemComponent> Workers => UserManager.Me?.Inventory.GetAllWithComponent<VazozorItemComponent>() ?? _nobody;

    /// <summary>The home in which the player lives.</summary>
    private static string? MyHome => UserManager.Me?.ActiveSanctuaryLookItem?.info.classInvId;

    protected override void OnUpdate()
    {
        // After the login, the workers are known before the player's own home. Without this, players would hear of finished work twice.
        _desiredVazozorState = MyHome is null ? EVazozorState.None
            : Find("", -1, isDone: true) is not null ? EVazozorState.FinishedSanctuary
            : Find("", -1, isDone: false) is not null ? EVazozorState.WorkingSanctuary
            : GetFirstVazozorComponentFinished() is not null ? EVazozorState.FinishedOtherSanctuary
            : GetFirstVazozorComponentWorking() is not null ? EVazozorState.WorkingOtherSanctuary
            : EVazozorState.None;
        if (_desiredVazozorState == currentVazozorState)
            return;
        if (_desiredVazozorState is EVazozorState.FinishedSanctuary or EVazozorState.FinishedOtherSanctuary)
        {
            NotificationManager.instance.OrFail().AddSystemNotification(
                new Notification(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_WORKDONE), null) { isLogged = true });
        }
        currentVazozorState = _desiredVazozorState;
    }

    /// <summary>Finds the first worker who works for a home. With <paramref name="isDone"/>, the work must be finished.</summary>
    private static VazozorItemComponent? Find(string? home, int type, bool isDone)
    {
        if (string.IsNullOrEmpty(home))
            home = MyHome;
        foreach (var component in Workers)
        {
            var worker = (VazozorItemComponent)component;
            if ((isDone ? GetVazozorJobDone(worker) : GetVazozorWorking(worker)) && (type == -1 || type == worker.workType)
                && (worker.workParams is null || worker.home == home))
                return worker;
        }
        return null;
    }

    public bool VazozorsFinished(string? inSanctuaryClassItemId, int inWorkerType) =>
        Find(inSanctuaryClassItemId, inWorkerType, isDone: true) is not null;

    public int GetVazozorsWorking(string? inSanctuaryClassItemId, int inWorkerType)
    {
        string? home = string.IsNullOrEmpty(inSanctuaryClassItemId) ? MyHome : inSanctuaryClassItemId;
        return Workers.Cast<VazozorItemComponent>().Count(worker => GetVazozorWorking(worker)
            && (inWorkerType == -1 || inWorkerType == worker.workType) && (worker.workParams is null || worker.home == home));
    }

    public int GetAllVazozorsFinished() => Workers.Cast<VazozorItemComponent>().Count(GetVazozorJobDone);
    public int GetAllVazozorsWorking() => Workers.Cast<VazozorItemComponent>().Count(GetVazozorWorking);
    public int GetAllVazozorsAvailable() => Workers.Count - GetAllVazozorsWorking();

    /// <summary>Returns null if nobody has finished.</summary>
    public string? GetVazozorJobDoneId(string? inSanctuaryClassItemId, int inWorkerType) =>
        Find(inSanctuaryClassItemId, inWorkerType, isDone: true)?.item.Id;

    /// <summary>Returns an empty text if nobody is busy.</summary>
    public string GetFirstVazozorWorkingId(string? inSanctuaryClassItemId, int inWorkerType) =>
        Find(inSanctuaryClassItemId, inWorkerType, isDone: false)?.item.Id ?? "";

    /// <summary>Returns the first worker of any home who has finished.</summary>
    public VazozorItemComponent? GetFirstVazozorComponentFinished() => FindAnywhere(isDone: true);

    /// <summary>Returns the first busy worker of any home.</summary>
    public VazozorItemComponent? GetFirstVazozorComponentWorking() => FindAnywhere(isDone: false);

    /// <summary>Returns who builds or enlarges a room of the home in which the player lives. Several can work at a time.</summary>
    public VazozorItemComponent? GetJobAt(int room) => Workers.Cast<VazozorItemComponent>().FirstOrDefault(worker =>
        GetVazozorWorking(worker) && worker.home == MyHome && (worker.largeRoom >= 0 ? worker.largeRoom : worker.room) == room);

    private static VazozorItemComponent? FindAnywhere(bool isDone)
    {
        foreach (var component in Workers)
        {
            var worker = (VazozorItemComponent)component;
            if (isDone ? GetVazozorJobDone(worker) : GetVazozorWorking(worker))
                return worker;
        }
        return null;
    }

    /// <summary>Workers stay busy until the player has taken over what they have finished.</summary>
    public static bool GetVazozorWorking(VazozorItemComponent worker) => worker.endWorkTime > 0;

    public static bool GetVazozorJobDone(VazozorItemComponent worker) => worker.endWorkTime > 0 && GetSecondsRemaining(worker) <= 0;

    public static double GetSecondsRemaining(VazozorItemComponent worker) => worker.endWorkTime > 0
        ? Math.Max(0, worker.endWorkTime / 1000.0 - (CoreDateUtils.Now - DateTime.UnixEpoch).TotalSeconds) : 0;

    public double GetVazozorTimeSeconds(string inId) =>
        UserManager.Me?.Inventory.GetById(inId)?.GetComponent<VazozorItemComponent>() is { } worker ? GetSecondsRemaining(worker) : 0;

    /// <summary>The name of the house for which somebody works, or the home's id if it has no name.</summary>
    public static string GetSanctuaryWorkingOnName(VazozorItemComponent worker)
    {
        string home = worker.home ?? "";
        if (UserManager.Me?.Inventory.GetById(home)?.GetDefComponent<SanctuaryClassDefComponent>() is not { } kind)
            return home;
        string house = kind.serializedSanctuaryInfo.houseDefID;
        if (CraftableItemChartData.GetDefWithDefID(house, false) is not { } def || !def.HasComponent<SanctuaryHouseDefComponent>())
            return house;
        return def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? def.defName;
    }
}
