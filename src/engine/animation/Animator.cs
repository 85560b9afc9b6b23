namespace Tamsel.Engine;

/// <summary>
/// Moves the joints below its object, as the states of a controller say. While the animator is disabled, the last pose stays,
/// and parameters can still be set.
/// </summary>
public sealed class Animator : Behaviour
{
    [Authored] private AnimatorController? _controller;
    [Authored] private AnimatorOverride? _override;

    /// <summary>Multiplies the speed of all states.</summary>
    public float Speed = 1;

    /// <summary>Lets clips move the animated object itself, through their root track. Set it before the animator starts.</summary>
    public bool RootMotion;

    private readonly Dictionary<string, int> _indices = [];
    private AnimatorParameterKind[] _kinds = [];
    private float[] _values = [];
    private AnimatorLayerPlayer[] _layers = [];
    private Skeleton? _skeleton;
    private SkeletonPose? _pose;
    private (int[] Joints, int Parameter, JointScale Data)[] _scales = [];

    public AnimatorController? Controller
    {
        get => _controller.OrNull();
        set
        {
            _override = null;
            _controller = value;
            Bind();
        }
    }

    /// <summary>Replaces some of the controller's clips.</summary>
    public AnimatorOverride? Override
    {
        get => _override.OrNull();
        set
        {
            _override = value;
            if (value.Exists() && !ReferenceEquals(value.Controller, _controller))
            {
                _controller = value.Controller;
                Bind();
            }
        }
    }

    public bool HasController => _controller.Exists();

    protected override void OnCreate()
    {
        if (_override.Exists())
            _controller = _override.Controller;
        Bind();
    }

    protected override void OnEnable() => Modules.Animation.Add(this);
    protected override void OnDisable() => Modules.Animation.Remove(this);

    /// <summary>Searches for the joints again, uses their present pose as rest pose, and restarts the states.</summary>
    public void Rebind()
    {
        _skeleton?.Rest();
        _skeleton = null;
        Bind();
    }

    /// <summary>Prepares everything for the controller. Parameters keep their values if the new controller has them too.</summary>
    private void Bind()
    {
        if (!IsCreatedOrBinding)
            return;
        _skeleton ??= new Skeleton(SceneObject, RootMotion);
        _pose = new SkeletonPose(_skeleton);
        // Joints that any clip can move are reset each frame. So springs and leg solvers always start from a fresh pose.
        foreach (var clip in Clips)
            _pose.Touch(clip);
        var old = _indices.ToDictionary(pair => pair.Key, pair => _values[pair.Value]);
        _indices.Clear();
        var parameters = _controller.Exists() ? _controller.Parameters : [];
        _kinds = [.. parameters.Select(p => p.Kind)];
        _values = [.. parameters.Select(p => old.GetValueOrDefault(p.Name, p.Default))];
        for (int i = 0; i < parameters.Count; i++)
            _indices[parameters[i].Name] = i;
        _layers = _controller.Exists()
            ? [.. _controller.Plans.Select((layer, i) => new AnimatorLayerPlayer(this, i, layer, _skeleton))]
            : [];
        _scales = _controller.Exists()
            ? [.. _controller.JointScales.Where(s => _indices.ContainsKey(s.Parameter)).Select(s => (OwnJoints(s.Joints), _indices[s.Parameter], s))]
            : [];
    }

    private bool IsCreatedOrBinding => SceneObject.IsLive;

    private int[] OwnJoints(List<string> names) => [.. names.Select(_skeleton!.Find).Where(static joint => joint >= 0).Distinct()];

    internal static IEnumerable<AnimationClip> ClipsOf(AnimatorController controller) =>
        controller.Layers.SelectMany(layer => layer.States)
            .SelectMany(state => state.Blend.Select(blend => blend.Clip).Append(state.Clip!))
            .Where(clip => clip.Exists()).Distinct();

    /// <summary>All clips that the animator can play. Replaced clips are listed as their replacement.</summary>
    public IEnumerable<AnimationClip> Clips => _controller.Exists() ? ClipsOf(_controller).Select(Resolve) : [];

    internal AnimationClip Resolve(AnimationClip clip) => _override.Exists() ? _override.Resolve(clip) : clip;

    public IReadOnlyList<AnimatorParameter> Parameters => _controller.Exists() ? _controller.Parameters : [];

