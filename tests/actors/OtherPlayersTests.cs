/*
 * Feeds hand-made move messages to network creatures and checks how they stand, walk, act, sound
 * and look. Meet creates a creature and waits until it is built, Tell passes one message straight
 * to it, and Go lets time pass, calling a function in each frame where one is given. EnterNear has
 * to run first, because it loads the level and sets the quality that keeps nearby creatures
 * animated. Tests about creatures out of sight switch to High later, so that the camera decides,
 * and back to Medium to have them shown again.
 */
using Server;

namespace Tamsel.Actors.Tests;

/// <summary>Creatures of other players, which move as the server says.</summary>
public sealed class OtherPlayersTests : WalkTest
{
    /// <summary>
    /// The look is cloned because clothing is added to it; otherwise the def's own look would
    /// change for later tests. The clothing goes on before the creature is created, so it is part
    /// of the first build.
    /// </summary>
    private Avatar_Network Meet(Vector3 at, string? clothing = null)
    {
        var look = BaseDef.GetDefComponent<ActorInfoDefComponent>("1929", true)!.serializedActorInfo.Clone<ActorInfo>();
        if (clothing is not null)
            look.AddClothingItem(ColorableItemComponent.CreateFromDef(BaseDef.GetDef(clothing)!).item);
        var other = Avatar_Network.CreateNetwork("852", look, at, Quaternion.Identity)!;
        Until(() => other.BuildState == ActorBuildState.Built);
        return other;
    }

    private void EnterNear()
    {
        Enter("CourseWalk");
        // Creatures near the player are always animated, even if the camera doesn't see them.
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.Medium;
    }

    /// <summary>
    /// Builds the message as the reader takes it apart, so the order of the writes matters. Without
    /// an action it is a "Move" that ends in None; with one it is an "Action" that ends in the
    /// action's name.
    /// </summary>
    private static void Tell(ActorBase other, Vector3 at, ActorActionType? action = null, float? speed = null)
    {
        var move = new XtWriter(XtCmd.WorldObjectUpdate);
        move.WriteString("other").WriteString(action is null ? "Move" : "Action").WriteLong(speed is null ? 0 : 1).WriteVector3(at)
            .WriteQuaternion(Quaternion.Identity);
        // The number written above is 1 exactly when this vector and the speed follow, so both
        // conditions must stay in step.
        if (speed is { } known)
            move.WriteVector3(default).WriteFloat(known);
        move.WriteString((action ?? ActorActionType.None).ToString());
        other.DummyMoveMessage(new WorldObjectMoveMessage(new XtReader(move.Data, 0)));
    }

    [Fact]
    public void Others_stand_under_a_table_and_on_it_as_the_server_says()
    {
        EnterNear();
        var place = new Vector3(0, 0, -20);
        var table = new SceneObject("Table").Add<BoxCollider>(top => top.Size = new Vector3(3, 0.1f, 3));
        // The top is 0.1 thick around 0.82, so it reaches from 0.77 to 0.87. A creature sent to
        // height 0 must stay below it, and one teleported to 0.87 must stay on it.
        table.Transform.Position = place + Vector3.UnitY * 0.82f;
        var other = Meet(place + Vector3.UnitZ * 4);
        Tell(other, place);
        Go(2);
        Assert.Equal(0, other.Transform.Position.Y, 0.1f);
        other.Teleport(place + Vector3.UnitY * 0.87f, Quaternion.Identity);
        Go(1);
        Assert.Equal(0.87f, other.Transform.Position.Y, 0.1f);
        // A height that is not a number must end in an exception, not in a moved creature.
        Assert.Throws<FormatException>(() => Tell(other, new Vector3(0, float.NaN, 0)));
    }

