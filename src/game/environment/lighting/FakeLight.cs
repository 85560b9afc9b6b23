public enum FakeLightBlendMode { Multiply = 0, Add = 1 }

/// <summary>Tints creatures near it, without the cost of a real light. The radius is the scale of its object.</summary>
public class FakeLight : ManagedBehaviour
{
    /// <summary>All active lights, in the order in which they were enabled. Later ones are blended over earlier ones.</summary>
    public static readonly List<FakeLight> activeInScene = [];

    private static QRoutineGroup? _fakeLightParentQRoutineGroup;

    public FakeLightBlendMode blendMode = FakeLightBlendMode.Multiply;
    public Color color = Color.White;

    /// <summary>The second colour of an animated light, which changes between both.</summary>
    public Color color2 = Color.Black;

    /// <summary>Width of the rim in which the light fades out, as a share of the radius.</summary>
    public float falloff = 0.5f;
    public bool animated;

    /// <summary>Colour changes per second. Each cycle picks a random speed between these two.</summary>
    public float animationSpeedLow = 1;
    public float animationSpeedHigh = 5;
    public Curve animationCurve = new(new(0, 1, 0), new(0.5f, 0, 0), new(1, 1, 0));

    private float _animatedLerp;
    private float _animatedTime;
    private float _animatedSpeed = -1;
    private QRoutineGroup? _lightQRoutineGroup;

    public static QRoutineGroup FakeLightParentQRoutineGroup
    {
        get
        {
            if (_fakeLightParentQRoutineGroup is not { Removed: false })
                QRoutineMaster.MasterGroup.AddSubGroup(_fakeLightParentQRoutineGroup = new QRoutineGroup("Fake Lights"));
            return _fakeLightParentQRoutineGroup;
        }
    }

    public QRoutineGroup LightQRoutineGroup
    {
        get
        {
            if (_lightQRoutineGroup is not { Removed: false })
                FakeLightParentQRoutineGroup.AddSubGroup(_lightQRoutineGroup = new QRoutineGroup(SceneObject.Name, SceneObject));
            return _lightQRoutineGroup;
        }
    }

    protected override void MOnEnable()
    {
        activeInScene.Add(this);
        if (animated)
            LightQRoutineGroup.StartQRoutine(UpdateAnimationRoutine());
    }

    protected override void MOnDisable()
    {
        activeInScene.Remove(this);
        _lightQRoutineGroup?.CancelAllRoutines();
    }

    public Color GetFinalColor() => animated ? Color.Lerp(color, color2, _animatedLerp) : color;

    /// <summary>The light on a creature at a position: its colours are multiplied by the first value, and the second is added.</summary>
    public static (Color Multiplied, Color Added) GetColorsForPosition(Vector3 inPos)
    {
        var multiplied = FakeAmbientLight.instance is var ambient && ambient.Exists() ? ambient.GetFinalAmbientColor() : Color.White;
        Color added = default;
        for (int i = 0; i < activeInScene.Count; i++)
        {
            var light = activeInScene[i];
            if (!light.Exists())
            {
                activeInScene.RemoveAt(i--);
                continue;
            }
            float radius = light.Transform.LocalScale.X, rim = radius * light.falloff;
            float distance = Vector3.Distance(inPos, light.Transform.Position);
            if (distance > radius + rim)
                continue;
            float share = distance <= radius ? 1 : 1 - (distance - radius) / rim;
            if (light.blendMode == FakeLightBlendMode.Multiply)
                multiplied = Color.Lerp(multiplied, light.GetFinalColor(), share);
            else if (light.blendMode == FakeLightBlendMode.Add)
                added = Color.Lerp(added, light.GetFinalColor(), share);
        }
        return (multiplied, added);
    }

    public void UpdateAnimation(float inDelta)
    {
        if (_animatedSpeed is -1 or 0)
            _animatedSpeed = Rng.Range(animationSpeedLow, animationSpeedHigh);
        _animatedTime += _animatedSpeed * inDelta;
        if (_animatedTime > 1)
        {
            _animatedSpeed = Rng.Range(animationSpeedLow, animationSpeedHigh);
            _animatedTime %= 1;
        }
        _animatedLerp = animationCurve.Evaluate(_animatedTime);
    }

    public IEnumerator UpdateAnimationRoutine()
    {
        while (true)
        {
            UpdateAnimation(Clock.DeltaTime);
            yield return null;
        }
    }
}
