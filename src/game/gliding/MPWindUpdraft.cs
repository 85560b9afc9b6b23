/// <summary>
/// An updraft that blows only while enough players stand in it. The server counts them. A diamond on the plate lights up for each.
/// </summary>
public partial class MPWindUpdraft : WindUpdraft
{
    /// <summary>
    /// The value is the number of players itself, because Required casts it. DEBUG lets one player
    /// suffice, and shares the picture and the diamonds of TWO.
    /// </summary>
    public enum ENumPlayerRequired { DEBUG = 1, TWO = 2, THREE = 3, FOUR = 4, FIVE = 5 }

    public MPWindUpdraftAudio? mpUpdraftAudio;
    public ENumPlayerRequired numberOfPlayersRequired = ENumPlayerRequired.TWO;

    /// <summary>The light of the plate.</summary>
    public PropertyTweenAnimator? highlightPlate;
    public TamselAudioEmitter? highlightPlateAudio;
    public float EnableUpdraftDelaySec = 0.5f;
    public float EnableHighlightPlateDelaySec = 0.25f, DisableHighlightPlateDelaySec = 0.25f;

    private NetworkedObjectInfo? _networkedObjectInfo;
    private List<PropertyTweenAnimator>? _diamonds;
    private CountdownTimer? _endUpdraftCountdownTimer;
    /// <summary>
    /// The last count from the server, also kept while the diamonds are still loading. Entering and
    /// leaving do not change it here.
    /// </summary>
    private int _numPlayersInUpdraft;
    private bool _canDisplayIcon, _isHighlightPlateEnabled = true;

    /// <summary>The square of the distance to the player.</summary>
    public float distanceToPlayer { get; private set; }

    /// <summary>The picture that says how many players it needs.</summary>
    public string imageDefId { get; private set; } = "";

    private int Required => (int)numberOfPlayersRequired;