    [Fact]
    public void Late_and_early_moves_make_an_even_walk()
    {
        EnterNear();
        var other = Meet(new Vector3(0, 0, -20));
        // The fixed seed repeats the same delays in each run.
        var random = new Random(3);
        float next = 0, sent = 0, time = 0;
        var body = other.BodyTransform.Transform;
        var speeds = new List<float>();
        var last = body.Position;
        float still = 0;
        var foot = other.GetSkeletonJointTransform("foot_l")!;
        var lastFoot = foot.Position;
        Go(5, [], () =>
        {
            time += 1 / 60f;
            if (time >= next)
            {
                // Moves are sent five times per second and arrive up to 60 ms late.
                sent += 0.2f;
                // The position belongs to the even schedule and just the arrival is late: a move
                // for 0.4 may come at 0.45 but still says 1.28 units.
                next = sent + random.NextSingle() * 0.06f;
                Tell(other, new Vector3(0, 0, -20 + sent * 3.2f));
            }
            // The first second is left out, since the creature is still getting under way.
            if (time > 1)
                speeds.Add((body.Position - last).Length() * 60);
            // Counts frames in which the left foot moves slower than 0.8 per second. A foot that
            // slides along with the body at 3.2 would not be counted.
            still += time > 1 && Vector3.Distance(foot.Position, lastFoot) * 60 < 0.8f ? 1 : 0;
            (last, lastFoot) = (body.Position, foot.Position);
        });
        Assert.Equal(3.2f, speeds.Average(), 0.15f);
        // The average alone would hide stops and jumps, so the slowest and the fastest frame have
        // limits too.
        Assert.True(speeds.Min() > 2.5f && speeds.Max() < 3.6f, $"walks with {speeds.Min():0.0} to {speeds.Max():0.0}");
        Assert.True(still / speeds.Count > 0.1f, $"feet stand for {still / speeds.Count:0.00} of the way");
        Assert.Equal(3.2f, other.BodyAnimator!.GetFloat("Pace"), 0.5f);
    }

    [Theory]
    [InlineData(0.016f)]
    [InlineData(0.036f)]
    [InlineData(0.08f)]
    public void Others_are_seen_where_they_are_however_long_frames_take(float frame)
    {
        const float speed = 3.2f;
        EnterNear();
        var start = new Vector3(0, 0, -20);
        var look = BaseDef.GetDefComponent<ActorInfoDefComponent>("1929", true)!.serializedActorInfo;
        // Created directly, as Meet would wait until the creature is built and the first moves
        // would come too late for this test.
        var other = Avatar_Network.CreateNetwork("852", look.Clone<ActorInfo>(), start, Quaternion.Identity)!;
        float time = 0, lastSent = 0, late = 0;
        int measured = 0;
        // The first moves arrive while the creature is still being built.
        while (time < 6 || other.BuildState != ActorBuildState.Built)
        {
            time += frame;
            // Sending falls on whole frames: with frames of 0.08 seconds a move goes out every
            // third frame, after 0.24 seconds.
            if (time - lastSent >= 0.2f)
            {
                lastSent = time;
                Tell(other, start + Vector3.UnitZ * speed * time);
            }
            Frame(frame);
            if (time < 3)
                continue;
            // Turns the distance shown back into time. At 5 seconds the creature should be at 16;
            // if it is seen at 15.36, that is 4.8 seconds, so it is 0.2 late.
            late += time - (other.BodyTransform.Transform.Position.Z - start.Z) / speed;
            measured++;
        }
        Assert.InRange(late / measured, 0, 0.3f);
    }

    [Fact]
    public void Creatures_of_others_show_their_actions()
    {
        EnterNear();
        var place = new Vector3(0, 0, -20);
        var other = Meet(place);
        foreach (var (action, state) in new[] { (ActorActionType.Dance, "Dance"), (ActorActionType.Laugh, "Laugh"),
            (ActorActionType.Sit_Loop, "Sit") })
        {
            // Each action interrupts the one before.
            Tell(other, place, action);
            Go(1);
            Assert.True(other.BodyAnimator!.CurrentState().Is(state), $"{other.BodyAnimator!.CurrentState().Name} instead of {state}");
        }
        // Sitting is a loop and must still go on after this time. It ends with the None below.
        Go(6);
        Assert.True(other.BodyAnimator!.CurrentState().Is("Sit"));
        Tell(other, place, ActorActionType.None);
        Go(1);
        Assert.False(other.AnimationInAction);
        // An action isn't lost if it is requested just as another one begins.
        for (int frames = 1; frames <= 4; frames++)
        {
            // The gap between the two requests grows from one to four frames, so that the second
            // one meets the first at different stages of its beginning.
            other.SetAction(ActorActionType.Dance);
            Frames(frames);
            other.SetAction(ActorActionType.Laugh);
            Go(1);
            Assert.True(other.BodyAnimator!.CurrentState().Is("Laugh"), $"{frames} frames: {other.BodyAnimator!.CurrentState().Name}");
            // Lets the laugh run out, so that the next round starts from rest.
            Go(3);
        }
        Assert.False(other.AnimationInAction);

        Tell(other, place, ActorActionType.Jump_Loop);
        for (int i = 1; i <= 4; i++)
        {
            // The first three moves are at height 1 and the fourth is on the ground. They carry no
            // action, so the landing has to follow from the position.
            Tell(other, place with { Y = i < 4 ? 1 : 0 });
            Go(0.2f);
            // This checks the third step alone: the first two leave time for the jump to begin,
            // and in the fourth the creature is landing.
            Assert.True(i < 3 || other.AnimationInJumping || i == 4);
        }
        Go(1);
        Assert.False(other.AnimationInAction);
        Assert.Equal(0, other.Transform.Position.Y, 0.05f);
    }

