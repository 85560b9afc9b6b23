using System.Numerics;

namespace Tamsel.Engine;

// Advances the states of a layer, blends their clips into a pose, and calls their events.
internal sealed partial class AnimatorLayerPlayer
{
    private const float MostRounds = 1024;

    private void Move(int index, ref float time, float seconds, bool callsEvents)
    {
        var plan = _plan.States[index];
        var state = plan.Data;
        float speed = state.Speed * (state.SpeedParameter.Length > 0 ? _animator.Value(plan.Speed) : 1);
        float before = time;
        if (state.Travels)
            time += seconds * speed * _animator.Value(plan.BlendX) / MathF.Max(0.01f, StrideOf(plan));
        else
            time += LengthOf(plan) is > 0 and var length ? seconds * speed / length : seconds;
        if (time < 0)
            time += MathF.Ceiling(-time);
        if (callsEvents && Heaviest(plan) is { } clip && clip.Events.Count > 0)
            CallEvents(clip, before, time, LoopsOf(state));
        // The number of rounds must stay small: after some days, a float would be too coarse for the steps of single frames.
        if (time >= 2 * MostRounds)
            time -= MostRounds;
    }

    /// <summary>Calls the clip's events between two times. Times count whole plays.</summary>
    private void CallEvents(AnimationClip clip, float before, float after, bool loops)
    {
        foreach (var e in clip.Events)
        {
            float at = clip.Length > 0 ? e.Time / clip.Length : 0;
            float due = at + (loops ? MathF.Floor(before) : 0);
            if (due < before && loops)
                due += 1;
            if (due >= before && due < after)
                Callables.CallAll(_animator.SceneObject, e.Method, e.Value);
        }
    }

    internal void Pose(SkeletonPose into)
    {
        float weight = _index == 0 ? 1 : Weight;
        _isMixed = _state >= 0 && weight > 0;
        if (!_isMixed)
            return;
        Mix();
        into.Lay(_pose, weight, _mask, _plan.Layer.Additive);
    }

    /// <summary>Blends the clips that play in the layer.</summary>
    private void Mix()
    {
        _pose.Clear();
        float share = _next < 0 ? 1 : Maths.SmoothStep(0, 1, _fade / _fadeLength);
        if (_next < 0)
        {
            Gather(_state, _time, 1);
        }
        else
        {
            if (_fromFixedPose)
                _pose.Add(_from, 1 - share);
            else
                Gather(_state, _time, 1 - share);
            Gather(_next, _nextTime, share);
        }
        _pose.Finish();
    }

    /// <summary>
    /// Sets the values of one clip: the one with the largest weight in the current state. Halfway through a change of state, the new state
    /// takes over.
    /// </summary>
    internal void ApplyValues()
    {
        if (_state < 0)
            return;
        bool isNext = _next >= 0 && _fade > _fadeLength / 2;
        if (Heaviest(_plan.States[isNext ? _next : _state]) is not { Values.Count: > 0 } clip)
            return;
        float time = isNext ? _nextTime : _time;
        ClipValues.Apply(_animator.SceneObject, clip, (clip.Loops ? time - MathF.Floor(time) : Maths.Clamp01(time)) * clip.Length);
    }

    /// <summary>Adds a state's clips to the layer's pose.</summary>
    private void Gather(int index, float time, float weight)
    {
        var plan = _plan.States[index];
        var state = plan.Data;
        float share = LoopsOf(state) ? time - MathF.Floor(time) : Maths.Clamp01(time);
        if (state.Blend.Count == 0)
        {
            if (state.Clip.Exists())
                _pose.Add(_animator.Resolve(state.Clip), share, weight);
            return;
        }
        Weigh(plan);
        for (int i = 0; i < state.Blend.Count; i++)
            _pose.Add(_animator.Resolve(state.Blend[i].Clip), share, weight * _weights[i]);
    }

    private bool LoopsOf(AnimatorState state) =>
        state.Blend.Count > 0 ? _animator.Resolve(state.Blend[0].Clip).Loops : state.Clip.Exists() && _animator.Resolve(state.Clip).Loops;

    private float LengthOf(LayerPlan.State plan)
    {
        var state = plan.Data;
        if (state.Blend.Count == 0)
            return state.Clip.Exists() ? _animator.Resolve(state.Clip).Length : 0;
        Weigh(plan);
        float length = 0;
        for (int i = 0; i < state.Blend.Count; i++)
            length += _animator.Resolve(state.Blend[i].Clip).Length / MathF.Max(0.01f, state.Blend[i].Speed) * _weights[i];
        return length;
    }

    /// <summary>The distance walked in one play of the blended clips.</summary>
    private float StrideOf(LayerPlan.State plan)
    {
        var state = plan.Data;
        Weigh(plan);
        float stride = 0;
        for (int i = 0; i < state.Blend.Count; i++)
            stride += state.Blend[i].X * _animator.Resolve(state.Blend[i].Clip).Length * _weights[i];
        return stride;
    }

    /// <summary>The clip with the largest weight. Only its events are called.</summary>
    private AnimationClip? Heaviest(LayerPlan.State plan)
    {
        var state = plan.Data;
        if (state.Blend.Count == 0)
            return state.Clip.Exists() ? _animator.Resolve(state.Clip) : null;
        Weigh(plan);
        int best = 0;
        for (int i = 1; i < state.Blend.Count; i++)
        {
            if (_weights[i] > _weights[best])
                best = i;
        }
        return _animator.Resolve(state.Blend[best].Clip);
    }

    /// <summary>Computes the weights of a blend's clips from the parameters.</summary>
    private void Weigh(LayerPlan.State plan)
    {
        var state = plan.Data;
        var clips = state.Blend;
        float x = _animator.Value(plan.BlendX);
        if (state.Travels)
            x = MathF.Abs(x);
        if (state.BlendY.Length == 0)
        {
            WeighLine(clips, x);
            return;
        }
        // A clip has the full weight at its own point. The weight falls to 0 on the way to each other clip's point.
        var point = new Vector2(x, _animator.Value(plan.BlendY));
        float sum = 0;
        for (int i = 0; i < clips.Count; i++)
        {
            var own = new Vector2(clips[i].X, clips[i].Y);
            float weight = 1;
            for (int j = 0; j < clips.Count; j++)
            {
                if (i == j)
                    continue;
                var toOther = new Vector2(clips[j].X, clips[j].Y) - own;
                float square = toOther.LengthSquared();
                if (square > 0)
                    weight = MathF.Min(weight, 1 - Vector2.Dot(point - own, toOther) / square);
            }
            _weights[i] = MathF.Max(0, weight);
            sum += _weights[i];
        }
        for (int i = 0; i < clips.Count; i++)
            _weights[i] = sum > 0 ? _weights[i] / sum : i == 0 ? 1 : 0;
    }

    /// <summary>For blends with one parameter. The clips are sorted by X, and the two around the value share the weight.</summary>
    private void WeighLine(List<BlendClip> clips, float x)
    {
        Array.Clear(_weights);
        int above = 0;
        while (above < clips.Count && clips[above].X <= x)
            above++;
        if (above == 0)
        {
            _weights[0] = 1;
        }
        else if (above == clips.Count)
        {
            _weights[above - 1] = 1;
        }
        else
        {
            float share = Maths.InverseLerp(clips[above - 1].X, clips[above].X, x);
            _weights[above - 1] = 1 - share;
            _weights[above] = share;
        }
    }
}
