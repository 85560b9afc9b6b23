/*
 * Checks things that react to the player, to the camera or to being switched off: volumes,
 * culling, leaves, hovering, a hologram, a lamp and the colours of particles. The tests build
 * their few objects by hand, set the fields that matter, let frames or seconds pass and read the
 * outcome. Some hide or interrupt a thing midway, because its effect must be set back and able to
 * start anew. Arrive starts the game itself, so a test calls either Arrive or StartGame.
 */
using System.Numerics;

namespace Tamsel.Environment.Tests;

/// <summary>Volumes, culling groups and effects that follow the player.</summary>
public class SurpriseTests : GameTest
{
    private SceneObject Arrive()
    {
        StartGame();
        var player = new SceneObject("Player") { Tag = "Player" };
        player.Add<Avatar_Local>();
        Until(() => Avatar_Local.instance.Exists());
        return player;
    }

    [Fact]
    public void A_volume_tells_once_that_the_player_comes_and_once_that_they_go()
    {
        var player = Arrive();
        List<string> log = [];
        foreach (var shape in Enum.GetValues<ActorDependencyVolumeController.EShape>())
        {
            // Both shapes reach from 8 to 12 along X: the sphere by its radius of 2, the rectangle
            // by half its width of 4.
            var volume = new SceneObject($"{shape}").Add<ActorDependencyVolume>(it =>
                (it.shape, it.sphereScale, it.rectangleScale) = (shape, 2, new(4)));
            volume.OnEnter.Add(() => log.Add($"in {shape}"));
            volume.OnExit.Add(() => log.Add($"out {shape}"));
            volume.Transform.Position = new(10, 0, 0);
        }
        // At 8.1 the player enters, 10 is still inside and adds nothing, 7.9 is outside, and 12
        // lies exactly on the edge, which counts as inside.
        foreach (float x in (float[])[0, 8.1f, 10, 7.9f, 0, 12])
        {
            player.Transform.Position = new(x, 0, 0);
            Frames(3);
        }
        Assert.Equal(["in SPHERE", "in RECTANGLE", "out SPHERE", "out RECTANGLE", "in SPHERE", "in RECTANGLE"], log);
    }

    [Fact]
    public void Far_and_hidden_things_are_not_drawn_but_keep_their_shadows()
    {
        Arrive();
        if (!Camera.Main.Exists())
            new SceneObject("Eye").Add<Camera>();
        var eye = ((PlayerCamera.instance.OrNull()?.CachedCamera).OrNull() ?? Camera.Main!).Transform.Position;
        var holder = new SceneObject("Group");
        holder.Transform.Position = eye + new Vector3(0, 500, 20);
        var visual = new SceneObject("Thing", holder).Add<MeshVisual>();
        var group = holder.Add<VisibleCullingGroup>(static it => it.visibleDistanceType = VisibleCullingGroup.VisibleDistanceType.Close);
        Assert.False(group.TestAndSetVisibility());
        // Hidden is not switched off: the visual stays enabled.
        Assert.True(visual.IsHidden && visual.Enabled);

        holder.Transform.Position = eye + new Vector3(0, 50, 0);
        Assert.True(group.TestAndSetVisibility());
        // The wall stands halfway to the group and blocks the ray from the eye. The distance of 50
        // alone still lets the group be seen.
        var wall = new SceneObject("Wall").Add<BoxCollider>(static it => it.Size = new(8, 1, 8));
        wall.Transform.Position = eye + new Vector3(0, 25, 0);
        Frames(2);
        Assert.False(group.TestAndSetVisibility());
        group.useRaycast = false;
        Assert.True(group.TestAndSetVisibility());
        Assert.False(visual.IsHidden);
    }

    [Fact]
    public void Bumping_into_a_tree_shakes_off_leaves_again_after_a_while()
    {
        var player = Arrive();
        var leaves = new SceneObject("Leaves");
        var tree = new SceneObject("Tree").Add<CollideFX>(it => (it.FX, it.distanceFromPlayer, it.timeBetweenFX) = (leaves, 2, 1));
        // Copies carry the name of their template, which is a root too and is taken off the count.
        int Count() => Scenes.Active.Roots.Count(static it => it.Name == "Leaves") - 1;
        Run(1.1f);
        tree.Collide(player.Transform);
        // This second bump comes at the same moment, within timeBetweenFX, and adds no leaves.
        tree.Collide(player.Transform);
        Assert.Equal(1, Count());
        Run(1.1f);
        tree.Collide(player.Transform);
        Assert.Equal(2, Count());
        var last = Scenes.Active.Roots.Last(static it => it.Name == "Leaves").Transform;
        Assert.Equal(2, Vector3.Distance(last.Position, player.Transform.Position), 0.01f);
    }

