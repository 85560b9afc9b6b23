/*
 * Checks animals, decorations, thrown objects and effects in a running game. The constructor
 * starts the game and puts a local player far from the origin, so a test decides itself when
 * somebody comes near. Tests then load the island or build a few objects, let time pass with
 * Frames or Run, and compare positions, counts and active states. Some call
 * StartAfterLocalInternal by hand, because they need the component started before they take their
 * first measurements.
 */
using System.Numerics;

namespace Tamsel.Environment.Tests;

/// <summary>Small animals, and things that move by themselves.</summary>
public class SmallLifeTests : GameTest
{
    private readonly SceneObject _player;

    public SmallLifeTests()
    {
        StartGame();
        _player = new SceneObject("Player") { Tag = "Player" };
        _player.Transform.Position = new Vector3(50, 0, 0);
        _player.Add<Avatar_Local>();
        // The avatar registers itself only after some frames, and the tests need it from their
        // first line.
        Until(() => Avatar_Local.instance.Exists());
    }

    [Fact]
    public void Fish_flee_from_players_and_from_steps_on_their_lily_pad_and_come_back()
    {
        Scenes.Load("island", beside: true);
        Until(() => Objects.All<Fish>().Count > 0);
        var school = Objects.All<Fish>()[0];
        var pond = school.Transform.Position;
        var pad = Objects.All<Lilypad>()[0];
        Frames(3);
        school.StartAfterLocalInternal();
        // The homes are read after the start and before any fright, since every later distance is
        // measured from them.
        var home = school.fishInfos.ConvertAll(static fish => fish.gameObject.Transform.Position);
        // Gives the distance of the fish that is farthest from home, so a single stray fish is
        // enough to break an upper limit.
        float Away() => school.fishInfos.Select((fish, i) => Vector3.Distance(fish.gameObject.Transform.Position, home[i])).Max();

        Run(10);
        Assert.InRange(Away(), 0, 0.01f);
        // The second fright leaves the player far away, so only the pad can cause it. This needs
        // the first pad to refer to the first school, whose fish are measured.
        foreach (var frighten in new Action[] { () => _player.Transform.Position = pond + new Vector3(0, 0, 3), () => pad.fishRef!.Scatter() })
        {
            frighten();
            Run(1.5f);
            Assert.InRange(Away(), 0.3f, 2.1f);
            _player.Transform.Position = new Vector3(50, 0, 0);
            Run(20);
            Assert.InRange(Away(), 0, 0.15f);
        }
    }

    [Fact]
    public void Animals_that_players_can_use_stay_where_the_server_accepts_it()
    {
        var animal = new SceneObject("Animal");
        // First throws if the chart data has no definition of this name.
        animal.Add<Interactable>(static it =>
            it.interactableDefId = InteractableChartData.AllDefs.First(static def => def.defName == "Count_Fish").defID);
        var group = new SceneObject("Group").Add<CritterController>();
        group.critterInfos.Add(new CritterController.CritterInfo(animal, validates: true) { idleTimer = 1 });
        Frames(3);
        // The bare object has no WalkAgent, so the start reports an error, which the test has to
        // expect.
        ExpectError("no WalkAgent");
        group.StartAfterLocalInternal();
        // Players reach 3 m far, and the server accepts 6 m from the animal's home.
        Assert.Equal(3, group.moveRadius, 0.001f);
        Assert.Equal(2, group.critterInfos[0].allowedInteractRange, 0.001f);

        // Another animal is free, but its group isn't.
        var free = new SceneObject("Free animal");
        // Added after the group has started, so the controller must also pick up late entries.
        // This one isn't validated, yet it has to keep to the radius of 3 worked out for the
        // first.
        group.critterInfos.Add(new CritterController.CritterInfo(free, validates: false) { idleTimer = 1 });
        _player.Transform.Position = new Vector3(10, 0, 0);
        float farthest = 0;
        // 240 steps of 0.5 give the animal 120 to wander. The lower limit of 0.1 below proves that
        // it moved at all.
        for (int i = 0; i < 240; i++)
        {
            Run(0.5f);
            farthest = MathF.Max(farthest, free.Transform.Position.Length());
        }
        ExpectError("no WalkAgent");
        Assert.InRange(farthest, 0.1f, 3);
    }

