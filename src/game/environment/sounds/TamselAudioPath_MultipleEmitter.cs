/// <summary>
/// Lets a sound come from the closest point of a path, and from some points before and after it. So the player is in the middle of it.
/// The path is on this object, and the sound on its child "Emitter".
/// </summary>
public class TamselAudioPath_MultipleEmitter : PathEmitter
{
    /// <summary>The number of further sounds.</summary>
    public int secondaryEmitterCount;

    /// <summary>The distance between neighbouring sounds, as a share of the path.</summary>
    public float emitterGap;

    private readonly List<TamselAudioEmitter> _secondaryEmitters = [];
    private Vector3[] _places = [];
    private BezierSpline? _spline;
    private TamselAudioEmitter? _emitter;

    protected override void MStart()
    {
        base.MStart();
        _spline = Get<BezierSpline>();
        _emitter = FindEmitter();
        if (_spline.Exists() && _emitter.Exists())
            MatchCount(_emitter);
        else
            Dbg.LogError($"@AUDIO - {SceneObject.Path} needs a BezierSpline, and a child \"Emitter\" with a TamselAudioEmitter");
    }

    private void MatchCount(TamselAudioEmitter emitter)
    {
        int count = Math.Max(0, secondaryEmitterCount);
        while (_secondaryEmitters.Count > count)
        {
            var last = _secondaryEmitters[^1];
            _secondaryEmitters.RemoveAt(_secondaryEmitters.Count - 1);
            if (!last.Exists())
                continue;
            // The sound belongs to the object, which stays.
            last.Stop();
            last.Destroy();
        }
        while (_secondaryEmitters.Count < count)
            _secondaryEmitters.Add(emitter.Copy(SceneObject));
        if (_places.Length != count + 1)
            _places = new Vector3[count + 1];
    }

    private protected override void Follow(Vector3 player)
    {
        if (!_spline.Exists() || !_emitter.Exists())
            return;
        MatchCount(_emitter);
        _spline.FillClosestGroup(_places, player, pointCount, emitterGap, threshold);
        _emitter.Transform.Position = _places[0];
        for (int i = 0; i < _secondaryEmitters.Count; i++)
        {
            if (_secondaryEmitters[i].Exists())
                _secondaryEmitters[i].Transform.Position = _places[i + 1];
        }
    }
}