    [Fact]
    public void A_floating_thing_rises_sinks_and_is_whole_again_after_it_has_shrunk()
    {
        StartGame();
        var thing = new SceneObject("Thing");
        var hover = thing.Add<DiravudaIntroHoverAnimation>(static it => (it.translateTime, it.translateDistance, it.shrinkTime) = (2, 1, 0.5f));
        // The 2 seconds of translateTime cover the way up and down: the top is reached after 1,
        // the start after 2.
        Run(1);
        Assert.Equal(1, thing.Transform.LocalPosition.Y, 0.05f);
        Run(1);
        Assert.Equal(0, thing.Transform.LocalPosition.Y, 0.05f);
        hover.Shrink();
        Run(0.4f);
        Assert.True(thing.Active && thing.Transform.LocalScale.X < 0.6f);
        // After 0.7 seconds, shrinkTime is over. The thing is inactive, and its scale is already
        // back at one for the next time it appears.
        Run(0.3f);
        Assert.False(thing.Active);
        Assert.Equal(Vector3.One, thing.Transform.LocalScale);
        hover.Appear();
        hover.Shrink();
        Run(0.3f);
        // Appearing 0.3 seconds into the shrinking has to stop it. The 0.6 seconds that follow
        // would be enough for a shrinking left running to switch the thing off.
        hover.Appear();
        Run(0.6f);
        Assert.Equal((true, Vector3.One), (thing.Active, thing.Transform.LocalScale));
    }

    [Fact]
    public void A_hologram_that_was_hidden_is_bright_and_glitches_again()
    {
        StartGame();
        var material = new Material("Tamsel/Actor");
        var tree = new SceneObject("Tree");
        tree.Add<MeshVisual>().Material = material;
        tree.Add<HologramControl>();
        for (int visit = 0; visit < 2; visit++)
        {
            Until(() => material.GetFloat("_GlitchIntensity") > 0, what: "a glitch");
            // Hidden in the middle of a glitch, the material must be set back at once, with no
            // frame in between. The second round shows that the glitches start again.
            tree.SetActive(false);
            Assert.Equal((0, 1), (material.GetFloat("_GlitchIntensity"), material.GetFloat("_GlowIntensity")));
            Frames(2);
            tree.SetActive(true);
        }
    }

    [Fact]
    public void A_lamp_that_was_hidden_flickers_again()
    {
        StartGame();
        var lamp = new SceneObject("Lamp");
        var glass = lamp.Add<MeshVisual>(static it => it.Material = new Material("Tamsel/World"));
        lamp.Add<MaterialFlicker>();
        float Glow() => glass.Material!.GetColor("_EmissionColor").R;
        for (int visit = 0; visit < 2; visit++)
        {
            // Exactly 1 is the steady glow, so it takes a value below it to prove a flicker.
            Until(() => Glow() is > 0.9f and < 1, what: "a flicker");
            lamp.SetActive(false);
            Assert.Equal(1, Glow());
            Frames(2);
            lamp.SetActive(true);
        }
    }

    [Fact]
    public void Particles_take_the_dye_of_their_model()
    {
        StartGame();
        var model = new SceneObject("Model").Add<MeshVisual>();
        var dyed = new Material("Tamsel/Actor");
        // A hue of one third with full saturation and value is pure green. The 2 in the name
        // matches colorID, and the alpha comes from the component, not from the dye.
        dyed.SetVector("_ColorID2HSV", new(1 / 3f, 1, 1, 1));
        model.Material = dyed;
        var effect = new SceneObject("Effect").Add<ParticleEffect>();
        effect.SceneObject.Add<FX_ConformColorsToActorShader>(static it => (it.colorID, it.alpha) = (2, 0.5f));
        FX_ConformColorsToActorShader.SetSource(effect.SceneObject, model);
        Run(0.5f);
        Assert.Equal(new Color(0, 1, 0, 0.5f), effect.Color);
    }
}