    [Fact]
    public void Animals_stay_while_players_are_busy_with_them()
    {
        Scenes.Load("island", beside: true);
        Until(static () => Objects.Find("Hedgehogs") is not null);
        var group = Objects.Find("Hedgehogs")!.Get<CritterController>()!;
        _player.Transform.Position = group.Transform.Position + new Vector3(4, 0, 0);
        var animal = group.critterInfos[0];
        group.StartAfterLocalInternal();
        // The animal has to be walking first, or standing still later would prove nothing.
        Until(() => animal.agent!.Velocity != Vector3.Zero, 60, "a walk");
        var use = animal.gameObject.Get<Interaction>()!;
        use.StartAfterLocalInternal();
        bool isOffered = false;
        // Messages about other targets leave the flag as it is. Listening must begin before the
        // player steps closer, or the offer could be missed.
        use.Listen<InteractableItemInRangeMessage>(message => isOffered = ReferenceEquals(message.Target, use) ? message.IsInRange : isOffered);
        _player.Transform.Position = animal.gameObject.Transform.Position + new Vector3(1, 0, 0);
        Until(() => isOffered);
        use.Interact();
        Frames(2);
        Assert.False(isOffered);
        // Read only after the use has begun, so the place can be compared exactly.
        var place = animal.gameObject.Transform.Position;
        Run(3);
        Assert.Equal(place, animal.gameObject.Transform.Position);
        Assert.True(animal.animation!.Plays("tickled"));
        Until(() => isOffered);
        Until(() => animal.agent!.Velocity != Vector3.Zero, 60, "the next walk");
    }

    [Fact]
    public void Birds_hide_until_somebody_comes_near_and_are_gone_afterwards()
    {
        Scenes.Load("island", beside: true);
        Until(static () => Objects.Find("HiddenFlock") is not null);
        var place = Objects.Find("HiddenFlock")!;
        // Kinematic, so that physics leaves the player where the test puts it.
        _player.Add<RigidBody>(static it => it.IsKinematic = true);
        _player.Add<SphereCollider>();
        _player.Transform.Position = place.Transform.Position + new Vector3(5, 0, 0);
        Run(3);
        Assert.Empty(Birds());
        _player.Transform.Position = place.Transform.Position + new Vector3(2, 0, 0);
        // Nothing shows at a distance of 5; at 2 all four birds must be out within 1.
        Until(() => Birds().Count == 4, 1, "the birds");
        Run(3);
        Assert.All(Birds(), bird => Assert.InRange(bird.Transform.Position.Y, place.Transform.Position.Y + 3, 100));
        Until(() => Birds().Count == 0, 20, "an empty sky");

        // Builds a new list on each call, so the waits above see birds come and go. Inactive birds
        // don't count.
        List<SceneObject> Birds() => [.. place.GetInChildren<Birds>(inactive: true)!.SceneObject.Children
            .Where(static it => it.Active && it.Name.StartsWith("bird_", StringComparison.Ordinal))];
    }

    [Fact]
    public void Trees_get_the_decorations_of_their_kind()
    {
        new SceneObject("Land").Add<Terrain>(static land => land.Map = new TerrainMap { Size = 100, Cells = 1, Layers = ["grass"], Shares = [255] });
        foreach (int kind in new[] { 0, 1 })
        {
            var tree = new SceneObject("Tree");
            (tree.Transform.Position, tree.Transform.Rotation) = (new Vector3(20 * kind, 0, 5), Rotations.FromAngles(0, 90, 0));
            tree.Add<TerrainTree>(it => it.Kind = kind);
        }
        var bird = new SceneObject("Bird");
        bird.Transform.LocalAngles = new Vector3(0, 10, 0);
        // The tree of kind 1 matches both entries and the tree of kind 0 matches none, so two
        // decorations are made.
        new SceneObject("Life").Add<Life>(life => life.treeInfos =
        [
            new() { terrainTreeIndexes = [1], objectInfos = [new() { template = bird, position = new(0, 2, 1), rotation = new(0, 5, 0) }] },
            new() { terrainTreeIndexes = [1, 4], objectInfos = [new() { template = bird }] },
        ]);
        Frames(3);
        var made = Objects.All<EnableInRangeToLocalActor>(inactive: true);
        Assert.Equal(2, made.Count);
        // The offset doesn't turn with the tree.
        Assert.Equal(new Vector3(20, 2, 6), made[0].Transform.Position);
        // The angles add up: 90 from the tree, 5 from the entry and 10 from the template.
        Assert.Equal(105, made[0].Transform.Angles.Y, 0.01f);
    }

