using Completed = XPUpdateServerMessage.CompletedLevel;

/// <summary>
/// Shows on the HUD how the player gains experience: diamonds fly from the creature to the level, its ring fills, and new levels bring their
/// rewards. What comes meanwhile is shown afterwards.
/// </summary>
public class UI_GainXPFX : BehaviourBase
{
    private const int StartDelay = 400, DiamondInterval = 50, LevelUpPause = 1000, RewardDelay = 500;
    private const float Flight = 0.4f, LookAhead = 0.1f, FullTurn = 360;

    private const float PunchSeconds = 0.5f, PunchSize = 1.25f;

    /// <summary>The layer of the labels and diamonds.</summary>
    [Authored] private Rect _parent;
    [Authored] private UI_Window _window;

    /// <summary>The place on the HUD to which the diamonds fly.</summary>
    [Authored] private Rect _fxTarget;
    [Authored] private Rect _fxTemplate;
    [Authored] private int _maxEffectCount = 20;

    /// <summary>The gain of experience that stands for the right end of <see cref="_effectCountCurve"/>.</summary>
    [Authored] private int _maxExpectedXP = 1000;

    /// <summary>Which share of the diamonds flies, depending on how much experience the player gains.</summary>
    [Authored] private Curve _effectCountCurve = Curve.Linear();
    [Authored] private Rect? _shakeTarget;
    [Authored] private KxTextLabel _levelText;
    [Authored] private KxImage _levelProgressBar;

    /// <summary>The animations that play at the level's ring on the HUD.</summary>
    [Authored] private List<PropertyTweenAnimator> _xpIndicatorFX = [];

    /// <summary>An ornament that turns around the ring while the ring fills.</summary>
    [Authored] private Rect? _xpIndicatorRotateTarget;
    [Authored] private UI_XPGainLabel _xpGainLabel;
    [Authored] private TamselAudioInfo? _diamondLaunchAudioInfo;
    [Authored] private TamselAudioInfo? _diamondArriveAudioInfo;
    [Authored] private TamselAudioInfo? _xpProgressAudioInfo;
    [Authored] private TamselAudioInfo? _levelUpAudio;

    private readonly Queue<XPUpdateMessage> _xpMessageQueue = [];
    private readonly List<SceneObject> _diamonds = [], _labels = [];
    private bool _xpSequencePlaying;

    private static GainXPFX? CreatureEffects => Avatar_Local.instance.OrNull()?.Get<GainXPFX>();

    protected override void OnStart()
    {
        if (UserManager.Me is { } me)
            this.Listen<XPUpdateMessage>(OnXPGained, me.UUID);
    }

    public void OnXPGained(XPUpdateMessage inMessage)
    {
        if (_window.canvas.OrNull() is not { Enabled: true })
            return;
        _xpMessageQueue.Enqueue(inMessage);
        if (!_xpSequencePlaying)
            PlayAll().FireAndForget();
    }

    private async Task PlayAll()
    {
        _xpSequencePlaying = true;
        try
        {
            // Behind the loading screen, the diamonds would only be heard.
            await Pause.Until(static () => !CoreLoadingManager.ProgressScreenIsVisible);
            while (this.Exists() && _xpMessageQueue.TryDequeue(out var next))
                await PlayXPEffects(next);
        }
        finally
        {
            _xpSequencePlaying = false;
        }
    }

    public async Task PlayXPEffects(XPUpdateMessage inMessage)
    {
        _levelProgressBar.FillAmount = inMessage.PrevLevel.NormalizedProgress;
        SpawnEffectsFromAvatar(inMessage.XPGained).FireAndForget();
        await Pause.Milliseconds(StartDelay);
        if (this.Exists())
            await PlayIndicatorFX(inMessage.PrevLevel, inMessage.CurLevel, inMessage.CompletedLevels);
        if (inMessage.CompletedLevels.Count > 0)
            await Pause.Milliseconds(RewardDelay);
        // The rewards belong to the player, whatever has happened to the HUD.
        ShowRewards(inMessage.CompletedLevels);
    }

    /// <summary>Takes a copy that isn't in use, or makes a new one.</summary>
    private static SceneObject Take(List<SceneObject> pool, SceneObject template, Rect parent)
    {
        if (pool.Find(static copy => !copy.ActiveSelf).OrNull() is { } free)
            return free;
        var made = template.Copy(parent.SceneObject, active: false);
        pool.Add(made);
        return made;
    }

