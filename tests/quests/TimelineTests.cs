/*
 * Checks that a timeline calls methods named by text keys and that a film can be skipped from mark
 * to mark. Clip builds one timed call, a Director plays the clips, and Listener notes in Heard
 * what reaches it, so the order of Heard is the order of the calls. The skip test needs no
 * playing: it sets the time and reads it back.
 */
using Director = Tamsel.Engine.Director;

namespace Tamsel.Quests.Tests;

/// <summary>What timelines of cutscenes can do.</summary>
public class TimelineTests : GameTest
{
    public class Listener : Behaviour
    {
        internal readonly List<string> Heard = [];

        [Callable] public void Hear() => Heard.Add("nothing");
        [Callable] public void Hear(int number) => Heard.Add($"{number}");
        [Callable] public void Say(string words) => Heard.Add(words);
        [Callable] public void Choose(CutscenePlaybackState state) => Heard.Add($"{state}");
        /// <summary>
        /// It lacks Callable, so the clip that names it must leave nothing in Heard.
        /// </summary>
        public void Secret() => Heard.Add("a secret");
    }

    /// <summary>
    /// A handler key is assembly, type and method joined by "|"; the tests append the method name
    /// to this prefix.
    /// </summary>
    private static readonly string _class = $"{typeof(Listener).Assembly.GetName().Name}|{typeof(Listener).FullName}|";

    /// <summary>
    /// A null value asks for the overload without a parameter, while an empty string would still
    /// count as an argument.
    /// </summary>
    private static TimelineEventClip Clip(float start, string key, string? value = null) => new()
    {
        Start = start,
        Length = 0.1f,
        template = new() { HandlerKey = key, IsMethodWithParam = value is not null, ArgValue = value ?? "" },
    };

    [Fact]
    public void Clips_call_methods_each_time_the_timeline_comes_to_them()
    {
        var listener = new SceneObject("Listener").Add<Listener>();
        var director = listener.SceneObject.Add<Director>(made => made.Timeline = new Timeline
        {
            Length = 2,
            Tracks =
            [
                new TimelineEventTrack
                {
                    Clips =
                    [
                        Clip(0.2f, _class + "Hear"), Clip(0.4f, _class + "Hear", "12"), Clip(0.6f, _class + "Hear", "many"),
                        Clip(0.8f, _class + "Say", "Hello"), Clip(1, _class + "Choose", "6"), Clip(1.2f, _class + "Secret"), Clip(1.4f, "None"),
                    ],
                },
            ],
        });
        director.Play();
        Run(2.2f);
        // Seven clips leave five entries: "many" is no number and arrives as 0, and "6" arrives as
        // the state Finished.
        Assert.Equal(["nothing", "12", "0", "Hello", "Finished"], listener.Heard);
        // Going back into the clip at 0.8 calls Say again at once, without a frame between. Before
        // this the last entry was "Finished".
        director.Time = 0.85f;
        Assert.Equal("Hello", listener.Heard[^1]);
        Assert.Throws<InvalidOperationException>(() => TimelineEventBehaviour.GetInvocationInfo(listener.SceneObject, "Hear", false));
        Assert.Throws<InvalidOperationException>(() => TimelineEventBehaviour.GetInvocationInfo(listener.SceneObject, "a|Nobody|Hear", false));
    }

    [Theory]
    [InlineData(3, 5)]
    [InlineData(7, 10)]
    public void Skipping_goes_to_the_next_mark(float from, float to)
    {
        // The marks count 60 to a second: 300 is 5 and 600 is 10, so 3 leads to 5 and 7 to 10.
        var skip = new SceneObject("Film").Add<TimelineSkip>(made => made.skipTimes = [120, 300, 600]);
        skip.playableDirector = skip.SceneObject.Add<Director>(static made => made.Timeline = new Timeline { Length = 20 });
        skip.playableDirector.Time = from;
        skip.Skip();
        Assert.Equal(to, skip.playableDirector.Time);
        skip.SkipAll();
        Assert.Equal(10, skip.playableDirector.Time);
        skip.Skip();
        ExpectError("No valid skip time");
    }
}
