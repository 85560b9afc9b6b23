/*
 * Places character spawners and the player's own creature in a level, lets frames pass and checks
 * what has been built, moved or given back. Spawner makes a configured spawner, and IsThere tells
 * whether its character has finished building. The tests enter the level first, then mostly change
 * a distance or a flag and wait with Until, because building and removing take some frames.
 * Distances count from Place, so Stand has to come before positions are taken from it.
 */
using Xunit;

namespace Tamsel.Actors.Tests;

/// <summary>Characters that belong to no player, and walks that nobody steers.</summary>
public class CharacterTests : WalkTest
{
    /// <summary>
    /// The ids are looked up by def name, and the settings JSON is read over the component last, so
    /// it can replace what was set before it; "{}" leaves things as they are. The position is set
    /// before the component is added, so the spawner starts out in the right place.
    /// </summary>
    private static ActorNPCSpawner Spawner(Vector3 at, string settings, SceneObject? parent = null)
    {
        var holder = new SceneObject("Spawner", parent);
        holder.Transform.Position = at;
        return holder.Add<ActorNPCSpawner>(spawner =>
        {
            spawner.actorPrefabDefID = WorldObjectChartData.AllDefs.First(static def => def.defName == "Actor_NPC").defID;
            spawner.actorNPCDefID = ActorNPCChartData.AllDefs.First(static def => def.defName == "Quill").defID;
            FieldJson.ReadOver(spawner, settings);
        });
    }

    /// <summary>
    /// The pattern fails on null as well, so this is false both without a character and while one
    /// is still being built.
    /// </summary>
    private static bool IsThere(ActorNPCSpawner spawner) => spawner.ActorBase.OrNull() is { BuildState: ActorBuildState.Built };

    [Fact]
    public void Characters_are_there_while_the_player_is_near()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        var place = Place.Position;
        // With the default settings the limit lies between 59.9 and 60.1. With loadType 30 it lies
        // between 14.9 and 15.1, and with loadType 0 a character is there even at 500.
        var close = Spawner(place + new Vector3(0, 0, 59.9f), "{}");
        var custom = Spawner(place + new Vector3(15.1f, 0, 0), """{"loadType":30,"_minimapBlipType":17,"_facePlayer":false}""");
        var always = Spawner(place + new Vector3(500, 0, 0), """{"loadType":0}""");
        int built = 0;
        custom.OnLoaded.Add(() => built++);
        // Once these two are built, the third spawner has had the same time, so its missing
        // character means something.
        Until(() => IsThere(close) && IsThere(always));
        Assert.Equal("Quill", close.ActorBase!.ActorName);
        Assert.True(close.actorSpawned!.Get<FaceLocalPlayer>().Exists());
        // Without a character, the spawner itself carries the blip. Later the blip is gone from it
        // and sits on the spawned actor.
        Assert.Equal((false, EBlipType.Npc), (custom.ActorBase.Exists(), custom.Get<MinimapBlip>()!.blipType));

        // Shifting both spawners by 0.2 takes them across their limits in opposite directions.
        custom.Transform.Position = place + new Vector3(14.9f, 0, 0);
        close.Transform.Position = place + new Vector3(0, 0, 60.1f);
        Until(() => IsThere(custom) && !close.ActorBase.Exists());
        Assert.Equal((1, false, EBlipType.Npc), (built, custom.Get<MinimapBlip>().Exists(), custom.actorSpawned!.Get<MinimapBlip>()!.blipType));
        Assert.False(custom.actorSpawned!.Get<FaceLocalPlayer>().Exists());

        custom.SetMoving(true);
        // This puts the spawner at 34.9, far beyond its limit, yet the character stays until
        // SetMoving(false).
        custom.Transform.Position += new Vector3(20, 0, 0);
        Go(0.5f);
        Assert.True(IsThere(custom));
        custom.SetMoving(false);
        Until(() => !custom.ActorBase.Exists());

        // A character that ended because the player changed the room comes back.
        always.actorSpawned!.Destroy();
        Until(() => IsThere(always));

