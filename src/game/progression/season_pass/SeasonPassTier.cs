/// <inheritdoc cref="ISeasonPassTier"/>
public class SeasonPassTier : ISeasonPassTier
{
    private readonly ISeasonPass _seasonPass;
    private readonly SeasonPassTierDefComponent? _tierDef;

    /// <summary>
    /// The season is kept because progress is worked out from it on every read; the tier stores
    /// none of its own.
    /// </summary>
    public SeasonPassTier(ISeasonPass inSeasonPass, string inDefId, int inTierNumber)
    {
        (_seasonPass, DefId, TierNumber) = (inSeasonPass, inDefId, inTierNumber);
        _tierDef = CraftableItemChartData.GetDefWithDefID(inDefId)?.GetComponent<SeasonPassTierDefComponent>();
        // Without a def the tier needs no points, so it counts as completed.
        LocalRequiredAuraPoints = _tierDef?.requiredAuraPoints ?? 0;
    }

    public string DefId { get; }
    public int TierNumber { get; }
    public bool IsFree => _tierDef?.isFree == true;

    /// <summary>
    /// The season's points count within its current tier. With tier 3 current and 40 of 100 points,
    /// tier 2 reads as full, tier 3 as 40 and tier 4 as 0. No current tier means that all are full.
    /// </summary>
    public int Progress => _seasonPass.CurrentTier is not { } current || TierNumber < current.TierNumber ? LocalRequiredAuraPoints
        : TierNumber == current.TierNumber ? Math.Clamp(_seasonPass.AuraPoints, 0, LocalRequiredAuraPoints)
        : 0;

    public float NormalizedProgress => LocalRequiredAuraPoints > 0 ? Maths.Clamp01((float)Progress / LocalRequiredAuraPoints) : 1;
    public bool IsCompleted => Progress >= LocalRequiredAuraPoints;
    public bool IsCurrent => _seasonPass.CurrentTier == this;
    public int TotalRequiredAuraPoints => LocalRequiredAuraPoints;
    public int LocalRequiredAuraPoints { get; }
    /// <summary>
    /// Covers this tier alone, not those before it.
    /// </summary>
    public int UnlockCost => (LocalRequiredAuraPoints - Progress) * GlobalChartData.GetIntWithDefID(GlobalDefDefines.SEASONPASS_AURAPOINTCOST, 0);
    public BundlePackDefComponent.CraftableItemsEntry? Reward => _tierDef?.Reward;
}
