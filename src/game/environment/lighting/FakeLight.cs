public enum FakeLightBlendMode { Multiply = 0, Add = 1 }

/// <summary>Tints the creatures around it. Its size is its object's scale.</summary>
public class FakeLight : ManagedBehaviour
{
    /// <summary>In the order in which they were switched on; later ones lie over earlier ones.</summary>
    public static readonly List<FakeLight> activeInScene = [];

    private static QRoutineGroup? _fakeLightParentQRoutineGroup;

    public FakeLightBlendMode blendMode = FakeLightBlendMode.Multiply;
    public Color color = Color.White;

    /// <summary>An animated light moves between both colours.</summary>
    public Color color2 = Color.Black;

    /// <summary>How wide the rim is in which it fades, as a share of the radius.</summary>
    public float falloff = 0.5f;
    public bool animated;

    /// <summary>Cycles a second; each cycle takes a speed between both.</summary>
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

    // --- Colours ------------------------------------------------------------------------------------------------

    public Color GetFinalColor() => animated ? Color.Lerp(color, color2, _animatedLerp) : color;

    /// <summary>What multiplies a creature's colours at a place, and what is added to them.</summary>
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
            float radius = light.Transform.LocalScale.X, rim = radius * light.falloff, reach = radius + rim;
            float distance = Vector3.DistanceSquared(inPos, light.Transform.Position);
            if (distance > reach * reach)
                continue;
            float share = 1 - (Math.Clamp(MathF.Sqrt(distance), radius, reach) - radius) / rim;
            if (light.blendMode == FakeLightBlendMode.Multiply)
                multiplied = Color.Lerp(multiplied, light.GetFinalColor(), share);
            else if (light.blendMode == FakeLightBlendMode.Add)
                added = Color.Lerp(added, light.GetFinalColor(), share);
        }
        return (multiplied, added);
    }

    // --- Animation ----------------------------------------------------------------------------------------------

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
