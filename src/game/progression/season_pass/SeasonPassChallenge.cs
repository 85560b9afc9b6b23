/// <inheritdoc cref="ISeasonPassChallenge"/>
public class SeasonPassChallenge : ISeasonPassChallenge
{
    /// <summary>For challenges that don't say how often. Only the server can end them.</summary>
    private const int UnknownRequirement = 999;

    /// <summary>
    /// Null when the def id is unknown or its def lacks this component; the name then reads
    /// "Missing" and the points are 0.
    /// </summary>
    private readonly SeasonPassChallengeDefComponent? _challengeDef;
    private int _progress;

    public SeasonPassChallenge(string inDefId, int inProgress)
    {
        DefId = inDefId;
        _challengeDef = CraftableItemChartData.GetDefWithDefID(inDefId)?.GetComponent<SeasonPassChallengeDefComponent>();
        // A missing def, a null list and an empty one all end here, and the requirement stays at
        // 999. Otherwise the first action alone decides.
        if (_challengeDef is not { actions: [var action, ..] })
            Dbg.LogError("Error getting achievement requirement information");
        else
            Requirement = action.value;
        // Must follow the requirement, because the setter clamps to it: with a requirement of 5, a
        // progress of 8 becomes 5.
        SetState(inProgress);
    }

    public string DefId { get; }
    public string LocalizedName => _challengeDef?.def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Missing";
    public int Progress { get => _progress; set => _progress = Math.Clamp(value, 0, Requirement); }
    /// <summary>
    /// The cast keeps the fraction, so 3 of 4 gives 0.75. A requirement of zero counts as full and
    /// is never divided by.
    /// </summary>
    public float NormalizedProgress => Requirement > 0 ? Maths.Clamp01((float)Progress / Requirement) : 1;
    public int Requirement { get; } = UnknownRequirement;
    public bool IsCompleted => Progress >= Requirement;
    public int AuraPoints => _challengeDef?.auraPointsReward ?? 0;

    public void SetState(int inProgress) => Progress = inProgress;
}