    [Fact]
    public void Thrown_stones_land_once_and_leave_something()
    {
        var (splash, rest) = (new SceneObject("Splash"), new SceneObject("Rest"));
        rest.Add<ModelActivate>();
        // The pairs fit rounding the starting height to the nearest hundred, with halves going to
        // the even one: 149.9 gives 100, while 150 and 250 both give 200.
        foreach (var (height, floor) in new[] { (149.9f, 100f), (150, 200), (250, 200), (30, 0) })
        {
            var stone = new SceneObject("Stone");
            stone.Transform.Position = new Vector3(0, height, 0);
            stone.Add<LaunchedObject>(it => (it.destroyFX, it.impactSpawnObject, it.spawnChance, it.collisionDelay) = (splash, rest, 100, 0.5f));
            Frames(2);
            // Puts the stone just above its floor. It must survive the next frames and be gone
            // after 0.6, once the collision delay of 0.5 is over.
            stone.Transform.Position = new Vector3(0, floor + 0.05f, 0);
            Frames(2);
            Assert.True(stone.Exists());
            Run(0.6f);
            Assert.False(stone.Exists());
            // The template carries a ModelActivate too, so it is left out of the search.
            var left = Assert.Single(Objects.All<ModelActivate>(), it => it.SceneObject != rest);
            Assert.Equal(floor, left.Transform.Position.Y);
            // Without this the next round would find two remains and Single would fail.
            left.SceneObject.Destroy();
            Frames(2);
        }
        var late = new SceneObject("Stone");
        late.Transform.Position = new Vector3(0, 20, 0);
        late.Add<LaunchedObject>(static it => (it.destroyAfterTime, it.destroyTime, it.collisionDelay) = (true, 2, 0.5f));
        // This stone ends by its age of 2: it is there at 1.8 and gone at 2.2.
        Run(1.8f);
        Assert.True(late.Exists());
        Run(0.4f);
        Assert.False(late.Exists());
    }

    [Fact]
    public void Things_are_tied_to_what_moves()
    {
        var post = new SceneObject("Post");
        var boat = new SceneObject("Boat");
        boat.Add<TransformDistanceContraint>(it => (it.target, it.distance) = (post.Transform, 3));
        // The distance is an upper limit: 2.5 stays as it is, and 5 is pulled in to 3.
        foreach (var (from, to) in new[] { (2.5f, 2.5f), (5, 3) })
        {
            boat.Transform.Position = new Vector3(0, 0, from);
            Frames(2);
            Assert.Equal(to, boat.Transform.Position.Z, 0.001f);
        }

        // The goose cries whenever somebody comes close, and each cry ends.
        var goose = Prototype.Critter.Get()!.Copy();
        var head = goose.Transform.FindChildByName("head")!.SceneObject;
        int before = head.Children.Count;
        foreach (string bone in new[] { "head", "HEAD", "no such joint", "" })
            goose.Get<BoneAttacher>()!.Setup(bone);
        // Upper and lower case don't matter, so "head" and "HEAD" add one child each and the other
        // names add none.
        Assert.Equal(before + 2, head.Children.Count);
        Run(1.6f);
        Assert.Equal(before, head.Children.Count);
    }

