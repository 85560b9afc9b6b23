namespace MiniGames;

/// <summary>Changes how far shadows are drawn as long as a game's level is loaded. A near distance makes them sharper.</summary>
public class QualitySettingsOverride : BehaviourBase
{
    [Authored]
    public record OverrideValues
    {
        public float shadowDistance = 20;
    }

    public OverrideValues overrides = new();

    /// <summary>The values from before; null if this object has not changed them.</summary>
    private OverrideValues? _savedValues;

    protected override void OnStart() => Override();

    /// <summary>A quality that the player chooses during the game has a shadow distance of its own. That one comes back after the game.</summary>
    protected override void OnUpdate()
    {
        if (DrawQuality.ShadowDistance != overrides.shadowDistance)
            Override();
    }

    private void Override()
    {
        _savedValues = new OverrideValues { shadowDistance = DrawQuality.ShadowDistance };
        DrawQuality.ShadowDistance = overrides.shadowDistance;
    }

    protected override void OnDestroy()
    {
        if (_savedValues is not null)
            DrawQuality.ShadowDistance = _savedValues.shadowDistance;
    }
}
