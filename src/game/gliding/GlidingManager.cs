/// <summary>Settings for gliding, and the updrafts in which the player is.</summary>
public class GlidingManager : SingletonManagerBase<GlidingManager>
{
    public bool _isGlidingAllowed = true;
    public bool _isGlidingOutsideOfUpdraftAllowed = true;
    public GlidingControlsType _glidingControlsType = GlidingControlsType.DoubleTapJump;

    /// <summary>The greatest speed at which a gliding creature sinks.</summary>
    public float _glidingGravityAmount = 6.2f;

    /// <summary>How far a gliding creature tilts in a curve: degrees of roll for each degree left to turn, and the limit.</summary>
    public float _glidingRollAmount = 4, _glidingMaxRollAngle = 90;
    public float _maxSpeedMultiplier = 1.05f;

    /// <summary>The part of a turn that a gliding creature makes in a sixtieth of a second.</summary>
    public float _glideTurnSpeed = 0.02f;

    /// <summary>How fast the lift of an updraft grows, and its limit.</summary>
    public float _updraftAcceleration = 5, _maxUpdraftSpeed = 25;

    /// <summary>How near updrafts for several players show what they need, and how high above them.</summary>
    public float iconDisplayDistance = 30, iconOffset = 3;

    /// <summary>What gliding creatures leave behind the tips of their wings.</summary>
    public SceneObject? wingTrail;

    /// <summary>True once the server has confirmed the current glide in an updraft.</summary>
    [Runtime] public bool passedServerValidation;

    /// <summary>True after the wings changed. The updraft around the player then checks again whether it may carry them.</summary>
    [Runtime] public bool recheckNeeded;

    /// <summary>The updraft that the player entered last.</summary>
    [Runtime] public WindUpdraft? latestUpdraftActingOnPlayer;

    /// <summary>The updrafts for several players near this player.</summary>
    public readonly List<MPWindUpdraft> currentMPWindUpdrafts = [];

    /// <summary>The one of them that the player looks at.</summary>
    public MPWindUpdraft? currentMPWindUpdraft { get; set; }

    /// <summary>Seconds that such an updraft still blows after players have left.</summary>
    public static float sendExitWait => GlobalChartData.GetFloatWithDefID(GlobalDefDefines.UPDRAFTEXITDELAY, 3);

    private int _updraftsActingOnPlayer;
    private bool _hasWingsEquipped;

    /// <summary>Called when the player glides. They need no help about it any more.</summary>
    internal static void EndHelp() => UI_Window_GlideTutorial.OnGlide();

    public static bool IsAvatarLoaded => Avatar_Local.instance.Exists();

    /// <summary>True if gliding is allowed and the player's creature has wings.</summary>
    public bool IsGlidingEnabled => _isGlidingAllowed && Avatar_Local.instance.OrNull() is { HasWings: true };

    /// <summary>True while the player is in an updraft.</summary>
    public bool IsInUpdraft => _updraftsActingOnPlayer > 0;

    /// <summary>
    /// Beside all updrafts, a gliding creature without keys would only sink. If a window has taken them already, its messages needn't wait.
    /// </summary>
    private static bool NeedsKeys => Avatar_Local.instance.OrNull() is { GlideState: ActorBase.EGlideState.Gliding }
        && instance.OrNull() is { IsInUpdraft: false } && TamselInputManager.instance.OrNull() is { HearsMoves: true };

    /// <summary>The server's id of the updraft that the player entered last.</summary>
    public string LatestUpdraftId => latestUpdraftActingOnPlayer.OrNull()?.Get<NetworkedObjectInfo>()?.uuid ?? "";

    public override void MStart()
    {
        base.MStart();
        CoreWindowManager.NeedsKeys = static () => NeedsKeys;
        this.Listen<Message>(CoreEventID.LevelLoaded, _ => _updraftsActingOnPlayer = 0);
        _isGlidingOutsideOfUpdraftAllowed = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.ENABLEGLIDINGOUTSIDEOFUPDRAFT);
    }

    public override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built } avatar && avatar.HasWings != _hasWingsEquipped)
            WingsEquippedCheck(avatar);
        IconUpdate();
    }

    /// <summary>Shows the updraft for several players that is nearest to the middle of the view.</summary>
    public void IconUpdate()
    {
        MPWindUpdraft? chosen = null;
        if (currentMPWindUpdrafts.Count > 0)
        {
            if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { Transform: var view })
                return;
            float most = 0;
            foreach (var updraft in currentMPWindUpdrafts)
            {
                if (!updraft.Exists())
                    continue;
                float straight = Vector3.Dot(view.Forward, (updraft.Transform.Position - view.Position).Normalized());
                if (straight > most || straight == most && chosen.Exists() && updraft.distanceToPlayer < chosen.distanceToPlayer)
                    (chosen, most) = (updraft, straight);
            }
        }
        if (ReferenceEquals(chosen, currentMPWindUpdraft))
            return;
        currentMPWindUpdraft = chosen;
        UI_MPUpdraftIndicator.instance.OrNull()?.Setup();
    }

    public void RemoveUpdraft(MPWindUpdraft inMPWindUpdraft)
    {
        passedServerValidation = false;
        currentMPWindUpdrafts.Remove(inMPWindUpdraft);
        if (currentMPWindUpdrafts.Count == 0)
            UI_MPUpdraftIndicator.instance.OrNull()?.ResetIndicator();
    }

    private void WingsEquippedCheck(Avatar_Local avatar)
    {
        _updraftsActingOnPlayer = 0;
        (recheckNeeded, _hasWingsEquipped) = (true, avatar.HasWings);
        latestUpdraftActingOnPlayer.OrNull()?.ForceOnTriggerEnterCheck(avatar.Transform);
        if (_hasWingsEquipped)
            UI_Window_GlideTutorial.QueueWindow();
    }

    public void IncrementUpdraftCount(WindUpdraft inWindUpdraft)
    {
        latestUpdraftActingOnPlayer = inWindUpdraft;
        _updraftsActingOnPlayer++;
    }

    /// <summary>Called when the player leaves an updraft. This ends the lift of all updrafts that overlap there.</summary>
    public void DecrementUpdraftCount() => (_updraftsActingOnPlayer, latestUpdraftActingOnPlayer) = (0, null);

    /// <summary>Called when an updraft was destroyed.</summary>
    public void ClearUpdrafts() => _updraftsActingOnPlayer = 0;
}
