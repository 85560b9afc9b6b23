/// <summary>Puts an effect flat on the ground below a thing for a quest.</summary>
public class QuestItemGlowFX : BehaviourBase
{
    private const float Above = 0.1f, Reach = 10, Gap = 0.04f;

    [Authored] private Transform _collectionEffect;

    protected override void OnStart()
    {
        var down = new Ray(Transform.Position + Vector3.UnitY * Above, -Transform.Up);
        if (!Physics.Cast(down, out var ground, Reach, LayerMask.All, TriggerRule.Ignore))
            return;
        _collectionEffect.Position = ground.Point + ground.Normal * Gap;
        _collectionEffect.Rotation = Rotations.Between(-Vector3.UnitZ, ground.Normal);
    }
}
