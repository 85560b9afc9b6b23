namespace Tamsel.Engine;

/// <summary>Animators and clip players first, then what corrects their poses: feet on the ground, springs.</summary>
internal sealed class AnimationModule : Module
{
    private readonly List<Animator> _animators = [];
    private readonly List<ClipAnimation> _players = [];
    private readonly List<IPoseStep> _steps = [];

    internal void Add(Animator animator) => _animators.Add(animator);
    internal void Remove(Animator animator) => _animators.Remove(animator);
    internal void Add(ClipAnimation player) => _players.Add(player);
    internal void Remove(ClipAnimation player) => _players.Remove(player);

    internal void Add(IPoseStep step)
    {
        int at = _steps.Count;
        while (at > 0 && _steps[at - 1].Order > step.Order)
            at--;
        _steps.Insert(at, step);
    }

    internal void Remove(IPoseStep step) => _steps.Remove(step);

    internal override void Animate()
    {
        float seconds = Clock.DeltaTime;
        // By index and from the end: clip events may destroy or switch off what plays them.
        for (int i = _animators.Count - 1; i >= 0; i--)
        {
            if (i < _animators.Count)
                Guard(_animators[i], static (animator, s) => animator.Advance(s), seconds);
        }
        for (int i = _players.Count - 1; i >= 0; i--)
        {
            if (i < _players.Count)
                Guard(_players[i], static (player, s) => player.Advance(s), seconds);
        }
        for (int i = 0; i < _steps.Count; i++)
        {
            // A pose that stands still has been corrected already.
            if (_steps[i].Poser is not { IsDead: false, IsOn: false })
                Guard((Component)_steps[i], static (step, s) => ((IPoseStep)step).Step(s), seconds);
        }
    }

    private static void Guard<T>(T what, Action<T, float> step, float seconds) where T : Component
    {
        try
        {
            step(what, seconds);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, what);
        }
    }

    internal override void Stop()
    {
        _animators.Clear();
        _players.Clear();
        _steps.Clear();
    }
}

/// <summary>Corrects a pose after the animators have made it.</summary>
internal interface IPoseStep
{
    int Order { get; }

    /// <summary>Who makes the pose, if it has an animator.</summary>
    Animator? Poser { get; }
    void Step(float seconds);
}
