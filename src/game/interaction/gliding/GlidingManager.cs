/// <summary>Gliding.</summary>
public partial class GlidingManager : SingletonManagerBase<GlidingManager>
{
    public bool _isGlidingOutsideOfUpdraftAllowed = true;
    public float _glidingGravityAmount = 2;
    public float _maxSpeedMultiplier = 1;

    /// <summary>Share of the turn that a glider makes in a frame.</summary>
    public float _glideTurnSpeed = 0.05f;
    public float _glidingRollAmount = 1, _glidingMaxRollAngle = 40;

    /// <summary>The player's creature is there and has wings, and may use them.</summary>
    public bool IsGlidingEnabled => false;
    public bool IsInUpdraft => false;

    /// <summary>The server has agreed to the present glide in an updraft.</summary>
    [Runtime] public bool passedServerValidation;

    /// <summary>What the server calls the updraft that the player came into last.</summary>
    public string LatestUpdraftId => "";
}
