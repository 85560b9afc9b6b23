namespace Tamsel.Engine;

/// <summary>
/// Creates tweens and finds existing ones. Engine objects have methods of their own for common tweens, such as
/// <c>transform.TweenPosition(place, 0.25f).Eased(Ease.OutBack)</c>.
/// </summary>
public static class Tweens
{
    private const int MaxInstantTweensPerFrame = 1000;

    private static readonly List<Tween> _all = [];
    private static int _steppedCount; // tweens before this index have had their step in this frame

    internal static int FixedSteps { get; private set; }
    internal static IReadOnlyList<Tween> All => _all;

    /// <summary>True if the list holds tweens that have ended or belong to a sequence now.</summary>
    internal static bool SomeEnded { get; set; }

    /// <summary>The number of tweens, including paused and kept ones.</summary>
    public static int Count => _all.Count;

    /// <summary>Prepares the list for this many tweens, so that it doesn't have to grow later.</summary>
    public static void Reserve(int count) => _all.EnsureCapacity(count);

    /// <summary>Changes any value of a target over time. Pass <c>static</c> functions: <c>(light, v) => light.Range = v</c>.</summary>
    /// <param name="target">When it is destroyed, the tween ends. <see cref="Kill"/> finds the tween by it.</param>
    public static Tween<T> To<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T to, float seconds)
        where TTarget : class
        where T : struct =>
        new ValueTween<TTarget, T>(target, get, set, to, seconds);

    /// <summary>Runs a number from one value to another and passes each value to a function.</summary>
    public static Tween<float> Run(float from, float to, float seconds, Action<float> set, object? target = null) =>
        new RunningNumber(target, set, from, to, seconds);

    /// <summary>Calls a function once after this many seconds.</summary>
    public static Tween Call(float delay, Action callback, object? target = null) => new Sequence(target).Wait(delay).Call(callback);

    /// <summary>Creates an empty timeline for tweens, waits and calls.</summary>
    public static Sequence Sequence(object? target = null) => new(target);

    /// <summary>The tweens with this id, in the order of their creation.</summary>
    public static TweenSelection WithId(object id) => new(_all, id, byTarget: false);

    /// <summary>The tweens that change this object. For a scene object, those of its components too.</summary>
    public static TweenSelection Of(object target) => new(_all, target, byTarget: true);

    /// <summary>
    /// Ends all tweens that have this id or change this object, including those in sequences: at their current values or at their ends.
    /// </summary>
    /// <returns>The number of ended tweens.</returns>
    public static int Kill(object targetOrId, bool complete = false)
    {
        int killed = 0;
        int end = _all.Count; // tweens that callbacks create during the loop are not affected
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

    internal static void Add(Tween tween) => _all.Add(tween);

    /// <summary>Takes a tween off the list, because a sequence moves it from now on.</summary>
    internal static void Release(Tween tween)
    {
        tween.IsPart = true;
        SomeEnded = true;
    }

    internal static void StepFrame() => _steppedCount = StepAll(isFixed: false);

    internal static void StepFixed()
    {
        StepAll(isFixed: true);
        FixedSteps++;
    }

    /// <summary>Steps all tweens of one kind of time. Tweens that callbacks create meanwhile wait for the next step.</summary>
    /// <returns>The number of tweens that existed before the step.</returns>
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

    /// <summary>Runs before the frame is drawn. Completes tweens without duration, even those created since the last step.</summary>
    internal static void EndFrame()
    {
        // A callback may create the next such tween, so the number of tweens in one frame is limited.
        int end = _all.Count + MaxInstantTweensPerFrame;
        for (int i = _steppedCount; i < _all.Count && i < end; i++)
        {
            if (_all[i] is { IsInstant: true, IsPlaying: true, IsPart: false } tween)
                Step(tween, 0);
        }
        if (SomeEnded)
            _all.RemoveAll(static tween => !tween.IsActive || tween.IsPart);
        SomeEnded = false;
        _steppedCount = _all.Count;
    }

    private static void Step(Tween tween, float seconds)
    {
        try
        {
            tween.Step(seconds);
        }
        catch (Exception exception)
        {
            // Setting the value has failed and would fail again in every frame.
            Log.Exception(exception, tween.Target as EngineObject);
            tween.Kill();
        }
    }

    internal static void Clear()
    {
        foreach (var tween in _all)
            tween.Drop();
        _all.Clear();
        _steppedCount = FixedSteps = 0;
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
