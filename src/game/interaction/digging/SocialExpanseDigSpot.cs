using EInteractableMessage = Interactable.EInteractableMessage;

/// <summary>
/// Loose earth in which players dig for finds. Shows the digging: the creature turns to the spot, earth flies, and the camera looks from the
/// side. The interactable on the same object does the rest.
/// </summary>
public class SocialExpanseDigSpot : BehaviourBase
{
    [ChartDef("BundleID")] public string digBundleID = "";
    [ChartDef("BundleID")] public string smokePuffBundleID = "";
    public SocialExpanseDigSpotSettings socialExpanseDigSpotSetting;

    /// <summary>How long the creature digs if a graph asks for it, in seconds.</summary>
    private const float GameSeconds = 1.8f;

    /// <summary>Below this speed the creature counts as standing, in metres per second.</summary>
    private const float StandingSpeed = 0.1f;

    private readonly DigCamera _camera = new();
    private List<ParticleEffect> _digFX = [], _smokePuffFX = [];
    private Interactable? _interactable;
    private Routine? _alignRoutine, _moveCameraRoutine, _waitForJumpLandRoutine;
    private bool _isLoadingDigFX, _playsDigFX, _finished;

    private bool IsCurrent => _interactable.Exists() && ReferenceEquals(InteractionManager.instance.OrNull()?.CurrentInteractable, _interactable);

    protected override void OnStart()
    {
        this.Listen<InteractableInteractedMessage>(OnInteractableInteracted);
        _interactable = Get<Interactable>();
        if (_interactable.Exists())
            _interactable.isSocialExpanseDigSpot = true;
        PlayDigFX(false);
    }

    /// <summary>The spot is back on the next day.</summary>
    protected override void OnEnable() => _finished = false;

    protected override void OnDisable()
    {
        // Without the spot, nobody would give the camera back.
        if (_camera.IsTaken)
            _camera.GiveBack();
        foreach (var effect in _digFX.Concat(_smokePuffFX))
            effect.OrNull()?.SceneObject.Destroy();
        (_digFX, _smokePuffFX) = ([], []);
    }

    protected override void OnDestroy() => CleanupRoutines();

    private void OnInteractableInteracted(InteractableInteractedMessage message)
    {
        if (_finished || !IsCurrent || Avatar_Local.instance.OrNull() is not { } player)
            return;
        if (message.InteractableMessage == EInteractableMessage.Start)
        {
            _moveCameraRoutine?.Stop();
            _waitForJumpLandRoutine?.Stop();
            if (IsStanding(player))
                StartDig();
            else
                _waitForJumpLandRoutine = StartRoutine(WaitForJumpLandRoutine(player));
            _moveCameraRoutine = StartRoutine(MoveCamera(inActivate: true));
            return;
        }
        player.AnimationFinishLoop(true);
        PlayDigFX(false);
        CleanupRoutines();
        _moveCameraRoutine = StartRoutine(MoveCamera(inActivate: false));
        if (message.InteractableMessage != EInteractableMessage.Finish)
            return;
        _finished = true;
        _interactable.OrNull()?.Enabled = false;
        PlaySmokePuff();
    }

    public void StartDig()
    {
        Avatar_Local.instance.OrNull()?.AnimationDig(true);
        PlayDigFX(true);
        _alignRoutine = StartRoutine(AlignToDigSpot());
    }

    /// <summary>Digs without an interactable. Used where a quest says what is in the ground.</summary>
    public void StartGame(StartGameDigSpot game)
    {
        if (!SceneObject.Active)
        {
            game.GameOver();
            return;
        }
        StartDig();
        StartRoutine(EndLater());

        IEnumerator EndLater()
        {
            try
            {
                yield return Wait.Seconds(GameSeconds);
                PlayDigFX(false);
                PlaySmokePuff();
            }
            finally
            {
                // The server may count an earlier find only now, and the spot disappears. Nothing else would let the player move again.
                Avatar_Local.instance.OrNull()?.AnimationFinishLoop(true);
                game.GameOver();
            }
        }
    }

