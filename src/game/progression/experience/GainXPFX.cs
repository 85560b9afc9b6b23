/// <summary>The effects around a creature whose player gains experience or reaches a level.</summary>
public class GainXPFX : BehaviourBase
{
    private static readonly Vector3 _angles = new(270, 90, 0);

    [Authored] private ActorBase _avatar;
    [Authored, ChartDef("BundleID")] private string _xpUpFxDefId = "";
    [Authored, ChartDef("BundleID")] private string _levelUpFxDefId = "";

    public void PlayXPFX() => Play(_xpUpFxDefId);

    public void PlayLevelupFX() => Play(_levelUpFxDefId);

    private void Play(string effect)
    {
        // An id that finds no bundle definition, or one whose BundleID is empty, ends here without
        // playing anything.
        if (BaseDef.GetDefComponent<BundleIDDefComponent>(effect, true) is not { BundleID.Length: > 0 } def)
            return;
        SceneObject.InstantiateBundledAsset<SceneObject>(def.BundleID, Transform, true, made =>
        {
            // Either object may be gone when this callback runs. Without the creature there is no
            // position to copy, so the effect is then left as it was made.
            if (!made.Exists() || !_avatar.Exists())
                return;
            // Both values are set in the callback because the effect doesn't exist before it.
            made.Transform.Angles = _angles;
            made.Transform.Position = _avatar.Transform.Position;
        });
    }
}
