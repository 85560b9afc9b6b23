namespace Tamsel.Engine;

/// <summary>A layer with its names looked up. All animators with the same controller share it.</summary>
internal sealed class LayerPlan
{
    /// <param name="Parameter">The parameter's number in the controller, or -1.</param>
    internal readonly record struct Condition(int Parameter, AnimatorTest Test, float Value);

    internal sealed record Transition(int To, Condition[] When, float After, float Fade);

    /// <param name="Speed">The numbers of the state's parameters in the controller, or -1.</param>
    /// <param name="Leaving">The transitions that can leave the state while nothing fades.</param>
    /// <param name="Interrupting">The transitions that can interrupt a fade to the state.</param>
    internal sealed record State(
        AnimatorState Data, int Speed, int BlendX, int BlendY, Transition[] Leaving, Transition[] Interrupting);

    internal readonly AnimatorLayer Layer;
    internal readonly State[] States;

    internal LayerPlan(AnimatorController controller, AnimatorLayer layer)
    {
        Layer = layer;
        var transitions = new List<(AnimatorTransition Data, Transition Plan)>();
        foreach (var data in layer.Transitions)
        {
            // Without conditions and a time, a transition never happens.
            if (Find(data.To) is not (>= 0 and var to) || data.After < 0 && data.When.Count == 0)
                continue;
            Condition[] when = [.. data.When.Select(condition => new Condition(Number(condition.Parameter), condition.Test, condition.Value))];
            transitions.Add((data, new Transition(to, when, data.After, data.Fade)));
        }
        States = [.. layer.States.Select(state => new State(
            state, Number(state.SpeedParameter), Number(state.BlendX), Number(state.BlendY),
            [.. transitions.Where(t => CanLeave(t.Data, state)).Select(t => t.Plan)],
            // During a fade, only transitions from any state can interrupt. The others wait for the new state.
            [.. transitions.Where(t => t.Data.From.Length == 0 && CanLeave(t.Data, state)).Select(t => t.Plan)]))];

        int Number(string parameter) => parameter.Length == 0 ? -1 : controller.Parameters.FindLastIndex(p => p.Name == parameter);
    }

    private static bool CanLeave(AnimatorTransition transition, AnimatorState state) =>
        transition.From.Length == 0 ? transition.ToSelf || !Matches(transition.To, state) : Matches(transition.From, state);

    /// <summary>True if the name is that of the state or of its group.</summary>
    private static bool Matches(string name, AnimatorState state) =>
        AnimatorStateInfo.Is(state.Name, name)
        || state.Name.Length > name.Length && state.Name[name.Length] == '/' && state.Name.StartsWith(name, StringComparison.Ordinal);

    /// <summary>Index of a state by its name, with or without its group. -1 if there is none.</summary>
    internal int Find(string name) => Layer.States.FindIndex(state => AnimatorStateInfo.Is(state.Name, name));
}
