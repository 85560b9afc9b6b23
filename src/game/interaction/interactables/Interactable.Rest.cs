// What happens after an interaction: the interactable disappears for good, or comes back after a while.
public partial class Interactable
{
    private const float RespawnEffectDelay = 0.1f;

    /// <summary>The time in seconds until it disappears. If it has an animation, the length of that counts instead.</summary>
    [Authored] private float _destructionTimer = 3;

    /// <summary>Appears where the interactable was.</summary>
    [Authored] private SceneObject? _destructionObject;

    private MinimapBlip? _minimapBlip;
    private SocialExpanseChestObject? _chest;

    /// <summary>Set while the interactable can't be used because somebody has used it before.</summary>
    [Runtime] public bool isSnoozing;

    /// <summary>Called when the interactable is back.</summary>
    public event Action? OnRespawn;

    public IEnumerator FinalizeInteractablePoint(bool inShouldDestroy)
    {
        ShowPrompt(false);
        Enabled = _doJiggle = false;
        _minimapBlip.OrNull()?.Enabled = false;
        SetInfo(interactedState, false);
        TellCreature(false);
        yield return Wait.Seconds(_destructionTimer);
        // The interactable may have come back in the meantime.
        if (!this.Exists() || Enabled)
            yield break;
        CoreMessageManager.SendMessage(new InteractableUsedUpMessage(this));
        _destructionObject.OrNull()?.Copy(Transform.Position, Transform.Rotation, active: true);
        bool isTreasure = Get<NetworkedObjectInfo>()?.actorType == NetworkedObjectInfo.EActorType.treasure;
        if (!inShouldDestroy && isTreasure && Get<SocialExpanseChestObject>() is { } chest)
        {
            chest.OpenChest();
            yield break;
        }
        if (!inShouldDestroy && isGlideCollectable)
            CoreMessageManager.SendMessage(InteractableItemInRangeMessage.Create(false, this));
        _toggleVisibility?.Stop();
        yield return _toggleVisibility = GCR.instance.OrNull()?.StartRoutine(ToggleVisibility(false, true));
        if (!this.Exists() || Enabled)
            yield break;
        if (inShouldDestroy)
            SceneObject.Destroy();
        else
            SceneObject.SetActive(false);
    }

    public void Respawn()
    {
        SceneObject.SetActive(true);
        isSnoozing = false;
        Enabled = true;
        _minimapBlip.OrNull()?.Enabled = true;
        _kxClipPlayer.OrNull()?.Stop();
        SetInfo(idleState, false);
        _chest.OrNull()?.CloseChest();
        _wasInVisibleRange = false;
        // Only harvest items look for the player and grow by themselves.
        if (!IsHarvestItem && Transform.LocalScale == Vector3.Zero)
            ShowFromAfar(true);
        GCR.instance.OrNull()?.StartRoutine(ShowRespawn());
        OnRespawn?.Invoke();
    }

    private IEnumerator ShowRespawn()
    {
        yield return Wait.Seconds(RespawnEffectDelay);
        if (this.Exists() && SceneObject.Active)
            ShowEffect(_respawnFX);
    }
}
