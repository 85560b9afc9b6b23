/*
 * Handles the spear's stay with the player, from the pickup to its return to the rack, while the
 * flight routines of the same class move it in between. PickedUp prepares the attach points on
 * first use, registers the spear as equipped, offers the throw on the interact key and brings the
 * spear to the player. BeReady then sets canLaunch, which Launch clears again. ResetToRack undoes
 * all this: it withdraws the offer, stops the running routines and shrinks the spear away before
 * it appears at the rack. The object in _rack shows both that Prepare has run and that the place
 * to return to still exists.
 */
using ControlSetting = GameSettingsManager.ControlSetting;

/// <summary>
/// A spear with a sponge. Players take it from its rack and throw it with the interact key. It washes mud monsters away and comes back by
/// itself.
/// </summary>
public partial class QuestSpear : BehaviourBase, IEquippable
{
    private const string ActionImage = ImageDefDefines.ICON_THROW;
    private const float AttachSeconds = 0.25f;

    public QuestSpearSettings questSpearSettings;

    /// <summary>Shown while the spear flies back.</summary>
    public SceneObject? movingFX;

    /// <summary>Shown while the spear is stuck.</summary>
    public SceneObject? basicImpactFX;
    public Transform? returnRotater;
    /// <summary>
    /// The rotation relative to the attach point.
    /// </summary>
    public Vector3 attachRotation;
    public TamselAudioInfo? spearLaunch, spearReturn, spearMiss, spearImpact, spearImpactMudBall, spearImpactMudMonster, spearPickup;

    /// <summary>The spear floats beside the player, ready to be thrown.</summary>
    [Runtime] public bool canLaunch;

    /// <summary>
    /// Set by Prepare, so they are null until the first pickup.
    /// </summary>
    private Transform _player = null!, _attachTransform = null!, _attachTransformFirstPerson = null!;
    /// <summary>
    /// An empty object that keeps the spear's first parent and pose.
    /// </summary>
    private SceneObject? _rack;
    private Interaction? _interaction;
    private Collider? _collider;
    private Animator? _spearAnimator;
    /// <summary>
    /// The control mode that the spear is attached for. It may lag behind the player's setting,
    /// because it changes only while the spear is ready.
    /// </summary>
    private ControlSetting _controlSetting;
    private FallbackInteraction? _launchInteraction;
    /// <summary>
    /// Kept so that ResetToRack can stop whatever is running.
    /// </summary>
    private Routine? _attach, _throw, _return, _spin;

    /// <summary>The spear that the player holds, or has thrown.</summary>
    public static QuestSpear? OfPlayer =>
        Avatar_Local.instance.OrNull()?.equippableManager.CurrentEquippable is QuestSpear { UnderPlayerControl: true } spear ? spear : null;

    public bool UnderPlayerControl { get; private set; }

    private Transform AttachPoint => _controlSetting == ControlSetting.FirstPerson ? _attachTransformFirstPerson : _attachTransform;

    protected override void OnStart() => basicImpactFX.OrNull()?.SetActive(false);

    protected override void OnDestroy()
    {
        StopOffering();
        if (!_rack.Exists())
            return;
        _attachTransform.OrNull()?.SceneObject.Destroy();
        _attachTransformFirstPerson.OrNull()?.SceneObject.Destroy();
    }

    /// <summary>
    /// Can be called repeatedly. Clearing the field lets PickedUp register a new offer later.
    /// </summary>
    private void StopOffering()
    {
        if (_launchInteraction is not null)
            InteractionManager.instance.OrNull()?.UnregisterFallbackInteraction(_launchInteraction);
        _launchInteraction = null;
    }

    [Callable]
    public void PickedUp()
    {
        if (Avatar_Local.instance.OrNull() is not { } player)
            return;
        // Later pickups keep the rack and the attach points from the first one.
        if (!_rack.Exists())
            Prepare(player);
        player.equippableManager.RegisterNewEquippable(this);
        // Picking up again must not register a second offer. The key does nothing until canLaunch
        // is set, because Launch checks it.
        if (_launchInteraction is null)
            InteractionManager.instance.OrFail().RegisterFallbackInteraction(_launchInteraction = new FallbackInteraction(Launch, ActionImage));
        _attach = StartRoutine(AttachToPlayer());
    }

    private void Prepare(Avatar_Local player)
    {
        _player = player.Transform;
        (_interaction, _collider, _spearAnimator) = (Get<Interaction>(), Get<Collider>(), GetInChildren<Animator>());
        // Has to be made while the spear is still in its place, since AttachToPlayer changes its
        // parent afterwards.
        _rack = new SceneObject("SpearOriginalLocation", SceneObject.Parent);
        _rack.Transform.Pose = Transform.Pose;
        _controlSetting = PlayerSteering.ControlMode;
        _attachTransform = new SceneObject("SpearSpot", player.OffsetTransform).Transform;
        _attachTransform.LocalPosition = questSpearSettings.offset;
        // Has no parent, because it turns with the camera and not with the creature.
        // AlignFirstPerson moves it.
        _attachTransformFirstPerson = new SceneObject("SpearSpotFirstPerson").Transform;
    }

