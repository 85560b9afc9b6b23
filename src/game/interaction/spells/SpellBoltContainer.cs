/*
 * Keeps a ring of bolts around the player and lets the interact key fire them through a fallback
 * interaction. OnPickup has to come first, since it makes the anchors, arrays and bolts, and then
 * calls Reload, which fills the ring and registers Shoot. An index means the same bolt in the
 * list, the places and the flights, and the indices below _currentSpellBolts are those still in
 * the ring. Shoot takes the highest one, closes the gap and starts a flight that ends in
 * OnBoltDoneMoving, which brings the bolt back under the container for the next Reload.
 */
using ControlSetting = GameSettingsManager.ControlSetting;

/// <summary>A ring of spell bolts above the player's creature. The interact key fires them, one after another.</summary>
public class SpellBoltContainer : ManagedBehaviour, IEquippable
{
    private const string ActionImage = ImageDefDefines.ICON_THROW;

    /// <summary>
    /// OnPickup sizes the arrays and the list by this number and later loops rely on it, so it has
    /// to stay the same after the pickup.
    /// </summary>
    public int maxSpellBolts = 5;
    public SpellBoltController SpellboltTemplate;
    public SpellBoltSettings BoltSettings;

    [Authored] private TamselAudioInfo? _launchSound;

    private readonly List<SpellBoltController> _bolts = [];
    private Vector3[] _places = [];
    /// <summary>
    /// The running flight of a bolt, or null while it is in the ring or at rest. ReturnAll needs it
    /// to stop bolts on their way.
    /// </summary>
    private Routine?[] _flights = [];
    /// <summary>
    /// The first anchor hangs on the player and moves along. The one for first person has no parent
    /// and is moved in OnLateUpdate.
    /// </summary>
    private Transform? _attachTransform, _attachTransformFirstPerson, _player;
    private ControlSetting _controlSetting;
    /// <summary>
    /// Not null while it is registered. The same object is needed to unregister it.
    /// </summary>
    private FallbackInteraction? _launchInteraction;
    private Routine? _positioning;
    private int _currentSpellBolts;

    public bool IsAttached { get; private set; }

    /// <summary>How many bolts are left.</summary>
    public int Count => _currentSpellBolts;

    public void OnPickup()
    {
        if (IsAttached || Avatar_Local.instance.OrNull() is not { } player)
            return;
        IsAttached = true;
        (_places, _flights, _player) = (new Vector3[maxSpellBolts], new Routine?[maxSpellBolts], player.Transform);
        _attachTransform = new SceneObject("BoltSpot", player.OffsetTransform).Transform;
        _attachTransform.LocalPosition = BoltSettings.displayOffset;
        _attachTransformFirstPerson = new SceneObject("BoltSpotFirstPerson").Transform;
        Attach();
        for (int i = 0; i < maxSpellBolts; i++)
            _bolts.Add(SpellboltTemplate.SceneObject.Copy(SceneObject, active: true).Get<SpellBoltController>()!);
        // Works only after IsAttached is set and the bolts exist.
        Reload();
    }

    private void Attach()
    {
        // Remembered so that MUpdate notices when the player changes the mode and moves the ring
        // to the other anchor.
        _controlSetting = PlayerSteering.ControlMode;
        Transform.SetParentAndResetToZero(_controlSetting == ControlSetting.FirstPerson ? _attachTransformFirstPerson! : _attachTransform!);
    }

    /// <summary>Fills the ring again.</summary>
    public void Reload()
    {
        if (!IsAttached)
            return;
        // This also resets bolt 0, which withdraws the interaction. That is why it is registered
        // anew below.
        ReturnAll();
        _bolts.ForEach(static bolt => bolt.SceneObject.SetActive(true));
        _currentSpellBolts = maxSpellBolts;
        if (_launchInteraction is null)
            InteractionManager.instance.OrFail().RegisterFallbackInteraction(_launchInteraction = new FallbackInteraction(Shoot, ActionImage));
        UpdatePlaces();
    }

    private void ReturnAll()
    {
        for (int i = 0; i < _bolts.Count; i++)
        {
            _flights[i]?.Stop();
            // A stopped flight doesn't reach its own callback, so the bolt is put back from here.
            OnBoltDoneMoving(i);
        }
        _currentSpellBolts = 0;
    }

    private void UpdatePlaces()
    {
        // An older move would pull the bolts towards the same places from outdated starting
        // points.
        _positioning?.Stop();
        for (int i = 0; i < maxSpellBolts; i++)
        {
            // Spreads the remaining bolts evenly. Five stand 72 degrees apart, and after a shot
            // four stand 90 degrees apart. Max keeps the divisor above zero when the last bolt has
            // left.
            float angle = i * MathF.Tau / Math.Max(1, _currentSpellBolts);
            _places[i] = i < _currentSpellBolts
                ? new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * BoltSettings.boltDisplayRadius : Vector3.Zero;
        }
        _positioning = StartRoutine(MoveToPlaces());
    }

