/*
 * Puts the player's creature on hazards and waits for its return. MoverDontAllowMovement marks the
 * span: it becomes true at the touch and false when the creature may move again. The tests arrive
 * in the world first, then either build their own lava and add it to collisionRespawn or use a
 * place in a level.
 */
using Tamsel.Protocol;

namespace Tamsel.Actors.Tests;

/// <summary>Ground that creatures must not touch.</summary>
public class RespawnTests : WorldTest
{
    [Fact]
    public void A_creature_that_lands_on_a_hazard_returns_to_the_last_firm_ground()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        var start = new Vector3(1, 1.6f, -11);
        avatar.Teleport(start, Quaternion.Identity);
        Run(1);

        // The hazard appears below the creature during a jump, so that the walk there does not touch it.
        Hand.Hold(Key.W);
        Run(1);
        Hand.Hold(Key.Space);
        Frames();
        Hand.LetGo(Key.Space);
        Until(() => !avatar.IsGrounded);
        Run(0.2f);
        var below = avatar.Transform.Position;
        // The keys walk away from the camera, wherever that looks.
        var ahead = avatar.Transform.Forward;
        var lava = new SceneObject("Lava");
        // The lava is centred 2 units ahead and is 4 wide, with its top 0.35 below the creature,
        // so the jump that is under way comes down on it.
        lava.Transform.Position = below with { Y = below.Y - 0.6f } + ahead * 2;
        lava.Add<BoxCollider>(box => box.Size = new Vector3(4, 0.5f, 4));
        ((CoreLevelBaseWorld)CoreLevelBase.instance!).collisionRespawn.Add(lava);
        Until(() => avatar.MoverDontAllowMovement, what: "the end of the walk");
        Hand.LetGo(Key.W);

        Until(() => avatar.IsGrounded && !avatar.MoverDontAllowMovement && !avatar.IsTransitionArriving, what: "the return");
        Assert.InRange(Vector3.Distance(below, avatar.Transform.Position), 0, 6);
        // A negative product means behind the point where the lava appeared, seen in the direction
        // of the walk.
        Assert.True(Vector3.Dot(avatar.Transform.Position - below, ahead) < 0, "It stands where it came from.");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Creatures_return_once_although_the_answer_is_late_or_lost(bool isLost)
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // Has to be set before arriving, so that the connection runs through the link that can
        // hold back answers.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        var avatar = Avatar_Local.instance!;
        var start = new Vector3(1, 1.6f, -11);
        avatar.Teleport(start, Quaternion.Identity);
        Run(1);
        var lava = new SceneObject("Lava");
        // Five units up, out of the way until SecondsUntilReturn drops the creature onto it.
        lava.Transform.Position = start + new Vector3(0, 5, 0);
        lava.Add<BoxCollider>(box => box.Size = new Vector3(4, 0.5f, 4));
        ((CoreLevelBaseWorld)CoreLevelBase.instance!).collisionRespawn.Add(lava);

        line.IsHeld = true;
        // Without an answer the creature comes back by itself after 8 to 13 seconds; with one it
        // takes 1 to 5, as measured below.
        Assert.InRange(SecondsUntilReturn(isLost ? () => LoseConnection(() => line.IsHeld = false) : null), 8, 13);
        var place = avatar.Transform.Position;
        line.IsHeld = false;
        // The held answer can arrive now. It must not move the creature a second time.
        Run(3);
        Assert.InRange(Vector3.Distance(place, avatar.Transform.Position), 0, 0.1f);
        // The next accident gets its own answer.
        Assert.InRange(SecondsUntilReturn(), 1, 5);

        double SecondsUntilReturn(Action? meanwhile = null)
        {
            avatar.Teleport(lava.Transform.Position + 2 * Vector3.UnitY, Quaternion.Identity);
            Until(() => avatar.MoverDontAllowMovement, what: "the touch of the lava");
            // Timing starts at the touch, so the fall is not counted.
            double begin = Clock.Time;
            meanwhile?.Invoke();
            Until(() => !avatar.MoverDontAllowMovement, what: "the return");
            return Clock.Time - begin;
        }
    }

    private Avatar_Local ArriveIn(string level)
    {
        Arrive();
        Travel(level);
        Run(1);
        return Avatar_Local.instance!;
    }

    [Fact]
    public void Creatures_that_glide_into_the_crater_come_out_again()
    {
        var avatar = ArriveIn(LevelDefDefines.EMBERCOAST);
        var crater = new Vector3(20, 24, 50);
        avatar.Teleport(crater + new Vector3(0, 10, 0), Quaternion.Identity);
        Until(() => avatar.MoverDontAllowMovement, what: "the touch of the lava");
        Until(() => avatar.IsGrounded && !avatar.MoverDontAllowMovement, what: "the return");
        // More than 12 units away means outside the crater, not just on another spot in it.
        Assert.True(Vector3.Distance(avatar.Transform.Position, crater) > 12);
    }

    [Fact]
    public void Creatures_that_land_on_the_door_of_the_great_tree_can_walk_away()
    {
        var avatar = ArriveIn(LevelDefDefines.FERNHOLLOW);
        avatar.Teleport(new Vector3(2.1f, 8, 18.7f), Quaternion.Identity);
        // Keys steer relative to the camera, so it is put behind the creature before S is held.
        TamselCamera.ForceSnapRecenter();
        Run(2);
        Hand.Hold(Key.S);
        Run(2);
        Hand.LetGo(Key.S);
        // From 18.7, the creature must have got at least 2.7 units away, so it is not stuck on the
        // door.
        Assert.InRange(avatar.Transform.Position.Z, 0, 16);
    }
}
