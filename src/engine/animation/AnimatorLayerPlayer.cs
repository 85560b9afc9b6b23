/*
 * Runs the state machine of one animation layer. Advance enters the first state if there is none,
 * checks transitions, moves the times, ends a finished fade and then calls OnUpdate. Play and
 * CheckTransitions both change state through Go, and EndFade completes a change that takes time.
 * Outside a fade _next is -1; during one, _state is being left and _next is being entered. Times
 * count plays of a state, not seconds. Pose and ApplyValues turn these fields into the layer's
 * output.
 */
namespace Tamsel.Engine;

/// <summary>Plays one layer of an animator: its current state, the state it fades to, and the transitions between them.</summary>
internal sealed partial class AnimatorLayerPlayer
{
    private readonly Animator _animator;
    private readonly int _index;
    private readonly LayerPlan _plan;
    private readonly float[]? _mask;
    private readonly SkeletonPose _pose;
    private readonly SkeletonPose _from;
    private readonly StateBehaviour[][] _behaviours;
    /// <summary>
    /// Scratch space that Weigh fills again for whichever state is asked about, so its contents
    /// hold only until the next call.
    /// </summary>
    private readonly float[] _weights;

    private int _state = -1;
    private float _time;
    private int _next = -1;
    private float _nextTime;
    /// <summary>
    /// Seconds since the fade began, and its full length. Go starts a fade only with a length above
    /// 0, because Mix divides by it.
    /// </summary>
    private float _fade, _fadeLength;

    /// <summary>True if the fade started from a fixed pose, because it interrupted another fade.</summary>
    private bool _fromFixedPose;

    /// <summary>False if the layer was invisible in the last frame, so that its pose is older.</summary>
    private bool _isMixed;

    internal AnimatorLayerPlayer(Animator animator, int index, LayerPlan plan, Skeleton skeleton)
    {
        var layer = plan.Layer;
        _animator = animator;
        _index = index;
        _plan = plan;
        _mask = skeleton.Mask(layer.Mask);
        _pose = new SkeletonPose(skeleton);
        _from = new SkeletonPose(skeleton);
        Weight = layer.Weight;
        // Has room for the largest blend. At least one element is needed because WeighLine writes
        // the first even if a travelling state has no blend. Max would throw on an empty list of
        // states.
        _weights = new float[layer.States.Count == 0 ? 1 : Math.Max(1, layer.States.Max(state => state.Blend.Count))];
        _behaviours = [.. layer.States.Select(state => state.Behaviours.Select(Own).ToArray())];

        // Gives each player its own instances, so that animators sharing a controller don't share
        // the fields of its behaviours.
        static StateBehaviour Own(StateBehaviour authored)
        {
            var own = (StateBehaviour)Activator.CreateInstance(authored.GetType())!;
            Copies.CopyFields(authored, own);
            return own;
        }
    }

    /// <summary>
    /// Pose ignores this in layer 0, which has the full weight. At 0 other layers aren't mixed, but
    /// Advance still moves their states.
    /// </summary>
    internal float Weight { get; set; }
    internal string Name => _plan.Layer.Name;
    internal bool IsFading => _next >= 0;

    internal AnimatorStateInfo Current => Info(_state, _time);
    internal AnimatorStateInfo? Next => _next < 0 ? null : Info(_next, _nextTime);

    private AnimatorStateInfo Info(int state, float time)
    {
        if (state < 0)
            return default;
        var plan = _plan.States[state];
        return new AnimatorStateInfo(plan.Data.Name, plan.Data.Tag, LengthOf(plan), time, LoopsOf(plan.Data));
    }

    /// <summary>
    /// The start counts plays, so 0.5 begins halfway through. An unknown name changes nothing.
    /// </summary>
    internal bool Play(string state, float fade, float? startAt)
    {
        int to = _plan.Find(state);
        if (to < 0)
            return false;
        Go(to, fade, startAt ?? 0);
        return true;
    }

    internal void Advance(float seconds)
    {
        if (_state < 0)
        {
            if (_plan.States.Length == 0)
                return;
            Enter(0, -1);
            _state = 0;
        }
        // Comes before the moves, so a state entered here already advances in this step.
        CheckTransitions();
        // During a fade only the entered state calls events, so two blended clips don't both call
        // theirs.
        Move(_state, ref _time, seconds, _next < 0);
        if (_next >= 0)
        {
            Move(_next, ref _nextTime, seconds, true);
            _fade += seconds;
            if (_fade >= _fadeLength)
                EndFade();
        }
        // Until a fade ends, the state being left gets the updates.
        foreach (var behaviour in _behaviours[_state])
            Guard(behaviour, static (b, player) => b.OnUpdate(player._animator, player.Current, player._index));
    }