    public bool HasParameter(string name) => _indices.ContainsKey(name);

    /// <summary>Sets a parameter of any kind. Names that the controller does not know are ignored.</summary>
    public void SetFloat(string name, float value)
    {
        if (_indices.TryGetValue(name, out int index))
            _values[index] = value;
    }

    /// <summary>Moves the parameter smoothly towards the value. Call it each frame.</summary>
    /// <param name="dampTime">The time in which about two thirds of the distance are covered.</param>
    public void SetFloat(string name, float value, float dampTime, float seconds)
    {
        if (_indices.TryGetValue(name, out int index))
            _values[index] += (value - _values[index]) * (dampTime <= 0 ? 1 : 1 - MathF.Exp(-seconds / dampTime));
    }

    public void SetInt(string name, int value) => SetFloat(name, value);
    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    /// <summary>The trigger stays set until a transition uses it.</summary>
    [Callable]
    public void SetTrigger(string name) => SetFloat(name, 1);

    [Callable]
    public void ResetTrigger(string name) => SetFloat(name, 0);

    public float GetFloat(string name) => Value(name);
    public int GetInt(string name) => (int)Value(name);
    public bool GetBool(string name) => Value(name) != 0;

    private float Value(string name) => _indices.TryGetValue(name, out int index) ? _values[index] : 0;

    /// <param name="parameter">The parameter's number in the controller. With -1, the value is 0.</param>
    internal float Value(int parameter) => parameter < 0 ? 0 : _values[parameter];

    internal void ConsumeTrigger(int parameter)
    {
        if (parameter >= 0 && _kinds[parameter] == AnimatorParameterKind.Trigger)
            _values[parameter] = 0;
    }

    public int LayerCount => _layers.Length;

    /// <returns>-1 if there is no layer with this name.</returns>
    public int LayerIndex(string name)
    {
        for (int i = 0; i < _layers.Length; i++)
        {
            if (_layers[i].Name == name)
                return i;
        }
        return -1;
    }

    public string LayerName(int layer) => _layers[layer].Name;

    public float GetLayerWeight(int layer) => (uint)layer < _layers.Length ? _layers[layer].Weight : 0;

    public void SetLayerWeight(int layer, float weight)
    {
        if ((uint)layer < _layers.Length)
            _layers[layer].Weight = Maths.Clamp01(weight);
    }

    public AnimatorStateInfo CurrentState(int layer = 0) => (uint)layer < _layers.Length ? _layers[layer].Current : default;

    /// <summary>The state that the layer is fading to. Null if it is not in a transition.</summary>
    public AnimatorStateInfo? NextState(int layer = 0) => (uint)layer < _layers.Length ? _layers[layer].Next : null;

    public bool IsInTransition(int layer = 0) => (uint)layer < _layers.Length && _layers[layer].IsFading;

    [Callable]
    public void Play(string state) => Play(state, 0);

    /// <param name="startAt">Where to start, as a fraction of the state's length.</param>
    /// <returns>False if the layer has no such state.</returns>
    public bool Play(string state, int layer, float? startAt = null) => CrossFade(state, 0, layer, startAt);

    public bool CrossFade(string state, float seconds, int layer = 0, float? startAt = null) =>
        (uint)layer < _layers.Length && _layers[layer].Play(state, seconds, startAt);

    /// <summary>Advances the animation by some seconds and poses the joints at once. With 0, it only poses them.</summary>
    public void Advance(float seconds)
    {
        if (_skeleton is null || _pose is null || _layers.Length == 0)
            return;
        foreach (var layer in _layers)
            layer.Advance(seconds * Speed);
        _pose.Clear();
        foreach (var layer in _layers)
            layer.Pose(_pose);
        ScaleJoints();
        _skeleton.Apply(_pose);
        foreach (var layer in _layers)
            layer.ApplyValues();
    }

    private void ScaleJoints()
    {
        foreach (var (joints, parameter, data) in _scales)
        {
            float value = _values[parameter];
            float scale = value < 0.5f ? Maths.Lerp(data.Smallest, 1, value * 2) : Maths.Lerp(1, data.Largest, value * 2 - 1);
            foreach (int joint in joints)
            {
                _pose!.Touch(joint);
                _pose.Scales[joint] *= scale;
            }
        }
    }
}
