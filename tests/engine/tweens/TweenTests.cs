/*
 * Checks tweens: their timing, callbacks, looping, sequences, ending and memory use. Most tests
 * start a tween on the shared transform, advance the game with Tenths or Frames, and compare the
 * rounded X and the callbacks gathered in _heard. Listen attaches the recording callbacks, and
 * Heard returns what they wrote and empties the list, so each check sees only what happened since
 * the last one. Nothing moves between frames except where a call such as Complete, Restart or From
 * sets the value at once.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>In these tests a frame lasts 0.1 s.</summary>
public class TweenTests : EngineTest
{
    private readonly List<string> _heard = [];
    private readonly Transform _thing = new SceneObject("Thing").Transform;

    private void Tenths(int count) => Frames(count, 0.1f);
    /// <summary>
    /// Rounded to three places, so that errors from adding up frame times don't break exact
    /// comparisons.
    /// </summary>
    private float X => MathF.Round(_thing.LocalPosition.X, 3);

    private T Listen<T>(T tween) where T : Tween => tween
        .OnPlay(() => _heard.Add("play")).OnStart(() => _heard.Add("start")).OnLoop(() => _heard.Add("loop"))
        .OnComplete(() => _heard.Add("complete")).OnKill(() => _heard.Add("kill"));

    private string Heard()
    {
        string all = string.Join(' ', _heard);
        _heard.Clear();
        return all;
    }

    [Fact]
    public void Tweens_run_from_the_next_frame_after_their_delay_and_through_their_rounds()
    {
        // The delay takes two frames and each round five. After 7 frames the first round is over
        // (X is 1), after 11 the way back has 0.2 left, and frame 12 ends it.
        var tween = Listen(_thing.TweenLocalX(1, 0.5f).Eased(Ease.Linear).After(0.2f).Looped(2, LoopKind.BackAndForth));
        Tenths(2);
        Assert.Equal(0, X);
        Tenths(1);
        Assert.Equal(0.2f, X);
        // The share is of the current round: 0.1 s of 0.5 s is 0.2, though both rounds last a
        // whole second.
        Assert.Equal(0.2f, tween.PlayedShare, 3);
        Tenths(4);
        Assert.Equal(1, X);
        Assert.Equal("start play loop", Heard());
        Tenths(4);
        Assert.Equal(0.2f, X);
        Assert.True(tween.IsActive);
        Tenths(1);
        Assert.Equal(0, X);
        Assert.Equal("loop complete kill", Heard());
        Assert.False(tween.IsActive);
        Assert.Equal(0, Tweens.Count);
    }

    [Theory]
    [InlineData(LoopKind.Restart, 1f)]
    [InlineData(LoopKind.BackAndForth, 1f)]
    [InlineData(LoopKind.Onward, 3f)]
    public void Repeated_tweens_end_where_their_kind_says(LoopKind kind, float end)
    {
        // Three rounds are odd, so BackAndForth ends at the far end like Restart. Onward adds the
        // distance each round: 3 times 1.
        _thing.TweenLocalX(1, 0.2f).Looped(3, kind);
        Tenths(10);
        Assert.Equal(end, X);
    }

    [Fact]
    public void Tweens_without_length_end_in_their_first_frame()
    {
        // Even when made as late as OnLateUpdate, a tween of length 0 must be done, with all its
        // callbacks, once Frames returns.
        var late = new SceneObject("Late").Add<LateCaller>();
        late.Call = () => Listen(_thing.TweenLocalX(7, 0));
        Frames();
        Assert.Equal(7, X);
        Assert.Equal("start play loop complete kill", Heard());

        // Tweens without length run one after another in the same frame. An endless chain of them must not block the game.
        int rounds = 0;
        // The first call comes from the test and each of nine tweens calls it again on completing,
        // which makes 10 within one run of Frames.
        void Next()
        {
            if (++rounds % 10 != 0)
                Tweens.Run(0, 1, 0, _ => { }).OnComplete(Next);
        }
        Next();
        Frames();
        Assert.Equal(10, rounds);
        void Endless() => Tweens.Run(0, 1, 0, _ => { }).OnComplete(Endless);
        // There is nothing to assert: the test passes if Frames returns at all.
        Endless();
        Frames();
    }

    private sealed class LateCaller : Behaviour
    {
        internal Action? Call;

        protected internal override void OnLateUpdate()
        {
            // Cleared after the call, so the action runs in one frame only.
            Call?.Invoke();
            Call = null;
        }
    }

    [Fact]
    public void Game_time_real_time_and_physics_time_differ()
    {
        float scaled = 0, real = 0, physics = 0;
        // Each value grows by 1 per second, so it equals the seconds its clock has counted.
        Tweens.Run(0, 10, 10, v => scaled = v).Eased(Ease.Linear);
        Tweens.Run(0, 10, 10, v => real = v).Eased(Ease.Linear).On(TweenTime.Unscaled);
        Tweens.Run(0, 10, 10, v => physics = v).Eased(Ease.Linear).On(TweenTime.Fixed);
        Clock.TimeScale = 0;
        Frames(10, 0.1f);
        Assert.Equal((0f, 1f, 0f), (scaled, MathF.Round(real, 3), MathF.Round(physics, 3)));
        // Ten more frames give 0.5 s to game and physics time but a full second to real time,
        // which goes from 1 to 2.
        Clock.TimeScale = 0.5f;
        Frames(10, 0.1f);
        Assert.Equal((0.5f, 2f, 0.5f), (MathF.Round(scaled, 3), MathF.Round(real, 3), MathF.Round(physics, 3)));
    }

    [Fact]
    public void A_kept_tween_plays_both_ways_and_again()
    {
        _thing.LocalPosition = new(-1, 0, 0);
        var tween = Listen(_thing.TweenLocalX(1, 0.4f).Eased(Ease.Linear).After(0.2f).WithId("Panel").Kept());
        tween.Pause();
        Tenths(5);
        // At its beginning a tween has no way back, so nothing is called and the object isn't
        // touched.
        tween.PlayBackwards();
        Tenths(1);
        Assert.Equal(("", -1f), (Heard(), X));
        // Moved before the first play forward: the tween must take its start from here, not from
        // the -1 at which it was made.
        _thing.LocalPosition = default;

        Tweens.WithId("Panel").PlayForward();
        // Delay and length together take exactly six frames. Being kept, the tween completes
        // without a "kill" and can be played again.
        Tenths(6);
        Assert.True(tween is { IsComplete: true, IsActive: true, IsPlaying: false });
        Assert.Equal("start play loop complete", Heard());

        Tweens.WithId("Panel").PlayBackwards();
        // Two of four frames back give 0.5, and one forward again gives 0.75.
        Tenths(2);
        Assert.Equal(0.5f, X);
        tween.PlayForward();
        Tenths(1);
        Assert.Equal(0.75f, X);
        tween.PlayBackwards();
        Tenths(5);
        Assert.Equal(0, X);
        Assert.False(tween.IsPlaying);
        // Each turn of direction calls "play" once. Arriving back at the start calls neither
        // "loop" nor "complete".
        Assert.Equal("play play play", Heard());

        Tweens.WithId("Panel").Complete();
        Assert.Equal(1, X);
        // Restart goes back to 0 at once and the delay counts again, so X moves only from the
        // third frame.
        tween.Restart();
        Assert.Equal(0, X);
        Tenths(2);
        Assert.Equal(0, X);
        Tenths(2);
        Assert.Equal(0.5f, X);
    }

    [Fact]
    public void Start_end_and_change_can_be_given()
    {
        _thing.LocalPosition = new(4, 0, 0);
        // From swaps the ends: the tween jumps to 1 at once and runs to 4, where the object was.
        _thing.TweenLocalX(1, 0.2f).From();
        Assert.Equal(1, X);
        Tenths(4);
        Assert.Equal(4, X);

        _thing.TweenLocalX(2, 0.2f).Relative();
        Tenths(4);
        Assert.Equal(6, X);

        // With BySpeed the 5 is units a second, not a length: 0.6 s from 6 lead to 9. Snapping
        // keeps whole numbers, so 16.3 ends at 16.
        _thing.TweenLocalPosition(new(16.3f, 0, 0), 5).BySpeed().Eased(Ease.Linear).Snapped();
        Tenths(6);
        Assert.Equal(9, X);
        Tenths(20);
        Assert.Equal(16, X);

        // The destination changes each time the tween is played.
        var chase = _thing.TweenLocalX(0, 0.2f).Kept();
        float goal = 20;
        // Calling To in OnPlay reads the goal afresh on each play, and fromCurrent makes the tween
        // start where the object stands.
        chase.OnPlay(() => chase.To(goal, fromCurrent: true));
        Tenths(4);
        Assert.Equal(20, X);
        goal = 30;
        chase.Restart();
        Tenths(4);
        Assert.Equal(30, X);
    }

    [Theory]
    [InlineData("start"), InlineData("play"), InlineData("update"), InlineData("loop"), InlineData("complete"), InlineData("kill")]
    public void Tweens_can_be_ended_from_each_of_their_callbacks(string where)
    {
        foreach (bool complete in new[] { false, true })
        {
            _thing.LocalScale = Vector3.One;
            // This second tween must finish undisturbed while the other one is ended from its own
            // callback.
            _thing.TweenScale(2, 0.3f);
            int completed = 0, killed = 0;
            // End captures the variable before it is assigned. That works because the callbacks
            // first run in a later frame.
            Tween tween = null!;
            void End(string here)
            {
                if (here == where)
                    tween.Kill(complete);
            }
            tween = _thing.TweenLocalX(1, 0.2f).OnStart(() => End("start")).OnPlay(() => End("play")).OnUpdate(() => End("update"))
                .OnLoop(() => End("loop"))
                .OnComplete(() => { completed++; End("complete"); }).OnKill(() => { killed++; End("kill"); });
            Tenths(4);
            Assert.False(tween.IsActive);
            // Exactly one "kill" is due, even if Kill is called again from within OnKill.
            Assert.Equal(1, killed);
            // Kill(false) prevents completion when it comes before OnComplete, even from OnLoop at
            // the end value. From "complete" or "kill" it is too late, so the count is 1 either
            // way.
            Assert.Equal(complete || where is "complete" or "kill" ? 1 : 0, completed);
            Tenths(1);
            Assert.Equal(2, _thing.LocalScale.X);
            Assert.Equal(0, Tweens.Count);
        }
    }

    [Fact]
    public void Tweens_end_by_target_by_id_or_with_their_target()
    {
        var other = new SceneObject("Other").Transform;
        Listen(_thing.TweenLocalX(1, 1));
        // Any object can be an id. A list is compared by reference, so it still matches after
        // Heard has emptied it.
        Listen(other.TweenLocalX(1, 1)).WithId(_heard);
        var stays = Tweens.Run(0, 1, 1, _ => { });
        Tenths(2);
        Heard();

        // Kill accepts the scene object although the tween was made on its transform, and returns
        // how many tweens it ended.
        Assert.Equal(1, Tweens.Kill(_thing.SceneObject, complete: true));
        Assert.Equal(1, X);
        Assert.Equal("loop complete kill", Heard());
        Assert.Equal(1, Tweens.Kill(_heard));
        Assert.Equal("kill", Heard());

        var both = Tweens.Sequence().Append(_thing.TweenLocalX(2, 0.5f)).Join(other.TweenLocalX(3, 0.5f));
        // Only the part that moves this target ends, so X stays at 1, while the joined part goes
        // on to 3 and the sequence finishes.
        Assert.Equal(1, Tweens.Kill(_thing));
        Tenths(6);
        Assert.Equal((1f, 3f, false), (X, other.LocalPosition.X, both.IsActive));

        Listen(other.TweenLocalX(5, 1));
        Listen(Tweens.Sequence().Append(other.TweenLocalX(5, 1)).Call(() => Assert.Fail("The rest of a dead object's sequence ran.")));
        Tenths(2);
        Heard();
        // Destroying the target ends both the single tween and the sequence without completing
        // them, so the call at the sequence's end must not run.
        other.SceneObject.Destroy();
        Tenths(12);
        Assert.Equal("kill kill", Heard());
        // The tween without a target isn't killed by any of this. It has simply run out its one
        // second by now.
        Assert.Equal((false, 0), (stays.IsActive, Tweens.Count));
    }

    [Fact]
    public void A_sequence_keeps_its_order_at_any_speed()
    {
        // At 0.1 s a frame several steps fall into one frame and must still happen in the same
        // order as at 0.01 s.
        foreach (float frame in new[] { 0.01f, 0.1f })
        {
            _thing.LocalPosition = default;
            var sequence = Tweens.Sequence()
                .Append(_thing.TweenLocalX(2, 0.11f))
                .Call(() => _heard.Add($"{X}"))
                .Append(_thing.TweenLocalX(3, 0.1f).Relative().OnComplete(() => _heard.Add($"{X}")))
                .Join(_thing.TweenLocalY(1, 0.03f))
                .Wait(0.2f)
                .CallAt(0.05f, () => _heard.Add("early"))
                .Call(() => _heard.Add("last"));
            // 0.11 + 0.1 + 0.2 s: the joined 0.03 s run beside the second part, and calls take no
            // time.
            Assert.Equal(0.41f, sequence.Duration, 3);
            Frames((int)(0.6f / frame), frame);
            // The first call sees exactly 2 although a frame of 0.1 s steps past 0.11, and the
            // relative part adds its 3 to that. "early" comes first by its time, not by its place
            // in the chain.
            Assert.Equal("early 2 5 last", Heard());
            Assert.Equal(1, _thing.LocalPosition.Y);
            Assert.False(sequence.IsActive);
        }
    }

    [Fact]
    public void A_sequence_skips_its_calls_when_completed_and_replays_them_when_restarted()
    {
        var sequence = Tweens.Sequence().Append(_thing.TweenLocalX(1, 0.3f).OnComplete(() => _heard.Add("there"))).Call(() => _heard.Add("call"))
            .Wait(0.1f).Kept();
        // Completing jumps to the end: the part's own OnComplete still runs, but the sequence's
        // Call is passed over.
        sequence.Complete();
        Assert.Equal(("there", 1f), (Heard(), X));
        for (int i = 0; i < 2; i++)
        {
            sequence.Restart();
            Assert.Equal(0, X);
            Tenths(6);
            Assert.Equal(("there call", 1f), (Heard(), X));
        }
        // Played backwards, the sequence calls nothing on its way to 0.
        sequence.PlayBackwards();
        Tenths(6);
        Assert.Equal(("", 0f), (Heard(), X));
    }

    [Theory]
    [InlineData(LoopKind.Restart, "1 2 1 2 1 2", 2)]
    [InlineData(LoopKind.BackAndForth, "1 2 1 2", 2)]
    public void A_sequence_repeats_as_its_kind_says(LoopKind kind, string calls, float end)
    {
        // With BackAndForth the second of three rounds runs backwards and silently, which leaves
        // "1 2" twice and the end at 2.
        Tweens.Sequence().Append(_thing.TweenLocalX(1, 0.1f)).Call(() => _heard.Add("1")).Append(_thing.TweenLocalX(2, 0.1f))
            .Call(() => _heard.Add("2")).Looped(3, kind);
        Tenths(10);
        Assert.Equal((calls, end), (Heard(), X));
    }

    [Fact]
    public void Rotations_take_the_shorter_way_or_the_whole_turn()
    {
        _thing.LocalAngles = new(0, 0, 350);
        // The short way from 350 to 20 is 30 degrees up, so halfway is 365, read as 5.
        _thing.TweenLocalRotation(new(0, 0, 20), 0.2f).Eased(Ease.Linear);
        Tenths(1);
        Assert.Equal(5, _thing.LocalAngles.Z, 2);
        Tenths(2);

        _thing.LocalAngles = default;
        float turned = 0, last = 0;
        _thing.TweenLocalRotation(new(0, 0, 720), 2, Turning.Added).Eased(Ease.Linear).OnUpdate(() =>
        {
            // The angle wraps at 360, so the turn is summed from differences. At 36 degrees a
            // frame, well below 180, their direction is unambiguous.
            turned += Maths.DeltaAngle(last, _thing.LocalAngles.Z);
            last = _thing.LocalAngles.Z;
        });
        Tenths(22);
        Assert.Equal(720, turned, 1);
    }

    [Fact]
    public void A_path_passes_its_points_at_even_speed_and_looks_ahead()
    {
        // The legs are 10 and 40 long, so a path that gave each of them the same time would fail
        // the check of even speed.
        Vector3 corner = new(10, 0, 0), end = new(10, 0, 40);
        float nearest = float.MaxValue, slowest = float.MaxValue, fastest = 0;
        var last = Vector3.Zero;
        _thing.TweenPath([corner, end], 1, facing: PathFacing.Forward).Eased(Ease.Linear).OnUpdate(() =>
        {
            nearest = MathF.Min(nearest, Vector3.Distance(corner, _thing.Position));
            float way = Vector3.Distance(last, _thing.Position);
            // The frame that reaches the end may be cut short and is left out of the speeds.
            if (_thing.Position != end)
                (slowest, fastest) = (MathF.Min(slowest, way), MathF.Max(fastest, way));
            last = _thing.Position;
        });
        Frames(101, 0.01f);
        Assert.Equal(end, _thing.Position);
        Assert.True(nearest < 0.5f && fastest / slowest < 1.2f, $"{nearest} from the corner, {slowest} to {fastest} a frame");
        Assert.True(Vector3.Dot(_thing.Forward, Vector3.UnitZ) > 0.9f);
    }

    [Fact]
    public void Punches_and_shakes_return_to_rest_even_when_they_overlap()
    {
        float most = 0;
        for (int i = 0; i < 4; i++)
        {
            _thing.PunchScale(new(2), 0.66f, 3, 0.25f).OnUpdate(() => most = MathF.Max(most, _thing.LocalScale.X));
            _thing.ShakeRotation(new(0, 0, 5), 0.66f, 50);
            // Each round lasts 0.35 s but its effects 0.66 s, so a new punch and shake begin while
            // the last are still running.
            Frames(7, 0.05f);
            Assert.NotEqual(Quaternion.Identity, _thing.LocalRotation);
        }
        Frames(10, 0.1f);
        // The rest scale of 1 plus a punch of 2 makes 3. Overlapping punches must not add up
        // beyond that.
        Assert.InRange(most, 2.5f, 3.001f);
        Assert.Equal(Vector3.One, _thing.LocalScale);
        Assert.Equal(0, Rotations.Angle(Quaternion.Identity, _thing.LocalRotation));
    }

    [Fact]
    public void Every_ease_goes_from_start_to_end_without_a_jump()
    {
        // Going through the enum covers an ease added later as well.
        foreach (var ease in Enum.GetValues<Ease>())
        {
            float last = Eases.At(ease, 0, Eases.DefaultOvershoot);
            Assert.Equal(0, last);
            for (int i = 1; i <= 200; i++)
            {
                // Steps are 0.005 of the time, so the limit of 0.12 allows 24 times the pace of a
                // linear ease.
                float now = Eases.At(ease, i / 200f, Eases.DefaultOvershoot);
                Assert.True(MathF.Abs(now - last) < 0.12f, $"{ease} jumps from {last} to {now} at {i / 200f}");
                last = now;
            }
            Assert.Equal(1, last);
        }
    }

    [Fact]
    public void A_failing_callback_or_target_stops_nothing_else()
    {
        _thing.TweenLocalX(1, 0.2f).OnStart(() => throw new InvalidOperationException("callback"));
        Tweens.Run(0, 1, 1, _ => throw new InvalidOperationException("target"));
        _thing.TweenLocalY(1, 0.2f);
        Tenths(4);
        // X arrives too, so a callback that throws doesn't even end its own tween.
        Assert.Equal(new Vector3(1, 1, 0), _thing.LocalPosition);
        ExpectError("callback");
        ExpectError("target");
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (int i = 0; i < 5000; i++)
        {
            var it = new SceneObject("Many").Transform;
            // A thousand of each of five kinds, looped so that they are still running at the final
            // count. A sequence counts as one, whatever it holds.
            Tween tween = (i % 5) switch
            {
                0 => it.TweenPosition(Vector3.One, 1).Looped(-1, LoopKind.BackAndForth),
                1 => it.TweenLocalRotation(new(0, 90, 0), 1).Looped(),
                2 => it.PunchScale(Vector3.One, 1).Looped(),
                3 => it.TweenPath([Vector3.One, Vector3.UnitX], 1).Looped(),
                _ => Tweens.Sequence().Append(it.TweenLocalX(1, 0.3f)).Call(static () => { }).Append(it.TweenScale(2, 0.3f)).Looped(),
            };
            tween.OnUpdate(static () => { });
        }
        // These frames let one-time allocations happen before measuring. The counter covers the
        // current thread only.
        Frames(50);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(5000, Tweens.Count);
    }
}
