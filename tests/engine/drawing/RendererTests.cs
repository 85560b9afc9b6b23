/*
 * Checks the renderer by the colours of single pixels, and in places by draw calls, bounds or
 * allocated memory. A test puts shapes before the camera of the base class, runs frames and
 * samples places of the plane z = 0. Unlit material keeps colours exact where light doesn't
 * matter; tests with lit materials set the lights themselves. The camera looks along +Z from z =
 * -10, so a smaller z is nearer.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class RendererTests : PictureTest
{
    private static readonly Color _coral = new(1, 0.48f, 0.35f), _leaf = new(0.36f, 0.75f, 0.54f), _sky = new(0.56f, 0.83f, 1);

    [Fact]
    public void PicturesAreUprightAndTrueInColour()
    {
        Put(Mesh.Quad, new Vector3(-5, 3, 0), _coral);
        Put(Mesh.Cube, new Vector3(5, -3, 0), _leaf);
        // Not visible: the quad faces away, and the sphere is behind the coral quad.
        Put(Mesh.Quad, new Vector3(5, 3, 0), _sky).Transform.LocalAngles = new Vector3(0, 180, 0);
        Put(Mesh.Sphere, new Vector3(-5, 3, 4), _sky);
        Frames();

        Same(_coral, At(-5, 3));
        Same(_leaf, At(5, -3));
        Same(Eye.Background, At(5, 3));
        Same(Eye.Background, At(-5, -3));
    }

    [Fact]
    public void SolidShapesShowTheirOutside()
    {
        // A ball whose centre is in a wall. If it were inside out, only its far half would be drawn, hidden by the wall.
        Put(Mesh.Quad, Vector3.Zero, _sky, 6);
        Put(Mesh.Sphere, Vector3.Zero, _coral, 2);
        Put(Mesh.Cube, new Vector3(2, 0, 0), _leaf, 1);
        Frames();
        Same(_coral, At(0, 0));
        Same(_leaf, At(2, 0));
        // Two units left of the centre is past the ball's radius of 1, but still on the wall,
        // which reaches to -3.
        Same(_sky, At(-2, 0));
    }

    [Fact]
    public void OwnMaterialsShareDrawCalls()
    {
        // Fills 10 rows of 15 quads, with x from -7 to 7 and y from -5 to 4. Each gets a material
        // of its own with its own red.
        for (int i = 0; i < 150; i++)
            Put(Mesh.Quad, new Vector3(i % 15 - 7, i / 15 - 5, 0), new Color(i / 150f, 0.5f, 0), 0.9f);
        Frames();
        Assert.Equal(1, DrawStats.DrawCalls);
        // The lowest row is centred on the edge of the picture, so the sample is moved up a little
        // to hit a pixel inside.
        Same(new Color(0, 0.5f, 0), At(-7, -5 + 0.1f));
        // The last quad, 149, is in column 14 and row 9, hence (7, 4).
        Same(new Color(149 / 150f, 0.5f, 0), At(7, 4));
    }

    [Fact]
    public void SeeThroughThingsLieOverEachOtherByDepth()
    {
        var white = new Texture(2, 2);
        white.Pixels.Fill(255);
        var sprite = new Sprite(white, 1);
        Add(new Color(0, 0, 1, 0.5f), 1);
        Add(new Color(1, 0, 0, 0.5f), -1);
        // The solid backdrop is added last but must be drawn behind the panes.
        Put(Mesh.Quad, new Vector3(0, 0, 2), Color.Black, 4);
        Frames();
        // Blue over black gives (0, 0, 0.5), and the nearer red over that gives (0.5, 0, 0.25).
        // The wrong order would give (0.25, 0, 0.5).
        Same(new Color(0.5f, 0, 0.25f), At(0, 0), 0.02f);

        void Add(Color color, float z)
        {
            var it = new SceneObject("Pane").Add<SpriteVisual>(visual => (visual.Sprite, visual.Color) = (sprite, color));
            it.Transform.Position = new Vector3(0, 0, z);
        }
    }

    [Fact]
    public void SkinsFollowJointsWhateverTheyAreCalledAndWhereverTheyHang()
    {
        // A square whose left corners follow joint 0 and whose right corners follow joint 1. The
        // bind poses undo the joints' resting places at x = -1 and 1, so the square is unchanged
        // at first.
        var data = new MeshData
        {
            Positions = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
            Indices = [0, 1, 2, 0, 2, 3],
            Weights = [JointWeights.Only(0), JointWeights.Only(0), JointWeights.Only(1), JointWeights.Only(1)],
            BindPoses = [Matrix4x4.CreateTranslation(1, 0, 0), Matrix4x4.CreateTranslation(-1, 0, 0)],
        };
        var body = new SceneObject("Body");
        var left = new SceneObject("Left", body);
        var right = new SceneObject("Right", body);
        left.Transform.Position = new Vector3(-1, 0, 0);
        right.Transform.Position = new Vector3(1, 0, 0);
        var skin = body.Add<SkinVisual>(visual =>
        {
            visual.Mesh = new Mesh(data);
            visual.Material = Plain;
            visual.OwnMaterial()!.Color = _coral;
            // The order must match the joint numbers in the weights.
            visual.SetJoints([left.Transform, right.Transform]);
        });
        Frames();
        Same(_coral, At(0.8f, 0));
        Same(Eye.Background, At(4, 0));

        // Clothes move their joints below joints of the creature. The mesh must follow the joints.
        var arm = new SceneObject("Arm");
        arm.Transform.Position = new Vector3(5, 0, 0);
        right.Name = "Right_2";
        right.SetParent(arm, keepWorld: false);
        // Now the joint is exactly at the arm, at x = 5. A right corner goes from 1 by the bind
        // pose to 0 and on to 5, so the square is stretched from -1 to 5.
        right.Transform.ResetLocal();
        Frames();
        Same(_coral, At(4, 0));
        Assert.Equal(5, skin.Bounds.Max.X, 0.001f);
        Assert.Equal(5, skin.Bake().Positions[2].X, 0.001f);

        // A skin that has lost one of its joints must still be drawn.
        right.DestroyNow();
        Frames();
        Same(_coral, At(0, 0));
    }

    [Fact]
    public void CreaturesAreDyedByTheirFourAreas()
    {
        var air = Objects.First<Atmosphere>()!;
        air.SkyLight = air.SideLight = air.GroundLight = Color.White;
        // Without smoothing, each of the four pixels marks just one area, with no mixture at the
        // borders.
        var mask = new Texture(4, 1) { Smooth = false };
        (Color, Color)[] areas =
            [(new(1, 0, 0, 0), _coral), (new(0, 1, 0, 0), _leaf), (new(0, 0, 1, 0), _sky), (new(0, 0, 0, 1), new(0.3f, 0.1f, 0.5f))];
        var material = new Material("Tamsel/Actor");
        material.SetKeyword("USECOLORID", true);
        for (int i = 0; i < 4; i++)
        {
            mask.SetPixel(i, 0, areas[i].Item1);
            var (hue, saturation, value) = areas[i].Item2.ToHsv();
            material.SetVector($"_ColorID{i + 1}HSV", new Vector4(hue, saturation, value, 1));
        }
        material.SetTexture("_ColorIDTex", mask);
        var dyed = Put(Mesh.Quad, Vector3.Zero, Color.White, 8);
        dyed.Material = material;
        // Colours in the corners mark the area here, not a texture. All of it belongs to the first area.
        var painted =
            Put(new Mesh(new MeshData
            {
                Positions = Mesh.Quad.Data.Positions, Normals = Mesh.Quad.Data.Normals, Indices = Mesh.Quad.Data.Indices,
                Colors = [.. Enumerable.Repeat(0xFF000000u, 4)]
            }),
            new Vector3(6, 0, 0), Color.White);
        painted.Material = material.Copy();
        // Done on a copy, because the first quad is drawn in the same frame and still needs its
        // mask.
        painted.Material.SetTexture("_ColorIDTex", null);
        Frames();
        // The quad is 8 wide, so each mask pixel covers 2 units, with centres at -3, -1, 1 and 3.
        // Only the hue is compared, which leaves room for shading.
        for (int i = 0; i < 4; i++)
            Assert.Equal(areas[i].Item2.ToHsv().Hue, At(i * 2 - 3, 0).ToHsv().Hue, 0.04f);
        Same(At(-3, 0), At(6, 0));
    }

    [Fact]
    public void SmallAndFarThingsAreLeftOut()
    {
        (Eye.IsOrthographic, Eye.FieldOfView) = (false, 90);
        var fine = Put(Mesh.Quad, new Vector3(0, 0, 0), _coral);
        var plain = Put(Mesh.Quad, new Vector3(0, 0, 0), _leaf);
        var group = new SceneObject("Group").Add<DetailGroup>();
        // It may grow out of nothing.
        group.Transform.LocalScale = Vector3.Zero;
        // The levels are set while the scale is zero, so a size taken only at this moment would be
        // useless later.
        group.SetLevels([new DetailLevel { Height = 0.08f, Visuals = [fine] }, new DetailLevel { Height = 0.04f, Visuals = [plain] }]);
        group.Transform.LocalScale = Vector3.One;
        var layered = Put(Mesh.Quad, new Vector3(5, 0, 0), _sky);
        layered.SceneObject.Layer = 3;
        // The entry at index 3 belongs to layer 3: its things vanish beyond a distance of 15.
        Eye.SetLayerDistances([0, 0, 0, 15]);

        // The quads are two units high and seen from a distance of 10, 18 and 30.
        Look(-10, _coral, _sky);
        Look(-18, _leaf, Eye.Background);
        Look(-30, Eye.Background, Eye.Background);

        void Look(float from, Color middle, Color right)
        {
            Eye.Transform.Position = new Vector3(0, 0, from);
            Frames();
            Same(middle, At(0, 0));
            Same(right, At(5, 0));
        }
    }

    [Fact]
    public void SteadyFramesAllocateNothing()
    {
        for (int i = 0; i < 20; i++)
            Put(Mesh.Sphere, new Vector3(i - 10, 0, 0), _leaf);
        var line = new SceneObject("Line").Add<LineVisual>();
        line.SetPoints([new(-5, 0, 0), new(0, 4, 0), new(5, 0, 0)]);
        // Lets buffers and caches grow first, so that only steady frames are measured.
        Frames(5);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(10);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void EveryShaderCompiles()
    {
        // Builds six variants of each shader. Nothing is asserted here: an exception fails the
        // test at once, and an error in the log fails it when the base class is disposed.
        foreach (string name in Shader.AllNames)
        {
            var shader = Shader.Find(name)!;
            foreach (bool skinned in (ReadOnlySpan<bool>)[false, true])
            {
                shader.Program(skinned);
                shader.Program(skinned, bare: true);
                shader.Program(skinned, fades: true);
            }
        }
    }

    [Fact]
    public void AStageHasItsOwnSunInEveryLand()
    {
        var air = Objects.First<Atmosphere>()!;
        // With the surrounding light black, only a sun can colour the quad, so red or blue tells
        // which one shines.
        air.SkyLight = air.SideLight = air.GroundLight = Color.Black;
        new SceneObject("Land's sun").Add<Light>(sun => (sun.Kind, sun.Color) = (LightKind.Sun, new Color(1, 0, 0)));
        Put(Mesh.Quad, Vector3.Zero, Color.White, 6).Material = new Material("Tamsel/World");
        Frames();
        var inLand = At(0, 0);
        Assert.True(inLand.R > 0.5f && inLand.B < 0.1f, inLand.ToHex());

        var stage = new SceneObject("Stage");
        // Made before the stage's atmosphere, which has to name it as its sun.
        var ofStage = stage.Add<Light>(sun => (sun.Kind, sun.Color) = (LightKind.Sun, new Color(0, 0, 1)));
        stage.Add<Atmosphere>(its => (its.HasFog, its.StageSun, its.SkyLight, its.SideLight, its.GroundLight)
            = (false, ofStage, Color.Black, Color.Black, Color.Black));
        Frames();
        var onStage = At(0, 0);
        Assert.True(onStage.B > 0.5f && onStage.R < 0.1f, onStage.ToHex());

        // Once the stage is gone, the land's atmosphere and sun must apply again.
        stage.DestroyNow();
        Frames();
        Same(inLand, At(0, 0));
    }

    [Fact]
    public void WhatShinesOnACreatureFadesWithIt()
    {
        var lamp = Put(Mesh.Quad, Vector3.Zero, _coral);
        lamp.Material = new Material("Tamsel/Glow") { Color = _coral };
        // The camera is 10 away, nearer than both distances. The first picture shows that these
        // alone change nothing; the material must also ask for the fade.
        Shader.SetGlobal("_CreatureFade_Distances", new Vector4(20, 30, 0, 0));
        Frames();
        Same(_coral, At(0, 0));
        lamp.Material!.SetFloat("_FadesNear", 1);
        Frames();
        Same(Eye.Background, At(0, 0));
    }

    [Theory]
    [InlineData(10f, true)]
    [InlineData(-10f, false)]
    public void RingsOnTheGroundShowOnlyFromAbove(float height, bool isSeen)
    {
        var rings = new SceneObject("Rings").Add<ParticleEffect>(static effect =>
        {
            (effect.Rate, effect.Speed, effect.Size, effect.Lifetime) = (0, 0, 8, 100);
            (effect.Facing, effect.Material) = (ParticleFacing.Ground, new Material("Tamsel/Ripple"));
        });
        // With a rate of 0 this is the only particle, and it neither moves nor runs out during the
        // test.
        rings.Emit(1, Vector3.Zero);
        Eye.Transform.Position = new Vector3(0, height, 0);
        Eye.Transform.LocalAngles = new Vector3(height > 0 ? 90 : 270, 0, 0);
        Frames();
        // The ring particle reaches 4 units from its centre, and the sample is near its rim. From
        // below, only the background may show.
        Same(isSeen ? Color.White : Eye.Background, At(3.3f, 0), 0.1f);
    }
}
