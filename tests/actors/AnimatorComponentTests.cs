/*
 * Runs hand-made animators in a started game to check the behaviours on their states and the
 * components that drive or serve them. Animated puts a small controller on a new object, and State
 * makes the looping states for it. A test then lets game time pass with Run or Frames, or enters
 * states with Play, and reads back parameters, played states or messages. Waits and choices are
 * random, so the tests check ranges and sets instead of exact moments.
 */
using Xunit;

namespace Tamsel.Actors.Tests;

/// <summary>Components and behaviours that drive animators from scenes and controllers.</summary>
public class AnimatorComponentTests : GameTest
{
    private static AnimatorState State(string name, float length, params StateBehaviour[] behaviours) => new()
    {
        Name = name, Clip = new AnimationClip { Length = length, Loops = true }, Behaviours = [.. behaviours],
    };

    /// <summary>
    /// The parameters are those that the behaviours under test write and the tests read. The
    /// controller has states but no transitions, so a test changes states itself or through a
    /// component.
    /// </summary>
    private static Animator Animated(params AnimatorState[] states) => new SceneObject("Creature").Add<Animator>(animator =>
        animator.Controller = new AnimatorController
        {
            Parameters =
            [
                new() { Name = "IdleBreak1", Kind = AnimatorParameterKind.Trigger }, new() { Name = "IdleAddType", Kind = AnimatorParameterKind.Int },
                new() { Name = "Variant" }, new() { Name = "Action", Kind = AnimatorParameterKind.Int },
            ],
            Layers = [new() { Name = "Base", States = [.. states] }],
        });

    [Fact]
    public void Standing_creatures_do_something_once_in_a_while()
    {
        StartGame();
        var animator = Animated(State("World_Idle_Base", 1, new SMB_IdleBase()), State("Walk", 1));
        // The two checks enclose the random wait: nothing may come in the first 4.8 seconds, and
        // the trigger must be set by 10.2.
        Run(4.8f);
        Assert.False(animator.GetBool("IdleBreak1"));
        Run(5.4f);
        Assert.True(animator.GetBool("IdleBreak1"));
        // After the reset, 12 seconds exceed the longest wait, so a trigger that stays off proves
        // that each stay in the state gives one break. Entering the state again starts a new wait.
        animator.ResetTrigger("IdleBreak1");
        Run(12);
        Assert.False(animator.GetBool("IdleBreak1"));
        animator.Play("Walk");
        animator.Play("World_Idle_Base");
        Run(10.2f);
        Assert.True(animator.GetBool("IdleBreak1"));
    }

    [Fact]
    public void Chance_chooses_by_weight_and_within_the_limits()
    {
        StartGame();
        // The weights add up to 4, so index 0 should come in about 2000 of 4000 draws. Index 3
        // weighs 0 and must not come, which leaves three groups.
        var looks = new ActorBase_SMB_IdleAdditive { weights = [2, 1, 1, 0] };
        var counts = Enumerable.Range(0, 4000).GroupBy(_ => looks.ChooseNewState())
            .ToDictionary(static group => group.Key, static group => group.Count());
        Assert.Equal(3, counts.Count);
        Assert.InRange(counts[0], 1800, 2200);
        Assert.Equal(0, new ActorBase_SMB_IdleAdditive().ChooseNewState());

        var animator = Animated(State("Eat", 1, new SMB_RandomBlendSelector { parameterName = "Variant", minValue = 0, maxValue = 2 }));
        var chosen = new HashSet<float>();
        // The value is read directly after Play, with no frame between, so it must be chosen on
        // entry. Sixty entries make it very unlikely that 0, 1 or the upper limit 2 is missed.
        for (int i = 0; i < 60; i++)
        {
            animator.Play("Eat");
            chosen.Add(animator.GetFloat("Variant"));
        }
        Assert.Equal([0, 1, 2], chosen.Order());
    }

    [Fact]
    public void A_list_of_states_plays_as_often_as_it_should()
    {
        StartGame();
        var animator = Animated(State("Idle", 1), State("Eat", 1), State("Look", 0.5f));
        var played = new List<string>();
        AnimatorSwitcher.StateInfo Entry(string name)
        {
            var entry = new AnimatorSwitcher.StateInfo { stateName = name, waitMin = 0.1f, waitMax = 0.2f };
            // Records the state that the animator is really in, not the name in the entry.
            entry.OnState.Add(() => played.Add(animator.CurrentState().Name));
            return entry;
        }
        var switcher = animator.SceneObject.Add<AnimatorSwitcher>(it =>
            (it.stateInfos, it.repeatForever, it.repeats) = ([Entry("Eat"), Entry(""), Entry("Look")], false, 2));
        // Eat lasts one second, so Look can't have begun yet. Two rounds take at most about 4.2
        // seconds with all waits, so the next 8 would also reveal an unwanted third round.
        Run(1.05f);
        Assert.Equal(["Eat"], played);
        Run(8);
        Assert.Equal(["Eat", "Look", "Eat", "Look"], played);
        Assert.Equal(2, switcher.repeatsSoFar);
    }

    [Fact]
    public void Clips_send_their_moments_to_listeners()
    {
        StartGame();
        AnimationEventMessage? heard = null;
        CoreMessageManager.AddListener<AnimationEventMessage>("Splash", message => heard = message);
        var data = new AnimationEventData();
        // The keys are the names of the fields, with their underscores.
        FieldJson.ReadOver(data, """{"_animationEventID":"Splash","_floatData":0.5,"_intData":3,"_stringData":"mud"}""");
        new SceneObject("Monster").Add<AnimationEventSender>().SendEvent(data);
        Assert.Equal((0.5f, 3, "mud"), (heard!.FloatData, heard.IntData, heard.StringData));

        // Objects that play single clips need nothing more for their sounds.
        var snore = new ClipEvent { Method = nameof(TamselAnimationEvent.TamselAnimationEvent_StringParameter), Value = "snore" };
        var door = new SceneObject("Door").Add<ClipAnimation>(it => it.Clips = [new AnimationClip { Length = 1, Events = [snore] }]);
        Frames(2);
        Assert.True(door.Get<TamselAnimationEvent>().Exists());
    }
}