    public async Task SpawnEffectsFromAvatar(int inXPGained)
    {
        if (CreatureEffects.OrNull() is not { } effects)
            return;
        effects.PlayXPFX();
        var label = Take(_labels, _xpGainLabel.SceneObject, _parent);
        label.Transform.LocalPosition = new Vector3(GetOriginPosition(), 0);
        label.Get<UI_XPGainLabel>()!.Setup(inXPGained);
        label.SetActive(true);
        float share = _effectCountCurve.Evaluate(Maths.Clamp01((float)inXPGained / _maxExpectedXP));
        for (int left = (int)MathF.Ceiling(share * _maxEffectCount); left > 0 && this.Exists(); left--)
        {
            SpawnEffectFromAvatar();
            await Pause.Milliseconds(DiamondInterval);
        }
    }

    public void SpawnEffectFromAvatar()
    {
        var start = new Vector3(GetOriginPosition(), 0);
        var end = _parent.ToLocal(_fxTarget.Position) with { Z = 0 };
        var diamond = Take(_diamonds, _fxTemplate.SceneObject, _parent);
        (diamond.Transform.LocalPosition, diamond.Transform.LocalScale) = (start, Vector3.One);
        diamond.SetActive(true);
        _diamondLaunchAudioInfo?.Play(SceneObject);
        Vector3 bend = new((start.X + end.X) / 2, start.Y + Rng.Range(0.3f, 0.8f) * (end.Y - start.Y), 0);
        diamond.Transform.TweenPath([bend, end], Flight, local: true, PathFacing.Flat, LookAhead).Eased(Ease.Linear).OnComplete(() =>
        {
            _diamondArriveAudioInfo?.Play(SceneObject);
            diamond.SetActive(false);
        });
    }

    /// <summary>The place of the player's creature on the screen. The middle if it can't be seen.</summary>
    public Vector2 GetOriginPosition() =>
        Avatar_Local.instance.OrNull() is { MeshesAreVisible: true, CameraLookBody: var body } && body.Exists()
            && PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera
            ? CoreSharedUtils.WorldToCanvasPosition(_parent, camera, body.Position) : Vector2.Zero;

    public async Task PlayIndicatorFX(IPlayerLevel inPrevLevel, IPlayerLevel inCurLevel, List<Completed> inCompletedLevels)
    {
        for (int i = 0; i < inCompletedLevels.Count && this.Exists(); i++)
        {
            int level = i;
            await Fill(i == 0 ? inPrevLevel.NormalizedProgress : 0, 1, () => LevelUp(level, inCurLevel, inCompletedLevels));
        }
        if (this.Exists())
            await Fill(inCompletedLevels.Count == 0 ? inPrevLevel.NormalizedProgress : 0, inCurLevel.NormalizedProgress, null);
    }

    /// <param name="from">The filled share of the ring at the start.</param>
    /// <param name="to">The filled share at the end.</param>
    /// <param name="levelUp">What happens when the ring is full. Null if it doesn't get full.</param>
    private async Task Fill(float from, float to, Action? levelUp)
    {
        float seconds = Maths.Clamp01(to - from);
        _xpIndicatorFX.ForEach(static animation => animation.PlayTweenForward());
        _xpProgressAudioInfo?.Play(SceneObject);
        Show(from);
        var steps = Tweens.Sequence(this).Append(Tweens.Run(from, to, seconds, Show, this));
        if (_shakeTarget.Exists() && seconds > 0)
            steps.Join(_shakeTarget.ShakeAnchoredPosition(new Vector2(0.5f + 2.5f * seconds), seconds, (int)(5 + 10 * seconds)));
        if (levelUp is not null)
            steps.Call(levelUp).Append(_levelText.Transform.PunchScale(new Vector3(PunchSize), PunchSeconds, vibrato: 1, elasticity: 0));
        await Pause.Milliseconds((int)(seconds * 1000) + (levelUp is null ? 0 : LevelUpPause));
    }

    private void Show(float progress)
    {
        _levelProgressBar.FillAmount = progress;
        _xpIndicatorRotateTarget.OrNull()?.LocalAngles = new Vector3(0, 0, FullTurn * (1 - progress));
    }

    private void LevelUp(int index, IPlayerLevel current, List<Completed> completed)
    {
        _levelText.Text = $"{(index + 1 < completed.Count ? completed[index + 1].level : current.LevelNumber)}";
        Show(0);
        CreatureEffects.OrNull()?.PlayLevelupFX();
        _levelUpAudio?.Play(SceneObject);
        // The player may have logged out while the ring filled.
        NotificationManager.instance.OrNull()?.AddLevelUpNotification(completed[index], current);
    }

    public void ShowRewards(List<Completed> inCompletedLevels)
    {
        XPUpdateServerMessage.Reward[] rewards = [.. inCompletedLevels.Select(static level => level.reward).OfType<XPUpdateServerMessage.Reward>()];
        if (rewards.Length > 0)
        {
            GiftManager.instance.OrNull()?.ShowAndRedeem(new GiftManager.GiftInfo(rewards.Length,
                [.. rewards.Select(static reward => reward.rewardItemId)], [.. rewards.Select(static reward => reward.rewardQuantity)]));
        }
    }
}