    /// <summary>The owner's creature sits on the bench's edge with a part of its width.</summary>
    [Fact]
    public void Others_stay_seated_on_the_edge_of_a_bench_when_somebody_comes_near()
    {
        EnterNear();
        var place = new Vector3(0, 0.6f, -20);
        var bench = new SceneObject("Bench").Add<BoxCollider>(static seat => seat.Size = new Vector3(2, 0.1f, 0.4f));
        // The seat's top is at 0.6, the height of the place, and its front edge at z -20.1. The
        // creature sits at -20, so its middle is 0.1 in front of the edge.
        bench.Transform.Position = place + new Vector3(0, -0.05f, -0.3f);
        var other = Meet(place + Vector3.UnitZ * 3);
        Tell(other, place);
        Tell(other, place, ActorActionType.Sit_Loop);
        Go(2);
        // The player stands on the ground just in front of the bench, close enough to push the
        // sitting creature.
        Stand(place with { Y = 0 } + new Vector3(0.3f, 0, 0.4f));
        Go(2);
        Assert.Equal(ActorActionType.Sit_Loop, other.LoopedAction);
        Assert.Equal(place.Y, other.BodyTransform.Transform.Position.Y, 0.05f);
        // There is room for two.
        Stand(place + new Vector3(0.4f, 0, -0.2f));
        Go(2);
        Assert.Equal(place.Y, other.BodyTransform.Transform.Position.Y, 0.05f);

        // On the ground, a sitting creature makes room for others, and goes on sitting.
        place = new Vector3(6, 0, -20);
        // No position is checked here, because the creature may be pushed aside. What counts is
        // that it goes on sitting.
        Tell(other, place);
        Tell(other, place, ActorActionType.Sit_Loop);
        Go(2);
        Stand(place + new Vector3(0.3f, 0, 0.1f));
        Go(2);
        Assert.Equal(ActorActionType.Sit_Loop, other.LoopedAction);
    }

    [Fact]
    public void Others_land_on_the_ground_and_stop_where_they_are()
    {
        const float speed = 3.2f, rise = 7, gravity = 20;
        EnterNear();
        var start = new Vector3(0, 0, -20);
        var other = Meet(start);
        var body = other.BodyTransform.Transform;
        float time = 0, sent = 0, lowest = 0, highest = 0, farthest = 0;
        // With these numbers the flight lasts 0.7 seconds and peaks at 49 / 40 = 1.225, halfway
        // through.
        const float flight = 2 * rise / gravity, end = 2;
        Tell(other, start, ActorActionType.Jump_Loop, speed);
        Go(4, [], () =>
        {
            time += 1 / 60f;
            (lowest, highest, farthest) =
                (MathF.Min(lowest, body.Position.Y), MathF.Max(highest, body.Position.Y), MathF.Max(farthest, body.Position.Z - start.Z));
            // Moves go out about every 0.2 seconds. The first one after the end has speed 0 and
            // the final place, 6.4 units on, and then nothing more is sent.
            if (time - sent < 0.2f || sent > end)
                return;
            sent = time;
            // At 0.2 seconds this gives 1.4 - 0.4 = 1. Once the flight is over, the height stays
            // 0.
            float height = time < flight ? rise * time - gravity * time * time / 2 : 0;
            Tell(other, start + new Vector3(0, height, speed * MathF.Min(time, end)), speed: time < end ? speed : 0);
        });
        Assert.InRange(lowest, -0.04f, 0);
        // The moves are samples of the curve, so the top may be missed a little, but it must not
        // be exceeded by more than 0.05.
        Assert.InRange(highest, 0.8f, rise * rise / gravity / 2 + 0.05f);
        // The creature must not run on past the last place it was told, even though earlier moves
        // gave it a speed.
        Assert.InRange(farthest - speed * end, -0.05f, 0.03f);
    }

