// Loads and unloads sound banks. An event can be played only while its bank is loaded. The master bank is loaded at the start,
// any other bank when one of its events is first played.
public partial class TamselAudioManager
{
    private const string MasterBank = "Master Bank";

    private readonly List<BankInfo> _bankInfos = [];

    /// <summary>The names of the banks that are loading now.</summary>
    private readonly List<string> _bankLoads = [];
    private int? _maxBankLoads;
    private float? _loadingTimeout;
    private string? _sourceBankAssetPath;
    private bool _masterBankStringsLoaded;
    private bool _masterBankAssetLoaded;
    private Routine? _clearingMemory;

    public enum EBankState
    {
        NONE = 0, LOAD_BANK = 1, LOADING_BANK = 2, LOADED_BANK = 3, UNLOAD_BANK = 4, UNLOADING_BANK = 5, UNLOADED_BANK = 6,
    }

    public class BankInfo
    {
        public string bankName = "";
        public SoundBank? bank;
        public EBankState bankState = EBankState.UNLOADED_BANK;

        /// <summary>Keeps the bank's bundle loaded.</summary>
        public SceneObject? bankHolderObject;

        /// <summary>The events that have needed the bank since the last call of <see cref="EndAllSounds"/>.</summary>
        public List<string> events = [];
    }

    public IReadOnlyList<BankInfo> bankInfos => _bankInfos;

    private int maxBankLoads => _maxBankLoads ??= GlobalChartData.GetIntWithDefID(GlobalDefDefines.LOADINGBANKCOUNT, 2);
    private float loadingTimeout => _loadingTimeout ??= GlobalChartData.GetFloatWithDefID(GlobalDefDefines.LOADINGBANKTIMEOUT, 30);
    private string sourceBankAssetPath => _sourceBankAssetPath ??= $"/Audio/Quorl/{(CorePlatformManager.IsMobileDevice ? "Mobile" : "Desktop")}/";

    public static string? GetBankName(string inEventRef) => TamselAudioEventMapper.LookupBank(inEventRef[(inEventRef.LastIndexOf('/') + 1)..]);

    private BankInfo? Find(string bankName) => _bankInfos.Find(info => info.bankName == bankName);

    /// <summary>Finds a bank that is loaded, and keeps it if it was about to be unloaded.</summary>
    private BankInfo? Keep(string bankName)
    {
        var info = Find(bankName);
        if (info?.bankState == EBankState.UNLOAD_BANK)
            info.bankState = EBankState.LOADED_BANK;
        return info;
    }

    public SoundBankState BankIsLoadedForEvent(string inEventRef) =>
        GetBankName(inEventRef) is { } name
        && _bankInfos.Find(info => info.bankName.Equals(name, StringComparison.OrdinalIgnoreCase) && info.bank is { IsValid: true }) is { } info
            ? info.bank!.State
            : SoundBankState.Error;

    /// <summary>Loads the bank of an event, unless it is loaded already. The callback tells whether that worked.</summary>
    /// <param name="inOwner">The object that will play the event. If it is destroyed before loading starts, nothing is loaded.</param>
    public void LoadBank(TamselAudioInfo inInfo, SceneObject? inOwner, Action<bool>? inCallback)
    {
        if (!ValidEvent(inInfo) || GetBankName(inInfo.eventRef) is not { Length: > 0 } bankName)
        {
            inCallback?.Invoke(false);
            return;
        }
        if (!_bankLoads.Contains(bankName) && Keep(bankName) is { } known)
        {
            known.events.AddIfAbsent(inInfo.eventRef);
            inCallback?.Invoke(true);
            return;
        }
        StartRoutine(LoadBankRoutine(inInfo, bankName, inOwner, inCallback));
    }

    private IEnumerator LoadBankRoutine(TamselAudioInfo info, string bankName, SceneObject? owner, Action<bool>? callback)
    {
        if (!owner.Exists())
            LogError($"TamselAudioManager No gameObject linked to AudioInfo {info.eventRef}");
        while (owner.Exists() && (!_masterBankStringsLoaded || !_masterBankAssetLoaded
            || _bankLoads.Contains(bankName) || _bankLoads.Count >= maxBankLoads))
            yield return null;
        if (!owner.Exists())
        {
            callback?.Invoke(false);
            yield break;
        }
        _bankLoads.Add(bankName);
        double start = Clock.Time;
        var record = Keep(bankName);
        if (record is null)
        {
            record = new BankInfo { bankName = bankName, bankState = EBankState.LOAD_BANK, bankHolderObject = MakeHolder(bankName) };
            _bankInfos.Add(record);
            yield return StartRoutine(FetchBank(record, sourceBankAssetPath + bankName, Clock.Time + loadingTimeout));
        }
        record.events.AddIfAbsent(info.eventRef);
        double latest = Clock.Time + loadingTimeout;
        while (record.bank is { IsValid: true } && record.bankState != EBankState.LOADED_BANK && Clock.Time < latest)
            yield return null;
        bool isLoaded = record.bankState == EBankState.LOADED_BANK;
        if (!isLoaded)
        {
            LogError(Clock.Time - start >= loadingTimeout
                ? $"TamselAudioManager {bankName} timed out during load"
                : $"TamselAudioManager {bankName} could not be loaded. Later sounds try again.");
            // Without the record, the next sound loads the bank again.
            Forget(record);
        }
        _bankLoads.Remove(bankName);
        callback?.Invoke(isLoaded);
    }

