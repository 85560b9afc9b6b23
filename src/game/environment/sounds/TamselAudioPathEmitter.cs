/// <summary>Lets a sound come from the closest point of one path. The path is on this object, and the sound on its child "Emitter".</summary>
[ManagedBehaviourManager("TamselAudioManager")]
public class TamselAudioPathEmitter : PathEmitter
{
    private BezierSpline? _bezierSpline;
    private TamselAudioEmitter? _tamselAudioEmitter;

    protected override void MStart()
    {
        base.MStart();
        _bezierSpline = Get<BezierSpline>();
        _tamselAudioEmitter = FindEmitter();
        // Only reports. FindEmitter has given null in this case too, so the wider search below
        // still runs.
        if (!SceneObject.Find("Emitter").Exists())
            Complain("No child with name of [Emitter]");
        if (!_bezierSpline.Exists())
            Complain("BezierSpline component is missing");
        if (_tamselAudioEmitter.Exists())
            return;
        Complain("TamselAudioEmitter component is missing on Emitter child");
        // Second choice: an emitter further down, even an inactive one. If there is one, Follow
        // moves it as if it were on the child "Emitter".
        _tamselAudioEmitter = GetInChildren<TamselAudioEmitter>(inactive: true);
        if (!_tamselAudioEmitter.Exists())
            Complain("TamselAudioEmitter component is missing on ALL children");
    }

    /// <summary>
    /// Without a manager the message is dropped.
    /// </summary>
    private void Complain(string what) => TamselAudioManager.instance.OrNull()?.LogError($"@AUDIO - {what} {Name}");

    private protected override void Follow(Vector3 player)
    {
        // The base class calls this only after the creature has moved far enough. If the path or
        // the emitter is missing, the sound stays where it is.
        if (_bezierSpline.Exists() && _tamselAudioEmitter.Exists())
            _tamselAudioEmitter.Transform.Position = _bezierSpline.FindClosest(player, pointCount, threshold);
    }
}