    /// <summary>A creature that still walks or lands would go on with that, and never begin to dig. Others would see it get up again.</summary>
    private static bool IsStanding(Avatar_Local player) =>
        player.IsGrounded && (player.MoverCharController.OrNull()?.Velocity.Length() ?? 0) <= StandingSpeed;

    private IEnumerator WaitForJumpLandRoutine(Avatar_Local player)
    {
        while (player.Exists() && !IsStanding(player))
            yield return null;
        yield return null;
        StartDig();
    }

    private IEnumerator AlignToDigSpot()
    {
        var player = Avatar_Local.instance!.Transform;
        var (start, end) = (player.Rotation, Rotations.Look((Transform.Position - player.Position) with { Y = 0 }));
        float whole = socialExpanseDigSpotSetting.alignSpeed;
        for (float left = whole; left > 0 && player.Exists(); left -= Clock.DeltaTime)
        {
            player.Rotation = Quaternion.Slerp(end, start, left / whole);
            yield return null;
        }
    }

    /// <summary>Moves the camera to the side of the digging creature, or back. Any key ends the move, and the digging too.</summary>
    private IEnumerator MoveCamera(bool inActivate)
    {
        if (inActivate ? !_camera.TryTake(Transform.Position, socialExpanseDigSpotSetting) : !_camera.TryTurnBack(socialExpanseDigSpotSetting))
            yield break;
        while (!_camera.Advance())
        {
            if (Devices.AnyPressed || !IsCurrent)
            {
                Interrupted();
                yield break;
            }
            yield return null;
        }
        if (!inActivate)
        {
            _camera.GiveBack();
            yield break;
        }
        // The player's bolt of light may hit something meanwhile. They then count as using that, and nobody tells this spot when they stop digging.
        while (IsCurrent)
            yield return null;
        Interrupted();
    }

    public void Interrupted()
    {
        _alignRoutine?.Stop();
        // Players who have jumped would begin to dig when they land, and nothing would end it.
        _waitForJumpLandRoutine?.Stop();
        Avatar_Local.instance.OrNull()?.AnimationFinishLoop(true);
        PlayDigFX(false);
        _camera.GiveBack();
        if (InteractionManager.instance.OrNull() is { } manager && manager.CurrentInteractable.OrNull() is { interacting: true })
            manager.RequestInteraction(EInteractableMessage.Cancel);
    }

    public void CleanupRoutines()
    {
        _alignRoutine?.Stop();
        _moveCameraRoutine?.Stop();
        _waitForJumpLandRoutine?.Stop();
    }

    public void PlayDigFX(bool inPlay)
    {
        _playsDigFX = inPlay;
        if (_digFX.Count > 0)
            PlayFx(_digFX, inPlay);
        else if (!_isLoadingDigFX)
        {
            _isLoadingDigFX = Load(digBundleID, effects =>
            {
                (_digFX, _isLoadingDigFX) = (effects, false);
                PlayFx(_digFX, _playsDigFX);
            });
        }
    }

    public static void PlayFx(List<ParticleEffect> inParticleSystem, bool inPlay)
    {
        foreach (var effect in inParticleSystem.Where(static effect => effect.Exists()))
        {
            effect.Emits = inPlay;
            if (inPlay)
                effect.Play();
            else
                effect.Stop();
        }
    }

    public void PlaySmokePuff() => Load(smokePuffBundleID, effects => PlayFx(_smokePuffFX = effects, true));

    /// <returns>False if there is no such effect.</returns>
    private bool Load(string bundleDefId, Action<List<ParticleEffect>> loaded)
    {
        if (!BaseDef.isValidDefID(bundleDefId) || BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(bundleDefId) is not { } bundle)
            return false;
        SceneObject.InstantiateBundledAsset<SceneObject>(bundle.BundleID, Transform, true, effect =>
        {
            if (effect.Exists())
                loaded(effect.GetAllInChildren<ParticleEffect>(inactive: true));
        });
        return true;
    }
}
