/// <inheritdoc cref="ISeasonPass"/>
public class SeasonPass : ISeasonPass
{
    private const int ExpectedChallenges = 10;

    /// <summary>
    /// Null if the id has no season definition. Tiers and Challenges then start empty, and
    /// LocalizedName falls back to a fixed text.
    /// </summary>
    private readonly SeasonPassDefComponent? _seasonPassDef;
    private readonly string _uuid;
    /// <summary>
    /// Counts from 0, while the server's tier numbers count from 1. A server value of 0 becomes -1,
    /// which lies outside Tiers just like an index past the last tier, so CurrentTier is null in
    /// both cases.
    /// </summary>
    private int _currentTierIndex;

    /// <param name="inDefId">The season's definition.</param>
    /// <param name="uuid">The server's id for the player's progress.</param>
    /// <param name="inCurrentTier">The number of the current tier. 0 if all are filled.</param>
    /// <param name="inAuraPoints">The points collected for the current tier.</param>
    /// <param name="inHasPremium">Whether the player has the season's pass.</param>
    /// <param name="inEndDate">The end of the season, in UTC.</param>
    public SeasonPass(string inDefId, string uuid, int inCurrentTier, int inAuraPoints, bool inHasPremium, DateTime inEndDate)
    {
        (_uuid, _currentTierIndex, AuraPoints, HasPremium, EndDate) = (uuid, inCurrentTier - 1, inAuraPoints, inHasPremium, inEndDate);
        _seasonPassDef = CraftableItemChartData.GetDefWithDefID(inDefId)?.GetComponent<SeasonPassDefComponent>();
        Tiers = [.. (_seasonPassDef?.tiers.DefIDs ?? []).Select((tier, index) => new SeasonPassTier(this, tier, index + 1))];
        // Progress starts at 0 here; SetupChallenges fills in what the server knows.
        Challenges = [.. (_seasonPassDef?.challenges.DefIDs ?? []).Select(static challenge => new SeasonPassChallenge(challenge, 0))];
        // From here on, messages change this object, even one that was only made to be handed to
        // Update.
        CoreMessageManager.AddListener<SeasonPassChallengeUpdateResponse>(OnChallengeUpdated);
        CoreMessageManager.AddListener<SeasonPassChallengeCompleteResponse>(OnChallengeCompleted);
        CoreMessageManager.AddListener<InventoryItemAddedEvent>(OnInventoryItemAdded);
        CoreMessageManager.AddListener<SeasonPassTierPurchasedMessage>(OnTierPurchased);
    }

    /// <summary>
    /// Must be called when the object is no longer used. Until then its handlers go on counting
    /// points and sending messages.
    /// </summary>
    public void DeInit()
    {
        CoreMessageManager.RemoveListener<SeasonPassChallengeUpdateResponse>(OnChallengeUpdated);
        CoreMessageManager.RemoveListener<SeasonPassChallengeCompleteResponse>(OnChallengeCompleted);
        CoreMessageManager.RemoveListener<InventoryItemAddedEvent>(OnInventoryItemAdded);
        CoreMessageManager.RemoveListener<SeasonPassTierPurchasedMessage>(OnTierPurchased);
    }

    public bool HasPremium { get; private set; }
    public int AuraPoints { get; private set; }
    public string DefId => _seasonPassDef?.defID ?? "";
    public string Uuid => _uuid;
    public BaseDef? PurchaseDef => _seasonPassDef?.PurchaseableDef;
    public List<ISeasonPassTier> Tiers { get; }
    public ISeasonPassTier? CurrentTier => Tiers.ElementAtOrDefault(_currentTierIndex);
    public List<ISeasonPassChallenge> Challenges { get; }
    /// <summary>
    /// The number only reserves space; the list can grow beyond it.
    /// </summary>
    public List<ISeasonPassChallenge> AvailableChallenges { get; } = new(ExpectedChallenges);
    public string LocalizedName => _seasonPassDef?.def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Missing";
    public DateTime StartDate { get; init; }
    public DateTime EndDate { get; }
    /// <summary>
    /// With 20 tiers and index 5, five are filled and this gives 0.25. The null check also covers
    /// an empty Tiers, so there is no division by zero.
    /// </summary>
    public float NormalizedProgress => CurrentTier is null ? 1 : (float)_currentTierIndex / Tiers.Count;