    protected override void MStart()
    {
        base.MStart();
        _networkedObjectInfo = Get<NetworkedObjectInfo>();
        // Without an id from the server no counts arrive, and none of the player's steps in or out
        // are sent.
        if (_networkedObjectInfo.OrNull() is { uuid.Length: > 0 } info)
        {
            this.Listen<WorldObjectGlideEnterExitMessage>(message => DoUpdateNumPlayersInVolume(message.numPlayersInVolume), info.uuid);
            this.Listen<RoomJoinSuccessMessage>(message => OnRoomJoined(message, info.uuid));
        }
        (imageDefId, string diamonds) = numberOfPlayersRequired switch
        {
            ENumPlayerRequired.THREE => (ImageDefDefines.UPDRAFT_THREE, BundleIDDefDefines.UPDRAFT_THREEDIAMONDS),
            ENumPlayerRequired.FOUR => (ImageDefDefines.UPDRAFT_FOUR, BundleIDDefDefines.UPDRAFT_FOURDIAMONDS),
            ENumPlayerRequired.FIVE => (ImageDefDefines.UPDRAFT_FIVE, BundleIDDefDefines.UPDRAFT_FIVEDIAMONDS),
            _ => (ImageDefDefines.UPDRAFT_TWO, BundleIDDefDefines.UPDRAFT_TWODIAMONDS),
        };
        // If the bundle has no definition, TakeDiamonds is not called, and the updraft goes on
        // blowing without counting players.
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(diamonds) is { } bundle)
        {
            // The diamonds are placed beside the plate, under its parent. Without a plate or a
            // parent they go under the updraft itself.
            var plate = highlightPlate.Exists() ? highlightPlate.SceneObject.Parent.OrNull()?.Transform : null;
            SceneObject.InstantiateBundledAsset<SceneObject>(bundle.BundleID, plate.OrNull() ?? Transform, true, TakeDiamonds);
        }
        CollectParticles();
    }

    private void OnRoomJoined(RoomJoinSuccessMessage message, string id)
    {
        if (!message.IsReturn)
            return;
        // The callback is kept for later, when the updraft may be gone or already empty, so it
        // checks both. A count of 0 then darkens the diamonds and starts the warning if the air is
        // blowing.
        FormerRoom.Add(XtCmd.WorldObjectGlideEnterExit, id, () =>
        {
            if (this.Exists() && _numPlayersInUpdraft > 0)
                DoUpdateNumPlayersInVolume(0);
        });
        // A player who already stands inside does not enter again, so the server is told here.
        if (IsPlayerInside)
            SendGlideEnterExitMessage(true);
    }

    /// <summary>Until the diamonds are there, this is an ordinary updraft.</summary>
    private void TakeDiamonds(SceneObject set)
    {
        if (!set.Exists())
            return;
        // The updraft may be destroyed while its diamonds load. Nobody else would remove them
        // then.
        if (!this.Exists())
        {
            set.Destroy();
            return;
        }
        _diamonds = set.GetAllInChildren<PropertyTweenAnimator>(inactive: true);
        // This goes through the property, so the plate plays its tween backward and its sound for
        // going dark.
        isUpdraftEnabled = isHighlightPlateEnabled = false;
        _endUpdraftCountdownTimer = SceneObject.GetOrAdd<CountdownTimer>();
        // The interval stays at one second, which Blink relies on when it compares its number with
        // the seconds of the wait.
        _endUpdraftCountdownTimer.CountdownDuration = GlidingManager.sendExitWait;
        _endUpdraftCountdownTimer.OnCountdownTicked += EndUpdraft_CountdownTick;
        _endUpdraftCountdownTimer.OnCountdownCompleted += EndUpdraft_CountdownCompleted;
        // Players may be in the updraft before its diamonds have loaded. Counting them again lets the diamonds show them.
        int players = _numPlayersInUpdraft;
        // DoUpdateNumPlayersInVolume only moves diamonds whose state differs from the former
        // count. With the old count left in place, it would light none.
        _numPlayersInUpdraft = 0;
        if (players > 0)
            DoUpdateNumPlayersInVolume(players);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        GlidingManager.instance.OrNull()?.RemoveUpdraft(this);
    }

    protected override void EnterUpdraftRune()
    {
        // Only reports the step. The answer comes as a count for all players, through the message
        // that MStart listens to.
        SendGlideEnterExitMessage(true);
        base.EnterUpdraftRune();
    }

    protected override void ExitUpdraftRune()
    {
        base.ExitUpdraftRune();
        SendGlideEnterExitMessage(false);
    }

    public void SendGlideEnterExitMessage(bool inIsEntering)
    {
        if (_networkedObjectInfo.OrNull() is { uuid.Length: > 0 } info)
            WorldXtHandler.RequestGlideEnterExit(info.uuid, inIsEntering);
    }

    protected override void TriggerStay(Collider other)
    {
        // While the air is off, an earlier confirmation is taken back. ActorGlide then asks the
        // server again at the next start of a glide in the updraft.
        if (!isUpdraftEnabled)
            GlidingManager.instance.OrNull()?.passedServerValidation = false;
    }

    /// <summary>
    /// Takes the whole count, not a change, so the same count may come twice. Depending on it, the
    /// air is switched on after a delay, kept, or ended with a warning.
    /// </summary>
    public void DoUpdateNumPlayersInVolume(int inNumPlayersInVolume)
    {
        int before = _numPlayersInUpdraft;
        _numPlayersInUpdraft = inNumPlayersInVolume;
        // The count is already stored, and TakeDiamonds applies it later.
        if (_diamonds is null)
            return;
        for (int i = 0; i < _diamonds.Count; i++)
        {
            // Compares whether diamond i is lit now with whether it was lit before. From 1 player
            // to 3, diamond 0 stays as it is, while 1 and 2 light up. Players beyond the number of
            // diamonds change nothing here.
            if (i < inNumPlayersInVolume == i < before)
                continue;
            if (i < inNumPlayersInVolume)
                _diamonds[i].PlayTweenForward();
            else
                _diamonds[i].PlayTweenBackward();
        }
        if (inNumPlayersInVolume >= Required)
        {
            if (!isUpdraftEnabled)
            {
                // Players may leave during the delay, so the count is checked again when it ends.
                // The |= can only switch on, and so a late call does not end an updraft that blows
                // already. By default the plate lights up after 0.25 seconds and the air follows
                // at 0.5.
                Tweens.Call(EnableUpdraftDelaySec, () => isUpdraftEnabled |= _numPlayersInUpdraft >= Required, this);
                Tweens.Call(EnableHighlightPlateDelaySec, () => isHighlightPlateEnabled |= _numPlayersInUpdraft >= Required, this);
            }
            // Also runs when no warning is active. It then just gives the air its own colours.
            StopWarning();
        }
        else if (isUpdraftEnabled)
            Warn();
        // Players light up the plate, and some seconds later the air rises. If one of them leaves before that, the plate goes dark again.
        else
            isHighlightPlateEnabled = false;
        PlayDiamondChangeAudio(inNumPlayersInVolume, before);
    }

    private void PlayDiamondChangeAudio(int now, int before)
    {
        if (!mpUpdraftAudio.Exists() || now == before)
            return;
        // The full sound wins once enough players are there. Below that, the index is the diamond
        // that changed last: from 1 to 2 players plays entry 1 of PlateCrystalOn, and from 2 to 1
        // plays entry 1 of PlateCrystalOff. An index beyond the list gives no sound.
        var sound = now >= Required ? mpUpdraftAudio.PlateCrystalFull
            : now > before ? mpUpdraftAudio.PlateCrystalOn.ElementAtOrDefault(now - 1) : mpUpdraftAudio.PlateCrystalOff.ElementAtOrDefault(now);
        sound?.Play(SceneObject);
    }

    public bool isHighlightPlateEnabled
    {
        get => _isHighlightPlateEnabled;
        set
        {
            // Several delayed calls may set the same value. Without this check, each would start
            // the tween and the sound again.
            if (_isHighlightPlateEnabled == value)
                return;
            _isHighlightPlateEnabled = value;
            if (value)
                highlightPlate.OrNull()?.PlayTweenForward();
            else
                highlightPlate.OrNull()?.PlayTweenBackward();
            if (mpUpdraftAudio.Exists())
                (value ? mpUpdraftAudio.RuneOn : mpUpdraftAudio.RuneOff)?.Play(SceneObject);
            highlightPlateAudio.OrNull()?.SceneObject.SetActive(value);
        }
    }

    /// <summary>Tells the manager whether the player is near. It shows the picture of the updraft that the player looks at.</summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        if (GlidingManager.instance.OrNull() is not { } gliding || Avatar_Local.instance.OrNull() is not { } player)
            return;
        distanceToPlayer = Vector3.DistanceSquared(Transform.Position, player.Transform.Position);
        // Both sides are squares, which saves a root: a display distance of 30 is compared as 900.
        bool isNear = distanceToPlayer < gliding.iconDisplayDistance * gliding.iconDisplayDistance;
        // The list changes only when the player crosses the limit, so the updraft is not added
        // again in each frame. If it is destroyed while near, MOnDestroy takes it out.
        if (isNear == _canDisplayIcon)
            return;
        _canDisplayIcon = isNear;
        if (isNear)
            gliding.currentMPWindUpdrafts.Add(this);
        else
            gliding.currentMPWindUpdrafts.Remove(this);
    }
}