    private SceneObject MakeHolder(string name) => new(name, SceneObject);

    private IEnumerator FetchBank(BankInfo record, string bundleID, double end)
    {
        DataFile? asset = null;
        var loading = StartRoutine(CoreBundleManager2.LoadBundledAssetAndWait<DataFile>(bundleID, record.bankHolderObject, loaded => asset = loaded));
        while (loading.IsRunning && !asset.Exists() && Clock.Time < end)
            yield return null;
        if (!asset.Exists())
            yield break;
        record.bank = AudioSystem.LoadBank(asset.Read);
        while (record.bank?.State == SoundBankState.Loading)
            yield return null;
        ClearMemory();
    }

    private IEnumerator LoadMasterBank(string name, double end, Action<TamselAudioManager> whenLoaded)
    {
        var record = new BankInfo { bankName = name, bankState = EBankState.LOAD_BANK, bankHolderObject = MakeHolder(name) };
        _bankInfos.Add(record);
        yield return StartRoutine(FetchBank(record, CoreSharedUtils.RepairBundleIDString(sourceBankAssetPath + name), end));
        if (record.bank is { State: SoundBankState.Loaded })
            whenLoaded(this);
    }

    /// <returns>
    /// False if the bank is unknown, still loading because something wants to play it, or part of the master bank, which always stays loaded.
    /// </returns>
    public bool UnloadBank(string inBankName)
    {
        if (inBankName.StartsWith(MasterBank, StringComparison.Ordinal) || _bankLoads.Contains(inBankName) || Find(inBankName) is not { } info)
            return false;
        info.bankState = EBankState.UNLOAD_BANK;
        return true;
    }

    /// <summary>
    /// Ends all sounds between two levels. As the next level needs most of the banks, they stay until <see cref="UnloadUnusedBanks"/>.
    /// </summary>
    public void EndAllSounds()
    {
        KillAllInstances();
        foreach (var info in _bankInfos)
            info.events.Clear();
    }

    /// <summary>Unloads the banks that no sound has needed since <see cref="EndAllSounds"/>.</summary>
    public void UnloadUnusedBanks()
    {
        foreach (var info in _bankInfos)
        {
            if (info.events.Count == 0)
                UnloadBank(info.bankName);
        }
    }

    [NotYetUsed("For scenes that need all the memory.")]
    public void UnloadAllBanks()
    {
        KillAllInstances();
        for (int i = _bankInfos.Count - 1; i >= 0; i--)
            UnloadBank(_bankInfos[i].bankName);
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
    }

    private void Forget(BankInfo info)
    {
        if (info.bank is { IsValid: true } bank)
            bank.Unload();
        info.bankHolderObject.OrNull()?.Destroy();
        info.events.Clear();
        _bankInfos.Remove(info);
    }

    private void UpdateBankStates()
    {
        for (int i = _bankInfos.Count - 1; i >= 0; i--)
        {
            var info = _bankInfos[i];
            if (info.bank is null)
                continue;
            if (info.bankState == EBankState.LOAD_BANK)
                info.bankState = EBankState.LOADING_BANK;
            else if (info.bankState == EBankState.LOADING_BANK && info.bank.State == SoundBankState.Loaded)
                info.bankState = EBankState.LOADED_BANK;
            else if (info.bankState == EBankState.UNLOAD_BANK)
                Forget(info);
        }
    }

    /// <summary>Frees the memory that was needed only for loading.</summary>
    public void ClearMemory()
    {
        if (_clearingMemory is not { IsRunning: true })
            _clearingMemory = StartRoutine(ClearMemoryRoutine());
    }

    private static IEnumerator ClearMemoryRoutine()
    {
        Assets.UnloadUnused();
        yield return null;
        // In the background, so that the game doesn't freeze.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        yield return null;
    }
}