        // Characters whose spawner goes away while they are being built don't stay behind.
        custom.Transform.Position = place;
        Go(0.05f);
        custom.SceneObject.Destroy();
        // Inactive ones count too, so a half-built character would be noticed. The one left
        // belongs to the spawner with loadType 0.
        Until(() => Objects.All<NPCBase>(inactive: true).Count == 1);
    }

    [Fact]
    public void A_character_decides_what_players_do_with_it()
    {
        Enter("CourseWalk");
        const string OpenShop = "50030";
        var spawner = Spawner(Vector3.Zero, "{}");
        // The override is written to the def component from the chart, not to the spawner, so it
        // has to be cleared in the finally block or later tests would meet it.
        var character = ActorNPCChartData.GetDefComponentWithDefID<ActorNPCDefComponent>(spawner.actorNPCDefID)!;
        (character.interactableDefIDOverride, character.interactableIconOffset) = (OpenShop, Vector3.UnitX);
        try
        {
            var use = new SceneObject("Use", spawner.SceneObject).Add<Interactable>(static made => made.interactImageOffsetModifier = Vector3.UnitZ);
            // X comes from the character's icon offset. Z is 0 although the Interactable's own
            // modifier was set to UnitZ.
            Assert.Equal((new Vector3(1, 2.45f, 0), OpenShop), (use.interactImageOffset, use.InteractableDefId));
        }
        finally
        {
            (character.interactableDefIDOverride, character.interactableIconOffset) = ("", Vector3.Zero);
        }
    }

    [Fact]
    public void A_mover_goes_along_with_its_character_and_stays_when_that_goes_away()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        var mover = new SceneObject("Mover");
        // The spawner hangs below the mover, and the mover goes below the spawned actor. Moving
        // the actor therefore takes the spawner along.
        var spawner = Spawner(Place.Position + new Vector3(5, 0, 0), "{}", mover);
        mover.Add<NPCMover>();
        for (int time = 0; time < 2; time++)
        {
            Until(() => spawner.actorSpawned.Exists() && mover.Parent == spawner.actorSpawned);
            var actor = spawner.actorSpawned!;
            // 80 is beyond the spawner's limit, so the actor goes away. The mover must have left
            // it by then, or it and the spawner would go too.
            actor.Transform.Position += new Vector3(80, 0, 0);
            Until(() => !actor.Exists());
            Assert.True(spawner.Exists() && !mover.Parent.Exists());
            // Taking the 80 back brings the spawner near again for the second round.
            mover.Transform.Position -= new Vector3(80, 0, 0);
        }
    }

    [Fact]
    public void The_players_creature_walks_to_a_place_by_itself()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        var walk = Objects.All<Avatar_AutoMovement>().Single();
        var goal = new Vector3(-6, 0, -13);
        int ends = 0;
        walk.MoveToPoint(goal, () => ends++);
        // A second move is refused while one is running, and the first goes on to its end.
        Assert.Throws<ArgumentException>(() => walk.MoveToPoint(goal));
        Go(0.5f);
        // The way from (0, -20) to (-6, -13) is (-6, 7), a yaw of about -41 or 319 degrees.
        Assert.InRange(TamselCamera.MouseOrbitingOverride!.Value.Y, 310, 330); // to the left
        Until(() => ends == 1);
        Assert.InRange(Vector3.Distance(goal, Place.Position), 2, 3);
        // After the walk, both overrides must be null, or the player could not steer again.
        Assert.Equal((false, null, null), (walk.IsMoving, TamselInputManager.instance!.MoveVectorOverride, TamselCamera.MouseOrbitingOverride));

        // Between walls, it is put to the place.
        foreach (var side in new[] { Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ })
        {
            // Each wall stands one unit away and is 4 long across its side: for UnitX the size is
            // (1, 4, 4). The four together close the creature in.
            var wall = new SceneObject("Wall") { Transform = { Position = Place.Position + side } };
            wall.Add<BoxCollider>(box => box.Size = new Vector3(1, 4, 1) + Vector3.Abs(new Vector3(side.Z, 0, side.X)) * 3);
        }
        goal = new Vector3(0, 0, -20);
        walk.MoveToPoint(goal, () => ends++);
        Go(1);
        // After one second the walls still hold it back. Four seconds later it is at the goal,
        // which it could not have reached on foot.
        Assert.True(Vector3.Distance(goal, Place.Position) > 3);
        Go(4);
        Assert.InRange(Vector3.Distance(goal, Place.Position), 0, 0.5f);
        // The creature is in place, but the move still counts as running and its end has not been
        // reported. The next step relies on that.
        Assert.Equal((1, true, null), (ends, walk.IsMoving, TamselInputManager.instance!.MoveVectorOverride));

        // A move that is cut off gives the creature back.
        walk.SceneObject.SetActive(false);
        Assert.Equal((false, null, null), (walk.IsMoving, TamselInputManager.instance!.MoveVectorOverride, TamselCamera.MouseOrbitingOverride));
    }
}