    private void CheckTransitions()
    {
        // The first transition that holds wins, so their order is their priority.
        foreach (var transition in _next >= 0 ? _plan.States[_next].Interrupting : _plan.States[_state].Leaving)
        {
            if (!Holds(transition))
                continue;
            // The transition uses up its triggers.
            foreach (var condition in transition.When)
                _animator.ConsumeTrigger(condition.Parameter);
            Go(transition.To, transition.Fade, 0);
            return;
        }
    }

    private bool Holds(LayerPlan.Transition transition)
    {
        // Looks at the state that would be left, which during a fade is its target. With After at
        // 1, a time of 0.98 fails and 1.02 passes.
        if (transition.After >= 0 && (_next >= 0 ? _nextTime : _time) < transition.After)
            return false;
        foreach (var condition in transition.When)
        {
            float value = _animator.Value(condition.Parameter);
            bool holds = condition.Test switch
            {
                AnimatorTest.True => value != 0,
                AnimatorTest.False => value == 0,
                AnimatorTest.Greater => value > condition.Value,
                AnimatorTest.Less => value < condition.Value,
                AnimatorTest.Equal => value == condition.Value,
                _ => value != condition.Value,
            };
            if (!holds)
                return false;
        }
        return true;
    }

    /// <summary>
    /// If C interrupts a fade from A to B, A exits, B becomes the current state, and C fades in
    /// from the frozen mix of both. B exits when that fade ends.
    /// </summary>
    private void Go(int to, float fade, float startAt)
    {
        int from = _next >= 0 ? _next : _state;
        if (_next >= 0)
        {
            // The pose of an invisible layer is out of date. It must be mixed before the fields
            // below change, because Mix reads them.
            if (!_isMixed)
                Mix();
            _from.CopyFrom(_pose);
            _fromFixedPose = true;
            Exit(_state, _next);
            _state = _next;
            _time = _nextTime;
        }
        Enter(to, from);
        // Without a current state there is nothing to fade from, so the change is immediate.
        if (fade <= 0 || _state < 0)
        {
            if (_state >= 0)
                Exit(_state, to);
            _state = to;
            _time = startAt;
            _next = -1;
            _fromFixedPose = false;
            return;
        }
        _next = to;
        _nextTime = startAt;
        _fade = 0;
        _fadeLength = fade;
    }

    private void EndFade()
    {
        // Must come first, because Exit reports _time of the old state. The new state then keeps
        // its own time, so its clip doesn't jump.
        Exit(_state, _next);
        _state = _next;
        _time = _nextTime;
        _next = -1;
        _fromFixedPose = false;
    }

    private void Enter(int state, int from)
    {
        // Going from "Swimming/Idle" to "Swimming/Dive" stays in the group, so it isn't entered
        // again.
        bool newGroup = GroupOf(state) is { Length: > 0 } group && (from < 0 || GroupOf(from) != group);
        foreach (var behaviour in _behaviours[state])
        {
            if (newGroup)
                Guard(behaviour, static (b, player) => b.OnGroupEnter(player._animator, player._index));
            try
            {
                // Not called through Guard, whose static lambdas can't capture the state. The
                // reported time is 0 even if Play starts further in.
                behaviour.OnEnter(_animator, Info(state, 0), _index);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _animator);
            }
        }
    }

    private void Exit(int state, int to)
    {
        bool leavesGroup = GroupOf(state) is { Length: > 0 } group && GroupOf(to) != group;
        foreach (var behaviour in _behaviours[state])
        {
            try
            {
                behaviour.OnExit(_animator, Info(state, _time), _index);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _animator);
            }
            if (leavesGroup)
                Guard(behaviour, static (b, player) => b.OnGroupExit(player._animator, player._index));
        }
    }

    private string GroupOf(int state)
    {
        string name = _plan.States[state].Data.Name;
        // Only the last slash counts: "A/B/C" is in the group "A/B".
        int slash = name.LastIndexOf('/');
        return slash < 0 ? "" : name[..slash];
    }

    private void Guard(StateBehaviour behaviour, Action<StateBehaviour, AnimatorLayerPlayer> call)
    {
        try
        {
            call(behaviour, this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, _animator);
        }
    }
}
