/// <summary>
/// Lets a sound come from the closest point of wide things, such as a pool. This object moves to that point, so the shapes must not be
/// below it.
/// </summary>
public class VolumetricAudioSource : BehaviourBase
{
    /// <summary>True to sound from all <see cref="Shapes"/>, false for one <see cref="Shape"/>.</summary>
    public bool Compound;
    public SoundShape? Shape;
    public List<SoundShape> Shapes = [];

    /// <summary>The sound never comes from inside these. A listener in there hears it from their surface.</summary>
    public SoundVolume? ExcludedShape;
    public List<SoundVolume> ExcludedShapes = [];

    /// <summary>True to let the distance decide how much the sound comes from one side.</summary>
    public bool Blend;
    public float BlendMinDistance;
    public float BlendMaxDistance = 5;
    public Curve BlendCurve = Curve.Smooth(0, 1);

    /// <summary>True to let the distance decide how loud the sound is.</summary>
    public bool Volume;
    public float VolumeMinDistance;
    public float VolumeMaxDistance = 5;
    public Curve VolumeCurve = Curve.Smooth(1, 0);
    public bool PlayAudioOnStart = true;

    /// <summary>Takes the two values above. An emitter has its own volume and distances.</summary>
    public ClipPlayer? audioSource;

    private TamselAudioEmitter? _tamselAudioEmitter;

    public bool HasVolumetricShape => Shapes.Exists(static shape => shape is SoundVolume);

    protected override void OnLateUpdate()
    {
        if (!Compound)
        {
            TakeOnly(Shapes, Shape);
            TakeOnly(ExcludedShapes, ExcludedShape);
        }
        if (TamselAudioManager.instance.OrNull() is not { } manager)
            return;
        FindEmitter();
        if (manager.audioListener.OrNull() is { } listener && FindPoint(listener.Transform.Position) is { } found)
            SoundFrom(found.Point, found.Distance);
    }

    private static void TakeOnly<T>(List<T> list, T? only) where T : Component
    {
        if (only.Exists() ? list.Count == 1 && ReferenceEquals(list[0], only) : list.Count == 0)
            return;
        list.Clear();
        if (only.Exists())
            list.Add(only);
    }

    private void FindEmitter()
    {
        if (!_tamselAudioEmitter.Exists())
        {
            _tamselAudioEmitter = GetInChildren<TamselAudioEmitter>();
            if (_tamselAudioEmitter.Exists() && PlayAudioOnStart)
                _tamselAudioEmitter.Play();
        }
        // An emitter on this object moves with it anyway.
        if (_tamselAudioEmitter.Exists() && !ReferenceEquals(_tamselAudioEmitter.SceneObject, SceneObject))
            _tamselAudioEmitter.Transform.LocalPosition = Vector3.Zero;
    }

    private (Vector3 Point, float Distance)? FindPoint(Vector3 listener)
    {
        (Vector3 Point, float Distance)? best = null;
        for (int i = Shapes.Count - 1; i >= 0; i--)
        {
            if (Shapes[i].OrNull() is not { IsOn: true } shape || shape.FinalPoint(listener) is not { } point)
                continue;
            float distance = Vector3.Distance(listener, point);
            if (best is null || distance < best.Value.Distance)
                best = (point, distance);
        }
        if (best is null)
            return null;
        for (int i = ExcludedShapes.Count - 1; i >= 0; i--)
        {
            if (ExcludedShapes[i].OrNull() is not { IsOn: true, isHollow: false } shape || !shape.IsInside(listener)
                || shape.OuterPoint(listener) is not { } point)
                continue;
            float distance = Vector3.Distance(listener, point);
            if (distance > best.Value.Distance)
                return (point, distance);
        }
        return best;
    }

    private void SoundFrom(Vector3 point, float distance)
    {
        Transform.Position = point;
        if (audioSource.OrNull() is not { } source)
            return;
        if (Blend)
            source.SpatialBlend = BlendCurve.Evaluate(Maths.InverseLerp(BlendMinDistance, BlendMaxDistance, distance));
        if (Volume)
            source.Volume = VolumeCurve.Evaluate(Maths.InverseLerp(VolumeMinDistance, VolumeMaxDistance, distance));
    }
}