    [Fact]
    public void Clothes_count_for_a_photo_only_if_the_camera_sees_them()
    {
        const string hat = "42160";
        EnterNear();
        var place = new Vector3(0, 0, -20);
        var other = Meet(place, hat);
        Until(() => other.HasAttachedClothingItemWithDefID(hat));
        var camera = new SceneObject("Eye").Add<Camera>();
        // The camera is 5 units away and looks straight at the creature. Each refusal below
        // differs from the first question in one thing: direction, reach, or the wall between
        // them.
        camera.Transform.Position = place + new Vector3(0, 1, -5);
        Assert.True(IsSeen(Vector3.UnitZ));
        Assert.False(IsSeen(-Vector3.UnitZ));
        Assert.False(IsSeen(Vector3.UnitZ, within: 2));
        var wall = new SceneObject("Wall") { Transform = { Position = place + new Vector3(0, 0, -2) } };
        wall.Add<BoxCollider>(static box => box.Size = new Vector3(4, 4, 0.2f));
        Assert.False(IsSeen(Vector3.UnitZ));

        bool IsSeen(Vector3 direction, float within = 20)
        {
            camera.Transform.Rotation = Rotations.Look(direction);
            Go(0.1f);
            return ActorBase.DoesAnyVisibleNetworkAvatarHaveClothingItem(hat, camera, within);
        }
    }

    [Fact]
    public void A_creature_that_appears_in_the_air_goes_on_gliding()
    {
        EnterNear();
        var at = new Vector3(0, 8, -20);
        var other = Meet(at);
        Tell(other, at, ActorActionType.Glide_Loop);
        Go(1);
        int landings = 0;
        Go(3, [], () =>
        {
            // Per second that is 0.3 down and 3 ahead, so the creature is still about 7 units up
            // at the end and has no reason to land.
            at += new Vector3(0, -0.005f, 0.05f);
            Tell(other, at, ActorActionType.Glide_Loop);
            landings += other.AnimationInGliding ? 0 : 1;
        });
        Assert.Equal(0, landings);
    }

    [Fact]
    public void Many_creatures_take_turns_to_be_animated_and_keep_pace()
    {
        EnterNear();
        var all = Enumerable.Range(0, 7).Select(i => Meet(new Vector3(i * 2 - 6, 0, -20))).ToList();
        CorePlatformManager.coreInstance.OrNull()!.SetDeviceQuality(DeviceQualityLevel.Lowest);
        Go(0.5f);
        // Seconds played in the current state, so creatures can be compared with the clock.
        float Time(ActorBase one) => one.BodyAnimator!.CurrentState().NormalizedTime * one.BodyAnimator!.CurrentState().Length;
        var before = all.ConvertAll(Time);
        var last = all.ConvertAll(Time);
        // 70 frames, in which seven creatures share five turns per frame.
        Go(7 / 60f * 10, [], () =>
        {
            Assert.Equal(5, all.Count(one => Time(one) != last[all.IndexOf(one)]));
            last = all.ConvertAll(Time);
        });
        // Each creature must have advanced by the full 7/6 seconds although it was left out of
        // some frames, so the skipped time has to be made up.
        for (int i = 0; i < all.Count; i++)
            Assert.Equal(7 / 6f, last[i] - before[i], 0.05f);

        // Only five of the seven are animated in a frame. The legs of the others are off while all get other body parts.
        all.ForEach(static one => one.InitAnimation());
        Go(0.2f);

        // On strong devices, all feet follow the ground in each frame again.
        CorePlatformManager.coreInstance.OrNull()!.SetDeviceQuality(DeviceQualityLevel.Highest);
        Go(0.2f);
        Assert.All(all, one => Assert.All(one.SceneObject.GetAllInChildren<LegSolver>(), static leg => Assert.True(leg.Enabled)));
    }

