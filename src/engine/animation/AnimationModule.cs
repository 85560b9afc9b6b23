namespace Tamsel.Engine;

/// <summary>
/// Runs the animators and clip players first, then the timelines, then the steps that correct poses: feet on the ground, springs.
/// </summary>
internal sealed class AnimationModule : Module
{
    private readonly List<Animator> _animators = [];
    private readonly List<ClipAnimation> _players = [];
    private readonly List<Director> _directors = [];
    private readonly List<PoseStep> _steps = [];

    internal void Add(Animator animator) => _animators.Add(animator);
    internal void Remove(Animator animator) => _animators.Remove(animator);
    internal void Add(ClipAnimation player) => _players.Add(player);
    internal void Remove(ClipAnimation player) => _players.Remove(player);
    internal void Add(Director director) => _directors.Add(director);
    internal void Remove(Director director) => _directors.Remove(director);

    internal void Add(PoseStep step)
    {
        int at = _steps.Count;
        while (at > 0 && _steps[at - 1].Order > step.Order)
            at--;
        _steps.Insert(at, step);
    }

    internal void Remove(PoseStep step) => _steps.Remove(step);

    internal override void Animate()
    {
        float seconds = Clock.DeltaTime;
        Advance(_animators, static (animator, s) => animator.Advance(s), seconds);
        Advance(_players, static (player, s) => player.Advance(s), seconds);
        Advance(_directors, static (director, s) => director.Advance(s), seconds);
        for (int i = 0; i < _steps.Count; i++)
        {
            // A switched-off animator leaves its last pose, which has been corrected already.
            if (_steps[i].Animator is not { IsDead: false, IsOn: false })
                Guard(_steps[i], static (step, s) => step.Step(s), seconds);
        }
    }

    private static void Advance<T>(List<T> components, Action<T, float> advance, float seconds) where T : Component
    {
        // From the end and with a check of the index: the event of a clip may destroy or switch off any of the components.
        for (int i = components.Count - 1; i >= 0; i--)
        {
            if (i < components.Count)
                Guard(components[i], advance, seconds);
        }
    }

    private static void Guard<T>(T component, Action<T, float> step, float seconds) where T : Component
    {
        try
        {
            step(component, seconds);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, component);
        }
    }

    internal override void Stop()
    {
        _animators.Clear();
        _players.Clear();
        _directors.Clear();
        _steps.Clear();
    }
}