    private IEnumerator AttachToPlayer()
    {
        PlaySound(spearPickup);
        _interaction.OrNull()?.Enabled = false;
        UnderPlayerControl = true;
        movingFX.OrNull()?.SetActive(false);
        SceneObject.SetParent(_attachTransform.SceneObject);
        // The position is blended in world space, because the player may walk on, but the rotation
        // relative to the new parent. That is why both are read after SetParent.
        var (start, turn, end) = (Transform.Position, Transform.LocalRotation, Rotations.FromAngles(attachRotation));
        for (float left = AttachSeconds; left > 0; left -= Clock.DeltaTime)
        {
            AlignFirstPerson();
            Transform.Position = Vector3.Lerp(AttachPoint.Position, start, left / AttachSeconds);
            Transform.LocalRotation = Quaternion.Slerp(end, turn, left / AttachSeconds);
            yield return null;
        }
        BeReady();
    }

    /// <summary>
    /// The common end of the pickup and of the way back. The throw has removed the parent, so it is
    /// set again before the local rotation, and canLaunch comes last.
    /// </summary>
    private void BeReady()
    {
        SetParent();
        Transform.LocalRotation = Rotations.FromAngles(attachRotation);
        Float(true);
        canLaunch = true;
    }

    private void SetParent()
    {
        SceneObject.SetParent(AttachPoint.SceneObject);
        Transform.ResetToZero();
    }

    private void Float(bool floats) => _spearAnimator.OrNull()?.SetBool("SpearFloat", floats);

    private void PlaySound(TamselAudioInfo? sound)
    {
        // Before the first pickup there is no player to play it at, and the call does nothing.
        if (_player.Exists())
            sound?.Play(_player.SceneObject);
    }

    protected override void OnUpdate()
    {
        if (UnderPlayerControl && !_rack.Exists())
        {
            // The player has left the land, and the rack is gone.
            SceneObject.Destroy();
            return;
        }
        // A change of the control mode waits until the spear floats again, so a flight keeps the
        // mode it began with.
        if (!canLaunch || _controlSetting == PlayerSteering.ControlMode)
            return;
        // AttachPoint depends on this field, so it must change before SetParent.
        _controlSetting = PlayerSteering.ControlMode;
        SetParent();
    }

    protected override void OnLateUpdate() => AlignFirstPerson();

    private void AlignFirstPerson()
    {
        if (_controlSetting != ControlSetting.FirstPerson || !_attachTransformFirstPerson.Exists() || !_player.Exists()
            || PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull() is not { } camera)
            return;
        _attachTransformFirstPerson.Position = _player.Position + questSpearSettings.firstPersonOffset;
        // Takes only the camera's turn around the vertical axis, so the spear stays level when the
        // player looks up or down.
        _attachTransformFirstPerson.Rotation = Rotations.FromAngles(0, camera.Transform.Angles.Y, 0);
    }

    public void Unequip() => ResetToRack(false);

    /// <summary>Takes the spear from the player, if they have it. It can be taken again.</summary>
    [Callable]
    public void PutBack()
    {
        if (UnderPlayerControl)
            ResetToRack(false);
    }

    /// <param name="inComplete">The spear can't be taken again.</param>
    public void ResetToRack(bool inComplete)
    {
        // Without a rack, the spear was never picked up or has no place to return to.
        if (!_rack.Exists())
            return;
        StopOffering();
        canLaunch = UnderPlayerControl = false;
        // A routine that kept running would go on moving the spear while it shrinks, or make it
        // ready again.
        _attach?.Stop();
        _throw?.Stop();
        _return?.Stop();
        _spin?.Stop();
        _attach = _throw = _return = _spin = null;
        // Runs on another object, so it has to check after each frame whether the spear still
        // exists.
        GCR.instance.OrFail().StartRoutine(ReturnToOriginalLocation(inComplete));
    }

    private IEnumerator ReturnToOriginalLocation(bool inComplete)
    {
        Float(false);
        basicImpactFX.OrNull()?.SetActive(false);
        movingFX.OrNull()?.SetActive(false);
        for (float left = AttachSeconds; left > 0 && this.Exists(); left -= Clock.DeltaTime)
        {
            // Shrinks evenly to nothing: with 0.125 of the 0.25 seconds left, the scale is a half.
            Transform.LocalScale = new Vector3(left / AttachSeconds);
            yield return null;
        }
        if (!this.Exists() || !_rack.Exists())
            yield break;
        SceneObject.SetParent(_rack);
        Transform.ResetToZero();
        returnRotater.OrNull()?.LocalRotation = Quaternion.Identity;
        // The interaction has been off since the pickup, so it can't be used while the spear is
        // still shrinking.
        _interaction.OrNull()?.Enabled = !inComplete;
    }
}