    /// <param name="seconds">How long the creature has been sitting.</param>
    [Theory]
    [InlineData(2, true)]
    [InlineData(0.3f, true)]
    [InlineData(2, false)]
    public void Whoever_changes_clothes_goes_on_sitting(float seconds, bool isSeen)
    {
        EnterNear();
        var view = Camera.Main!.Transform;
        // Six units behind the camera and on the ground: near the player, but out of view.
        var place = (view.Position - view.Forward * 6) with { Y = 0 };
        var other = Meet(place);
        if (!isSeen)
            CorePlatformManager.DeviceQuality = DeviceQualityLevel.High; // now only the camera decides
        Go(0.1f);
        Tell(other, place, ActorActionType.Sit_Loop);
        Go(seconds);
        bool isDone = false;
        // A clone of the same look is enough to have the creature changed anew, and the callback
        // tells when that is done.
        other.SetNewInfo(other.Info!.Clone<ActorInfo>(), (_, _) => isDone = true);
        Until(() => isDone);
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.Medium; // the player turns round
        Go(1);
        Assert.Equal(ActorActionType.Sit_Loop, other.LoopedAction);
    }

    [Fact]
    public void Nobody_is_heard_walking_who_stands_out_of_sight()
    {
        EnterNear();
        var view = Camera.Main!.Transform;
        var place = (view.Position - view.Forward * 6) with { Y = 0 };
        var other = Meet(place);
        bool IsHeard() => other.Get<TamselAudioBehaviour>()?.GetInfo("event:/Creature/FoxMove") is not null;
        void Walk()
        {
            // Moves the captured place on with each call. 0.5 in 0.2 seconds is a walk of 2.5 per
            // second.
            Tell(other, place += Vector3.UnitX * 0.5f);
            Go(0.2f);
        }
        for (int i = 0; i < 40 && !IsHeard(); i++)
            Walk();
        // Shows first that the steps can be heard at all; otherwise the silence at the end would
        // prove nothing.
        Assert.True(IsHeard());
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.High; // now only the camera decides
        Walk();
        Go(1);
        Assert.False(IsHeard());
    }

    [Fact]
    public void Whoever_walks_off_out_of_sight_no_longer_sits()
    {
        EnterNear();
        var view = Camera.Main!.Transform;
        var place = (view.Position - view.Forward * 6) with { Y = 0 };
        var other = Meet(place);
        Tell(other, place, ActorActionType.Sit_Loop);
        Go(2);
        Assert.True(other.AnimationInAction);
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.High; // now only the camera decides
        Go(0.1f);
        // Ten plain moves, 5 units in all, none of which says that sitting has ended. The creature
        // has to conclude that from walking.
        for (int i = 0; i < 10; i++)
        {
            Tell(other, place += Vector3.UnitX * 0.5f);
            Go(0.2f);
        }
        Go(1);
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.Medium; // the player turns round
        Go(1);
        Assert.False(other.AnimationInAction);
    }

    [Fact]
    public void What_shines_on_others_fades_with_them()
    {
        const string MoonHat = "65910";
        EnterNear();
        var other = Meet(new Vector3(0, 0, -20), MoonHat);
        // The hat's object is awaited separately from the creature, since its materials can be
        // checked just when it exists.
        Until(() => other.GetAttachedClothingItemWithItemDefID(MoonHat)?.instanceObject.OrNull() is not null, what: "the hat");
        Assert.All(other.GetAttachedClothingItemWithItemDefID(MoonHat)!.instanceObject!.GetAllInChildren<Visual>(inactive: true),
            static part => Assert.Equal(1, part.Material!.GetVector("_FadesNear").X));
    }

    [Fact]
    public void Whoever_came_back_out_of_sight_does_not_vanish_when_somebody_looks()
    {
        EnterNear();
        var view = Camera.Main!.Transform;
        var place = (view.Position - view.Forward * 6) with { Y = 0 };
        var other = Meet(place);
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.High; // now only the camera decides
        Go(0.1f);
        other.StartRoutine(other.ReceivedRespawn(place + Vector3.UnitX, Quaternion.Identity, isMe: false));
        // Gives the return time to finish unseen. Afterwards, no frame may show its states being
        // played late.
        Go(4);
        CorePlatformManager.DeviceQuality = DeviceQualityLevel.Medium; // the player turns round
        Go(1, each: () =>
        {
            var state = other.BodyAnimator!.CurrentState();
            Assert.False(state.Is("Strayed") || state.Is("Returned"), state.Name);
        });
    }
}