    /// <summary>Takes over the challenges as the server lists them.</summary>
    public void SetupChallenges(SeasonSrvHandler.ChallengeItem[]? current, SeasonSrvHandler.ChallengeItem[]? completed)
    {
        // Entries are appended without emptying AvailableChallenges first, so this expects an
        // object that hasn't been set up yet.
        foreach (var item in current ?? [])
        {
            var challenge = FindOrAdd(item.def_id);
            challenge.Progress = item.progress_count;
            AvailableChallenges.Add(challenge);
        }
        foreach (var item in completed ?? [])
        {
            var challenge = FindOrAdd(item.def_id);
            // A finished challenge counts as full whatever count the server lists, and it doesn't
            // become available.
            challenge.Progress = challenge.Requirement;
        }
    }

    /// <summary>Takes over the player's progress from a newer copy of the same season. Open windows go on with these tiers and challenges.</summary>
    internal void Update(SeasonPass newer)
    {
        (_currentTierIndex, AuraPoints, HasPremium) = (newer._currentTierIndex, newer.AuraPoints, newer.HasPremium);
        // Progress is copied into the objects already held here, so references to them stay valid.
        // Challenges that the newer copy lacks are kept.
        foreach (var challenge in newer.Challenges)
            FindOrAdd(challenge.DefId).Progress = challenge.Progress;
        AvailableChallenges.Clear();
        // Looks up this object's own challenges instead of taking the newer copy's, so that both
        // lists share one object per id and later progress shows in both.
        AvailableChallenges.AddRange(newer.AvailableChallenges.Select(challenge => FindOrAdd(challenge.DefId)));
        CoreMessageManager.SendMessage(new SeasonPassProgressMessage());
    }

    private ISeasonPassChallenge FindOrAdd(string defId)
    {
        // Keeps one object per id in Challenges.
        if (Challenges.Find(known => known.DefId == defId) is { } challenge)
            return challenge;
        challenge = new SeasonPassChallenge(defId, 0);
        Challenges.Add(challenge);
        return challenge;
    }

    private ISeasonPassChallenge? FindAvailable(string defId)
    {
        var challenge = AvailableChallenges.Find(open => open.DefId == defId);
        // After a lost connection, the server may speak of a new week's challenges before the season is loaded again.
        if (challenge is null && SeasonPassManager.instance.OrNull() is not { NeedsLoading: true })
            Dbg.LogError("Updated challenge not found in available challenges!!!");
        return challenge;
    }

    private void OnChallengeUpdated(SeasonPassChallengeUpdateResponse message)
    {
        if (FindAvailable(message.defId) is not { } challenge)
            return;
        // The message carries the total count, not an increase, so it replaces the old value. An
        // equal count is accepted; a lower one is logged and ignored.
        if (message.progressCount >= challenge.Progress)
            challenge.Progress = message.progressCount;
        else
            Dbg.LogError("Updated challenge has lower progress than current progress!!!");
    }

    private void OnChallengeCompleted(SeasonPassChallengeCompleteResponse message)
    {
        if (FindAvailable(message.defId) is not { } challenge)
            return;
        challenge.Progress = challenge.Requirement;
        OnAuraPointsReceived(message.auraPointsAwarded);
        // Once the challenge is off the list, a repeated completion message no longer finds it and
        // adds no points.
        AvailableChallenges.Remove(challenge);
        if (message.hasNewChallenge)
            AvailableChallenges.Add(FindOrAdd(message.newChallengeDefId));
    }

    private void OnAuraPointsReceived(int points)
    {
        AuraPoints += points;
        // One gain can fill several tiers. If the current tier and the next need 100 points each,
        // 250 points fill both and leave 50 for the third. After the last tier CurrentTier is
        // null, which ends the loop and leaves the rest in AuraPoints.
        while (CurrentTier is { } tier && AuraPoints >= tier.LocalRequiredAuraPoints)
        {
            AuraPoints -= tier.LocalRequiredAuraPoints;
            // Whoever hears this still sees the filled tier as the current one.
            CoreMessageManager.SendMessage(new SeasonPassTierCompletedMessage(tier));
            _currentTierIndex++;
        }
        // Sent once after the loop, also when no tier was filled, so listeners see the final tier
        // and points.
        CoreMessageManager.SendMessage(new SeasonPassProgressMessage());
    }

    /// <summary>
    /// A purchase arrives as points and goes through the same loop, so bought tiers are completed
    /// and announced like earned ones.
    /// </summary>
    private void OnTierPurchased(SeasonPassTierPurchasedMessage message) => OnAuraPointsReceived(message.AuraPointsReceived);

    private void OnInventoryItemAdded(InventoryItemAddedEvent message)
    {
        // The season's pass is recognised by an inventory item that has the season's own
        // definition id; other items are ignored.
        if (message.Item.defID != DefId)
            return;
        HasPremium = true;
        CoreMessageManager.SendMessage(new SeasonPassPurchasedMessage());
    }
}
