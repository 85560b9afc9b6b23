namespace Tamsel.Engine;

/// <summary>
/// Makes tweens and finds running ones. Engine objects have methods of their own for what is tweened often, such as
/// <c>transform.TweenPosition(place, 0.25f).Eased(Ease.OutBack)</c>.
/// </summary>
public static class Tweens
{
    private const int MostInstantChain = 1000;

    private static readonly List<Tween> _all = [];
    private static int _settled; // tweens before this place have had their step in this frame

    internal static int FixedSteps { get; private set; }
    internal static IReadOnlyList<Tween> All => _all;

    /// <summary>The list holds some that don't belong there any more.</summary>
    internal static bool SomeEnded { get; set; }

    /// <summary>How many there are, paused and kept ones included.</summary>
    public static int Count => _all.Count;

    /// <summary>Makes room for so many at once, so that making them is quicker.</summary>
    public static void Reserve(int count) => _all.EnsureCapacity(count);

    // --- Making -------------------------------------------------------------------------------------------------

    /// <summary>Takes any value of a target to another. Give <c>static</c> functions: <c>(light, v) => light.Range = v</c>.</summary>
    /// <param name="target">When it is destroyed the tween ends; it can be killed by it.</param>
    public static Tween<T> To<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T to, float seconds)
        where TTarget : class
        where T : struct =>
        new ValueTween<TTarget, T>(target, get, set, to, seconds);

    /// <summary>Takes a number from one value to another and hands each value on.</summary>
    public static Tween<float> Run(float from, float to, float seconds, Action<float> set, object? target = null) =>
        new RunningNumber(target, set, from, to, seconds);

    /// <summary>Calls once after so many seconds.</summary>
    public static Tween Call(float delay, Action callback, object? target = null) => new Sequence(target).Wait(delay).Call(callback);

    /// <summary>A timeline to put tweens, waits and calls on.</summary>
    public static Sequence Sequence(object? target = null) => new(target);

    // --- Finding ------------------------------------------------------------------------------------------------

    /// <summary>The tweens of this id, in the order in which they were made.</summary>
    public static TweenSelection WithId(object id) => new(_all, id, byTarget: false);

    /// <summary>The tweens that change this object; for a scene object those of its components too.</summary>
    public static TweenSelection Of(object target) => new(_all, target, byTarget: true);

    /// <summary>Ends all tweens that change this object, in sequences too, or all of this id, where they are or at their end.</summary>
    /// <returns>How many there were.</returns>
    public static int Kill(object targetOrId, bool complete = false)
    {
        int killed = 0;
        int end = _all.Count; // what a callback starts anew shall live
        for (int i = 0; i < end && i < _all.Count; i++)
        {
            var tween = _all[i];
            if (!tween.IsActive || tween.IsPart)
                continue;
            if (TweenSelection.Changes(tween, targetOrId) || TweenSelection.HasId(tween, targetOrId))
            {
                tween.Kill(complete);
                killed++;
            }
            else if (tween is Sequence sequence)
            {
                killed += sequence.KillParts(targetOrId, complete);
            }
        }
        return killed;
    }

    // --- Each frame ---------------------------------------------------------------------------------------------

    internal static void Add(Tween tween) => _all.Add(tween);

    /// <summary>A sequence takes it over.</summary>
    internal static void Release(Tween tween)
    {
        tween.IsPart = true;
        SomeEnded = true;
    }

    internal static void StepFrame() => _settled = StepAll(isFixed: false);

    internal static void StepFixed()
    {
        StepAll(isFixed: true);
        FixedSteps++;
    }

    /// <summary>Those that callbacks make meanwhile are left for later.</summary>
    /// <returns>How many there were.</returns>
    private static int StepAll(bool isFixed)
    {
        int end = _all.Count;
        for (int i = 0; i < end; i++)
        {
            var tween = _all[i];
            if (tween is { IsActive: true, IsPart: false } && tween.Time == TweenTime.Fixed == isFixed)
                Step(tween, tween.Time == TweenTime.Unscaled ? Clock.UnscaledDeltaTime : Clock.DeltaTime);
        }
        return end;
    }

    /// <summary>Before the frame is drawn: what has no length is over, whenever in the frame it was made.</summary>
    internal static void EndFrame()
    {
        // One may make the next in its callback, but not without end.
        int end = _all.Count + MostInstantChain;
        for (int i = _settled; i < _all.Count && i < end; i++)
        {
            if (_all[i] is { IsInstant: true, IsPlaying: true, IsPart: false } tween)
                Step(tween, 0);
        }
        if (SomeEnded)
            _all.RemoveAll(static tween => !tween.IsActive || tween.IsPart);
        SomeEnded = false;
        _settled = _all.Count;
    }

    private static void Step(Tween tween, float seconds)
    {
        try
        {
            tween.Step(seconds);
        }
        catch (Exception exception)
        {
            // Its target refuses the value: it would do so in every frame.
            Log.Exception(exception, tween.Target as EngineObject);
            tween.Kill();
        }
    }

    internal static void Clear()
    {
        foreach (var tween in _all)
            tween.Drop();
        _all.Clear();
        _settled = FixedSteps = 0;
    }

    private sealed class RunningNumber : Tween<float>
    {
        private readonly Action<float> _set;
        private float _value;

        internal RunningNumber(object? target, Action<float> set, float from, float to, float seconds) : base(target, to, seconds)
        {
            _set = set;
            _value = from;
        }

        private protected override float Value
        {
            get => _value;
            set => _set(_value = value);
        }
    }
}