    [Fact]
    public void What_follows_the_player_ends_with_its_land()
    {
        var land = Scenes.Create("Meadow");
        var before = Scenes.Active;
        // The butterfly must be made while the meadow is active, so that it belongs to that land.
        // Later it hangs on the player, who belongs elsewhere, and must still go when the meadow
        // is unloaded.
        Scenes.SetActive(land);
        var butterfly = new SceneObject("Butterfly");
        Scenes.SetActive(before);
        butterfly.Add<AttachToPlayer>();
        Until(() => butterfly.Parent == _player);
        Scenes.Unload(land);
        Until(() => !butterfly.Exists());
        Assert.True(_player.Exists());
    }

    [Fact]
    public void Things_in_the_wind_never_rest_and_stay_near_their_places()
    {
        var group = new SceneObject("Group");
        var lamp = new SceneObject("a Lamp", group);
        lamp.Transform.Position = new Vector3(3, 2, 0);
        group.Add<MultipleObjectTween>(static it => it.tweenInfos =
        [
            new()
            {
                // "LAMP" has to find "a Lamp": part of the name is enough, and case doesn't
                // matter.
                gameObjectName = "LAMP", minPositionTimer = 1, maxPositionTimer = 2, minRotationTimer = 1, maxRotationTimer = 2,
                randomizeScale = true, minScaleTimer = 1, maxScaleTimer = 2,
            },
        ]);
        var before = lamp.Transform.Position;
        for (int i = 0; i < 12; i++)
        {
            // Longer than the longest timer of 2, so every round sees at least one new movement
            // begin.
            Run(3);
            var place = lamp.Transform.Position;
            Assert.NotEqual(before, place);
            Assert.InRange(place.X, 1, 5);
            Assert.InRange(place.Y, -1, 5);
            before = place;
        }
        // Switching the group off and on must not leave the lamp at rest.
        group.SetActive(false);
        Run(3);
        group.SetActive(true);
        before = lamp.Transform.Position;
        Run(1);
        Assert.NotEqual(before, lamp.Transform.Position);
        Run(3);
        Assert.Equal(2, lamp.Transform.LocalScale.X);
        // The lamp goes with its group, and the run afterwards must get by without it.
        group.Destroy();
        Run(3);
    }

    [Fact]
    public void Effects_that_move_after_everything_else_can_play_again()
    {
        var effect = new SceneObject("Steam").Add<ParticleEffect>(static it =>
            (it.IsLooping, it.Duration, it.Rate, it.Lifetime, it.Speed) = (false, 0.5f, 21, 2, 1));
        effect.SceneObject.Add<FX_LateUpdateParticles>();
        Run(1);
        Assert.Equal(10, effect.Count);
        Run(2);
        Assert.False(effect.IsAlive);
        effect.Play();
        Run(1);
        Assert.Equal(10, effect.Count);
    }

    [Fact]
    public void An_ember_flies_after_its_target_and_waits_there()
    {
        var around = new SceneObject("Embers");
        var ember = new SceneObject("Ember", around);
        var target = new SceneObject("Target", around);
        var trail = new SceneObject("Trail", ember);
        new SceneObject("Burst", ember).Add<ParticleEffect>();
        var glowing = new SceneObject("Collectible", ember);
        var size = glowing.Add<FX_P_Ember_Script>();
        ember.Add<FX_P_MoveParticleToPoint_Script>();
        Frames(3);
        size.EmberSize = 25;
        // One frame of 0.02 brings the size of 25 down to 20, and the next one takes 0.5 off the
        // scale, from 3.4 to 2.9.
        Frame(0.02f);
        Assert.Equal((3.4f, 20), (glowing.Transform.LocalScale.X, size.EmberSize));
        Frame(0.02f);
        Assert.Equal(2.9f, glowing.Transform.LocalScale.X, 0.001f);

        // The ember still waits at a distance of 6 and sets off at 6.1. While it flies the trail
        // is on and the collectible is off.
        target.Transform.Position = new Vector3(6, 0, 0);
        Frames(3);
        Assert.False(trail.Active);
        target.Transform.Position = new Vector3(6.1f, 0, 0);
        Frames(2);
        Assert.True(trail.Active);
        Assert.False(glowing.Active);
        Run(2);
        Assert.InRange(Vector3.Distance(ember.Transform.Position, target.Transform.Position), 0, 0.5f);
        Assert.False(trail.Active);
    }
}