    private IEnumerator MoveToPlaces()
    {
        // Moves the bolts from where they are now, even in the middle of an earlier move. A fired
        // bolt is no longer below the count, so its flight isn't disturbed.
        Vector3[] before = [.. _bolts.Select(static bolt => bolt.Transform.LocalPosition)];
        float passed = 0;
        do
        {
            passed += Clock.DeltaTime;
            // The test comes after the move, so the last round has a share of 1 and the bolts end
            // exactly in their places. With 0.2 seconds and frames of 0.15, the shares are 0.75
            // and 1.
            float share = Maths.Clamp01(passed / BoltSettings.boltDisplayUpdateTime);
            for (int i = 0; i < _currentSpellBolts; i++)
                _bolts[i].Transform.LocalPosition = Vector3.Lerp(before[i], _places[i], share);
            yield return null;
        }
        while (passed < BoltSettings.boltDisplayUpdateTime);
    }

    protected override void MUpdate()
    {
        if (!IsAttached || !_player.Exists())
            return;
        if (_controlSetting != PlayerSteering.ControlMode)
            Attach();
        var turn = Rotations.FromAngles(0, BoltSettings.boltDisplayRotateSpeed * Clock.DeltaTime, 0);
        Transform.Rotation = turn * Transform.Rotation;
        // Turning the container has turned its bolts too, so they get their facing back
        // afterwards. In first person it follows the view sideways but not up or down.
        var facing = _controlSetting == ControlSetting.FirstPerson && PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull() is { } view
            ? Rotations.FromAngles(0, view.Transform.Angles.Y, 0) : _player.Rotation;
        for (int i = 0; i < _currentSpellBolts; i++)
            _bolts[i].Transform.Rotation = facing;
    }

    protected override void OnLateUpdate()
    {
        // Runs after the updates of the frame, so the anchor takes the player's new position. It
        // copies no rotation.
        if (_controlSetting == ControlSetting.FirstPerson && _player.Exists() && _attachTransformFirstPerson.Exists())
            _attachTransformFirstPerson.Position = _player.Position + BoltSettings.firstPersonOffset;
    }

    /// <summary>Fires a bolt in the direction of the view.</summary>
    public void Shoot()
    {
        // Checked before the count goes down, so a press without a camera costs no bolt.
        if (_currentSpellBolts == 0 || PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull() is not { Transform: var view })
            return;
        // Taking the highest index keeps the rest in one row from 0. With five bolts, index 4
        // leaves and 0 to 3 stay.
        int index = --_currentSpellBolts;
        UpdatePlaces();
        // The throw is just animation. In first person, or while gliding or falling, the bolt
        // flies without it.
        if (_controlSetting != ControlSetting.FirstPerson
            && Avatar_Local.instance.OrNull() is { GlideState: ActorBase.EGlideState.None, AnimationInFalling: false } player)
            player.PlayAction(ActorActionType.Throw, notifyMover: true);
        var bolt = _bolts[index];
        bolt.Transform.Position = Transform.Position;
        _launchSound?.Play(SceneObject);
        // The target lies straight ahead of the camera, not of the player. A homing strength of 0
        // stands for bolts that can't home.
        _flights[index] = StartRoutine(bolt.MoveToTarget(OnBoltDoneMoving, index, view.Position + view.Forward * BoltSettings.boltRange,
            BoltSettings.boltMoveSpeed, BoltSettings.canHome ? BoltSettings.boltHomingStrength : 0));
    }

    /// <summary>
    /// Called by a flight at its end and by ReturnAll. Bolts leave from the highest index down, so
    /// 0 is fired last. Until it is back, the interaction stays registered, and a press finds the
    /// ring empty in Shoot.
    /// </summary>
    private void OnBoltDoneMoving(int index)
    {
        var bolt = _bolts[index];
        bolt.Rest();
        bolt.SceneObject.SetActive(false);
        bolt.Transform.SetParentAndResetToZero(Transform);
        _flights[index] = null;
        // The last bolt is back.
        if (index == 0)
            StopOffering();
    }

    /// <summary>
    /// May run several times, because the field is null after the first. The manager may already be
    /// gone when the scene closes.
    /// </summary>
    private void StopOffering()
    {
        if (_launchInteraction is not null)
            InteractionManager.instance.OrNull()?.UnregisterFallbackInteraction(_launchInteraction);
        _launchInteraction = null;
    }

    public void Unequip()
    {
        if (!IsAttached)
            return;
        // Flights are stopped while the bolts still exist. Destroying the object then leads to
        // MOnDestroy, which removes the rest.
        ReturnAll();
        IsAttached = false;
        SceneObject.Destroy();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        StopOffering();
        // The container hangs below an anchor and not the other way round, so the anchors don't go
        // with it.
        foreach (var spot in new[] { _attachTransform, _attachTransformFirstPerson })
            spot.OrNull()?.SceneObject.Destroy();
        foreach (var bolt in _bolts)
            bolt.OrNull()?.SceneObject.Destroy();
    }
}
