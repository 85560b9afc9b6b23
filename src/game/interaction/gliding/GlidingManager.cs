public enum GlidingControlsType { DoubleTapJump = 3 }

/// <summary>Whether and how the player's creature glides.</summary>
public partial class GlidingManager : SingletonManagerBase<GlidingManager>
{
    public bool _isGlidingAllowed = true;
    public bool _isGlidingOutsideOfUpdraftAllowed = true;
    public GlidingControlsType _glidingControlsType = GlidingControlsType.DoubleTapJump;

    /// <summary>A glider sinks with this speed at most.</summary>
    public float _glidingGravityAmount = 6.2f;

    /// <summary>Degrees of roll for each degree that is still to turn, up to the most.</summary>
    public float _glidingRollAmount = 4, _glidingMaxRollAngle = 90;
    public float _maxSpeedMultiplier = 1.05f;

    /// <summary>Share of the turn that a glider makes in a frame.</summary>
    public float _glideTurnSpeed = 0.02f;

    /// <summary>The player's creature is there and has wings, and may use them.</summary>
    public bool IsGlidingEnabled => _isGlidingAllowed && Avatar_Local.instance.OrNull() is { HasWings: true };

    /// <summary>Air that rises carries the player.</summary>
    public bool IsInUpdraft => false;

    /// <summary>The server has agreed to the present glide in an updraft.</summary>
    [Runtime] public bool passedServerValidation;

    /// <summary>What the server calls the updraft that the player came into last.</summary>
    public string LatestUpdraftId => "";
}
