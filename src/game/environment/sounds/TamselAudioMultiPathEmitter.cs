/// <summary>
/// Lets a sound come from the closest point of several paths, such as the shores of an island. The paths are on the child "Paths" and
/// below it, and the sound on the child "Emitter".
/// </summary>
public class TamselAudioMultiPathEmitter : PathEmitter
{
    /// <summary>Without any path, the sound is so far away that nobody hears it.</summary>
    private static readonly Vector3 _nowhere = new(0, 0, 10000);

    /// <summary>Shows the paths and the sound by copies of the two markers.</summary>
    public bool DebugPath;
    public SceneObject? pathMarker;
    public SceneObject? emitterMarker;

    [Runtime] public SceneObject? DebugEmitterMarker;

    private List<BezierSpline> _splines = [];
    private TamselAudioEmitter? _emitter;

    protected override void MStart()
    {
        base.MStart();
        _splines = SceneObject.Find("Paths").OrNull()?.GetAllInChildren<BezierSpline>() ?? [];
        _emitter = FindEmitter();
        if (!_emitter.Exists())
            Dbg.LogError($"@AUDIO - {SceneObject.Path} needs a child \"Emitter\" with a TamselAudioEmitter");
        if (DebugPath)
            ShowMarkers();
    }

    private void ShowMarkers()
    {
        foreach (var spline in _splines)
        {
            for (int i = 0; i < 10 && pathMarker.Exists(); i++)
                pathMarker.Copy(spline.SceneObject, active: true).Transform.Position = spline.GetPoint(i / 10f);
        }
        DebugEmitterMarker = emitterMarker.OrNull()?.Copy(SceneObject, active: true);
    }

    private protected override void Follow(Vector3 player)
    {
        var best = _nowhere;
        float nearest = float.MaxValue;
        foreach (var spline in _splines)
        {
            if (!spline.Exists())
                continue;
            var point = spline.FindClosest(player, pointCount, threshold);
            float distance = Vector3.DistanceSquared(point, player);
            if (distance < nearest)
                (nearest, best) = (distance, point);
        }
        if (_emitter.Exists())
            _emitter.Transform.Position = best;
        if (DebugEmitterMarker.Exists())
            DebugEmitterMarker.Transform.Position = best;
    }
}
