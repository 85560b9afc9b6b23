/// <summary>Marks a round part of the level on the maps. Another mark in it is hidden while the player is inside.</summary>
public class MinimapBlipArea : MinimapBlip
{
    public enum EColorType { Primary = 0, Daily = 1, UserControlled = 2 }

    private static readonly Color _primary = Color.FromPacked(0xFCFF7652), _daily = Color.FromPacked(0xB5E1F452);

    public EColorType colorType;
    public SceneObject? mainBlip;
    /// <summary>
    /// Counts only while colorType is UserControlled; MUpdate uses the fixed colours for Primary
    /// and Daily.
    /// </summary>
    public Color color = _primary;

    /// <summary>In metres.</summary>
    public float radius = 1;

    /// <summary>
    /// Stays null without a mainBlip, as there is then no other mark to hide.
    /// </summary>
    private CapsuleCollider? _trigger;

    protected override void UAwake()
    {
        base.UAwake();
        // Overrides whatever type was set, before the maps read it on enabling.
        blipType = EBlipType.Area;
        if (Get<Collider>() is { } wrong and not CapsuleCollider)
            wrong.Destroy();
        if (!mainBlip.Exists())
            return;
        // An existing capsule keeps its height but takes over the radius. A new one with radius 10
        // is 30 high. It starts disabled, so mainBlip stays visible until MUpdate finds the area's
        // own widget on the map.
        _trigger = Get<CapsuleCollider>().OrNull() ?? SceneObject.Add<CapsuleCollider>(capsule => capsule.Height = 3 * radius);
        (_trigger.IsTrigger, _trigger.Radius, _trigger.Enabled) = (true, radius, false);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (uiMinimapBlip.OrNull() is not { } widget)
            return;
        if (_trigger.OrNull() is { Enabled: false } trigger)
            trigger.Enabled = true;
        // Later changes of radius reach the widget here, but not the trigger, which was sized in
        // UAwake.
        widget.SetScale(radius);
        widget.BlipGlow.OrNull()?.Color = colorType switch
        {
            EColorType.Primary => _primary,
            EColorType.Daily => _daily,
            _ => color,
        };
    }

    protected override void OnTriggerEnter(Collider other) => ShowMainBlip(other, false);

    protected override void OnTriggerExit(Collider other) => ShowMainBlip(other, true);

    private void ShowMainBlip(Collider other, bool show)
    {
        // Other creatures and objects also set off the trigger; without a local avatar, nothing
        // matches.
        if (ReferenceEquals(other.SceneObject, Avatar_Local.instance.OrNull()?.SceneObject))
            mainBlip.OrNull()?.SetActive(show);
    }
}
