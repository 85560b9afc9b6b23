/// <summary>Whether and how the player's creature glides.</summary>
public class GlidingManager : SingletonManagerBase<GlidingManager>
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

    /// <summary>How fast an updraft lifts more and more, and at most.</summary>
    public float _updraftAcceleration = 5, _maxUpdraftSpeed = 25;

    /// <summary>The server has agreed to the present glide in an updraft.</summary>
    [Runtime] public bool passedServerValidation;

    /// <summary>The wings have changed: an updraft that the player stands in looks again.</summary>
    [Runtime] public bool recheckNeeded;

    /// <summary>The one that the player came into last.</summary>
    [Runtime] public WindUpdraft? latestUpdraftActingOnPlayer;

    private int _updraftsActingOnPlayer;
    private bool _hasWingsEquipped;

    public static bool IsAvatarLoaded => Avatar_Local.instance.Exists();

    /// <summary>The player's creature is there and has wings, and may use them.</summary>
    public bool IsGlidingEnabled => _isGlidingAllowed && Avatar_Local.instance.OrNull() is { HasWings: true };

    /// <summary>Air that rises carries the player.</summary>
    public bool IsInUpdraft => _updraftsActingOnPlayer > 0;

    /// <summary>What the server calls the updraft that the player came into last.</summary>
    public string LatestUpdraftId => latestUpdraftActingOnPlayer.OrNull()?.Get<NetworkedObjectInfo>()?.uuid ?? "";

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void MStart()
    {
        base.MStart();
        this.Listen<Message>(CoreEventID.LevelLoaded, _ => _updraftsActingOnPlayer = 0);
        _isGlidingOutsideOfUpdraftAllowed = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.ENABLEGLIDINGOUTSIDEOFUPDRAFT);
    }

    public override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built } avatar && avatar.HasWings != _hasWingsEquipped)
            WingsEquippedCheck(avatar);
    }

    private void WingsEquippedCheck(Avatar_Local avatar)
    {
        _updraftsActingOnPlayer = 0;
        (recheckNeeded, _hasWingsEquipped) = (true, avatar.HasWings);
        latestUpdraftActingOnPlayer.OrNull()?.ForceOnTriggerEnterCheck(avatar.Transform);
    }

    // --- Updrafts -----------------------------------------------------------------------------------------------

    public void IncrementUpdraftCount(WindUpdraft inWindUpdraft)
    {
        latestUpdraftActingOnPlayer = inWindUpdraft;
        _updraftsActingOnPlayer++;
    }

    /// <summary>Leaving any of them ends every lift.</summary>
    public void DecrementUpdraftCount() => (_updraftsActingOnPlayer, latestUpdraftActingOnPlayer) = (0, null);

    /// <summary>One of them is gone.</summary>
    public void ClearUpdrafts() => _updraftsActingOnPlayer = 0;
}
