using System.Globalization;
using Kx.Debug;

/// <summary>Loads the current season after the login, warns before it ends, and ends it.</summary>
public class SeasonPassManager : SingletonManagerBase<SeasonPassManager>
{
    private const double WarningDays = 5;

    /// <summary>How often the season is loaded again because something has changed meanwhile.</summary>
    private const int MaxAttempts = 3;

    /// <summary>The status of the server's answer if it has no season at all.</summary>
    private const int NoSeason = 404;

    /// <summary>The status of the server's answer to players who have lost the connection again. The season is loaded when they are back.</summary>
    private const int NotInTheGame = 401;

    /// <summary>How often the player's progress has changed. Tells whether something has changed during a request.</summary>
    private int _changes;

    /// <summary>The number of the latest login. Older ones no longer matter.</summary>
    private int _lastLoad;

    /// <summary>The season is loaded again after each lost connection. That is no reason to warn the player again.</summary>
    private bool _hasWarned;

    /// <summary>The day on which the season was loaded.</summary>
    private DateTime _loadedOn;

    /// <summary>Null between seasons, and until the server has answered.</summary>
    public ISeasonPass? SeasonPass { get; private set; }

    /// <summary>The server hasn't answered, so nobody knows whether there is a season.</summary>
    public bool IsUnknown { get; private set; }

    /// <summary>Players can stay in the game for days, and a new week may have brought challenges since the season was loaded.</summary>
    public bool NeedsLoading => IsUnknown || SeasonPass is not null && _loadedOn != CoreDateUtils.Now.Date;

    public ContentVisitRecord SeasonPassWindowVisitRecord { get; } = new(nameof(UI_Window_SeasonPass));

    public override void Init()
    {
        base.Init();
        this.Listen<LoginCompleteResponse>(_ => LoadSeasonPass().FireAndForget());
        this.Listen<SeasonPassChallengeUpdateResponse>(_ => _changes++);
        this.Listen<SeasonPassChallengeCompleteResponse>(_ => _changes++);
        // Purchases that have waited for the connection are sent while the season is loaded again. The loaded one may not know them yet.
        this.Listen<SeasonPassTierPurchasedMessage>(_ => _changes++);
        this.Listen<SeasonPassPurchasedMessage>(_ => _changes++);
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
        SeasonPass?.DeInit();
    }

    public override void MUpdate()
    {
        if (SeasonPass is { } season && season.EndDate < CoreDateUtils.Now)
            DoSeasonPassExpiration();
    }

    /// <returns>Whether the server has answered.</returns>
    public async Task<bool> LoadSeasonPass()
    {
        await Load(++_lastLoad);
        return !IsUnknown;
    }

    private async Task Load(int number)
    {
        SeasonSrvHandler.RequestSeasonPassResponse season;
        WWWResponse<SeasonSrvHandler.ListChallengesResponse> current, completed;
        int before, attempts = 0;
        var today = CoreDateUtils.Now.Date;
        do
        {
            before = _changes;
            var response = await SeasonSrvHandler.RequestSeasonPass();
            if (response is not { IsSuccess: true, body.Length: > 0 })
            {
                Fail(number, response.status, isUnknown: !response.IsSuccess && response.status != NoSeason, "Error retrieving season pass");
                return;
            }
            season = response.value;
            current = await SeasonSrvHandler.RequestChallenges(season.uuid);
            completed = await SeasonSrvHandler.RequestCompletedChallenges(season.uuid);
            if (current is not { IsSuccess: true, body.Length: > 0 } || completed is not { IsSuccess: true, body.Length: > 0 })
            {
                // Without them, it would seem as if there was nothing to do in this season.
                Fail(number, Math.Max(current.status, completed.status), isUnknown: true, "Error retrieving season pass challenges");
                return;
            }
            if (!this.Exists() || number != _lastLoad)
                return;
        }
        while (_changes != before && ++attempts < MaxAttempts);

        int tier = season.completed ? 0 : season.current_level;
        var loaded = new SeasonPass(season.def_id, season.uuid, tier, season.current_points, season.has_pass, ReadDate(season.end_date))
        {
            // Older servers don't say it.
            StartDate = season.start_date.Length > 0 ? ReadDate(season.start_date) : default,
        };
        loaded.SetupChallenges(current.value.challenges, completed.value.challenges);
        // After a lost connection, windows may still show the season.
        if (SeasonPass is SeasonPass known && known.Uuid == loaded.Uuid)
        {
            loaded.DeInit();
            known.Update(loaded);
        }
        else
        {
            SeasonPass?.DeInit();
            SeasonPass = loaded;
        }
        (IsUnknown, _loadedOn) = (false, today);
        if (_hasWarned || (loaded.EndDate - CoreDateUtils.Now).TotalDays >= WarningDays)
            return;
        _hasWarned = true;
        CalmMoment.Open<UI_Window_SeasonPassExpirationWarning>(isPlace: static () => PlayerAttention.IsFreeInWorld);
    }

    private void Fail(int number, int status, bool isUnknown, string problem)
    {
        if (!this.Exists() || number != _lastLoad)
            return;
        IsUnknown = isUnknown;
        if (status != NotInTheGame)
            LogError(problem);
    }

    [DebugButton("Expire", "Season Pass", inCloseOnClick: true)]
    public void DoSeasonPassExpiration()
    {
        if (SeasonPass is not { } ended)
            return;
        CoreMessageManager.SendMessage(new SeasonPassExpiredMessage(ended));
        ended.DeInit();
        SeasonPass = null;
        CoreWindowManager.QueueWindow<UI_Window_OkPopup>(CoreWindowManager.QueuePriority.Low, static popup => popup.Setup(
            LocalizationChartData.GetString(LocalizationDefDefines.SEASON_ENDEDTITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.SEASON_ENDED)));
    }

    /// <summary>When the season began, or when its pack came into the shop, if that was later.</summary>
    public DateTime? NewPassDate
    {
        get
        {
            var pack = SeasonPass?.PurchaseDef?.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn.Start;
            return pack > SeasonPass?.StartDate ? pack : SeasonPass?.StartDate;
        }
    }

    private static DateTime ReadDate(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);

    /// <summary>Whether the player has looked at the season since it began.</summary>
    public bool HasSeasonPassBeenVisitedSinceNewPass()
    {
        var start = NewPassDate;
        return start > CoreDateUtils.Now || SeasonPassWindowVisitRecord.LastVisitTime > start;
    }
}
