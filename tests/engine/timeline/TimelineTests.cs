/*
 * Checks when a director enters and leaves the clips of a timeline, and what becomes of the
 * objects they change. Play builds a director with a one-second timeline and starts it, Step
 * advances the game by frames of 0.1 s, and the clips and the Ended event write to one static log.
 * The order of its entries is what most tests compare. The last test instead animates a camera and
 * a lamp through a ClipAnimation.
 */
namespace Tamsel.Engine.Tests;

public class TimelineTests : EngineTest
{
    private static readonly List<string> _log = [];

    private sealed class Note : TimelineClip
    {
        public string Word = "";

        protected internal override void Enter(Director director, SceneObject on) => _log.Add(Word);
        protected internal override void Leave(Director director, SceneObject on) => _log.Add("/" + Word);
    }

    private sealed class StopPart : TimelineClip
    {
        protected internal override void Enter(Director director, SceneObject on) => director.Stop();
    }

    /// <summary>
    /// xUnit creates a new instance for each test, so the static log starts empty every time.
    /// </summary>
    public TimelineTests() => _log.Clear();

    private static Director Play(TimelineEnd end, params TimelineClip[] clips)
    {
        var director = new SceneObject("Director").Add<Director>(it =>
        {
            // Timeline and end are set in the callback, and Ended is hooked up before Play, so
            // that even the first frame is logged.
            it.AtEnd = end;
            it.Timeline = new Timeline { Length = 1, Tracks = [new TimelineTrack { Clips = [.. clips] }] };
        });
        director.Ended += static () => _log.Add("end");
        director.Play();
        return director;
    }

    private static void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            GameLoop.Frame(0.1f);
    }

    [Fact]
    public void Each_clip_begins_and_ends_once_however_short_it_is()
    {
        // Clip b lasts from 0.42 to 0.43, between the frames at 0.4 and 0.5, and must still be
        // entered and left. Clip c begins exactly at the end.
        var director = Play(TimelineEnd.Stop, new Note { Word = "a", Length = 0.35f }, new Note { Word = "b", Start = 0.42f, Length = 0.01f },
            new Note { Word = "c", Start = 1 });
        Step(12);
        Assert.Equal(["a", "/a", "b", "/b", "c", "/c", "end"], _log);

        _log.Clear();
        // Setting the time jumps: 0.2 lies in a, and going to 0.8 leaves it without entering b in
        // between.
        director.Time = 0.2f;
        director.Time = 0.8f;
        Assert.Equal(["a", "/a"], _log);
    }

    [Fact]
    public void A_director_that_goes_gives_everything_back()
    {
        var shot = new SceneObject("Shot");
        // The object starts inactive, so switching the director off in the middle of the clip must
        // bring back that state.
        shot.SetActive(false);
        var director = new SceneObject("Director").Add<Director>(it =>
        {
            it.Timeline = new Timeline { Length = 5, Tracks = [new TimelineTrack { Name = "Shot", Clips = [new SwitchPart { Length = 5 }] }] };
            it.Targets = [new TrackTarget { Track = "Shot", Object = shot }];
        });
        director.Play();
        Step(2);
        Assert.True(shot.Active);
        director.SceneObject.SetActive(false);
        Assert.False(shot.Active);
    }

    [Fact]
    public void Timelines_hold_repeat_and_can_stop_themselves()
    {
        // On Hold a clip that reaches the end stays entered. "end" is logged on arrival and again
        // by Stop, after the clip is left.
        var held = Play(TimelineEnd.Hold, new Note { Word = "h", Start = 0.5f, Length = 0.5f });
        Step(12);
        Assert.Equal(["h", "end"], _log);
        held.Stop();
        Assert.Equal(["h", "end", "/h", "end"], _log);

        _log.Clear();
        // 1.5 s cover the clip twice, at 0.25 and 1.25, and starting over logs no "end".
        var looped = Play(TimelineEnd.Loop, new Note { Word = "l", Start = 0.25f, Length = 0.1f });
        Step(15);
        Assert.Equal(["l", "/l", "l", "/l"], _log);
        looped.Stop();

        _log.Clear();
        // Stopping from within Enter takes effect at once: a later clip with the same start is not
        // entered, while the running one is left before "end".
        Play(TimelineEnd.Stop, new Note { Word = "s", Length = 1 }, new StopPart { Start = 0.3f }, new Note { Word = "never", Start = 0.3f });
        Step(12);
        Assert.Equal(["s", "/s", "end"], _log);
    }

    [Fact]
    public void Clips_change_values_of_objects()
    {
        var root = new SceneObject("Root");
        var camera = new SceneObject("Eye", root).Add<Camera>();
        var lamp = new SceneObject("Lamp", root);
        var clip = new AnimationClip
        {
            Name = "zoom", Length = 1,
            Values =
            [
                new ValueTrack
                {
                    Path = "Eye", Kind = ValueKind.FieldOfView, Keys = [new ValueKey { Value = 60 }, new ValueKey { Time = 1, Value = 20 }]
                },
                new ValueTrack { Path = "Lamp", Kind = ValueKind.Active, Keys = [new ValueKey { Value = 1 }, new ValueKey { Time = 0.6f }] },
            ],
        };
        root.Add<ClipAnimation>(it => it.Clips = [clip]);
        // At 0.5 s the view is halfway from 60 to 20, thus 40. The lamp keeps its 1 until the key
        // at 0.6 sets it to 0.
        Step(5);
        Assert.Equal((40, true), (MathF.Round(camera.FieldOfView), lamp.Active));
        Step(6);
        Assert.Equal((20, false), (MathF.Round(camera.FieldOfView), lamp.Active));
    }
}
