/*
 * Runs the game with a local player and checks what depends on the player's distance or on time
 * passing. Each test first calls Arrive, which starts the game and waits for the avatar, then
 * moves objects and lets frames pass before it looks at the result.
 */
using System.Numerics;

namespace Tamsel.Environment.Tests;

/// <summary>Animals and objects that react to a player nearby.</summary>
public class LifeTests : GameTest
{
    private readonly List<string> _log = [];

    private SceneObject Arrive()
    {
        StartGame();
        var player = new SceneObject("Player") { Tag = "Player" };
        player.Add<Avatar_Local>();
        Until(() => Avatar_Local.instance.Exists());
        return player;
    }

    [Fact]
    public void Birds_fly_their_round_in_formation()
    {
        Arrive();
        Scenes.Load("island", beside: true);
        Until(() => Objects.Find("bird_4") is { Active: true });
        var (first, last) = (Objects.Find("bird_0")!.Transform, Objects.Find("bird_4")!.Transform);
        var heading = new HashSet<int>();
        for (int i = 0; i < 60; i++)
        {
            Run(1);
            // Turns the bird's direction from the origin into a quarter from 0 to 3: an angle of 0
            // gives 2, and both -π and π give 0. A full round collects all four.
            heading.Add((int)(MathF.Atan2(first.Position.X, first.Position.Z) / MathF.PI * 2 + 2) % 4);
            // The first 21 steps are left out, so the flock has time to form.
            if (i > 20)
                Assert.InRange(Vector3.Distance(first.Position, last.Position), 0.5f, 12);
        }
        Assert.Equal(4, heading.Count);
    }

    [Fact]
    public void Things_stir_when_the_player_comes_near_and_rest_when_they_go()
    {
        var player = Arrive();
        var place = new SceneObject("Bell").Add<InRangeToLocalActor>();
        place.OnInRange.Add(() => _log.Add("in"));
        place.OnOutOfRange.Add(() => _log.Add("out"));
        var far = new SceneObject("Tree");
        var holder = new SceneObject("Holder");
        EnableInRangeToLocalActor.Setup(holder, far, 10, inDisableOffScreen: false);

        // Staying near at 0.5 and 0.4 must not report again, so the whole way gives one "in" and
        // one "out".
        foreach (float away in new[] { 5f, 0.5f, 0.4f, 30f })
        {
            player.Transform.Position = new Vector3(away, 0, 0);
            Frames(2);
        }
        Assert.Equal(["in", "out"], _log);
        Frames(40);
        Assert.True(far.Active);
        // The player is then 1940 away and the tree stays on. Back at zero the distance is 60,
        // which does switch it off, while 30 above did not.
        holder.Transform.Position = new Vector3(0, 0, 60);
        // While a window shows its stage, the camera is far from the player. The land stays as it is.
        player.Transform.Position = new Vector3(0, 0, 2000);
        Frames(40);
        Assert.True(far.Active);
        player.Transform.Position = Vector3.Zero;
        Frames(40);
        Assert.False(far.Active);
    }
}
